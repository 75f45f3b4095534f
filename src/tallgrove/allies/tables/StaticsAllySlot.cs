/*
 * Lists the ally slots that have a valid price type, by ascending order number. OnGenerateFields
 * empties the list and OnInit refills it from the table's rows, so lookups by order find nothing
 * until OnInit has run.
 */
namespace Tallgrove.Allies;

/// <summary>A bed in the cave.</summary>
public sealed class AllySlotDef : DefBase<AllySlotData>
{
    public int Order => _rawData.order;

    /// <summary>Its place in the cave, from 1.</summary>
    public int LocationIndex => _rawData.location_index;

    /// <summary>The player's level from which it is for sale.</summary>
    public int UnlockCondition => _rawData.unlock_condition;
    public int Price => _rawData.price;
    public ECurrencyType PriceType { get; } = ECurrencyType.Unknown;
    public bool IsPriceTypeValid => PriceType != ECurrencyType.Unknown;

    /// <summary>It asks before it is bought.</summary>
    public bool IsPopupActive => _rawData.is_popup_active;

    public AllySlotDef(AllySlotData rawData)
        : base(rawData)
    {
        if (Enum.IsDefined((ECurrencyType)rawData.price_type))
            PriceType = (ECurrencyType)rawData.price_type;
        else
            Log.Error($"[AllySlotDef] price_type({rawData.price_type})이 ECurrencyType 에 정의되어 있지 않습니다. ID: {ID}");
    }
}

public sealed class StaticsAllySlot : StaticsBase<StaticsAllySlot, AllySlotDef, AllySlotData>
{
    private readonly List<AllySlotDef> _ordered = [];

    public static IReadOnlyList<AllySlotDef> GetAllByOrder() => Instance._ordered;

    /// <summary>
    /// Matches the Order column, not the position in the list: with orders 1, 2 and 4, asking for 4
    /// returns the third entry. Null if none fits, also for slots that OnInit left out.
    /// </summary>
    public static AllySlotDef? GetByOrder(int order) => Instance._ordered.Find(def => def.Order == order);

    public static bool TryGetByOrder(int order, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AllySlotDef? def) =>
        (def = GetByOrder(order)) is not null;

    protected override AllySlotDef GenerateDef(AllySlotData rawData) => new(rawData);

    /// <summary>
    /// Without this, a second fill would report the orders already listed as duplicates.
    /// </summary>
    protected override void OnGenerateFields() => _ordered.Clear();

    protected override bool OnInit()
    {
        // The first listed row of an order wins; later ones are logged and dropped. A row with an
        // Unknown price type is left out and does not occupy its order, so a later valid row can
        // still take it.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (_ordered.Exists(other => other.Order == def.Order))
                Log.Error($"[StaticsAllySlot] order({def.Order})가 중복입니다. ID: {def.ID}");
            else if (def.IsPriceTypeValid)
                _ordered.Add(def);
        _ordered.Sort(static (a, b) => a.Order - b.Order);
        return true;
    }
}
