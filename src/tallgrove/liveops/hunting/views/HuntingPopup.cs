/*
 * Runs the main page of a hunt, where one of two tabs shows: the progress track or the ranking.
 * The popup takes the event, the track's data and two callbacks in its context, and its view
 * passes button presses back to it through DoEvent. Prepare sets the starting tab before the page
 * appears, and OnClickTab switches it afterwards. A claim goes from the view to the caller's
 * callback and comes back through PlayClaimAll, with input blocked in between.
 */
using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>The event's page: the track of presents, and the list of places.</summary>
public sealed class HuntingPopup
    : PopupBase<HuntingPopup.PopupContext, HuntingPopupView, HuntingPopupView.ViewContext, HuntingPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required HuntingEventInst Inst { get; init; }
        public required IReadOnlyList<ProgressionViewData> ProgressionList { get; init; }
        /// <summary>
        /// Whoever handles this has to call PlayClaimAll in the end. The view has already put up
        /// its input blocker, and only the end of that animation or a new Prepare takes it down.
        /// </summary>
        public required Action OnClickClaimAll { get; init; }
        public required Action OnClickShopBtn { get; init; }
    }

    protected override string ViewPrefabPath => Context.Inst.GetPath(ELiveOpsResourceKey.Hunting_Popup_Main);

    protected override HuntingPopupView.ViewContext GenerateViewContext() => new(Context.Inst, Context.ProgressionList);

    public override bool TryRefresh()
    {
        // Goes back to the progress tab, unlike Refresh, which keeps the tab that is open.
        View.Prepare();
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim) => View.Show();

    public void PlayClaimAll(Action onDone)
    {
        // With no view there is nothing to animate, but onDone still runs, so that the caller's
        // next step is not lost.
        if (HasHierarchy)
            View.PlayClaimAll(onDone);
        else
            onDone();
    }

    public void Refresh()
    {
        if (HasHierarchy)
            View.Refresh();
    }

    /// <summary>Nothing is sold any more.</summary>
    public void HidePlusButton()
    {
        if (HasHierarchy)
            View.HidePlusButton();
    }

    protected override void OnEvent(HuntingPopupView.EEvent eventType, object? param)
    {
        // Whatever is neither claim nor shop closes the page, so a new event needs its own branch
        // above the last one.
        if (eventType == HuntingPopupView.EEvent.Click_ClaimAll)
            Context.OnClickClaimAll();
        else if (eventType == HuntingPopupView.EEvent.Click_Shop)
            Context.OnClickShopBtn();
        else
            Hide();
    }
}

