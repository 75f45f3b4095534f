namespace Tallgrove.Tests.Game;

/// <summary>The first minutes of a new player, in the real chapter.</summary>
public sealed class FirstMinutesTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly GuidedPlayer _player = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void WhoeverFollowsIsLedFromTheFirstStepOn()
    {
        var story = new List<string>();
        Log.Written += (l, t) => { if (l == LogLevel.Error) story.Add(t + Environment.StackTrace); };
        GameStart.BeginAt("stage");
        Assert.True(_stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, 120));
        foreach (var type in (EGlobalEventType[])[EGlobalEventType.StartOnboarding, EGlobalEventType.CompleteOnboarding, EGlobalEventType.ReceiveQuest, EGlobalEventType.CompleteQuest])
            EventCollector.RegistListener(type, info => story.Add($"{Time.Now:0} {info.GlobalEventType} {info.EventParam}"));
        for (var end = Time.Now + 180; Time.Now < end && !QuestManager.IsCompleted(11);)
        {
            _player.Step();
            _stage.Frame();
        }
        var all = string.Join('\n', story.Concat(_stage.Errors));
        Assert.True(QuestManager.IsCompleted(11), all);
        Assert.True(_player.LongestDoubt < 10, $"{_player.LongestDoubt}\n{all}");
        Assert.True(!_stage.Errors.Any(), all);
    }
}
