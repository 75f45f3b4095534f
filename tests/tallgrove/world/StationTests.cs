/*
 * Tests the generator's chain: bring what each quest asks for, claim its reward, start the
 * refining, wait or pay to skip, and claim the result, which opens the next building. Build loads
 * the tables and the save document, and its argument sets how many seconds one unit of the skip
 * price covers. BringAll completes the quests of building 100 for tests that start at the
 * refining. First asks the manager anew at each use, so after Again and Build it gives the
 * reloaded building.
 */
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.World;

public sealed class StationTests : PlayerFixture
{
    private const ECurrencyType Juice = ECurrencyType.Dragonfly_Liquid_01;

    public StationTests() => Build("300");

    private void Build(string skipTime)
    {
        Parse(
            "StaticDefine",
            """
            [{"key":"string"},{"key":"GENERATOR_QUEST_ID","value":"100"},{"key":"GENERATOR_QUEST_CHAPTER","value":"1"},
            {"key":"GENERATOR_QUEST_BUILDING_GROUP","value":"1"}]
            """
        );
        // With two dollar signs the single braces remain plain JSON and the doubled ones insert
        // skipTime.
        Parse(
            "RemoteConfig",
            $$"""
            [{"key":"string"},{"key":"GENERATOR_REFINE_TIMESKIP_COST_TYPE","value":"3"},{"key":"GENERATOR_REFINE_TIMESKIP_TIME","value":"{{skipTime}}"},
            {"key":"GENERATOR_REFINE_TIMESKIP_TIMEPERCOST","value":"1"}]
            """
        );
        // Building 100 refines for 1800 seconds at a cost of 100 Amber. Building 110 is second in
        // order and stays closed until the first one's result has been claimed.
        Parse(
            "GeneratorBuildingData",
            """
            [{"id":"int"},
            {"id":100,"group_id":1,"order":1,"quest_group_id":1,"refine_secs":1800,"refine_cost_type_1":2,"refine_cost_amount_1":100,"reward_ability_type":103,"reward_ability_value":10,"value_unit_type":20,"view_type":10},
            {"id":110,"group_id":1,"order":2,"quest_group_id":2,"refine_secs":60,"reward_ability_type":102,"reward_ability_value":5,"value_unit_type":20,"view_type":10}]
            """
        );
        Parse(
            "GeneratorCollectionQuestData",
            """
            [{"id":"int"},
            {"id":1,"group_id":1,"order":1,"target_enemy_id":1,"condition_collect_amount":10,"reward_type":1,"reward_param":1,"reward_amount":5},
            {"id":2,"group_id":1,"order":2,"target_enemy_id":1,"condition_collect_amount":3,"reward_type":1,"reward_param":1,"reward_amount":5}]
            """
        );
        Parse(
            "GeneratorQuestEnemyStatData",
            """[{"id":"int"},{"id":1,"enemy_type":10,"drop_resource_type":2000,"drop_resource_amount":10}]"""
        );
        var document = new GeneratorQuestSaveData();
        SaveDataManager.TryRegistData(document);
        document.Load();
        // Tuple elements are evaluated from left to right, so all three tables are initialised
        // before any of them is post-processed.
        _ = (StaticsGeneratorBuilding.TryInit(), StaticsGeneratorCollectionQuest.TryInit(), StaticsGeneratorQuestEnemyStat.TryInit());
        _ = (
            StaticsGeneratorBuilding.TryPostProcessing(),
            StaticsGeneratorCollectionQuest.TryPostProcessing(),
            StaticsGeneratorQuestEnemyStat.TryPostProcessing()
        );
    }

    private static GeneratorBuildingInfo First => GeneratorQuestManager.GetBuildingInfo(100)!;

    private static void BringAll()
    {
        // The quests have to be done in order, because a later one takes nothing before its turn.
        // Each is therefore filled and claimed before the next.
        foreach (var quest in First.CollectionInfos)
        {
            UserManager.AddCargoAmount(Juice, quest.ConditionCollectionAmount, useLimit: false);
            Assert.True(GeneratorQuestManager.TryCollect(quest));
            Assert.True(GeneratorQuestManager.TryClaimCollectionReward(quest));
        }
    }

