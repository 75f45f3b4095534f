/*
 * Rates a friend as one combat power figure, and gives the range of its hits in the hunting event.
 * The figure is a bite value, from attack, speed and ID, times a factor for skills and one for
 * rarity. CalculateSkillPower picks the skills that count, PowerOf weighs their effects, and
 * HitCountResolver says how many times the damage among them lands. The picked skills sit in a
 * dictionary that is shared between calls and refilled in each, so calls on one instance must not
 * overlap.
 */
namespace Tallgrove.Combat;

/// <summary>How strong a friend is: its bite, and what its skills are worth.</summary>
internal sealed class AllyStatCalculator
{
    private const int DEFAULT_LEVEL = 1;
    private const float ALLY_ATK_COEFFICIENT = 5.5f;
    private const float SKILL_WEIGHT = 0.5f;

    /// <summary>For each key the strongest skill that the friend has learned.</summary>
    private readonly Dictionary<int, AllySkillDef> _highestTierByKey = [];

    /// <summary>
    /// A slot with the ID -1 is empty. The -1 passed on as level asks for no special level, so each
    /// friend counts at its own. The parts are already rounded when they are added.
    /// </summary>
    public float CalculateCombatPowerAll()
    {
        var sum = 0f;
        foreach (var slot in AllyManagementManager.GetSlotList())
            if (slot.AllyID != -1)
                sum += CalculateCombatPower(slot.AllyID, -1);
        return sum;
    }

    public float CalculateCombatPower(int allyID, int targetLevel)
    {
        if (AllyManagementManager.GetAlly(allyID) is not { } ally)
            return 0;
        // A targetLevel of 1 or more wins even over the level of a collected friend, which lets a
        // caller ask for the power at another level. A friend not yet collected is rated at level
        // 1.
        var level =
            targetLevel >= 1 ? targetLevel
            : ally.IsCollected ? ally.Level
            : DEFAULT_LEVEL;
        // The bonus is a share on top of the whole: 0.25 makes the attack 1.25 times as large.
        // Speed below works the same way.
        var attack = (AbilityManager.GetStat(EAbilityCategory.Ancient, EStatType.Ally_Damage) + 1) * ally.GetAtkDmg(level);
        var speed = AbilityManager.GetStat(EAbilityCategory.Ancient, EStatType.Ally_Attack_Speed) + 1;
        // The last two digits of the ID count as hundredths and each full hundred adds 0.05: 203
        // gives 0.03 + 0.10 + 0.95 = 1.08. The second division is between ints and drops the rest,
        // so changing an ID changes the power.
        var identity = allyID % 100 / 100f + allyID / 100 * 0.05f + 0.95f;
        var bites = speed * (identity * (attack * ALLY_ATK_COEFFICIENT)) * DefineHelper.GetDefineFloat(StaticDefine.ALLY_COMBAT_SCALE);
        var skills = 1 + SKILL_WEIGHT * CalculateSkillPower(ally.SkillGroup, level);
        return MathF.Round(skills * GetGradeCoefficient(ally.RarityType) * bites);
    }

    /// <summary>A friend's hit in the hunting event, as shares of the prey.</summary>
    public static void Cal_HuntingEventAllyDmg(int grade, int level, out float minPercent, out float maxPercent)
    {
        const float LEAST = 0.003f;
        const float MOST = 0.015f;
        const float SPREAD = 1.2f;
        var rank = grade - 1;
        // Grade counts by its square and level by its logarithm; levels below 1 are taken as 1,
        // where the logarithm is 0. Grade 5 at level 100 gives 0.00512 + 0.003 + 0.0047, about
        // 0.0128. Only this lower figure is held to MOST; the upper one can reach 0.018.
        minPercent = Math.Clamp(rank * 0.00032f * rank + LEAST + 0.001022f * MathF.Log(Math.Max(level, 1)), LEAST, MOST);
        maxPercent = minPercent * SPREAD;
    }

    /// <summary>
    /// The factors do not climb with rarity, so they cannot be sorted or filled in by rank. A
    /// rarity without an arm gets 0, which makes the whole combat power 0.
    /// </summary>
    private static float GetGradeCoefficient(EAllyRarityType rarity) =>
        rarity switch
        {
            EAllyRarityType.Common => 1,
            EAllyRarityType.Uncommon => 2.65f,
            EAllyRarityType.Rare => 1.77f,
            EAllyRarityType.Epic => 2.39f,
            EAllyRarityType.Legendary => 1.39f,
            EAllyRarityType.Mythic => 0.38f,
            _ => 0,
        };

