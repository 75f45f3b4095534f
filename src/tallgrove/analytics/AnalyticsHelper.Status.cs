/*
 * Gathers the player's progress into event values. Tables pair each key with a reader, an ability
 * or an id, and the Add methods walk them, asking the managers at that moment, so nothing is
 * cached here. AddStatus writes the general state and can rename, leave out or zero its values,
 * while AddHoldings chains the allies, amber abilities, farms and bots. They return the event they
 * were given, so calls can be chained up to Send. The remaining helpers turn counts, passes, cards
 * and rarities into plain values.
 */
namespace Tallgrove.Analytics;

/// <summary>What several events tell about the player's progress.</summary>
public static partial class AnalyticsHelper
{
    /// <summary>
    /// The talent grades by which CountTalents asks the event collector; they are matched as
    /// parameters and are not limits.
    /// </summary>
    private const int NORMAL_TALENT = 10;
    private const int SPECIAL_TALENT = 20;
    /// <summary>
    /// Told for a rarity that ToText does not know, so the ally keeps its place in the list.
    /// </summary>
    private const string UNKNOWN = "unknown";

    /// <summary>With the names that most events use.</summary>
    private static readonly (string Key, Func<long> Read)[] s_status =
    [
        ("powerLV", static () => AbilityManager.GetLevel(EAbilityType.Power)),
        ("capacityLV", static () => AbilityManager.GetLevel(EAbilityType.Capacity)),
        ("speedLV", static () => AbilityManager.GetLevel(EAbilityType.Speed)),
        ("hpLV", static () => AbilityManager.GetLevel(EAbilityType.HP)),
        ("criticalchanceLV", static () => AbilityManager.GetLevel(EAbilityType.Critical_Chance)),
        ("attackspeedLV", static () => AbilityManager.GetLevel(EAbilityType.Attack_Speed)),
        ("attackcountLV", static () => AbilityManager.GetLevel(EAbilityType.Attack_Count)),
        ("tier", static () => AbilityManager.GetGradeLevel(EAbilityCategory.Special)),
        ("statueLV", static () => AllyStatueGradeManager.StatueGrade),
        ("normal_talentLV", static () => CountTalents(NORMAL_TALENT)),
        ("special_talentLV", static () => CountTalents(SPECIAL_TALENT)),
        ("tag_count", static () => AllyTagManager.TagCount),
        ("revive_count", static () => EventCollector.GetEventCount(EGlobalEventType.Revive)),
        ("ally_slot", static () => CountSlots(isTaken: false)),
        ("ally_equipped_slot", static () => CountSlots(isTaken: true)),
        ("cargo_bot", static () => (long)BotManager.GetBotAbilityStat(EBotAbilityType.CargoBot_Count)),
        ("hunter_bot", static () => (long)BotManager.GetBotAbilityStat(EBotAbilityType.HunterBot_Count)),
        ("death_count", static () => UserManager.GetTotalFailCount()),
        ("player_attack_power", static () => (long)StatCalculator.CalculatePlayerCombatPower()),
        ("ally_attack_power", static () => (long)StatCalculator.CalculateAllyCombatPower()),
        ("purple_amber_upgrade_count", static () => AbilityManager.GetLevelByCategory(EAbilityCategory.PurpleAmber)),
        ("special_upgrade_count", static () => AbilityManager.GetLevelByCategory(EAbilityCategory.Special)),
    ];

    /// <summary>
    /// Holds amber and purple amber abilities alike, told apart only by the start of the key. An
    /// ability missing here is not told by AddAmberUpgradeParams.
    /// </summary>
    private static readonly (string Key, EAbilityType Type)[] s_amberAbilities =
    [
        ("amber_nimblestepsLV", EAbilityType.Nimble_Step),
        ("amber_sharpteethLV", EAbilityType.Sharp_Teeth),
        ("amber_strongbodyLV", EAbilityType.Strong_Body),
        ("amber_extracapactiyLV", EAbilityType.Extra_Capacity),
        ("amber_deboningabilityLV", EAbilityType.Deboning_Ability),
        ("amber_criticaldamageLV", EAbilityType.Critical_Damage),
        ("amber_heavyleatherLV", EAbilityType.Heavy_Leather),
        ("amber_gundamageLV", EAbilityType.Gun_Damage),
        ("amber_expbonusLV", EAbilityType.Exp_Bonus),
        ("amber_gunspeedLV", EAbilityType.Gun_Speed),
        ("amber_hpregenLV", EAbilityType.HP_Regen),
        ("purpleamber_intelligenceLV", EAbilityType.Purple_Intelligence_Enhancement),
        ("purpleamber_steelskinLV", EAbilityType.Purple_Steel_Skin),
        ("purpleamber_consumptionLV", EAbilityType.Purple_Instant_Consumption),
        ("purpleamber_digestionLV", EAbilityType.Purple_Fast_Digestion),
        ("purpleamber_resistanceLV", EAbilityType.Purple_Lava_Resistance),
        ("purpleamber_dragondamageLV", EAbilityType.Purple_Red_Dragon_Damage),
        ("purpleamber_dragonhealthLV", EAbilityType.Purple_Red_Dragon_Health),
    ];

