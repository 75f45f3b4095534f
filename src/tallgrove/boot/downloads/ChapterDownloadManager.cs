/*
 * Decides when to offer missing content and connects the answer to the download. ShowPopUpView,
 * ShowExtraPopUpView and, for a session's first offer, TryShowDownloadPopUpView lead to Show,
 * which notes the offer, deals with extra content that is already here and opens the popup at once
 * or through GlobalScheduler. Present then wires the popup: a yes starts the download, a final no
 * leaves a button once there is a main screen. Two static flags remember what the session has
 * offered, so that later starts of play lead to the button.
 */
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Boot;

/// <summary>Offers the content of later chapters, loads it, pays the player for the wait and tells the game.</summary>
public sealed partial class ChapterDownloadManager : ManagerBase<ChapterDownloadManager>
{
    private static readonly DownloadOffer s_chapter = new(true, EDownloadContentType.Default) { MovesToChapter2 = true };
    private static readonly DownloadOffer s_extra = new(false, EDownloadContentType.AwakeningEvent);

    private static bool _hasShownPopupThisSession;
    /// <summary>
    /// Implies the flag above, since Show sets both; the reverse does not hold after an extra
    /// offer.
    /// </summary>
    private static bool _hasShownChapterPopupThisSession;

    /// <summary>A chapter's download is over and the player wants to go there.</summary>
    public static event Action<EScene>? OnFinishDownload;

    /// <summary>New content is here, and the game goes on where it is.</summary>
    public static event Action? OnFinishExtraDownload;

    /// <summary>
    /// The latest offer, kept for ReturnToIngame.
    /// </summary>
    private DownloadOffer? _offer;

    /// <summary>
    /// Static events and flags outlive a manager, so a restart drops the listeners and begins a new
    /// session.
    /// </summary>
    static ChapterDownloadManager() =>
        Restart.Register(() =>
        {
            (OnFinishDownload, OnFinishExtraDownload) = (null, null);
            ClearSessionData();
        });

    public static bool IsDownloaded => s_chapter.FindMissing().Count == 0;
    public static bool IsExtraDownloaded => s_extra.FindMissing().Count == 0;

    /// <summary>Offers everything that is missing. Chapter 2 needs it.</summary>
    public static void ShowPopUpView(
        Action? onAccept,
        Action? onReject,
        Action? onFailed,
        EDownloadPopupMode mode,
        EDownloadContentType contentType,
        bool useScheduler,
        bool moveToChapter2OnFinish
    ) =>
        Instance?.Show(
            new DownloadOffer(true, contentType)
            {
                Mode = mode,
                MovesToChapter2 = moveToChapter2OnFinish,
                OnAccept = onAccept,
                OnReject = onReject,
                OnFailed = onFailed,
            },
            useScheduler
        );

    /// <summary>Offers what mythic friends and the awakening need.</summary>
    public static void ShowExtraPopUpView(
        Action? onAccept,
        Action? onReject,
        Action? onFailed,
        EDownloadPopupMode mode,
        EDownloadContentType contentType,
        bool useScheduler
    ) =>
        Instance?.Show(
            new DownloadOffer(false, contentType)
            {
                Mode = mode,
                OnAccept = onAccept,
                OnReject = onReject,
                OnFailed = onFailed,
            },
            useScheduler
        );

    /// <summary>When play starts. True when there is something to offer.</summary>
    public static bool TryShowDownloadPopUpView(bool useScheduler) => Instance?.OnTryShowDownloadPopUpView(useScheduler) ?? false;

    /// <summary>Leaves a button for the current offer.</summary>
    public static void ReturnToIngame()
    {
        if (Instance is { _offer: { } offer } manager)
            manager.ShowIngameView(offer);
    }

    public static void HideDownloadingView(bool immediate) => Instance?._downloadingView.Alive()?.Hide(immediate);

    /// <summary>Another player: what has been offered to the last one does not count.</summary>
    public static void ClearSessionData() => _hasShownPopupThisSession = _hasShownChapterPopupThisSession = false;

    protected override void OnRelease()
    {
        // The routine goes first, so it cannot answer the stopped download with a payout or a
        // failure message; the views go last.
        App.ReleaseCoroutine(ref _coDownload);
        AssetBundleManager.Instance.StopDownload();
        ReleaseViews();
    }

