using System.Globalization;

namespace Tallgrove.Combat;

/// <summary>One part of a stat as the player reads it: who gives it, and how much. The empty one stands for nothing.</summary>
/// <param name="StatName">Of the source, already in the player's language.</param>
public readonly record struct PlayerStatDetailInfo(
    EPlayerStatCalculateCategory Category,
    int StatParam,
    string StatName,
    EValueUnit ValueUnit,
    float Value
)
{
    /// <summary>Something that the player himself has.</summary>
    public PlayerStatDetailInfo(EStatType type, string nameKey, EValueUnit unit, float value)
        : this(EPlayerStatCalculateCategory.Player, (int)type, nameKey.Locale(), unit, value) { }

    public bool IsValid => Category != EPlayerStatCalculateCategory.Unknown && ValueUnit != EValueUnit.Unknown && Value != 0;

    /// <summary>12.3% or 0.05.</summary>
    public string ValueText =>
        ValueUnit == EValueUnit.Value
            ? PlayerStatDetailInfoSet.ToText(Value)
            : string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(Value * 1000) / 10:0.#}%");

    public string ValueUnitLocale =>
        ValueUnit switch
        {
            EValueUnit.Value => LocaleKey.VALUE_UNIT_ADDITIVE.Locale(),
            EValueUnit.Percent => LocaleKey.VALUE_UNIT_MULTIPLICATIVE.Locale(),
            EValueUnit.Buff => LocaleKey.VALUE_UNIT_BUFF.Locale(),
            _ => "",
        };
}

/// <summary>One stat with all its parts.</summary>
public sealed record PlayerStatDetailInfoSet(
    int StatParam,
    float FinalStat,
    IReadOnlyList<PlayerStatDetailInfo> StatInfos,
    string LocaleName,
    bool IsCombatPowerStat
)
{
    /// <summary>22.47k, 11.325 or 0.18.</summary>
    public string FinalText => ToText(FinalStat);

    internal static string ToText(float value) => (MathF.Round(value * 1000) / 1000).ToStringWithUnit();
}

/// <summary>All stats of one kind of thing, in the order in which they are listed.</summary>
public sealed record PlayerStatDetailGroup(
    EPlayerStatCalculateCategory Category,
    IReadOnlyDictionary<int, PlayerStatDetailInfoSet> StatDetails
)
{
    public string LocaleName =>
        Category switch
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
