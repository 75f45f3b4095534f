using System.Text.Json.Nodes;
using Corvane.Core;
using Corvane.Engine.Tests;

namespace Tallgrove.Tests.Core;

public sealed class EventTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private Stage _stage;

    public EventTests()
    {
        _stage = new Stage(_folder);
        Start();
    }

    public void Dispose()
    {
        _stage.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private static void Start()
    {
        SaveDataManager.TryRegistData(new EventCollectorSaveData());
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
    }

    private void Again()
    {
        _stage.Dispose();
        _stage = new Stage(_folder);
        Start();
    }

    [Fact]
    public void CountsAreToldAndKept()
    {
        var story = "";
        EventCollector.RegistListener(EGlobalEventType.Kill, _ => throw new InvalidOperationException("deaf"));
        EventCollector.RegistListener(EGlobalEventType.Kill, info => story += $"{info.EventParam}:{info.LastIncreasedCount}/{info.AccumulatedCount} ");
        EventCollector.AddEventCount(EGlobalEventType.Kill, 1, 5);
        EventCollector.AddEventCount(EGlobalEventType.Kill, 2, 7);
        EventCollector.AddEventCount(EGlobalEventType.Unknown);
        Assert.Equal("5:1/1 7:2/3 ", story);
        _stage.Play(3.1);

        Again();
        Assert.Equal(3, EventCollector.GetEventCount(EGlobalEventType.Kill));
        Assert.Equal(2, EventCollector.GetEventCountWithParam(EGlobalEventType.Kill, 7));
        Assert.Equal([(5, 1), (7, 2)], EventCollector.GetParamsByCount(EGlobalEventType.Kill));
    }

    [Fact]
    public void CountsOfEarlierVersionsAreTakenOver()
    {
        FileSaveUtil.Save("event_collector_data", """{"EventType":["Kill","Nonsense"],"EventCount":["4",9]}""");
        FileSaveUtil.Save("KEY_COLLECTED_EVENT", """{"KEY_EVENT_LIST":[{"KEY_EVENT_TYPE":2,"KEY_EVENT_PARAM":7,"KEY_ACCUMULATED_COUNT":4},{"KEY_EVENT_TYPE":2,"KEY_EVENT_PARAM":7,"KEY_ACCUMULATED_COUNT":9}]}""");
        FileSaveUtil.Save("save_quest_user_data", """{"CompletedQuestID":[11,12],"ActiveQuestID":[13]}""");
        Again();
        Assert.Equal(4, EventCollector.GetEventCount(EGlobalEventType.Kill));
        Assert.Equal(4, EventCollector.GetEventCountWithParam(EGlobalEventType.Kill, 7));
        Assert.Equal((3, 2), (EventCollector.GetEventCount(EGlobalEventType.ReceiveQuest), EventCollector.GetEventCount(EGlobalEventType.CompleteQuest)));
    }

    [Fact]
    public void CountingWithManyListenersAllocatesNothing()
    {
        for (var i = 0; i < 200; i++)
            EventCollector.RegistListener(EGlobalEventType.Collect, static _ => { });
        Assert.Equal(0, Allocations.Of(static () =>
        {
            for (var i = 0; i < 100; i++)
                EventCollector.AddEventCount(EGlobalEventType.Collect, 1, 1);
        }));
    }
}