    /// <summary>Nobody is asked twice: from the second time on there is a button.</summary>
    private bool OnTryShowDownloadPopUpView(bool useScheduler)
    {
        if (IsDownloaded)
            return false;
        if (_hasShownPopupThisSession)
        {
            // Only the extra content was offered and it has arrived since: no button, although
            // something of the chapter is still missing.
            if (!_hasShownChapterPopupThisSession && IsExtraDownloaded)
                return false;
            ShowIngameView(_offer = _hasShownChapterPopupThisSession ? s_chapter : s_extra);
            return true;
        }
        // The chapter is offered here only to players who have seen its popup before; Present
        // raises that count.
        if (HasFinishedChapter1() && UserManager.DownloadPopupShowingCount > 0)
        {
            Show(s_chapter, useScheduler, isAsked: false);
            return true;
        }
        if (IsExtraDownloaded || !AllyManagementManager.HasAllyOfRarity(EAllyRarityType.Mythic))
            return false;
        Show(s_extra, useScheduler, isAsked: false);
        return true;
    }

    /// <summary>
    /// False when the quest is unknown. Buildings and runestones must both be complete.
    /// </summary>
    private static bool HasFinishedChapter1() =>
        GeneratorQuestManager.GetQuestInfoFromChapter(1) is { } quest
        && quest.GetBuildingRewardedCount() >= quest.BuildingInfosCount
        && ChapterItemManager.IsCompletedItems(1, EChapterItemType.Runestone);

    /// <param name="isAsked">The player wants to go where it is needed.</param>
    private void Show(DownloadOffer offer, bool useScheduler, bool isAsked = true)
    {
        _offer = offer;
        // Set even if the popup cannot be made or its turn never comes, so the next start of play
        // leads to a button.
        _hasShownPopupThisSession = true;
        _hasShownChapterPopupThisSession |= offer.IsChapter;
        // Extra content may be here already: then the accept callback and the event run without a
        // question. A popup that cannot be made counts as a no. With the scheduler, an offer the
        // player asked for is queued outright, while an unasked one also needs a free popup, no
        // running download and something still missing.
        if (!offer.IsChapter && IsExtraDownloaded)
        {
            offer.OnAccept?.Invoke();
            Guard.TellAll(OnFinishExtraDownload);
        }
        else if (GetOrCreatePopupView(offer.ContentType) is not { } popup)
            offer.OnReject?.Invoke();
        else if (!useScheduler)
            Present(popup, offer);
        else if (isAsked)
            GlobalScheduler.Schedule(
                () => Present(popup, offer),
                () => popup is not { IsDestroyed: false, IsShowing: true },
                ESchedulePriority.Low
            );
        else
            GlobalScheduler.ScheduleUnasked(
                () =>
                    popup is { IsDestroyed: false, IsShowing: false }
                    && _coDownload is not { IsOver: false }
                    && offer.FindMissing().Count > 0,
                () => Present(popup, offer),
                () => popup is not { IsDestroyed: false, IsShowing: true }
            );
    }

    /// <summary>
    /// The popup is shared by offers of one content type, so its callbacks are set anew each time.
    /// StartDownload runs before OnAccept, so if the download could start, the cover is already up
    /// when the caller hears of the yes.
    /// </summary>
    private void Present(AssetDownloadPopup popup, DownloadOffer offer)
    {
        popup.SetCallbacks(
            () =>
            {
                StartDownload(offer);
                offer.OnAccept?.Invoke();
            },
            () =>
            {
                if (offer.Mode != EDownloadPopupMode.AppStart) // there is no main screen yet
                    ShowIngameView(offer);
                offer.OnReject?.Invoke();
            },
            (isYes, popupDivision) =>
                AnalyticsHelper.DownloadMeaningful.SendDownloadStat(
                    offer.IsChapter ? UserManager.DownloadPopupShowingCount : UserManager.ExtraDownloadPopupShowingCount,
                    isYes ? "Yes" : "No",
                    offer.IsChapter ? "chapter2" : "event_mythic_hatch",
                    popupDivision
                )
        );
        // Measured now and not when the offer was made, since a scheduled popup may open much
        // later.
        popup.Show(AssetBundleManager.Instance.GetDownloadTotalSize(offer.FindMissing()), null, offer.Mode, offer.ContentType);
        // Raised after opening and before a click, so the very first showing is reported as 1.
        if (offer.IsChapter)
            UserManager.AddDownloadPopupShowingCount(1);
        else
            UserManager.AddExtraDownloadPopupShowingCount(1);
    }
}
