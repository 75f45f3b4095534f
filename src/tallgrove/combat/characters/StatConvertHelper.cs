/*
 * Translates between abilities, buffs and the stats they raise; the two ability tables are filled
 * once by the static constructor and only read afterwards.
 */
namespace Tallgrove.Combat;

/// <summary>Which ability or buff raises which stat. 0 stands for none.</summary>
public static class StatConvertHelper
{
    private static readonly Dictionary<EAbilityType, EStatType> s_stats = [];
    private static readonly Dictionary<EStatType, EAbilityType> s_abilities = [];

    /// <summary>Ancient abilities only raise what others stand for.</summary>
    static StatConvertHelper()
    {
        var figures = AbilityCategoryKind
            .All.Where(static row => row.Key != EAbilityCategory.Ancient)
            .SelectMany(static row => row.Value.Stats);
        foreach (var (stat, ability) in figures)
        {
            // The first pairing wins in both directions: if two abilities raise the same stat,
            // both lead to that stat, but the stat leads back only to the ability listed first.
            s_stats.TryAdd(ability, stat);
            s_abilities.TryAdd(stat, ability);
        }
    }

    public static EStatType ConvertToStatType(EAbilityType type) => s_stats.GetValueOrDefault(type);

    /// <summary>The first ability that raises it.</summary>
    public static EAbilityType ConvertToAbilityType(EStatType type) => s_abilities.GetValueOrDefault(type);

    /// <summary>
    /// A buff without a stat gives 0, which is not EStatType.Unknown (-1), so callers have to test
    /// for 0.
    /// </summary>
    public static EStatType ConvertBuffType(EBuffType type) =>
        type switch
        {
            EBuffType.Damage => EStatType.Damage,
            EBuffType.AttackSpeed => EStatType.Attack_Speed,
            EBuffType.HP => EStatType.MaxHP,
            EBuffType.MoveSpeed => EStatType.Move_Speed,
            EBuffType.Capacity => EStatType.Capacity,
            _ => 0,
        };
}
