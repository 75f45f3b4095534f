/*
 * Holds the lasting state of the journeys and turns it into JSON and back. Changes made through
 * its methods reserve a save, mostly by way of Keep, which does so if something has really changed
 * and hands that answer on to the caller. Regions are found by a key from 1 upwards, and lookups
 * with other or unknown keys give null. OnLoad replaces everything held before, and
 * TryResetDailyIfNeeded sets the visit counts back when the stored date is no longer today's.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Progress;

/// <summary>Who is away, where friends may go, and how often they were there today.</summary>
public sealed class ExpeditionSaveData : SaveDataBase
{
    private const string FILENAME = "expedition";
    private const string DAILY_DATE_FORMAT = "yyyy-MM-dd";
    /// <summary>
    /// These short names are what stands in the saved file; a value saved under another name would
    /// not be found again.
    /// </summary>
    private const string KEY_IS_ACTIVE = "ia";
    private const string KEY_HAS_ENTERED_POPUP = "hep";
    private const string KEY_DAILY_DATE = "dd";
    private const string KEY_SLOT_LIST = "sm";
    private const string KEY_REGION_MAP = "rm";
    private const int VERSION = 1;

    private readonly List<ExpeditionSlotSegment> _slots = [];
    /// <summary>
    /// Keeps the order in which regions were added, through GetRegionKeys and through saving and
    /// loading.
    /// </summary>
    private readonly OrderedDictionary<int, ExpeditionRegionSegment> _regionMap = [];
    private string _dailyDate = "";

    public override string Filename => FILENAME;
    public override int Version => VERSION;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>The player has earned it.</summary>
    public bool IsActive { get; private set; }

    /// <summary>He has seen the page, and was shown around.</summary>
    public bool HasEnteredPopup { get; private set; }

    /// <summary>In the order in which they have left.</summary>
    public IReadOnlyList<ExpeditionSlotSegment> Slots => _slots;

    public void SetActive(bool isActive)
    {
        // Compared before the assignment, so that setting the same value again reserves no save.
        var isChanged = IsActive != isActive;
        IsActive = isActive;
        Keep(isChanged);
    }

    public void SetEnteredPopup(bool hasEntered)
    {
        var isChanged = HasEnteredPopup != hasEntered;
        HasEnteredPopup = hasEntered;
        Keep(isChanged);
    }

    public void ClearAllSave()
    {
        // Also makes the content inactive; whoever wants it active must call SetActive afterwards.
        Clear();
        ReserveSave();
    }

    // ---- journeys

    public void AddSlot(ExpeditionSlotSegment slot)
    {
        _slots.Add(slot);
        ReserveSave();
    }

    public bool RemoveSlot(ExpeditionSlotSegment slot) => Keep(_slots.Remove(slot));

    // ---- places

    public List<int> GetRegionKeys() => [.. _regionMap.Keys];

    public ExpeditionRegionSegment? GetRegionSegment(int regionKey) => regionKey < 1 ? null : _regionMap.GetValueOrDefault(regionKey);

    /// <returns>Whether it is there now.</returns>
    public bool EnsureRegion(int regionKey) =>
        GetRegionSegment(regionKey) is not null || Keep(regionKey >= 1 && _regionMap.TryAdd(regionKey, new ExpeditionRegionSegment()));

    public bool RemoveRegion(int regionKey) => Keep(_regionMap.Remove(regionKey));

    public bool UnlockRegion(int regionKey)
    {
        // Fails for an unknown region and for one already open, so true marks the one call that
        // opens it.
        if (GetRegionSegment(regionKey) is not { Unlocked: false } region)
            return false;
        region.SetUnlocked();
        return Keep(true);
    }

    public void AddRegionQuestProgress(int regionKey, int progress)
    {
        // Amounts below 1 are dropped, so progress cannot shrink here.
        if (progress < 1 || GetRegionSegment(regionKey) is not { } region)
            return;
        region.AddQuestProgress(progress);
        ReserveSave();
    }

    /// <summary>What was done for another condition does not count.</summary>
    public bool TryRefreshRegionUnlockCondition(int regionKey, int type, int param, int value)
    {
        // With 7 done of condition (2, 0, 10), the same three numbers return false and keep the 7;
        // (2, 0, 20) is stored as new, sets progress to 0 and returns true.
        if (GetRegionSegment(regionKey) is not { } region || region.IsSameUnlockCondition(type, param, value))
            return false;
        region.SetUnlockCondition(type, param, value);
        region.SetQuestProgress(0);
        return Keep(true);
    }

    public void IncrementDailyCount(int regionKey)
    {
        GetRegionSegment(regionKey)?.IncrementDailyCount();
        ReserveSave();
    }

    /// <summary>Each new day all ways are open again.</summary>
    public void TryResetDailyIfNeeded()
    {
        // The result is ignored on purpose: text that is no date leaves last at DateTime.MinValue,
        // a day long past. Format and culture must match those used for writing below, as another
        // culture could count years differently.
        _ = DateTime.TryParseExact(_dailyDate, DAILY_DATE_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out var last);
        if (!GameClock.IsNewDay(last))
            return;
        // The new date is set before the counts are reset, since that step reserves the save.
        _dailyDate = GameClock.Today.ToString(DAILY_DATE_FORMAT, CultureInfo.InvariantCulture);
        ResetDailyCounts();
    }

    public void ResetDailyCounts()
    {
        foreach (var region in _regionMap.Values)
            region.ResetDailyCount();
        ReserveSave();
    }

    // ---- the file

    protected override void OnSave(JsonObject node)
    {
        (node[KEY_IS_ACTIVE], node[KEY_HAS_ENTERED_POPUP], node[KEY_DAILY_DATE]) = (IsActive, HasEnteredPopup, _dailyDate);
        node[KEY_SLOT_LIST] = SaveSegment.SaveAll(_slots);
        // JSON names are text, so the region key is written in the invariant form that OnLoad
        // parses.
        node[KEY_REGION_MAP] = new JsonObject(
            _regionMap.Select(static region =>
                KeyValuePair.Create(region.Key.ToString(CultureInfo.InvariantCulture), (JsonNode?)region.Value.Save())
            )
        );
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Without this, loading a second time would add the slots to those already there.
        Clear();
        (IsActive, HasEnteredPopup, _dailyDate) = (node.Bool(KEY_IS_ACTIVE), node.Bool(KEY_HAS_ENTERED_POPUP), node.Text(KEY_DAILY_DATE));
        // Takes an array or an object: both [a, null, b] and {"0": a, "2": b} give a and b in that
        // order, and anything else gives no slots.
        var slots = node.Member(KEY_SLOT_LIST);
        // earlier versions have numbered them
        foreach (var slot in slots is JsonObject old ? old.Select(static member => member.Value) : slots as JsonArray ?? [])
            if (slot is not null)
                _slots.Add(new ExpeditionSlotSegment(slot));
        // A name that is not a whole number is passed over. The indexer sets by key, not by
        // position, so the later of two equal keys wins.
        foreach (var (key, region) in node.Member(KEY_REGION_MAP) as JsonObject ?? [])
            if (int.TryParse(key, CultureInfo.InvariantCulture, out var regionKey))
                _regionMap[regionKey] = new ExpeditionRegionSegment(region);
    }

    /// <summary>
    /// Reserves no save, so OnLoad can use it without asking for the file to be written;
    /// ClearAllSave adds that itself.
    /// </summary>
    private void Clear()
    {
        (IsActive, HasEnteredPopup, _dailyDate) = (false, false, "");
        _slots.Clear();
        _regionMap.Clear();
    }

    private bool Keep(bool isChanged)
    {
        if (isChanged)
            ReserveSave();
        return isChanged;
    }
}
