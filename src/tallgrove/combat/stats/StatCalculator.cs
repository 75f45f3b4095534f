/*
 * Answers questions about stats and combat power for the player, enemies and allies. The static
 * methods of StatCalculator forward to three calculators; the public ones that need its instance
 * give 0 or an empty list when there is none. PlayerStatCalculator picks a provider by category,
 * while EnemyStatCalculator reads rows that it keeps after the first lookup. An enemy stat can
 * lead back to the player, whose own stats weaken some of them. OnPreInit has to run first,
 * because it prepares the providers and registers the combat power with analytics.
 */
using System.Globalization;

namespace Tallgrove.Combat;

public enum EPlayerStatCalculateCategory
{
    /// <summary>
    /// The default value, so an empty PlayerStatDetailInfo carries it and fails IsValid.
    /// </summary>
    Unknown = 0,
    Player = 1,
    Bot = 2,
    Farm_Meat = 3,
    Farm_Amber = 4,
    Farm_Evo = 5,
    Ally = 6,
}

/// <summary>Every number of the game that is made of many others, worked out when somebody asks.</summary>
public sealed class StatCalculator : ManagerBase<StatCalculator>
{
    private const string USER_PROPERTY_COMBAT_POWER_NAME = "attack_power";

    /// <summary>Enemies that the player can weaken: which of their stats, and by which own stat.</summary>
    private static readonly Dictionary<(EEnemyType, EStatType), EStatType> _enemyStatTypeList = new()
    {
        [(EEnemyType.Fire_Dragon, EStatType.MaxHP)] = EStatType.Purple_Red_Dragon_Health,
        [(EEnemyType.Fire_Dragon, EStatType.Damage)] = EStatType.Purple_Red_Dragon_Damage,
        [(EEnemyType.Fire_Dragon, EStatType.Damage_Min)] = EStatType.Purple_Red_Dragon_Damage,
        [(EEnemyType.Fire_Dragon, EStatType.Damage_Max)] = EStatType.Purple_Red_Dragon_Damage,
    };

    /// <summary>However strong the player is, something is left to bite.</summary>
    private const float MOST_WEAKENING = 0.95f;

    private readonly PlayerStatCalculator _playerStatCalculator = new();
    private readonly EnemyStatCalculator _enemyStatCalculator = new();
    private readonly AllyStatCalculator _allyStatCalculator = new();
    /// <summary>
    /// Written by each CalculateCombatPower call and read back only for the analytics property; the
    /// other methods work afresh.
    /// </summary>
    private float _cachedTotalCombatPower;

    public static float CalculatePlayerStat(EPlayerStatCalculateCategory category, int statParam) =>
        Instance?._playerStatCalculator.Caculate(category, statParam) ?? 0;

