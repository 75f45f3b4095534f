namespace Tallgrove.Tests.Progress;

/// <summary>The book of bites, with the game's own pages.</summary>
public sealed class CodexTests : GrowthFixture
{
    private const int SNUBBY = 103;

    private static CodexEntry Snubby => CodexManager.Entries.First(static entry => entry.UnitID == SNUBBY);
    private static void Beat(int times) => EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, times, SNUBBY);

    private void Press(string button)
    {
        Assert.True(Stage.PlayUntil(() => AutoPlayButtonUtil.FindReady(SceneObject.Find<PopupManagerBehaviour>(), button) is { Object.ActiveInHierarchy: true }, 10), $"there is no {button}");
        AutoPlayButtonUtil.FindReady(SceneObject.Find<PopupManagerBehaviour>(), button)!.Press();
        Stage.Play(0.5);
    }

    private void OpenBook()
    {
        GlobalScheduler.SetEnable(true);
        CodexManager.ShowCodexView();
        Assert.True(Stage.PlayUntil(() => CodexManager.IsShowing, 10));
        Stage.Play(1);
    }

    [Fact]
    public void StepsCountWhatCameBeyondTheOnesBefore()
    {
        Assert.False(Snubby.IsUnlocked || Snubby.CanClaimReward);
        var first = Snubby.CurGoalCount;
        Beat(first + 2);
        Assert.True(Snubby is { IsUnlocked: true, CanClaimReward: true, HasNews: true });
        Assert.Equal((first, first), (Snubby.ShownCount, Snubby.ShownGoal));
        Snubby.IncreaseStep();
        Assert.Equal((2, false), (Snubby.CurCount, Snubby.CanClaimReward));
        Assert.Equal((first + 2, first + Snubby.CurGoalCount), (Snubby.ShownCount, Snubby.ShownGoal));
    }

    [Fact]
    public void NoPresentIsSmallerThanTheOneBefore()
    {
        foreach (var entry in CodexManager.Entries)
            for (var last = 0; !entry.IsComplete; entry.IncreaseStep())
            {
                Assert.True(entry.Reward.Value >= last, $"{entry.Name}: step {entry.CurStep} pays {entry.Reward.Value} after {last}");
                last = entry.Reward.Value;
            }
    }

    [Fact]
    public void APresentIsTakenOnceAndStaysTaken()
    {
        Beat(Snubby.CurGoalCount);
        var (gems, reward) = (Has(ECurrencyType.Gem), Snubby.Reward.Value);
        OpenBook();
        var told = Analytics.Recorder.Hear();
        SceneObject.FindAll<CodexEntryView>().Find(static card => card.ItemId == SNUBBY)!.GetInChildren<Button>()!.Press();
        Press("BTN_ClaimReward");
        Assert.Equal(["resource location=codex detail=card"], told.LinesOf("resource", "location", "detail"));
        Assert.Equal((gems + reward, 1), (Has(ECurrencyType.Gem), Snubby.CurStep));

        Again();
        Assert.Equal((gems + reward, 1, false), (Has(ECurrencyType.Gem), Snubby.CurStep, Snubby.CanClaimReward));
    }

    [Theory]
    [InlineData("BTN_Box", 1)]
    [InlineData("BTN_Box", 3)]
    [InlineData("BTN_ClaimAll", 3)]
    public void OnePressOpensAllChestsThatWereEarned(string button, int count)
    {
        List<StaticsCodexProgressDef> chests = [.. Enumerable.Range(0, count).SelectMany(StaticsCodexProgress.GetGroup)];
        foreach (var entry in CodexManager.Entries.Where(static entry => entry.UnitID != SNUBBY).Take(chests.Sum(static chest => chest.GoalCount)))
            entry.IncreaseStep();
        Beat(Snubby.CurGoalCount);
        List<string> details = [.. button == "BTN_ClaimAll" ? ["card"] : Array.Empty<string>(), .. Enumerable.Repeat("box", count)];
        var gems = Has(ECurrencyType.Gem) + chests.Sum(static chest => chest.Reward.Value) + (button == "BTN_ClaimAll" ? Snubby.Reward.Value : 0);
        OpenBook();
        var told = Analytics.Recorder.Hear();
        Press(button);
        Stage.Play(2);
        Assert.Equal((gems, count, true), (Has(ECurrencyType.Gem), CodexManager.GetBoxOpenCnt(), RewardResultView.IsShowing));
        Assert.Equal(details.Select(static detail => $"resource location=codex detail={detail}"), told.LinesOf("resource", "location", "detail"));
        PopupManager.HideAllPopup();
        OpenBook();
        Press("BTN_Box"); // the next one is still closed
        Assert.Equal(count, CodexManager.GetBoxOpenCnt());
        Complaints.None(Stage.Errors);
    }

    /// <summary>A player who presses only where the hand points gets his present. Then nobody leads him out.</summary>
    [Fact]
    public void TheFirstPresentIsShownTheWayTo()
    {
        GlobalScheduler.SetEnable(true);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Codex);
        Beat(Snubby.CurGoalCount);
        CodexManager.PostProcessing();
        Assert.True(Stage.PlayUntil(() =>
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            return RenewOnboardingManager.IsComplete(1007);
        }, 60), string.Join('\n', Stage.Warnings));
        Stage.Play(1);
        Assert.Equal((1, true, false), (Snubby.CurStep, CodexManager.IsShowing, RenewOnboardingManager.HasUiGuide));
        Complaints.None(Stage.Errors);
    }
}
