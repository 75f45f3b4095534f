/*
 * Wraps raw zone rows in ZoneDef objects and makes them available by ID order, chapter and unlock
 * level. OnInit fills the sorted list and the chapter lookup, and the static members read both
 * through Instance.
 */
namespace Tallgrove.Game;

public sealed class ZoneDef(ZoneData rawData) : DefBase<ZoneData>(rawData)
{
    /// <summary>
    /// Read once from comma-separated text: "2,3,x" gives 2, 3 and 0, as a part that is no number
    /// becomes 0. Empty text gives an empty set.
    /// </summary>
    private readonly HashSet<int> _nearZoneIdSet =
    [
        .. rawData
            .near_zone_ids.Split(',', StringSplitOptions.RemoveEmptyEntries)
            .Select(static id => int.TryParse(id, out var near) ? near : 0),
    ];

    public int Chapter => _rawData.chapter;

    /// <summary>Its number within the chapter.</summary>
    public int Stage => _rawData.stage;
    public int UnlockLevel => _rawData.unlock_level;

    /// <summary>From this level on one sees it, closed or not.</summary>
    public int ExposeLevel => _rawData.expose_level;
    public string Name => _rawData.name;
    public string NameLocale => _rawData.name_locale;
    public string Picture => $"Pictures/banner-zone-{ID:00}";
    public string BackgroundParticlePath => _rawData.background_particle_path;
    public int UnlockCutsceneId => _rawData.unlock_cutscene_id;
    public bool HasUnlockCutscene => UnlockCutsceneId > 0;

    public bool IsNearZoneId(int id) => _nearZoneIdSet.Contains(id);
}

public sealed class StaticsZone : StaticsBase<StaticsZone, ZoneDef, ZoneData>
{
    private readonly Dictionary<int, ZoneDef> _firstZoneByChapter = [];
    private List<ZoneDef> _inOrder = [];

    public static IReadOnlyList<ZoneDef> All => Instance._inOrder;

    public static ZoneDef? GetFirstZoneFrom(int chapter) => Instance._firstZoneByChapter.GetValueOrDefault(chapter);

    /// <summary>
    /// Should several zones share the level, the lowest ID wins; null if none has it.
    /// </summary>
    public static ZoneDef? GetZoneDefByUnlockLevel(int unlockLevel) => Instance._inOrder.Find(zone => zone.UnlockLevel == unlockLevel);

    protected override ZoneDef GenerateDef(ZoneData rawData) => new(rawData);

    protected override void OnGenerateFields() => _firstZoneByChapter.Clear();

    protected override bool OnInit()
    {
        _inOrder = [.. OnGetAll(DataBase.TYPE_BY.ID).OrderBy(static zone => zone.ID)];
        // TryAdd keeps what came first, so the ascending order makes the lowest ID the chapter's
        // first zone.
        foreach (var zone in _inOrder)
            _firstZoneByChapter.TryAdd(zone.Chapter, zone);
        return true;
    }
}
