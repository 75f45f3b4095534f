using System.Numerics;
using Tallgrove.Tests.Game;
using Tallgrove.Tests.UI;

namespace Tallgrove.Tests.LiveOps;

/// <summary>Goats in the field of somebody who has come as far as zone 4.</summary>
public sealed class HuntInChapterTests : ChapterFixture
{
    private const int Zone = 4;
    private const int WinterSale = 10010;

    private static HuntingEvent Event => LiveOpsEventManager.GetEvent<HuntingEvent>()!;
    private static HuntingEventInst Hunt => Event.Inst!;
    private static HuntingEventBehaviour Field => SceneObject.Find<HuntingEventBehaviour>()!;
    private static List<HuntingEventEnemy> Animals => [.. SceneObject.FindAll<HuntingEventEnemy>().Where(static animal => !animal.IsDead)];

    private void Begin()
    {
        UserManager.DEV_SetLevel(7);
        for (var zone = 2; zone <= Zone; zone++)
            ZoneManager.UnlockZone(zone, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Zone);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400); // whoever lives there bites, too
        Settle();
        Player.RestoreHPAll();
        Refresh();
        Assert.True(Event.IsRunning, string.Join('\n', Stage.Errors));
    }

    private void Refresh()
    {
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, BuildingIds.NEST_01);
        Settle(static () => SceneObject.Find<HuntingEventChapterResource>().Exists() == Event.IsRunning);
    }

    private HuntingEventEnemy Meet()
    {
        var animal = Animals[0];
        Walk(animal.Object.Position);
        return animal;
    }

    private void Defeat(HuntingEventEnemy animal)
    {
        var blow = new AttackData();
        for (var blows = 0; !animal.IsDead && blows < 100; blows++)
        {
            animal.TakeDamage(blow, Player);
            Stage.Play(0.3);
        }
        Assert.True(animal.IsDead);
    }

    /// <summary>Whoever bites, it takes as many blows. It pays in bells, and nothing counts it as an enemy.</summary>
    [Fact]
    public void AGoatRunsIsCaughtAndComesAgain()
    {
        Begin();
        var goat = Meet();
        var (exp, health) = (UserManager.Exp, goat.RemainHPRatio);
        var blow = new AttackData();
        Assert.True(Stage.PlayUntil(() => goat.TakeDamage(blow, Player), 1)); // he bites, too
        Assert.False(goat.TakeDamage(blow, Player)); // not twice in a quarter of a second
        Assert.InRange(health - goat.RemainHPRatio, 0.04f, 0.3f);
        Defeat(goat);
        Assert.Equal((1, exp), (Hunt.Saved.KillNormal, UserManager.Exp));
        Stage.Play(1);
        Walk(goat.Object.Position, 2);
        Assert.True(UserManager.GetCargoAmount(ECurrencyType.GoatBell) > 0);
        Stage.Play(8);
        Assert.False(goat.Object.ActiveSelf);
        Complaints.None(Stage.Errors);
    }

    /// <summary>Then the end of the sale is due while the chapter is still being built.</summary>
    [Fact]
    public void AHuntIsInTheFieldThoughASaleHasEndedOvernight()
    {
        Begin();
        var sales = SaveDataManager.GetData<SaleEventSaveData>()!;
        sales.AddStartedEvent(WinterSale, 1, Time.UtcNow.AddDays(-2), Time.UtcNow.AddDays(-1));
        sales.Save();
        Again();
        Settle();
        Refresh();
        Assert.True(SceneObject.Find<HuntingEventChapterResource>().Exists());
        Complaints.None(Stage.Errors);
    }

    /// <summary>Auto bite would leave it half beaten.</summary>
    [Fact]
    public void TheGoldenBossIsAGreatFightUntilItHasGotAway()
    {
        Begin();
        var camp = Player.Object.Position;
        Field.DEV_ResetGoldEnemySpawnCooltime();
        Assert.True(Stage.PlayUntil(static () => Animals.Exists(IsBoss), 10));
        Walk(Animals.Find(IsBoss)!.Object.Position);
        Assert.True(Stage.PlayUntil(static () => Player.IsInGreatFight, 5));
        Walk(camp);
        Assert.True(Stage.PlayUntil(static () => !Player.IsInGreatFight, 5), "it is far away, and nothing may begin yet");

        static bool IsBoss(HuntingEventEnemy animal) => animal.EnemyType == EHuntingEnemyType.GoldBoss;
    }

    /// <summary>Somebody who runs straight after them, at the level at which hunts begin.</summary>
    [Fact]
    public void AChaseTakesLongEnoughToBeOneAndNotForever()
    {
        Begin();
        var (goat, begin) = (Meet(), Time.Now);
        var stick = Player.CreateJoypadInputContext();
        stick.BeginControl();
        Stage.PlayUntil(
            () =>
            {
                Taps.Push(stick, goat.Object.Position - Player.Object.Position);
                return goat.IsDead;
            },
            60
        );
        Assert.InRange(Time.Now - begin, 6, 30);
    }

    /// <summary>The first herd is free. Who was not chased goes when it is over, and a rush goes on after a restart.</summary>
    [Fact]
    public void AHerdComesOneByOneAndGoes()
    {
        Begin();
        var rush = Field.FieldRushController!;
        rush.TryPlayFieldRushRewardedVideo(Assert.True);
        Assert.False(Hunt.IsFreeFieldRush);
        Stage.Play(6);
        Assert.InRange(rush.EnemyCount, 8, 20); // what comes so slowly that the player sees one at a time is no herd
        Assert.True(Hunt.Saved.FieldRush!.IsValidForRestore);
        Stage.Play(rush.Scheduler.RushRemainSec + 1);
        Assert.Equal((0, null), (rush.EnemyCount, Hunt.Saved.FieldRush));

        var video = new LongVideo();
        Phone.Adverts = video;
        bool? comes = null;
        rush.TryPlayFieldRushRewardedVideo(isSeen => comes = isSeen);
        video.End!(false);
        Assert.True(Stage.PlayUntil(() => comes is not null, 5));
        Assert.Equal((false, 0, false), (comes, rush.EnemyCount, SimpleLoading.IsVisiblePartsOfScreen)); // the next one can be pressed
        Complaints.None(Stage.Errors);
    }

    /// <summary>Whether he stands before it or sees it from afar.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    public void TheButtonOverItsHouseTakesAPress(float distance)
    {
        Begin();
        Walk(SceneObject.Find<HuntingEventBuilding>()!.Object.Position - new Vector3(distance, 0, distance), 2);
        Settle();
        Assert.Empty(DeadButtons.Find());
        Stage.Tap(SceneObject.Find<BonusTimeButtonView>()!.Object.GetInChildren<Button>()!.Object);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<HuntingBonusTimePopupView>().Exists(), 2));
    }

    /// <summary>The next hunt begins at once, and brings its own.</summary>
    [Fact]
    public void TheEndTakesAllOfItAwayOnce()
    {
        Begin();
        var (goats, button) = (SceneObject.FindAll<HuntingEventEnemy>(includeInactive: true), SceneObject.Find<IngameHuntingButtonView>());
        Assert.True(goats.Count > 0 && button.Exists());
        Field.FieldRushController!.StartRush();
        Event.ShowPopup();
        Stage.Play(1);
        Stage.Skip(Hunt.EndDateUTC - Time.UtcNow);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<HuntingEndPopupView>().Exists(), 20));
        Settle();
        Assert.Equal(ECurrencyType.PteroWing, Hunt.Def.CurrencyType);
        Assert.All(goats, static goat => Assert.False(goat.Exists()));
        Assert.False(button.Exists());
        Assert.Single(SaveDataManager.GetData<HuntingEventSaveData>()!.EndedEvents);
        Complaints.None(Stage.Errors);
    }
}
