/*
 * Checks the codex: the steps of its entries, their presents, the chest and the guide for a first
 * visit. Kills are added as events with Beat, and an entry turns them into steps that can be
 * claimed. Tests of the rules read the entries directly, while the others open the real book with
 * OpenBook and go through its buttons with Press, which waits for each one.
 */
namespace Tallgrove.Tests.Progress;

/// <summary>The book of bites, with the game's own pages.</summary>
public sealed class CodexTests : GrowthFixture
{
    private const int SNUBBY = 103;

    /// <summary>
    /// Looked up at each use, so that after a restart a test reads the current entry and not one
    /// from before.
    /// </summary>
    private static CodexEntry Snubby => CodexManager.Entries.First(static entry => entry.UnitID == SNUBBY);

    private static void Beat(int times) => EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, times, SNUBBY);

    private void Press(string button)
    {
        // Pages take time to appear, so the button gets up to ten seconds. A failure names the
        // missing button.
        Assert.True(
            Stage.PlayUntil(
                () => AutoPlayButtonUtil.FindReady(SceneObject.Find<PopupManagerBehaviour>(), button) is { Object.ActiveInHierarchy: true },
                10
            ),
            $"there is no {button}"
        );
        AutoPlayButtonUtil.FindReady(SceneObject.Find<PopupManagerBehaviour>(), button)!.Press();
        Stage.Play(0.5);
    }

    private void OpenBook()
    {
        // The pages are opened with the scheduler running, so it is switched on before the view is
        // asked for.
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
        // The count may exceed the goal, but the share stops at 1. Claiming takes the goal away:
        // with a goal of 10, 12 kills would leave 2 for the next step.
        Assert.Equal((first + 2, 1), (Snubby.ShownCount, Snubby.ShownShare));
        Snubby.IncreaseStep();
        Assert.Equal((2, false), (Snubby.CurCount, Snubby.CanClaimReward));
    }

    [Fact]
    public void NoPresentIsSmallerThanTheOneBefore()
    {
        foreach (var entry in CodexManager.Entries)
        {
            // The step is raised after each comparison, so the first present is compared with 0
            // and the last one is included.
            for (var last = 0; !entry.IsComplete; entry.IncreaseStep())
            {
                Assert.True(entry.Reward.Value >= last, $"{entry.Name}: step {entry.CurStep} pays {entry.Reward.Value} after {last}");
                last = entry.Reward.Value;
            }
        }
    }

    /// <summary>In every language.</summary>
    [Fact]
    public void WhereSomebodyLivesFitsHisPage()
    {
        var asleep = new SceneObject("asleep");
        // The copy is placed under an inactive parent, so the page can be measured without coming
        // to life.
        asleep.SetActive(false);
        var page = Assets.Load<SceneObject>("Codex/Prefabs/CodexDetailPopupView")!.Copy(asleep);
        var label = ContentTests.Find(page, "TMP_Habitat");
        // One entry for each zone is enough here. The habitat is passed as a function so that it
        // is read during the check of its language. The query runs item by item, so label.Text in
        // the message still belongs to the text that did not fit.
        Complaints.None(
            from language in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
            from entry in CodexManager.Entries.DistinctBy(static entry => entry.Zone)
            where !ContentTests.Fits(page, label, () => entry.Habitat, language.Language)
            select $"{language.Language} has no room for \"{label.Text}\""
        );
    }

    [Fact]
    public void APresentIsTakenOnceAndStaysTaken()
    {
        Beat(Snubby.CurGoalCount);
        // Both are read before the claim, because the reward belongs to the current step and
        // changes with it.
        var (gems, reward) = (Has(ECurrencyType.Gem), Snubby.Reward.Value);
        OpenBook();
        var told = Analytics.Recorder.Hear();
        SceneObject.FindAll<CodexEntryView>().Find(static card => card.ItemId == SNUBBY)!.GetInChildren<Button>()!.Press();
        Press("BTN_ClaimReward");
        Assert.Equal(["resource location=codex detail=card"], told.LinesOf("resource", "location", "detail"));
        Assert.Equal((gems + reward, 1), (Has(ECurrencyType.Gem), Snubby.CurStep));

        Again();
        // The restart must bring back neither the old balance nor the chance to claim the same
        // step again.
        Assert.Equal((gems + reward, 1, false), (Has(ECurrencyType.Gem), Snubby.CurStep, Snubby.CanClaimReward));
    }

    [Fact]
    public void TheChestOpensAfterSoManyStepsAndBringsTheNext()
    {
        // The first chest asks for a total of steps, so one step in each of that many entries will
        // do.
        foreach (var entry in CodexManager.Entries.Take(StaticsCodexProgress.GetGroup(0)[0].GoalCount))
            entry.IncreaseStep();
        // Read after the steps, so that the difference below is the chest's reward alone.
        var gems = Has(ECurrencyType.Gem);
        OpenBook();
        Press("BTN_Box");
        Stage.Play(2);
        Assert.Equal(
            (gems + StaticsCodexProgress.GetGroup(0)[0].Reward.Value, 1, true),
            (Has(ECurrencyType.Gem), CodexManager.GetBoxOpenCnt(), RewardResultView.IsShowing)
        );
        PopupManager.HideAllPopup();
        OpenBook();
        Press("BTN_Box"); // the next one is still closed
        Assert.Equal(1, CodexManager.GetBoxOpenCnt());
        Complaints.None(Stage.Errors);
    }

    /// <summary>A player who presses only where the hand points gets his present, and is back in the field.</summary>
    [Fact]
    public void TheFirstPresentIsShownTheWayTo()
    {
        GlobalScheduler.SetEnable(true);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Codex);
        Beat(Snubby.CurGoalCount);
        CodexManager.PostProcessing();
        // This condition also acts: each time the wait asks, it presses the highlighted spot if
        // the guide is ready, and then reports whether the lesson is complete. The player thus
        // does nothing but follow the hand, for at most 60 seconds.
        bool HasLearned()
        {
            if (RenewOnboardingManager.Blind is { IsReady: true } blind)
                blind.SetAsClick();
            return RenewOnboardingManager.IsComplete(1007);
        }
        Assert.True(Stage.PlayUntil(HasLearned, 60), string.Join('\n', Stage.Warnings));
        Stage.Play(1);
        Assert.Equal((1, false, false), (Snubby.CurStep, CodexManager.IsShowing, RenewOnboardingManager.HasUiGuide));
        Complaints.None(Stage.Errors);
    }
}
