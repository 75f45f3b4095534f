/*
 * Stands between an upgrader and the view of its tree, and shows that view as a tab. RefreshSoon
 * marks the view, the view raises a Refresh event in its next update, and TryRefresh then redraws
 * rows, guide hands and red dot together. Added currency takes the same path while the page is
 * shown. The page keeps the list of guided abilities itself, so that each refresh can place the
 * hands again.
 */
namespace Tallgrove.Progress;

/// <summary>A page as its upgrader sees it.</summary>
public interface IAbilityPopup : IPopup
{
    /// <summary>In the next frame.</summary>
    void RefreshSoon();

    /// <summary>Tells how much stronger the player is, where no row lies.</summary>
    void ShowPower();

    /// <summary>A hand stays on the button of this ability.</summary>
    void ShowGuideForAbilityType(EAbilityType abilityType);
    void HideAllGuides();
    OnboardingInfo? GetOnboardinginfo(EAbilityType type);
}

/// <summary>What a page is told by its upgrader.</summary>
public sealed class AbilityPageContext(
    EAbilityCategory category,
    AbilityListElementContext elementContext,
    Func<EAbilityType, int> getLevel,
    IAbilityGradeSystem? grades = null
) : PopupContextBase, IPopupViewContext
{
    public EAbilityCategory Category => category;
    public AbilityListElementContext? ElementContext { get; private set; } = elementContext;
    public Func<EAbilityType, int>? GetLevel { get; private set; } = getLevel;

    /// <summary>None: the tree has no grades.</summary>
    public IAbilityGradeSystem? Grades { get; private set; } = grades;

    /// <summary>
    /// Cuts the links to the upgrader, which is why users of these properties must expect null
    /// after release.
    /// </summary>
    protected override void OnRelease() => (ElementContext, GetLevel, Grades) = (null, null, null);
}

/// <summary>One tree of upgrades, as a tab among the others.</summary>
public abstract class AbilityPage<TView> : PopupBase<AbilityPageContext, TView, AbilityPageContext, EAbilityPageEvent>, IAbilityPopup
    where TView : AbilityPageView
{
    private const float POWER_BELOW_TOP = 130;

    /// <summary>
    /// Duplicates do no harm, since the view only asks whether a type is contained.
    /// </summary>
    private readonly List<EAbilityType> _guideAbilityTypes = [];
    private TabViewHandler? _tabViewHandler;

    /// <summary>
    /// The class name of the view is part of the path: AbilityPopupView loads
    /// Ability/Prefab/AbilityPopupView. Renaming the class means renaming the prefab.
    /// </summary>
    protected override string ViewPrefabPath => $"Ability/Prefab/{typeof(TView).Name}";
    protected TabViewHandler? Tabs => _tabViewHandler;
    private ETabContentType Tab => AbilityCategoryKind.All[Context.Category].Tab;

    protected override AbilityPageContext GenerateViewContext() => Context;

    /// <summary>
    /// Covers a release without a preceding OnHide; removing a handler that is no longer subscribed
    /// does nothing.
    /// </summary>
    protected override void OnRelease() => CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;

    public override bool TryRefresh()
    {
        // False tells the caller that there was nothing to redraw.
        if (!View.Exists())
            return false;
        View.Refresh();
        View.ShowGuides(_guideAbilityTypes);
        _tabViewHandler?.RefreshRedDot(Tab);
        return true;
    }

    public void RefreshSoon() => View.Alive()?.RefreshSoon();

    /// <summary>
    /// Half the canvas height less the margin: a height of 1920 gives 960 - 130 = 830. Without a
    /// view the position is 0.
    /// </summary>
    public void ShowPower() =>
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade, View.Exists() ? View.CanvasSize.Y / 2 - POWER_BELOW_TOP : 0);

    protected override void OnSetupCanvas(int sortingOrder) => _tabViewHandler?.ResetTabCanvasOrder(Tab, sortingOrder);

    protected override void OnPrepareAppear(bool skipAnim) => _tabViewHandler = TabViewManager.Show(Tab, View.SortingOrder, this);

    protected override void OnShow(bool skipAnim)
    {
        CurrencyManager.OnAddCurrencyAmount += OnAddCurrencyAmount;
        RefreshSoon(); // something may have come while it appeared
    }

    protected override void OnHide(bool skipAnim)
    {
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrencyAmount;
        View.OffElementsEffect();
        // From here on, red dot and canvas order calls pass over the missing handler.
        _tabViewHandler = null;
    }

    protected override void OnEvent(EAbilityPageEvent eventType, object? param)
    {
        // Other events, such as Click_BuyGrade, have no effect at this level.
        if (eventType == EAbilityPageEvent.Click_Close)
            Hide();
        else if (eventType == EAbilityPageEvent.Refresh)
            TryRefresh();
    }

    private void OnAddCurrencyAmount(ECurrencyType currency, int amount) => RefreshSoon();

    // ---- guides

    public void ShowGuideForAbilityType(EAbilityType abilityType)
    {
        _guideAbilityTypes.Add(abilityType);
        // Several guides added within one frame thus cost one redraw.
        RefreshSoon();
    }

    public void HideAllGuides()
    {
        _guideAbilityTypes.Clear();
        // The emptied list goes to the view at once, which hides the hands without waiting for the
        // next frame.
        View.Alive()?.ShowGuides(_guideAbilityTypes);
    }

    public OnboardingInfo? GetOnboardinginfo(EAbilityType type) => View.Alive()?.GetOnboardinginfo(type);

    // ---- for those that play by themselves

    public override bool IsReady => IsActive && FindAutoPlayButton().Exists();

    public override void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(FindAutoPlayButton(), onDone);

    private Button? FindAutoPlayButton()
    {
        if (!View.Exists() || !HasAppeared)
            return null;
        // A purchase comes first. If no row offers one, the close button is returned, so auto play
        // leaves the tab instead of getting stuck.
        return View.FindAutoPlayUpgradeButton().Alive() ?? _tabViewHandler?.CloseButton;
    }
}
