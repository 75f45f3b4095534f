/*
 * Runs the normal ability tree and owns the main-screen button that opens it, with its red dot and
 * guide hand. OnInit copies the button and then subscribes to currencies, upgrade events and quest
 * requests, which lead to RefreshAbilityButton or ShowView; OnRelease takes the subscriptions
 * back. The red dot asks the function given to SetCanUpgradeInActiveCategories, and until there is
 * one it judges by this tree alone.
 */
namespace Tallgrove.Progress;

/// <summary>What meat buys, and the button of the main screen that leads to all trees.</summary>
public sealed class NormalAbilityUpgrader : AbilityPopupUpgraderBase<AbilityPopup>
{
    private const string PATH_UPGRADE_BUTTON = "IngameButton/UpgradeButton";

    /// <summary>What the trees sell for. A new grade costs stones, too.</summary>
    private static readonly ECurrencyType[] s_prices =
    [
        .. AbilityCategoryKind.All.Values.Select(static kind => kind.Main),
        ECurrencyType.EvolutionStone,
    ];

    private IngameButtonMono? _normalUpgradeButton;
    private QuestAbilityPolicy? _questAbilityPolicy;
    private Func<bool>? _canUpgradeInActiveCategories;

    public override EAbilityCategory Category => EAbilityCategory.Normal;

    /// <param name="canUpgrade">Whether something can be bought in any tree that the player knows.</param>
    public void SetCanUpgradeInActiveCategories(Func<bool> canUpgrade)
    {
        _canUpgradeInActiveCategories = canUpgrade;
        // Drawn again at once, since the dot may still show the answer for this tree alone.
        RefreshAbilityButton();
    }

    protected override void OnInit()
    {
        CreateAbilityButton();
        _questAbilityPolicy = QuestAbilityPolicy.CreatePolicyWithCallback(RefreshGuide);
        QuestManager.OnShowUpgradeView += OnShowUpgradeView;
        // OnRelease walks the same list, so a currency added to s_prices is subscribed and
        // unsubscribed together.
        foreach (var currency in s_prices)
            CurrencyManager.AddOnChangeListener(currency, OnUpgradeCurrencyChanged);
        EventCollector.RegistListener(EGlobalEventType.Upgrade, OnUpgraded);
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(EGlobalEventType.Upgrade, OnUpgraded);
        foreach (var currency in s_prices)
            CurrencyManager.RemoveOnChangeListener(currency, OnUpgradeCurrencyChanged);
        QuestManager.OnShowUpgradeView -= OnShowUpgradeView;
        TabViewManager.UnregisterTabViewCinematic(EIngameButtonType.NormalUpgrade);
        _questAbilityPolicy?.Release();
        // The button is missing here when its prefab could not be loaded.
        _normalUpgradeButton.Alive()?.Release();
        (_canUpgradeInActiveCategories, _questAbilityPolicy, _normalUpgradeButton) = (null, null, null);
    }

    /// <summary>Makes the tab known.</summary>
    protected override void OnOpened() =>
        EventCollector.AddEventCount(EGlobalEventType.Ability_Noraml_Button_Interaction, 1, (int)Category);

    private void CreateAbilityButton()
    {
        if (!Assets.Load<IngameButtonMono>(PATH_UPGRADE_BUTTON).Exists(out var template))
        {
            Log.Error($"CreateAbilityButton : {PATH_UPGRADE_BUTTON} 프리팹을 찾을 수 없습니다.");
            // The field stays null and no tab cinematic is registered; later refreshes then return
            // without doing anything.
            return;
        }
        _normalUpgradeButton = Templates.Copy(template);
        _normalUpgradeButton.Init(new IngameButtonMono.IngameButtonContext(null, null, null, OnButtonEvent));
        // The last two functions read the field at each call, so after release they find null and
        // answer false or do nothing.
        TabViewManager.RegisterTabViewCinematic(
            EIngameButtonType.NormalUpgrade,
            _normalUpgradeButton.GetOnboardingInfo()?.RTF,
            () => _normalUpgradeButton is { IsUnlock: true },
            () => _normalUpgradeButton.Alive()?.PlayPressedAnimation()
        );
    }

    private void OnButtonEvent(EIngameButtonType type)
    {
        if (type == EIngameButtonType.NormalUpgrade)
            ShowView(_questAbilityPolicy);
    }

    private void OnShowUpgradeView(EGlobalEventType wanted) => ShowView(_questAbilityPolicy);

    /// <summary>
    /// Neither argument matters, because the button's state is worked out anew from all prices.
    /// </summary>
    private void OnUpgradeCurrencyChanged(ECurrencyType currency, int amount) => RefreshAbilityButton();

    /// <summary>It was paid before it rose: only now is the next price known.</summary>
    private void OnUpgraded(IEventInfo upgrade) => RefreshAbilityButton();

    private void RefreshGuide()
    {
        RefreshAbilityButton();
        // Hidden first, so that an ability whose quest has ended loses its hand before the current
        // ones are shown.
        HideAllGuides();
        ShowGuide(_questAbilityPolicy);
    }

    private void RefreshAbilityButton()
    {
        if (!_normalUpgradeButton.Exists())
            return;
        // The fallback applies only while no function is set; a false from the function stands.
        _normalUpgradeButton.SetActiveRedDot(_canUpgradeInActiveCategories?.Invoke() ?? IsUpgradableInCategory());
        // The hand needs an active guide quest and at least one wanted ability that can be bought
        // now. If a quest names two and one is affordable, it shows; if neither is, it hides. A
        // null on the way counts as false.
        _normalUpgradeButton.SetActiveGuideHand(
            _questAbilityPolicy?.HasAbilityGuideByActiveQuests() == true
                && _questAbilityPolicy.GetAbilityTypesByActiveGuideQuests()?.Exists(IsUpgradAndPurchaseable) == true
        );
    }
}
