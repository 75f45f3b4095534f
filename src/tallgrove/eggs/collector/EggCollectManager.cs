/*
 * Holds the collector's saved rights (bought, free trial, rewarded trial) and acts on them in two
 * ways. When a chapter's resource is set up, RefreshBehaviour picks who is to be seen. Once a
 * second, Update looks in each chapter where he is active for a free hatcher and the best egg;
 * FindWork then sends him walking or moves the egg in the data. The offers at the end open one
 * shared popup through GlobalScheduler.
 */
namespace Tallgrove.Eggs;

/// <summary>
/// Decides where the egg collector works and what he fetches next. Where the player is he walks; in the other chapters his
/// eggs simply lie in their hatchers.
/// </summary>
public sealed partial class EggCollectManager : ManagerBase<EggCollectManager>
{
    internal const int ONBOARDING_CHAPTER_ID = 1;

    private const string BEHAVIOUR_PATH = "EggCollect/EggCollectBehaviour";
    private const double UPDATE_INTERVAL_SECONDS = 1;

    private EggCollectSaveData _saveData = null!;
    private EggCollectRVController _rvController = null!;
    private EggCollectBehaviour? _behaviour;
    private EggCollectorPopup? _popup;
    private int _productExposeLevel;
    private float _productExposeExpPercent;
    private Routine? _coUpdate;
    /// <summary>
    /// The unasked offer still pending, if its ticket is valid; OfferUnasked allows one at a time.
    /// </summary>
    private ScheduleTicket? _offer;

    public static bool HasBehaviour => IsInited && Instance!._behaviour.Exists();
    /// <summary>
    /// Null if the manager, the behaviour or the chapter's resource is missing or destroyed, so
    /// callers must expect to find nobody.
    /// </summary>
    internal static EggCollectChapterResource? ChapterResource => IsInited ? Instance!._behaviour.Alive()?.ChapterResource.Alive() : null;

    protected override bool OnPreInit()
    {
        // Fails the start if the save data or the exposure text cannot be read, before anything is
        // created that would need releasing.
        if (!SaveDataManager.TryGetData(ref _saveData) || !TryReadExposure())
            return false;
        // Made before the popup, whose context takes it.
        _rvController = new EggCollectRVController(_saveData);
        _rvController.Completed += OnRewardedTrialCompleted;
        PopupManager.TryCreatePopup(
            new EggCollectorPopup.PopupContext
            {
                IsOnboardingFinished = CheckFinishedOnboarding,
                StartOnboarding = StartOnboardingFromPopup,
                RVController = _rvController,
            },
            out _popup
        );
        // Runs on real time, so changes to the game's time scale do not alter the pace.
        App.SwapCoroutine(ref _coUpdate, CoroutineUtil.Every(UPDATE_INTERVAL_SECONDS, Update, isRealtime: true));
        return true;
    }

    protected override void OnRelease()
    {
        App.ReleaseCoroutine(ref _coUpdate);
        EventCollector.UnregistListener(EGlobalEventType.OpenFieldEgg, CheckFinishOnboardingCond);
        // Unloading comes before destroying: it releases the chapter's resource, which cancels
        // waiting films and stops the collector.
        _behaviour.Alive()?.UnloadBehaviour();
        _behaviour.Alive()?.Object.Destroy();
        PopupManager.DestroyPopup(ref _popup);
        _rvController.Release();
    }

    // ---- from when on

    public static bool IsEnableByStaticDefine() => DefineHelper.GetDefineInt(StaticDefine.EGC_PRD_ENABLE) == 1;

    /// <summary>The player has come far enough to hear of him.</summary>
    public static bool IsProductExposed() =>
        Instance is { } manager && UserManager.LevelData.HasReached(manager._productExposeLevel, manager._productExposeExpPercent);

