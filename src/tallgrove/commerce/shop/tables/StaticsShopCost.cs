/*
 * Holds the ways to pay for products, and the variants of products that test groups of players get
 * to see. Cost rows are gathered into a ShopCostGroup by group id, and those in real money are
 * indexed by store product as well. The second table is grouped by category, and each of its
 * groups maps a test group to the cost groups it may see.
 */
namespace Tallgrove.Commerce;

/// <summary>One way to pay.</summary>
public sealed class ShopCostDef(ShopCostData rawData) : DefBase<ShopCostData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int Order => _rawData.order;

    /// <summary>For real money the number of a product in the player's store.</summary>
    public int CurrencyValue => _rawData.cost_value;
    public int CooldownInterval => _rawData.cooldown_interval;
    public int ExposeValue => _rawData.expose_value;
    public int PurchaseValue => _rawData.purchase_value;
    public int NumberOfExpose => _rawData.number_of_expose;
    public int FakeOffPercent => _rawData.fake_off_percent;
    public int PromotionValue => _rawData.promotion_value;
    public ECurrencyType CurrencyType { get; } = EnumExtension.Find(rawData.cost_type, ECurrencyType.Unknown);
    public EShopCostExposeStyle ExposeStyle { get; } = EnumExtension.Find(rawData.expose_style, EShopCostExposeStyle.Unknown);
    /// <summary>
    /// An unmatched value falls back to NonLimit here and to NonUse below, so such a row has no
    /// purchase limit and no cooldown, while currency and style become Unknown.
    /// </summary>
    public EShopCostPurchaseType PurchaseType { get; } = EnumExtension.Find(rawData.purchase_type, EShopCostPurchaseType.NonLimit);
    public EShopCostCooltimeType CooltimeType { get; } = EnumExtension.Find(rawData.cooltime_type, EShopCostCooltimeType.NonUse);
    public IAPProductDef? IapProduct { get; private set; }

    /// <summary>
    /// Runs apart from the constructor because it reads another table, which must be loaded by
    /// then. Only for USD is the value a row id; for other currencies it is an amount, and a lookup
    /// could hit an unrelated product.
    /// </summary>
    public override void ExcutePostProcessing() =>
        IapProduct = CurrencyType == ECurrencyType.USD ? StaticsIAPProduct.Get(CurrencyValue) : null;
}

/// <summary>All ways to pay for a product.</summary>
public sealed class ShopCostGroup(int groupID, IEnumerable<ShopCostDef> defs) : DefGroup<ShopCostDef>(defs)
{
    public int GroupId => groupID;
    /// <summary>
    /// The first cost speaks for the whole group; an empty group gives Unknown.
    /// </summary>
    public ECurrencyType CurrencyType => this[0]?.CurrencyType ?? ECurrencyType.Unknown;
}

public sealed class StaticsShopCost : StaticsBaseWithGroups<StaticsShopCost, ShopCostDef, ShopCostData, ShopCostGroup>
{
    /// <summary>
    /// A list for each store product, since several costs may use the same one.
    /// </summary>
    private readonly Dictionary<int, List<ShopCostDef>> _byIapProduct = [];

    /// <summary>Whatever is paid for with this product of the player's store.</summary>
    public static IReadOnlyList<ShopCostDef> GetByIapProduct(int iapProductId) =>
        Instance._byIapProduct.GetValueOrDefault(iapProductId) ?? [];

    protected override ShopCostDef GenerateDef(ShopCostData rawData) => new(rawData);

    protected override int GroupOf(ShopCostDef def) => def.GroupId;

    protected override ShopCostGroup GenerateGroup(int groupID, IEnumerable<ShopCostDef> defs) => new(groupID, defs);

    protected override bool OnInit()
    {
        _byIapProduct.Clear();
        // A missing key gets a new list, and the assignment hands that list on to Add. Two USD
        // rows with value 7 end up together under key 7.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID).Where(static def => def.CurrencyType == ECurrencyType.USD))
            (_byIapProduct.TryGetValue(def.CurrencyValue, out var costs) ? costs : _byIapProduct[def.CurrencyValue] = []).Add(def);
        return base.OnInit();
    }
}

public sealed class ShopCostABDef(ShopCostABData rawData) : DefBase<ShopCostABData>(rawData)
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int Category => _rawData.category;
    public int CostGroupId => _rawData.cost_group_id;
}

/// <summary>Of several variants of the products in one category: which ones each group of players sees.</summary>
public sealed class ShopCostABGroup(int category, IEnumerable<ShopCostABDef> defs)
{
    /// <summary>
    /// Rows (test group 1, cost 10), (1, 11) and (2, 12) become 1: {10, 11} and 2: {12}. The set
    /// swallows repeated rows.
    /// </summary>
    private readonly Dictionary<int, HashSet<int>> _costGroupIdsByAbGroup = defs.GroupBy(static def => def.AbTestGroup)
        .ToDictionary(static rows => rows.Key, static rows => rows.Select(static def => def.CostGroupId).ToHashSet());

    public int Category => category;
    /// <summary>
    /// Counts the test groups, not the rows or the cost groups.
    /// </summary>
    public int Count => _costGroupIdsByAbGroup.Count;

    /// <summary>
    /// Null means that the table has no rows for this test group.
    /// ShopProductCategoryGroup.GetFiltered takes that as no restriction, whereas Contains answers
    /// false.
    /// </summary>
    public IReadOnlySet<int>? GetCostGroupIds(int abGroup) => _costGroupIdsByAbGroup.GetValueOrDefault(abGroup);

    public bool Contains(int abGroup, int costGroupId) => GetCostGroupIds(abGroup) is { } ids && ids.Contains(costGroupId);
}

public sealed class StaticsShopCostAB : StaticsBaseWithGroups<StaticsShopCostAB, ShopCostABDef, ShopCostABData, ShopCostABGroup>
{
    protected override ShopCostABDef GenerateDef(ShopCostABData rawData) => new(rawData);

    /// <summary>
    /// The category number is the key, and ShopProductCategoryGroup looks its variants up by the
    /// same number.
    /// </summary>
    protected override int GroupOf(ShopCostABDef def) => def.Category;

    protected override ShopCostABGroup GenerateGroup(int category, IEnumerable<ShopCostABDef> defs) => new(category, defs);
}
