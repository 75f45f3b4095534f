/*
 * Links the numbers the shop uses for store products with their names. Each row turns its texts
 * into enum values, through which it finds its PurchaseItem, and OnInit fills two dictionaries so
 * that a row can be found by enum or by text.
 */
namespace Tallgrove.Commerce;

/// <summary>Gives a product of the player's store a number, by which the shop names it.</summary>
public sealed class IAPProductDef(IAPProduct rawData) : DefBase<IAPProduct>(rawData)
{
    public string ProductName => _rawData.product_name;
    /// <summary>
    /// A text that matches no member becomes Unknown and does not stop the load; the same holds for
    /// the name below.
    /// </summary>
    public EProductCategory ProductCategoryEnum { get; } =
        Enum.TryParse<EProductCategory>(rawData.category, out var category) ? category : EProductCategory.Unknown;
    public EProductName ProductNameEnum { get; } =
        Enum.TryParse<EProductName>(rawData.product_name, out var name) ? name : EProductName.Unknown;
    public PurchaseItem? Item => PurchaseItem.Find(ProductCategoryEnum, ProductNameEnum);
}

public sealed class StaticsIAPProduct : StaticsBase<StaticsIAPProduct, IAPProductDef, IAPProduct>
{
    private readonly Dictionary<EProductName, IAPProductDef> _byNameEnum = [];
    /// <summary>
    /// Also holds rows whose name is missing from the enum, so these can be found by text only.
    /// </summary>
    private readonly Dictionary<string, IAPProductDef> _byProductName = [];

    public static IAPProductDef? GetByName(EProductName name) => Instance._byNameEnum.GetValueOrDefault(name);

    /// <summary>
    /// The check comes first because a dictionary throws on a null key.
    /// </summary>
    public static IAPProductDef? GetByProductName(string? name) =>
        string.IsNullOrEmpty(name) ? null : Instance._byProductName.GetValueOrDefault(name);

    protected override IAPProductDef GenerateDef(IAPProduct rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        // Has to run before OnInit, which adds with TryAdd: entries left from an earlier load
        // would win over the new rows.
        _byNameEnum.Clear();
        _byProductName.Clear();
    }

    protected override bool OnInit()
    {
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
        {
            // Unknown is shared by all unmatched names and so can't be a key. Of two rows with the
            // same name the first is kept, and the second is logged without failing the load.
            if (def.ProductNameEnum != EProductName.Unknown && !_byNameEnum.TryAdd(def.ProductNameEnum, def))
                Log.Error(
                    $"[{nameof(StaticsIAPProduct)} - {nameof(OnInit)}] product_name({def.ProductNameEnum}) 이 중복됩니다. ID: {def.ID}. 시트를 확인해주세요."
                );
            _byProductName.TryAdd(def.ProductName, def);
        }
        return true;
    }
}
