namespace Tallgrove.Combat;

/// <summary>Which ability or buff raises which stat. 0 stands for none.</summary>
public static class StatConvertHelper
{
    public static EStatType ConvertToStatType(EAbilityType type) => type switch
    {
        EAbilityType.Power or EAbilityType.Sharp_Teeth or EAbilityType.Purple_Intelligence_Enhancement or EAbilityType.Mutant_Evolve_Power => EStatType.Damage,
        EAbilityType.Capacity or EAbilityType.Extra_Capacity or EAbilityType.Mutant_Evolve_Capacity => EStatType.Capacity,
        EAbilityType.Speed or EAbilityType.Nimble_Step => EStatType.Move_Speed,
        EAbilityType.HP or EAbilityType.Strong_Body or EAbilityType.Mutant_Evolve_Health => EStatType.MaxHP,
        EAbilityType.Critical_Chance => EStatType.Critical_Chance,
        EAbilityType.Attack_Speed => EStatType.Attack_Speed,
        EAbilityType.Attack_Count => EStatType.Attack_Count,
        EAbilityType.Deboning_Ability => EStatType.Meat_Acquisition_Up,
        EAbilityType.Critical_Damage => EStatType.Critical_Damage,
        EAbilityType.Heavy_Leather or EAbilityType.Purple_Steel_Skin or EAbilityType.Mutant_Evolve_Skin => EStatType.Damage_Reduction,
        EAbilityType.Gun_Damage => EStatType.Gun_Damage,
        EAbilityType.Exp_Bonus or EAbilityType.Mutant_Growth_Accelerator => EStatType.Exp_Up,
        EAbilityType.Gun_Speed => EStatType.Gun_Speed,
        EAbilityType.HP_Regen or EAbilityType.Purple_Fast_Digestion => EStatType.HP_Regen,
        EAbilityType.Purple_Lava_Resistance => EStatType.Purple_Lava_Resistance,
        EAbilityType.Purple_Instant_Consumption => EStatType.Purple_Instant_Consumption,
        EAbilityType.Purple_Red_Dragon_Damage => EStatType.Purple_Red_Dragon_Damage,
        EAbilityType.Purple_Red_Dragon_Health => EStatType.Purple_Red_Dragon_Health,
        EAbilityType.Mutant_Radiation_Adaptation => EStatType.Mutant_Radiation_Adaptation,
        EAbilityType.Mutant_Radiation_Immunity => EStatType.Mutant_Radiation_Immunity,
        EAbilityType.Mutant_Enhanced_Digestion => EStatType.Mutant_MutantMeat_Acquisition_Up,
        _ => 0,
    };

    /// <summary>The first ability that raises it.</summary>
    public static EAbilityType ConvertToAbilityType(EStatType type) => type switch
    {
        EStatType.MaxHP => EAbilityType.HP,
        EStatType.Damage => EAbilityType.Power,
        EStatType.Move_Speed => EAbilityType.Speed,
        EStatType.HP_Regen => EAbilityType.HP_Regen,
        EStatType.Critical_Chance => EAbilityType.Critical_Chance,
        EStatType.Critical_Damage => EAbilityType.Critical_Damage,
        EStatType.Attack_Speed => EAbilityType.Attack_Speed,
        EStatType.Capacity => EAbilityType.Capacity,
        EStatType.Attack_Count => EAbilityType.Attack_Count,
        EStatType.Damage_Reduction => EAbilityType.Heavy_Leather,
        EStatType.Meat_Acquisition_Up => EAbilityType.Deboning_Ability,
        EStatType.Exp_Up => EAbilityType.Exp_Bonus,
        EStatType.Gun_Damage => EAbilityType.Gun_Damage,
        EStatType.Gun_Speed => EAbilityType.Gun_Speed,
        EStatType.Purple_Lava_Resistance => EAbilityType.Purple_Lava_Resistance,
        EStatType.Purple_Instant_Consumption => EAbilityType.Purple_Instant_Consumption,
        EStatType.Purple_Red_Dragon_Damage => EAbilityType.Purple_Red_Dragon_Damage,
        EStatType.Purple_Red_Dragon_Health => EAbilityType.Purple_Red_Dragon_Health,
        EStatType.Mutant_Radiation_Adaptation => EAbilityType.Mutant_Radiation_Adaptation,
        EStatType.Mutant_Radiation_Immunity => EAbilityType.Mutant_Radiation_Immunity,
        EStatType.Mutant_MutantMeat_Acquisition_Up => EAbilityType.Mutant_Enhanced_Digestion,
        _ => 0,
    };

    public static EStatType ConvertBuffType(EBuffType type) => type switch
    {
        EBuffType.Damage => EStatType.Damage,
        EBuffType.AttackSpeed => EStatType.Attack_Speed,
        EBuffType.HP => EStatType.MaxHP,
        EBuffType.MoveSpeed => EStatType.Move_Speed,
        EBuffType.Capacity => EStatType.Capacity,
        _ => 0,
    };
}
