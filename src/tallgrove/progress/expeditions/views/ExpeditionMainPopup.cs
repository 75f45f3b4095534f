/*
 * Picks which expedition teams and regions to show, orders them and hands them to the view; clicks
 * come back through OnEvent or the callbacks in PopupContext. PopupData must be filled before
 * TryRefresh, which redraws teams, chapter buttons and regions and then restarts the timer. Ticks
 * of that timer update the countdowns, and after each sixty of them the regions too. The order of
 * the teams lives in _visibleSlotInfos from one refresh to the next until the popup is hidden,
 * while the chosen chapter outlasts hiding.
 */
namespace Tallgrove.Progress;

/// <summary>Above the teams, below the places of the chapter that was chosen last.</summary>
public sealed class ExpeditionMainPopup
    : PopupBase<
        ExpeditionMainPopup.PopupContext,
        ExpeditionMainPopupView,
        ExpeditionMainPopupView.ViewContext,
        ExpeditionMainPopupView.EEventType,
        ExpeditionMainPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Func<ExpeditionSlotInfo, ExpeditionRegionInfo?>? GetRegionInfoBySlot { get; set; }
        public Action<ExpeditionRegionInfo>? OnClickRegionDispatch { get; set; }
        public Action? OnClickOnboarding { get; set; }
        public Action<ExpeditionSlotInfo>? OnClickReduceTimeByAd { get; set; }
        public Action<ExpeditionSlotInfo>? OnClickReduceTimeByGem { get; set; }
        public Action<ExpeditionSlotInfo>? OnClickCompleteExpedition { get; set; }

        /// <summary>
        /// Lets go of the callbacks, so their targets are not held and a late click does nothing:
        /// the callers ask with "?." first.
        /// </summary>
        protected override void OnRelease()
        {
            GetRegionInfoBySlot = null;
            OnClickRegionDispatch = null;
            OnClickOnboarding = null;
            OnClickReduceTimeByAd = null;
            OnClickReduceTimeByGem = null;
            OnClickCompleteExpedition = null;
        }
    }

    public sealed class PopupData : IPopupData
    {
        public IReadOnlyList<ExpeditionSlotInfo> SlotInfos { get; set; } = [];
        public IReadOnlyList<ExpeditionRegionInfo> RegionInfos { get; set; } = [];

        /// <summary>
        /// Puts new empty lists in place of the old ones, so a list handed in by the caller is not
        /// emptied.
        /// </summary>
        public void Clear() => (SlotInfos, RegionInfos) = ([], []);
    }

    private const int DEFAULT_CHAPTER = 1;
    private const int REGION_REFRESH_INTERVAL_SEC = 60;
    private const ETabContentType TAB_CONTENT_TYPE = ETabContentType.Contents_Expedition;
    private const float TOAST_SECONDS = 2;

    private readonly List<ExpeditionSlotInfo> _visibleSlotInfos = [];
    private TabViewHandler? _tabViewHandler;
    private TimerToken? _viewRefreshTimerToken;
    private int _selectedChapter = DEFAULT_CHAPTER;
    private int _regionRefreshElapsedSec;
    /// <summary>
    /// False makes the next build start from nothing and sort by time of return; true makes it keep
    /// the order and add newcomers at the end.
    /// </summary>
    private bool _hasAppliedOpenTimeSort;

    protected override string ViewPrefabPath => "Expedition/ExpeditionMainPopupView";
    /// <summary>
    /// The close button comes from the tab handler, so without a claim button this is null before
    /// OnPrepareAppear and after OnHide.
    /// </summary>
    protected override Button? ReadyButton =>
        AutoPlayButtonUtil.FindReady(View, "BTN_GetRewards").Exists(out var claim) ? claim : _tabViewHandler?.CloseButton;

    public RectTransform? OnboardingExpeditionSlotsRect => HasHierarchy ? View.OnboardingExpeditionSlotsRect : null;

    /// <summary>
    /// The lambdas read Context at each click instead of copying its delegates, so callbacks that
    /// are set or cleared later count.
    /// </summary>
    protected override ExpeditionMainPopupView.ViewContext GenerateViewContext() =>
        new()
        {
            OnClickRegionDispatch = region => Context.OnClickRegionDispatch?.Invoke(region),
            OnClickReduceTimeByAd = slot => Context.OnClickReduceTimeByAd?.Invoke(slot),
            OnClickReduceTimeByGem = slot => Context.OnClickReduceTimeByGem?.Invoke(slot),
            OnClickCompleteExpedition = slot => Context.OnClickCompleteExpedition?.Invoke(slot),
        };

    public override bool TryRefresh()
    {
        RefreshSlotViews();
        View.RefreshChapterRadioButton(_selectedChapter);
        RefreshRegionViews();
        // Stopped before subscribing again, or each change of chapter would leave one more timer
        // running. It also sets the count of ticks to zero, which fits, since the regions have
        // just been drawn.
        StopViewRefreshTimer();
        _viewRefreshTimerToken = GlobalTimer.Subscribe(DateTime.MaxValue, _ => RefreshViewsPerSecond());
        return true;
    }

    protected override void OnRelease() => StopViewRefreshTimer();

    protected override void OnPrepareAppear(bool skipAnim) =>
        _tabViewHandler = TabViewManager.Show(TAB_CONTENT_TYPE, View.SortingOrder, this);

    protected override void OnSetupCanvas(int sortingOrder) => _tabViewHandler?.ResetTabCanvasOrder(TAB_CONTENT_TYPE, sortingOrder);

    protected override void OnHide(bool skipAnim)
    {
        StopViewRefreshTimer();
        (_hasAppliedOpenTimeSort, _tabViewHandler) = (false, null);
        base.OnHide(skipAnim);
    }

    protected override void OnEvent(ExpeditionMainPopupView.EEventType eventType, object? param)
    {
        if (eventType == ExpeditionMainPopupView.EEventType.Click_Onboarding)
            Context.OnClickOnboarding?.Invoke();
        else if (eventType != ExpeditionMainPopupView.EEventType.Click_ChapterRadio || param is not int chapter)
            return;
        else if (!StageHelper.IsAtLeastChapter(chapter))
            IngameToastMessage.Show(LocaleKey.EXPEDITION_LOCKED_CHAPTER.Locale(), TOAST_SECONDS);
        else
        {
            // Set before TryRefresh, which reads it for the buttons and the regions. The teams
            // keep their order, as the popup was not hidden.
            _selectedChapter = chapter;
            TryRefresh();
        }
    }

    // ---- teams

    private void RefreshSlotViews()
    {
        BuildVisibleSlotInfos();
        View.RefreshSlots(_visibleSlotInfos, slot => Context.GetRegionInfoBySlot?.Invoke(slot));
    }

    /// <summary>Who is home first stands first. While the player looks they keep their places.</summary>
    private void BuildVisibleSlotInfos()
    {
        if (!_hasAppliedOpenTimeSort)
            _visibleSlotInfos.Clear();
        _visibleSlotInfos.RemoveAll(slot => !Data.SlotInfos.Contains(slot));
        var newcomers = Data
            .SlotInfos.Where(slot => slot.GetState() != EExpeditionSlotState.Empty && !_visibleSlotInfos.Contains(slot))
            .ToList();
        // In the first build, teams that are back count as zero time left, and equal times go by
        // chapter and stage. Back from 2-1, ten minutes left, back from 1-4 becomes 1-4, 2-1, ten
        // minutes. Later builds put newcomers behind the others, by start.
        _visibleSlotInfos.AddRange(
            _hasAppliedOpenTimeSort
                ? newcomers.OrderBy(static slot => slot.StartTimestamp)
                : newcomers
                    .OrderBy(static slot => slot.GetState() == EExpeditionSlotState.RewardConfirmed ? default : slot.GetRemainingTime())
                    .ThenBy(slot => Context.GetRegionInfoBySlot?.Invoke(slot) is { } region ? (region.Chapter, region.Stage) : default)
        );
        _hasAppliedOpenTimeSort = true;
    }

    // ---- places

    private void RefreshRegionViews() =>
        View.RefreshRegions(
            Data.RegionInfos.Where(region => region.Chapter == _selectedChapter).OrderBy(static region => region.ZoneId),
            FindTeam
        );

    /// <summary>
    /// Searches all of Data.SlotInfos, not just the visible teams; null marks the region as free
    /// for the rows and for ShowFreeRegion.
    /// </summary>
    private ExpeditionSlotInfo? FindTeam(ExpeditionRegionInfo region) =>
        Data.SlotInfos.FirstOrDefault(slot => slot.RegionKey == region.RegionKey);

    /// <summary>Scrolls to the first place that waits for a team.</summary>
    public ExpeditionRegionView? ShowFreeRegion() =>
        HasHierarchy ? View.ShowRegion(region => region.GetState() == EExpeditionRegionState.Available && FindTeam(region) is null) : null;

    // ---- time goes by

    private void StopViewRefreshTimer()
    {
        GlobalTimer.Unsubscribe(_viewRefreshTimerToken);
        (_viewRefreshTimerToken, _regionRefreshElapsedSec) = (null, 0);
    }

    private void RefreshViewsPerSecond()
    {
        View.RefreshRemainTimes();
        // Ticks 1 to 59 end here; the 60th sets the count back and draws the regions anew, with
        // their daily counts and reset time.
        if (++_regionRefreshElapsedSec < REGION_REFRESH_INTERVAL_SEC)
            return;
        _regionRefreshElapsedSec = 0;
        RefreshRegionViews();
    }
}
