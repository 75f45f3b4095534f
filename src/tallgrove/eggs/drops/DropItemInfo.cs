/*
 * Describes a drop: its total value and the pooled objects it is split into. Of builds the list of
 * pieces from amounts per size, DropItemObjInfo picks the pool for each group, and the constructor
 * divides the value among the pieces for DropItemEmitter to hand out.
 */
namespace Tallgrove.Eggs;

/// <summary>
/// Small to XXXL must stay without gaps and in the order of the meat pools, since ToPool and Of
/// both count upwards from Small.
/// </summary>
public enum EDropItemSize
{
    Unknown = -1,
    Small = 1,
    Midium = 2,
    Large = 3,
    XL = 4,
    XXL = 5,
    XXXL = 6,
}

/// <summary>So many of one kind of thing.</summary>
public sealed class DropItemObjInfo(EDropItemType type, EDropItemSize size, int count)
{
    public EIngameObjectType Type { get; } = ToPool(type, size);
    public int Count => count;

    /// <summary>Only meat has sizes.</summary>
    private static EIngameObjectType ToPool(EDropItemType type, EDropItemSize size)
    {
        // Large lies 2 above Small and so takes the second pool after Pool_Meat_Small. Meat of a
        // size outside the range falls through to the small pool below.
        if (type == EDropItemType.Meat && size is >= EDropItemSize.Small and <= EDropItemSize.XXXL)
            return EIngameObjectType.Pool_Meat_Small + (size - EDropItemSize.Small);
        return type switch
        {
            EDropItemType.Amber => EIngameObjectType.Pool_Amber,
            EDropItemType.Gem => EIngameObjectType.Pool_Gem,
            EDropItemType.EvolutionStone => EIngameObjectType.Pool_EvolutionStone,
            EDropItemType.PurpleAmber => EIngameObjectType.Pool_PurpleAmber,
            EDropItemType.MutantMeat => EIngameObjectType.Pool_Mutant_Meat,
            EDropItemType.Lapis => EIngameObjectType.Pool_Lapis,
            >= EDropItemType.EventItem_GoatBell when Enum.IsDefined((EIngameObjectType)type) => (EIngameObjectType)type,
            _ => EIngameObjectType.Pool_Meat_Small,
        };
    }
}

/// <summary>One thing that somebody leaves behind: what it is worth, and in how many pieces it flies.</summary>
public sealed class DropItemInfo
{
    public EDropItemType Type { get; }
    public int TotalValue { get; }
    public List<DropItemObjInfo> ObjInfos { get; }
    public int ValuePerItem { get; }

    /// <summary>So many pieces are worth one more.</summary>
    public int ExtraValue { get; }

    /// <summary>
    /// The list is kept, not copied, so its counts must not change afterwards or the shares no
    /// longer add up. With no pieces both shares stay 0.
    /// </summary>
    public DropItemInfo(EDropItemType type, int totalValue, List<DropItemObjInfo> objInfos)
    {
        (Type, TotalValue, ObjInfos) = (type, totalValue, objInfos);
        var pieces = objInfos.Sum(static info => info.Count);
        if (pieces < 1)
            Log.Error($"Total item count is less than 1. Item type: {type}, Total value: {totalValue}");
        else
            (ValuePerItem, ExtraValue) = Math.DivRem(totalValue, pieces);
    }

    /// <summary>The largest pieces come first.</summary>
    /// <param name="amounts">How many of each size, from small to XXXL.</param>
    public static DropItemInfo Of(EDropItemType type, int totalValue, params ReadOnlySpan<int> amounts)
    {
        // Amounts 3, 0, 2 give two Large, then three Small. With a value of 17 each gets 3 and 2
        // are over, which go to the Large ones: 4, 4, 3, 3, 3.
        var pieces = new List<DropItemObjInfo>();
        for (var i = amounts.Length - 1; i >= 0; i--)
            if (amounts[i] > 0)
                pieces.Add(new DropItemObjInfo(type, EDropItemSize.Small + i, amounts[i]));
        return new DropItemInfo(type, totalValue, pieces);
    }
}
