/*
 * Counts how often an offer has opened against a daily and an overall limit, and decides whether
 * it may open again. PromotionalOfferSaveData keeps one segment for an offer's ID and stores them
 * all in a single document. The order of use is GetOrCreateSegment, then ValidateShowState before
 * opening, then UpdateShowCount once it has opened; limits and the current play day are passed in,
 * not stored. When the loaded document is absent or of a lower version, LoadBackwardCompatible
 * must follow, once the offer table is ready, to gather counts from the older files.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>How often an offer has opened. Days are those on which the player has played.</summary>
public sealed class PromotionalOfferSaveSegment : SaveSegment
{
    /// <summary>
    /// These strings are the stored format. If one is renamed, counts that players have already
    /// saved are no longer found under it.
    /// </summary>
    private const string KEY_ID = "key_spss_id";
    private const string KEY_NUMBER_SHOWED_DAILY = "key_spss_nsd";
    private const string KEY_NUMBER_SHOWED_ACCUM = "key_spss_nsa";
    private const string KEY_LAST_SHOWED_DAILY_DATE = "key_spss_lsdd";
    private const string KEY_LAST_SHOWED_ACCUM_DATE = "key_spss_lsad";
    /// <summary>
    /// Names used inside the older files. There is none for the ID, because it is part of the
    /// file's name.
    /// </summary>
    private const string BACKWARD_KEY_NUMBER_SHOWED_DAILY = "key_spdi_nsd";
    private const string BACKWARD_KEY_NUMBER_SHOWED_ACCUM = "key_spdi_nsa";
    private const string BACKWARD_KEY_LAST_SHOWED_DAILY_DATE = "key_spdi_lsdd";
    private const string BACKWARD_KEY_LAST_SHOWED_ACCUM_DATE = "key_spdi_lsad";

    public int ID { get; private set; }
    /// <summary>
    /// A new day alone does not clear this. With a limit of 2, one opening on day 5 and one on day
    /// 6 reach the limit on day 6, and the offer rests until day 7.
    /// </summary>
    public int NumberOfShowedDaily { get; private set; }
    public int NumberOfShowedAccum { get; private set; }

    /// <summary>On which day it had opened as often as it may.</summary>
    public int LastShowedPlaydayByDaily { get; private set; }
    public int LastShowedPlaydayByAccum { get; private set; }
    public bool IsValid => ID > 0;

    public PromotionalOfferSaveSegment(int id) => ID = id;

    public PromotionalOfferSaveSegment(JsonNode? node) => Load(node);

    /// <summary>It may open again. What has rested long enough counts anew.</summary>
    public bool ValidateShowState(PromotionalOfferPopupDef popup, int today)
    {
        // Both limits are tested before either count is touched, so a refusal leaves the segment
        // as it was.
        var (isDailyOver, isAccumOver) = (NumberOfShowedDaily >= popup.NumberOfShowDaily, NumberOfShowedAccum >= popup.NumberOfShowAccum);
        if (isDailyOver && today <= LastShowedPlaydayByDaily || isAccumOver && !HasRested(popup, today))
            return false;
        if (isDailyOver)
            NumberOfShowedDaily = 0;
        if (isAccumOver)
            NumberOfShowedAccum = 0;
        return true;
    }

    public void UpdateShowCount(PromotionalOfferPopupDef popup, int today)
    {
        // The overall count can start anew here too, and must do so before the increment. The
        // daily count is not cleared here, which is why ValidateShowState has to come first.
        if (NumberOfShowedAccum >= popup.NumberOfShowAccum && HasRested(popup, today))
            NumberOfShowedAccum = 0;
        // Equality, not "at least", stamps the day just once, at the opening that reaches the
        // limit; further openings do not move it.
        if (++NumberOfShowedDaily == popup.NumberOfShowDaily)
            LastShowedPlaydayByDaily = today;
        if (++NumberOfShowedAccum == popup.NumberOfShowAccum)
            LastShowedPlaydayByAccum = today;
    }

    /// <summary>
    /// The rest days must have passed in full: stamped on day 10 with a reset of 3, the count is
    /// free from day 14, since 10 + 3 &lt; 14. A reset of 0 frees it on the next day.
    /// </summary>
    private bool HasRested(PromotionalOfferPopupDef popup, int today) =>
        popup.PlaydayForReset >= 0 && LastShowedPlaydayByAccum + popup.PlaydayForReset < today;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = ID,
            [KEY_NUMBER_SHOWED_DAILY] = NumberOfShowedDaily,
            [KEY_NUMBER_SHOWED_ACCUM] = NumberOfShowedAccum,
            [KEY_LAST_SHOWED_DAILY_DATE] = LastShowedPlaydayByDaily,
            [KEY_LAST_SHOWED_ACCUM_DATE] = LastShowedPlaydayByAccum,
        };

    public override void Load(JsonNode? node)
    {
        ID = node.Int(KEY_ID);
        (NumberOfShowedDaily, NumberOfShowedAccum) = (node.Int(KEY_NUMBER_SHOWED_DAILY), node.Int(KEY_NUMBER_SHOWED_ACCUM));
        (LastShowedPlaydayByDaily, LastShowedPlaydayByAccum) = (node.Int(KEY_LAST_SHOWED_DAILY_DATE), node.Int(KEY_LAST_SHOWED_ACCUM_DATE));
    }

    /// <summary>From a file of its own, as earlier versions had one for each offer.</summary>
    internal void LoadBackwardCompatible(JsonNode node)
    {
        // ID is left alone, so the segment must already have been made with the right one.
        NumberOfShowedDaily = node.Int(BACKWARD_KEY_NUMBER_SHOWED_DAILY);
        NumberOfShowedAccum = node.Int(BACKWARD_KEY_NUMBER_SHOWED_ACCUM);
        LastShowedPlaydayByDaily = node.Int(BACKWARD_KEY_LAST_SHOWED_DAILY_DATE);
        LastShowedPlaydayByAccum = node.Int(BACKWARD_KEY_LAST_SHOWED_ACCUM_DATE);
    }
}

public sealed class PromotionalOfferSaveData : SaveDataBase
{
    private const string KEY_POPUP_SEGMENTS = "popup_segments";
    private const string BACKWARD_COMPATIBLE_FILE_NAME_PREFIX = "ShopPopupDataInst";

    private readonly OrderedDictionary<int, PromotionalOfferSaveSegment> _popupSegments = [];
    private bool _isOld;

    public override string Filename => "shoppopup";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// A new segment joins the dictionary at once, so the next save includes it even if its counts
    /// are still 0. The key is the offer's UniqueID, as LoadBackwardCompatible passes it.
    /// </summary>
    public PromotionalOfferSaveSegment GetOrCreateSegment(int popupId)
    {
        if (!_popupSegments.TryGetValue(popupId, out var segment))
            _popupSegments[popupId] = segment = new PromotionalOfferSaveSegment(popupId);
        return segment;
    }

    /// <summary>The old files are looked for by the table, which stands after the documents.</summary>
    public void LoadBackwardCompatible()
    {
        if (!_isOld)
            return;
        // Lowered before the work, so a second call after the same load does nothing.
        _isOld = false;
        foreach (var offer in StaticsPromotionalOffer.GetAll())
        {
            // Counts from the current document win over those in an older file.
            if (_popupSegments.ContainsKey(offer.UniqueID))
                continue;
            var file = $"{BACKWARD_COMPATIBLE_FILE_NAME_PREFIX}_{offer.UniqueID}";
            if (SaveDataJsonReader.ReadOldFile(file, nameof(PromotionalOfferSaveData)) is { } old)
                GetOrCreateSegment(offer.UniqueID).LoadBackwardCompatible(old);
        }
        // Asked for even when no older file was found, so that the document is written with the
        // current version and the search need not be repeated.
        ReserveSave();
    }

    protected override void OnSave(JsonObject node) => node[KEY_POPUP_SEGMENTS] = SaveSegment.SaveAll(_popupSegments.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what was held, so segments of an earlier load must not linger.
        _popupSegments.Clear();
        _isOld = node is null || loadedVersion < Version;
        // Entries without a positive ID are dropped, and of two with the same ID the first is
        // kept.
        foreach (var saved in node.Array(KEY_POPUP_SEGMENTS))
            if (new PromotionalOfferSaveSegment(saved) is { IsValid: true } segment)
                _popupSegments.TryAdd(segment.ID, segment);
    }
}
