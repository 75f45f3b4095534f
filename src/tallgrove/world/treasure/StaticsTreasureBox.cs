/*
 * Holds the tables behind treasure boxes: the boxes, their looks, their contents, and the rows
 * that decide when and where one appears. TreasureBoxManager starts from a condition or from a
 * group and chapter, draws a box ID from the row's weighted picker, and follows that ID to the
 * box, its look and its reward groups. Lookups by a box or category ID log a missing row through
 * Missing.Tell, while those by condition or by chapter just return false. Two text columns become
 * a weighted picker in WeightedIds.Read.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.World;

public sealed class TreasureBoxDef(TreasureBoxData rawData) : DefBase<TreasureBoxData>(rawData)
{
    public int BoxVisualCategoryID => _rawData.box_visual_category;
    public int BaseRewardGroupID => _rawData.base_reward_group;

    /// <summary>Below 0: a video brings nothing more.</summary>
    public int ExRewardGroupID => _rawData.ex_reward_group;
}

public sealed class StaticsTreasureBox : StaticsBase<StaticsTreasureBox, TreasureBoxDef, TreasureBoxData>
{
    /// <summary>
    /// The assignment inside the argument fills def before Tell looks at it, so a miss leaves null
    /// in def, one line in the log and false as the result.
    /// </summary>
    public static bool TryGet(int boxID, [NotNullWhen(true)] out TreasureBoxDef? def) => Missing.Tell(def = Get(boxID), boxID, "boxData");

    protected override TreasureBoxDef GenerateDef(TreasureBoxData rawData) => new(rawData);
}

/// <summary>How a kind of boxes looks.</summary>
public sealed class TreasureBoxVisualCategoryDef(TreasureBoxVisualCategory rawData) : DefBase<TreasureBoxVisualCategory>(rawData)
{
    public string PrefabsPath => _rawData.prefabs_path;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string IndicatorPath => _rawData.indicator_path;
}

public sealed class StaticsTreasureBoxVisualCategory
    : StaticsBase<StaticsTreasureBoxVisualCategory, TreasureBoxVisualCategoryDef, TreasureBoxVisualCategory>
{
    public static bool TryGet(int categoryID, [NotNullWhen(true)] out TreasureBoxVisualCategoryDef? def) =>
        Missing.Tell(def = Get(categoryID), categoryID, "categoryData");

    protected override TreasureBoxVisualCategoryDef GenerateDef(TreasureBoxVisualCategory rawData) => new(rawData);
}

/// <summary>One thing in a box.</summary>
public sealed class TreasureBoxRewardDef(TreasureBoxRewardData rawData) : DefBase<TreasureBoxRewardData>(rawData)
{
    public int RewardGroupID => _rawData.reward_group_id;

    /// <summary>What a video makes more of; -1 for what only a video brings.</summary>
    public int BaseRewardID => _rawData.base_reward_id;
    public ERewardType RewardType => (ERewardType)_rawData.reward_type;

    /// <summary>A currency, or what is thrown on the ground.</summary>
    public int ItemID => _rawData.item_id;
    public int RewardValue => _rawData.reward_value;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string CardBgPath => _rawData.card_bg_path;
}

public sealed class StaticsTreasureBoxReward
    : StaticsBaseWithGroups<StaticsTreasureBoxReward, TreasureBoxRewardDef, TreasureBoxRewardData, IReadOnlyList<TreasureBoxRewardDef>>
{
    /// <summary>A group below 0 is meant to be empty.</summary>
    public static bool TryGetRewardList(int groupID, out IReadOnlyList<TreasureBoxRewardDef> rewards)
    {
        // The result is false for a missing group, yet rewards is then an empty list and not null,
        // so a caller may go by Count alone.
        var found = GetGroup(groupID);
        // Group -1 gives false in silence; group 7 without rows gives false and an error in the
        // log.
        if (found is null && groupID >= 0)
            Log.Error($"해당 {groupID}에 리스트가 존재하지 않습니다.");
        rewards = found ?? [];
        return found is not null;
    }

    protected override TreasureBoxRewardDef GenerateDef(TreasureBoxRewardData rawData) => new(rawData);

    protected override int GroupOf(TreasureBoxRewardDef def) => def.RewardGroupID;

    protected override IReadOnlyList<TreasureBoxRewardDef> GenerateGroup(int groupID, IEnumerable<TreasureBoxRewardDef> defs) => [.. defs];
}

/// <summary>Which box a new level, a beaten boss or a hidden place brings.</summary>
public sealed class CreateTreasureBoxDef(CreateTreasureBoxData rawData) : DefBase<CreateTreasureBoxData>(rawData)
{
    /// <summary>
    /// Parsed once, since it becomes half of the key in StaticsCreateTreasureBox.
    /// </summary>
    public EConditionType ConditionType { get; } = EnumExtension.Parse<EConditionType>(rawData.condition_type);

    /// <summary>The level, the enemy or the place.</summary>
    public int ConditionParam => _rawData.condition_param;

    /// <summary>In percent.</summary>
    public int RegenProb => _rawData.regen_prob;
    /// <summary>
    /// The same column as in Boxes, but as a plain list: the manager walks through it to see which
    /// boxes of this row the player already knows.
    /// </summary>
    public IReadOnlyList<int> BoxIDs { get; } = rawData.box_ids.ToIntList();
    public WeightedRandomPicker<int> Boxes { get; } = WeightedIds.Read(rawData.box_ids, rawData.box_probs);

    /// <summary>In seconds; -1: for good.</summary>
    public int AliveTime => _rawData.alive_time;
}

public sealed class StaticsCreateTreasureBox : StaticsBase<StaticsCreateTreasureBox, CreateTreasureBoxDef, CreateTreasureBoxData>
{
    /// <summary>
    /// Finds a row by what has happened, for instance a level up together with the level reached,
    /// where the base class goes by the ID of the row.
    /// </summary>
    private readonly Dictionary<(EConditionType, int), CreateTreasureBoxDef> _byCondition = [];

    /// <summary>
    /// A miss is not logged: a level or an enemy without a row simply brings no box.
    /// </summary>
    public static bool TryGetRegenDef(EConditionType condition, int param, [NotNullWhen(true)] out CreateTreasureBoxDef? def) =>
        Instance._byCondition.TryGetValue((condition, param), out def);

    protected override CreateTreasureBoxDef GenerateDef(CreateTreasureBoxData rawData) => new(rawData);

    /// <summary>
    /// AddDef keeps the entry that is there first, so one left from an earlier load would win over
    /// its new row if this were not emptied.
    /// </summary>
    protected override void OnGenerateFields() => _byCondition.Clear();

    protected override void AddDef(CreateTreasureBoxDef def)
    {
        base.AddDef(def);
        // Of two rows with the same condition and parameter the first one added is found here. The
        // second does not throw, and the base class has been given both.
        _byCondition.TryAdd((def.ConditionType, def.ConditionParam), def);
    }
}

/// <summary>Which box lies about for players of these levels.</summary>
public sealed class CreateFieldTreasureBoxDef(CreateFieldTreasureBoxData rawData) : DefBase<CreateFieldTreasureBoxData>(rawData)
{
    public int GroupID => _rawData.group;
    public int Chapter => _rawData.chapter;
    public int LevelMin => _rawData.level_min;
    public int LevelMax => _rawData.level_max;

    /// <summary>In percent.</summary>
    public int RegenProb => _rawData.regen_prob;
    /// <summary>
    /// The IDs drawn here are matched with the ID of a TreasureBoxPos that the chapter has
    /// registered for field boxes.
    /// </summary>
    public WeightedRandomPicker<int> Points { get; } = WeightedIds.Read(rawData.point_list, rawData.point_probs);
    public WeightedRandomPicker<int> Boxes { get; } = WeightedIds.Read(rawData.box_list, rawData.box_probs);

    /// <summary>In seconds; -1: for good.</summary>
    public int AliveTime => _rawData.alive_time;

    /// <summary>Seconds until the next one.</summary>
    public int CoolTime => _rawData.cool_time;
}

/// <summary>
/// Rows are grouped by group and chapter together. The range of levels is not part of the key, so
/// whoever gets the list still has to pick the row that fits the player's level.
/// </summary>
public sealed class StaticsCreateFieldTreasureBox
    : StaticsBaseWithGroups<
        StaticsCreateFieldTreasureBox,
        CreateFieldTreasureBoxDef,
        CreateFieldTreasureBoxData,
        (int Group, int Chapter),
        IReadOnlyList<CreateFieldTreasureBoxDef>
    >
{
    /// <summary>
    /// False with null in defs when no row has this pair; nothing is logged.
    /// </summary>
    public static bool TryGetDefsByGroupAndChapter(
        int group,
        int chapter,
        [NotNullWhen(true)] out IReadOnlyList<CreateFieldTreasureBoxDef>? defs
    ) => (defs = GetGroup((group, chapter))) is not null;

    protected override CreateFieldTreasureBoxDef GenerateDef(CreateFieldTreasureBoxData rawData) => new(rawData);

    protected override (int Group, int Chapter) GroupOf(CreateFieldTreasureBoxDef def) => (def.GroupID, def.Chapter);

    protected override IReadOnlyList<CreateFieldTreasureBoxDef> GenerateGroup(
        (int Group, int Chapter) groupID,
        IEnumerable<CreateFieldTreasureBoxDef> defs
    ) => [.. defs];
}

/// <summary>
/// Shared by the TryGet methods above. NotNullWhen lets the compiler treat def as present after a
/// true result.
/// </summary>
internal static class Missing
{
    /// <summary>Whether the row is there; else one line names it.</summary>
    public static bool Tell([NotNullWhen(true)] IDef? def, int id, string table)
    {
        if (def is null)
            Log.Error($"{id}에 {table}가 존재하지 않습니다.");
        return def is not null;
    }
}

internal static class WeightedIds
{
    /// <summary>Two columns of a row, "3,5" and "1,2": 5 is drawn twice as often as 3.</summary>
    public static WeightedRandomPicker<int> Read(string ids, string weights)
    {
        var (items, shares) = (ids.ToIntList(), weights.ToIntList());
        // Columns of different length cannot be paired. "3,5,7" with "1,2" is logged, and the
        // picker comes back empty, not null.
        if (items.Count != shares.Count)
            Log.Error($"[TreasureBoxManager.TryGetRandomIndex] ids와 probs의 갯수가 일치하지 않습니다! \"{ids}\" \"{weights}\"");
        var picker = new WeightedRandomPicker<int>();
        // The second half of the condition keeps the loop from starting when the lengths differ;
        // without it, shares[i] would run past its end for "3,5,7" and "1,2".
        for (var i = 0; i < items.Count && items.Count == shares.Count; i++)
            picker.Add(items[i], shares[i]);
        return picker;
    }
}