    [Fact]
    public void ItTakesWhatItNeedsAndLeavesTheRest()
    {
        var quest = First.CollectionInfos[0];
        Assert.False(GeneratorQuestManager.TryCollect(quest));
        UserManager.AddCargoAmount(Juice, 4, useLimit: false);
        Assert.True(GeneratorQuestManager.TryCollect(quest));
        // Four of ten are in, so there is no reward yet.
        Assert.False(GeneratorQuestManager.TryClaimCollectionReward(quest));
        UserManager.AddCargoAmount(Juice, 9, useLimit: false);
        Assert.False(GeneratorQuestManager.TryCollect(First.CollectionInfos[1])); // its turn comes later
        Assert.True(GeneratorQuestManager.TryCollect(quest));
        // The quest had 4 and needs 6 more, so of the 9 carried 3 remain. A full quest then
        // refuses them.
        Assert.Equal((10, 3), (quest.CollectedAmount, UserManager.GetCargoAmount(Juice)));
        Assert.False(GeneratorQuestManager.TryCollect(quest));
        Assert.True(GeneratorQuestManager.TryClaimCollectionReward(quest));
        Assert.False(GeneratorQuestManager.TryClaimCollectionReward(quest));
        Assert.Equal(5, ECurrencyType.Meat.GetCurrency());
    }

    [Fact]
    public void ItBrewsOnlyWhenItHasEverythingAndPaysOnce()
    {
        CurrencyManager.GetSilently(ECurrencyType.Amber, 150);
        // The Amber is there, but the quests are not done. The balance of 50 further down shows
        // that this refusal cost nothing.
        Assert.False(GeneratorQuestManager.TryRefine(First));
        BringAll();
        Assert.True(GeneratorQuestManager.TryRefine(First));
        // While it brews it can neither be started again nor claimed, so the 100 Amber are taken
        // once.
        Assert.False(GeneratorQuestManager.TryRefine(First) || GeneratorQuestManager.TryClaimRefineReward(First));
        Assert.Equal(50, ECurrencyType.Amber.GetCurrency());
        Assert.True(GeneratorQuestManager.TryGetSkipRefineCost(First, out var cost));
        // The whole 1800 seconds are still to come, and at 300 seconds for each Gem that makes 6.
        Assert.Equal(new CostInfo(ECurrencyType.Gem, 6), cost);
        Assert.False(GeneratorQuestManager.TrySkipRefine(First));
        CurrencyManager.GetSilently(ECurrencyType.Gem, 6);
        AnalyticsConfig.AddDefaultEnabledKey(EAnalyticsType.meaningful, "resource");
        // Listening starts after the refining was paid for, so the one line expected is that of
        // the skip.
        var told = Analytics.Recorder.Hear();
        Assert.True(GeneratorQuestManager.TrySkipRefine(First));
        Assert.Equal(["resource action=spend location=generator"], told.LinesOf("resource", "action", "location"));

        // Finishing the brew does not open the next building. That follows the claim, within the
        // two seconds played below.
        Assert.False(GeneratorQuestManager.GetBuildingInfo(110)!.IsActivated);
        Assert.True(GeneratorQuestManager.TryClaimRefineReward(First));
        Assert.False(GeneratorQuestManager.TryClaimRefineReward(First));
        Stage.Play(2);
        Assert.True(GeneratorQuestManager.GetBuildingInfo(110)!.IsActivated);
    }

    /// <summary>How long it still brews after the clock has jumped.</summary>
    [Theory]
    [InlineData(60, 1740)]
    [InlineData(-400000, 1800)]
    [InlineData(40000000, 0)]
    public void AClockThatJumpsNeverMakesTheWaitLonger(int seconds, int remaining)
    {
        CurrencyManager.GetSilently(ECurrencyType.Amber, 100);
        BringAll();
        GeneratorQuestManager.TryRefine(First);
        Stage.Play(0.5);
        Again(later: TimeSpan.FromSeconds(seconds));
        // A skip time of 0 gives no price to work out, so the question for the cost is answered
        // with false.
        Build("0");
        // The two seconds below the expected value allow for the half second played before the
        // restart and for the time the restart takes.
        Assert.InRange(First.RemainRefineTime.TotalSeconds, remaining - 2, remaining);
        Assert.False(GeneratorQuestManager.TryGetSkipRefineCost(First, out _)); // nobody has set a price
    }
}
