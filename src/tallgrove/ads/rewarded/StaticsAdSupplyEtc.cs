/*
 * Reads the tables behind the offers that are not currencies, and picks the one row that suits a
 * player. GetDef chooses by reward type, remote group and progress; FindWelcome then also asks the
 * row's condition group and quest. A row's finer numbers lie in a second table, found by param
 * group and parameter type, so that table must be filled before ExcutePostProcessing checks a bot
 * trial. The number of helpers and their speed do not depend on the row; OnInit takes them from
 * defines.
 */
using System.Globalization;

namespace Tallgrove.Ads;

public enum EAdSupplyEtcParamType
{
    Unknown = 0,
    Amount = 1,
    EggCollectorCollectCount = 101,
    BotDurationSeconds = 201,
    HunterBotCapacity = 202,
    HunterBotPower = 203,
    CargoBotCapacity = 204,
}

/// <summary>Something other than a currency for which the player may watch a video, and up to which progress it is offered so.</summary>
public sealed class AdSupplyEtcDef(AdSupplyEtcData rawData) : DefBase<AdSupplyEtcData>(rawData)
{
    private static readonly EAdSupplyEtcParamType[] s_botParams =
    [
        EAdSupplyEtcParamType.BotDurationSeconds,
        EAdSupplyEtcParamType.HunterBotCapacity,
        EAdSupplyEtcParamType.HunterBotPower,
        EAdSupplyEtcParamType.CargoBotCapacity,
    ];

    public int UniqueID => ID;
    public int Group => _rawData.group_id;
    public ERewardType RewardType => (ERewardType)_rawData.reward_type;
    public int Param => _rawData.param;
    public int QuestID => _rawData.quest_id;
    public int ConditionGroupID => _rawData.condition_group_id;

    /// <summary>A level and the percentage of it, in one number.</summary>
    public int Progress => _rawData.level * 100 + _rawData.exp_percent;

    /// <summary>0: helpers do not come on trial.</summary>
    public float BotTrialDurationSeconds { get; private set; }

    /// <summary>
    /// A parameter that the group lacks reads as 0, just like one that is written as 0.
    /// </summary>
    public int GetRewardParameterValue(EAdSupplyEtcParamType type) =>
        StaticsAdSupplyEtcParam.Find(_rawData.param_group_id, type)?.Value ?? 0;

    public override void ExcutePostProcessing()
    {
        if (RewardType != ERewardType.BotTrial)
            return;
        // The loop goes on after a bad value, so that the log names each one. A single bad one is
        // enough to leave the duration at 0: 600 seconds with a power of 0 do not count.
        var isWhole = true;
        foreach (var type in s_botParams)
            if (GetRewardParameterValue(type) < 1)
            {
                Log.Error($"[AdSupplyEtcDef] RV({ID}) bot parameter must be a positive integer: {type}.");
                isWhole = false;
            }
        if (isWhole)
            BotTrialDurationSeconds = GetRewardParameterValue(EAdSupplyEtcParamType.BotDurationSeconds);
    }
}

public sealed class StaticsAdSupplyEtc : StaticsBase<StaticsAdSupplyEtc, AdSupplyEtcDef, AdSupplyEtcData>
{
    private const int DEFAULT_GROUP_ID = 0;

    /// <summary>
    /// Both pairs stay at zero when OnInit rejects the defines.
    /// </summary>
    private (int Hunter, int Cargo) _botTrialCount;
    private (float Hunter, float Cargo) _botTrialSpeed;

    public static int SelectedGroupId => RemoteConfigCacher.GetInt(RemoteConfig.ADSP_ETC_GROUP, DEFAULT_GROUP_ID);

    /// <summary>Whether any of this is offered by itself.</summary>
    public static bool IsOn => RemoteConfigCacher.GetInt(RemoteConfig.ADSP_ETC_ON, 0) == 1;

    /// <summary>What may make such an offer welcome. Nothing while it is switched off.</summary>
    public static IReadOnlyList<EGlobalEventType> GetAwaitedEvents(ERewardType type) =>
        !IsOn
            ? []
            :
            [
                .. GetAll()
                    .Where(def => def.Group == SelectedGroupId && def.RewardType == type)
                    .SelectMany(static def => StaticsEventCondition.GetGroup(def.ConditionGroupID)?.Types ?? [])
                    .Distinct(),
            ];

    /// <summary>The row for the player, if its offer is welcome after this.</summary>
    public static AdSupplyEtcDef? FindWelcome(ERewardType type, IEventInfo info) =>
        GetDef(type) is { } def
        && StaticsEventCondition.GetGroup(def.ConditionGroupID)?.IsMatched(info) == true
        && (def.QuestID < 1 || QuestManager.IsCompleted(def.QuestID))
            ? def
            : null;

    public static int BotTrialHunterCount => Instance._botTrialCount.Hunter;
    public static int BotTrialCargoCount => Instance._botTrialCount.Cargo;
    public static int BotTrialCount => BotTrialHunterCount + BotTrialCargoCount;
    public static float BotTrialHunterSpeed => Instance._botTrialSpeed.Hunter;
    public static float BotTrialCargoSpeed => Instance._botTrialSpeed.Cargo;

