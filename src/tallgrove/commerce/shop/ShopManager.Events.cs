namespace Tallgrove.Commerce;

/// <summary>What events sell while they run, and the label that they hang on the shop's button.</summary>
public sealed partial class ShopManager
{
    private readonly Dictionary<EShopCategory, IEventShopProductInfo> _eventInfoSet = [];
    private SceneObject? _currentEventLabel;

    /// <summary>Takes in what running events sell now, and lets go of what is over.</summary>
    public static void RefreshEventProduct(Action doneCallback)
    {
        Instance?.OnRefreshEventProduct();
        doneCallback();
    }

    public static bool IsActiveEventProduct(EShopCategory category, out DateTime endDateUtc)
    {
        var info = Instance?._eventInfoSet.GetValueOrDefault(category);
        endDateUtc = info?.EndDateUtc ?? default;
        return info is { IsExpired: false };
    }

    public static void ResetPurchaseCount(EShopCategory category)
    {
        foreach (var product in GetFilteredProducts(category))
            foreach (var cost in product.Costs.OfType<ShopProductCostInst>())
                cost.ResetPurchaseCount();
    }

    public static bool IsEventLabelNull() => Instance?._currentEventLabel.Exists() != true;

    public static void SetEventLabel(SceneObject label)
    {
        RemoveEventLabel();
        Instance?._currentEventLabel = label;
    }

    public static void RemoveEventLabel()
    {
        Instance?._currentEventLabel.Alive()?.Destroy();
        Instance?._currentEventLabel = null;
    }

    private void OnRefreshEventProduct()
    {
        foreach (var category in _eventInfoSet.Where(static entry => entry.Value.IsExpired).Select(static entry => entry.Key).ToArray())
            _eventInfoSet.Remove(category);
        foreach (var info in LiveOpsEventManager.GetShopProductInfos() ?? [])
            if (!info.IsExpired && GetFilteredProducts(info.ShopCategoryEnum).Count > 0)
                _eventInfoSet.TryAdd(info.ShopCategoryEnum, info);
    }
}
