namespace Tallgrove.Commerce;

/// <summary>Something on sale. Cards, strips and offers know no more of it, whatever it is paid with.</summary>
public interface IShopProduct
{
    int CostGroupId { get; }

    /// <summary>The first way to pay is the usual one.</summary>
    int CountOfCostDatas { get; }
    int ItemGroupId { get; }
    int CountOfItems { get; }
    EShopCategory ShopCategoryEnum { get; }
    int OrderInCategory { get; }
    int ProductId { get; }
    string ProductName { get; }
    string LocalizedProductName { get; }
    string LocalizedProductDesc { get; }
    Sprite? ProductThumbnail { get; }

    /// <summary>So often it may be bought, and has been. 0: as often as the player likes, so ask <see cref="IsSoldOut"/>.</summary>
    int NumberOfPurchases { get; }
    int NumberOfPurchased { get; }
    bool CanPurchaseUnlimited => NumberOfPurchases == 0;
    bool IsSoldOut => !CanPurchaseUnlimited && NumberOfPurchased >= NumberOfPurchases;

    /// <summary>The shop lists it.</summary>
    bool Enable { get; }

    /// <summary>The player has not seen it yet, or not in this period.</summary>
    bool IsFirstShowByAddNewProduct { get; }

    /// <summary>As the player's store writes it; "-" when it does not know.</summary>
    string LocalPrice { get; }

    IShopCostData? GetCostGroupData(int index);
    IShopProductItem? GetProductItem(int index);
    IEnumerable<IShopCostData> Costs => Enumerable.Range(0, CountOfCostDatas).Select(GetCostGroupData).OfType<IShopCostData>();
    IEnumerable<IShopProductItem> Items => Enumerable.Range(0, CountOfItems).Select(GetProductItem).OfType<IShopProductItem>();

    void UpdateNumberOfPurchased();

    /// <summary>Bought at least so often, as it turns out.</summary>
    void EnsureNumberOfPurchased(int minCount);

    /// <summary>Hears of each purchase whether there may be another.</summary>
    void RegistOnUpdateNumberOfPurchased(Action<bool> callback);
    void UnregistOnUpdateNumberOfPurchased(Action<bool> callback);

    bool IsContainItem(EShopProductItemType type) => Items.Any(item => item.ItemTypeEnum == type);
    bool Holds(EShopProductItemType type, int itemId) => Items.Any(item => item.ItemTypeEnum == type && item.ItemId == itemId);
    void SetIsFirstShowByAddNewProduct(bool isFirst);
}

/// <summary>A way to pay for a product.</summary>
public interface IShopCostData
{
    int Id { get; }
    int GroupId { get; }
    int Order { get; }

    /// <summary>A currency of the game, a video, nothing, or real money.</summary>
    ECurrencyType CurrencyTypeEnum { get; }

    /// <summary>For real money the number of a product in the player's store.</summary>
    int CurrencyValue { get; }
    EShopCostExposeStyle CostExposeStyleEnum { get; }
    IAPProductDef? IapProduct { get; }

    int CooldownSeconds { get; }
    bool IsInCooldown { get; }

    /// <summary>When it can be used again.</summary>
    DateTime GetEndOfCooltime();

    /// <summary>For offers that come and go: how long one lasts, how many are over, whether another may come.</summary>
    int ExposeValue { get; }
    bool IsInExposeTime { get; }
    int ExposeCount { get; }
    bool CanExpose { get; }
    DateTime LastStartExpose { get; }

    /// <summary>In the running day, week or month.</summary>
    int PurchaseCount { get; }
    int MaxPurchaseCount { get; }
    bool IsPurchasable { get; }

    /// <summary>The earliest date when it has never been used.</summary>
    DateTime LastUsed { get; }

    /// <summary>Shown beside the price: what is taken off, and how much more there is for the money.</summary>
    int FakeOffPercent { get; }
    int PromotionValue { get; }

    /// <summary>A number of the running day, week or month; 0 when there is no such limit.</summary>
    long GetStartTime();
}

public interface IShopProductItem
{
    int Id { get; }
    int GroupId { get; }
    EShopProductItemType ItemTypeEnum { get; }

    /// <summary>Which currency, egg, friend and so on.</summary>
    int ItemId { get; }

    /// <summary>Some amounts grow with the player's level.</summary>
    int Amount { get; }
    int Order { get; }
}
