/*
 * Checks that EventCollector counts events by type and parameter, tells its listeners, and keeps
 * the counts over a restart. Start is run by the fixture for each new game: it registers the save
 * data, loads it and then lets the collector prepare itself. Tests of older or foreign data
 * therefore write their files or cloud values first and call Again, so that the loading finds
 * them.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Core;

public sealed class EventTests() : GameFixture(static _ => Start())
{
    private static void Start()
    {
        // Has to be registered before LoadAll, or there would be nothing to load the counts into.
        SaveDataManager.TryRegistData(new EventCollectorSaveData());
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
    }

    [Fact]
    public void CountsAreToldAndKept()
    {
        var story = "";
        // Registered first and failing, to show that the listener after it is still told.
        EventCollector.RegistListener(EGlobalEventType.Kill, _ => throw new InvalidOperationException("deaf"));
        EventCollector.RegistListener(
            EGlobalEventType.Kill,
            info => story += $"{info.EventParam}:{info.LastIncreasedCount}/{info.AccumulatedCount} "
        );
        EventCollector.AddEventCount(EGlobalEventType.Kill, 1, 5);
        EventCollector.AddEventCount(EGlobalEventType.Kill, 2, 7);
        EventCollector.AddEventCount(EGlobalEventType.Unknown);
        // The accumulated count runs over all parameters of the type: 1 for parameter 5, then 2
        // for parameter 7 make 3. The Unknown event adds nothing to the story.
        Assert.Equal("5:1/1 7:2/3 ", story);
        // Time for the counts to be saved without a request; the restart then reads them back.
        Stage.Play(3.1);

        Again();
        Assert.Equal(3, EventCollector.GetEventCount(EGlobalEventType.Kill));
        Assert.Equal(2, EventCollector.GetEventCountWithParam(EGlobalEventType.Kill, 7));
        Assert.Equal([(5, 1), (7, 2)], EventCollector.GetParamsByCount(EGlobalEventType.Kill));
    }

    [Fact]
    public void CountsOfEarlierVersionsAreTakenOver()
    {
        // The count of Kill is read although it is a string, and the name that is no event type is
        // passed over.
        FileSaveUtil.Save("event_collector_data", """{"EventType":["Kill","Nonsense"],"EventCount":["4",9]}""");
        // The same type and parameter appear twice; the first count, 4, holds, and neither 9 nor
        // the sum 13.
        FileSaveUtil.Save(
            "KEY_COLLECTED_EVENT",
            """{"KEY_EVENT_LIST":[{"KEY_EVENT_TYPE":2,"KEY_EVENT_PARAM":7,"KEY_ACCUMULATED_COUNT":4},{"KEY_EVENT_TYPE":2,"KEY_EVENT_PARAM":7,"KEY_ACCUMULATED_COUNT":9}]}"""
        );
        FileSaveUtil.Save("save_quest_user_data", """{"CompletedQuestID":[11,12],"ActiveQuestID":[13]}""");
        FileSaveUtil.Save("GameManagerState_Opening", """{"opening_is_played":"true"}""");
        // The level becomes the LevelUp count, filed under parameter -1 as well.
        FileSaveUtil.Save("PlayerData", """{"curr_level_key":7}""");
        Again();
        Assert.Equal(
            (7, 7),
            (EventCollector.GetEventCount(EGlobalEventType.LevelUp), EventCollector.GetEventCountWithParam(EGlobalEventType.LevelUp, -1))
        );
        Assert.Equal(4, EventCollector.GetEventCount(EGlobalEventType.Kill));
        Assert.Equal(4, EventCollector.GetEventCountWithParam(EGlobalEventType.Kill, 7));
        // The two completed quests and the active one were all received, hence 3 and 2.
        Assert.Equal(
            (3, 2),
            (EventCollector.GetEventCount(EGlobalEventType.ReceiveQuest), EventCollector.GetEventCount(EGlobalEventType.CompleteQuest))
        );
    }

    [Fact]
    public void CountsFromAnotherDeviceAreNotCountedTwice()
    {
        FileSaveUtil.Save("save_quest_user_data", """{"CompletedQuestID":[11]}""");
        FileSaveUtil.Save(
            "KEY_COLLECTED_EVENT",
            """{"KEY_EVENT_LIST":[{"KEY_EVENT_TYPE":2},{"KEY_EVENT_TYPE":2,"KEY_EVENT_PARAM":7,"KEY_ACCUMULATED_COUNT":4}]}"""
        ); // of an earlier visit
        // The values are parallel lists, one entry in each: the first two give the total of a
        // type, the other four one parameter with its counts.
        Fetch("ev_col_data_type", (int)EGlobalEventType.CompleteQuest);
        Fetch("ev_col_data_val", 1);
        Fetch("ev_type", (int)EGlobalEventType.CompleteQuest);
        Fetch("ev_param", 11);
        Fetch("ev_last_inc_cnt", 1);
        Fetch("ev_acc_cnt", 1);
        Again();
        // The quest is in the local file and in the cloud values, but counts once. The local kills
        // are dropped too, since the cloud's record takes the place of the old files.
        Assert.Equal(1, EventCollector.GetEventCount(EGlobalEventType.CompleteQuest));
        Assert.Equal(0, EventCollector.GetEventCountWithParam(EGlobalEventType.Kill, 7));

        static void Fetch(string category, int value) => CloudValues.Fetch(category, new List<int> { value });
    }

    [Theory]
    [InlineData(EGlobalEventType.Collect, 1, "Meat", "Meat")]
    [InlineData(EGlobalEventType.Upgrade_SpecificAbility, 501, "Old heart", "HP")]
    [InlineData(EGlobalEventType.Kill_SpecificEnemy, 108, "Gruff", "T_Rex")]
    [InlineData(EGlobalEventType.Ally_GetGrade, 3, "Rare", "Rare")]
    [InlineData(EGlobalEventType.Kill_RareOrHigher, 3, "boss", "")]
    [InlineData(EGlobalEventType.Kill_EnemyInZone, 11, "Mossy Steps", "")]
    [InlineData(EGlobalEventType.Ally_UnlockSlotSpecific, 2, "2", "")]
    [InlineData(EGlobalEventType.Die, 2, "", "")]
    public void ParametersHaveWordsAndNames(EGlobalEventType type, int param, string words, string name)
    {
        // Words such as "Meat" come from the tables; types without a name for their parameter give
        // an empty string.
        UI.Tables.Load();
        Assert.Equal((words, name), (type.GetParamAsDescStr(param), type.GetParamAsPathIdStr(param)));
    }

    [Fact]
    public void AnEventIsToldAsOneRecordHoweverManyListen()
    {
        // Registered outside the measured part, so that their own cost is left out.
        for (var i = 0; i < 200; i++)
            EventCollector.RegistListener(EGlobalEventType.Collect, static _ => { });
        Assert.InRange(
            Allocations.Of(static () =>
            {
                for (var i = 0; i < 100; i++)
                    EventCollector.AddEventCount(EGlobalEventType.Collect, 1, 1);
            }),
            0,
            100 * 48
        );
    }
}
