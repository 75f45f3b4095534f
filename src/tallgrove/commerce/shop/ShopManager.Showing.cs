namespace Tallgrove.Commerce;

/// <summary>The shop's own screens.</summary>
public sealed partial class ShopManager
{
    private ShopMainPopup? _shopMainPopup;
    private CurrencyPopup? _currencyPopup;
    private CurrencySetPopup? _currencySetPopup;
    private SimpleRefCounter.Unit? _disableDamageRef;
    private OfferContext? _offerContext;
    private Action? _onHideShop;

    /// <summary>By the eggs' place in their category.</summary>
    private readonly Dictionary<int, int> _eggMessages = [];

    /// <summary>From its first frame on the screen to its last.</summary>
    public static bool IsVisibleShop => IsInited && Instance!._shopMainPopup is { IsShowing: true };

    /// <summary>Through it features offer something for a while.</summary>
    public static OfferContext? OfferContext =>
        Instance is { } manager ? manager._offerContext ??= new OfferContext(manager._saveData) : null;

    /// <summary>Makes the screen ahead, in the quiet of the first seconds, and asks the store what the player owns.</summary>
    public static void Prepare()
    {
        QuillonManager.BuildCache(); // the values from afar may have come late
        Instance?.MakeShopPopup()?.EnsureHierarchy();
        ShopCardKind.LoadAhead();
        Instance?.PlanEggMessages();
        TryRestoreIAPProducts(
            force: false,
            static () =>
            {
                GemSubscriptionManager.Sync();
                RefreshShop();
            }
        );
    }

    /// <summary>
    /// The phone tells when the next egg is free, also to whoever never opens the shop. What can be had now needs no message.
    /// </summary>
    private void PlanEggMessages()
    {
        foreach (var eggs in GetFilteredProducts(EShopCategory.Egg_1).GroupBy(static egg => egg.OrderInCategory))
        {
            LocalPushManager.UnregistPushMsg(_eggMessages.GetValueOrDefault(eggs.Key, -1));
            if (ShopHelper.GetNextFreeEgg(eggs) is { } next && next > DateTimeHelper.UtcNow)
                _eggMessages[eggs.Key] = LocalPushManager.RegistPushMsg(
                    eggs.Key == 1 ? EPushMsgType.FreeGacha_Platinum : EPushMsgType.FreeGacha_Diamond,
                    next.ToLocalTime()
                );
        }
    }

    // ---- opening and closing

    /// <param name="onHide">Once, when it has closed again.</param>
    /// <param name="category">Unknown: where the player was the last time.</param>
    /// <param name="entry">From where the player comes.</param>
    public static void ShowShop(Action? onHide, EShopCategory category, string entry) => ShowShop(onHide, category, 0, entry);

    /// <summary>With this product in view. A product that nobody sells opens nothing.</summary>
    public static void ShowShop(Action? onHide, int productID, string entry)
    {
        if (StaticsShopProduct.Get(productID)?.CategoryDef is { } category)
            ShowShop(onHide, category.Category, productID, entry);
        else
            onHide?.Invoke();
    }

    public static void ShowShop(Action? onHide, EShopCategory category, int productID, string entry)
    {
        if (Instance is { } manager && manager.MakeShopPopup() is { } popup)
            manager.Show(popup, onHide, category, productID, entry);
        else
            onHide?.Invoke();
    }

    public static void HideShop()
    {
        if (IsVisibleShop)
            Instance!._shopMainPopup!.Hide();
    }

