/*
 * Holds and stores the player's ability levels and, per category, the number of levels paid for by
 * videos with the time of the last one. Each entry is a segment that writes and reads its own JSON
 * node, and AbilitySaveData keeps the segments in two ordered dictionaries. OnLoad rebuilds both
 * from the document or from the older files, and OnSave writes them back as two arrays. Changing a
 * level or count alters memory only; storing it is a separate step.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

public sealed class AbilitySaveSegment : SaveSegment
{
    /// <summary>
    /// Keys in the saved document; with a changed key, existing saves would read as defaults.
    /// </summary>
    private const string KEY_ABILITY_TYPE = "at";
    private const string KEY_LEVEL = "lv";

    public EAbilityType AbilityTypeEnum { get; private set; } = EAbilityType.Unknown;
    public int Level { get; private set; }
    /// <summary>
    /// ReadSegments drops segments that are not valid, so Unknown does not enter the dictionary
    /// from a document.
    /// </summary>
    public bool IsValid => AbilityTypeEnum != EAbilityType.Unknown;

    public AbilitySaveSegment(EAbilityType type, int level = 0) => (AbilityTypeEnum, Level) = (type, level);

    public AbilitySaveSegment(JsonNode? node) => Load(node);

    public void SetLevel(int level) => Level = level;

    public override JsonNode Save() => new JsonObject { [KEY_ABILITY_TYPE] = (int)AbilityTypeEnum, [KEY_LEVEL] = Level };

    public override void Load(JsonNode? node)
    {
        // A missing number becomes Unknown, which is a defined member and so passes the check
        // below without an error. IsValid then rejects it.
        AbilityTypeEnum = (EAbilityType)node.Int(KEY_ABILITY_TYPE, (int)EAbilityType.Unknown);
        Level = node.Int(KEY_LEVEL);
        if (Enum.IsDefined(AbilityTypeEnum))
            return;
        // Logged before the reset, so that the message shows the number that was read.
        Log.Error($"abilityTypeInt가 유효하지 않습니다. abilityTypeInt : {(int)AbilityTypeEnum}");
        AbilityTypeEnum = EAbilityType.Unknown;
    }
}

/// <summary>How many levels of a category were paid with videos.</summary>
public sealed class AbilityCategorySaveSegment : SaveSegment
{
    private const string KEY_ABILITY_CATEGORY = "ac";
    private const string KEY_WATCH_ADS_COUNT = "wac";
    private const string KEY_LAST_WATCH_ADS_DATE = "lwad";

    public EAbilityCategory AbilityCategory { get; private set; } = EAbilityCategory.Unknown;
    /// <summary>
    /// UpdateAdsCount raises this up to the category's limit, and RefreshAdsCount sets it back to
    /// 0.
    /// </summary>
    public int WatchAdsCount { get; internal set; }
    /// <summary>
    /// Stays at default until a video is counted. That lies far more than a day back, so a refresh
    /// then merely sets 0 again.
    /// </summary>
    public DateTime LastWatchAdsDate { get; internal set; }
    public bool IsValid => AbilityCategory != EAbilityCategory.Unknown;

    public AbilityCategorySaveSegment(EAbilityCategory category, int watchAdsCount = 0, DateTime lastWatchAdsDate = default) =>
        (AbilityCategory, WatchAdsCount, LastWatchAdsDate) = (category, watchAdsCount, lastWatchAdsDate);

    public AbilityCategorySaveSegment(JsonNode? node) => Load(node);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ABILITY_CATEGORY] = (int)AbilityCategory,
            [KEY_WATCH_ADS_COUNT] = WatchAdsCount,
            [KEY_LAST_WATCH_ADS_DATE] = LastWatchAdsDate.ToDocumentText(),
        };

    public override void Load(JsonNode? node)
    {
        AbilityCategory = (EAbilityCategory)node.Int(KEY_ABILITY_CATEGORY, (int)EAbilityCategory.Unknown);
        (WatchAdsCount, LastWatchAdsDate) = (node.Int(KEY_WATCH_ADS_COUNT), node.Date(KEY_LAST_WATCH_ADS_DATE));
        // Unknown is defined as -1, so a missing category passes silently here and is dropped
        // through IsValid, while an undefined number such as 3 is logged and then reset.
        if (Enum.IsDefined(AbilityCategory))
            return;
        Log.Error($"abilityCategoryInt가 유효하지 않습니다. abilityCategoryInt : {(int)AbilityCategory}");
        AbilityCategory = EAbilityCategory.Unknown;
    }
}

/// <summary>The level of every ability, and how many levels videos have paid for.</summary>
public sealed partial class AbilitySaveData : SaveDataBase
{
    private const string KEY_ABILITIES = "as";
    private const string KEY_WATCHED = "was";

    /// <summary>
    /// The order matters: the account receives keys and values as separate lists that are matched
    /// by position.
    /// </summary>
    private readonly OrderedDictionary<EAbilityType, AbilitySaveSegment> _abilitySegmentSet = [];
    private readonly OrderedDictionary<EAbilityCategory, AbilityCategorySaveSegment> _categorySegmentSet = [];

    public override string Filename => "ability";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Asking for an ability that has no segment creates one at level 0, which the next save then
    /// includes.
    /// </summary>
    public int GetLevel(EAbilityType abilityType) => Segment(abilityType).Level;

    /// <param name="doneCallback">Whether it has risen.</param>
    public void LevelUp(EAbilityType abilityType, AbilityDef def, Action<bool>? doneCallback = null)
    {
        var segment = Segment(abilityType);
        // A level already above MaxLevel, for instance after the maximum was lowered, is refused
        // but not reduced.
        var canRise = segment.Level < def.MaxLevel;
        if (canRise)
            segment.SetLevel(segment.Level + 1);
        else
            Log.Warning($"최대 레벨에서 레벨 업을 시도하고 있습니다. abilityType: {abilityType}");
        // Called in both cases, and after the level is set, so the callback can read the new
        // level.
        doneCallback?.Invoke(canRise);
    }

    /// <summary>-1: videos pay for nothing here.</summary>
    public int GetMaxWatchAdsCount(EAbilityCategory category) => StaticsIngameRVLimit.GetAbilityUpgradeLimit(category);

    /// <summary>
    /// Gives the stored count as it is; after a day has passed, RefreshAdsCount must run first for
    /// it to drop to 0.
    /// </summary>
    public int GetWatchAdsCount(EAbilityCategory category) => _categorySegmentSet.GetValueOrDefault(category)?.WatchAdsCount ?? 0;

    /// <summary>
    /// With a limit of 3, counts 0 to 2 pass and 3 does not. A limit of -1 always fails, since no
    /// count is below it.
    /// </summary>
    public bool IsAvailableAds(EAbilityCategory category) => GetWatchAdsCount(category) < GetMaxWatchAdsCount(category);

    /// <summary>A day after the last video all of them are there again.</summary>
    public void RefreshAdsCount(EAbilityCategory category)
    {
        // The day runs from the last video, not from the first, so each further video postpones
        // the reset. The date itself is left as it is.
        if (
            _categorySegmentSet.GetValueOrDefault(category) is { } segment
            && GameClock.SecondsSince(segment.LastWatchAdsDate) >= TimeSpan.SecondsPerDay
        )
            segment.WatchAdsCount = 0;
    }

    public void UpdateAdsCount(EAbilityCategory category)
    {
        var segment = _categorySegmentSet.GetOrAdd(category, static key => new AbilityCategorySaveSegment(key));
        var limit = GetMaxWatchAdsCount(category);
        // Tested first, because a count of 0 is not below -1 and would otherwise be reported as
        // exceeding the limit.
        if (limit == -1)
            Log.Error($"maxWatchAdsCount가 유효하지 않습니다. category: {category}");
        else if (segment.WatchAdsCount < limit)
            (segment.WatchAdsCount, segment.LastWatchAdsDate) = (segment.WatchAdsCount + 1, GameClock.Now);
        else
            Log.Error($"maxWatchAdsCount를 초과했습니다. category: {category}");
    }

    /// <summary>
    /// Stores the level without a cap; AbilityManager.DEV_SetLevel applies MaxLevel before calling
    /// it.
    /// </summary>
    public void DEV_SetLevel(EAbilityType abilityType, int level) => Segment(abilityType).SetLevel(level);

    public void DEV_AddLevel(EAbilityType abilityType, int add)
    {
        // Unlike GetLevel this creates no segment, so an ability that was neither loaded nor asked
        // for is reported as an error.
        if (_abilitySegmentSet.TryGetValue(abilityType, out var segment))
            segment.SetLevel(segment.Level + add);
        else
            Log.Error($"{abilityType}이 추가되어 있지 않습니다.");
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_ABILITIES] = SaveSegment.SaveAll(_abilitySegmentSet.Values);
        node[KEY_WATCHED] = SaveSegment.SaveAll(_categorySegmentSet.Values);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what is in memory. Without clearing, entries absent from the loaded
        // data would survive.
        _abilitySegmentSet.Clear();
        _categorySegmentSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatible();
        else
            ReadSegments(node);
        // TryAdd leaves loaded counts alone and gives the remaining categories a count of 0, after
        // either way of loading.
        foreach (var category in AbilityManager.ABILITY_CATEGORIES)
            _categorySegmentSet.TryAdd(category, new AbilityCategorySaveSegment(category));
    }

    private void ReadSegments(JsonObject node)
    {
        // If a type occurs twice, the later element wins. Null or invalid elements are skipped
        // without ending the reading.
        foreach (var element in node.Array(KEY_ABILITIES))
            if (element is not null && new AbilitySaveSegment(element) is { IsValid: true } ability)
                _abilitySegmentSet[ability.AbilityTypeEnum] = ability;
        foreach (var element in node.Array(KEY_WATCHED))
            if (element is not null && new AbilityCategorySaveSegment(element) is { IsValid: true } category)
                _categorySegmentSet[category.AbilityCategory] = category;
    }

    /// <summary>
    /// Never gives null: the first request for a type adds its segment, and later ones get that
    /// same object, so SetLevel on the result changes the stored level.
    /// </summary>
    private AbilitySaveSegment Segment(EAbilityType abilityType) =>
        _abilitySegmentSet.GetOrAdd(abilityType, static key => new AbilitySaveSegment(key));
}
