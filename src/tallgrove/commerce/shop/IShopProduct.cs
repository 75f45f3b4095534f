namespace Tallgrove.Commerce;

public interface IShopProduct
{
    int ProductId { get; }

    /// <summary>It is on sale.</summary>
    bool Enable { get; }

    /// <summary>So often it may be bought, and has been.</summary>
    int NumberOfPurchases { get; }
    int NumberOfPurchased { get; }

    /// <summary>As the player's store writes it.</summary>
    string LocalPrice { get; }
    int CountOfItems { get; }
    IShopProductItem? GetProductItem(int index);
}

public interface IShopProductItem
{
    EShopProductItemType ItemTypeEnum { get; }
    int ItemId { get; }
    int Amount { get; }
}
