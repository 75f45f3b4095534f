/*
 * Folds the player's fighting, survival, movement, gain and resistance stats into one rounded
 * number. Inputs are read afresh through GetStatValue and nothing is stored, so the result follows
 * what the sources give at the moment of the call. The parts are weighted and added, but dps
 * counts twice: once in offence and once in survival, through the instant consumption stat.
 */
namespace Tallgrove.Combat;

public sealed partial class PlayerStatCalculateInst_Player
{
    private const float ATTACK_COEFFICIENT = 50;
    private const float GUN_COEFFICIENT = 50;
    private const float GUN_SPEED_COEFFICIENT = 1.5f;
    private const float CAPACITY_COEFFICIENT = 40;
    private const float TOTAL_HP_COEFFICIENT = 42.5f;
    private const float MOVE_SPEED_COEFFICIENT = 2.1f;
    private const float FULL_PENETRATION = 180;
    private const float WALKING_SPEED = 6;

    private const int COMBAT_POWER_COEFFICIENT = 4210;

    /// <summary>All that one is good at in a single number. It may be below 0 at the very start.</summary>
    public override float CalculateCombatPower()
    {
        // Average hit with criticals spread in: 100 damage, chance 0.15 and critical damage 1.5
        // give 100 * 1.225 = 122.5.
        var bite = GetStatValue(EStatType.Damage) * (GetStatValue(EStatType.Critical_Chance) * GetStatValue(EStatType.Critical_Damage) + 1);
        var penetration = GetStatValue(EStatType.DefensePenetration) / FULL_PENETRATION + 1;
        var dps = GetStatValue(EStatType.Attack_Speed) * (GetStatValue(EStatType.Attack_Count) * bite) * penetration;
        var guns = GetStatValue(EStatType.Gun_Damage) * GUN_COEFFICIENT * GetStatValue(EStatType.Gun_Speed) * GUN_SPEED_COEFFICIENT;
        var offence = (GetStatValue(EStatType.Ancient_AreaDamage) + guns + dps) * ATTACK_COEFFICIENT;
        var reduction = GetStatValue(EStatType.Damage_Reduction);
        // GetStatValue caps the reduction at 0.99, so the divisor stays above 0; at that cap each
        // hit point counts about 100 times.
        var health = (GetStatValue(EStatType.HP_Regen) + 1) * (GetStatValue(EStatType.MaxHP) * (1 / (1 - reduction)));
        var eaten = dps * GetStatValue(EStatType.Purple_Instant_Consumption);
        var survival = reduction * 10000 + (eaten + health) * TOTAL_HP_COEFFICIENT;
        // Max keeps the base from going below 0, where a fractional power gives NaN and would
        // spoil the whole sum.
        var mobility = 15 * MathF.Pow(MathF.Max(GetStatValue(EStatType.Move_Speed) - WALKING_SPEED, 0), MOVE_SPEED_COEFFICIENT) * 2;
        var gains =
            GetStatValue(EStatType.Exp_Up)
            + GetStatValue(EStatType.Meat_Acquisition_Up)
            + GetStatValue(EStatType.Mutant_MutantMeat_Acquisition_Up);
        // Without bonuses Exp_Up and Meat_Acquisition_Up are 1 each, so growth still gives 100 a
        // level; the mutant stat adds to that once it is available.
        var growth = (gains - 1) * 100 * UserManager.Level;
        var specialities =
            GetStatValue(EStatType.Purple_Red_Dragon_Damage)
            + GetStatValue(EStatType.Purple_Red_Dragon_Health)
            + GetStatValue(EStatType.Mutant_Radiation_Adaptation)
            + GetStatValue(EStatType.Mutant_Radiation_Immunity);
        var resist = GetStatValue(EStatType.Purple_Lava_Resistance) * 100 + specialities * 10000;
        var sum = GetStatValue(EStatType.Capacity) * CAPACITY_COEFFICIENT + offence + survival + mobility + growth + resist;
        return (float)(Math.Round((double)sum) - COMBAT_POWER_COEFFICIENT);
    }
}
