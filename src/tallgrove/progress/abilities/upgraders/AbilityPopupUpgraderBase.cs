/*
 * Joins a tree of upgrades to a popup that is shown as a tab. CreatePopup makes the page and
 * registers the tab, whose callbacks lead back to ShowView and HideTab; DestroyPopup undoes both.
 * Hiding takes two steps: HideTab sets _isClosedByTab and hides the page, and the page's hidden
 * callback then ends the visit through OnPopupHide.
 */
namespace Tallgrove.Progress;

/// <summary>With its page, which is a tab among the other trees.</summary>
public abstract class AbilityPopupUpgraderBase<TPopup> : AbilityUpgraderBase
    where TPopup : class, IAbilityPopup, new()
{
    private TPopup? _abilityPopup;

    /// <summary>The tab strip takes the page away: only then is the visit over.</summary>
    private bool _isClosedByTab;

    protected virtual IAbilityGradeSystem? Grades => null;

    protected override void CreatePopup()
    {
        // The tab is registered only if the page was made, so no tab leads to a missing page.
        if (PopupManager.TryCreatePopup(new AbilityPageContext(Category, ListElementContext, GetLevel, Grades), out _abilityPopup))
            TabViewManager.RegisterTabContext(
                Kind.Tab,
                onDone => ShowView(onDone: onDone, skipAnim: true),
                HideTab,
                CheckActiveTab,
                IsUpgradableInCategory
            );
    }

    protected override void DestroyPopup()
    {
        TabViewManager.UnregisterTabContext(Kind.Tab);
        PopupManager.DestroyPopup(ref _abilityPopup);
    }

    protected override void OnShowView(Action? onShowDone, bool skipAnim)
    {
        if (_abilityPopup is null)
        {
            Log.Error($"{nameof(ShowView)} : 카테고리의 팝업이 존재하지 않습니다. category : {Category}");
            return;
        }
        // A page already in view is not shown again: the caller is answered at once and OnOpened
        // is skipped.
        if (_abilityPopup.IsShowing)
        {
            onShowDone?.Invoke();
            return;
        }
        _abilityPopup.Show(skipAnim, onShowDone, NotifyHiddenPopup);
        OnOpened();
    }

    protected virtual void OnOpened() { }

    protected override void OnShowGuide(EAbilityType abilityType) => _abilityPopup?.ShowGuideForAbilityType(abilityType);

    protected override void OnHideAllGuides() => _abilityPopup?.HideAllGuides();

    protected override void ShowStronger()
    {
        _abilityPopup?.RefreshSoon();
        _abilityPopup?.ShowPower();
    }

    private void HideTab()
    {
        if (_abilityPopup is not { IsShowing: true })
            return;
        // Set before Hide, because the hidden callback reads it.
        _isClosedByTab = true;
        _abilityPopup.Hide(skipAnim: false);
    }

    private void NotifyHiddenPopup()
    {
        // Hidden in some other way, the page leaves the visit open: no closing event is counted
        // and no advert is tried.
        if (!_isClosedByTab)
            return;
        _isClosedByTab = false;
        OnPopupHide();
    }
}

/// <summary>
/// Shows two decimals where the base cuts off after one: 0.12346 becomes 12.35 here and 12.3 there.
/// Both drop the sign.
/// </summary>
public sealed class PurpleAmberAbilityUpgrader : AbilityPopupUpgraderBase<PurpleAmberAbilityPopup>
{
    public override EAbilityCategory Category => EAbilityCategory.PurpleAmber;

    /// <summary>To the nearest hundredth: 0.1234 is 12.34 %.</summary>
    protected override float ConvertRawPercentToDisplayPercent(float rawValue) =>
        (float)(Math.Round(Math.Abs((double)rawValue) * 10000) / 100);
}

public sealed class MutantAbilityUpgrader : AbilityPopupUpgraderBase<MutantAbilityPopup>
{
    public override EAbilityCategory Category => EAbilityCategory.Mutant;
}
