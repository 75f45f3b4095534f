/*
 * Builds the list of the player's stats with the sources behind each. GetStatDetailInfos walks
 * s_names, leaves out stats whose ability is not available yet, and collects the sources from
 * InfosOf. The total beside them comes from GetStatValue and is not the sum of the listed entries.
 * A source added or removed in only one of the two therefore makes the list and the total
 * disagree.
 */
namespace Tallgrove.Combat;

public sealed partial class PlayerStatCalculateInst_Player
{
    /// <summary>Every stat that the player may read, by its name. All of them but the reach of the aura count for combat power.</summary>
    private static readonly Dictionary<EStatType, string> s_names = new()
    {
        [EStatType.MaxHP] = LocaleKey.STAT_HP,
        [EStatType.Damage] = LocaleKey.STAT_POWER,
        [EStatType.Move_Speed] = LocaleKey.STAT_SPEED,
        [EStatType.HP_Regen] = LocaleKey.STAT_HP_REGEN,
        [EStatType.Critical_Chance] = LocaleKey.STAT_CRIT_RATE,
        [EStatType.Critical_Damage] = LocaleKey.STAT_CRIT_DMG,
        [EStatType.Attack_Speed] = LocaleKey.STAT_ATK_SPD,
        [EStatType.DefensePenetration] = LocaleKey.STAT_DEFENSE_PENETRATION,
        [EStatType.Capacity] = LocaleKey.STAT_CAP,
        [EStatType.Attack_Count] = LocaleKey.STAT_AKT_COUNT,
        [EStatType.Damage_Reduction] = LocaleKey.STAT_DMG_RED,
        [EStatType.Ancient_AreaDamage] = LocaleKey.STAT_AREA_DAMAGE,
        [EStatType.Meat_Acquisition_Up] = LocaleKey.STAT_MEAT_GAIN,
        [EStatType.Exp_Up] = LocaleKey.STAT_EXP_UP,
        [EStatType.Gun_Damage] = LocaleKey.STAT_GUN_DMG,
        [EStatType.Gun_Speed] = LocaleKey.STAT_GUN_SPD,
        [EStatType.Purple_Lava_Resistance] = LocaleKey.STAT_LAVA_RES,
        [EStatType.Purple_Instant_Consumption] = LocaleKey.STAT_LIFE_DRAIN,
        [EStatType.Purple_Red_Dragon_Damage] = LocaleKey.STAT_RED_DRG_DMG,
        [EStatType.Purple_Red_Dragon_Health] = LocaleKey.STAT_RED_DRG_HEALTH,
        [EStatType.Mutant_Radiation_Adaptation] = LocaleKey.STAT_RADIATION_ADAPTATION,
        [EStatType.Mutant_Radiation_Immunity] = LocaleKey.STAT_RADIATION_IMMUNITY,
        [EStatType.Mutant_MutantMeat_Acquisition_Up] = LocaleKey.STAT_MUTANT_MEAT_GAIN,
        [EStatType.Ancient_AreaRadius] = LocaleKey.STAT_AREA_RADIUS,
    };

    /// <summary>
    /// Also sets the order in which InfosOf lists the ability entries of a stat.
    /// </summary>
    private static readonly EAbilityCategory[] s_abilities =
    [
        EAbilityCategory.Normal,
        EAbilityCategory.Special,
        EAbilityCategory.PurpleAmber,
        EAbilityCategory.Mutant,
        EAbilityCategory.Ancient,
    ];

    public override PlayerStatDetailGroup GetStatDetailInfos()
    {
        _statDetailInfosDict.Clear();
        // The order of s_names does not reach the result, because the sets are sorted by stat
        // number. An available stat whose sources all fail IsValid is dropped by AddSet.
        foreach (var (type, name) in s_names)
            if (IsAvailableStatType(type))
                AddSet(
                    (int)type,
                    GetStatValue(type),
                    [.. InfosOf(type).Where(static info => info.IsValid)],
                    name.Locale(),
                    type != EStatType.Ancient_AreaRadius
                );
        return ToGroup();
    }

