/*
 * Works out each player stat on demand from the managers that hold abilities, talents, allies,
 * buffs and events. CaculateStat takes a raw number and passes it to GetStatValue, whose switch
 * picks a formula; small helpers supply the basic value, the flat sum, the buff factor and the
 * event factors. No result is kept: the only state is two factors that Init reads, so Init has to
 * run before event and grade boosts count. IsAvailableAbilityType is a gate on abilities, which
 * the mutant stats also pass through.
 */
namespace Tallgrove.Combat;

/// <summary>
/// The player's own stats. Each has a formula of its own over the same sources; which of them add and which multiply
/// decides how fast one grows.
/// </summary>
public sealed partial class PlayerStatCalculateInst_Player : PlayerStatCalculateInst
{
    private const int MUTANT_ABILITY_UNLOCK_CHAPTER = 2;
    /// <summary>
    /// Purple amber damage counts at half strength: an ability of 0.4 multiplies the additive part
    /// by 1.2.
    /// </summary>
    private const float PURPLE_WEIGHT = 0.5f;

    /// <summary>
    /// Scales the event boost of basic values in GetBasicStat. While it is 0, before Init, that
    /// boost multiplies by 1 and has no effect.
    /// </summary>
    private float _cachedLiveOpsFactorA;
    /// <summary>
    /// Scales GradeFactor and LiveOpsFactor, and so reaches only the additive part of MaxHP, Damage
    /// and Capacity.
    /// </summary>
    private float _cachedLiveOpsFactorB;

    public override int ID => 1;
    public override EPlayerStatCalculateCategory Category => EPlayerStatCalculateCategory.Player;

    public override void Init()
    {
        _cachedLiveOpsFactorA = DefineHelper.GetDefineFloat(StaticDefine.PLAYER_STAT_FACTOR_A);
        _cachedLiveOpsFactorB = DefineHelper.GetDefineFloat(StaticDefine.PLAYER_STAT_FACTOR_B);
    }

    /// <summary>
    /// A number outside the enum gives 0 without a log; a member that has no formula ends in the
    /// error of the default case.
    /// </summary>
    public override float CaculateStat(int statParam) => IsMember<EStatType>(statParam) ? GetStatValue((EStatType)statParam) : 0;

