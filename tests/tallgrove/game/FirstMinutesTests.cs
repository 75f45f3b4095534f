namespace Tallgrove.Tests.Game;

/// <summary>The first minutes of a new player, in the real chapter.</summary>
public sealed class FirstMinutesTests : IDisposable
{
    private const int EGG_QUEST = 14;

    private readonly Stage _stage = new();
    private readonly GuidedPlayer _player = new();
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void WhoeverFollowsIsLedFromTheFirstStepOn()
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, 120));
        foreach (var type in (EGlobalEventType[])[EGlobalEventType.StartOnboarding, EGlobalEventType.CompleteOnboarding, EGlobalEventType.CompleteQuest])
            EventCollector.RegistListener(type, info => _story.Add($"{Time.Now:0} {info.GlobalEventType} {info.EventParam}"));
        for (var end = Time.Now + 400; Time.Now < end && !QuestManager.IsCompleted(EGG_QUEST);)
        {
            _player.Step();
            _stage.Frame();
        }
        var all = string.Join('\n', _story.Concat(_stage.Errors));
        Assert.True(QuestManager.IsCompleted(EGG_QUEST), all);
        Assert.True(_player.LongestDoubt < 10, $"{_player.LongestDoubt}\n{all}");
        Assert.Empty(_stage.Errors);
    }
}
