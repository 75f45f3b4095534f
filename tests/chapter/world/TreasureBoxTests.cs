/*
 * Brings treasure boxes into the running chapter and checks where they lie, when they open and
 * what they pay. Many tests create a box through TreasureBoxManager, let Open walk the player to
 * it and answer its page with Press; boss tests go through Beat first or ask for the box directly.
 * Boxes are found by name, and payments are compared as differences between two balances. Left
 * reads the openings that remain, and Again restarts the game where something has to outlast it.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class TreasureBoxTests : ChapterFixture
{
    public TreasureBoxTests() => LetBoxesCome();

    /// <summary>
    /// Gives the first match or null, so among boxes of the same name the order of FindAll decides.
    /// </summary>
    private static TreasureBoxObject? Box(string name) => SceneObject.FindAll<TreasureBoxObject>().Find(box => box.Name == name);

    private static int Left => SaveDataManager.GetData<TreasureBoxSaveData>()!.RemainOpenCount;

    /// <summary>Stands beside it until it opens.</summary>
    private TreasureBoxObject Open(string name)
    {
        var box = Box(name);
        Assert.NotNull(box);
        // Puts him about 1.4 units from the middle of the box. After half a second it must have
        // begun to open, and it then gets up to 10 seconds, during which Taps.GoOnUntil keeps the
        // game going.
        Walk(box.Object.Position + new Vector3(-1, 0, 1), 0.5);
        Assert.True(box.IsOpening, FieldAttention.TakenBy);
        Assert.True(Taps.GoOnUntil(Stage, () => box.IsOpen, 10), FieldAttention.TakenBy);
        return box;
    }

    /// <summary>
    /// Waits for the page, lets it stand for a second and presses the button of that name; First
    /// throws if there is none. The 2.5 seconds afterwards let the result arrive before the caller
    /// looks at balances or boxes.
    /// </summary>
    private void Press(string button)
    {
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        Stage.Play(1);
        SceneObject.Find<TreasureBoxPopupView>()!.Object.GetAllInChildren<Button>().First(one => one.Name == button).Press();
        Stage.Play(2.5);
    }

    /// <summary>It would open a page for whoever stands somewhere else, and does not see why.</summary>
    [Fact]
    public void NobodyOpensWithHisTailWhatHeDoesNotSee()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(12);
        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        Settle();
        var (box, right) = (Box("Box_Field")!, Camera.Main!.Object.Right);
        // Comes nearer from 12 units by a quarter of a unit at a time and stops at the first
        // touch, so that as little of him as possible is inside the trigger.
        for (var distance = 12f; !box.Object.GetInChildren<TriggerReceiver>()!.IsPlayerHere; distance -= 0.25f)
        {
            Walk(box.Object.Position + right * distance, 0);
            // He stands to the right of the box and looks further right, so his tail is what
            // reaches it first.
            Player.Object.LookAt(Player.Object.Position + right);
            Stage.Play(0.3);
        }
        // The box must be out of sight at this point, or the three seconds without an opening
        // would say nothing about the rule.
        Assert.False(TakenPlaces.IsSeen(box.Object.Position, out _));
        Stage.Play(3);
        Assert.False(box.IsOpen);
    }

    [Fact]
    public void ThePassBoughtAtABoxIsNoLongerSoldThere()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(3);
        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        Settle();
        Open("Box_Field");
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<NoAdsBanner>() is { Object.ActiveInHierarchy: true }, 5));
        var banner = SceneObject.Find<NoAdsBanner>()!;
        banner.Object.GetAllInChildren<Button>()[0].Press();
        Stage.Play(1);
        // The pass is granted while its own popup is still open. The banner is looked at only
        // after that popup has been closed.
        RVNoAdsManager.Grant();
        SceneObject.Find<RVNoAdsPopupView>()!.Object.GetAllInChildren<Button>().First(static one => one.Name == "BTN_Close").Press();
        Assert.True(Stage.PlayUntil(() => !banner.Object.ActiveSelf, 2));
    }

    [Fact]
    public void ABoxInTheFieldIsPaidOnceAndCountsOnlyWhenItIsTaken()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(3);
        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        Settle();
        var box = Open("Box_Field");
        // Leaving the page costs nothing: the count stays at 12 and the box is closed again.
        Press("BTN_Exit");
        Assert.Equal((12, false), (Left, box.IsOpen));

        WatchVideo(isReady: false);
        Assert.Equal((12, false, 0), (Left, box.IsOpen, Opened()));
        // The video starts and is then broken off. That uses up this box and counts as one opening
        // in the events, but the 12 that remain are not touched.
        WatchVideo(isReady: true);
        video.End!(false); // nothing was seen, so nothing was given
        Assert.True(Stage.PlayUntil(() => box.IsDestroyed, 5));
        Assert.Equal((12, 1), (Left, Opened()));

        Walk(new Vector3(20, 0, 0));
        TreasureBoxManager.TryCreateFieldBox_Loop(isForceSpawn: true);
        var (meat, amber) = (ECurrencyType.Meat.GetCurrency(), ECurrencyType.Amber.GetCurrency());
        // Stores the count of 12 before the second box, so that the listener has a record to load
        // when the amber arrives.
        SaveDataManager.SaveAll();
        CurrencyManager.AddOnChangeListener(ECurrencyType.Amber, NobodyHasOpenedItYet);
        Open("Box_Field");
        Press("BTN_SkipRv");
        // This box pays 60 meat and 6 amber, and only now does the count fall from 12 to 11.
        Assert.Equal((60, 6, 11), (ECurrencyType.Meat.GetCurrency() - meat, ECurrencyType.Amber.GetCurrency() - amber, Left));
        Assert.True(TreasureBoxManager.IsCooltimeSpawn);
        Assert.Null(Box("Box_Field"));
        Complaints.None(Stage.Errors);

        static int Opened() => EventCollector.GetEventCountWithParam(EGlobalEventType.OpenBox, (int)EConditionType.Field);

        // Walks 20 units off first, so that Open is a new approach to the same box. The button is
        // found through the cost view, and its name is handed to Press.
        void WatchVideo(bool isReady)
        {
            video.IsRewardedReady = isReady;
            Walk(box.Object.Position + new Vector3(20, 0, 0));
            Open("Box_Field");
            Press(SceneObject.Find<RVCostView>()!.Object.GetInChildren<Button>()!.Name);
        }

        // Whoever is killed between the box and its amber finds it closed.
        static void NobodyHasOpenedItYet(ECurrencyType currency, int balance)
        {
            // A new object is loaded instead of asking SaveDataManager, so that the stored count
            // is seen and not the one in memory.
            var kept = new TreasureBoxSaveData();
            kept.Load();
            Assert.Equal(12, kept.RemainOpenCount);
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0)]
    [InlineData(-2, 4)]
    [InlineData(6, 3)]
    [InlineData(-7, -5)]
    public void TheBoxOfABossStandsClearOfHisStones(float right, float ahead)
    {
        const float STONES = 8.8f;
        // Together with the 8.8 this forbids a ring from 7.0 to 10.6 units around the boss's home.
        // The case (-7, -5) asks for a place about 8.6 away, in the midst of that ring, so the box
        // has to be moved from there.
        const float HALF_A_CHEST = 1.8f;
        // Taken from the boss's parent, so it does not matter where he himself is standing; he may
        // even be inactive.
        var home = SceneObject
            .FindAll<EnemyCharacter>(includeInactive: true)
            .First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops)
            .Object.Parent!.Position;
        TreasureBoxManager.RegenTreasureBox(
            EConditionType.BossKill,
            home + new Vector3(right, 0, ahead),
            (int)EEnemyType.Special_Triceratops
        );
        var box = TreasureBoxManager.TryGetTreasureBoxObj(EConditionType.BossKill, (int)EEnemyType.Special_Triceratops);
        Assert.False(MathF.Abs(Vector3.Distance(box!.Object.Position, home) - STONES) < HALF_A_CHEST, $"{box.Object.Position - home}");
    }

    [Fact]
    public void TheBoxOfANewLevelWaitsUntilItHasBeenOpened()
    {
        TreasureBoxManager.Promise(10);
        Again();
        Walk(new Vector3(20, 0, 0)); // else it would open for him at once
        Settle();
        // The same level is promised again after the restart, and its box is then asked for as
        // well. There must still be only one.
        TreasureBoxManager.Promise(10);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 10);
        Assert.Single(SceneObject.FindAll<TreasureBoxObject>(), static box => box.Name == "Box_LevelUp");
        var gems = ECurrencyType.Gem.GetCurrency();
        Open("Box_LevelUp");
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        // Closes the page without a choice. The box has to stay and open once more when he comes
        // back.
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Walk(Box("Box_LevelUp")!.Object.Position + new Vector3(20, 0, 0));
        Open("Box_LevelUp");
        Press("BTN_SkipRv");
        Assert.Equal(20, ECurrencyType.Gem.GetCurrency() - gems);
        // After this restart neither the box nor another 20 gems may come.
        Again();
        Assert.Null(Box("Box_LevelUp"));
        Assert.Equal(20, ECurrencyType.Gem.GetCurrency() - gems);
    }

    [Fact]
    public void TwoBoxesSideBySideOpenOneAfterTheOther()
    {
        CharacterBase.DisableDamage();
        Settle();
        TreasureBoxManager.Promise(10);
        TreasureBoxManager.Promise(20);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 20);
        var both = SceneObject.FindAll<TreasureBoxObject>().FindAll(static box => box.Name == "Box_LevelUp");
        // Both lie on one spot, so he touches them together. He does not walk again after the
        // first is taken, and the second has to open by itself.
        both[1].Object.Position = both[0].Object.Position;
        Open("Box_LevelUp");
        Press("BTN_SkipRv");
        Assert.True(Stage.PlayUntil(static () => Box("Box_LevelUp") is { IsOpen: true }, 5));
        Press("BTN_SkipRv");
        Assert.Null(Box("Box_LevelUp"));
    }

    /// <summary>He touches it with his nose, his tail or his side, and it lies lengthwise or across.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(19)]
    public void WhoeverTouchesABoxOpensItHoweverLargeHeIs(int zone)
    {
        CharacterBase.DisableDamage();
        ZoneManager.UnlockZone(zone, immdiate: true, null);
        Player.ChangeScaleAndMat();
        Settle();
        var box = Templates.Copy(Assets.Load<TreasureBoxObject>("TreasureBox/Box_Boss")!);
        (box.Object.Position, box.Object.LocalScale) = (Player.Object.Position, Box("Box_Hidden")!.Object.LocalScale);
        var (chest, body) = (Hull(box.Object), Hull(Player.Object.GetInChildren<RaptorModel>()!.GetInChildren<Model>()!.Object));
        var receiver = box.Object.GetInChildren<TriggerReceiver>()!;
        // Eight directions with eight turns each make 64 contacts for a zone.
        for (var place = 0; place < 360; place += 45)
        {
            for (var turn = 0; turn < 360; turn += 45)
            {
                var side = Vector3.Transform(Vector3.UnitX, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(place)));
                Player.Object.LocalTurn = new Vector3(0, turn, 0);
                // Takes the box 30 units away before each contact. A touch left over from the turn
                // before would otherwise pass for a new one.
                box.Object.Position = Player.Object.Position + side * 30;
                Stage.Play(0.1);
                Assert.False(receiver.IsPlayerHere);
                // Adds both reaches, so that the hulls just meet: if he reaches 3 units towards
                // the box and the box 1 towards him, their centres lie 4 apart.
                box.Object.Position = Player.Object.Position + side * (Reach(body, side) + Reach(chest, -side));
                Stage.Play(0.1);
                Assert.True(receiver.IsPlayerHere, $"It lies at {place}° of him, who is turned by {turn}°");
            }
        }

        static Collider Hull(SceneObject model)
        {
            var hull = new Collider { Shape = Shape.Mesh };
            model.Add(hull);
            return hull;
        }

        // Asks for the hull's point nearest to a place 100 units out and measures how far it lies
        // along the direction. The direction must have length 1, or the result is no distance.
        static float Reach(Collider hull, Vector3 way) =>
            Vector3.Dot(hull.ClosestPoint(hull.Object.Position + way * 100) - hull.Object.Position, way);
    }

    /// <summary>It comes once in a life.</summary>
    [Fact]
    public void WhatIsInAHiddenBoxIsThePlayersBeforeItLiesOnTheGround()
    {
        Settle();
        var (hidden, gems) = (Count(), ECurrencyType.Gem.GetCurrency());
        Open("Box_Hidden");
        // Restarts with the box open and its page unanswered. The gems must be in the balance all
        // the same.
        Again();
        Settle();
        Assert.Equal(hidden - 1, Count());
        Assert.True(ECurrencyType.Gem.GetCurrency() > gems);

        // Counts inactive boxes, too, so that one in a land that is switched off does not look as
        // if it had been taken.
        static int Count() => SceneObject.FindAll<TreasureBoxObject>(includeInactive: true).Count(static box => box.Name == "Box_Hidden");
    }

    /// <param name="besideNest">Where it followed its hunter to his nest and fell.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(0f)]
    [InlineData(-5f)]
    public void ABeatenBossLetsGoOfABoxThatCanBeOpened(float? besideNest)
    {
        var boss = SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops);
        var nest = Player.Home!.Position;
        // Null leaves the boss where he is; 0 lays him on the nest, and -5 puts him five units to
        // its left as the camera sees it.
        if (besideNest is { } right)
            boss.Object.Position = nest + Camera.Main!.Object.Right * right;
        Beat(boss);
        Assert.InRange(Vector3.Distance(Box("Box_Boss")!.Object.Position, boss.Object.Position), 4, 10); // not under his meat
        // For a boss on the nest itself both rules meet: the box must keep clear of him and lie
        // more than 5 units from the nest.
        Assert.True(Vector3.Distance(Box("Box_Boss")!.Object.Position, nest) > 5);
        Open("Box_Boss");
        Press("BTN_SkipRv");
        Assert.Equal(11, Left);
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// Leaves the boss beaten, the player 20 units away and damage disabled, so that Open can
    /// follow at once. Other enemies are switched off before the fight and again after it.
    /// </summary>
    private void Beat(EnemyCharacter boss)
    {
        HideAllBut(boss);
        Walk(boss.Object.Position + new Vector3(-3, 0, -3), 0.1);
        var blow = new AttackData();
        blow.SetDamage(100000);
        // Runs on each check of PlayUntil: it clears what waits for a tap, heals the player and
        // strikes again, until TakeDamage returns true.
        bool HasFallen()
        {
            Taps.GoOn();
            Player.RestoreHPAll();
            return boss.TakeDamage(blow, Player);
        }
        Assert.True(Stage.PlayUntil(HasFallen, 20)); // somebody who stands there may have something to say first
        CharacterBase.DisableDamage(); // whoever has just lost opens no box
        Stage.Play(1); // leaps out of the picture
        Walk(boss.Object.Position + new Vector3(0, 0, 20));
        Settle();
        HideAllBut(boss); // a land that has woken meanwhile brings its own

        static void HideAllBut(EnemyCharacter boss)
        {
            foreach (var other in SceneObject.FindAll<EnemyCharacter>())
                other.Object.SetActive(other == boss); // whoever else bites would keep the box shut
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    [InlineData(180)]
    [InlineData(270)]
    public void NoBossLeavesHisBoxOnThePlayer(float side)
    {
        Settle();
        var boss = SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops);
        // Stands him 5.5 units from the boss, on a side turned by the given angle from the
        // camera's right. The four cases surround the boss, so a box that ignored the player would
        // risk landing close to him in one of them.
        Player.Object.Position =
            boss.Object.Position
            + Vector3.Transform(
                Camera.Main!.Object.Right * 5.5f,
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(side))
            );
        // Asks for the box without a fight, which would move the player from the place just
        // chosen.
        TreasureBoxManager.RegenTreasureBox(EConditionType.BossKill, boss.Object.Position, (int)boss.EnemyType);
        Assert.InRange(Vector3.Distance(Box("Box_Boss")!.Object.Position, Player.Object.Position), 3, 20);
    }

    [Fact]
    public void ABossLeavesTheSameBoxHoweverFarThePlayerHasCome()
    {
        UserManager.DEV_SetLevel(12);
        ZoneManager.UnlockZone(12, true, null);
        Settle();
        Beat(SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy.EnemyType == EEnemyType.Special_Triceratops));
        Open("Box_Boss");
        // Read after the box has opened, so that meat gained in the fight is not counted. The
        // difference must be 40, although he has reached level 12.
        var meat = ECurrencyType.Meat.GetCurrency();
        Press("BTN_SkipRv");
        Assert.Equal(40, ECurrencyType.Meat.GetCurrency() - meat);
    }

    [Fact]
    public void WhoeverStandsWhereABossLeavesHisBoxSeesHimFallFirst()
    {
        CharacterBase.DisableDamage();
        Settle();
        TreasureBoxManager.Promise(10);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 10);
        var box = Box("Box_LevelUp")!;
        // Read before the box is sent falling, so that he walks to the place where it lay.
        var place = box.Object.Position;
        DropItemEmitter.EmitItemPositionOnly(box, place);
        Walk(place + new Vector3(-1, 0, 1), 2.5);
        // He has been on his way for 2.5 seconds and is within reach, yet it must not have begun
        // to open. It then has 3 seconds to do so.
        Assert.False(box.IsOpening);
        Assert.True(Stage.PlayUntil(() => box.IsOpen, 3));
    }

    /// <summary>His dinosaur hunts by itself as soon as he rests.</summary>
    [Fact]
    public void WhoeverWaitsForABoxIsNotDraggedAway()
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.AB_AUTOHUNT_IDLE_THRESHOLD)!.value = "2";
        // Whatever was cached before the row changed has to go, or the old threshold could still
        // be in use.
        RemoteConfigCacher.Clear();
        RenewOnboardingManager.CompleteForced(RemoteConfig.AUTOHUNT_ONBOARDING.RemoteConfigAsInt());
        // Enters the chapter anew after the threshold and the onboarding have been set, so that it
        // starts with both.
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter1);
        Stage.Play(1);
        Settle();
        TreasureBoxManager.Promise(10);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 10);
        // Draws the finger 100 units across the screen and lets go, which is input from the player
        // followed by rest.
        Stage.Hand.Move(new Vector2(360, 400));
        Stage.Hand.Press();
        Stage.Frame();
        Stage.Hand.Move(new Vector2(360, 300));
        Stage.Frame();
        Stage.Hand.Release();
        Walk(Box("Box_LevelUp")!.Object.Position, 0.1);
        Assert.True(Stage.PlayUntil(static () => Box("Box_LevelUp")!.IsOpen, 3));
        // The counterpart to the box that opened: were there no hunt at all, nothing could have
        // dragged him away and the test would prove nothing. Popups are closed on each check, and
        // being unable to interact counts as hunting.
        static bool Hunts()
        {
            PopupManager.HideAllPopup();
            return !InteractionHelper.CanInteract();
        }
        // its prey strolls about, and may be too far away at first
        Assert.True(Stage.PlayUntil(Hunts, 60), "the dinosaur does not hunt at all");
    }
}