    /// <summary>
    /// A stat shows once the ability behind it is available in the category that grants it. A stat
    /// added to s_names also needs an arm here, since the last one answers false and would keep it
    /// hidden without any error.
    /// </summary>
    private static bool IsAvailableStatType(EStatType type)
    {
        // Serves most arms, but not all: HP_Regen names its abilities itself, as either of two
        // categories is enough to show it, and the Ancient stats are converted by AbilityManager
        // for that category.
        var ability = StatConvertHelper.ConvertToAbilityType(type);
        return type switch
        {
            EStatType.MaxHP
            or EStatType.Damage
            or EStatType.Move_Speed
            or EStatType.Critical_Chance
            or EStatType.Attack_Speed
            or EStatType.Capacity
            or EStatType.Attack_Count => IsAvailableAbilityType(EAbilityCategory.Normal, ability),
            EStatType.HP_Regen => IsAvailableAbilityType(EAbilityCategory.Special, EAbilityType.HP_Regen)
                || IsAvailableAbilityType(EAbilityCategory.PurpleAmber, EAbilityType.Purple_Fast_Digestion),
            EStatType.Critical_Damage
            or EStatType.Damage_Reduction
            or EStatType.Meat_Acquisition_Up
            or EStatType.Exp_Up
            or EStatType.Gun_Damage
            or EStatType.Gun_Speed => IsAvailableAbilityType(EAbilityCategory.Special, ability),
            EStatType.Purple_Lava_Resistance
            or EStatType.Purple_Instant_Consumption
            or EStatType.Purple_Red_Dragon_Damage
            or EStatType.Purple_Red_Dragon_Health => IsAvailableAbilityType(EAbilityCategory.PurpleAmber, ability),
            EStatType.Mutant_Radiation_Adaptation or EStatType.Mutant_Radiation_Immunity or EStatType.Mutant_MutantMeat_Acquisition_Up =>
                IsAvailableAbilityType(EAbilityCategory.Mutant, ability),
            EStatType.DefensePenetration or EStatType.Ancient_AreaDamage or EStatType.Ancient_AreaRadius => IsAvailableAbilityType(
                EAbilityCategory.Ancient,
                AbilityManager.ConvertStatTypeToAbilityType(EAbilityCategory.Ancient, type)
            ),
            _ => false,
        };
    }

    /// <summary>From what one is born with to what lasts for a moment.</summary>
    private static IEnumerable<PlayerStatDetailInfo> InfosOf(EStatType type)
    {
        // The entries are made one by one while the caller sifts them, and their order here is the
        // order in which they are listed. Sources that give nothing are still returned, since the
        // IsValid filter in GetStatDetailInfos removes what does not count.
        yield return new(type, LocaleKey.PLAYER_STAT_TYPE_BASE, EValueUnit.Value, GetInitStatParam(type));
        yield return new(type, LocaleKey.PLAYER_STAT_TYPE_LEVELUP, EValueUnit.Value, GetLevelUpStat(type));
        // The grade raises damage by a percentage but other stats by a fixed amount, so the unit
        // has to follow the stat; with the wrong one, the same number would be read as a different
        // bonus.
        yield return GradeInfo(
            EPlayerStatCalculateCategory.Player,
            EAbilityCategory.Special,
            type,
            LocaleKey.PLAYER_STAT_TYPE_TIERUP,
            type == EStatType.Damage ? EValueUnit.Percent : EValueUnit.Value
        );
        // Each category is asked about each stat, even one that it does not grant; the filter is
        // left to drop the answers that are not valid.
        foreach (var ability in s_abilities)
            yield return AbilityManager.GetStatDetailInfo(ability, type);
        // Unlike the Special grade above, this one is a percentage for every stat.
        yield return GradeInfo(
            EPlayerStatCalculateCategory.Player,
            EAbilityCategory.Ancient,
            type,
            LocaleKey.PLAYER_STAT_TYPE_TRANSCEND_UPG,
            EValueUnit.Percent
        );
        yield return TalentManager.GetStatDetailInfo(type);
        yield return AllyManagementManager.GetStatDetailInfo(type);
        yield return AllyStatueGradeManager.GetStatDetailInfo(type);
        // Skills of equipped friends can add a fixed amount and a percentage to the same stat. The
        // percentage follows further down under the same name, so one stat can show two such
        // lines, told apart by their unit. In both, a negative buff is raised to 0 and so is not
        // listed as a loss, though GetStatValue may see it differently.
        yield return new(type, LocaleKey.PLAYER_STAT_TYPE_ALLY_EQUIPPED, EValueUnit.Value, MathF.Max(GetAllySkillBuffValue(type), 0));
        yield return AllyOwnershipEffect.GetOwnershipEffectStatDetailInfo_Value(type);
        yield return AllyOwnershipEffect.GetOwnershipEffectStatDetailInfo_Percent(type);
        yield return GemSubscriptionManager.GetStatDetailInfo(type);
        yield return AllyTagManager.GetStatDetailInfo(type);
        yield return new(type, LocaleKey.PLAYER_STAT_TYPE_ALLY_EQUIPPED, EValueUnit.Percent, MathF.Max(GetAllySkillBuffPercent(type), 0));
        yield return RVBuffManager.GetStatDetailInfo(type);
        yield return CargoRVManager.GetStatDetailInfo(type);
        yield return RadiationManager.GetStatDetailInfo(type);
        yield return SanctuaryManager.GetStatDetailInfo(type);
        yield return GeneratorQuestManager.GetStatDetailInfo(type);
        // Events may bring several entries for one stat, or none, so they are passed on singly and
        // come last.
        foreach (var info in LiveOpsEventManager.GetStatDetailInfos(type))
            yield return info;
    }
}
