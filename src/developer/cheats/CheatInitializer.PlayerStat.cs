/*
 * Shows the player's stats as labels in the debug menu, one for each entry of s_stats. Each label
 * is given a function instead of a finished value, so StatCalculator is asked whenever the menu
 * wants the text.
 */
using static Tallgrove.Combat.EStatType;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    /// <summary>
    /// The labels are registered in this order, and a stat left out of the list gets no label.
    /// </summary>
    private static readonly EStatType[] s_stats =
    [
        Damage,
        Capacity,
        Attack_Speed,
        MaxHP,
        HP_Regen,
        Critical_Chance,
        Critical_Damage,
        Attack_Count,
        Exp_Up,
        Meat_Acquisition_Up,
        Damage_Reduction,
        Move_Speed,
        Purple_Lava_Resistance,
        Purple_Instant_Consumption,
        Purple_Red_Dragon_Damage,
        Purple_Red_Dragon_Health,
        Mutant_Radiation_Adaptation,
        Mutant_Radiation_Immunity,
        Mutant_MutantMeat_Acquisition_Up,
    ];

    private void RegistCheat_PlayerStat(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.PlayerStat);
        foreach (var stat in s_stats)
            menu.Label(
                $"{stat}",
                $"현재 {stat} 스텟",
                () => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)stat)
            );
    }
}