    /// <summary>A level and a share of it, as "6;0.5".</summary>
    private bool TryReadExposure()
    {
        var text = DefineHelper.GetDefineString(StaticDefine.EGGCOLLECTOR_EXPOSE_LVEXP);
        // "6;0.5" gives level 6 and share 0.5. A text without a semicolon has one part, which both
        // reads use without failing, and the length check then refuses it. "6;1.5" is refused for
        // its share.
        var parts = text.Split(';');
        (_productExposeLevel, _productExposeExpPercent) = (parts[0].IntValue(), parts[^1].FloatValue());
        if (parts.Length == 2 && _productExposeLevel > 0 && _productExposeExpPercent is >= 0 and <= 1)
            return true;
        Logger.Error(nameof(TryReadExposure), $"exposeLvExpString {text} 확인 필요");
        return false;
    }

    // ---- a chapter comes and goes

    /// <summary>Not before the player may know of him; the chapter asks again with each level.</summary>
    public static void LoadBehaviourHandler(Action<IEggCollectBehaviourHandler> callback)
    {
        // If any condition fails the callback is not called, so the chapter must not count on an
        // answer.
        if (IsEnableByStaticDefine() && Instance is { } manager && manager.TryMakeBehaviour())
            callback(manager._behaviour!);
    }

    private bool TryMakeBehaviour()
    {
        // The behaviour outlives chapters, so an existing one is handed out again.
        if (_behaviour.Exists())
            return true;
        _behaviour = Overlay.Make<EggCollectBehaviour>(BEHAVIOUR_PATH);
        return _behaviour.Exists();
    }

    /// <summary>A chapter's own people are there: who of them is to be seen?</summary>
    internal static void RefreshBehaviour(int chapterID)
    {
        if (Instance is not { } manager)
            return;
        // The order is the rule: a purchase outranks both trials, and the free trial outranks the
        // rewarded one. The intro is for those who have not begun; whoever is left has the free
        // trial behind him or is in another chapter, and gets the seller.
        if (manager._saveData.IsProductPurchased(chapterID))
            ChapterResource.Alive()?.StartEggCollector(false);
        else if (IsOnboardingInProgress())
            manager.StartOnboarding();
        else if (manager._rvController.IsInProgress(chapterID))
            manager._rvController.StartCurrentChapter(withFilm: false);
        else if (IsNotStartOnboarding())
            manager.ShowSellerIntro();
        else
            manager.FinishOnboardingBehaviour();
    }

    public static void PauseCollecting() => ChapterResource.Alive()?.SetPaused(true);

    public static void ResumeCollecting() => ChapterResource.Alive()?.SetPaused(false);

    public static void SetBlockedEggCollectorChat(bool isBlocked) => ChapterResource.Alive()?.SetBlockedEggCollectorChat(isBlocked);

    // ---- whose he is

    public static EggCollectRVController? GetRVController() => IsInited ? Instance!._rvController : null;

    public static bool IsEggCollectorActiveInField(int chapterID) =>
        Instance is { } manager
        && (manager._saveData.IsProductPurchased(chapterID) || IsOnboardingInProgress() || manager._rvController.IsInProgress(chapterID));

    /// <summary>Eggs hatch sooner everywhere.</summary>
    public static bool IsEggCollectorProductBenefitActive() =>
        Instance is { } manager
        && (
            manager._saveData.IsAnyProductPurchased()
            || IsOnboardingInProgress()
            || manager._rvController.IsInProgress(Chapter.CurrentChapter)
        );

    /// <summary>For any chapter: eggs will not hatch sooner still for another one.</summary>
    public static bool IsBought => IsInited && Instance!._saveData.IsAnyProductPurchased();

