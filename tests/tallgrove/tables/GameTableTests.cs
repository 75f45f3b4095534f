/*
 * Checks tables by asking the loaded game itself, through its static tables, managers and
 * formulas, whether their rows lead anywhere: quests, store products, hunting offers, events,
 * upgrades, prey and the managers that make offers. Findings are gathered as sentences that name
 * the row or the code to look at and go to Complaints.None together. Events and managers are found
 * by reflection over the game's assembly, so a new class is checked without being listed here. The
 * test of upgrades also changes the player's level, stage, grades and abilities, because it
 * measures real figures.
 */
using System.Globalization;
using System.Reflection;
using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Tests.Tables;

/// <summary>What only the game itself can tell of its tables.</summary>
public sealed class GameTableTests() : GameFixture(Load)
{
    [Fact]
    public void QuestsWantWhatThereIs()
    {
        var quests = DataBase.GetValues<RenewalQuestData>();
        // The returned flags are ignored, as the faults in the two out lists say more. The
        // conditions are checked against the group made here, so this call comes first.
        QuestGroupData.TryCreate(quests, QuestConditionOverrideInitializer.DEFAULT_GROUP_ID, out var group, out var inQuests);
        group.TryValidateConditions(DataBase.GetValues<QuestConditionData>(), out var inConditions);
        Complaints.None([
            .. inQuests.Concat(inConditions).Select(static fault => $"{fault}"),
            .. from quest in quests
            let goal = (EGlobalEventType)quest.completion_cond_type
            where quest.completion_cond_count < 1 || QuestHelper.IsTargetGone(goal, quest.completion_cond_param)
            select $"quest {quest.id} wants {quest.completion_cond_count} x {goal} {quest.completion_cond_param}: that is nothing, or it "
                + "is not there",
        ]);
    }

    [Fact]
    public void TheStoreSellsEachProductOnce()
    {
        // A lookup gives an empty group for a name it does not hold, so a product that is missing
        // is reported with 0 instead of throwing.
        var sold = Catalogue.Items.ToLookup(static item => item.NameEnum);
        Complaints.None(
            from name in Enum.GetValues<EProductName>()
            where name != EProductName.Unknown && sold[name].Count() != 1
            select $"{name} stands {sold[name].Count()} times in StoreCatalogue.Rows.cs"
        );
        // Two products with different names could still share an id, which the count by name does
        // not show.
        Assert.Equal(Catalogue.Items.Count, Catalogue.Items.DistinctBy(static item => item.ProductId).Count());
    }

    /// <summary>
    /// A dollar buys no less of anything than in the shop's packs of the same goods that cost no more, and something on top.
    /// </summary>
    [Fact]
    public void AHuntsOffersBeatWhatAlwaysStandsInTheShop()
    {
        // Kept are products sold for real money that hold nothing but currencies, since other
        // goods have no amount to compare. Amounts are summed for each ItemId, so a currency
        // listed twice in a pack counts as one. ToList keeps the result, as it is gone through
        // again for each offer below.
        var packs = (
            from product in StaticsShopProduct.GetAll()
            where
                product.Costs?[0]?.IapProduct?.Item is not null
                && product.Items.All(static item => item.ItemType == EShopProductItemType.Currency)
            select (
                Product: product,
                Price: decimal.Parse(product.Costs![0]!.IapProduct!.Item!.Price, CultureInfo.InvariantCulture),
                Goods: product
                    .Items.GroupBy(static item => item.ItemId)
                    .ToDictionary(static items => items.Key, static items => items.Sum(static item => item.Amount))
            )
        ).ToList();
        // A pack belongs to a hunt if its category is named by one of the special offers.
        var onSale = StaticsHuntingSpecialOffer.GetAll().Select(static offer => offer.ProductCategoryEnum).ToHashSet();
        // These are the packs that the hunts' offers are measured against.
        var standing = packs.FindAll(static pack =>
            pack.Product
                is {
                    NumberOfPurchases: 0,
                    Category: EShopCategory.IAP_Gems or EShopCategory.HE_GOAT_GAME_CURRENCY or EShopCategory.HE_PTERO_GAME_CURRENCY
                }
        );
        // Multiplying crosswise compares amounts for the money without dividing. With 100 gems for
        // 5 as the usual pack, 300 for 10 give 300 * 5 - 100 * 10 = 500, which is better; 200 for
        // 10 give 0, which passes only if the offer holds another kind of goods besides. A
        // negative result for any one of the goods is a complaint. Dearer packs, and packs with
        // goods the offer lacks, are not compared.
        Complaints.None(
            from offer in packs
            where onSale.Contains(offer.Product.Category)
            from usual in standing
            where usual.Price <= offer.Price && usual.Goods.Keys.All(offer.Goods.ContainsKey)
            let more = usual.Goods.Select(good => offer.Goods[good.Key] * usual.Price - good.Value * offer.Price).ToList()
            where more.Min() < 0 || more.Max() == 0 && offer.Goods.Count == usual.Goods.Count
            select $"ShopProductItem: {offer.Product.Name} for {offer.Price} gives less for the money than {usual.Product.Name} for "
                + $"{usual.Price}"
        );
    }