    public static float CalculateEnemyStat(EEnemyType enemyType, EStatType enemyStatType)
    {
        if (Instance is not { } calculator)
            return 0;
        var value = calculator._enemyStatCalculator.Calculate(enemyType, enemyStatType);
        // Clamped between 0 and 0.95: a weakening of 0.3 turns 2000 into 1400, one of 2 still
        // leaves 100, and a negative one never strengthens the enemy. Pairs that are not in the
        // table pass through unchanged.
        return _enemyStatTypeList.TryGetValue((enemyType, enemyStatType), out var weakening)
            ? value * (1 - Math.Clamp(CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)weakening), 0, MOST_WEAKENING))
            : value;
    }

    /// <summary>The player and all friends in the cave.</summary>
    public static float CalculateCombatPower() =>
        Instance is { } calculator ? calculator._cachedTotalCombatPower = CalculatePlayerCombatPower() + CalculateAllyCombatPower() : 0;

    public static float CalculatePlayerCombatPower() => Instance?._playerStatCalculator.CalculateCombatPower() ?? 0;

    public static float CalculateAllyCombatPower() => Instance?._allyStatCalculator.CalculateCombatPowerAll() ?? 0;

    /// <param name="targetLevel">Below 1: the level that the friend has.</param>
    public static float CalculateAllyCombatPower(int allyID, int targetLevel) =>
        Instance?._allyStatCalculator.CalculateCombatPower(allyID, targetLevel) ?? 0;

    public static float Cal_HuntingEventPlayerDmg() => Instance?._playerStatCalculator.Cal_HuntingEventPlayerDmg() ?? 0;

    /// <summary>
    /// Unknown rarity is taken as grade 1; otherwise the enum's number is the grade, so renumbering
    /// EAllyRarityType changes which grade is asked for.
    /// </summary>
    public static void Cal_HuntingEventAllyDmg(EAllyRarityType rarity, int level, out float minPercent, out float maxPercent) =>
        AllyStatCalculator.Cal_HuntingEventAllyDmg(
            rarity == EAllyRarityType.Unknown ? 1 : (int)rarity,
            level,
            out minPercent,
            out maxPercent
        );

    public static void Cal_HuntingEventAllyDmg(int grade, int level, out float minPercent, out float maxPercent) =>
        AllyStatCalculator.Cal_HuntingEventAllyDmg(grade, level, out minPercent, out maxPercent);

    public static List<PlayerStatDetailGroup> GetPlayerStatDetailGroup() =>
        Instance?._playerStatCalculator.GetPlayerStatDetailGroup() ?? [];

    protected override bool OnPreInit()
    {
        // Providers come first, so that the factors they read are there by the time analytics asks
        // for the combat power.
        _playerStatCalculator.Init();
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(USER_PROPERTY_COMBAT_POWER_NAME, GetCombatPowerForProperty);
        return true;
    }

    /// <summary>
    /// Hands in null under the same name, so that the method of a released manager is no longer the
    /// one registered.
    /// </summary>
    protected override void OnRelease() =>
        AnalyticsHelper.CommonMeaningful.SetCustomUserPropertyFunction(USER_PROPERTY_COMBAT_POWER_NAME, null);

    private static string GetCombatPowerForProperty()
    {
        if (!IsInited)
            return "-";
        // A total above 0 is reported as it was last worked out, even if stats have changed since.
        // One of 0 or less, which a weak player can have, is worked out again on every request.
        var known = Instance!._cachedTotalCombatPower;
        return (known > 0 ? known : CalculateCombatPower()).ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>The player's side, one kind of thing at a time.</summary>
internal sealed class PlayerStatCalculator
{
    /// <summary>In the order of the page that lists them.</summary>
    private static readonly EPlayerStatCalculateCategory[] STAT_DETAIL_GROUP_ORDER =
    [
        EPlayerStatCalculateCategory.Player,
        EPlayerStatCalculateCategory.Ally,
        EPlayerStatCalculateCategory.Bot,
        EPlayerStatCalculateCategory.Farm_Meat,
        EPlayerStatCalculateCategory.Farm_Amber,
        EPlayerStatCalculateCategory.Farm_Evo,
    ];

    /// <summary>
    /// The same object sits in _statProviderInsts, through which Init reaches it; this field lets
    /// combat power be asked without a lookup by category.
    /// </summary>
    private readonly PlayerStatCalculateInst_Player _player = new();
    private readonly Dictionary<EPlayerStatCalculateCategory, PlayerStatCalculateInst> _statProviderInsts;

    /// <summary>
    /// ToDictionary throws when two providers give the same Category, so each needs one of its own.
    /// </summary>
    public PlayerStatCalculator() =>
        _statProviderInsts = new PlayerStatCalculateInst[]
        {
            _player,
            new PlayerStatCalculateInst_Bot(),
            new PlayerStatCalculateInst_Farm(EPlayerStatCalculateCategory.Farm_Meat, 20),
            new PlayerStatCalculateInst_Farm(EPlayerStatCalculateCategory.Farm_Amber, 21),
            new PlayerStatCalculateInst_Farm(EPlayerStatCalculateCategory.Farm_Evo, 22),
            new PlayerStatCalculateInst_Ally(),
        }.ToDictionary(static inst => inst.Category);

    public void Init()
    {
        foreach (var inst in _statProviderInsts.Values)
            inst.Init();
    }

    public float Caculate(EPlayerStatCalculateCategory category, int statParam) =>
        _statProviderInsts.TryGetValue(category, out var inst) ? inst.CaculateStat(statParam) : 0;

    public float CalculateCombatPower() => _player.CalculateCombatPower();

    public float Cal_HuntingEventPlayerDmg()
    {
        const float PLENTY = 100000;
        // At least 1, so the logarithm is never negative or undefined.
        var damage = MathF.Max(Caculate(EPlayerStatCalculateCategory.Player, (int)EStatType.Damage), 1);
        // The curve is 0 up to a damage of about 69, 0.073 at 1000, and meets the fixed 0.2 at
        // 100000, so PLENTY and the constants must change together.
        return damage >= PLENTY ? 0.2f : MathF.Max(0.0275f * MathF.Log(damage) - 0.1166f, 0);
    }

    public List<PlayerStatDetailGroup> GetPlayerStatDetailGroup()
    {
        var groups = new List<PlayerStatDetailGroup>();
        // Each category in the order list needs a provider, or the indexer throws; a provider that
        // returns null is left out of the page.
        foreach (var category in STAT_DETAIL_GROUP_ORDER)
            if (_statProviderInsts[category].GetStatDetailInfos() is { } group)
                groups.Add(group);
        return groups;
    }
}

internal sealed class EnemyStatCalculator
{
    /// <summary>
    /// Null is stored too, so a kind without a row is looked up once, not at every call. Rows stay
    /// for the life of this object.
    /// </summary>
    private readonly Dictionary<EEnemyType, EnemyUnitDef?> _defs = [];

    /// <summary>0 for a kind that has no row.</summary>
    public float Calculate(EEnemyType enemyType, EStatType statType)
    {
        if (!_defs.TryGetValue(enemyType, out var def))
            _defs[enemyType] = def = StaticsEnemyUnit.GetDataByType(enemyType);
        if (def is null)
            return 0;
        // A stat with no arm here gives 0 without a log, so a new enemy stat has to be added to
        // count.
        return statType switch
        {
            EStatType.MaxHP => def.HP,
            EStatType.Damage => def.FinalDamage,
            EStatType.Move_Speed => def.MoveSpeed,
            EStatType.Range => def.Range,
            EStatType.HP_Regen => def.HpRegenSec,
            EStatType.Radius => def.Radius,
            EStatType.Damage_Min => def.MinDamage,
            EStatType.Detect_Range => def.DetectRange,
            EStatType.Attack_Delay => def.AttackDelay,
            EStatType.Exp => def.Exp,
            EStatType.Regen_Delay => def.GenDelaySec,
            EStatType.Hp_RegenRatio => def.HpRegenRatio,
            EStatType.Damage_Max => def.MaxDamage,
            _ => 0,
        };
    }
}