    /// <summary>He has been bought for a chapter. Without a manager he stays owed.</summary>
    public static void Purchase(int chapterID)
    {
        // Throws rather than returning quietly, so that the caller cannot take the purchase for
        // delivered.
        if (Instance is not { } manager)
            throw new InvalidOperationException("There is no egg collector yet.");
        manager._rvController.FinishRewardedTrialOnPurchase(chapterID);
        manager._saveData.Purchase(chapterID);
        manager._saveData.Save();
        CompleteQuests();
        // Only the chapter the player is in has people to show. Elsewhere the saved purchase is
        // enough: Update works from it, and RefreshBehaviour reads it on arrival.
        if (chapterID == Chapter.CurrentChapter)
            ChapterResource.Alive()?.PurchaseEggCollector();
    }

    // ---- work

    private void Update()
    {
        for (var chapter = 1; chapter <= StageHelper.LAST_CHAPTER; chapter++)
            if (Chapter.CurrentChapter > 0 && IsEggCollectorActiveInField(chapter))
                FindWork(chapter);
    }

    /// <summary>The best egg that lies somewhere, for the first hatcher that is free.</summary>
    private static void FindWork(int chapterID)
    {
        var isHere = chapterID == Chapter.CurrentChapter;
        EggHatcherDataInst? hatcher = null;
        // The first match wins. Where the player is, the hatcher must also be open; in other
        // chapters that is not asked.
        foreach (var inst in EggHatcherManager.GetDataInsts())
            if (inst.Chapter == chapterID && inst is { HasEgg: false, IsOccupied: false } && (!isHere || inst.IsOpen))
            {
                hatcher = inst;
                break;
            }
        NestDataInst? nest = null;
        // Keeps the highest kind, and the later nest on a tie: of Silver (2), Gold (3) and Gold
        // (3) the second Gold is taken. Starting from 0 leaves out Unknown (-1).
        foreach (var inst in NestManager.GetDataInsts())
            if (
                inst.Chapter == chapterID
                && inst is { HasEgg: true, IsOccupied: false, IsOpen: true, EggType: not EEggType.Tutorial }
                && inst.EggType >= (nest?.EggType ?? 0)
            )
                nest = inst;
        // Without a free hatcher an egg would have nowhere to go, so it stays in its nest.
        if (hatcher is null)
            return;
        // Here he is told even if no egg was found, with a null nest. Elsewhere the egg must first
        // be taken from its nest, and only then goes into the hatcher, so it is never in both.
        if (isHere)
        {
            if (!ChapterResource.Exists(out var resource))
                return;
            var from = nest is null ? null : NestManager.GetBehaviourHandler(nest.NestIndex);
            resource.StartEggCollect(from, EggHatcherManager.GetBehaviourHandler(hatcher.ID));
        }
        else if (nest is not null && NestManager.TryTakeEggInData(nest, out var eggID))
            hatcher.ReceiveEggImmediately(eggID);
    }

    // ---- his offer

    private void OnRewardedTrialCompleted(int chapterID, ERewardedPlacement placement)
    {
        // A trial that ends in another chapter brings no offer here.
        if (chapterID == Chapter.CurrentChapter)
            OfferUnasked(placement);
    }

    /// <summary>The player asks his seller. Not while he is lent for nothing.</summary>
    internal static void ShowPopupByCond()
    {
        if (Instance is { } manager && !IsOnboardingInProgress())
            GlobalScheduler.Schedule(
                () => manager._popup?.Show(ERewardedPlacement.EggCollectorRV),
                manager.IsPopupGone,
                ESchedulePriority.Low
            );
    }

    /// <summary>
    /// A popup that was never created counts as gone too.
    /// </summary>
    private bool IsPopupGone() => _popup is not { IsShowing: true };

    private void OfferUnasked(ERewardedPlacement placement, Action? onShown = null)
    {
        // While an offer is pending a new one is dropped along with its onShown, so whatever
        // onShown would have saved stays unsaved.
        if (_offer is not { IsValid: true })
            _offer = GlobalScheduler.ScheduleUnasked(
                static () => HasBehaviour && !IsEggCollectorActiveInField(Chapter.CurrentChapter),
                () =>
                {
                    _popup?.Show(placement);
                    onShown?.Invoke();
                },
                IsPopupGone
            );
    }
}
