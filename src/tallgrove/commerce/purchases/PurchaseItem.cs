using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Commerce;

public enum EProductCategory
{
    Unknown = 0,
    Consumable = 1,
    Nonconsumable = 2,
    Subscription = 3,
}

/// <summary>Something that the player's store sells for money.</summary>
/// <param name="Price">In US dollars. What the player pays says the store.</param>
/// <param name="AdjustToken">By which the advertisers know its sale.</param>
public sealed record PurchaseItem(EProductCategory CategoryEnum, EProductName NameEnum, string ProductId, string Price, string AdjustToken)
{
    public EStoreProductType StoreType =>
        CategoryEnum switch
        {
            EProductCategory.Consumable => EStoreProductType.Consumable,
            EProductCategory.Subscription => EStoreProductType.Subscription,
            _ => EStoreProductType.Nonconsumable,
        };

    public static PurchaseItem? Find(EProductCategory category, EProductName name) =>
        Catalogue.TryGetItem(category, name, out var item) ? item : null;
}
