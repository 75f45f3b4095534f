/*
 * Plays the opening chapter on a Stage and checks that the onboarding keeps pointing the right way
 * when the player refuses, gets hurt, rests or runs ahead. Two tests hand the whole run to Play,
 * which steps a GuidedPlayer each frame until a quest is completed. Those that need one certain
 * lesson call Begin, then GuideTo, and from there place the hero by warps and taps. Begin has to
 * come first, since it starts the game and waits for the InGame state.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>The first minutes of a new player, in the real chapter.</summary>
public sealed class FirstMinutesTests : IDisposable
{
    private const int EGG_QUEST = 14;
    private const int CAVE_QUEST = 100001;

    private readonly Stage _stage = new();
    /// <summary>
    /// Filled by the listeners that Play registers. In the other tests it stays empty, and Story
    /// shows just the stage's errors.
    /// </summary>
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void WhoeverFollowsIsLedFromTheFirstStepOn()
    {
        var player = new GuidedPlayer();
        Play(player, EGG_QUEST, 400);
        // Doubt grows only in the game itself and while GuidedPlayer.IsTold is false, so loading
        // counts as no doubt. The number leads the failure message because the story alone does
        // not show it.
        Assert.True(player.LongestDoubt < 10, $"{player.LongestDoubt}\n{Story}");
    }

    [Fact]
    public void WhoeverRefusesWhatHeIsShownGetsOnAllTheSame() => Play(new GuidedPlayer { IsStubborn = true }, CAVE_QUEST, 700);

    /// <summary>Before a quest sends him there.</summary>
    [Fact]
    public void WhoeverIsHurtIsShownWhereItIsSafe()
    {
        const int FIRST_BITE = 1008;
        const int HOME = 1002;
        Begin();
        var player = new GuidedPlayer();
        // Reaching 120 seconds ends the loop without failing. The check at the end of the test has
        // to catch that.
        while (!RenewOnboardingManager.IsComplete(FIRST_BITE) && Time.Now < 120)
        {
            player.Step();
            _stage.Frame();
        }
        var (hero, blow) = (StageHelper.GetPlayer()!, new AttackData());
        blow.SetDamage(1);
        bool IsSentHome()
        {
            player.Step(); // there may be something to read
            // The blows stop once he is at half health or less. That is above the 0.35 at which
            // Habits turns home by itself, so the test waits for the lesson and not for his own
            // caution.
            if (hero.RemainHPRatio > 0.5f)
                hero.TakeDamage(blow, null);
            return RenewOnboardingManager.IsPlaying(HOME);
        }
        Assert.True(_stage.PlayUntil(IsSentHome, 20), Story);
    }

    /// <summary>Nobody tells him to put down what he does not have.</summary>
    [Fact]
    public void WhoeverRunsPastTheFirstEggIsLedBackToIt()
    {
        const int TAKE_EGG = 1004;
        Begin();
        // he held it when the game was closed, and it lies in its nest again
        EventCollector.AddEventCount(EGlobalEventType.FieldEgg_PickUp);
        Assert.True(NestManager.GetNest(2)!.TryGiveEggToCollector(out var other)); // else he might begin with that one
        other!.Object.Destroy();
        GuideTo(TAKE_EGG);
        var nest = SceneObject.FindAll<Nest>().First(static nest => nest.ID == 1).Object.Position;
        // Twice without an egg in his hands: 4.4 beside the nest, then at the house. Being near
        // either must not change the message.
        foreach (var place in (Vector3[])[nest + new Vector3(4.4f, 0, 0), EggHatcherManager.FindNearestHome(nest)!.Position])
        {
            StageHelper.GetPlayer()!.TryWarp(place);
            _stage.Play(2);
            Assert.Equal("ONBOARDING_LOOK_EGGS".Locale(), RenewOnboardingManager.Message!.TMP_Text.Text);
        }
        StageHelper.GetPlayer()!.TryWarp(nest);
        _stage.Play(2);
        Assert.Equal("ONBOARDING_BRING_EGGS".Locale(), RenewOnboardingManager.Message!.TMP_Text.Text);
        StageHelper.GetPlayer()!.TryWarp(EggHatcherManager.FindNearestHome(nest)!.Position);
        _stage.Play(2);
        // He leaves the house before the wait begins, so the hatching message is awaited with him
        // back at the nest.
        StageHelper.GetPlayer()!.TryWarp(nest);
        Assert.True(
            Taps.GoOnUntil(_stage, static () => RenewOnboardingManager.Message!.TMP_Text.Text == "ONBOARDING_HATCH".Locale(), 60),
            Story
        );
        EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg); // he can open it from just outside the ring
        // No frame runs after the event, so the lesson has to complete while the event is being
        // counted.
        Assert.True(RenewOnboardingManager.IsComplete(TAKE_EGG));
    }

    [Fact]
    public void TheHandStaysUntilSomebodyHasWalked()
    {
        Begin();
        Assert.True(_stage.PlayUntil(static () => RenewOnboardingManager.GuideHands!.IsShowing, 30));
        var ground = Interface.Size * new Vector2(0.5f, 0.4f);
        // Start and end are the same point: a touch that leads nowhere. The hand must still be
        // there after 60 seconds, and goes only after the second drag, which covers 100 units.
        _stage.Drag(ground, ground);
        _stage.Play(60);
        Assert.Equal(
            (true, "GUIDE_TEXT_TOUCH_AND_MOVE".Locale()),
            (RenewOnboardingManager.GuideHands!.IsShowing, RenewOnboardingManager.Message!.TMP_Text.Text)
        );
        _stage.Drag(ground, ground + new Vector2(0, 100), 1);
        _stage.Play(1);
        Assert.Equal(
            (false, "ONBOARDING_GO_FIND".Locale()),
            (RenewOnboardingManager.GuideHands!.IsShowing, RenewOnboardingManager.Message!.TMP_Text.Text)
        );
    }

    /// <summary>Its quest, the hand on the button, and the page where he chooses.</summary>
    [Fact]
    public void WhoeverRestsFindsTheLessonAsHeHasLeftIt()
    {
        const int GROW_STRONG = 1003;
        Begin();
        GuideTo(GROW_STRONG);
        for (var rests = 0; rests < 3; rests++)
        {
            _stage.Play(90);
            Assert.True(RenewOnboardingManager.IsPlaying(GROW_STRONG), Story);
            Taps.GoOn();
        }
    }

    /// <summary>Nobody else has anything for him to do, whatever level he reaches without her.</summary>
    [Fact]
    public void WhoeverRunsPastTheFirstFriendIsLedBackToHer()
    {
        const int HELLO = 1001;
        const int FIRST_QUEST = 10;
        Begin();
        GuideTo(HELLO);
        Assert.True(NPC.TryGetNPC(1, out var friend));
        StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(0, 0, 12));
        // Adding a whole level's worth is enough for the next level, however much he had already.
        UserManager.Exp += UserManager.LevelData.MaxExp;
        for (var end = Time.Now + 90; Time.Now < end; _stage.Play(1))
            Taps.GoOn();
        Assert.Equal(
            (true, "ONBOARDING_HELLO".Locale()),
            (RenewOnboardingManager.IsArrowPlaying, RenewOnboardingManager.Message!.TMP_Text.Text)
        );
        StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(0, 0, 5.5f)); // snout to nose
        StageHelper.GetPlayer()!.Object.LookAt(friend.Object.Position);
        Assert.True(_stage.PlayUntil(static () => QuestManager.IsQuestActivated(FIRST_QUEST), 5), Story);
    }

    /// <summary>She has spoken as soon as she has seen him.</summary>
    [Fact]
    public void WhoeverHasMetTheFirstFriendIsNotSentToHerAgain()
    {
        const int HELLO = 1001;
        const int FIRST_QUEST = 10;
        Begin();
        GuideTo(HELLO);
        Assert.True(NPC.TryGetNPC(1, out var friend));
        // Comes closer in steps of 0.25, from 9 down to 4.25 at most, and stops at the first
        // distance at which the quest starts. So the lesson is checked where she has only just
        // noticed him.
        for (var distance = 9f; !QuestManager.IsQuestActivated(FIRST_QUEST) && distance > 4; distance -= 0.25f)
        {
            StageHelper.GetPlayer()!.TryWarp(friend.Object.Position + new Vector3(0, 0, distance));
            StageHelper.GetPlayer()!.Object.LookAt(friend.Object.Position);
            _stage.Play(0.3);
        }
        _stage.Play(1);
        Assert.Equal((true, false), (QuestManager.IsQuestActivated(FIRST_QUEST), RenewOnboardingManager.IsPlaying(HELLO)));
    }

    /// <summary>
    /// Read as an argument after the condition has run, so it includes what happened during the
    /// wait.
    /// </summary>
    private string Story => string.Join('\n', _story.Concat(_stage.Errors));

    private void Begin()
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, 120));
    }

    /// <summary>From then on nobody steers but the test.</summary>
    private void GuideTo(int lesson)
    {
        var player = new GuidedPlayer();
        bool IsTaught()
        {
            // Stepping comes before the question, so the player stops on the very step after which
            // the lesson is found playing.
            player.Step();
            return RenewOnboardingManager.IsPlaying(lesson);
        }
        Assert.True(_stage.PlayUntil(IsTaught, 300), Story);
        // GuidedPlayer.Step is what turns auto play on again, so this player must not be stepped
        // after this.
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
    }

    private void Play(GuidedPlayer player, int quest, double longest)
    {
        Begin();
        EGlobalEventType[] types = [EGlobalEventType.StartOnboarding, EGlobalEventType.CompleteOnboarding, EGlobalEventType.CompleteQuest];
        // Registered after Begin, so lessons that start before the InGame state are missing from
        // the story.
        foreach (var type in types)
            EventCollector.RegistListener(type, info => _story.Add($"{Time.Now:0} {info.GlobalEventType} {info.EventParam}"));
        for (var end = Time.Now + longest; Time.Now < end && !QuestManager.IsCompleted(quest); )
        {
            player.Step();
            _stage.Frame();
            if (player.IsStubborn && RenewOnboardingManager.HasUiGuide)
                _stage.Drag(default, default); // beside the light
        }
        // Asked before the complaints, so that a run that got stuck is reported with its whole
        // story, errors included.
        Assert.True(QuestManager.IsCompleted(quest), Story);
        Complaints.None(_stage.Errors);
    }
}