    /// <summary>
    /// Each row gives three values for one farm: its own level and the levels of its two upgrades.
    /// The id is what FarmManager is asked for, so it must stay with its keys.
    /// </summary>
    private static readonly (int Id, string Level, string Income, string Capacity)[] s_farms =
    [
        (20, "meatfarmLV", "meat_income_upgrade_count", "meat_capacity_upgrade_count"),
        (21, "amberfarmLV", "amber_income_upgrade_count", "amber_capacity_upgrade_count"),
        (22, "evolutionfarmLV", "evolution_income_upgrade_count", "evolution_capacity_upgrade_count"),
        (23, "mutantfarmLV", "mutant_income_upgrade_count", "mutant_capacity_upgrade_count"),
    ];

    /// <summary>
    /// Levels only. How many bots there are is told by "hunter_bot" and "cargo_bot" in s_status.
    /// </summary>
    private static readonly (string Key, EBotAbilityType Type)[] s_botAbilities =
    [
        ("hunter_powerLV", EBotAbilityType.HunterBot_Power),
        ("hunter_capacityLV", EBotAbilityType.HunterBot_Capacity),
        ("hunter_speedLV", EBotAbilityType.HunterBot_Speed),
        ("cargo_capacityLV", EBotAbilityType.CargoBot_Capacity),
        ("cargo_speedLV", EBotAbilityType.CargoBot_Speed),
    ];

    /// <summary>Those that lie in the field come first.</summary>
    private static readonly (string Key, int Id)[] s_eggs =
    [
        ("field_bronze_egg", 1),
        ("field_silver_egg", 2),
        ("field_gold_egg", 3),
        ("field_sapphire_egg", 8),
        ("field_emerald_egg", 7),
        ("store_platinum_egg", 4),
        ("store_diamonds_egg", 5),
        ("store_rainbow_egg", 6),
        ("store_cosmic_egg", 9),
    ];

    /// <summary>
    /// Must equal the number of field eggs at the head of s_eggs, since AddEggParams sums that many
    /// rows. A new field egg has to go before the store eggs and raise this by one, or the total
    /// would miss an egg.
    /// </summary>
    private const int KINDS_OF_FIELD_EGGS = 5;

    /// <param name="spelling">What this event calls otherwise.</param>
    /// <param name="isNew">The player has only just come: all is zero, and nobody need be asked.</param>
    /// <param name="except">What this event does not tell.</param>
    private static Event AddStatus(
        this Event report,
        IReadOnlyDictionary<string, string>? spelling = null,
        bool isNew = false,
        ReadOnlySpan<string> except = default
    )
    {
        // Both except and spelling are matched against the key in the table, not the renamed one:
        // with "tier" spelled "grade", only "tier" in except leaves it out. For a new player the
        // readers are not called at all, yet each remaining key is told as 0.
        foreach (var (key, read) in s_status)
            if (!except.Contains(key))
                report.Add(spelling?.GetValueOrDefault(key) ?? key, isNew ? 0 : read());
        return report;
    }

    /// <summary>What the player has built up beside it.</summary>
    private static Event AddHoldings(this Event report) =>
        report.AddEquippedAllyParams().AddAmberUpgradeParams().AddFarmParams().AddBotParams();

    /// <summary>
    /// Tells the equipped allies as three texts divided by commas. All three walk the same list, so
    /// the second entry of each belongs to the same ally, such as "rare,epic" beside "3,12".
    /// </summary>
    private static Event AddEquippedAllyParams(this Event report)
    {
        var allies = new List<IAllyInst>();
        // The manager fills the list it is handed, so it must exist and be empty before the call.
        AllyManagementManager.GetEquippedAllies(allies);
        // With nobody equipped the three keys are missing from the event altogether.
        return allies.Count == 0
            ? report
            : report
                .Add("ally_id", string.Join(',', allies.Select(static ally => AllyHelper.GetAllyName(ally.ID))))
                .Add("ally_type", string.Join(',', allies.Select(static ally => ToText(ally.RarityType))))
                .Add("ally_level", string.Join(',', allies.Select(static ally => ally.Level)));
    }

