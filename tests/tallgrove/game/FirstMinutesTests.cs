namespace Tallgrove.Tests.Game;

/// <summary>The first minutes of a new player, in the real chapter.</summary>
public sealed class FirstMinutesTests : IDisposable
{
    private const int EGG_QUEST = 14, CAVE_QUEST = 100001;

    private readonly Stage _stage = new();
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void WhoeverFollowsIsLedFromTheFirstStepOn()
    {
        var player = new GuidedPlayer();
        Play(player, EGG_QUEST, 400);
        Assert.True(player.LongestDoubt < 10, $"{player.LongestDoubt}\n{Story}");
    }

    [Fact]
    public void WhoeverRefusesWhatHeIsShownGetsOnAllTheSame() => Play(new GuidedPlayer { IsStubborn = true }, CAVE_QUEST, 700);

    private string Story => string.Join('\n', _story.Concat(_stage.Errors));

    private void Play(GuidedPlayer player, int quest, double longest)
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, 120));
        foreach (var type in (EGlobalEventType[])[EGlobalEventType.StartOnboarding, EGlobalEventType.CompleteOnboarding, EGlobalEventType.CompleteQuest])
            EventCollector.RegistListener(type, info => _story.Add($"{Time.Now:0} {info.GlobalEventType} {info.EventParam}"));
        for (var end = Time.Now + longest; Time.Now < end && !QuestManager.IsCompleted(quest);)
        {
            player.Step();
            _stage.Frame();
        }
        Assert.True(QuestManager.IsCompleted(quest), Story);
        Complaints.None(_stage.Errors);
    }
}
