/*
 * Ties the farms to their popup and to the strip of tabs. ShowPopUpView or a tab change puts a
 * farm into the popup's data; as the popup appears it calls back ShowTabView, which shows the
 * strip and keeps its handler. Presses return through the callbacks given in CreateFarmPopUpView:
 * the farm is found by its ID, the FarmInstance tries the deed, and success ends in Settle.
 * AfterVisit runs when the popup hides.
 */
namespace Tallgrove.World;

/// <summary>The page of a farm, a tab for each currency.</summary>
public sealed partial class FarmManager
{
    /// <summary>
    /// Read both ways: registering goes from tab to currency, ShowTabView from a farm's currency to
    /// its tab. First throws when nothing matches, so a farm that can be opened needs its currency
    /// here.
    /// </summary>
    private static readonly (ETabContentType Tab, ECurrencyType Currency)[] s_tabs =
    [
        (ETabContentType.Farm_Meat, ECurrencyType.Meat),
        (ETabContentType.Farm_Amber, ECurrencyType.Amber),
        (ETabContentType.Farm_EvolutionStone, ECurrencyType.EvolutionStone),
        (ETabContentType.Farm_MutantMeat, ECurrencyType.MutantMeat),
    ];

    private FarmPopup? _farmPopup;
    private TabViewHandler? _tabViewHandler;
    /// <summary>
    /// Holds what the farm that spoke last reported through OnTryTriggerIntervalAd, until
    /// AfterVisit reads and clears it.
    /// </summary>
    private bool _isTryTriggerIntervalAd;

    public static void ShowPopUpView(int farmID)
    {
        // Find goes through Instance itself, so a farm found proves that Instance is not null.
        if (Find(farmID) is { } farm)
            Instance!.Open(farm);
    }

    private void CreateFarmPopUpView()
    {
        var context = new FarmPopup.PopupContext
        {
            OnLevelUp = LevelUpFarm,
            OnCollect = CollectFarmCurrency,
            OnUpgrade = Upgrade,
            OnShowTabView = ShowTabView,
        };
        // Without a popup no tab is registered, so the strip has no farm page to offer.
        if (!PopupManager.TryCreatePopup(context, out _farmPopup))
            return;
        // The loop variables are new in each round, so each lambda keeps its own currency. The
        // farm is looked up at the call, so one added later is found too.
        foreach (var (tab, currency) in s_tabs)
            TabViewManager.RegisterTabContext(
                tab,
                onDone => ChangeTab(currency, onDone),
                HideFarmPopupView,
                () => IsOpen(currency),
                () => FindByCurrency(currency) is { } farm && HasNotification(farm.ID)
            );
    }

    private void ReleaseScreens()
    {
        PopupManager.DestroyPopup(ref _farmPopup);
        foreach (var (tab, _) in s_tabs)
            TabViewManager.UnregisterTabContext(tab);
        _tabViewHandler = null;
    }

    private void Open(FarmInstance farm)
    {
        if (_farmPopup is not { IsShowing: false } popup)
            return;
        // Must be set before Show: OnPrepareAppear leads to ShowTabView, which does nothing
        // without a farm.
        popup.Data.FarmInstance = farm;
        popup.Show(onHide: AfterVisit);
    }

    private void ChangeTab(ECurrencyType currency, Action onDone)
    {
        if (FindByCurrency(currency) is { } farm)
        {
            // An open popup is not shown a second time, so OnPrepareAppear does not run and
            // ShowTabView has to be called by hand.
            if (_farmPopup is { IsShowing: true, Data.FarmInstance: not null } popup)
            {
                popup.Data.FarmInstance = farm;
                popup.TryRefresh();
                ShowTabView();
            }
            else
                Open(farm);
        }
        onDone();
    }

    /// <summary>For who plays by himself.</summary>
    public static Button? FindAutoPlayCloseButton() => Instance?._tabViewHandler?.CloseButton;