    private static Event AddAmberUpgradeParams(this Event report)
    {
        // Abilities at level 0 are told as well, so the event has the same keys for each player.
        foreach (var (key, type) in s_amberAbilities)
            report.Add(key, AbilityManager.GetLevel(type));
        return report;
    }

    private static Event AddFarmParams(this Event report)
    {
        // The farm's own level and its upgrade levels come from different calls, and the latter
        // need both the farm's id and the kind of upgrade.
        foreach (var (id, level, income, capacity) in s_farms)
            report
                .Add(level, FarmManager.GetFarmLevel(id))
                .Add(income, FarmManager.GetFarmUpgradeLevel(id, EFarmUpgradeType.IncreaseValuePerSec))
                .Add(capacity, FarmManager.GetFarmUpgradeLevel(id, EFarmUpgradeType.MaxValue));
        return report;
    }

    private static Event AddBotParams(this Event report)
    {
        // Asks for the upgrade level, whereas the bot counts in s_status come from
        // GetBotAbilityStat, which gives the resulting value.
        foreach (var (key, type) in s_botAbilities)
            report.Add(key, BotManager.GetBotAbilityLevel(type));
        return report;
    }

    private static Event AddEggParams(this Event report)
    {
        // Only the first five rows are summed, that is ids 1, 2, 3, 8 and 7: with 2, 1, 0, 0 and 1
        // opened the total is 4, whatever was opened from the store. The sum runs in long so that
        // int counts cannot overflow it.
        report.Add("field_total_egg", s_eggs.Take(KINDS_OF_FIELD_EGGS).Sum(static egg => (long)CountOpened(egg.Id)));
        foreach (var (key, id) in s_eggs)
            report.Add(key, CountOpened(id));
        return report;
    }

    /// <summary>In the order of the table, such as "3,0,1".</summary>
    private static string BuildAbilityLevelParam(EAbilityCategory category) =>
        AbilityManager.TryGetLevels(category, out var levels, zeroIfLocked: true) && levels is not null
            ? string.Join(',', levels.Select(static level => Math.Max(level, 0)))
            : "";

    /// <summary>
    /// A pass that cannot be found counts as not bought. Callers that name no category ask for the
    /// permanent one.
    /// </summary>
    private static bool GetBattlePassStatus(EPassType type, int step, EPassCategory category = EPassCategory.Permanent) =>
        PassManager.GetPass(category, type)?.HasPurchased(step) ?? false;

    private static bool HasMonthlyCard(bool isSuper)
    {
        // Each kind of card is sold under two product names, and owning either is enough.
        ReadOnlySpan<EProductName> names = isSuper
            ? [EProductName.monthsuper, EProductName.fnamsuper]
            : [EProductName.monthnormal, EProductName.fnamnormal];
        // Stops at the first one found, so the second is asked for only when the first is not
        // owned.
        foreach (var name in names)
            if (PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Subscription, name))
                return true;
        return false;
    }

    /// <summary>
    /// Counts recorded openings of talents of exactly this grade; another grade needs a call of its
    /// own.
    /// </summary>
    private static int CountTalents(int grade) => EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificGradeTalent, grade);

    /// <summary>
    /// Counts recorded openings and not eggs in stock. The id is the one in s_eggs, which does not
    /// follow the order of the rows.
    /// </summary>
    private static int CountOpened(int eggId) => EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificEgg, eggId);

    /// <param name="isTaken">Only those in which somebody sleeps.</param>
    private static int CountSlots(bool isTaken)
    {
        var (slots, count) = (AllyManagementManager.GetSlotList(), 0);
        // Locked slots never count. With 5 slots, 2 of them locked and 1 of the open ones
        // equipped, the result is 3 for isTaken false and 1 for true, so "ally_slot" includes the
        // taken ones.
        for (var i = 0; i < slots.Count; i++)
            if (!slots[i].IsLocked && (!isTaken || slots[i].IsEquipped))
                count++;
        return count;
    }

    /// <summary>
    /// Spelled out so that the reported text does not depend on the names in the enum. A new rarity
    /// is told as "unknown" until it has a line here.
    /// </summary>
    private static string ToText(EAllyRarityType rarity) =>
        rarity switch
        {
            EAllyRarityType.Common => "common",
            EAllyRarityType.Uncommon => "uncommon",
            EAllyRarityType.Rare => "rare",
            EAllyRarityType.Epic => "epic",
            EAllyRarityType.Legendary => "legendary",
            EAllyRarityType.Mythic => "mythic",
            _ => UNKNOWN,
        };

    /// <summary>How old reports ask whether money was spent.</summary>
    private static string PaidText => ShopMeaningful.IsPaidUser ? "YES" : "NO";
}
