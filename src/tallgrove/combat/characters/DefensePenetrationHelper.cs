/*
 * Works out the damage that is left after a monster's defense. Penetration first removes part of
 * the defense, and what remains becomes a reduction that levels off towards a maximum. The defined
 * constants are read through Known when first needed and forgotten when the callback given to
 * Restart runs.
 */
namespace Tallgrove.Combat;

/// <summary>How much of a blow goes through thick skin.</summary>
public static class DefensePenetrationHelper
{
    private static float _curve = float.MinValue;
    private static float _maxReductionRate = float.MinValue;
    private static float _reductionConst = float.MinValue;

    static DefensePenetrationHelper() => Restart.Register(() => _curve = _maxReductionRate = _reductionConst = float.MinValue);

    /// <summary>At least 1, if there was any.</summary>
    public static int CalcDamage(int rawDamage, float monsterDefense)
    {
        if (rawDamage < 1)
            return 0;
        // Written as a negation so that NaN, too, leaves the damage whole.
        if (!(monsterDefense > 0))
            return rawDamage;
        var pierced = Math.Clamp(GetPenetration() / monsterDefense, 0, 1);
        var defense = MathF.Pow(1 - pierced, Known(ref _curve, StaticDefine.DEFENSE_PENETRATION_CURVE)) * monsterDefense;
        var reduction = defense <= 0 ? 0 : ReductionBy(defense);
        return Math.Max((int)MathF.Floor((1 - reduction) * rawDamage), 1);
    }

    private static float ReductionBy(float defense)
    {
        var most = Known(ref _maxReductionRate, StaticDefine.DEFENSE_PENETRATION_MAX_REDUCTION_RATE);
        // For example, a maximum of 80, a constant of 100 and a defense of 100 give 80 * 100 / 200
        // / 100 = 0.4, so 50 raw damage becomes 30.
        return most * defense / (Known(ref _reductionConst, StaticDefine.DEFENSE_PENETRATION_REDUCTION_CONST) + defense) / 100;
    }

    public static float GetPenetration() =>
        AbilityManager.GetStat(EAbilityCategory.Ancient, EStatType.DefensePenetration)
        * (1 + AbilityManager.GetGradeStatRaw(EAbilityCategory.Ancient, EStatType.DefensePenetration));

    private static float Known(ref float value, string define) => value > 0 ? value : value = DefineHelper.GetDefineFloat(define);
}