    public float GetStatValue(EStatType type)
    {
        switch (type)
        {
            case EStatType.Unknown:
                return 0;
            case EStatType.MaxHP:
                // Only the additive part is multiplied, here as for Damage and Capacity; the basic
                // value stays outside.
                return GetBasicStat(type) + GetAdditiveStat(type) * (GeneratorQuestManager.GetStat(type) + LiveOpsFactor(type));
            case EStatType.Damage:
                // The three factors multiply one another: basic 10, additive 20, amber 0.4, grade
                // factor 1 and buff 1.5 give 10 + 20 * 1.2 * 1.5 = 46.
                return GetBasicStat(type)
                    + GetAdditiveStat(type)
                        * (1 + PURPLE_WEIGHT * Ability(EAbilityCategory.PurpleAmber, type))
                        * GradeFactor(type)
                        * GetBuffStat(type);
            case EStatType.Move_Speed:
                var abilities =
                    Ability(EAbilityCategory.Normal, type)
                    + 1
                    + Ability(EAbilityCategory.Special, type)
                    + Grade(EAbilityCategory.Ancient, type);
                return GetBuffStat(type) * (GetBasicStat(type) * (GeneratorQuestManager.GetStat(type) + abilities));
            case EStatType.Range or EStatType.Radius:
                return GetBasicStat(type);
            case EStatType.HP_Regen:
                return (GetBasicStat(type) + Ability(EAbilityCategory.Special, type) + Ability(EAbilityCategory.PurpleAmber, type))
                    * (LiveOps(type) + 1)
                    * (SanctuaryManager.GetStat(type) + 1);
            case EStatType.Critical_Chance or EStatType.Attack_Count:
                return GetBasicStat(type) + Ability(EAbilityCategory.Normal, type);
            case EStatType.Critical_Damage:
                return GetBasicStat(type)
                    * (Ability(EAbilityCategory.Special, type) + 1 + LiveOps(type) + GeneratorQuestManager.GetStat(type));
            case EStatType.Attack_Speed:
                // GetBuffStat already holds the 1 of the unboosted speed, so none is added here;
                // ability 0.2 and buff 1.1 give 1.3 times the basic speed.
                return GetBasicStat(type) * (Ability(EAbilityCategory.Normal, type) + GetBuffStat(type) + GetAllySkillBuffValue(type));
            case EStatType.DefensePenetration:
                return DefensePenetrationHelper.GetPenetration();
            case EStatType.Capacity:
                return GetBasicStat(type) + GetAdditiveStat(type) * LiveOpsFactor(type) * GetBuffStat(type);
            case EStatType.Damage_Reduction:
                var reduction =
                    GetMultiplicativeStat(type) + LiveOps(type) + SanctuaryManager.GetStat(type) + RadiationManager.GetStat(type);
                // The bands of ReductionOf meet at 100, 300 and 10000 points, at about 0.4, 0.613
                // and 0.99, so changing one constant alone makes the stat jump there. A sum of
                // 0.25 is 25 points and gives 0.4 * sqrt(0.25) = 0.2.
                return ReductionOf(reduction * 100);
            case EStatType.Meat_Acquisition_Up or EStatType.Exp_Up:
                var gains =
                    Ability(EAbilityCategory.Special, type)
                    + 1
                    + TalentManager.GetStat(type)
                    + Ability(EAbilityCategory.Mutant, type)
                    + AllyStatueGradeManager.GetStat(type)
                    + LiveOps(type);
                return GetBuffStat(type) * (GetBasicStat(type) * gains);
            case EStatType.Gun_Damage:
                // Starts from GetInitStatParam, not GetBasicStat, so event boosts stay out. The
                // cast cuts the grade value to a whole number: 1.8 adds 1.
                return GetInitStatParam(type)
                    + Ability(EAbilityCategory.Special, type)
                    + (int)AbilityManager.GetGradeStatValue(EAbilityCategory.Special, type);
            case EStatType.Gun_Speed:
                return GetInitStatParam(type) + Ability(EAbilityCategory.Special, type);
            case EStatType.Purple_Lava_Resistance or EStatType.Purple_Red_Dragon_Damage or EStatType.Purple_Red_Dragon_Health:
                return GetBasicStat(type) + Ability(EAbilityCategory.PurpleAmber, type);
            case EStatType.Purple_Instant_Consumption:
                return GetBasicStat(type) + Ability(EAbilityCategory.PurpleAmber, type) + Grade(EAbilityCategory.Ancient, type);
            case EStatType.Mutant_Radiation_Adaptation or EStatType.Mutant_Radiation_Immunity or EStatType.Mutant_MutantMeat_Acquisition_Up:
                // Until the ability is available the stat is 0, even
                // Mutant_MutantMeat_Acquisition_Up, whose basic value would otherwise start from
                // 1.
                return IsAvailableAbilityType(EAbilityCategory.Mutant, StatConvertHelper.ConvertToAbilityType(type))
                    ? (GetBasicStat(type) + Ability(EAbilityCategory.Mutant, type)) * (SanctuaryManager.GetStat(type) + 1)
                    : 0;
            case EStatType.Ancient_AreaDamage:
                var share = AbilityManager.GetGradeStatRaw(EAbilityCategory.Ancient, type);
                // Asks for MaxHP through the same method; this ends after one step because the
                // MaxHP formula reads no other stat. Share 0.1, MaxHP 1000 and ability 0.5 give
                // 150.
                return share <= 0 ? 0 : MathF.Round(share * GetStatValue(EStatType.MaxHP) * (Ability(EAbilityCategory.Ancient, type) + 1));
            case EStatType.Ancient_AreaRadius:
                return Ability(EAbilityCategory.Ancient, type);
            default:
                Log.Error($"There's no matching data. (StatType: {type})");
                return 0;
        }
    }

