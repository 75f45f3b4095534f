/*
 * Shows the statue's grade, progress and buffs in a popup and lets the player take the next tier.
 * TryRefresh hands PopupData to StatuePopupView.SetInfo, which draws the page from it. The tap on
 * BTN_TierUp travels back through an Action passed from the popup's context to the view's, not
 * through OnEvent. The view counts its appearances in EventCollector, and OnShow reads that count
 * to start the explanation on the first one. The explanation can lock the tabs, so SetInfo and
 * OnHide both unlock them.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>The statue's page: how far it is, and what it gives.</summary>
public sealed class StatuePopup
    : PopupBase<StatuePopup.PopupContext, StatuePopupView, StatuePopupView.PopupContext, StatuePopupView.EEvent, StatuePopup.PopupData>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action? OnClickTierUpBtn { get; set; }

        protected override void OnRelease() => OnClickTierUpBtn = null;
    }

    public sealed class PopupData : IPopupData
    {
        public int AllyLvSum { get; set; }
        public int StatueGrade { get; set; }
        public bool CanUpgradeTier { get; set; }

        /// <summary>The levels together at which this grade begins, and the next.</summary>
        public int GradeFloor { get; set; }
        public int GradeCeiling { get; set; }
        public int StarCount { get; set; }
        public int TotalStarCount { get; set; }
        public List<AllyStatueBuffPair> Buffs { get; } = [];

        public void Clear()
        {
            (AllyLvSum, StatueGrade, CanUpgradeTier, GradeFloor, GradeCeiling, StarCount, TotalStarCount) = (0, 0, false, 0, 0, 0, 0);
            // Buffs has no setter, so the list is emptied in place and used again.
            Buffs.Clear();
        }
    }

    private TabViewHandler? _tabViewHandler;

    protected override string ViewPrefabPath => "StatuePopupView";
    protected override string[] AutoPlayButtons => ["BTN_OnboardingComplete_1", "BTN_OnboardingComplete_2", "BTN_TierUp"];
    /// <summary>
    /// Falls back to the tab strip's close button when the base has no live button. That is null
    /// before the strip is shown and after OnHide.
    /// </summary>
    protected override Button? ReadyButton => base.ReadyButton.Alive() ?? _tabViewHandler?.CloseButton;

    protected override StatuePopupView.PopupContext GenerateViewContext() => new() { OnClickTierUpBtn = Context.OnClickTierUpBtn };

    public override bool TryRefresh()
    {
        View.SetInfo(Data);
        _tabViewHandler?.RefreshRedDot(ETabContentType.Ally_Statue);
        return true;
    }

    /// <summary>A new tier begins before the player's eyes.</summary>
    public void CelebrateTier()
    {
        if (!IsShowing || !HasHierarchy)
            return;
        // Data first, so the panel jumps with the new tier already on it.
        TryRefresh();
        View.PlayPanelAnim();
    }

    protected override void OnPrepareAppear(bool skipAnim) =>
        _tabViewHandler = TabViewManager.Show(ETabContentType.Ally_Statue, View.SortingOrder, this);

    protected override void OnShow(bool skipAnim)
    {
        // The view adds one in Co_Appear or AppearWithSkip, so 1 means the first opening. This
        // relies on one of them having run before OnShow.
        if (EventCollector.GetEventCount(EGlobalEventType.AllyStatue_Popup) == 1)
            View.OnStartLevelOnboarding();
    }

    protected override void OnSetupCanvas(int sortingOrder) =>
        _tabViewHandler?.ResetTabCanvasOrder(ETabContentType.Ally_Statue, sortingOrder);

    protected override void OnEvent(StatuePopupView.EEvent eventType, object? param) { }

    protected override void OnHide(bool skipAnim)
    {
        // Unlocks the tabs even if the popup closes in the middle of the explanation.
        View.OnEndStatOnboarding();
        _tabViewHandler = null;
        base.OnHide(skipAnim);
    }
}

public sealed partial class StatuePopupView : PopupViewBase<StatuePopupView.PopupContext, StatuePopupView.EEvent>
{
    public enum EEvent;

    public sealed class PopupContext : IPopupViewContext
    {
        public Action? OnClickTierUpBtn { get; init; }

        public void Release() { }
    }

    private const float LEAF_DELAY = 0.25f;
    private const float JUMP_TIME = 0.45f;
    /// <summary>
    /// Scale over the share of JUMP_TIME: it dips to 0.94 at a quarter (about 0.11 s), overshoots
    /// to 1.05 at 0.27 s and ends at 1.
    /// </summary>
    private static readonly Curve s_jump = new(new(0, 1), new(0.25f, 0.94f), new(0.6f, 1.05f), new(1, 1));

    [Set]
    private TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    private Action? _onClickTierUpBtn;
    private Routine? _coPanel;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    protected override void OnInit(PopupContext viewContext) => _onClickTierUpBtn = viewContext.OnClickTierUpBtn;

    public void SetInfo(StatuePopup.PopupData data)
    {
        for (var i = 0; i < LIST_GO_StarFrame.Count; i++)
        {
            LIST_GO_StarFrame[i].SetActive(i < data.TotalStarCount);
            LIST_GO_Star[i].SetActive(i < data.StarCount);
        }
        TMP_Grade.Text = string.Create(CultureInfo.InvariantCulture, $"{LocaleKey.STATUE_GRADE.Locale()} {data.StatueGrade}");
        TMP_Lv.Text = string.Create(CultureInfo.InvariantCulture, $"{LocaleKey.STATUE_TOTAL_LEVEL.Locale()}: {data.AllyLvSum}");
        // The grade does not fall with the sum, so the sum can lie below the floor; Max keeps the
        // progress from going negative.
        ShowProgress(Math.Max(0, data.AllyLvSum - data.GradeFloor), data.GradeCeiling - data.GradeFloor, data);
        IMG_FillCompletion.Object.SetActive(data.CanUpgradeTier);
        BTN_TierUp.Object.SetActive(data.CanUpgradeTier);
        RTF_Arrow.Object.SetActive(data.CanUpgradeTier);
        IMG_Scroll.Object.SetActive(!data.CanUpgradeTier);
        IMG_StarBg.Object.SetActive(!data.CanUpgradeTier);
        for (var i = 0; i < LIST_TMP_BuffDesc.Count; i++)
            ShowBuff(i, i < data.Buffs.Count ? data.Buffs[i] : null);
        // A refresh closes the explanation, so one that is to stay open must start after SetInfo.
        OnEndStatOnboarding();
    }

    private void ShowProgress(int reached, int needed, StatuePopup.PopupData data)
    {
        // A ceiling not above the floor marks the last grade: the bar is full, the text shows the
        // whole sum, and the division by needed is avoided. Otherwise a sum of 37 between 30 and
        // 50 shows 7/20 and a bar of 0.35. A sum of 55 shows 25/20, with the bar held at 1.
        var isLast = needed < 1;
        TMP_Progression.Text = string.Create(
            CultureInfo.InvariantCulture,
            $"{(isLast ? data.AllyLvSum : reached)}/{(isLast ? data.GradeCeiling : needed)}"
        );
        IMG_Fill.Object.LocalScale = new Vector3(isLast ? 1 : Math.Clamp((float)reached / needed, 0, 1), 1, 1);
    }

    private void ShowBuff(int line, AllyStatueBuffPair? pair)
    {
        LIST_TMP_BuffDesc[line].Object.Parent!.SetActive(pair is not null);
        if (pair is not { } buff)
            return;
        // Equal values mean that the next step adds nothing to this buff, so the arrow and the
        // next value are hidden.
        var grows = buff.CurrBuffValue != buff.NextBuffValue;
        LIST_TMP_BuffDesc[line].Text = buff.DescText;
        LIST_GO_BuffArrow[line].SetActive(grows);
        LIST_TMP_BuffValue[line].Object.SetActive(grows);
        LIST_TMP_BuffValue[line].Text = buff.NextText;
    }

    /// <summary>
    /// A jump still running is replaced, so that two never set the scale at once.
    /// </summary>
    public void PlayPanelAnim() =>
        this.SwapCoroutine(
            ref _coPanel,
            ViewUtil.Run(JUMP_TIME, share => IMG_Panel.Object.Parent!.LocalScale = new Vector3(s_jump.At(share), s_jump.At(share), 1))
        );

    public override IEnumerator Co_Appear()
    {
        // This method has no yield, so the count rises and the leaves start at the call itself,
        // not when the returned routine is first stepped.
        EventCollector.AddEventCount(EGlobalEventType.AllyStatue_Popup);
        LeafDecoAni.ShowAll(_leafDecoAnis, LEAF_DELAY);
        return base.Co_Appear();
    }

    public override void AppearWithSkip()
    {
        EventCollector.AddEventCount(EGlobalEventType.AllyStatue_Popup);
        base.AppearWithSkip();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_TierUp)
            _onClickTierUpBtn?.Invoke();
    }

    // ---- explains itself once

    public void OnStartLevelOnboarding() => Explain(BTN_OnboardingComplete_1, LocaleKey.ALLY_STAUTE_ONBOARDING_1);

    public void OnStartStatOnboarding() => Explain(BTN_OnboardingComplete_2, LocaleKey.ALLY_STAUTE_ONBOARDING_2);

    /// <summary>
    /// Leaves the tabs locked; OnEndStatOnboarding must follow to free them.
    /// </summary>
    public void OnEndLevelOnboarding()
    {
        TabViewManager.SetAllTabsInteractable(false);
        RTF_Onboarding.Object.SetActive(false);
    }

    /// <summary>However it ends, the strip answers again: it has the only way out.</summary>
    public void OnEndStatOnboarding()
    {
        TabViewManager.SetAllTabsInteractable(true);
        RTF_Onboarding.Object.SetActive(false);
    }

    private void Explain(Button confirm, string localeKey)
    {
        RTF_Onboarding.Object.SetActive(true);
        BTN_OnboardingComplete_1.Object.SetActive(confirm == BTN_OnboardingComplete_1);
        BTN_OnboardingComplete_2.Object.SetActive(confirm == BTN_OnboardingComplete_2);
        TMP_OnboardingMessage.Text = localeKey.Locale();
    }
}
