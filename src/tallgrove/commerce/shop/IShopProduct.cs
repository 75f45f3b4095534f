namespace Tallgrove.Commerce;

public interface IShopProduct
{
    int ProductId { get; }
    EShopCategory ShopCategoryEnum { get; }

    /// <summary>It is on sale.</summary>
    bool Enable { get; }

    /// <summary>So often it may be bought, and has been. 0: as often as the player likes.</summary>
    int NumberOfPurchases { get; }
    int NumberOfPurchased { get; }
    bool IsSoldOut => NumberOfPurchases > 0 && NumberOfPurchased >= NumberOfPurchases;

    /// <summary>As the player's store writes it; "-" when it does not know.</summary>
    string LocalPrice { get; }

    /// <summary>The first way to pay is the usual one.</summary>
    int CountOfCostDatas { get; }
    IShopCostData? GetCostGroupData(int index);
    int CountOfItems { get; }
    IShopProductItem? GetProductItem(int index);
    bool Holds(EShopProductItemType type, int itemId) => Enumerable.Range(0, CountOfItems).Any(i => GetProductItem(i) is { } item && item.ItemTypeEnum == type && item.ItemId == itemId);
}

/// <summary>A way to pay for a product.</summary>
public interface IShopCostData
{
    int Id { get; }
    ECurrencyType CurrencyTypeEnum { get; }

    /// <summary>For real money the number of a product in the player's store.</summary>
    int CurrencyValue { get; }
    IAPProductDef? IapProduct { get; }
}

public interface IShopProductItem
{
    EShopProductItemType ItemTypeEnum { get; }
    int ItemId { get; }
    int Amount { get; }
}
