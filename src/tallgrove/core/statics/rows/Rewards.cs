/*
 * Holds three kinds of reward rows and turns their raw type numbers into typed values in
 * ParseJson, which needs the columns filled first. Event rewards are also gathered in a static
 * list for each group.
 */
namespace Corvane.Statics;

public class AssetDownloadRewardData : Data
{
    public int currency_type;
    public int group;
    public int value;

    public ECurrencyType CurrencyType { get; private set; }

    public override void ParseJson()
    {
        if (Enum.IsDefined((ECurrencyType)currency_type))
            CurrencyType = (ECurrencyType)currency_type;
    }
}

public class PassData : Data
{
    public int group_id;
    public int pass_type;
    public int product_id;
    public int reward_amount;
    public int reward_icon_subinfo;
    public int reward_param;
    public int reward_type;
    public int slot_color;
    public int step;
    public int unlock_level;
    public bool paid;

    public RewardInfo RewardInfo { get; private set; }

    /// <summary>
    /// The reward is built once from the three columns, so changing them afterwards does not alter
    /// it.
    /// </summary>
    public override void ParseJson() => RewardInfo = new RewardInfo((ERewardType)reward_type, reward_param, reward_amount);
}

public class EasterEventRewardData : Data
{
    public int group_id;
    public int reward_count;
    public int reward_param;
    public int reward_type;

    private static readonly Dictionary<int, List<RewardInfo>> _rewardInfos = Restart.Emptied(new Dictionary<int, List<RewardInfo>>());

    public override void ParseJson()
    {
        // A row with an unknown type is skipped without a log. A group that has only such rows
        // gets no list, and GetRewardInfosById returns null for it.
        if (Enum.IsDefined((ERewardType)reward_type))
            _rewardInfos.AddTo(group_id, new RewardInfo((ERewardType)reward_type, reward_param, reward_count));
    }

    public static List<RewardInfo>? GetRewardInfosById(int id) => _rewardInfos.GetValueOrDefault(id);
}
