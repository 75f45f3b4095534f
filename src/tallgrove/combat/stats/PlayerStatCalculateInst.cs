/*
 * Answers two questions about the stats of friends, bots and farms: how large one is, through
 * CaculateStat, and which sources it is made of, through GetStatDetailInfos. The base class holds
 * what they share. For the second question a subclass clears the shared dictionary, fills it
 * through AddSet and hands it out through ToGroup, in that order; without the clearing, sets from
 * the last call would remain. The managers supply the figures, and nothing is cached here between
 * calls.
 */
using System.Runtime.CompilerServices;

namespace Tallgrove.Combat;

/// <summary>Works out the stats of one kind of thing, and tells what they are made of.</summary>
public abstract class PlayerStatCalculateInst
{
    private static readonly LogClassPrinter _logger = new("PlayerStatCalculateInst", "ac510f");

    /// <summary>Filled anew for each question.</summary>
    protected readonly SortedDictionary<int, PlayerStatDetailInfoSet> _statDetailInfosDict = [];

    public abstract int ID { get; }
    public abstract EPlayerStatCalculateCategory Category { get; }

    public virtual void Init() { }

    /// <summary>
    /// The meaning of the number depends on the subclass, which reads it as its own enum: EStatType
    /// for friends, EBotAbilityType for bots, EFarmUpgradeType for farms. The same number therefore
    /// names different stats in different categories.
    /// </summary>
    public abstract float CaculateStat(int statParam);

    public virtual float CalculateCombatPower() => 0;

    /// <summary>None when there is nothing to show.</summary>
    public abstract PlayerStatDetailGroup? GetStatDetailInfos();

    protected static bool IsMember<T>(int statParam)
        where T : struct, Enum
    {
        // BitCast needs both types to be of the same size, so T must be an enum based on a
        // four-byte integer; any other throws at run time.
        if (Enum.IsDefined(Unsafe.BitCast<int, T>(statParam))) // asked in every frame: no box
            return true;
        // An unknown number is logged but does not throw; the callers here then answer 0.
        _logger.Error(nameof(CaculateStat), $"Invalid statParam: {statParam}");
        return false;
    }

    protected void AddSet(
        int statParam,
        float finalStat,
        List<PlayerStatDetailInfo> infos,
        string localeName,
        bool isCombatPowerStat = false
    )
    {
        // A stat without sources gets no set and so does not show up. A second set under the same
        // number replaces the first.
        if (infos.Count > 0)
            _statDetailInfosDict[statParam] = new PlayerStatDetailInfoSet(statParam, finalStat, infos, localeName, isCombatPowerStat);
    }

    /// <summary>
    /// Entries come out by ascending stat number, whatever order they were added in. They are
    /// copied, so a group already handed out keeps its sets when the next call clears the
    /// dictionary.
    /// </summary>
    protected PlayerStatDetailGroup ToGroup() => new(Category, new OrderedDictionary<int, PlayerStatDetailInfoSet>(_statDetailInfosDict));

    /// <summary>What the grade of a line of abilities adds to a stat.</summary>
    protected static PlayerStatDetailInfo GradeInfo(
        EPlayerStatCalculateCategory category,
        EAbilityCategory ability,
        EStatType type,
        string name,
        EValueUnit unit
    )
    {
        // Grade level 0 means no bonus, and the table is not asked for it. Missing data and values
        // of zero or less end as the default info, which callers sift out through IsValid.
        var level = AbilityManager.GetGradeLevel(ability);
        var value = level > 0 ? AbilityManager.GetUpStatData(ability, level)?.GetValue(type) ?? 0 : 0;
        return value > 0 ? new PlayerStatDetailInfo(category, (int)type, name.Locale(), unit, value) : default;
    }
}

/// <summary>Bonuses for all friends at once.</summary>
public sealed class PlayerStatCalculateInst_Ally : PlayerStatCalculateInst
{
    private static readonly (EStatType Type, string Name)[] ALLY_GLOBAL_STAT_TYPES =
    [
        (EStatType.Ally_Damage, LocaleKey.STAT_ALLY_DAMAGE),
        (EStatType.Ally_Attack_Speed, LocaleKey.STAT_ALLY_ATK_SPD),
    ];

    public override int ID => 3;
    public override EPlayerStatCalculateCategory Category => EPlayerStatCalculateCategory.Ally;

    public override float CaculateStat(int statParam) =>
        IsMember<EStatType>(statParam) ? AbilityManager.GetStat(EAbilityCategory.Ancient, (EStatType)statParam) : 0;

