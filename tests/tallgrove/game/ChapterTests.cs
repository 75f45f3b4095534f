/*
 * Starts the whole program on a test stage and plays the first chapter through the player's own
 * means: the stick, the buttons and the passing of time. Enter must come first in a test, since
 * the player and the managers' states are ready after it. Drag, Fall and Press then do one thing
 * each and let the stage run long enough for the game to answer, and the tests read the outcome
 * from the managers and the scene.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>The real chapter, from the start of the program on.</summary>
public sealed class ChapterTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Waits in two steps, for the scene and then for the InGame state, because the scene is active
    /// before play has begun. The message of the second wait tells in which state the start got
    /// stuck.
    /// </summary>
    private void Enter()
    {
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(() => Scenes.Active.Name == "stage", 60));
        Assert.True(_stage.PlayUntil(() => GameManager.CurrentStateKey == GameManagerStateType.InGame, 60), $"{GameManager.CurrentStateKey}\n{string.Join('\n', _stage.Errors)}");
        Taps.SkipGuide();
    }

    private void Drag(Vector2 way, double seconds)
    {
        _stage.Hand.Move(new Vector2(360, 400));
        _stage.Hand.Press();
        // A frame between pressing and moving lets the game see the finger go down at the starting
        // point, from which the stick measures its way.
        _stage.Frame();
        _stage.Hand.Move(new Vector2(360, 400) + way);
        _stage.Play(seconds);
        _stage.Hand.Release();
        _stage.Frame();
    }

    private void Fall(PlayableCharacter player)
    {
        var blow = new AttackData();
        blow.SetDamage(100000);
        player.TakeDamage(blow, null);
        // The state and the hidden screen are checked before a frame has run, so the fall takes
        // effect within TakeDamage. The popup may take up to five seconds, and one more is played
        // so that its buttons can be pressed.
        Assert.Equal((GameManagerStateType.Fail, true), (GameManager.CurrentStateKey, MainScreen.IsHidden));
        Assert.True(_stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        _stage.Play(1);
    }

    private void Press(string button)
    {
        // First throws when no button has that name, so a missing page fails here and not in a
        // later check.
        SceneObject.FindAll<Button>().First(found => found.Name == button).Press();
        _stage.Play(0.5);
    }

    [Fact]
    public void LeftAloneTheDinosaurHuntsUntilItIsTouched()
    {
        Enter();
        _stage.Play(6);
        Assert.Equal(0, Kills());
        Assert.True(InteractionHelper.CanInteract());

        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt()); // until then it waits for its player
        Drag(new Vector2(0, 100), 0.5);
        // Interaction is switched off while the dinosaur hunts by itself, which makes it the sign
        // that the hunt has begun.
        Assert.True(_stage.PlayUntil(static () => !InteractionHelper.CanInteract(), 8));
        Assert.True(_stage.PlayUntil(static () => Kills() > 2, 60));
        Drag(new Vector2(0, -100), 0.2);
        // A touch of a fifth of a second is enough to end the hunt and give control back.
        Assert.True(InteractionHelper.CanInteract());
        Assert.InRange(AutoHuntController.GetTotalIdlePlaytime(), 1, 50);
        Assert.Empty(_stage.Errors);

        static int Kills() => EventCollector.GetEventCount(EGlobalEventType.Kill);
    }

    [Fact]
    public void NoPlaceIsAnnouncedToWhoHasFallenThere()
    {
        Enter();
        ZoneManager.EnterZone(new ZoneIdentifier(2, EZoneType.Normal), withShowEnteringView: true, "");
        Assert.True(SceneObject.Find<ZoneEnteringView>().Exists());
        Fall(StageHelper.GetPlayer()!);
        Assert.False(SceneObject.Find<ZoneEnteringView>().Exists());
    }

    [Fact]
    public void NobodyIsCelebratedForTheLevelWithWhichHeComes()
    {
        Enter();
        _stage.Play(1);
        // A false celebration would have moved the game out of InGame within this second.
        Assert.Equal(GameManagerStateType.InGame, GameManager.CurrentStateKey);
    }

    /// <summary>What the level brings is the player's own before anybody has pressed anything.</summary>
    [Fact]
    public void ANewLevelBringsPresentsThatNobodyCanLose()
    {
        Enter();
        UserManager.Exp += UserManager.LevelData.MaxExp;
        _stage.Frame();
        // One frame after the experience the 120 meat is already there, before a popup has
        // appeared. The same amount after the claim shows that the button pays nothing further.
        Assert.Equal(120, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        Assert.True(_stage.PlayUntil(static () => PopupManager.HasShowing, 10));
        _stage.Play(1);
        Press("BTN_Claim");
        Assert.True(_stage.PlayUntil(() => GameManager.CurrentStateKey == GameManagerStateType.InGame, 20));
        Assert.Equal(120, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void ThePlayerRunsFallsAndIsBackWithStickAndScreen()
    {
        Enter();
        var player = StageHelper.GetPlayer()!;
        var start = player.Object.Position;
        Drag(new Vector2(0, 100), 1);
        Assert.True(Vector3.Distance(start, player.Object.Position) > 3);

        var place = player.Object.Position;
        Fall(player);
        Press("BTN_Free");
        Assert.False(player.IsDead || MainScreen.IsHidden);
        Assert.True(CharacterBase.CanDamage);
        // The free revival puts the player back within 1 unit of where he fell, while giving up,
        // further below, returns him to the start.
        Assert.True(Vector3.Distance(place, player.Object.Position) < 1);

        Fall(player);
        Press("BTN_GiveUp");
        Press("BTN_Skip");
        Assert.False(player.IsDead || MainScreen.IsHidden);
        Assert.True(Vector3.Distance(start, player.Object.Position) < 1);
        // The second run shows that the stick works again after a fall and did not stay locked
        // with the hidden screen.
        Drag(new Vector2(0, 100), 1);
        Assert.True(Vector3.Distance(start, player.Object.Position) > 3);
        Assert.Empty(_stage.Errors);
    }
}
