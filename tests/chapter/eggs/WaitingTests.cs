using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Eggs;

/// <summary>Eggs for whoever stands there already, and eggs that were on the way.</summary>
public sealed class WaitingTests : ChapterFixture
{
    private const int NEST = 2;

    private static Nest Nest => NestManager.GetNest(NEST)!;

    private void Sail(SceneSelector.EScene scene, string name)
    {
        SceneSelector.ChangeScene(scene);
        Assert.True(Stage.PlayUntil(() =>
        {
            Taps.GoOn();
            return Scenes.Active.Name == name && !SceneSelector.IsLoading && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        }, 120), $"{Scenes.Active.Name} {SceneSelector.IsLoading} {GameManager.CurrentStateKey} {string.Join('\n', Stage.Errors)}");
        Stage.Play(1);
    }

    [Fact]
    public void AnEggInTheArmsOfWhoSailsIsNotLost()
    {
        Walk(Nest.Object.Position, 2);
        Assert.True(Player.IsCarry && !Nest.HasEggObject);
        Sail(SceneSelector.EScene.Chapter2, "Chapter2_stage");
        Sail(SceneSelector.EScene.Chapter1, "stage");
        Assert.True(Player.IsCarry);
    }

    /// <summary>Also when the nest has laid the next one meanwhile: it comes later.</summary>
    [Fact]
    public void AnEggInTheArmsOfTheEggCollectorLiesInItsNestAgain()
    {
        Take();
        Sail(SceneSelector.EScene.Chapter2, "Chapter2_stage");
        Sail(SceneSelector.EScene.Chapter1, "stage");
        Assert.Equal(EEggType.Silver, Inst().EggType);
        Take();
        Again();
        Assert.Equal(EEggType.Silver, Inst().EggType);

        static NestDataInst Inst() => NestManager.GetDataInsts().Single(static inst => inst.NestIndex == 4);

        void Take()
        {
            Assert.True(NestManager.GetBehaviourHandler(4)!.TryGiveEggToCollector(out _));
            Stage.Skip(TimeSpan.FromHours(1));
            Stage.Play(1);
            Assert.Equal(EEggType.Bronze, Inst().EggType);
        }
    }

