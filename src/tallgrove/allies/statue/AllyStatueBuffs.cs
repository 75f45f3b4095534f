/*
 * Translates the statue's buffs into stats and units through one table, and turns a pair of buff
 * rows into numbers and texts for its page. A new kind of buff needs a row in s_stats, or it has
 * no stat and counts as a plain value.
 */
using System.Globalization;

namespace Tallgrove.Allies;

/// <summary>What the statue gives, as stats.</summary>
internal static class AllyStatueBuffs
{
    private static readonly (EStatueBuffType Buff, EStatType Stat, EValueUnit Unit)[] s_stats =
    [
        (EStatueBuffType.Damage, EStatType.Damage, EValueUnit.Value),
        (EStatueBuffType.Hp, EStatType.MaxHP, EValueUnit.Value),
        (EStatueBuffType.Meat, EStatType.Meat_Acquisition_Up, EValueUnit.Percent),
    ];

    /// <summary>
    /// Array.Find gives an all-zero row when nothing matches, so a Buff of 0 means not found.
    /// </summary>
    public static EStatType StatOf(EStatueBuffType buff) =>
        Array.Find(s_stats, row => row.Buff == buff) is { Buff: not 0 } row ? row.Stat : EStatType.Unknown;

    public static EValueUnit UnitOf(EStatType stat) =>
        Array.Find(s_stats, row => row.Stat == stat) is { Buff: not 0 } row ? row.Unit : EValueUnit.Value;

    /// <summary>Asked in every frame: no closure.</summary>
    public static EStatueBuffType BuffOf(EStatType stat)
    {
        foreach (var row in s_stats)
            if (row.Stat == stat)
                return row.Buff;
        return EStatueBuffType.None;
    }
}

/// <summary>One line of the statue's page: what it gives now, and what next.</summary>
public readonly record struct AllyStatueBuffPair(EStatueBuffType BuffType, EValueUnit Unit, int CurrBuffValue, int NextBuffValue)
{
    public static AllyStatueBuffPair Of(AllyStatueBuffDef current, AllyStatueBuffDef next)
    {
        var unit = AllyStatueBuffs.UnitOf(AllyStatueBuffs.StatOf(current.BuffType));
        // Percent buffs are kept as fractions. The cast then drops the rest, so 0.125 becomes 12.5
        // and is shown as 12.
        var factor = unit == EValueUnit.Percent ? 100 : 1;
        return new AllyStatueBuffPair(current.BuffType, unit, (int)(current.Value * factor), (int)(next.Value * factor));
    }

    /// <summary>
    /// With no row for this buff the text is the bare number.
    /// </summary>
    public string DescText =>
        (StaticsAllyStatueView.Get((int)BuffType)?.DescLocale ?? "{0}").Replace(
            "{0}",
            CurrBuffValue.ToString(CultureInfo.InvariantCulture),
            StringComparison.Ordinal
        );
    public string NextText => string.Create(CultureInfo.InvariantCulture, $"+{NextBuffValue}{(Unit == EValueUnit.Percent ? "%" : "")}");
}