    /// <summary>
    /// Only skills on a cooldown whose level is reached count, and of those sharing a SkillKey the
    /// one with the highest RequireLevel. With steps at 1, 20 and 40, a friend at level 25 is rated
    /// by the step at 20 alone. On a tie the first stays.
    /// </summary>
    private float CalculateSkillPower(AllySkillGroup? group, int level)
    {
        _highestTierByKey.Clear();
        foreach (var skill in group ?? new AllySkillGroup([]))
            if (
                skill.ActiveConditionType == ESkillActiveConditionType.CoolTime
                && skill.RequireLevel <= level
                && !(_highestTierByKey.TryGetValue(skill.SkillKey, out var best) && best.RequireLevel >= skill.RequireLevel)
            )
                _highestTierByKey[skill.SkillKey] = skill;
        var power = 0f;
        foreach (var skill in _highestTierByKey.Values)
            if (skill.SkillDef?.EffectInfoGroup is { } effects)
                power += PowerOf(effects, HitCountResolver.Resolve(skill.SkillID, effects));
        return power;
    }

    /// <summary>
    /// Hits multiply damage effects only: damage of 0.8 with 18 hits adds 14.4, while a heal of 0.5
    /// adds 0.85 * 0.5 = 0.425 once, however often the skill strikes.
    /// </summary>
    private static float PowerOf(SkillEffectInfoGroup effects, int hits)
    {
        var power = 0f;
        foreach (var effect in effects)
            power += GetSkillCoefficient(effect.EffectType) * effect.EffectValue * (IsDamageEffect(effect.EffectType) ? hits : 1);
        return power;
    }

    private static bool IsDamageEffect(ESkillEffectType type) =>
        type
            is ESkillEffectType.Damage
                or ESkillEffectType.Critical_Damage
                or ESkillEffectType.Additional_Damage
                or ESkillEffectType.Buff_Damage_ByDuration;

    /// <summary>
    /// Damage is asked first, so it keeps 1 even if its number falls into the range below. That
    /// range follows the numeric order of the enum: a member put between its two ends gets 0.85 as
    /// well.
    /// </summary>
    private static float GetSkillCoefficient(ESkillEffectType type) =>
        type switch
        {
            _ when IsDamageEffect(type) => 1,
            ESkillEffectType.IngameCurrency => 0.03f,
            ESkillEffectType.Heal
            or ESkillEffectType.Buff_AttackSpeed_ByDuration
            or >= ESkillEffectType.Buff_AttackDamage
            and <= ESkillEffectType.Buff_Capacity => 0.85f,
            _ => 0,
        };

    /// <summary>How often one use of a skill strikes.</summary>
    private static class HitCountResolver
    {
        private const int SKILLS_IN_FAMILY = 10;
        private const int DEFAULT_HIT_COUNT = 1;
        private const float HIT_COUNT_EPSILON = 0.0001f;

        /// <summary>
        /// An explicit Attack_Count comes first, then duration divided by interval, then the fixed
        /// table. Skill 6020103 belongs to family 602010 with an interval of 0.2, so 3 seconds make
        /// 15 hits. The epsilon saves a hit when float division ends just under a whole number. The
        /// result is at least 1.
        /// </summary>
        public static int Resolve(int skillID, SkillEffectInfoGroup effects)
        {
            if (ValueOf(effects, ESkillEffectType.Attack_Count) is > 0 and var count)
                return Math.Max((int)count, 1);
            if (
                ValueOf(effects, ESkillEffectType.Object_Duration) is > 0 and var seconds
                && GetDamageInterval(skillID / SKILLS_IN_FAMILY) is > 0 and var interval
            )
                return Math.Max((int)(seconds / interval + HIT_COUNT_EPSILON), 1);
            return GetFixedHitCount(skillID);
        }

        /// <summary>
        /// The first effect of the type decides. An absent one gives 0, which the callers' tests
        /// for more than 0 treat like a value of zero.
        /// </summary>
        private static float ValueOf(SkillEffectInfoGroup effects, ESkillEffectType type)
        {
            foreach (var effect in effects)
                if (effect.EffectType == type)
                    return effect.EffectValue;
            return 0;
        }

        /// <summary>
        /// A family without an interval gives 0, which sends Resolve on to the fixed table.
        /// </summary>
        private static float GetDamageInterval(int family) =>
            family switch
            {
                508010 or 601010 => 1,
                602010 => 0.2f,
                _ => 0,
            };

        private static int GetFixedHitCount(int skillID) =>
            skillID switch
            {
                >= 5040200 and <= 5040209 => 18,
                >= 5050200 and <= 5050209 => 2,
                _ => DEFAULT_HIT_COUNT,
            };
    }
}
