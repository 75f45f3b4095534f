/*
 * Holds the advice for a defeated player and picks the row that suits him.
 * GetHighestMatchedCondition goes through the condition rows, tests them against the player's
 * level, chapter or buildings, and returns the highest in rank. That row then leads to its advice
 * through Items, which looks up a group of StaticsDefeatGuideItem, and to shop products through
 * ProductIDs.
 */
namespace Tallgrove.Game;

/// <summary>Advice for somebody who has just fallen.</summary>
public sealed class DefeatGuideItemDef(DefeatGuideItemData rawData) : DefBase<DefeatGuideItemData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public string IconPath => _rawData.icon_path;
    public string DescLocale => _rawData.desc_locale;
}

public sealed class StaticsDefeatGuideItem : GroupedStatics<StaticsDefeatGuideItem, DefeatGuideItemDef, DefeatGuideItemData>
{
    protected override DefeatGuideItemDef GenerateDef(DefeatGuideItemData rawData) => new(rawData);

    protected override (int, int) PlaceOf(DefeatGuideItemDef def) => (def.GroupId, def.ID);
}

/// <summary>Which advice suits a player who has come so far.</summary>
public sealed class DefeatGuideConditionDef(DefeatGuideConditionData rawData) : DefBase<DefeatGuideConditionData>(rawData)
{
    /// <summary>
    /// The cast checks nothing: a number without an evaluator in s_evaluators is accepted here, and
    /// its row is passed over when the best one is sought.
    /// </summary>
    public EGlobalEventType ConditionType => (EGlobalEventType)_rawData.condition_type;
    public int ConditionValue => _rawData.condition_value;
    public IReadOnlyList<DefeatGuideItemDef> Items => StaticsDefeatGuideItem.GetGroup(_rawData.item_group_id);

    /// <summary>What the shop offers beside it.</summary>
    public IEnumerable<int> ProductIDs =>
        new[] { _rawData.product_id1, _rawData.product_id2, _rawData.product_id3 }.Where(static id => id > 0);
}

public sealed class StaticsDefeatGuideCondition
    : StaticsBase<StaticsDefeatGuideCondition, DefeatGuideConditionDef, DefeatGuideConditionData>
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

    /// <summary>The row that says most; of equals the first. None: nothing suits.</summary>
    public static DefeatGuideConditionDef? GetHighestMatchedCondition()
    {
        // Rank is the kind's position in s_evaluators, then the condition value. The first pair is
        // only a filler, since the null check on best lets the first met row in.
        var (best, rank) = ((DefeatGuideConditionDef?)null, (-1, 0));
        // With LevelUp 30 and Open_Chapter 2 both met, (1, 2) beats (0, 30), so the order of
        // s_evaluators decides before any value does. The comparison is strict, which keeps the
        // earlier of two equals, and isMet comes last so that it runs only for rows that would
        // win.
        foreach (var def in StaticsDefeatGuideCondition.GetAll())
            if (
                s_evaluators.TryGetValue(def.ConditionType, out var isMet)
                && (s_evaluators.IndexOf(def.ConditionType), def.ConditionValue) is var at
                && (best is null || at.CompareTo(rank) > 0)
                && isMet(def.ConditionValue)
            )
                (best, rank) = (def, at);
        return best;
    }
}
