using System.Globalization;

namespace Tallgrove.Combat;

/// <summary>One part of a stat as the player reads it: who gives it, and how much. The empty one stands for nothing.</summary>
/// <param name="StatName">Of the source, already in the player's language.</param>
public readonly record struct PlayerStatDetailInfo(EPlayerStatCalculateCategory Category, int StatParam, string StatName, EValueUnit ValueUnit, float Value)
{
    public bool IsValid => Category != EPlayerStatCalculateCategory.Unknown && ValueUnit != EValueUnit.Unknown && Value != 0;

    /// <summary>Armour grows by points on a curve, 100 for each whole: they are no percent of a blow.</summary>
    public static string ShareUnitOf(EStatType type) => type == EStatType.Damage_Reduction ? "" : "%";

    /// <param name="isShare">All that is said of this stat are shares.</param>
    public string ToText(bool isShare) => !isShare ? PlayerStatDetailInfoSet.ToAmount(Value)
        : PlayerStatDetailInfoSet.ToShare(Value, Category == EPlayerStatCalculateCategory.Player ? ShareUnitOf((EStatType)StatParam) : "%");

    public string ValueUnitLocale => ValueUnit switch
    {
        EValueUnit.Value => LocaleKey.VALUE_UNIT_ADDITIVE.Locale(),
        EValueUnit.Percent when Category == EPlayerStatCalculateCategory.Player && ShareUnitOf((EStatType)StatParam) == "" => LocaleKey.VALUE_UNIT_ADDITIVE.Locale(),
        EValueUnit.Percent => LocaleKey.VALUE_UNIT_MULTIPLICATIVE.Locale(),
        EValueUnit.Buff => LocaleKey.VALUE_UNIT_BUFF.Locale(),
        _ => "",
    };
}

/// <summary>How a stat is read. Extra: what there is beyond the usual whole.</summary>
public enum EFigure { Amount, Share, Extra }

/// <summary>One stat with all its parts.</summary>
public sealed record PlayerStatDetailInfoSet(int StatParam, float FinalStat, IReadOnlyList<PlayerStatDetailInfo> StatInfos, string LocaleName, EFigure Figure, bool IsCombatPowerStat)
{
    /// <summary>22.47k, 11.3, 18% or +61%.</summary>
    public string FinalText => Figure switch
    {
        EFigure.Amount => ToAmount(FinalStat),
        EFigure.Share => ToShare(FinalStat),
        _ => "+" + ToShare(FinalStat - 1),
    };

    /// <summary>Parts of one count only where there is little.</summary>
    internal static string ToAmount(float value) => MathF.Round(value, MathF.Abs(value) switch { < 10 => 2, < 100 => 1, _ => 0 }).ToStringWithUnit();

    internal static string ToShare(float value, string unit = "%") => string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(value * 100, MathF.Abs(value) < 1 ? 1 : 0):0.#}{unit}");
}

/// <summary>All stats of one kind of thing, in the order in which they are listed.</summary>
public sealed record PlayerStatDetailGroup(EPlayerStatCalculateCategory Category, IReadOnlyDictionary<int, PlayerStatDetailInfoSet> StatDetails)
{
    public string LocaleName => Category switch
    {
        EPlayerStatCalculateCategory.Player => LocaleKey.PLAYER_STAT_CATEGORY_PLAYER.Locale(),
        EPlayerStatCalculateCategory.Bot => LocaleKey.PLAYER_STAT_CATEGORY_BOT.Locale(),
        EPlayerStatCalculateCategory.Farm_Meat => LocaleKey.PLAYER_STAT_CATEGORY_FARM_MEAT.Locale(),
        EPlayerStatCalculateCategory.Farm_Amber => LocaleKey.PLAYER_STAT_CATEGORY_FARM_AMBER.Locale(),
        EPlayerStatCalculateCategory.Farm_Evo => LocaleKey.PLAYER_STAT_CATEGORY_FARM_EVO.Locale(),
        EPlayerStatCalculateCategory.Ally => LocaleKey.PLAYER_STAT_CATEGORY_ALLY.Locale(),
        _ => "",
    };
}
