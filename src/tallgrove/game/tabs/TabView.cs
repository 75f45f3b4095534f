/*
 * Runs one strip of tab buttons. Init must come first, as it supplies the context lookup and the
 * callbacks that the other methods use. Show then fills the row and ends in Refresh, which is
 * called again for each change of tab. Refresh settles which buttons are visible before it counts,
 * sizes and marks them, since those steps read the result. A press on a tab goes to the change
 * callback and leaves TabContentType as it is until the next Refresh.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The strip of tabs below a screen, with the button that closes it.</summary>
public sealed partial class TabView : UIBase
{
    private const int MAX_TAB_COUNT = 4;

    /// <summary>So narrow that the fifth still shows its dot.</summary>
    private const float WIDE_TAB = 146;
    private const float NARROW_TAB = 116;
    private const string ANIM_SHOW = "show";
    private const string ANIM_HIDE = "hide";

    [Set]
    private TabButtonView _tabButton = null!;

    private Rows<TabButtonView> _tabs = null!;
    private Func<ETabContentType, TabContext?> _getContext = null!;
    private Action<ETabContentType> _changeTab = null!;
    private Action<TabView> _onClose = null!;
    private Routine? _coStore;

    /// <summary>The open one.</summary>
    public ETabContentType TabContentType { get; private set; } = ETabContentType.Unknown;
    public OnboardingInfo Onboarding_CloseButton => new(BTN_Close);

    public void Init(Func<ETabContentType, TabContext?> getContext, Action<ETabContentType> changeTab, Action<TabView> onClose) =>
        (_getContext, _changeTab, _onClose) = (getContext, changeTab, onClose);

    protected override void OnCreate() => _tabs = new Rows<TabButtonView>(_tabButton, RTF_TabButtonsContents.Object);

    public void Show(TabViewGroup group, ETabContentType tabContentType, int sortingOrder)
    {
        Object.SetActive(true);
        AMT_Strip.SetBool(ANIM_SHOW, true);
        _tabs.Show(group.Tabs, (button, tab) => button.Set(tab.ContentType, tab.LocaleKey, _changeTab));
        // Comes after the row is filled, because it walks the shown buttons. It undoes a lock that
        // may remain from the strip's last use.
        SetInteractable(true);
        // The scrolling is stopped before the row goes back to its start, or its leftover speed
        // could carry the row away again.
        SR_Tabs.Stop();
        RTF_TabButtonsContents.AnchoredPosition = Vector2.Zero;
        Refresh(tabContentType, sortingOrder);
    }

    /// <summary>Opens another of its tabs.</summary>
    public void Refresh(ETabContentType tabContentType, int sortingOrder)
    {
        TabContentType = tabContentType;
        ResetTabCanvasOrder(sortingOrder);
        foreach (var button in _tabs.Shown)
        {
            button.ActiveSelected(button.ContentType == tabContentType);
            // A tab without a registered context is hidden, just like one whose own check says no.
            // IsVisible reads this state in the steps below.
            button.Object.SetActive(_getContext(button.ContentType) is { } context && context.CheckActiveTab());
        }
        // Hidden tabs do not count. Four visible ones stand still at 146 each, 584 together; a
        // fifth makes the row scroll and narrows each to 116, 580 together.
        SR_Tabs.Horizontal = _tabs.Shown.Count(static button => button.IsVisible) > MAX_TAB_COUNT;
        // The last visible tab, which need not be the last of the row: of A, B and C with C
        // hidden, it is B that goes without a divider. It is null when no tab is visible.
        var last = _tabs.Shown.LastOrDefault(static button => button.IsVisible);
        foreach (var button in _tabs.Shown)
        {
            button.Object.Rect!.Width = SR_Tabs.Horizontal ? NARROW_TAB : WIDE_TAB;
            button.ActiveDivider(button != last);
        }
        RefreshRedDot();
        RefreshGuideHand();
    }

    public void ResetTabContentType() => TabContentType = ETabContentType.Unknown;

    public void RefreshRedDot()
    {
        foreach (var button in _tabs.Shown)
            if (button.IsVisible && _getContext(button.ContentType) is { } context)
                button.ActiveReddot(context.CheckActiveRedDot());
    }

    public void RefreshGuideHand()
    {
        foreach (var button in _tabs.Shown)
            if (button.IsVisible && _getContext(button.ContentType) is { } context)
                button.ActiveGuideHand(context.CheckActiveGuideHand());
    }

    /// <summary>Just above the screen to which it belongs.</summary>
    public void ResetTabCanvasOrder(int sortingOrder) => Get<Canvas>()!.Order = sortingOrder + 1;

    /// <summary>
    /// Hidden tabs count too, so a strip can be found by any tab of its group.
    /// </summary>
    public bool IsContainsButtonType(ETabContentType contentType) => _tabs.Shown.Any(button => button.ContentType == contentType);

    public void SetInteractable(bool interactable)
    {
        BTN_Close.Interactable = interactable;
        foreach (var button in _tabs.Shown)
            button.SetInteractable(interactable);
    }

    /// <summary>Tucks the strip away, or lets it come back.</summary>
    public void SetTabStore(bool isStore, float delay)
    {
        // Only the latest call counts. One that still waits out its delay is stopped, so that it
        // cannot override the newer wish.
        _coStore?.Stop();
        _coStore = StartRoutine(Co_SetTabStore(isStore, delay));
    }

    public OnboardingInfo? Onboarding_TabButton(ETabContentType contentType) =>
        _tabs.Shown.FirstOrDefault(button => button.IsVisible && button.ContentType == contentType) is { } found
            ? new OnboardingInfo(found.Button)
            : null;

    public override void OnButtonEvent(Button button) => _onClose(this);

    private IEnumerator Co_SetTabStore(bool isStore, float delay)
    {
        yield return CoroutineUtil.WaitForSeconds(delay);
        // The two flags are set as opposites: storing gives show false and hide true, coming back
        // gives show true and hide false.
        AMT_Strip.SetBool(ANIM_SHOW, !isStore);
        AMT_Strip.SetBool(ANIM_HIDE, isStore);
    }
}
