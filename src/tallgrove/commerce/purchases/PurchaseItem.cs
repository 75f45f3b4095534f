namespace Tallgrove.Commerce;

public enum EProductCategory { Unknown = 0, Consumable = 1, Nonconsumable = 2, Subscription = 3 }

/// <summary>Something that the player's store sells for money.</summary>
public sealed record PurchaseItem(EProductCategory CategoryEnum, EProductName NameEnum, string Price)
{
    private static readonly PurchaseItem[] s_all =
    [
        new(EProductCategory.Nonconsumable, EProductName.eggcollector, "6.99"),
        new(EProductCategory.Nonconsumable, EProductName.eggcoll201, "6.99"),
        new(EProductCategory.Consumable, EProductName.dragonflypack1, "2.99"),
        new(EProductCategory.Consumable, EProductName.dragonflypack2, "2.99"),
        new(EProductCategory.Consumable, EProductName.spinopack1, "4.99"),
        new(EProductCategory.Consumable, EProductName.botshop01, "1.99"),
        new(EProductCategory.Consumable, EProductName.botshop02, "4.99"),
        new(EProductCategory.Consumable, EProductName.botshop03, "7.99"),
        new(EProductCategory.Consumable, EProductName.azakpack, "45.99"),
        new(EProductCategory.Consumable, EProductName.rvskip01, "6.99"),
    ];

    /// <summary>Its name in the store ends with its price.</summary>
    public string ProductId { get; } = $"tallgrove.{CategoryEnum.ToString()[..3].ToLowerInvariant()}.usd.{NameEnum}_{Price}";

    public static PurchaseItem? Find(EProductCategory category, EProductName name) =>
        Array.Find(s_all, item => item.CategoryEnum == category && item.NameEnum == name);
}
