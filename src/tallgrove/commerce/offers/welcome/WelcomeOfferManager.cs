namespace Tallgrove.Commerce;

/// <summary>Greets whoever first steps onto a nest of the second shore: a few packs, each of them once, for some days.</summary>
public sealed class WelcomeOfferManager : ManagerBase<WelcomeOfferManager>
{
    private const int CHAPTER_ID = 2;

    private readonly List<IShopProduct> _products = [];
    private WelcomeOfferSaveData _saveData = null!;
    private OfferViewController _views = null!;

    /// <summary>In the order in which they are shown, bought or not.</summary>
    internal static IReadOnlyList<IShopProduct> Products => Instance?._products ?? [];

    /// <summary>None: all of them are bought.</summary>
    internal static IShopProduct? NextProduct => Instance?._products.Find(static product => !product.IsSoldOut);

    private DateTime EndDate =>
        _saveData.IsShownPopup ? _saveData.EndDate : GameClock.Now.AddDays(RemoteConfig.WELCOME_OFFER_PERIOD.RemoteConfigToDays());

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "WelcomeOfferSaveData를 불러올 수 없습니다.");
            return false;
        }
        _views = OfferViewController.Of<WelcomeOfferPopup>(
            "WelcomeOffer/WelcomeOfferButtonView",
            () => !_saveData.IsOfferEnd && NextProduct is { } next ? new OfferTerms(next, EndDate) : null,
            static _ => { },
            OnShown
        );
        EggHatcherManager.OnEnterNest += OnEnterNest;
        EventCollector.RegistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        return true;
    }

    protected override bool OnPostInit()
    {
        ShopManager.RegistPurchaseDone(OnPurchased);
        return true;
    }

    protected override void OnRelease()
    {
        ShopManager.UnregistPurchaseDone(OnPurchased);
        EggHatcherManager.OnEnterNest -= OnEnterNest;
        EventCollector.UnregistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        _views.DestroyViews();
    }

    /// <summary>The button follows the player into both chapters.</summary>
    private void OnIngameSceneLoad(IEventInfo info)
    {
        if (!_saveData.IsShownPopup || _saveData.IsOfferEnd)
            return;
        FindProducts();
        CheckOfferEnd();
        _views.Refresh();
    }

    /// <summary>Its days begin with the first look.</summary>
    private void OnShown()
    {
        if (_saveData.IsShownPopup)
            return;
        _saveData.Begin(EndDate);
        _saveData.ReserveSave();
        _views.Refresh();
    }

    private void OnPurchased(IShopProduct product)
    {
        if (_products.Contains(product))
            CheckOfferEnd();
    }

    /// <summary>All is bought, or its days are over.</summary>
    private void CheckOfferEnd()
    {
        if (GameClock.Now < _saveData.EndDate && (_products.Count == 0 || NextProduct is not null))
            return;
        _saveData.SetIsOfferEnd();
        _saveData.ReserveSave();
    }

    private void OnEnterNest(int chapter)
    {
        if (chapter != CHAPTER_ID || _saveData.IsShownPopup || _saveData.IsOfferEnd || !ChapterDownloadManager.IsDownloaded)
            return;
        FindProducts();
        _views.OpenUnasked();
    }

    /// <summary>What is no number, or nobody sells, is left out.</summary>
    private void FindProducts()
    {
        _products.Clear();
        _products.AddRange(
            RemoteConfig
                .WELCOME_OFFER_PRODUCT_IDS.GetRemoteConfigValue()
                .Split(';')
                .Select(static id => ShopManager.GetProduct(id.IntValue()))
                .OfType<IShopProduct>()
                .Distinct()
        );
    }
}