    /// <summary>The first row that reaches so far; beyond all of them the last.</summary>
    public static AdSupplyEtcDef? GetDef(ERewardType type, int level, int expPercent)
    {
        // The rows need not be sorted: one pass finds both the nearest row that reaches the player
        // and the highest row of all.
        AdSupplyEtcDef? next = null;
        AdSupplyEtcDef? last = null;
        foreach (var def in GetAll())
        {
            if (def.Group != SelectedGroupId || def.RewardType != type)
                continue;
            // The lowest row that reaches the player wins, and the strict < keeps the first of
            // equals. With rows at 500 and 1000, level 7 and 26 percent make 726, which gives the
            // row at 1000. At 1200 no row reaches, so next stays null and last gives the row at
            // 1000.
            if (def.Progress >= level * 100 + expPercent && def.Progress < (next?.Progress ?? int.MaxValue))
                next = def;
            if (def.Progress > (last?.Progress ?? int.MinValue))
                last = def;
        }
        return next ?? last;
    }

    /// <summary>The row for the player as far as it has come.</summary>
    public static AdSupplyEtcDef? GetDef(ERewardType type) =>
        GetDef(type, UserManager.Level, (int)MathF.Ceiling(UserManager.LevelData.Percent * 100));

    protected override AdSupplyEtcDef GenerateDef(AdSupplyEtcData rawData) => new(rawData);

    protected override bool OnInit()
    {
        var count = (Hunter: CountOf(StaticDefine.BOT_TRIAL_HUNTER_COUNT), Cargo: CountOf(StaticDefine.BOT_TRIAL_CARGO_COUNT));
        var speed = (Hunter: SpeedOf(StaticDefine.BOT_TRIAL_HUNTER_SPEED), Cargo: SpeedOf(StaticDefine.BOT_TRIAL_CARGO_SPEED));
        // The four numbers are taken together or not at all. 0 hunters and 2 cargo helpers pass, 0
        // and 0 do not. The sum is made as a long because two big counts would overflow an int,
        // and BotTrialCount later adds them as ints.
        if (
            count is { Hunter: >= 0, Cargo: >= 0 }
            && count.Hunter + (long)count.Cargo is > 0 and <= int.MaxValue
            && speed is { Hunter: >= 0, Cargo: >= 0 }
        )
            (_botTrialCount, _botTrialSpeed) = (count, speed);
        else
            Log.Error(
                $"[StaticsAdSupplyEtc] BOT_TRIAL_ defines must be counts with at least one helper, and speed ratios from 0: {count}, {speed}."
            );
        // Bad defines are logged but do not fail the table, so its rows can still be used.
        return true;
    }

    private static int CountOf(string key) => DefineHelper.GetDefineString(key).IntValue(-1);

    /// <summary>
    /// -1 stands for a text that is no number, or is NaN or infinite, and makes OnInit reject the
    /// defines. The invariant culture reads 1.5 alike on a device that writes 1,5.
    /// </summary>
    private static float SpeedOf(string key) =>
        float.TryParse(DefineHelper.GetDefineString(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var speed)
        && float.IsFinite(speed)
            ? speed
            : -1;
}

public sealed class AdSupplyEtcParamDef(AdSupplyEtcParamData rawData) : DefBase<AdSupplyEtcParamData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public EAdSupplyEtcParamType ParamType => (EAdSupplyEtcParamType)_rawData.param_type;
    public int Value => _rawData.value;
}

public sealed class StaticsAdSupplyEtcParam : StaticsBase<StaticsAdSupplyEtcParam, AdSupplyEtcParamDef, AdSupplyEtcParamData>
{
    /// <summary>
    /// Filled by AddDef, so that Find needs one lookup and no search through the rows.
    /// </summary>
    private readonly Dictionary<(int Group, EAdSupplyEtcParamType Type), AdSupplyEtcParamDef> _byGroupAndType = [];

    public static AdSupplyEtcParamDef? Find(int groupID, EAdSupplyEtcParamType type) =>
        Instance._byGroupAndType.GetValueOrDefault((groupID, type));

    protected override AdSupplyEtcParamDef GenerateDef(AdSupplyEtcParamData rawData) => new(rawData);

    /// <summary>
    /// This must happen before the rows are added. AddDef keeps what is already there, so rows of
    /// an earlier load would win and the new ones would be reported as duplicates.
    /// </summary>
    protected override void OnGenerateFields() => _byGroupAndType.Clear();

    protected override void AddDef(AdSupplyEtcParamDef def)
    {
        base.AddDef(def);
        // The first row of a group and type stays in the index. A later one is logged, and Find
        // does not return it.
        if (!_byGroupAndType.TryAdd((def.GroupId, def.ParamType), def))
            Log.Error($"[StaticsAdSupplyEtcParam] Duplicate parameter: group {def.GroupId}, {def.ParamType}");
    }
}
