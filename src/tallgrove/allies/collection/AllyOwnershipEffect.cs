/*
 * Adds up the bonuses that collected allies give merely by being owned, and keeps them by stat in
 * a static cache. Init makes the cache, RecalculateAll rebuilds it from the allies' skills, and
 * the getters read from it. Before Init and after Release the getters answer zero and
 * RecalculateAll does nothing. Flat amounts and percentages are summed separately and are not
 * combined here.
 */
namespace Tallgrove.Allies;

/// <summary>A bonus: an amount, and a share of everything.</summary>
public readonly record struct OwnershipEffectValue(float AdditiveValue, float MultiplicativeValue)
{
    /// <summary>
    /// Returns a new value and leaves this one as it was, so the result must be stored. Adding 3
    /// percent to (5, 0) gives (5, 3).
    /// </summary>
    public OwnershipEffectValue Add(float value, bool isPercent) =>
        isPercent ? this with { MultiplicativeValue = MultiplicativeValue + value } : this with { AdditiveValue = AdditiveValue + value };
}

/// <summary>What the player gains from friends alone by having them, wherever they are.</summary>
public static class AllyOwnershipEffect
{
    private static Dictionary<EStatType, OwnershipEffectValue>? _cachedOwnershipEffects;

    static AllyOwnershipEffect() => Restart.Register(() => _cachedOwnershipEffects = null);

    /// <summary>
    /// A second call keeps the cache and its sums.
    /// </summary>
    public static void Init() => _cachedOwnershipEffects ??= [];

    public static void Release() => _cachedOwnershipEffects = null;

    /// <summary>
    /// Must be called again after an ally joins or levels up, since the cache does not follow such
    /// changes by itself.
    /// </summary>
    public static void RecalculateAll(IReadOnlyDictionary<int, IAllyInst>? allySet, bool notifyChanged)
    {
        if (allySet is null || _cachedOwnershipEffects is null)
            return;
        _cachedOwnershipEffects.Clear();
        // Each skill whose required level is reached counts. With stages at levels 1 and 10, an
        // ally at level 10 gives both bonuses, whereas SkillController lets the later stage
        // replace the earlier.
        foreach (var ally in allySet.Values)
            if (ally is { IsCollected: true, SkillGroup: { } skills })
                foreach (var skill in skills)
                    if (
                        skill.ActiveConditionType == ESkillActiveConditionType.OwnershipEffect
                        && ally.Level >= skill.RequireLevel
                        && skill.SkillDef?.EffectInfoGroup is { } effects
                    )
                        Add(effects);
        if (notifyChanged)
            PlayerStatManager.NotifyChanged();
    }

    private static void Add(SkillEffectInfoGroup effects)
    {
        // Bonuses of different allies add up: flat damage of 5 and of 3 gives 8. Any unit other
        // than Percent counts as a flat amount.
        foreach (var effect in effects)
            if (ConvertEffectTypeToStatType(effect.EffectType) is { } stat)
                _cachedOwnershipEffects![stat] = GetOwnershipStat(stat)
                    .Add(effect.EffectValue, effect.ValueUnitType == (int)EValueUnit.Percent);
    }

    /// <summary>
    /// An effect type that is not listed gives null and is skipped silently, so a new ownership
    /// effect needs a line here to count.
    /// </summary>
    private static EStatType? ConvertEffectTypeToStatType(ESkillEffectType type) =>
        type switch
        {
            ESkillEffectType.OwnershipEffect_AttackDamage => EStatType.Damage,
            ESkillEffectType.OwnershipEffect_HP => EStatType.MaxHP,
            ESkillEffectType.OwnershipEffect_Capacity => EStatType.Capacity,
            _ => null,
        };

    /// <summary>
    /// A stat without a bonus gives (0, 0), just as a missing cache does.
    /// </summary>
    public static OwnershipEffectValue GetOwnershipStat(EStatType statType) =>
        _cachedOwnershipEffects?.GetValueOrDefault(statType) ?? default;

    public static float GetAdditiveValue(EStatType statType) => GetOwnershipStat(statType).AdditiveValue;

    public static float GetMultiplicativeValue(EStatType statType) => GetOwnershipStat(statType).MultiplicativeValue;

    public static PlayerStatDetailInfo GetOwnershipEffectStatDetailInfo_Value(EStatType statType) =>
        Detail(statType, EValueUnit.Value, GetAdditiveValue(statType));

    public static PlayerStatDetailInfo GetOwnershipEffectStatDetailInfo_Percent(EStatType statType) =>
        Detail(statType, EValueUnit.Percent, GetMultiplicativeValue(statType));

    /// <summary>
    /// A sum of zero or below gives the default struct, which callers have to take as no entry.
    /// </summary>
    private static PlayerStatDetailInfo Detail(EStatType statType, EValueUnit unit, float value) =>
        value > 0 ? new PlayerStatDetailInfo(statType, LocaleKey.OWNERSHIP_EFFECT, unit, value) : default;
}
