/*
 * Wraps the raw rows of the shop tables, products, costs and items, in typed definitions. A
 * product names its costs and items by group id; the constructor resolves the cost group, and
 * ExcutePostProcessing later fetches both lists from StaticsShopCost and StaticsShopProductItem.
 * Until then Costs and Items are empty.
 */
namespace Tallgrove.Commerce;

public sealed class ShopProductDef : DefBase<ShopProduct>
{
    /// <summary>
    /// Resolved once in the constructor, since the raw value may need the remote config, and kept
    /// for ExcutePostProcessing.
    /// </summary>
    private readonly int _costGroupId = int.MinValue;

    public EShopCategory Category { get; }
    public int OrderInCategory => _rawData.order_in_category;
    public int NumberOfPurchases => _rawData.number_of_purchases;
    public bool Enable => _rawData.enable;
    public IReadOnlyList<ShopCostDef> Costs { get; private set; } = [];
    public IReadOnlyList<ShopProductItemDef> Items { get; private set; } = [];

    public ShopProductDef(ShopProduct rawData) : base(rawData)
    {
        // A category that matches no member becomes Unknown instead of failing.
        Category = EnumExtension.Find(rawData.category, EShopCategory.Unknown);
        if (!RemoteConfigExtensions.TryResolveConfigInt(rawData.cost_group_id, out _costGroupId))
            Log.Error($"[ShopProductDef] {ID} costs nothing that makes sense: {rawData.cost_group_id}");
    }

    /// <summary>
    /// Needs the cost and item tables to be loaded already, as it looks the groups up in them.
    /// </summary>
    public override void ExcutePostProcessing() => (Costs, Items) = (StaticsShopCost.GetGroup(_costGroupId), StaticsShopProductItem.GetGroup(_rawData.item_group_id));
}

public sealed class StaticsShopProduct : StaticsBase<StaticsShopProduct, ShopProductDef, ShopProduct>
{
    protected override ShopProductDef GenerateDef(ShopProduct rawData) => new(rawData);
}

public sealed class ShopCostDef(ShopCostData rawData) : DefBase<ShopCostData>(rawData), IShopCostData
{
    public int Id => ID;
    public int GroupId => _rawData.group_id;
    public int Order => _rawData.order;
    public ECurrencyType CurrencyTypeEnum => EnumExtension.Find(_rawData.cost_type, ECurrencyType.Unknown);
    public int CurrencyValue => _rawData.cost_value;
    /// <summary>
    /// For USD the cost value is no price but the id of a store product: a value of 12 means
    /// StaticsIAPProduct.Get(12). Other currencies have none.
    /// </summary>
    public IAPProductDef? IapProduct => CurrencyTypeEnum == ECurrencyType.USD ? StaticsIAPProduct.Get(CurrencyValue) : null;
}

public sealed class StaticsShopCost : GroupedStatics<StaticsShopCost, ShopCostDef, ShopCostData>
{
    protected override ShopCostDef GenerateDef(ShopCostData rawData) => new(rawData);
    /// <summary>
    /// The group first, then the place within it.
    /// </summary>
    protected override (int, int) PlaceOf(ShopCostDef def) => (def.GroupId, def.Order);
}

public sealed class ShopProductItemDef(ShopProductItem rawData) : DefBase<ShopProductItem>(rawData), IShopProductItem
{
    public int GroupId => _rawData.group_id;
    public int Order => _rawData.order;
    public EShopProductItemType ItemTypeEnum => EnumExtension.Find(_rawData.item_type, EShopProductItemType.Unknown);
    public int ItemId => _rawData.item_id;
    /// <summary>
    /// For a dynamic currency the amount column is ignored: RewardManager is asked at each read,
    /// and the amount is 0 if it knows no such item.
    /// </summary>
    public int Amount => ItemTypeEnum == EShopProductItemType.DynamicCurrency ? RewardManager.GetDynamicDef(ItemId)?.Amount ?? 0 : _rawData.amount;
}

public sealed class StaticsShopProductItem : GroupedStatics<StaticsShopProductItem, ShopProductItemDef, ShopProductItem>
{
    protected override ShopProductItemDef GenerateDef(ShopProductItem rawData) => new(rawData);
    protected override (int, int) PlaceOf(ShopProductItemDef def) => (def.GroupId, def.Order);
}
