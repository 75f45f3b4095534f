/*
 * Describes pairs of products in which one takes the place of the other. ShopExposeProductDef
 * pairs a first and a final product, and ShopFirstPurchaseDef pairs a first purchase with what is
 * sold afterwards. The classes only hold and find the rows; choosing between the two products of a
 * pair is up to the caller.
 */
namespace Tallgrove.Commerce;

/// <summary>A product that another one replaces when its time is over.</summary>
public sealed class ShopExposeProductDef(ShopExposeProductData rawData) : DefBase<ShopExposeProductData>(rawData)
{
    public bool Enable => _rawData.enable;
    public int FirstExposeProductId => _rawData.first_expose_product_id;
    public int FinalExposeProductId => _rawData.final_expose_product_id;
}

public sealed class StaticsShopExposeProduct : StaticsBase<StaticsShopExposeProduct, ShopExposeProductDef, ShopExposeProductData>
{
    protected override ShopExposeProductDef GenerateDef(ShopExposeProductData rawData) => new(rawData);
}

/// <summary>A product for the first purchase, and the one that is sold from then on.</summary>
public sealed class ShopFirstPurchaseDef : DefBase<ShopFirstPurchaseData>
{
    /// <summary>
    /// Worked out once in the constructor, as it is the key by which the table groups its rows.
    /// </summary>
    public EShopFirstPurchaseCategory Category { get; }
    public bool Enable => _rawData.enable;
    public int FirstPurchaseProductId => _rawData.first_purchase_product_id;
    public int NonFirstPurchaseProductId => _rawData.non_first_purchase_product_id;

    public ShopFirstPurchaseDef(ShopFirstPurchaseData rawData)
        : base(rawData)
    {
        Category = EnumExtension.Find(rawData.first_purchase_category, EShopFirstPurchaseCategory.Unknown);
        // An unmatched category is logged, but the row stays in the table under Unknown.
        if (Category == EShopFirstPurchaseCategory.Unknown)
            Log.Error(
                $"[{nameof(ShopFirstPurchaseDef)}] 정의되지 않은 ShopFirstPurchaseCategory입니다. ID: {ID}, first_purchase_category: {rawData.first_purchase_category}"
            );
    }
}

public sealed class ShopFirstPurchaseGroup(EShopFirstPurchaseCategory category, IEnumerable<ShopFirstPurchaseDef> defs)
    : DefGroup<ShopFirstPurchaseDef>(defs)
{
    public EShopFirstPurchaseCategory Category => category;
}

/// <summary>
/// GetCategory walks through all rows and takes the first whose first-purchase product matches. A
/// product that is only on the other side of a pair, or in no row, gives NonCategory.
/// </summary>
public sealed class StaticsShopFirstPurchase
    : StaticsBaseWithGroups<
        StaticsShopFirstPurchase,
        ShopFirstPurchaseDef,
        ShopFirstPurchaseData,
        EShopFirstPurchaseCategory,
        ShopFirstPurchaseGroup
    >
{
    /// <summary>What this product is the first purchase of.</summary>
    public static EShopFirstPurchaseCategory GetCategory(int productId) =>
        GetAll().FirstOrDefault(def => def.FirstPurchaseProductId == productId)?.Category ?? EShopFirstPurchaseCategory.NonCategory;

    protected override ShopFirstPurchaseDef GenerateDef(ShopFirstPurchaseData rawData) => new(rawData);

    /// <summary>
    /// Rows with an unmatched category all land in the one Unknown group.
    /// </summary>
    protected override EShopFirstPurchaseCategory GroupOf(ShopFirstPurchaseDef def) => def.Category;

    protected override ShopFirstPurchaseGroup GenerateGroup(EShopFirstPurchaseCategory category, IEnumerable<ShopFirstPurchaseDef> defs) =>
        new(category, defs);
}
