namespace Tallgrove.Commerce;

/// <summary>What is sold only while an event runs.</summary>
public sealed partial class ShopManager
{
    private const double UPDATE_EVENT_PRODUCT_INTERVAL = 1;

    private readonly Dictionary<EShopCategory, IEventShopProductInfo> _eventInfoSet = [];
    private readonly HashSet<EShopCategory> _eventCategories = [];
    private Action? _onPostRefreshEventProduct;
    private Routine? _coUpdateEventProduct;
    private SceneObject? _shopButtonParent;
    private SceneObject? _currentEventLabel;
    private bool _isFirstShowProduct;

    /// <summary>An event sells something that the player has not been shown yet.</summary>
    public static bool IsFirstShowProduct => IsInited && Instance!._isFirstShowProduct;

    /// <summary>Looks again which events sell something.</summary>
    /// <param name="doneCallback">Once, and at once.</param>
    public static void RefreshEventProduct(Action? doneCallback = null)
    {
        if (Instance is { } manager && manager.CollectEventProducts())
        {
            manager.UpdateEventProducts();
            manager._isFirstShowProduct = manager._eventInfoSet.Values.Any(static info => !info.IsFirstShown);
            Guard.TellAll(manager._onPostRefreshEventProduct);
        }
        doneCallback?.Invoke();
    }

    /// <summary>Hears when there is something new, and when the player has been in the shop.</summary>
    public static void RegistPostRefreshEventProduct(Action onPostRefresh) => Instance?._onPostRefreshEventProduct += onPostRefresh;

    public static void UnregistPostRefreshEventProduct(Action onPostRefresh) => Existing?._onPostRefreshEventProduct -= onPostRefresh;

    /// <summary>From now on it stands in the shop only while an event sells it.</summary>
    public static void ReserveForEvents(EShopCategory category) => Instance?._eventCategories.Add(category);

    public static bool IsReservedForEvents(EShopCategory category) => IsInited && Instance!._eventCategories.Contains(category);

    /// <param name="endDateUtc">The earliest date when nothing of it is sold.</param>
    public static bool IsActiveEventProduct(EShopCategory category, out DateTime endDateUtc)
    {
        var info = IsInited ? Instance!._eventInfoSet.GetValueOrDefault(category) : null;
        endDateUtc = info?.EndDateUtc ?? default;
        return info is { IsExpired: false };
    }

    /// <summary>What an event sells with this friend in it.</summary>
    public static bool TryGetAdditionalLiveOpsAllyProduct(int allyID, out int productID, out EShopCategory category)
    {
        (productID, category) = (-1, EShopCategory.Unknown);
        if (allyID <= 0 || !IsInited)
            return false;
        foreach (var info in Instance!._eventInfoSet.Values.Where(static info => !info.IsExpired))
        {
            var found = GetFilteredProducts(info.ShopCategoryEnum)
                .Select(static product => GetProductByCheckFirstPurchase(product.ProductId) ?? GetProduct(product.ProductId))
                .FirstOrDefault(product => product is { IsSoldOut: false } && product.Holds(EShopProductItemType.Card_Ally, allyID));
            if (found is null)
                continue;
            (productID, category) = (found.ProductId, info.ShopCategoryEnum);
            return true;
        }
        return false;
    }

    /// <returns>Whether there is something new.</returns>
    private bool CollectEventProducts()
    {
        RemoveExpiredEventProducts();
        var count = _eventInfoSet.Count;
        foreach (var info in LiveOpsEventManager.GetShopProductInfos() ?? [])
            if (
                !info.IsExpired
                && _filteredProducts.TryGetValue(info.ShopCategoryEnum, out var products)
                && _eventInfoSet.TryAdd(info.ShopCategoryEnum, info)
            )
                products.ForEach(static product => product.SetIsFirstShowByAddNewProduct(true)); // also if an earlier event has sold it
        return _eventInfoSet.Count > count;
    }

    /// <summary>The player opens the shop.</summary>
    private void ShowNewEvent()
    {
        _isFirstShowProduct = false;
        _eventInfoSet.Values.FirstOrDefault(static info => !info.IsFirstShown)?.SetFirstShown();
    }

    /// <summary>For the shop's pages, each time they are filled.</summary>
    internal static void ShowEventProducts() => Existing?.UpdateEventProducts();

    private void UpdateEventProducts()
    {
        RemoveExpiredEventProducts();
        foreach (var info in _eventInfoSet.Values)
            if (_shopMainPopup is { HasHierarchy: true } popup && GetFilteredProducts(info.ShopCategoryEnum) is { Count: > 0 } products)
                popup.AddProductView(info.ShopCategoryEnum, products, info.EndDateUtc, info.PrefabPath.Length > 0 ? info.PrefabPath : null);
    }

    private void RemoveExpiredEventProducts()
    {
        foreach (var info in _eventInfoSet.Values.Where(static info => info.IsExpired).ToArray())
        {
            _eventInfoSet.Remove(info.ShopCategoryEnum);
            _shopMainPopup?.RemoveContentView(info.ShopCategoryEnum);
        }
    }

    // ---- a label on the shop's button

    public static void RegistShopButtonParent(SceneObject parent) => Instance?._shopButtonParent = parent;

    /// <summary>On the main screen. None: the player does not see it now.</summary>
    internal static RectTransform? ShopButton =>
        Existing?._shopButtonParent is { IsDestroyed: false, ActiveInHierarchy: true } button ? button.Rect : null;

    public static bool IsEventLabelNull() => !IsInited || !Instance!._currentEventLabel.Exists();

    /// <summary>In place of the one before.</summary>
    public static void SetEventLabel(SceneObject label)
    {
        RemoveEventLabel();
        if (Instance is not { } manager || !manager._shopButtonParent.Exists())
        {
            label.Destroy(); // there is no shop button here
            return;
        }
        label.SetParent(manager._shopButtonParent, keepPlace: false);
        manager._currentEventLabel = label;
    }

    public static void RemoveEventLabel()
    {
        if (!IsInited)
            return;
        Instance!._currentEventLabel.Alive()?.Destroy();
        Instance._currentEventLabel = null;
    }
}
