/*
 * Holds the table that tells how rewards are named, ordered and pictured. StaticsRewardInfo turns
 * raw rows into RewardInfoDef objects and gathers them by reward type into RewardInfoGroup, which
 * finds them by parameter. A lookup therefore goes first to the group and then to the parameter,
 * and gives null if either is missing.
 */
using System.Collections;

namespace Tallgrove.Player;

/// <summary>What a kind of reward is called and looks like; with a parameter, one reward of that kind.</summary>
public sealed class RewardInfoDef : DefBase<RewardInfoData>
{
    public ERewardType RewardType { get; }
    public int Param => _rawData.param;
    public int Order => _rawData.order;
    public int SlotColor => _rawData.slot_color;
    public string NameLocaleKey => _rawData.name_locale;
    public string DescLocaleKey => _rawData.desc_locale;
    public string ThumbnailPath => _rawData.thumbnail_path;

    /// <summary>Each reward of the kind has a picture of its own.</summary>
    public bool UseThumbnailByParam { get; }

    public RewardInfoDef(RewardInfoData rawData)
        : base(rawData)
    {
        // A "{0}" in the path is the place for a parameter's text.
        UseThumbnailByParam = ThumbnailPath.Contains("{0}", StringComparison.Ordinal);
        RewardType = (ERewardType)rawData.reward_type;
        if (Enum.IsDefined(RewardType))
            return;
        // A row with an unknown type is kept under None instead of failing the load. GroupOf reads
        // this property, so the row lands in the group of None.
        RewardType = ERewardType.None;
        Log.Error(
            $"[{nameof(RewardInfoDef)}] ID({ID}) : reward_type({rawData.reward_type})은 {nameof(ERewardType)}에 정의되지 않은 값입니다. 시트를 확인해주세요."
        );
    }
}

/// <summary>All rewards of one kind, in the order in which they are shown.</summary>
public sealed class RewardInfoGroup : IEnumerable<RewardInfoDef>
{
    private readonly Dictionary<int, RewardInfoDef> _byParam = [];
    private readonly RewardInfoDef[] _inOrder;

    public ERewardType RewardType { get; }
    public int Count => _inOrder.Length;

    public RewardInfoGroup(ERewardType rewardType, IEnumerable<RewardInfoDef> defs)
    {
        RewardType = rewardType;
        // The first row with a parameter wins; a later one is logged and left out.
        foreach (var def in defs)
            if (!_byParam.TryAdd(def.Param, def))
                Log.Error(
                    $"[{nameof(RewardInfoGroup)}] reward_type({rewardType}) 에 param({def.Param})이 중복입니다. ID: {def.ID}. 시트를 확인해주세요."
                );
        // Built from the dictionary, so rejected duplicates appear neither in the order nor in
        // Count.
        _inOrder = [.. _byParam.Values.OrderBy(static def => def.Order)];
    }

    public RewardInfoDef? GetByParam(int param) => _byParam.GetValueOrDefault(param);

    public IEnumerator<RewardInfoDef> GetEnumerator() => ((IEnumerable<RewardInfoDef>)_inOrder).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsRewardInfo
    : StaticsBaseWithGroups<StaticsRewardInfo, RewardInfoDef, RewardInfoData, ERewardType, RewardInfoGroup>
{
    public static RewardInfoDef? GetDefWithParam(ERewardType rewardType, int param) => GetGroup(rewardType)?.GetByParam(param);

    /// <summary>
    /// Parameter 0 stands for the kind as a whole.
    /// </summary>
    public static RewardInfoDef? GetDef(ERewardType rewardType) => GetDefWithParam(rewardType, 0);

    protected override RewardInfoDef GenerateDef(RewardInfoData rawData) => new(rawData);

    protected override ERewardType GroupOf(RewardInfoDef def) => def.RewardType;

    protected override RewardInfoGroup GenerateGroup(ERewardType groupID, IEnumerable<RewardInfoDef> defs) => new(groupID, defs);
}
