/*
 * Plays out fights with the first boss, from coming too near to its return after death. The tests
 * settle the chapter, walk to a place measured from the boss and then let time pass or deal blows
 * themselves. Find looks the boss up anew at each call, Pace reads how fast the player's dinosaur
 * is animated, and Beat kills the boss and lets everything that follows play out. Waits have a
 * limit, so a fight that never gets there fails instead of hanging.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>The boss of the first zone.</summary>
public sealed class BossTests : ChapterFixture
{
    private const EEnemyType BOSS = EEnemyType.Special_Triceratops;

    /// <summary>
    /// Inactive ones are included, so the boss is found also when its object is switched off.
    /// Throws if there is none.
    /// </summary>
    private static EnemyCharacter Find() =>
        SceneObject.FindAll<EnemyCharacter>(includeInactive: true).First(static enemy => enemy.EnemyType == BOSS);

    /// <summary>A beginner has come too near, looks on for two seconds while he is bitten, and then runs.</summary>
    [Fact]
    public void TheBossLetsGoOfWhoRunsHome()
    {
        Settle();
        Walk(Find().Object.Position + new Vector3(5, 0, 0), 0);
        // Waits for the first bite, so that the flight starts out of a real fight.
        Assert.True(Stage.PlayUntil(static () => Player.RemainHPRatio < 1, 15));
        Stage.Play(2);
        var (home, way) = (EggHatcherManager.FindNearestHome(Player.Object.Position)!.Position, Player.CreateAutoHuntContext()!);
        // Is asked again and again by PlayUntil, and each time renews the order to walk; it holds
        // within 3 m of home.
        bool IsHome()
        {
            way.MoveToDestination(home);
            return Vector3.Distance(Player.Object.Position, home) < 3;
        }
        Assert.True(Stage.PlayUntil(IsHome, 10));
        Assert.Equal((false, false), (Player.IsDead, Find().IsRivalOf(Player)));
    }

    /// <summary>As it does by itself for whoever rests.</summary>
    [Fact]
    public void TheDinosaurStandsWhereItHasArrived()
    {
        Settle();
        CharacterBase.DisableDamage();
        Player.CreateAutoHuntContext().MoveToDestination(Player.Object.Position + new Vector3(0, 0, 6));
        // It has to be seen moving first, otherwise the wait for a standstill would be over before
        // the first step.
        Assert.True(Stage.PlayUntil(static () => Pace > 0, 1));
        Assert.True(Stage.PlayUntil(static () => Pace == 0, 5), "it runs on the spot");
    }

    /// <summary>
    /// The fastest of all animators below the model, so one that still runs is enough to be
    /// noticed. There must be at least one.
    /// </summary>
    private static float Pace =>
        Player
            .Object.GetInChildren<CharacterModel>()!
            .Object.GetAllInChildren<Animator>()
            .Max(static animator => animator.GetFloat(AnimData.CreateFloat(EAnimType.MoveSpeed, 0).Hash));

    /// <summary>His dinosaur does not look for other prey.</summary>
    [Fact]
    public void WhoLetsGoOfTheStickBitesOn()
    {
        RenewOnboardingManager.CompleteForced("AUTOHUNT_ONBOARDING".RemoteConfigAsInt());
        Settle();
        CharacterBase.EnableZeroDamage();
        Stage.Drag(Interface.Size / 2, Interface.Size / 2 + new Vector2(0, 100));
        Walk(Find().Object.Position + new Vector3(3, 0, 0));
        // Long enough that a last bite from the walk cannot pass for a recent one below.
        Stage.Play(30);
        Assert.True(
            Player.IsInGreatFight && Time.Now - Player.LastDealDamageTime < 2,
            $"{Vector3.Distance(Player.Object.Position, Find().Object.Position)} m from the boss"
        );
    }

    /// <summary>With its next blow, also when another animal wants to stand where its charge ends.</summary>
    [Fact]
    public void WhoHasChargedPastThePlayerTurnsRound()
    {
        Settle();
        CharacterBase.EnableZeroDamage();
        Walk(Find().Object.Position + new Vector3(3, 0, 0));
        var boss = Find().Object;
        var other = SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy != Find() && !enemy.IsDead);
        var back = 0f;
        var longest = 0f;
        // For 20 seconds the other animal is put back in every frame, half a metre behind the boss
        // as seen from the player, just where a charge would end.
        for (var end = Time.Now + 20; Time.Now < end; Stage.Frame())
        {
            other.TakeDamage(new AttackData(), Player);
            other.Object.Position = boss.Position + Vector3.Normalize(boss.Position - Player.Object.Position) / 2;
            // The product is negative while the player is behind the boss: 2 m behind gives -2.
            // That time adds up, and a single frame with the player in front sets it back to 0.
            back = Vector3.Dot(Player.Object.Position - boss.Position, boss.Forward) < 0 ? back + Time.Delta : 0;
            longest = MathF.Max(longest, back);
        }
        // The lower bound shows that the boss did run past at least once; without it a boss that
        // never charges would pass.
        Assert.InRange(longest, 0.1f, 3);
    }

    /// <summary>Beside the cards, where its head is hidden, but not over empty ground.</summary>
    [Theory]
    [InlineData(-80, false)]
    [InlineData(30, true)]
    [InlineData(360, true)]
    [InlineData(600, true)]
    [InlineData(680, true)]
    [InlineData(870, false)]
    public void TheHealthOfABossHangsOverTheBoss(float place, bool isThere)
    {
        Settle();
        CharacterBase.EnableZeroDamage();
        Walk(Find().Object.Position + new Vector3(3, 0, 0));
        Assert.True(Stage.PlayUntil(static () => Player.IsInGreatFight && SceneObject.Find<EnemyInfoPanelPoolObj>() is not null, 10));
        var (boss, camera) = (Find().Object, Camera.Main!);
        // Shifts the boss sideways by a hundredth of what is missing on the screen: 240 short
        // moves it by 2.4. Done anew for 90 frames, this also makes up for the steps of the boss
        // itself.
        for (var frame = 0; frame < 90; frame++, Stage.Frame())
            boss.Position += camera.Object.Right * ((place - camera.ToScreen(boss.Position).X) / 100);
        var panel = camera.ToScreen(SceneObject.Find<EnemyInfoPanelPoolObj>()!.GetEnemyInfoView()!.Object.Position).X;
        // Must lie between 100 and 620 just when it is expected, and then less than 170 from the
        // boss. For place 680 that leaves 510 to 620, for place 30 it leaves 100 to 200.
        Assert.True(isThere == panel is > 100 and < 620 && (!isThere || MathF.Abs(panel - place) < 170), $"{panel}");
    }

    [Fact]
    public void NobodyIsHurtDuringAFilm()
    {
        Settle();
        var blow = new AttackData();
        blow.SetDamage(1);
        var film = MainScreen.Hide();
        Assert.False(Player.TakeDamage(blow, Find()));
        film.Expire();
        // The same blow counts once the film is over, so it was the film that held it back.
        Assert.True(Player.TakeDamage(blow, Find()));
    }

    /// <summary>
    /// The first Settle makes the boss ready to be hit, and the second lets its feast and its drops
    /// come, so callers can look at the result at once.
    /// </summary>
    private void Beat()
    {
        Settle();
        var blow = new AttackData();
        blow.SetDamage(10000000);
        Find().TakeDamage(blow, Player);
        Assert.True(Find().IsDead);
        Settle();
    }

    /// <summary>Its feast puts the feast of a level off, and has to let it come.</summary>
    [Fact]
    public void LevelsGoOnAfterTheFirstBoss()
    {
        Beat();
        // As much experience as the whole present level takes, so it is enough from any point
        // within it.
        UserManager.Exp += UserManager.LevelData.MaxExp;
        Assert.True(
            Stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.LevelUp, 15),
            "a new level opens nothing any more"
        );
    }

    /// <summary>It is more than the cheeks hold, and he has to go home in between.</summary>
    [Fact]
    public void NothingThatTheBossLeavesIsLost()
    {
        Settle();
        var place = Find().Object.Position;
        Walk(place + new Vector3(3, 0, 0));
        // Emptied right before the blow, so that the cargo afterwards comes from this boss alone.
        UserManager.ClearCargoAll();
        Beat();
        CharacterBase.DisableDamage(); // nobody else shall leave anything
        Walk(new Vector3(0, 0, -36), 60);
        // Only meat near the place of the boss counts, so that what lies elsewhere does not mix
        // in.
        var lying = SceneObject
            .FindAll<Item>()
            .Where(item => item.ItemType == EItemType.Meat && Vector3.Distance(item.Object.Position, place) < 12)
            .Sum(static item => item.CurrencyValue);
        // If nothing were left lying, the cheeks would have held it all and the test would show
        // nothing.
        Assert.NotEqual(0, lying);
        // Carried and lying meat together must make up the whole drop; of 50 with 30 carried, 20
        // have to lie there. Any other kind has to be in the cargo in full.
        foreach (var drop in StaticsEnemyUnit.GetDataByType(BOSS)!.DropItemGroup!.Self)
            Assert.Equal(
                drop.TotalValue,
                UserManager.GetCargoAmount(CurrencyKind.All.First(kind => kind.Value.Drop == drop.Type).Key)
                    + (drop.Type == EDropItemType.Meat ? lying : 0)
            );
    }

    [Fact]
    public void TheBossComesBackWhileTheGameIsClosed()
    {
        Beat();
        Stage.Play(3);
        var delay = StaticsEnemyUnit.GetDataByType(BOSS)!.GenDelaySec;
        // Closes the game until about 100 seconds before the return. A delay that began anew would
        // not be over within the 110 seconds granted below, as long as it is longer than that.
        Again(TimeSpan.FromSeconds(delay - 100));
        Settle();
        Assert.True(Find().IsDead);
        Walk(Find().Object.Position + new Vector3(15, 0, 0));
        Assert.True(Stage.PlayUntil(static () => !Find().IsDead, 110), "its time began anew");
    }

    [Fact]
    public void WhoChallengesABossSeesItFromFartherAwayUntilItIsBeaten()
    {
        Settle();
        // Measured before he comes near, as the yardstick for both checks.
        var usual = Distance();
        Walk(Find().Object.Position + new Vector3(8, 0, 0), 3);
        Assert.True(Distance() > usual * 1.2f, $"{usual} before, {Distance()} beside the boss");
        Beat();
        Stage.Play(3);
        Assert.Equal(usual, Distance(), 0.5f);

        static float Distance() => Vector3.Distance(Camera.Main!.Object.Position, Player.Object.Position);
    }

    /// <summary>Bubbles and the labels of helpers hung before the boss, and before the marks on the ground.</summary>
    [Fact]
    public void WhoFightsABossSeesThroughWhatOthersSay()
    {
        Settle();
        var blow = new AttackData();
        Walk(Find().Object.Position + new Vector3(13, 0, 0), 0.5);
        // Nearness alone dims nothing; only the blows that follow begin the great fight.
        Assert.Equal((1, 1), (SeenShare<SpeechBubbleCanvas>(), SeenShare<BotHUDCanvas>()));
        // No damage is set on the blow; it is there to make the two opponents.
        Find().TakeDamage(blow, Player);
        Player.TakeDamage(blow, Find());
        Stage.Play(0.5);
        Assert.InRange(SeenShare<SpeechBubbleCanvas>(), 0.1f, 0.4f);
        Assert.InRange(SeenShare<BotHUDCanvas>(), 0.1f, 0.4f);
        var film = MainScreen.Hide();
        // During a film the bubbles must be in full view although the fight goes on, and dim again
        // once it has expired.
        SpeechBubbleManager.SetVisible(true); // it is about what somebody says
        Stage.Play(0.5);
        Assert.Equal(1, SeenShare<SpeechBubbleCanvas>());
        film.Expire();
        Stage.Play(0.5);
        Assert.InRange(SeenShare<SpeechBubbleCanvas>(), 0.1f, 0.4f);
        // At 18 m the fight still counts but the bubbles are clear again, so the distance matters
        // as well as the fight.
        Walk(Find().Object.Position + new Vector3(18, 0, 0), 0.5);
        Assert.Equal((true, 1), (Player.IsInGreatFight, SeenShare<SpeechBubbleCanvas>()));
        Walk(Find().Object.Position + new Vector3(13, 0, 0), 0.5);
        Assert.InRange(SeenShare<SpeechBubbleCanvas>(), 0.1f, 0.4f);
        Beat();
        Assert.Equal((1, 1), (SeenShare<SpeechBubbleCanvas>(), SeenShare<BotHUDCanvas>()));

        // A fade may sit on any parent, so the shares are multiplied all the way up: 0.5 below 0.5
        // gives 0.25. Objects without a group count as 1.
        static float SeenShare<T>()
            where T : SceneComponent
        {
            var share = 1f;
            for (var at = SceneObject.Find<T>()!.Object; at is not null; at = at.Parent)
                share *= at.Get<CanvasGroup>()?.Alpha ?? 1;
            return share;
        }
    }

    [Fact]
    public void AFriendAsksForAFavourAlsoInAGreatFight()
    {
        Settle();
        Assert.True(NPC.TryGetNPC(1, out var friend));
        friend.OnQuestReady(1);
        // Counted beforehand, because earlier meetings with the same friend are in the number too.
        var (blow, before) = (new AttackData(), Meetings());
        Find().TakeDamage(blow, Player);
        Player.TakeDamage(blow, Find());
        Assert.True(Player.IsInGreatFight);
        Walk(friend.Object.Position + new Vector3(2.5f, 0, 0), 1);
        // Exactly one more: the friend must speak up despite the fight, and only once.
        Assert.Equal(before + 1, Meetings());

        static long Meetings() => EventCollector.GetEventCountWithParam(EGlobalEventType.FindNPC, 1);
    }
}