    /// <summary>Without either it would never come, and nobody would say so.</summary>
    [Fact]
    public void EveryEventIsKnownAndHasItsDays()
    {
        var complaints = new List<string>();
        // Abstract classes are left out, since they serve as bases and no event can be made of
        // them.
        var types = typeof(LiveOpsEvent)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(LiveOpsEvent)) && !type.IsAbstract);
        // The type is known only at run time, so the generic GetEvent has to be built and called
        // by reflection; null means that the event was not registered. Otherwise its prefix gives
        // the keys of the first slot: a prefix XY needs AB_XY1_ID, AB_XY1_ON, AB_XY1_SD and
        // AB_XY1_ED.
        foreach (var type in types)
            if (
                typeof(LiveOpsEventManager).GetMethod(nameof(LiveOpsEventManager.GetEvent))!.MakeGenericMethod(type).Invoke(null, null)
                is not LiveOpsEvent known
            )
                complaints.Add($"{type.Name}: ProgramLoader.RegistLiveOpsEvents does not name it");
            else
                complaints.AddRange(
                    from suffix in (string[])["ID", "ON", "SD", "ED"]
                    let key = $"AB_{known.SlotPrefix}1_{suffix}"
                    where !DataBase.ContainsKey<RemoteConfig>(key)
                    select $"RemoteConfig: there is no {key} for {type.Name}"
                );
        Complaints.None(complaints);
    }

    /// <summary>Else the player pays for nothing, or waits for it for ever.</summary>
    [Fact]
    public void EveryUpgradeIsOpenedAndChangesAFigure()
    {
        // The player is taken to the highest level and into the last chapter, and then every
        // category is graded up. An upgrade that is still closed after that is closed by its data
        // and not by a lack of progress.
        UserManager.DEV_SetLevel(StaticsLevelUpStat.GetAll().Max(static def => def.Level));
        User.Stage = StageHelper.GetFirstZoneIdOfChapter(StageHelper.LAST_CHAPTER);
        foreach (var category in AbilityManager.ABILITY_CATEGORIES)
            AbilityManager.DEV_GradeUpForced(category, int.MaxValue);
        var complaints = new List<string>();
        foreach (var upgrade in StaticsAbility.GetAll())
        {
            // Categories without a grade system, or whose system has no model, skip this check and
            // are measured all the same.
            if (
                AbilityManager.Of(upgrade.Category) is IAbilityGradeSystem { GradeModel: { } grades }
                && grades.GetGradeLevelByAbilityType(upgrade.AbilityType) < 1
            )
                complaints.Add($"AbilityData {upgrade.ID}: no row of GradeData opens it by its use_ability_ids");
            // The table leads from stat to ability and is searched backwards here. If nothing
            // matches, the key is the default of the enum, which therefore stands for no stat.
            var stat = AbilityCategoryKind.All[upgrade.Category].Stats.FirstOrDefault(row => row.Value == upgrade.AbilityType).Key;
            if (stat == default)
                complaints.Add($"AbilityData {upgrade.ID}: AbilityCategoryKind does not say which stat {upgrade.AbilityType} raises");
            else if (FigureAt(0) == FigureAt(upgrade.MaxLevel))
                complaints.Add(
                    $"AbilityData {upgrade.ID}: {upgrade.AbilityType} does not change {stat}. Its formula is in "
                        + "PlayerStatCalculateInst_Player"
                );

            // Sets the level and calculates the stat anew. As level 0 is measured first and
            // MaxLevel second, each upgrade stays at its maximum while the next ones are measured.
            float FigureAt(int level)
            {
                AbilityManager.DEV_SetLevel(upgrade.Category, upgrade.AbilityType, level);
                // The two ally stats are calculated for the ally; asked of the player, they might
                // not show the change.
                var owner = stat is EStatType.Ally_Damage or EStatType.Ally_Attack_Speed
                    ? EPlayerStatCalculateCategory.Ally
                    : EPlayerStatCalculateCategory.Player;
                return StatCalculator.CalculatePlayerStat(owner, (int)stat);
            }
        }
        Complaints.None(complaints);
    }

    /// <summary>A helper eats what leaves only meat and fits his belly. Those on trial cannot buy a bigger one.</summary>
    [Fact]
    public void HuntersFindPreyInEveryLand()
    {
        // The value of the best row is taken as the whole capacity; the rows are not added up.
        var largest = DataBase
            .GetValues<BotAbilityUpgradeData>()
            .Where(static row => row.ability_type == (int)EBotAbilityType.HunterBot_Capacity)
            .Max(static row => row.increase_value);
        // For each land the poorest suitable animal counts. With snacks of 30 and 50 meat the
        // smallest is 30, which has to fit both the trial capacity at the land's unlock level and
        // the largest one. A land without a suitable animal gets int.MaxValue and is therefore
        // reported, and an animal without a drop group is no snack.
        Complaints.None(
            from land in DataBase.GetValues<ZoneData>()
            let snack = StaticsEnemyUnit
                .GetAll()
                .Where(animal =>
                    animal.ZoneID == land.id
                    && animal is { Rarity: EEnemyRarityType.Normal, IsOfflineRegen: false }
                    && animal.DropItemGroup?.Self.TrueForAll(static drop => drop.Type is EDropItemType.Meat or EDropItemType.MutantMeat)
                        == true
                )
                .Select(static animal => animal.DropItemGroup!.Self.Sum(static drop => drop.TotalValue))
                .DefaultIfEmpty(int.MaxValue)
                .Min()
            let onTrial = StaticsAdSupplyEtc
                .GetDef(ERewardType.BotTrial, land.unlock_level, 0)!
                .GetRewardParameterValue(EAdSupplyEtcParamType.HunterBotCapacity)
            where snack > largest || snack > onTrial
            select $"{land.name}: the smallest snack there has {snack} meat; hunters carry {onTrial} on trial, and {largest} with "
                + "all upgrades"
        );
    }

    /// <summary>Who is made with his first use is never made if nobody asks him.</summary>
    [Fact]
    public void WhoeverOffersSomethingIsThereFromTheStart() =>
        Complaints.None(
            from type in typeof(OfferViewController).Assembly.GetTypes()
            where
                type != typeof(BotManager) // the chapter makes him
                && type.BaseType is { IsGenericType: true } parent
                && parent.GetGenericTypeDefinition() == typeof(ManagerBase<>)
                && type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                    .Any(static field => field.FieldType == typeof(OfferViewController))
                && type.BaseType!.GetProperty("IsInited", BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!
                    .GetValue(null)
                    is false
            select $"{type.Name}: ProgramLoader.s_frames does not make it"
        );
}
