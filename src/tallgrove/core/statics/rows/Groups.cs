/*
 * Holds four kinds of table rows, and each class keeps its own static index, which ParseJson fills
 * from the row's key columns. The static getters only read those indexes, so they find a row only
 * after its ParseJson has run. Missions, piggy bank currencies and piggy bank stages are lists by
 * group, while gacha limits allow one row for each test group.
 */
namespace Corvane.Statics;

public class EasterEventMissionData : Data
{
    public int completion_cond_count;
    public int completion_cond_param;
    public int completion_cond_type;
    public int event_group_id;
    public int group_id;
    public int mission_step;
    public int mission_type;
    public int order;
    public int reward_group_id;
    public bool ignore_param;
    public bool is_progress_accumulated;

    /// <summary>
    /// The key joins event and group, so the same group_id under two events gives two separate
    /// lists.
    /// </summary>
    private static readonly Dictionary<(int Event, int Group), List<EasterEventMissionData>> _ChainedMissionDataByEventGroupId =
        Restart.Emptied(new Dictionary<(int, int), List<EasterEventMissionData>>());

    /// <summary>
    /// AddTo makes the list at the first row of a key, and later rows follow in the order they are
    /// parsed.
    /// </summary>
    public override void ParseJson() => _ChainedMissionDataByEventGroupId.AddTo((event_group_id, group_id), this);

    public static List<EasterEventMissionData>? GetChainedMissionById(int eventGroupID, int groupID) =>
        _ChainedMissionDataByEventGroupId.GetValueOrDefault((eventGroupID, groupID));
}

public class GachaBonusLimitData : Data
{
    public int ab_test_group;
    public int gachabonus_limit;

    private static readonly Dictionary<int, GachaBonusLimitData> _dictByABGroup = Restart.Emptied(
        new Dictionary<int, GachaBonusLimitData>()
    );

    public override void ParseJson()
    {
        // The first row of a test group wins; a second one is logged and stays out of the index.
        if (!_dictByABGroup.TryAdd(ab_test_group, this))
            Log.Error($"[GachaBonusLimitData::ParseAB()] abGroup: {ab_test_group}의 데이터가 중복으로 존재함");
    }

    public static GachaBonusLimitData? GetData()
    {
        // The group is read anew at each call, so a changed remote value selects another row from
        // then on.
        var group = RemoteConfig.AB_GBLD_GR.GetRemoteConfigValue().IntValue();
        if (_dictByABGroup.TryGetValue(group, out var data))
            return data;
        Log.Error($"[GachaBonusLimitData::GetData()] abValue: {group}에 데이터가 없습니다.");
        return null;
    }
}

public class PiggyBankCurrencyData : Data
{
    public int currency_amount;
    public int group_id;

    private static readonly Dictionary<int, List<PiggyBankCurrencyData>> _datasByGroupID = Restart.Emptied(
        new Dictionary<int, List<PiggyBankCurrencyData>>()
    );

    public override void ParseJson() => _datasByGroupID.AddTo(group_id, this);

    /// <summary>
    /// Hands out the stored list itself, so a caller that sorts or edits it changes what later
    /// callers get.
    /// </summary>
    public static List<PiggyBankCurrencyData>? GetDatasByGroupID(int groupID)
    {
        if (!_datasByGroupID.TryGetValue(groupID, out var datas))
            Log.Warning($"[PiggyBankCurrencyData.GetDatasByGroupID] groupID:{groupID}에 해당하는 데이터들이 없습니다.");
        return datas;
    }
}

public class PiggyBankStageData : Data
{
    public int currency_group_id;
    public int currency_multiplier;
    public int extra_reward_amount;
    public int extra_reward_param;
    public int extra_reward_type;
    public int group_id;
    public int npu_product_id;
    public int pu_product_id;
    public bool is_onboarding;

    private static readonly Dictionary<int, List<PiggyBankStageData>> _datasByGroupID = Restart.Emptied(
        new Dictionary<int, List<PiggyBankStageData>>()
    );

    public override void ParseJson() => _datasByGroupID.AddTo(group_id, this);

    public static List<PiggyBankStageData>? GetDatasByGroupID(int groupID)
    {
        // On a miss datas is null, and that is returned after the warning.
        if (!_datasByGroupID.TryGetValue(groupID, out var datas))
            Log.Warning($"[PiggyBankStageData.GetDatasByGroupID] groupID:{groupID}에 해당하는 데이터들이 없습니다.");
        return datas;
    }
}