    // ---- what the formulas are built of

    private static float Ability(EAbilityCategory category, EStatType type) => AbilityManager.GetStat(category, type);

    private static float LiveOps(EStatType type) => LiveOpsEventManager.Calc_ObtainedStat(type);

    /// <summary>What the grade of a line adds, without the whole that it multiplies.</summary>
    private static float Grade(EAbilityCategory category, EStatType type) =>
        MathF.Max(AbilityManager.GetGradeStatValue(category, type) - 1, 0);

    /// <summary>
    /// Stays 1 until a grade or an event gives something, then jumps, because the 1 and the
    /// ownership value come in with it. With factor B at 0.5, special 0.2 and ownership 0.1 it is
    /// 1.3 * 0.5 + 1 = 1.65, while ownership alone leaves it at 1.
    /// </summary>
    private float GradeFactor(EStatType type)
    {
        var (special, ancient, liveOps) = (Grade(EAbilityCategory.Special, type), Grade(EAbilityCategory.Ancient, type), LiveOps(type));
        return special > 0 || ancient > 0 || liveOps > 0
            ? (special + 1 + ancient + liveOps + AllyOwnershipEffect.GetMultiplicativeValue(type)) * _cachedLiveOpsFactorB + 1
            : 1;
    }

    private float LiveOpsFactor(EStatType type) =>
        LiveOps(type) is > 0 and var liveOps
            ? (liveOps + 1 + AllyOwnershipEffect.GetMultiplicativeValue(type)) * _cachedLiveOpsFactorB + 1
            : 1;

    private static float GetInitStatParam(EStatType type)
    {
        // Without a level 1 row everything is 0, the constants below included.
        if (type == EStatType.Unknown || StaticsLevelUpStat.GetByLevel(1) is not { } first)
            return 0;
        return type switch
        {
            EStatType.Critical_Chance => 0.15f,
            EStatType.Critical_Damage => 1.5f,
            EStatType.Radius => 5,
            EStatType.Attack_Speed
            or EStatType.Attack_Count
            or EStatType.Meat_Acquisition_Up
            or EStatType.Exp_Up
            or EStatType.Gun_Damage
            or EStatType.Gun_Speed
            or EStatType.Mutant_MutantMeat_Acquisition_Up => 1,
            _ => Of(first, type),
        };
    }

    /// <summary>The row of this level alone: it holds all that came before.</summary>
    private static float GetLevelUpStat(EStatType type) =>
        UserManager.Level > 1 && StaticsLevelUpStat.GetByLevel(UserManager.Level) is { } row ? Of(row, type) : 0;

    private static float Of(LevelUpStatDef row, EStatType type) =>
        type switch
        {
            EStatType.MaxHP => row.Hp,
            EStatType.Damage => row.Power,
            EStatType.Move_Speed => row.Speed,
            EStatType.Range => row.Range,
            EStatType.Capacity => row.Capacity,
            _ => 0,
        };

    private float GetBasicStat(EStatType type)
    {
        // The level 1 row plus the row of the current level, which GetLevelUpStat leaves out at
        // level 1 so that it is not counted twice. Hp of 100 and 40 make 140.
        var basic = GetInitStatParam(type) + GetLevelUpStat(type) + (type == EStatType.Range ? AllyTagManager.GetStat(type) : 0);
        // An event value of 0.5 with factor A at 0.2 multiplies by 1.5 * 0.2 + 1 = 1.3.
        return LiveOps(type) is > 0 and var liveOps ? basic * ((liveOps + 1) * _cachedLiveOpsFactorA + 1) : basic;
    }

    /// <summary>
    /// PurpleAmber is not in this sum; Damage applies it as a factor, so adding it here would count
    /// it twice.
    /// </summary>
    private static float GetAdditiveStat(EStatType type) =>
        Ability(EAbilityCategory.Normal, type)
        + TalentManager.GetStat(type)
        + Ability(EAbilityCategory.Special, type)
        + Ability(EAbilityCategory.Mutant, type)
        + Ability(EAbilityCategory.Ancient, type)
        + AllyManagementManager.GetEquippedAllyStat(type)
        + GetAllySkillBuffValue(type)
        + AllyStatueGradeManager.GetStat(type)
        + AllyOwnershipEffect.GetAdditiveValue(type);

