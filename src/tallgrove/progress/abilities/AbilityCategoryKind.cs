/*
 * Holds a fixed table with one row for each upgrade tree, joining its currency, spending labels,
 * tab, building and the abilities behind its stats. All is filled once, when the type is
 * initialized, and is shared by everyone who reads it, including the Stats dictionaries, which
 * stay changeable. Enumerating All follows the order of the rows, so the place of a new row
 * matters. Stats lists only what a tree improves, so a stat may be absent and should be looked up
 * with TryGetValue. Building numbers differ from row to row, which lets a building lead to one
 * tree at most.
 */
namespace Tallgrove.Progress;

/// <summary>All that is true of one tree of upgrades stands in its row here.</summary>
/// <param name="Main">The currency that stands on its buttons.</param>
/// <param name="SpendType">As quests count it.</param>
/// <param name="StatLocale">What its part of a stat is called.</param>
/// <param name="Building">Opens its tab; -1 for the tree that the main screen opens.</param>
public sealed record AbilityCategoryKind(
    ECurrencyType Main,
    ECurrencySpendType SpendType,
    EShopPurchaseLocation PurchaseLocation,
    ESpendLocationType SpendLocation,
    string StatLocale,
    ETabContentType Tab,
    int Building,
    Dictionary<EStatType, EAbilityType> Stats
)
{
    /// <summary>What the adverts offer leaves its currency out until the player has begun with it.</summary>
    public bool IsOfferedOnlyInUse { get; init; }

    /// <summary>In the order in which they are asked.</summary>
    public static readonly OrderedDictionary<EAbilityCategory, AbilityCategoryKind> All = new()
    {
        [EAbilityCategory.Normal] = new(
            ECurrencyType.Meat,
            ECurrencySpendType.Upgrade,
            EShopPurchaseLocation.Upgrade,
            ESpendLocationType.common,
            LocaleKey.PLAYER_STAT_TYPE_NORMAL_UPG,
            ETabContentType.Ability_Normal,
            -1,
            new()
            {
                [EStatType.MaxHP] = EAbilityType.HP,
                [EStatType.Damage] = EAbilityType.Power,
                [EStatType.Move_Speed] = EAbilityType.Speed,
                [EStatType.HP_Regen] = EAbilityType.HP_Regen,
                [EStatType.Critical_Chance] = EAbilityType.Critical_Chance,
                [EStatType.Critical_Damage] = EAbilityType.Critical_Damage,
                [EStatType.Attack_Speed] = EAbilityType.Attack_Speed,
                [EStatType.Capacity] = EAbilityType.Capacity,
                [EStatType.Attack_Count] = EAbilityType.Attack_Count,
            }
        ),
        [EAbilityCategory.Special] = new(
            ECurrencyType.Amber,
            ECurrencySpendType.SpecialAbilityUpgrade,
            EShopPurchaseLocation.Chamber,
            ESpendLocationType.amber,
            LocaleKey.PLAYER_STAT_TYPE_SPECIAL_UPG,
            ETabContentType.Ability_Special,
            41,
            new()
            {
                [EStatType.MaxHP] = EAbilityType.Strong_Body,
                [EStatType.Damage] = EAbilityType.Sharp_Teeth,
                [EStatType.Move_Speed] = EAbilityType.Nimble_Step,
                [EStatType.HP_Regen] = EAbilityType.HP_Regen,
                [EStatType.Critical_Chance] = EAbilityType.Critical_Chance,
                [EStatType.Critical_Damage] = EAbilityType.Critical_Damage,
                [EStatType.Capacity] = EAbilityType.Extra_Capacity,
                [EStatType.Damage_Reduction] = EAbilityType.Heavy_Leather,
                [EStatType.Meat_Acquisition_Up] = EAbilityType.Deboning_Ability,
                [EStatType.Exp_Up] = EAbilityType.Exp_Bonus,
                [EStatType.Gun_Damage] = EAbilityType.Gun_Damage,
                [EStatType.Gun_Speed] = EAbilityType.Gun_Speed,
            }
        ),
        [EAbilityCategory.PurpleAmber] = new(
            ECurrencyType.PurpleAmber,
            ECurrencySpendType.PurpleAmberUpgrade,
            EShopPurchaseLocation.PurpleAmber,
            ESpendLocationType.purple_amber,
            LocaleKey.PLAYER_STAT_TYPE_PURPLE_UPG,
            ETabContentType.Ability_PurpleAmber,
            14,
            new()
            {
                [EStatType.Damage] = EAbilityType.Purple_Intelligence_Enhancement,
                [EStatType.HP_Regen] = EAbilityType.Purple_Fast_Digestion,
                [EStatType.Damage_Reduction] = EAbilityType.Purple_Steel_Skin,
                [EStatType.Purple_Lava_Resistance] = EAbilityType.Purple_Lava_Resistance,
                [EStatType.Purple_Instant_Consumption] = EAbilityType.Purple_Instant_Consumption,
                [EStatType.Purple_Red_Dragon_Damage] = EAbilityType.Purple_Red_Dragon_Damage,
                [EStatType.Purple_Red_Dragon_Health] = EAbilityType.Purple_Red_Dragon_Health,
            }
        )
        {
            // Set only for this tree and the mutant one; the other rows keep the default, false.
            // Being init-only, it cannot be changed once the row is built. One stat can be fed by
            // several trees, each through its own ability: Damage_Reduction is Heavy_Leather in
            // Special, Purple_Steel_Skin here and Mutant_Evolve_Skin in Mutant, so a full account
            // of a stat has to go through all rows. The ability does not always tell the tree,
            // though: HP_Regen, Critical_Chance and Critical_Damage map to the same abilities in
            // Normal and Special.
            IsOfferedOnlyInUse = true,
        },
        [EAbilityCategory.Mutant] = new(
            ECurrencyType.MutantMeat,
            ECurrencySpendType.MutantUpgrade,
            EShopPurchaseLocation.MutantMeat,
            ESpendLocationType.mutant_meat,
            LocaleKey.PLAYER_STAT_TYPE_MUTANT_UPG,
            ETabContentType.Ability_Mutant,
            15,
            new()
            {
                [EStatType.MaxHP] = EAbilityType.Mutant_Evolve_Health,
                [EStatType.Damage] = EAbilityType.Mutant_Evolve_Power,
                [EStatType.Capacity] = EAbilityType.Mutant_Evolve_Capacity,
                [EStatType.Damage_Reduction] = EAbilityType.Mutant_Evolve_Skin,
                [EStatType.Exp_Up] = EAbilityType.Mutant_Growth_Accelerator,
                [EStatType.Mutant_Radiation_Adaptation] = EAbilityType.Mutant_Radiation_Adaptation,
                [EStatType.Mutant_Radiation_Immunity] = EAbilityType.Mutant_Radiation_Immunity,
                [EStatType.Mutant_MutantMeat_Acquisition_Up] = EAbilityType.Mutant_Enhanced_Digestion,
            }
        )
        {
            // Takes effect after the constructor arguments above, which are matched by position,
            // so their order must stay that of the record's parameters. The Stats entries are
            // written through the indexer: naming a stat twice in one row raises no error, and the
            // later ability replaces the earlier one. The same holds for a category named twice in
            // All. Damage is the one stat that all five trees have; MaxHP, for example, is missing
            // from PurpleAmber, and Capacity from PurpleAmber and Ancient.
            IsOfferedOnlyInUse = true,
        },
        [EAbilityCategory.Ancient] = new(
            ECurrencyType.Lapis,
            ECurrencySpendType.AncientUpgrade,
            EShopPurchaseLocation.Ancient,
            ESpendLocationType.lapis,
            LocaleKey.PLAYER_STAT_TYPE_ANCIENT_UPG,
            ETabContentType.Ability_Ancient,
            16,
            new()
            {
                [EStatType.Damage] = EAbilityType.Ancient_Might_Legacy,
                [EStatType.MaxHP] = EAbilityType.Ancient_Vitality_Legacy,
                [EStatType.DefensePenetration] = EAbilityType.Ancient_Sharpness_Legacy,
                [EStatType.Ally_Damage] = EAbilityType.Ancient_Ancient_Unity,
                [EStatType.Ally_Attack_Speed] = EAbilityType.Ancient_Ancient_Instinct,
                [EStatType.Ancient_AreaDamage] = EAbilityType.Ancient_Ancient_Flame,
                [EStatType.Ancient_AreaRadius] = EAbilityType.Ancient_Spreading_Flames,
            }
        ),
    };
}
