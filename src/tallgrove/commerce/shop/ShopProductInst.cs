/*
 * Joins a product's table definition with the player's purchase count, which stays in the save
 * data and is read anew each time. Costs and items are wrapped once at construction, and the cost
 * wrappers share the same save data. UpdateNumberOfPurchased and EnsureNumberOfPurchased go
 * through SetNumberOfPurchased, which stores the count and then tells the listeners.
 */
namespace Tallgrove.Commerce;

/// <summary>A product of the table, and how often the player has bought it.</summary>
public sealed class ShopProductInst(ShopProductDef def, ShopSaveData saveData) : IShopProduct
{
    /// <summary>
    /// Sorted by Order, so an index means the place in that order, not an ID. The first cost
    /// matters most: the price text and the new-product key are taken from it.
    /// </summary>
    private readonly List<IShopCostData> _costDatas =
    [
        .. def.Costs?.OrderBy(static cost => cost.Order).Select(cost => new ShopProductCostInst(cost, saveData)) ?? [],
    ];
    private readonly List<IShopProductItem> _items = [.. def.Items.Select(static item => new ShopProductItemInst(item))];
    private Action<bool>? _onUpdateNumberOfPurchased;

    public int CostGroupId => def.CostGroupId;
    public int CountOfCostDatas => _costDatas.Count;
    public int ItemGroupId => def.ItemGroupId;
    public int CountOfItems => _items.Count;
    public EShopCategory ShopCategoryEnum => def.Category;
    public int OrderInCategory => def.OrderInCategory;
    public int ProductId => def.ID;
    public string ProductName => def.Name;
    public string LocalizedProductName => def.NameLocaleKey.Locale();
    public string LocalizedProductDesc => def.DescLocaleKey.Locale();
    public Sprite? ProductThumbnail => def.ThumbnailSprite;
    public int NumberOfPurchases => def.NumberOfPurchases;
    public int NumberOfPurchased => saveData.GetNumberOfPurchased(ProductId);
    public bool Enable => def.Enable;
    /// <summary>
    /// A key never written reads as 1, so a product is new until
    /// SetIsFirstShowByAddNewProduct(false) is called for the current key.
    /// </summary>
    public bool IsFirstShowByAddNewProduct => Preferences.GetInt(NewProductKey, 1) == 1;

    /// <summary>Each period has its own: what is limited by the week is new each week.</summary>
    private string NewProductKey => $"tgv_s_spi_ifbnpck_{ProductId}_{GetCostGroupData(0)?.GetStartTime()}";

    /// <summary>
    /// Gives "-" when the first cost has no store product or its price cannot be had.
    /// </summary>
    public string LocalPrice =>
        GetCostGroupData(0)?.IapProduct is { } store
        && PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out var price)
            ? price
            : "-";

    public IShopCostData? GetCostGroupData(int index) => _costDatas.ElementAtOrDefault(index);

    public IShopProductItem? GetProductItem(int index) => _items.ElementAtOrDefault(index);

    public void UpdateNumberOfPurchased() => SetNumberOfPurchased(NumberOfPurchased + 1);

    /// <summary>
    /// Only raises the count: with 2 bought, a minimum of 5 stores 5; with 5 bought, a minimum of 2
    /// changes nothing and tells nobody.
    /// </summary>
    public void EnsureNumberOfPurchased(int minCount)
    {
        if (NumberOfPurchased < minCount)
            SetNumberOfPurchased(minCount);
    }

    /// <summary>
    /// Writes past SetNumberOfPurchased, so listeners are not told.
    /// </summary>
    public void ResetNumberOfPurchased() => saveData.SetNumberOfPurchased(ProductId, 0);

    public void RegistOnUpdateNumberOfPurchased(Action<bool> callback) => _onUpdateNumberOfPurchased += callback;

    public void UnregistOnUpdateNumberOfPurchased(Action<bool> callback) => _onUpdateNumberOfPurchased -= callback;

    public void SetIsFirstShowByAddNewProduct(bool isFirst) => Preferences.Set(NewProductKey, isFirst ? 1 : 0);

    private void SetNumberOfPurchased(int count)
    {
        saveData.SetNumberOfPurchased(ProductId, count);
        // Listeners hear whether more can be bought; a limit of 0 means no limit. With a limit of
        // 3, a count of 2 tells true and 3 tells false.
        Guard.TellAll(_onUpdateNumberOfPurchased, NumberOfPurchases == 0 || count < NumberOfPurchases);
    }
}

public sealed class ShopProductItemInst(ShopProductItemDef def) : IShopProductItem
{
    public int Id => def.ID;
    public int GroupId => def.GroupId;
    public EShopProductItemType ItemTypeEnum => def.ItemType;
    public int ItemId => def.ItemId;
    /// <summary>
    /// A dynamic currency is looked up at each read and gives 0 when it has no definition; other
    /// types use the table's amount.
    /// </summary>
    public int Amount =>
        ItemTypeEnum == EShopProductItemType.DynamicCurrency ? RewardManager.GetDynamicDef(ItemId)?.Amount ?? 0 : def.Amount;
    public int Order => def.Order;
}