public sealed partial class HuntingPopupView : PopupViewBase<HuntingPopupView.ViewContext, HuntingPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
        Click_ClaimAll = 1,
        Click_Shop = 2,
    }

    public sealed record ViewContext(HuntingEventInst Inst, IReadOnlyList<ProgressionViewData> ProgressionList) : IPopupViewContext
    {
        /// <summary>
        /// The event and the list belong to the caller, so there is nothing to let go of.
        /// </summary>
        public void Release() { }
    }

    private const float WAIT_HIDE_TIME = 0.2f;

    private static readonly int SHOW_ANI_HASH = Animator.Hash("Show");
    private static readonly int HIDE_ANI_HASH = Animator.Hash("Hide");

    [Set]
    private HuntingProgressView _progressView = null!;

    [Set]
    private HuntingRankingView _rankingView = null!;

    [Set]
    private LiveOpsCurrencyHUD _hud = null!;

    [Set]
    private SceneObject _inputBlocker = null!;

    private HuntingEventInst _inst = null!;
    /// <summary>
    /// Tells which tab is open. Prepare sets it, and OnClickTab flips it only after the switch has
    /// worked.
    /// </summary>
    private bool _isProgressViewShowing;

    protected override void OnInit(ViewContext viewContext)
    {
        _inst = viewContext.Inst;
        TMP_DevVersion.Text = BuildSetting.IS_DEV
            ? $"Event ID : {_inst.EventID} \n Unique ID : {_inst.UniqueID} \n Repeat Count : {_inst.EndedCount}"
            : "";
        // Both views get the same tab handler, so a press on either one switches to the other.
        _progressView.Init(viewContext.ProgressionList, OnClickClaimAll, OnClickTab);
        _rankingView.Init(_inst.EndDateUTC, _inst.Tiers, OnClickTab);
        _hud.OnClickPlusBtn += () => DoEvent(EEvent.Click_Shop);
    }

    protected override void OnRelease()
    {
        // The child views may be gone before this one; Alive passes over those that are.
        _progressView.Alive()?.Release();
        _rankingView.Alive()?.Release();
    }

    /// <summary>Each time it begins with the presents.</summary>
    public void Prepare()
    {
        _isProgressViewShowing = true;
        _inputBlocker.SetActive(false);
        // A fresh opening forgets the old scroll position, while switching tabs keeps it.
        _rankingView.Hide(resetAutoScroll: true);
        _progressView.Show(_inst.ClaimIndex, _inst.ClaimableIndex, scrollToFocus: true);
    }

    public void Show()
    {
        AMT_Contents.SetTrigger(SHOW_ANI_HASH);
        // An event without a resource group opens silently.
        _inst.Def.ResourceGroup?.Play(EAudio.Show_RankPopup);
    }

    public override IEnumerator Co_Disappear()
    {
        AMT_Contents.SetTrigger(HIDE_ANI_HASH);
        return CoroutineUtil.WaitForSecondsUnscaled(WAIT_HIDE_TIME);
    }

    public void Refresh()
    {
        // The track is brought up to date on either tab, the ranking only while it is open.
        _progressView.Refresh(_inst.ClaimIndex, _inst.ClaimableIndex);
        if (!_isProgressViewShowing)
            ShowRanking();
    }

    public void HidePlusButton() => _hud.SetActivePlusButton(false);

    /// <summary>
    /// Switches between the tabs. From the track, the ranking has to show itself first. If the
    /// player has no tier yet, the method returns with the track still visible and the flag
    /// unchanged, so the page is never left empty.
    /// </summary>
    private void OnClickTab()
    {
        if (!_isProgressViewShowing)
        {
            _rankingView.Hide(resetAutoScroll: false);
            _progressView.Show(_inst.ClaimIndex, _inst.ClaimableIndex, scrollToFocus: false);
        }
        else if (ShowRanking())
            _progressView.Hide();
        else
            return;
        _isProgressViewShowing = !_isProgressViewShowing;
    }

    /// <summary>
    /// Also used to renew a ranking that is already open. False means that there is no tier and
    /// that nothing was changed.
    /// </summary>
    private bool ShowRanking()
    {
        if (_inst.CurrTier is not { } tier)
            return false;
        _rankingView.Show(_inst.Def.CurrencyType, _inst.CurrRank, _inst.NeedCurrencyToNextTier, tier);
        return true;
    }

    /// <summary>Nothing else can be pressed until the gauge stands.</summary>
    private void OnClickClaimAll()
    {
        // Has to come before the event. If the handler played the animation and it ended at once,
        // a blocker raised afterwards would stay up.
        _inputBlocker.SetActive(true);
        DoEvent(EEvent.Click_ClaimAll);
    }

    public void PlayClaimAll(Action onDone)
    {
        _inst.Def.ResourceGroup?.Play(EAudio.Claim_Reward);
        // Both indexes are read at this moment, so the claim must be booked in the event before
        // the call if the animation is to show it.
        _progressView.PlayDirection(
            _inst.ClaimIndex,
            _inst.ClaimableIndex,
            () =>
            {
                // Input is freed before onDone, so the page can be used again whatever the caller
                // does next.
                _inputBlocker.SetActive(false);
                onDone();
            }
        );
    }

    public void OnClickClose() => DoEvent(EEvent.Click_Close);
}
