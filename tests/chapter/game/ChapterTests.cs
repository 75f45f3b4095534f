/*
 * Plays the first chapter mostly as a player would, with a finger on the screen, and checks who
 * steers the dinosaur and what happens when he is hurt, grows or is left alone. Drag presses,
 * pulls and lets go; the moment of letting go is also where being left alone begins. Automatic
 * hunting is recognised by InteractionHelper.CanInteract() turning false. It needs its onboarding
 * to be completed first, which LetGoBesideASnack does for the tests about resting. Fall leaves the
 * popup of defeat open, and Press then chooses one of its buttons by name.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class ChapterTests : ChapterFixture
{
    private void Drag(Vector2 way, double seconds) => Drag(new Vector2(360, 400), way, seconds);

    /// <summary>
    /// The frame between pressing and moving matters: the press has to be seen at its starting
    /// point, so that the move counts as a pull away from it. The finger stays down while the
    /// seconds are played.
    /// </summary>
    private void Drag(Vector2 from, Vector2 way, double seconds)
    {
        Stage.Hand.Move(from);
        Stage.Hand.Press();
        Stage.Frame();
        Stage.Hand.Move(from + way);
        Stage.Play(seconds);
        Stage.Hand.Release();
        Stage.Frame();
    }

    private void Fall(PlayableCharacter player)
    {
        var blow = new AttackData();
        blow.SetDamage(100000);
        // The blow is tried again until it is accepted, for up to 2 seconds, as he may not be open
        // to harm at once. State and hidden screen are then checked without a further frame.
        Assert.True(Stage.PlayUntil(() => player.TakeDamage(blow, null), 2));
        Assert.Equal((GameManagerStateType.Fail, true), (GameManager.CurrentStateKey, MainScreen.IsHidden));
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        Stage.Play(1);
    }

    /// <summary>
    /// Takes the first button found with this name and throws if there is none. The half second
    /// lets the press take effect before the caller checks.
    /// </summary>
    private void Press(string button)
    {
        SceneObject.FindAll<Button>().First(found => found.Name == button).Press();
        Stage.Play(0.5);
    }

    [Fact]
    public void LeftAloneTheDinosaurHuntsUntilItIsTouched()
    {
        Stage.Play(6);
        Assert.Equal(GameManagerStateType.InGame, GameManager.CurrentStateKey); // nobody is celebrated for the level with which he comes
        Assert.Equal(0, Kills());
        Assert.True(InteractionHelper.CanInteract());

        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt()); // until then it waits for its player
        // beside his house he would only stand
        Walk(BuildingManager.GetBuildingTF(EBuilding.Hatcher)!.Position + new Vector3(14, 0, 0), 0.1);
        // A last short touch, after which the time without a player begins.
        Drag(new Vector2(0, 100), 0.1);
        Assert.True(Stage.PlayUntil(static () => !InteractionHelper.CanInteract(), 15));
        Assert.True(Stage.PlayUntil(static () => Kills() > 2, 60));
        // A touch of the screen has to end the hunt and give control back.
        Drag(new Vector2(0, -100), 0.2);
        Assert.True(InteractionHelper.CanInteract());
        Assert.InRange(AutoHuntController.GetTotalIdlePlaytime(), 1, 50);

        Complaints.None(Stage.Errors);

        static int Kills() => EventCollector.GetEventCount(EGlobalEventType.Kill);
    }

    /// <summary>Something was shown to him meanwhile.</summary>
    [Fact]
    public void WhoMayWalkAgainPressesAgain()
    {
        Settle();
        var from = Player.Object.Position;
        // The press falls while the stick is off, and the finger stays down and moves 100 to the
        // right. Switching the stick on must not turn that old press into steering; the same pull
        // works after a new press.
        StageHelper.EnableJoypad(false);
        Stage.Hand.Move(new Vector2(360, 400));
        Stage.Hand.Press();
        Stage.Frame();
        Stage.Hand.Move(new Vector2(460, 400));
        StageHelper.EnableJoypad(true);
        Stage.Play(1);
        Assert.True(Vector3.Distance(from, Player.Object.Position) < 0.5f);
        Stage.Hand.Release();
        Stage.Frame();
        Drag(new Vector2(100, 0), 1);
        Assert.True(Vector3.Distance(from, Player.Object.Position) > 1);
    }

    /// <summary>It lies where the thumb does.</summary>
    [Fact]
    public void TheBoardOfASanctuaryDoesNotHoldTheStick()
    {
        Settle();
        // The board is hidden at this time, hence the search among inactive objects. It is
        // switched on and laid under the thumb by hand.
        var board = SceneObject.Find<MiddleUIView>()!.Object.GetAllInChildren<SanctuaryUpgradeView>(includeInactive: true).Single();
        board.Object.SetActive(true);
        board.Object.Rect!.AnchoredPosition = new Vector2(360, 180);
        var place = Player.Object.Position;
        Drag(new Vector2(0, -100), 0.5);
        Assert.NotEqual(place, Player.Object.Position);
    }

    /// <summary>
    /// Leaves the player beside a living common enemy of zone 1, with the last touch just over.
    /// Automatic play then has something to hunt nearby.
    /// </summary>
    private void LetGoBesideASnack()
    {
        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt());
        Settle();
        foreach (var one in SceneObject.FindAll<NPC>())
            one.Object.SetActive(false); // whoever passes would hear what they have to say
        Walk(
            SceneObject
                .FindAll<EnemyCharacter>()
                .First(static enemy => enemy is { Rarity: EEnemyRarityType.Normal, IsDead: false, ZoneID: 1 })
                .Object.Position,
            0.1
        );
        Drag(new Vector2(0, 100), 0.2);
    }

    /// <summary>Also after a page, and until a new level. Whoever flees is followed a little way out of it.</summary>
    [Fact]
    public void ARestGoesOnInItsCircleAndNobodyDiesOfIt()
    {
        LetGoBesideASnack();
        var (player, place) = (Player, Player.Object.Position);
        var blow = new AttackData();
        blow.SetDamage((int)player.MaxHP);
        // Two rounds: after the first a page is opened, after the second a level is gained. The
        // first must let the hunt go on, the second must end it.
        for (var (round, kills, outside) = (0, 0, 0f); round < 2; round++)
        {
            bool HasHunted()
            {
                // Adds up the seconds spent more than 20 units from the place of rest, and starts
                // again from 0 when he is back. Ten in a row are allowed, which leaves room for
                // following prey.
                outside = Vector3.Distance(place, player.Object.Position) > 20 ? outside + Time.Delta : 0;
                Assert.InRange(outside, 0, 10);
                // Counts from the end of the last round, so at least three new kills are needed
                // each time.
                return !InteractionHelper.CanInteract() && EventCollector.GetEventCount(EGlobalEventType.Kill) > kills + 2;
            }
            Assert.True(Stage.PlayUntil(HasHunted, 60), $"{round}: health {player.RemainHPRatio}, {GameManager.CurrentStateKey}");
            // This blow is worth his full health and would kill him in ordinary play. While he is
            // left alone he must outlive it.
            player.TakeDamage(blow, null);
            Assert.False(player.IsDead);
            kills = EventCollector.GetEventCount(EGlobalEventType.Kill);
            if (round == 0)
                Assert.True(PlayerStatsManager.TryShowStatsView());
            else
                UserManager.Exp += UserManager.LevelData.MaxExp;
            Stage.Play(1);
            Settle();
            // The circle of the next round is measured from where he is now, not from where he was
            // first left.
            place = player.Object.Position;
        }
        Stage.Play(15);
        Assert.True(InteractionHelper.CanInteract());
    }

    [Fact]
    public void NeitherABossNorWhoRestsIsBeatenWhileNobodyPlays()
    {
        LetGoBesideASnack();
        Assert.True(Stage.PlayUntil(static () => Player.IsLeftAlone, 20));
        var boss = SceneObject
            .FindAll<EnemyCharacter>(includeInactive: true)
            .First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops);
        for (var second = 0; second < 20; second++)
            Walk(boss.Object.Position + new Vector3(3, 0, 0), 1);
        Assert.Equal((true, false, 1), (Player.IsLeftAlone, Player.IsDead, boss.RemainHPRatio));
        // Below 1 shows that he really was hit; at least 0.5 shows that there is a limit to what
        // he loses.
        Assert.InRange(Player.RemainHPRatio, 0.5f, 0.99f);
    }

    /// <summary>Automatic play leads him along a quest's way, which may end there.</summary>
    [Fact]
    public void ALandIsEnteredByWhoIsSteeredOrLedThereAndNotByWhoHuntsAlone()
    {
        UserManager.DEV_SetLevel(10);
        ZoneManager.UnlockZone(10, true, null);
        ZoneManager.ChangeMaxZone(10);
        Settle();
        var home = Player.Object.Position;
        // Led into zone 2 while left alone, he stands in it, but the current stage must remain 1.
        // The same lead with the mark taken away must then enter it.
        Player.IsLeftAlone = true;
        Walk(SceneObject.FindAll<EnemyCharacter>(includeInactive: true).First(static enemy => enemy.ZoneID == 2).Object.Position);
        Lead();
        Assert.Equal((2, 1), (Player.GetCurrentZoneIdentifier().zoneId, ZoneManager.GetCurStage()));
        Player.IsLeftAlone = false;
        Lead();
        Assert.Equal(2, ZoneManager.GetCurStage());
        Walk(home);
        Settle();
        // The way back is entered by steering with the finger, which must count as well.
        Drag(new Vector2(0, 100), 0.3);
        Assert.Equal(1, ZoneManager.GetCurStage());

        void Lead()
        {
            Player.CreateAutoHuntContext().MoveToDestination(Player.Object.Position + new Vector3(0, 0, 3));
            Stage.Play(0.3);
        }
    }

    /// <summary>Its land wakes while the clouds still lie there, and the nearest free ground is on this side of the gate.</summary>
    [Fact]
    public void WhoLivesBehindAGateDoesNotJumpOverIt()
    {
        Settle();
        // Takes the animal of zone 2 closest to the origin, which is therefore the closest to the
        // gate from this side. The squared length gives the same order as the distance.
        var animal = SceneObject
            .FindAll<EnemyCharacter>(includeInactive: true)
            .Where(static enemy => enemy.ZoneID == 2)
            .MinBy(static enemy => enemy.Object.Position.LengthSquared())!
            .Object;
        var place = animal.Position;
        // Stopping must not shift the animal at all, hence the exact comparison of the places.
        new MovementModule(animal, animal.Get<NavAgent>(), null).StopMovement();
        Assert.Equal(place, animal.Position);
    }

    [Fact]
    public void WhoeverIsLedHomeLooksWhereHeRunsAndHasBeenThere()
    {
        Settle();
        var (player, home) = (Player, Player.Home!.Position);
        Walk(home + new Vector3(25, 0, 0), 0.1);
        player.RestoreHP((int)(player.MaxHP * 0.4f));
        // The point to look at is home mirrored through the player: with home at 0 and him at 25,
        // it is 50. So he starts with his back to where he is led.
        player.Object.LookAt_OnlyYAxis(2 * player.Object.Position - home); // away from it
        player.CreateAutoHuntContext().MoveToDestination(home);
        var (visits, place, ahead, aside) = (Visits(), player.Object.Position, 0f, 0f);
        // Run for each frame, it sorts the step just made by its direction. A cosine above 0.9,
        // within about 26 degrees of where he looks, counts as ahead and the rest as aside.
        bool IsHealed()
        {
            var step = player.Object.Position - place;
            place += step;
            if (Vector3.Dot(step, player.Object.Forward) > step.Length() * 0.9f)
                ahead += step.Length();
            else
                aside += step.Length();
            return player.RemainHPRatio > 0.95f;
        }
        Assert.True(Stage.PlayUntil(IsHealed, 60));
        // Of the 25 units home, more than 15 must be run facing forward. The 4 allowed otherwise
        // leave room for the turn at the start.
        Assert.True(ahead > 15 && aside < 4, $"{ahead} m ahead, {aside} m aside or backwards");
        Assert.Equal(visits + 1, Visits());

        static int Visits() => EventCollector.GetEventCount(EGlobalEventType.EggHatcher_Enter);
    }

    /// <summary>Who waited for the end of the camera's look hears of it, and nothing that was on holds up the next visit.</summary>
    [Fact]
    public void AChapterLeftDuringAGuestsIntroductionDoesNotStopTheNext()
    {
        SuddenEnemyManager.DEV_ForceSpawn();
        // Leaving is timed to fall into the camera's look at the guest, when damage may be
        // switched off. It must be possible again in the next visit.
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 20));
        Stage.Play(0.5);
        GameManager.Get()!.ChangeChapterScene(SceneSelector.EScene.Chapter1);
        Stage.Play(2);
        Settle();
        Assert.True(CharacterBase.CanDamage);
    }

    /// <summary>What the level brings is the player's own before anybody has pressed anything.</summary>
    [Fact]
    public void ANewLevelBringsPresentsThatNobodyCanLose()
    {
        UserManager.Exp += UserManager.LevelData.MaxExp;
        // One frame after the level is gained, the 120 meat must already be his. Claiming later
        // may show the present but not add it a second time.
        Stage.Frame();
        Assert.Equal(120, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 10));
        Stage.Play(1);
        Press("BTN_Claim");
        Assert.True(Stage.PlayUntil(() => GameManager.CurrentStateKey == GameManagerStateType.InGame, 20));
        Assert.Equal(120, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        Complaints.None(Stage.Errors);
    }

    /// <summary>Until his presents come. At home he is welcome all the same.</summary>
    [Fact]
    public void WhoeverGrowsRunsOn()
    {
        Settle();
        var home = Player.Home!.Position;
        Walk(home + new Vector3(0, 0, -14));
        UserManager.AddCargoAmount(ECurrencyType.Meat, 5, useLimit: false);
        UserManager.Exp += UserManager.LevelData.MaxExp;
        Stage.Frame();
        MainScreen.Hide().Expire(); // something else has been shown for a moment
        var start = Player.Object.Position;
        Drag(new Vector2(0, 100), 1);
        Assert.True(Vector3.Distance(start, Player.Object.Position) > 3);
        Walk(home);
        // At home during the level-up he keeps his 5 meat for the moment. It must be taken once
        // the presents are over, without his having to come in again.
        Assert.Equal((GameManagerStateType.LevelUp, 5), (GameManager.CurrentStateKey, UserManager.GetCargoAmount(ECurrencyType.Meat)));
        Settle();
        Assert.Equal(0, UserManager.GetCargoAmount(ECurrencyType.Meat));
    }

    [Fact]
    public void ThePlayerRunsFallsAndIsBackWithStickAndScreen()
    {
        var player = StageHelper.GetPlayer()!;
        var start = player.Object.Position;
        Drag(new Vector2(0, 100), 1);
        Assert.True(Vector3.Distance(start, player.Object.Position) > 3);

        // The two ways out of a defeat differ in the place: BTN_Free brings him back where he
        // fell, giving up brings him to the start. Both must give back the screen, and after the
        // last one the stick is tried too.
        var place = player.Object.Position;
        Fall(player);
        Press("BTN_Free");
        Assert.False(player.IsDead || MainScreen.IsHidden);
        Assert.True(CharacterBase.CanDamage);
        Assert.True(Vector3.Distance(place, player.Object.Position) < 1);

        Fall(player);
        Press("BTN_GiveUp");
        Press("BTN_Skip");
        Assert.False(player.IsDead || MainScreen.IsHidden);
        Assert.True(Vector3.Distance(start, player.Object.Position) < 1);
        Drag(new Vector2(0, 100), 1);
        Assert.True(Vector3.Distance(start, player.Object.Position) > 3);
        Complaints.None(Stage.Errors);
    }
}