    public override PlayerStatDetailGroup? GetStatDetailInfos()
    {
        _statDetailInfosDict.Clear();
        if (!AbilityManager.IsCategoryContentActive(EAbilityCategory.Ancient))
            return null;
        foreach (var (type, name) in ALLY_GLOBAL_STAT_TYPES)
        {
            var abilityType = AbilityManager.ConvertStatTypeToAbilityType(EAbilityCategory.Ancient, type);
            // A stat that has no ability defined for it is left out instead of being shown with
            // empty sources.
            if (StaticsAbility.GetDef(EAbilityCategory.Ancient, abilityType) is null)
                continue;
            // The category is overwritten, so that the entry is filed under friends whatever the
            // manager put there.
            var ability = AbilityManager.GetStatDetailInfo(EAbilityCategory.Ancient, type) with { Category = Category };
            var grade = GradeInfo(Category, EAbilityCategory.Ancient, type, LocaleKey.PLAYER_STAT_TYPE_TRANSCEND_UPG, EValueUnit.Percent);
            AddSet((int)type, CaculateStat((int)type), [.. new[] { ability, grade }.Where(static info => info.IsValid)], name.Locale());
        }
        // An empty result becomes null here, while the bot and farm versions return their group
        // even when it has no sets.
        return _statDetailInfosDict.Count > 0 ? ToGroup() : null;
    }
}

public sealed class PlayerStatCalculateInst_Bot : PlayerStatCalculateInst
{
    public override int ID => 2;
    public override EPlayerStatCalculateCategory Category => EPlayerStatCalculateCategory.Bot;

    /// <summary>
    /// Unknown is a defined member and passes IsMember, so it is turned away separately, and
    /// without an error in the log.
    /// </summary>
    public override float CaculateStat(int statParam) =>
        IsMember<EBotAbilityType>(statParam) && statParam != (int)EBotAbilityType.Unknown
            ? BotManager.GetBotAbilityStat((EBotAbilityType)statParam)
            : 0;

    public override PlayerStatDetailGroup? GetStatDetailInfos()
    {
        if (!BotManager.IsBotContentUnlocked)
            return null;
        _statDetailInfosDict.Clear();
        // Abilities for which the manager returns an info of category Unknown are skipped. The
        // value shown comes from the same GetBotAbilityStat that CaculateStat uses, so the two
        // agree.
        foreach (var type in Enum.GetValues<EBotAbilityType>())
            if (
                type != EBotAbilityType.Unknown
                && BotManager.GetBotAbilityStatDetailInfo(type) is { Category: not EPlayerStatCalculateCategory.Unknown } info
            )
                AddSet(info.StatParam, BotManager.GetBotAbilityStat(type), [info], NameOf(type));
        return ToGroup();
    }

    private static string NameOf(EBotAbilityType type)
    {
        var ability = type switch
        {
            EBotAbilityType.HunterBot_Count or EBotAbilityType.CargoBot_Count => LocaleKey.COUNT,
            EBotAbilityType.HunterBot_Power => LocaleKey.ABILITY_NAME1,
            EBotAbilityType.HunterBot_Capacity or EBotAbilityType.CargoBot_Capacity => LocaleKey.ABILITY_NAME2,
            _ => LocaleKey.ABILITY_NAME3,
        };
        // Relies on the order of the enum: whatever comes before CargoBot_Count is named as a
        // hunter. A new hunter ability needs a lower number than that, or it appears under the
        // cargo bot.
        var bot = type < EBotAbilityType.CargoBot_Count ? LocaleKey.BOT_HUNTER : LocaleKey.BOT_CARGO;
        return LocaleKey.PLAYER_STAT_OF_HELPER.Locale(bot.Locale(), ability.Locale());
    }
}

/// <summary>
/// One instance serves one farm: the ID given at construction picks the farm in every call to the
/// manager, and the category is the caller's choice.
/// </summary>
public sealed class PlayerStatCalculateInst_Farm(EPlayerStatCalculateCategory category, int farmID) : PlayerStatCalculateInst
{
    private static readonly (EFarmUpgradeType Type, string Name)[] s_upgrades =
    [
        (EFarmUpgradeType.Level, LocaleKey.ABILITY_LEVEL),
        (EFarmUpgradeType.IncreaseValuePerSec, LocaleKey.FARM_INCOME),
        (EFarmUpgradeType.MaxValue, LocaleKey.FARM_CAPACITY),
    ];

    public override int ID => farmID;
    public override EPlayerStatCalculateCategory Category => category;

    public override float CaculateStat(int statParam)
    {
        if (!IsMember<EFarmUpgradeType>(statParam))
            return 0;
        // None is a defined member, so it needs its own arm to give 0. The level has a call of its
        // own; other types go to the manager as they are.
        return (EFarmUpgradeType)statParam switch
        {
            EFarmUpgradeType.None => 0,
            EFarmUpgradeType.Level => FarmManager.GetFarmLevel(farmID),
            var type => FarmManager.GetFarmUpgradeStat(farmID, type),
        };
    }

    public override PlayerStatDetailGroup? GetStatDetailInfos()
    {
        if (!FarmManager.HasFarmInst(farmID))
            return null;
        _statDetailInfosDict.Clear();
        foreach (var (type, name) in s_upgrades)
        {
            // Infos are not sifted through IsValid here, so each listed upgrade gets its set even
            // when its value is zero.
            var info = FarmManager.GetFarmUpgradeStatDetailInfo(farmID, type);
            AddSet(info.StatParam, CaculateStat((int)type), [info], name.Locale());
        }
        return ToGroup();
    }
}
