/*
 * Holds the shop's products, their categories and the items they contain. A product row first
 * resolves its cost group, then ExcutePostProcessing links it to its category, costs and items
 * from the other tables. Products are grouped by category and sorted for display, and GetFiltered
 * narrows a category down to what one test group may see. Products whose cost group can't be
 * resolved stay in the table but are left out of the category groups and the lookup by cost.
 */
namespace Tallgrove.Commerce;

public sealed class ShopProductDef : DefBase<ShopProduct>
{
    /// <summary>
    /// Marks a cost group that could not be resolved. Zero would not do, as it could be the id of a
    /// real group.
    /// </summary>
    private const int NO_GROUP = int.MinValue;

    private readonly int _costGroupId = NO_GROUP;

    public EShopCategory Category { get; }

    /// <summary>As it is written, also when there is no such category.</summary>
    public int CategoryId => _rawData.category;
    public int CostGroupId => _costGroupId;
    public bool HasCostGroup => _costGroupId != NO_GROUP;
    public int ItemGroupId => _rawData.item_group_id;
    public int OrderInCategory => _rawData.order_in_category;
    public string Name => _rawData.name;
    public string NameLocaleKey => _rawData.name_locale;
    public string DescLocaleKey => _rawData.desc_locale;
    public string ThumbnailPath => _rawData.thumbnail;
    /// <summary>
    /// Asks Assets on each read, so keep the result when it is needed often. An empty path gives
    /// null without a load.
    /// </summary>
    public Sprite? ThumbnailSprite => ThumbnailPath.Length == 0 ? null : Assets.Load<Sprite>(ThumbnailPath);
    public int NumberOfPurchases => _rawData.number_of_purchases;
    public bool Enable => _rawData.enable;
    /// <summary>
    /// Null until ExcutePostProcessing has run, as is Costs; Items is empty until then.
    /// </summary>
    public ShopProductCategoryDef? CategoryDef { get; private set; }
    public ShopCostGroup? Costs { get; private set; }
    public IReadOnlyList<ShopProductItemDef> Items { get; private set; } = [];

    public ShopProductDef(ShopProduct rawData)
        : base(rawData)
    {
        Category = EnumExtension.Find(rawData.category, EShopCategory.Unknown);
        // The cell is resolved through the remote config, once, when the row is made. On failure
        // the id keeps NO_GROUP and HasCostGroup is false.
        if (RemoteConfigExtensions.TryResolveConfigInt(rawData.cost_group_id, out var costGroupId))
            _costGroupId = costGroupId;
        else
            Log.Error($"[{nameof(ShopProductDef)}] 비용 그룹 해석 실패. productId: {ID}, cost_group_id: {rawData.cost_group_id}");
    }

    public override void ExcutePostProcessing()
    {
        // Looks up by the raw number and not by the enum, so a category row is found even when the
        // enum has no member for it.
        CategoryDef = StaticsShopProductCategory.Get(CategoryId);
        Costs = StaticsShopCost.GetGroup(_costGroupId);
        Items = StaticsShopProductItem.GetGroup(ItemGroupId);
    }
}

/// <summary>The products of one category, as they stand there.</summary>
public sealed class ShopProductCategoryGroup(int category, IEnumerable<ShopProductDef> defs)
    : DefGroup<ShopProductDef>(defs.Where(static def => def.HasCostGroup).OrderBy(static def => def.OrderInCategory))
{
    public int Category => category;

    /// <summary>Those that this group of players may see; all of them where nobody makes a difference.</summary>
    public IReadOnlyList<ShopProductDef> GetFiltered(int abGroup) =>
        StaticsShopCostAB.GetGroup(category)?.GetCostGroupIds(abGroup) is { } seen
            ? [.. this.Where(def => seen.Contains(def.CostGroupId))]
            : [.. this];
}

public sealed class StaticsShopProduct : StaticsBaseWithGroups<StaticsShopProduct, ShopProductDef, ShopProduct, ShopProductCategoryGroup>
{
    /// <summary>
    /// Null until OnInit has run, so GetByCostGroup must not be called earlier. Afterwards an id
    /// without products gives an empty sequence.
    /// </summary>
    private ILookup<int, ShopProductDef>? _byCostGroup;

    /// <summary>
    /// An unknown category gives an empty list. If the test group may see cost groups 10 and 11, a
    /// product with cost 10 stays and one with cost 12 goes; without rows for the test group all
    /// stay.
    /// </summary>
    public static IReadOnlyList<ShopProductDef> GetFiltered(int category, int abGroup) => GetGroup(category)?.GetFiltered(abGroup) ?? [];

    public static IEnumerable<ShopProductDef> GetByCostGroup(int costGroupId) => Instance._byCostGroup![costGroupId];

    protected override ShopProductDef GenerateDef(ShopProduct rawData) => new(rawData);

    /// <summary>
    /// Grouping by the raw number keeps categories that the enum doesn't know apart; by the enum
    /// they would all fall into Unknown.
    /// </summary>
    protected override int GroupOf(ShopProductDef def) => def.CategoryId;

    protected override ShopProductCategoryGroup GenerateGroup(int category, IEnumerable<ShopProductDef> defs) => new(category, defs);

    protected override bool OnInit()
    {
        _byCostGroup = OnGetAll(DataBase.TYPE_BY.ID).Where(static def => def.HasCostGroup).ToLookup(static def => def.CostGroupId);
        return base.OnInit();
    }
}

/// <summary>A row's id is its category.</summary>
public sealed class ShopProductCategoryDef(ShopProductCategory rawData) : DefBase<ShopProductCategory>(rawData)
{
    public EShopCategory Category { get; } = EnumExtension.Find(rawData.id, EShopCategory.Unknown);
    public string NameLocaleKey => _rawData.name_locale;
    public int Order => _rawData.order;
}

public sealed class StaticsShopProductCategory : StaticsBase<StaticsShopProductCategory, ShopProductCategoryDef, ShopProductCategory>
{
    private List<ShopProductCategoryDef> _sortedByOrder = [];

    /// <summary>
    /// The cast works only because a category's row id is the enum's number.
    /// </summary>
    public static ShopProductCategoryDef? Get(EShopCategory category) => Get((int)category);

    public static IReadOnlyList<ShopProductCategoryDef> GetAllSortedByOrder() => Instance._sortedByOrder;

    protected override ShopProductCategoryDef GenerateDef(ShopProductCategory rawData) => new(rawData);

    protected override bool OnInit()
    {
        // OrderBy is stable, so categories with equal Order keep the sequence in which the rows
        // come.
        _sortedByOrder = [.. OnGetAll(DataBase.TYPE_BY.ID).OrderBy(static def => def.Order)];
        return true;
    }
}

public sealed class ShopProductItemDef(ShopProductItem rawData) : DefBase<ShopProductItem>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int ItemId => _rawData.item_id;
    public int Amount => _rawData.amount;
    public int Order => _rawData.order;
    public EShopProductItemType ItemType { get; } = EnumExtension.Find(rawData.item_type, EShopProductItemType.Unknown);
}

/// <summary>What a product holds.</summary>
public sealed class StaticsShopProductItem : GroupedStatics<StaticsShopProductItem, ShopProductItemDef, ShopProductItem>
{
    protected override ShopProductItemDef GenerateDef(ShopProductItem rawData) => new(rawData);

    /// <summary>
    /// Group first, then the place within it. Both are plain ints, so swapping them would compile
    /// and mix up the contents of products.
    /// </summary>
    protected override (int, int) PlaceOf(ShopProductItemDef def) => (def.GroupId, def.Order);
}
