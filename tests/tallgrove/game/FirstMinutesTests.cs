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

    /// <summary>Before he falls, and before a quest sends him there.</summary>
    [Fact]
    public void WhoeverIsHurtIsShownWhereItIsSafe()
    {
        const int FIRST_BITE = 1008, HOME = 1002;
        Begin();
        var player = new GuidedPlayer();
        while (!RenewOnboardingManager.IsComplete(FIRST_BITE) && Time.Now < 120)
        {
            player.Step();
            _stage.Frame();
        }
        var (hero, blow) = (StageHelper.GetPlayer()!, new AttackData());
        blow.SetDamage(1);
        Assert.True(_stage.PlayUntil(() =>
        {
            player.Step(); // there may be something to read
            if (hero.RemainHPRatio > 0.5f)
                hero.TakeDamage(blow, null);
            return RenewOnboardingManager.IsPlaying(HOME);
        }, 20), Story);
    }

    private string Story => string.Join('\n', _story.Concat(_stage.Errors));

    private void Begin()
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, 120));
    }

    private void Play(GuidedPlayer player, int quest, double longest)
    {
        Begin();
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