    /// <summary>Nobody bites the player meanwhile. It does not wait for the store: what costs no money can be had at once.</summary>
    private void Show(ShopMainPopup popup, Action? onHide, EShopCategory category, int productID, string entry)
    {
        if (popup.IsShowing)
        {
            _onHideShop += onHide;
            popup.ScrollToProduct(category, productID, immediately: false);
            return;
        }
        (_onHideShop, _hasBoughtInShop) = (onHide, false);
        _disableDamageRef ??= CharacterBase.DisableDamage();
        App.SwapCoroutine(ref _coUpdateEventProduct, CoroutineUtil.Every(UPDATE_EVENT_PRODUCT_INTERVAL, RemoveExpiredEventProducts));
        popup.Show(
            category,
            productID,
            () => AnalyticsHelper.Shop.SendEvent_ShopEnter(AnalyticsHelper.Ids.New(), $"{category}", entry),
            OnHideShop
        );
        AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.EnterStore);
        ShowNewEvent();
        TryRestoreIAPProducts(force: false, RefreshShop);
    }

    private void OnHideShop()
    {
        App.ReleaseCoroutine(ref _coUpdateEventProduct);
        _disableDamageRef?.Expire();
        _disableDamageRef = null;
        Guard.TellOnce(ref _onHideShop);
        Guard.TellAll(_onPostRefreshEventProduct);
        TryOfferCloseRV();
    }

    private ShopMainPopup? MakeShopPopup()
    {
        if (
            _shopMainPopup is null
            && PopupManager.TryCreatePopup(new ShopMainPopup.PopupContext { OnTryBuy = TryBuyFromShopMain }, out _shopMainPopup)
        )
        {
            DayChangeNotifier.Subscribe(RefreshShop);
            UserManager.OnChangedLevelEvent += OnChangeLevel;
            ZoneManager.RegistOnChangeMaxStage(RefreshShop);
            GemSubscriptionManager.OnSucessSubscription += RefreshShop;
            foreach (var key in s_keys)
                CurrencyManager.AddOnChangeListener(key, OnChangeKey);
        }
        return _shopMainPopup;
    }

    /// <summary>The field goes on behind the shop: friends bring levels and keys.</summary>
    private static void OnChangeLevel(int level) => RefreshShop();

    private static void OnChangeKey(ECurrencyType key, int amount) => RefreshShop();

    private void ReleaseShopPopups()
    {
        DayChangeNotifier.Unsubscribe(RefreshShop);
        UserManager.OnChangedLevelEvent -= OnChangeLevel;
        ZoneManager.UnregistOnChangeMaxStage(RefreshShop);
        GemSubscriptionManager.OnSucessSubscription -= RefreshShop;
        foreach (var key in s_keys)
            CurrencyManager.RemoveOnChangeListener(key, OnChangeKey);
        App.ReleaseCoroutine(ref _coUpdateEventProduct);
        PopupManager.DestroyPopup(ref _shopMainPopup);
        PopupManager.DestroyPopup(ref _currencyPopup);
        PopupManager.DestroyPopup(ref _currencySetPopup);
        PopupManager.DestroyPopup(ref _shopCloseRVPopup);
        _disableDamageRef?.Expire();
        _offerContext?.Release();
    }

    /// <summary>Closed it costs nothing: it is refreshed when it opens.</summary>
    internal static void RefreshShop()
    {
        if (IsVisibleShop)
            Instance!._shopMainPopup!.RefreshDatas();
    }

    /// <summary>Whoever has too little is taken to where it is sold.</summary>
    public static void TryBuyFromShopMain(
        IShopProduct product,
        IShopCostData cost,
        EShopPurchaseLocation location,
        Action<bool> doneCallback
    ) =>
        TryBuyByProduct(
            product,
            cost,
            location,
            isBought =>
            {
                if (
                    !isBought
                    && GetShopCategory(cost.CurrencyTypeEnum) is var category and not EShopCategory.Unknown
                    && !CheckPurchasable(cost)
                )
                    Instance?._shopMainPopup?.ScrollToCategory(category, immediately: false);
                doneCallback(isBought);
            }
        );

    // ---- what the player has not seen yet

    /// <summary>It has something new, or something free.</summary>
    public static bool CheckEnableRedDot() => ShopHelper.Tabs.Any(static tab => CheckRedDot(tab.Type));

    /// <summary>The cards come with the first visit, and stand still while the shop is closed: the products know more.</summary>
    internal static bool CheckRedDot(ETabContentType tab) =>
        IsInited && ShopHelper.IsOpenTab(tab) && (HasNew(tab) || Instance!._shopMainPopup is { } popup && popup.HasNew(tab));

    /// <summary>Something is free now, or has come with a zone or a friend and has not been looked at.</summary>
    private static bool HasNew(ETabContentType tab)
    {
        if (tab == ETabContentType.Shop_Gacha)
            return CheckEnableEgg();
        var categories = ShopHelper.Tabs.First(known => known.Type == tab).Categories;
        return categories.Any(static category => HasFree(category) || HasNewPack(category));
    }

    private static bool HasNewPack(EShopCategory category) =>
        category is EShopCategory.IAP_ChapterPack or EShopCategory.IAP_Ally_Growth_Pack
        && GetFilteredProducts(category)
            .Any(static product => product is { IsSoldOut: false, IsFirstShowByAddNewProduct: true } && ShopHelper.IsForPlayer(product));

    /// <summary>Something there can be taken now for nothing.</summary>
    private static bool HasFree(EShopCategory category) =>
        GetFilteredProducts(category)
            .Any(static product =>
                !product.IsSoldOut
                && product.Costs.Any(static cost => cost.CurrencyTypeEnum == ECurrencyType.Free && cost.IsReady())
                && ShopHelper.IsForPlayer(product)
            );

    /// <summary>The page of good deals is open, and the player has never been there.</summary>
    public static bool IsValuePickTabOpen =>
        IsInited && Instance!._shopMainPopup is not null && ShopMainPopup.CheckShowGuideHand(ETabContentType.Shop_ValuePicks);

    public static bool IsSeenTabGuide(ETabContentType tab) => Instance?._saveData.IsSeenTabGuide(tab) ?? false;

    public static void SaveSeenTabGuide(ETabContentType tab)
    {
        if (Instance?._saveData is { } saveData && saveData.SetSeenTabGuide(tab))
            saveData.ReserveSave();
    }

    // ---- something is missing

    /// <summary>Shows where what is missing can be had. False: nobody sells it.</summary>
    public static bool TryShowCurrencyPopup(
        int lastButtonID,
        EShopPurchaseLocation location,
        List<InsufficientCurrencyTypeSelector.CurrencyInfo> missing,
        Action? onHide = null
    )
    {
        if (Instance is not { } manager)
            return false;
        var context = new CurrencyPopup.PopupContext();
        if (manager._currencyPopup is { IsShowing: true })
            return (manager._currencySetPopup is not null || PopupManager.TryCreatePopup(context, out manager._currencySetPopup))
                && manager._currencySetPopup.TryShow(location, missing, onHide);
        return (manager._currencyPopup is not null || PopupManager.TryCreatePopup(context, out manager._currencyPopup))
            && manager._currencyPopup.TryShow(location, missing, onHide);
    }

    /// <summary>The same, or at least a word that something is missing.</summary>
    public static void TellMissing(int lastButtonID, EShopPurchaseLocation location, IEnumerable<CostInfo> missing, Action? onHide = null)
    {
        var currencies = missing.Select(static cost => new InsufficientCurrencyTypeSelector.CurrencyInfo(cost.Type, cost.Amount)).ToList();
        if (!TryShowCurrencyPopup(lastButtonID, location, currencies, onHide))
            IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale());
    }
}
