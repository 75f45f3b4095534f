/*
 * Joins the view of one pass to the tab strip it is shown under. TryRefresh hands the pass to the
 * view, OnPrepareAppear fetches the tab handler, and OnShow starts the view's own work before it
 * redraws the tab's marks. RefreshTabs is also given to the view as its callback, so that taking
 * presents updates the strip too.
 */
namespace Tallgrove.LiveOps;

/// <summary>The page of one pass, as a tab among the others.</summary>
public sealed class PassPopup : PopupBase<PassPopup.PopupContext, PassView, PopupViewEmptyContext, PassView.EEvent>, IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public PassBase? Pass { get; set; }
        public override string Variant => $"{Pass?.PassType}";
    }

    private TabViewHandler? _tabViewHandler;

    public PassView? ShownView => HasHierarchy ? View.Alive() : null;
    protected override string ViewPrefabPath => Pass.PassViewPrefabPath;
    protected override string[] AutoPlayButtons => ["BTN_OnboardingLeft", "BTN_OnboardingComplete", "BTN_Exit"];
    protected override Button? ReadyButton => base.ReadyButton.Alive() ?? _tabViewHandler?.CloseButton;
    private PassBase Pass => Context.Pass!;
    private ETabContentType Tab => PassManager.GetTabContentTypeFromPassType(Pass.PassType);

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // The view picks a step and indexes into the list at once, so a pass without steps is
        // turned away before the view is touched.
        if (Pass.Steps.Count == 0)
            return false;
        Pass.OnBeforeShowPassView(View);
        View.Show(Pass, RefreshTabs);
        return true;
    }

    /// <summary>Something has changed; perhaps the player has got on.</summary>
    public void RefreshWithUnlockAnimation()
    {
        // A change that comes earlier is not lost: OnShow calls View.OnAppeared, which makes the
        // same comparison.
        if (!HasAppeared)
            return;
        View.RefreshWithUnlockAnimation();
        RefreshTabs();
    }

    protected override void OnSetupCanvas(int sortingOrder) => _tabViewHandler?.ResetTabCanvasOrder(Tab, sortingOrder);

    protected override void OnPrepareAppear(bool skipAnim) => _tabViewHandler = TabViewManager.Show(Tab, View.SortingOrder, this);

    protected override void OnShow(bool skipAnim)
    {
        View.OnAppeared();
        Pass.OnAfterShowPassView(View);
        RefreshTabs();
    }

    protected override void OnHide(bool skipAnim)
    {
        View.OnHidden();
        // From here RefreshTabs does nothing, until OnPrepareAppear fetches a handler again.
        _tabViewHandler = null;
    }

    protected override void OnEvent(PassView.EEvent eventType, object? param) { }

    private void RefreshTabs()
    {
        _tabViewHandler?.RefreshRedDot(Tab);
        _tabViewHandler?.RefreshGuideHand(Tab);
    }
}
