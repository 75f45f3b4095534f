/*
 * Checks that the tables agree with one another and with the enums that the game reads their
 * numbers by. Two lists of "column > goal" lines are cut up by Lines, joined to the columns that
 * exist, and followed cell by cell into the goal table. Where a number has meaning through an enum
 * or through a second column beside it, a test of its own does the looking up. The tests read the
 * shared Table.All, and most gather sentences about broken rows for Complaints.None, so that one
 * run can tell of many rows.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Tables;

public class ReferenceTests
{
    /// <summary>Columns that mean the same in every table, by the ends of their names. Nothing and numbers below 1 lead nowhere.</summary>
    private const string Everywhere = """
        ally_id > AllyData.id
        ally_trial_id > AllyTrialData.id
        building_id > BuildingData.id
        egg_id > GachaEggData.id
        farm_id > FarmData.id
        product_id > ShopProduct.id
        skill_id > SkillData.id
        status_effect_resist_id > StatusEffectResistData.id
        zone_id > ZoneData.id
        """;

    /// <summary>
    /// Columns whose meaning depends on their table, so both sides carry a table name:
    /// ShopProduct.cost_group_id 12 wants a row of ShopCostData with group_id 12. Several rows may
    /// share the group, since it is enough that one has it. A column whose name already ends as a
    /// line of the list above says needs no line here. Keep one reference a line with " &gt; "
    /// between its sides, and no blank line, because Lines takes both sides without asking.
    /// </summary>
    private const string Single = """
        ABTestData.ability_cost_group > AbilityCostData.ab_test_group
        ABTestData.ability_value_group > AbilityValueData.ab_test_group
        ABTestData.ally_atk_group > AllyAttackDamageData.ab_test_group
        ABTestData.ally_skill_group > AllySkillData.ab_test_group
        ABTestData.ally_tag_group > AllyTagData.ab_test_group
        ABTestData.ally_upgrade_group > AllyUpgradeData.ab_test_group
        ABTestData.enemy_unit_group > EnemyUnitData.ab_test_group
        ABTestData.gacha_reward_group > GachaRewardData.ab_test_group
        ABTestData.level_exp_group > LevelUpData_Exp.group
        ABTestData.skill_effect_group > SkillEffectInfo.ab_test_group
        AbilityData.ability_cost_group > AbilityCostData.group
        AbilityData.ability_value_group > AbilityValueData.group
        AdSupplyEtcData.condition_group_id > EventConditionData.group_id
        AdSupplyEtcData.param_group_id > AdSupplyEtcParamData.group_id
        AdSupplyEtcData.quest_id > RenewalQuestData.id
        AllyData.attack_damage_group > AllyAttackDamageData.group
        AllyData.skill_group > AllySkillData.group
        AllyData.upgrade_group > AllyUpgradeData.group
        AllyStatueGradeData.group > AllyStatueBuffData.group
        BotAbilityData.upgrade_group_id > BotAbilityUpgradeData.group
        BuffRVData.reward_value > RewardBuffData.id
        BuildingData.unlock_cond_group > BuildingUnlockData.group
        CouponData.reward_group_id > CouponRewardData.group_id
        DefeatGuideConditionData.item_group_id > DefeatGuideItemData.group_id
        EnemyUnitData.drop_item_key > EnemyDropItemData.group
        ExpeditionRegionData.reward_group_id > ExpeditionRewardData.group_id
        GachaEggData.gacha_info_group > GachaRewardData.group
        GachaEggData.pity_group_id > GachaPityData.group_id
        GachaEggData.prob_group_id > GachaProbData.group_id
        GachaPityData.pickup_group_id > GachaPickupRewardData.group_id
        GachaPityData.reward_group_id > GachaRewardData.group
        GachaProbData.reward_id > GachaRewardData.id
        GemRVData.shop_product_group > ShopProduct.id
        GeneratorBuildingData.quest_group_id > GeneratorCollectionQuestData.group_id
        GeneratorCollectionQuestData.target_enemy_id > GeneratorQuestEnemyStatData.id
        GeneratorQuestEnemyStatData.move_speed_group > GeneratorQuestEnemyMoveSpeedData.group_id
        GradeData.equipment_id > GradeResourceData.id
        GradeData.tier_cost_data_group > GradeCostData.group
        GradeData.tier_up_stat_id > GradeUpStatData.group_id
        HuntingEventData.enemy_stage_group_id > HuntingEnemyStageData.group_id
        HuntingEventData.enemy_stat_group_id > HuntingEnemyStatData.group_id
        HuntingEventData.gold_boss_stat_group_id > HuntingEnemyStatData.group_id
        HuntingEventData.gold_enemy_stat_group_id > HuntingEnemyStatData.group_id
        HuntingEventData.progress_group_id > HuntingProgressData.group_id
        HuntingEventData.ranking_group_id > HuntingRankingTierData.group_id
        HuntingEventData.resource_group_id > LiveOpsResourceData.group_id
        HuntingEventData.special_offer_group_id > HuntingSpecialOfferProduct.group_id
        HuntingSpecialOfferProduct.product_category > ShopProduct.category
        PassABGroupData.amber_pass_group > PassData.group_id
        PassABGroupData.battle_pass_group > PassData.group_id
        PassABGroupData.evolution_pass_group > PassData.group_id
        PiggyBankEvent.stage_group_id > PiggyBankStageData.group_id
        PiggyBankStageData.currency_group_id > PiggyBankCurrencyData.group_id
        PromotionalOfferData.condition_group_id > EventConditionData.group_id
        RVEggData.spawn_group_id > RVEggSpawnData.spawn_group
        RenewalQuestData.activation_cond_group > QuestConditionData.group
        SaleEventData.resource_group_id > LiveOpsResourceData.group_id
        SanctuaryBuffData.upgrade_group_id > SanctuaryBuffUpgradeData.group
        ShopProduct.cost_group_id > ShopCostData.group_id
        ShopProduct.item_group_id > ShopProductItem.group_id
        SkillData.skill_effect_info_group > SkillEffectInfo.group
        SuddenEnemyData.drop_item_group_id > SuddenEnemyDropItemData.group_id
        SuddenEnemyData.max_stage > ZoneData.id
        SuddenEnemyData.stat_id > SuddenEnemyStatData.id
        SuddenEnemyData.type > EnemyResourceData.type
        TalentData.talent_type > TalentTypeData.talent_type
        TreasureBoxData.base_reward_group > TreasureBoxRewardData.reward_group_id
        TreasureBoxData.ex_reward_group > TreasureBoxRewardData.reward_group_id
        ZoneData.chapter > ChapterData.order
        """;

    /// <summary>
    /// Timelines name their sounds in JSON that no table check reaches, so the files themselves are
    /// walked. The first sound without a row ends the test, with the file and the sound in the
    /// message.
    /// </summary>
    [Fact]
    public void EverySoundOfAFilmHasItsRow()
    {
        // Read once into a set, as it is asked again for each sound of each film.
        var known = Table.All["SoundData"].Cells("key").ToHashSet();
        foreach (var file in Directory.EnumerateFiles(Assets.Folder, "*.timeline.json", SearchOption.AllDirectories))
        {
            foreach (var sound in SoundsOf(JsonNode.Parse(File.ReadAllText(file))))
                Assert.True(known.Contains(sound), $"{Path.GetFileName(file)} plays {sound}, which SoundData does not have");
        }

        // Goes down through objects and arrays until it meets a member called "sounds", at
        // whatever depth. An entry there is a text in two parts, and the second is the key: "a: B"
        // gives "B". An entry without ": " has no second part and throws. Plain values and null
        // end the walk with nothing.
        static IEnumerable<string> SoundsOf(JsonNode? node) =>
            node switch
            {
                JsonObject part => part.SelectMany(static member =>
                    member.Key == "sounds"
                        ? member.Value!.AsArray().Select(static sound => sound!.ToString().Split(": ")[1])
                        : SoundsOf(member.Value)
                ),
                JsonArray parts => parts.SelectMany(SoundsOf),
                _ => [],
            };
    }

    /// <summary>
    /// Follows both lists at once. A reference is passed over if its own table or its goal table is
    /// not among the loaded ones, so the lists may name tables that are not there.
    /// </summary>
    [Fact]
    public void WhatATableRefersToIsThere()
    {
        // One line can find many columns. "ally_id" takes a column of that name and one such as
        // "first_ally_id", but the underscore put before it keeps out "rally_id". "ally_trial_id"
        // does not end in "_ally_id", so it is caught by its own line and not by both.
        var common =
            from line in Lines(Everywhere)
            from place in Table.ColumnsWhere(column => column == line.From || column.EndsWith("_" + line.From, StringComparison.Ordinal))
            select (place.Table, place.Column, line.To);
        // Here the left side is split into table and column. The column is not looked up among the
        // declared ones: rows without it give no cells, and so nothing to complain of.
        var single =
            from line in Lines(Single)
            let place = line.From.Split('.')
            where Table.All.ContainsKey(place[0])
            select (Table: Table.All[place[0]], Column: place[1], line.To);

        // The set of goal cells is built once for a reference, before its cells are gone through.
        // Cells are compared as text, so the number 7 and the text "7" are the same, while "07"
        // would not find 7. Empty cells are dropped by Cells, and what is no int, or is 0 or less,
        // is taken to refer to nothing.
        Complaints.None(
            from reference in common.Concat(single)
            let goal = reference.To.Split('.')
            where Table.All.ContainsKey(goal[0])
            let known = Table.All[goal[0]].Cells(goal[1]).ToHashSet()
            from cell in reference.Table.Cells(reference.Column)
            where int.TryParse(cell, out var number) && number > 0 && !known.Contains(cell)
            select $"{reference.Table.Name}.{reference.Column}: {cell} is not in {reference.To}"
        );
    }

    /// <summary>Else who pays for one may be given another.</summary>
    [Fact]
    public void WhatTheStoreSellsIsOneProduct() =>
        Complaints.None(
            from cost in Table.All[nameof(ShopCostData)].Rows
            where (int?)cost["cost_type"] == (int)ECurrencyType.USD
            group (int)cost["group_id"]! by (int)cost["cost_value"]! into sold
            where sold.Distinct().Count() > 1
            select $"ShopCostData: {string.Join(" and ", sold)} are sold as IAPProduct {sold.Key}. Each needs one of its own."
        );

    /// <summary>An unknown number would silently pay nothing.</summary>
    [Fact]
    public void CurrenciesAndRewardsAreKnown()
    {
        // The three lists are poured into one, so a bad currency does not hide a bad reward.
        // "currency_type" and "resource_type" are both read as ECurrencyType.
        Complaints.None([
            .. Unknown<ECurrencyType>("currency_type"),
            .. Unknown<ECurrencyType>("resource_type"),
            .. Unknown<ERewardType>("reward_type"),
        ]);

        // Finds the columns by name or by ending, as the references above do, and lets 0 and -1
        // through whether or not the enum has them. A cell that is no whole number throws in
        // int.Parse instead of being listed. The cast by way of object unboxes an int as T, which
        // works for enums that rest on int and throws for one that rests on another type, such as
        // byte.
        static IEnumerable<string> Unknown<T>(string name)
            where T : struct, Enum =>
            from place in Table.ColumnsWhere(column => column == name || column.EndsWith("_" + name, StringComparison.Ordinal))
            where place.Table.Name != nameof(LevelUpRewardData) // numbers its rewards in its own way
            from cell in place.Table.Cells(place.Column)
            where cell is not ("0" or "-1") && !Enum.IsDefined((T)(object)int.Parse(cell))
            select $"{place.Table.Name}.{place.Column}: {cell}";
    }

    /// <summary>Whatever nobody knows would silently be meat.</summary>
    [Fact]
    public void DropsAreKnown() =>
        Complaints.None(
            from place in new (string Table, string Column)[] { ("EnemyDropItemData", "item_type"), ("SuddenEnemyDropItemData", "type") }
            from row in Table.All[place.Table].Rows
            let drop = (int?)row[place.Column] ?? -1
            where !IsDrop(drop)
            select $"{place.Table}.{place.Column}: {row["id"]} drops {drop}, which is no EDropItemType"
        );

    /// <summary>
    /// Zero is refused even if the enum defines it, so an empty drop cannot pass as a known one.
    /// DropsAreKnown turns a missing cell into -1, which fails here too.
    /// </summary>
    private static bool IsDrop(int number) => number > 0 && Enum.IsDefined((EDropItemType)number);

    /// <summary>A reward is a kind with a param, and only both together lead somewhere.</summary>
    [Fact]
    public void RewardsLeadToWhatTheyGive()
    {
        // Kinds whose param is the id or group of a row in another table. A kind that is neither
        // here nor treated by itself in the switch below passes unchecked, so a new kind that
        // points to a table needs a line here.
        var goals = new Dictionary<ERewardType, string>
        {
            [ERewardType.Ally] = "AllyData.id",
            [ERewardType.Building] = "BuildingData.id",
            [ERewardType.Currency_Dynamic] = "CurrencyDynamicAmountData.group",
            [ERewardType.Egg] = "GachaEggData.id",
        };
        // Tables differ in what they call the param, so the first of the four names that a table
        // declares is taken, and the order decides if it has two. A table with reward_type but
        // none of the four makes First throw, so it has to be added to the names or to the
        // exceptions. A missing type counts as 0 and a missing param as "0": an Ally without param
        // therefore looks for "0" in AllyData.id and is reported. Currency and DropItem are looked
        // up in enums, since their numbers are no rows.
        Complaints.None(
            from table in Table.All.Values
            where
                table.Columns.ContainsKey("reward_type")
                && table.Name
                    is not (
                        nameof(LevelUpRewardData)
                        or nameof(RewardInfoData)
                        or "SubscriptionRewardData"
                        or "GachaProbData"
                        or "GachaRewardData"
                    )
            let column = new[] { "reward_param", "reward_id", "item_id", "param" }.First(table.Columns.ContainsKey)
            from row in table.Rows
            let type = (ERewardType)(row["reward_type"]?.GetValue<int>() ?? 0)
            let param = row[column]?.ToString() ?? "0"
            let leads = type switch
            {
                ERewardType.Currency => Enum.IsDefined((ECurrencyType)int.Parse(param)),
                ERewardType.DropItem => IsDrop(int.Parse(param)),
                _ => !goals.TryGetValue(type, out var goal) || Leads(goal, param),
            }
            where !leads
            select $"{table.Name}.{column}: {row["id"]} gives {type} {param}, which is not there"
        );

        // "is var place" matches whatever comes and only gives the split goal a name within the
        // expression. A goal table that is not loaded counts as reached, the same leniency as in
        // WhatATableRefersToIsThere. The param is compared as text.
        static bool Leads(string goal, string param) =>
            goal.Split('.') is var place && (!Table.All.TryGetValue(place[0], out var table) || table.Cells(place[1]).Contains(param));
    }

    /// <summary>
    /// Turns "ally_id &gt; AllyData.id" into ("ally_id", "AllyData.id"). Trim also takes off the
    /// carriage return that stays behind when the source is saved with Windows line ends; without
    /// it the goal column would be "id\r" and match nothing.
    /// </summary>
    private static IEnumerable<(string From, string To)> Lines(string text) =>
        from line in text.Split('\n')
        let sides = line.Trim().Split(" > ")
        select (sides[0], sides[1]);
}
