/*
 * Keeps two dictionaries by chapter, one for collectors that were bought and one for trials,
 * beside a single segment each for the seller and the onboarding. The methods here change memory
 * only: apart from the migration in OnLoad, which reserves a save, the caller has to save. OnSave
 * and OnLoad turn the four parts into JSON and back under fixed keys. A purchase in any chapter
 * also means that the onboarding is finished, which both Purchase and OnLoad see to.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

/// <summary>Where the egg collector works for good, and what the player has seen of him and of who offers him.</summary>
public sealed class EggCollectSaveData : SaveDataBase
{
    /// <summary>
    /// Read only by the migration in OnLoad, which takes the purchase flag from it.
    /// </summary>
    private const string OLD_FILE_NAME = "auto_egg_collecting";
    private const string OLD_KEY_IS_PURCHASED = "i_p";
    private const string KEY_SELLER_SAVE_SEGMENT = "ecsd_ssst";
    private const string KEY_ONBOARDING_SAVE_SEGMENT = "ecsd_obst";
    private const string KEY_EGG_COLLECT_SAVE_SEGMENT = "ecsd_ecss";
    private const string KEY_RV_EGG_SAVE_SEGMENT = "ecsd_rvcs";

    private readonly Dictionary<int, EggCollectSaveSegment> _eggCollectSaveSetByChapter = [];
    private readonly Dictionary<int, EggCollectRVSegment> _rvEggSaveSetByChapter = [];

    public override string Filename => "egg_collector";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public SellerSaveSegment Seller { get; } = new();
    public EggCollectOnboardingSegment Onboarding { get; } = new();

    // ---- for good

    public bool IsProductPurchased(int chapterID) => _eggCollectSaveSetByChapter.GetValueOrDefault(chapterID) is { IsPurchased: true };

    public bool IsAnyProductPurchased() => _eggCollectSaveSetByChapter.Values.Any(static segment => segment.IsPurchased);

    /// <summary>Whoever has bought him needs no introduction.</summary>
    public void Purchase(int chapterID)
    {
        // The segment is created on the first purchase. Buying again changes nothing, since the
        // three calls only set flags or a final state.
        _eggCollectSaveSetByChapter.GetOrAdd(chapterID, static key => new EggCollectSaveSegment(key)).Purchase();
        Onboarding.FinishOnboarding();
        Seller.ShowSellerIntro();
    }

    // ---- for a video

    public EggCollectRVSegment? GetRVEggSaveSegment(int chapterID) => _rvEggSaveSetByChapter.GetValueOrDefault(chapterID);

    /// <summary>
    /// A chapter without a segment has never had a trial and counts as not in progress.
    /// </summary>
    public bool IsRVEggInProgress(int chapterID) => GetRVEggSaveSegment(chapterID) is { IsInProgress: true };

    public bool IsAnyRVEggInProgress() => _rvEggSaveSetByChapter.Values.Any(static segment => segment.IsInProgress);

    public void FinishRVEgg(int chapterID) => GetRVEggSaveSegment(chapterID)?.FinishCollectingEgg();

    /// <summary>
    /// Creates the segment on first use. Readers use GetRVEggSaveSegment instead, so that asking
    /// about a chapter adds no entry to the save.
    /// </summary>
    public EggCollectRVSegment GetOrCreateRVEggSaveSegment(int chapterID) =>
        _rvEggSaveSetByChapter.GetOrAdd(chapterID, static key => new EggCollectRVSegment(key));

    /// <returns>Whether it is another day for one of them.</returns>
    public bool ResetRVEggDailyCountsIfDateChanged()
    {
        // The list is fixed before the reset. A lazy query would be evaluated again for the count,
        // when the dates are already today's.
        var old = _rvEggSaveSetByChapter.Values.Where(static segment => segment.ShouldResetDailyCount()).ToList();
        old.ForEach(static segment => segment.ResetDailyCount());
        return old.Count > 0;
    }

    // ---- the document

    protected override void OnSave(JsonObject node)
    {
        node[KEY_SELLER_SAVE_SEGMENT] = Seller.Save();
        node[KEY_ONBOARDING_SAVE_SEGMENT] = Onboarding.Save();
        node[KEY_RV_EGG_SAVE_SEGMENT] = SaveSegment.SaveAll(_rvEggSaveSetByChapter.Values);
        node[KEY_EGG_COLLECT_SAVE_SEGMENT] = SaveSegment.SaveAll(_eggCollectSaveSetByChapter.Values);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces what is in memory, so entries of an earlier load must not remain.
        _eggCollectSaveSetByChapter.Clear();
        _rvEggSaveSetByChapter.Clear();
        Seller.Load(node.Member(KEY_SELLER_SAVE_SEGMENT));
        Onboarding.Load(node.Member(KEY_ONBOARDING_SAVE_SEGMENT));
        // An element without a chapter loads as -1 and is dropped. If two share a chapter, TryAdd
        // keeps the first.
        foreach (var element in node.Array(KEY_RV_EGG_SAVE_SEGMENT))
            if (new EggCollectRVSegment(element) is { ChapterID: > 0 } segment)
                _rvEggSaveSetByChapter.TryAdd(segment.ChapterID, segment);
        foreach (var element in node.Array(KEY_EGG_COLLECT_SAVE_SEGMENT))
            if (element is not null && new EggCollectSaveSegment(element) is var segment)
                _eggCollectSaveSetByChapter.TryAdd(segment.ChapterID, segment);
        // Saves below version 1 take over the old purchase flag as a purchase of chapter 1. The
        // save is reserved so that the result is written in the new form.
        if (loadedVersion < 1 && SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, nameof(EggCollectSaveData)).Bool(OLD_KEY_IS_PURCHASED))
        {
            Purchase(1);
            ReserveSave();
        }
        // Comes after the migration, so it covers purchases from either source and overrules a
        // stored onboarding state that says otherwise.
        if (IsAnyProductPurchased())
            Onboarding.FinishOnboarding();
    }
}
