namespace Tallgrove.World;

/// <summary>The stations of a chapter: they wake up one after the other, and then the ship does.</summary>
public sealed class GeneratorQuestInfo(int id, int chapter, SaveSegment_Quest segment)
{
    private readonly List<GeneratorBuildingInfo> _buildingInfos = [];

    public int ID => id;
    public int Chapter => chapter;
    internal SaveSegment_Quest Segment => segment;
    public bool IsWatchedDirect => segment.IsWatchedDirect;
    public IReadOnlyList<GeneratorBuildingInfo> BuildingInfos => _buildingInfos;
    public int BuildingInfosCount => _buildingInfos.Count;

    public int GetBuildingRewardedCount()
    {
        var count = 0;
        foreach (var building in _buildingInfos)
            if (building.IsRewarded)
                count++;
        return count;
    }

    /// <summary>For the station at which the player is. The first has the first; the others have what is nearest.</summary>
    /// <returns>-1: there is none for this kind of creature.</returns>
    public int GetCurrentOfferProductID(EGeneratorQuestUnit questType)
    {
        var offers = StaticsGeneratorOffer
            .GetGroup(DefineHelper.GetDefineInt(StaticDefine.GENERATOR_QUEST_OFFER_GROUP))
            .Where(offer => offer.QuestType == questType);
        var place = _buildingInfos.FindIndex(static building => !building.IsRewarded) is var open and >= 0
            ? open
            : _buildingInfos.Count - 1;
        return (place < 1 ? offers.FirstOrDefault() : offers.MinBy(offer => Math.Abs(offer.ConditionOrder - (place + 1))))?.ShopProductID
            ?? -1;
    }

    internal void Add(GeneratorBuildingInfo building) => _buildingInfos.Add(building);
}

/// <summary>One station: it wants things, brews them for a while, and makes the player stronger for ever.</summary>
/// <param name="previous">Its show opens this one. None: it is open from the start.</param>
public sealed class GeneratorBuildingInfo(
    GeneratorQuestInfo quest,
    GeneratorBuildingDef def,
    SaveSegment_Building segment,
    GeneratorBuildingInfo? previous
)
{
    private readonly List<GeneratorCollectionQuestInfo> _collectionInfos = [];

    public GeneratorQuestInfo Quest => quest;
    public GeneratorBuildingDef Def => def;
    internal SaveSegment_Building Segment => segment;
    public int ID => def.ID;
    public int Order => def.Order;
    public bool IsActivated => previous is null || previous.IsWatchedDirect;
    public bool IsStartedRefine => segment.IsStartedRefine;
    public bool IsRewarded => segment.IsRewarded;
    public bool IsWatchedDirect => segment.IsWatchedDirect;
    public bool HasFirstEnter => segment.HasFirstEnter;
    public IReadOnlyList<GeneratorCollectionQuestInfo> CollectionInfos => _collectionInfos;

    public TimeSpan RemainRefineTime =>
        IsStartedRefine
            ? TimeSpan.FromSeconds(Math.Clamp(def.RefineSecs - GameClock.SecondsSince(segment.StartRefineAtUTC), 0, def.RefineSecs))
            : default;

    public bool IsRefining => IsStartedRefine && !IsRewarded && RemainRefineTime > TimeSpan.Zero;
    public bool IsRewardable => IsStartedRefine && !IsRewarded && RemainRefineTime <= TimeSpan.Zero;
    public bool IsRefinable => IsActivated && !IsStartedRefine && !IsRewarded && CurrentCollection is null;

    /// <summary>What it wants now. None: it has everything.</summary>
    public GeneratorCollectionQuestInfo? CurrentCollection
    {
        get
        {
            foreach (var collection in _collectionInfos)
                if (!collection.IsRewarded)
                    return collection;
            return null;
        }
    }

    internal void Add(GeneratorCollectionQuestInfo collection) => _collectionInfos.Add(collection);
}

/// <summary>So many drops of one creature.</summary>
/// <param name="previous">Its reward opens this one. None: it is the station's first.</param>
public sealed class GeneratorCollectionQuestInfo(
    GeneratorBuildingInfo building,
    GeneratorCollectionQuestDef def,
    SaveSegment_CollectionQuest segment,
    GeneratorCollectionQuestInfo? previous
)
{
    public GeneratorBuildingInfo Building => building;
    public GeneratorCollectionQuestDef Def => def;
    internal SaveSegment_CollectionQuest Segment => segment;
    public int ID => def.ID;
    public int Order => def.Order;
    public ECurrencyType ConditionCollectionType => def.ConditionCollectType;
    public int ConditionCollectionAmount => def.ConditionCollectAmount;
    public RewardInfo RewardInfo => def.RewardInfo;
    public int CollectedAmount => segment.CollectedAmount;
    public bool IsRewarded => segment.IsRewarded;
    public bool IsActivated => building.IsActivated && (previous is null || previous.IsRewarded);
    public bool IsRewardable => !IsRewarded && CollectedAmount >= ConditionCollectionAmount;

    /// <summary>What the player carries is enough.</summary>
    public bool IsColletable =>
        Math.Max(UserManager.GetCargoAmount(ConditionCollectionType), 0) + CollectedAmount >= ConditionCollectionAmount;
}