    private void ShowTabView()
    {
        if (_farmPopup is { Data.FarmInstance: { } farm } popup)
            _tabViewHandler = TabViewManager.Show(
                s_tabs.First(tab => tab.Currency == farm.CurrencyType).Tab,
                popup.GetSortingOrder(),
                popup
            );
    }

    /// <summary>The strip has left a farm's tab. When it went to another farm, that one shows already.</summary>
    private void HideFarmPopupView()
    {
        // When the strip goes from meat to amber, ChangeTab has put the amber farm into the popup
        // and the strip stands on Farm_Amber. That pair is in s_tabs, so the popup stays. On a tab
        // of another kind, or without a handler, no pair fits and it hides.
        if (
            _farmPopup is { IsShowing: true, Data.FarmInstance: { } farm } popup
            && !s_tabs.Contains((_tabViewHandler?.GetTabContentType() ?? ETabContentType.Unknown, farm.CurrencyType))
        )
            popup.Hide();
    }

    private void AfterVisit()
    {
        foreach (var farm in _farmInstDict.Values)
            farm.SendSpendAnalytics();
        if (_isTryTriggerIntervalAd)
            IntervalAdManager.TryTriggerAd(EInterstitialPlacement.FarmInterval, null);
        _isTryTriggerIntervalAd = false;
    }

    private FarmInstance? FindByCurrency(ECurrencyType currency)
    {
        foreach (var farm in _farmInstDict.Values)
            if (farm.CurrencyType == currency)
                return farm;
        return null;
    }

    /// <summary>
    /// A BuildingId below 1 names no building to wait for, so having the farm is enough.
    /// </summary>
    private bool IsOpen(ECurrencyType currency) =>
        FindByCurrency(currency) is { } farm && (farm.BuildingId < 1 || BuildingManager.IsBuildingActive(farm.BuildingId));

    // ---- what the player does there

    private void CollectFarmCurrency(int farmID)
    {
        _saveData.ReserveSave(RESERVE_SAVE_SEC); // the emptied barn is written with the harvest
        if (Find(farmID) is not { } farm || !farm.TryCollect())
            return;
        RegistPushMsg(farm);
        Settle();
    }

    private void LevelUpFarm(int farmID)
    {
        if (Find(farmID) is not { } farm)
            return;
        if (!farm.TryLevelUp(out var missing))
        {
            TellMissing(farmID, missing);
            return;
        }
        _farmPopup?.ChangeOnLevelUp();
        RegistPushMsg(farm);
        Settle();
    }

    private void Upgrade(int farmID, EFarmUpgradeType type)
    {
        if (Find(farmID) is not { } farm)
            return;
        if (!farm.TryUpgrade(type, out var missing))
        {
            TellMissing((int)type, missing);
            return;
        }
        _farmPopup?.ChangeOnUpgrade(type);
        RegistPushMsg(farm);
        EventCollector.AddEventCount(EGlobalEventType.Farm_UpgradeAnyBySpecificFarm, 1, farmID);
        Settle();
    }

    /// <summary>
    /// The last step of a deed that worked. It calls Save itself rather than reserving one, then
    /// brings buttons, dots and stats up to the new state.
    /// </summary>
    private void Settle()
    {
        _saveData.Save();
        _farmPopup?.RefreshBuyBtns();
        RefreshRedDots();
        PlayerStatManager.NotifyChanged();
    }

    /// <summary>Of the whole strip.</summary>
    private void RefreshRedDots() => _tabViewHandler?.RefreshRedDot(ETabContentType.Farm_Meat);

    private void TellMissing(int buttonID, List<CostInfo>? missing)
    {
        // A refusal without a list tells the player nothing. With one, the callback lets the
        // buttons follow if the purse has changed.
        if (missing is not null)
            ShopManager.TellMissing(buttonID, EShopPurchaseLocation.Farm, missing, () => _farmPopup?.RefreshBuyBtns());
    }
}