    /// <summary>Who stands on the nest when its egg comes.</summary>
    [Fact]
    public void WhoWaitsOnTheNestGetsTheEgg()
    {
        Walk(Nest.Object.Position, 2);
        Assert.True(Player.IsCarry);
        var house = EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 101);
        Walk(house.CareTransform.Position, 2);
        Assert.False(Player.IsCarry);
        house.SkipTimerAndHatch();
        Walk(house.CareTransform.Position + new Vector3(30, 0, 0));
        Walk(house.CareTransform.Position, 1);
        Assert.True(Stage.PlayUntil(() => { Taps.GoOn(); return !house.HasEgg; }, 30));
        Settle();
        Walk(Nest.Object.Position, 1);
        Assert.False(Nest.HasEggObject);
        Stage.Skip(TimeSpan.FromHours(10));
        Stage.Play(5);
        Assert.True(Player.IsCarry);
    }

    /// <summary>While he rests beside the nest, biting takes him over it again and again.</summary>
    [Fact]
    public void WhoWantsNoEggIsNotToldThatThereIsNoRoom()
    {
        Settle(); // the land's name has the notice's place
        var (house, land) = (EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 101), StaticsZone.Get(1)!.NameLocale.Locale());
        house.ReceiveEgg(MakeEgg());
        InteractionHelper.Register(IsFree);
        Walk(Nest.Object.Position, 0.5);
        Assert.NotEqual(LocaleKey.TOAST_NEST_FULL.Locale(), Told);
        InteractionHelper.Unregister(IsFree);
        Stage.Play(0.5);
        Assert.Equal(LocaleKey.TOAST_NEST_FULL.Locale(), Told);

        Walk(Nest.Object.Position + new Vector3(30, 0, 0));
        house.SkipTimerAndHatch();
        RenewOnboardingManager.ShowPath(Nest.Object, static () => true); // of a quest
        Walk(Nest.Object.Position, 0.5);
        Assert.Equal((LocaleKey.TOAST_NEST_READY.Locale(land), Nest.Object), (Told, GlobalNavigator.GetTarget(ENavigator.Target)));

        Walk(Nest.Object.Position + new Vector3(30, 0, 0));
        GlobalNavigator.Stop(ENavigator.Target);
        Walk(Nest.Object.Position, 0.5);
        Assert.Equal((LocaleKey.TOAST_NEST_READY_WAY.Locale(land), house.Object), (Told, GlobalNavigator.GetTarget(ENavigator.Target)));

        static bool IsFree() => false;
    }

    /// <summary>Though another waits in a land far away.</summary>
    [Fact]
    public void TheTrailToAReadyEggEndsWithIt()
    {
        ZoneManager.UnlockZone(4, immdiate: true, null);
        ZoneManager.ChangeMaxZone(4);
        BuildingManager.DEV_Active(2);
        Settle();
        var houses = EggHatcherManager.GetEggHatchers();
        Assert.True(houses.Count > 1);
        foreach (var house in houses)
        {
            house.ReceiveEgg(MakeEgg());
            house.SkipTimerAndHatch();
        }
        Walk(Nest.Object.Position, 0.5);
        var goal = GlobalNavigator.GetTarget(ENavigator.Target);
        var ready = houses.Single(house => house.Object == goal);
        Walk(ready.CareTransform.Position, 1);
        Assert.True(Stage.PlayUntil(() => { Taps.GoOn(); return !ready.HasEgg; }, 30));
        Settle();
        Assert.NotSame(goal, GlobalNavigator.GetTarget(ENavigator.Target));
    }

    [Fact]
    public void WhoCarriesAnEggIsToldWhereItGoesBeforeHeTakesAnother()
    {
        Walk(Nest.Object.Position, 2);
        Walk(Nest.Object.Position + new Vector3(15, 0, 0));
        Stage.Skip(TimeSpan.FromHours(10));
        Assert.True(Stage.PlayUntil(static () => Nest.HasEggObject, 5));
        Walk(Nest.Object.Position, 0.5);
        Assert.Equal((true, LocaleKey.ONBOARDING_BRING_EGGS.Locale()), (Nest.HasEggObject, Told));
    }

    [Fact]
    public void WhoStandsAmongAnimalsWithAnEggHearsOnceWhyNobodyBites()
    {
        Walk(Nest.Object.Position, 2);
        var prey = SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy is { ZoneID: 1, IsDead: false });
        Assert.True(Stage.PlayUntil(() =>
        {
            Walk(prey.Object.Position + new Vector3(1, 0, 1), 0.2);
            return Told == LocaleKey.TOAST_EGG_FIRST.Locale();
        }, 10), Told);
        Assert.Equal(1, prey.RemainHPRatio);

        Stage.Play(3);
        IngameToastMessage.Show("once is enough");
        for (var i = 0; i < 5; i++)
            Walk(prey.Object.Position + new Vector3(1, 0, 1), 1);
        Assert.Equal("once is enough", Told);
    }

    private static string? Told => SceneObject.Find<IngameToastMessageView>()?.GetInChildren<Label>()?.Text;

    /// <summary>The player was busy when he came to the golden egg.</summary>
    [Fact]
    public void WhoWasBusyCanStillOpenTheGoldenEgg()
    {
        UserManager.DEV_SetLevel(6);
        Stage.PlayUntil(static () => { Taps.GoOn(); return false; }, 40);
        Settle();
        RVEggManager.AddGetInfo(Chapter.CurrentChapter)!.Segment.Spawn(0, seconds: 600);
        RVEggNest? nest = null;
        Assert.True(Stage.PlayUntil(() => (nest = SceneObject.FindAll<RVEggNest>().FirstOrDefault(static nest => nest.HasSpawnedEgg)) is not null, 10), "no golden egg");
        Walk(nest!.Object.Position + new Vector3(15, 0, 0));
        InteractionHelper.Register(Busy);
        Walk(nest.Object.Position, 1);
        InteractionHelper.Unregister(Busy);
        Stage.Play(4);
        Assert.True(SceneObject.Find<RVEggPopupView>() is { Object.ActiveInHierarchy: true });

        static bool Busy() => false;
    }
}
