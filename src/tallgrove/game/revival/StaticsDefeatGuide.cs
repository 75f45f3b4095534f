namespace Tallgrove.Game;

/// <summary>Advice for somebody who has just fallen.</summary>
public sealed class DefeatGuideItemDef(DefeatGuideItemData rawData) : DefBase<DefeatGuideItemData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public string IconPath => _rawData.icon_path;
    public string DescLocale => _rawData.desc_locale;

    /// <summary>The player has what it speaks of.</summary>
    public bool IsOfUse => DefeatGuideConditionChecker.IsMet((EGlobalEventType)_rawData.condition_type, _rawData.condition_value);
}

public sealed class StaticsDefeatGuideItem : GroupedStatics<StaticsDefeatGuideItem, DefeatGuideItemDef, DefeatGuideItemData>
{
    protected override DefeatGuideItemDef GenerateDef(DefeatGuideItemData rawData) => new(rawData);
    protected override (int, int) PlaceOf(DefeatGuideItemDef def) => (def.GroupId, def.ID);
}

/// <summary>Which advice suits a player who has come so far.</summary>
public sealed class DefeatGuideConditionDef(DefeatGuideConditionData rawData) : DefBase<DefeatGuideConditionData>(rawData)
{
    public EGlobalEventType ConditionType => (EGlobalEventType)_rawData.condition_type;
    public int ConditionValue => _rawData.condition_value;
    public IReadOnlyList<DefeatGuideItemDef> Items => [.. StaticsDefeatGuideItem.GetGroup(_rawData.item_group_id).Where(static item => item.IsOfUse)];

    /// <summary>What the shop offers beside it.</summary>
    public IEnumerable<int> ProductIDs => new[] { _rawData.product_id1, _rawData.product_id2, _rawData.product_id3 }.Where(static id => id > 0);
}

public sealed class StaticsDefeatGuideCondition : StaticsBase<StaticsDefeatGuideCondition, DefeatGuideConditionDef, DefeatGuideConditionData>
{
    protected override DefeatGuideConditionDef GenerateDef(DefeatGuideConditionData rawData) => new(rawData);
}

public static class DefeatGuideConditionChecker
{
    /// <summary>How much a row says about the player; the later kinds say more.</summary>
    private static readonly OrderedDictionary<EGlobalEventType, Func<int, bool>> s_evaluators = new()
    {
        [EGlobalEventType.LevelUp] = static level => UserManager.Level >= level,
        [EGlobalEventType.Open_Chapter] = static chapter => StageHelper.GetMaxChapter() >= chapter,
        [EGlobalEventType.Build] = BuildingManager.IsBuildingActive,
    };

    /// <summary>Nothing asked for is met.</summary>
    public static bool IsMet(EGlobalEventType type, int value) => type switch
    {
        EGlobalEventType.Unknown => true,
        EGlobalEventType.CompleteIngameButtonCinematic => IngameButtonManager.IsShown((EIngameButtonType)value),
        _ => s_evaluators.TryGetValue(type, out var isMet) && isMet(value),
    };

    /// <summary>The row that says most; of equals the first. None: nothing suits.</summary>
    public static DefeatGuideConditionDef? GetHighestMatchedCondition()
    {
        var (best, rank) = ((DefeatGuideConditionDef?)null, (-1, 0));
        foreach (var def in StaticsDefeatGuideCondition.GetAll())
            if (s_evaluators.TryGetValue(def.ConditionType, out var isMet) && (s_evaluators.IndexOf(def.ConditionType), def.ConditionValue) is var at
                && (best is null || at.CompareTo(rank) > 0) && isMet(def.ConditionValue))
                (best, rank) = (def, at);
        return best;
    }
}