    private static float GetMultiplicativeStat(EStatType type)
    {
        var sum =
            Ability(EAbilityCategory.Normal, type)
            + TalentManager.GetStat(type)
            + Ability(EAbilityCategory.Special, type)
            + Ability(EAbilityCategory.PurpleAmber, type)
            + Ability(EAbilityCategory.Mutant, type);
        return MathF.Max(sum, 0);
    }

    /// <summary>
    /// Sources add up before they multiply: 0.2 and 0.3 make 1.5, not 1.56. The 1 is built in, so
    /// callers must not add another.
    /// </summary>
    private static float GetBuffStat(EStatType type) =>
        RVBuffManager.GetStat(type)
        + 1
        + CargoRVManager.GetStat(type)
        + GemSubscriptionManager.GetStat(type)
        + AllyTagManager.GetStat(type)
        + GetAllySkillBuffPercent(type)
        + RadiationManager.GetStat(type)
        + SanctuaryManager.GetStat(type);

    private static float GetAllySkillBuffValue(EStatType type) =>
        AllyBuffManagementDataModel.GetBuffValuesByUnit(GetBuffTypeFromStatType(type)).Value;

    private static float GetAllySkillBuffPercent(EStatType type) =>
        AllyBuffManagementDataModel.GetBuffValuesByUnit(GetBuffTypeFromStatType(type)).Percent;

    /// <summary>
    /// Stats not named here are looked up as EBuffType.Unknown, so one that ally skills are to
    /// boost needs an arm of its own.
    /// </summary>
    private static EBuffType GetBuffTypeFromStatType(EStatType type) =>
        type switch
        {
            EStatType.MaxHP => EBuffType.HP,
            EStatType.Damage => EBuffType.Damage,
            EStatType.Move_Speed => EBuffType.MoveSpeed,
            EStatType.Attack_Speed => EBuffType.AttackSpeed,
            EStatType.Capacity => EBuffType.Capacity,
            EStatType.Meat_Acquisition_Up => EBuffType.Meat_Acquisition_Up,
            _ => EBuffType.Unknown,
        };

    /// <summary>Rises ever more slowly and never reaches 1.</summary>
    /// <param name="points">100 for each whole.</param>
    private static float ReductionOf(float points) =>
        points switch
        {
            > 10000 => 0.99f,
            > 300 => 0.10748672f * MathF.Log(points + 1),
            > 100 => 0.4f + 0.21343854f * (points - 100) / 200,
            > 0 => 0.4f * MathF.Sqrt(points / 100),
            _ => 0,
        };

    /// <summary>Whether the player can have it by now.</summary>
    public static bool IsAvailableAbilityType(EAbilityCategory category, EAbilityType type)
    {
        if (StaticsAbility.GetDef(category, type) is not { } def)
            return false;
        // AlwaysShow passes over every gate below. Otherwise guns need a Special grade level above
        // 2, and mutant abilities have to lie between the two named members, so the order of
        // EAbilityType matters: one declared outside that range stays locked.
        return def.AlwaysShow
            || category switch
            {
                EAbilityCategory.Normal or EAbilityCategory.PurpleAmber => true,
                EAbilityCategory.Special => type is not (EAbilityType.Gun_Damage or EAbilityType.Gun_Speed)
                    || AbilityManager.GetGradeLevel(category) > 2,
                EAbilityCategory.Mutant => type is >= EAbilityType.Mutant_Radiation_Adaptation and <= EAbilityType.Mutant_Growth_Accelerator
                    && StageHelper.IsAtLeastChapter(MUTANT_ABILITY_UNLOCK_CHAPTER),
                EAbilityCategory.Ancient => AbilityManager.IsCategoryContentActive(category),
                _ => false,
            };
    }
}
