namespace Tallgrove.Commerce;

/// <summary>
/// Keys for cosmic eggs, on some days, so many times. A button on the card of the cosmic egg leads to them; they open by themselves once,
/// after an egg from the shop. The shop keeps how long they stand and how often they have been bought.
/// </summary>
public sealed class CosmicOfferKeyController : ManagerBase<CosmicOfferKeyController>
{
    private const EShopCategory CATEGORY = EShopCategory.IAP_CosmicKey;
    private const EGlobalEventType FIRST_SHOW_POPUP_EVENT = EGlobalEventType.GachaDone_Shop;

    private CosmicKeyOfferSaveData _saveData = null!;
    private OfferViewController _views = null!;

    internal static int RemainPurchaseCount =>
        ShopManager.OfferContext is { } offers ? offers.OnGetMaxPurchaseCount(CATEGORY) - offers.OnGetCurrentPurchaseCount(CATEGORY) : 0;

    private static bool IsEnabled => RemoteConfigCacher.GetInt(RemoteConfig.AB_CMK_ON, 0) == 1 && MaxPurchaseCount > 0;
    private static int MaxPurchaseCount => RemoteConfigCacher.GetInt(RemoteConfig.AB_CMK_PC, 0);
    private static int ProductOrderIndex => RemoteConfigCacher.GetInt(RemoteConfig.AB_CMK_PD, 0);

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        _views = OfferViewController.Of<CosmicKeyOfferPopup>("", GetTerms, static _ => ShopManager.RefreshShop());
        EventCollector.RegistListener(FIRST_SHOW_POPUP_EVENT, ShowFirstPopupByEvent);
        return true;
    }

    protected override void OnRelease()
    {
        EventCollector.UnregistListener(FIRST_SHOW_POPUP_EVENT, ShowFirstPopupByEvent);
        _views.DestroyViews();
    }

    /// <summary>Begins it, or ends it, if it is time. The card asks whenever it is drawn.</summary>
    /// <returns>None: there is nothing.</returns>
    public static OfferTerms? SetupOfferIfNeeded() => Instance?.OnSetupOfferIfNeeded();

    public static void ShowOfferPopup() => Instance?._views.TryShowPopup(immediately: false, EOffersShowMethod.icon);

    private OfferTerms? OnSetupOfferIfNeeded()
    {
        if (!IsEnabled || ShopManager.OfferContext is not { } offers)
            return null;
        if (!offers.OnCheckActive(CATEGORY))
            TryStart(offers);
        else if (GetTerms() is null && FindProduct() is not null)
        {
            _saveData.AddEndedUID(GenerateUID(offers.OnGetStartDateUTC(CATEGORY)));
            _saveData.ReserveSave();
            ShopHelper.TryRemoveQuillonHolds(CATEGORY);
            offers.OnRemoveOffer(CATEGORY);
        }
        _views.Refresh();
        return GetTerms();
    }

    private void TryStart(OfferContext offers)
    {
        var (start, end, now) = (ReadDate(RemoteConfig.AB_CMK_SD), ReadDate(RemoteConfig.AB_CMK_ED), DateTimeHelper.UtcNow);
        if (
            now >= start
            && now <= end
            && IsValidLevelAndExp()
            && !_saveData.ContainsEndedUID(GenerateUID(start))
            && FindProduct() is not null
            && offers.OnCreateOffer(CATEGORY, start, end, MaxPurchaseCount)
        )
            EventCollector.AddEventCount(EGlobalEventType.Open_CosmicKey);
    }

    /// <summary>Its end is a date that others have set.</summary>
    private static OfferTerms? GetTerms()
    {
        if (!IsEnabled || ShopManager.OfferContext is not { } offers || RemainPurchaseCount <= 0)
            return null;
        var left = offers.OnGetEndDateUTC(CATEGORY) - DateTimeHelper.UtcNow;
        return left > TimeSpan.Zero && FindProduct() is { } product ? new OfferTerms(product, GameClock.Now + left) : null;
    }

    private static IShopProduct? FindProduct()
    {
        foreach (var product in ShopManager.GetFilteredProducts(CATEGORY))
            if (product.OrderInCategory == ProductOrderIndex)
                return ShopManager.GetProduct(product.ProductId);
        return null;
    }

    private void ShowFirstPopupByEvent(IEventInfo info)
    {
        if (ShopManager.OfferContext is not { } offers || offers.OnGetIsFirstPopupShown(CATEGORY) || !_views.IsStanding)
            return;
        offers.OnShowFirstPopup(CATEGORY);
        _views.OpenUnasked();
    }

    private static bool IsValidLevelAndExp()
    {
        var (now, level) = (UserManager.LevelData, RemoteConfigCacher.GetInt(RemoteConfig.AB_CMK_LV, 0));
        return now.CurrLevel > level || now.CurrLevel == level && now.Percent >= RemoteConfigCacher.GetFloat(RemoteConfig.AB_CMK_XP, 0);
    }

    /// <summary>By its first day and its product: one that is over never comes again.</summary>
    private static long GenerateUID(DateTime start) => (long)ProductOrderIndex << 32 | (uint)(start.Year * 365 + start.DayOfYear);

    private DateTime ReadDate(string key)
    {
        if (DateTimeHelper.TryParseCalendarDate(key.GetRemoteConfigValue(), out var date))
            return date;
        Logger.Error(nameof(ReadDate), $"날짜 데이터 파싱 실패, 실패한 문자열 : {key.GetRemoteConfigValue()}");
        return default;
    }
}
