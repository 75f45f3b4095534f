/*
 * Checks what becomes of eggs while the player or the egg collector is between two places, and
 * what the player gets or is told when he waits at a nest. Sail changes the chapter and returns
 * when the new one can be played; the voyage tests use it twice, to go away and to come back. The
 * other tests walk on and off a nest and let the clock jump in between, since stepping on it anew
 * is what counts. The last one does the same with the golden egg and its popup.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Eggs;

/// <summary>Eggs for whoever waits for them, and eggs that were on the way.</summary>
public sealed class WaitingTests : ChapterFixture
{
    private const int NEST = 2;

    private static Nest Nest => NestManager.GetNest(NEST)!;

    /// <summary>
    /// Taps through whatever is shown until three things hold at once: the scene's name, the end of
    /// loading and the state InGame. The name alone could be right while loading still goes on. The
    /// message shows all three if 120 seconds were not enough.
    /// </summary>
    private void Sail(SceneSelector.EScene scene, string name)
    {
        SceneSelector.ChangeScene(scene);
        bool HasArrived() =>
            Scenes.Active.Name == name && !SceneSelector.IsLoading && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        Assert.True(
            Taps.GoOnUntil(Stage, HasArrived, 120),
            $"{Scenes.Active.Name} {SceneSelector.IsLoading} {GameManager.CurrentStateKey} {string.Join('\n', Stage.Errors)}"
        );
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
        // Nest 4 held Silver, the collector took it, and an hour later Bronze lay there. After the
        // voyage the Silver one must be back in front, instead of being lost with the collector's
        // way.
        Assert.Equal(EEggType.Silver, Inst().EggType);
        Take();
        // The same once more, but now the collector is interrupted by closing the game instead of
        // by a voyage.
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

    [Fact]
    public void WhoWaitsOnTheNestGetsTheEggWhenHeStepsOnItAgain()
    {
        Walk(Nest.Object.Position, 2);
        Assert.True(Player.IsCarry);
        var house = EggHatcherManager.GetEggHatchers().Single(static hatcher => hatcher.ID == 101);
        Walk(house.CareTransform.Position, 2);
        Assert.False(Player.IsCarry);
        // The first egg has to be out of the house, or there would be no room for the next and the
        // nest would keep it for that reason.
        house.SkipTimerAndHatch();
        Walk(house.CareTransform.Position + new Vector3(30, 0, 0));
        Walk(house.CareTransform.Position, 1);
        Assert.True(Taps.GoOnUntil(Stage, () => !house.HasEgg, 30));
        Settle();
        Walk(Nest.Object.Position, 1);
        Assert.False(Nest.HasEggObject);
        Stage.Skip(TimeSpan.FromHours(10));
        Stage.Play(5);
        // The new egg has been laid under his feet, yet he does not get it: he must leave the nest
        // and step onto it again.
        Assert.Equal((true, false), (Nest.HasEggObject, Player.IsCarry));
        Walk(Nest.Object.Position + new Vector3(15, 0, 0));
        Walk(Nest.Object.Position);
        Assert.True(Player.IsCarry);
    }

    /// <summary>The only house is kept for the egg in his arms.</summary>
    [Fact]
    public void WhoComesForAnEggThatNoHouseHasRoomForIsToldSo()
    {
        Walk(Nest.Object.Position, 2);
        Walk(Nest.Object.Position + new Vector3(15, 0, 0));
        Stage.Skip(TimeSpan.FromHours(10));
        Assert.True(Stage.PlayUntil(static () => Nest.HasEggObject, 5));
        // Shows that the message was not already there, so that finding it below is due to his
        // visit.
        Assert.NotEqual(LocaleKey.TOAST_NEST_FULL.Locale(), Told);
        Walk(Nest.Object.Position, 0.5);
        Assert.Equal((true, LocaleKey.TOAST_NEST_FULL.Locale()), (Nest.HasEggObject, Told));
    }

    private static string? Told => SceneObject.Find<IngameToastMessageView>()?.GetInChildren<Label>()?.Text;

    /// <summary>He was busy when he came to it, and its time is over while he thinks about it.</summary>
    [Fact]
    public void TheGoldenEggWaitsForWhoIsAskedAboutIt()
    {
        UserManager.DEV_SetLevel(6);
        // The condition is never true, so this taps on for the full 40 seconds to clear away what
        // nine tenths of a new level's pages would leave standing.
        Taps.GoOnUntil(Stage, static () => false, 40);
        Settle();
        var egg = RVEggManager.AddGetInfo(Chapter.CurrentChapter)!;
        egg.Segment.Spawn(0, seconds: 600);
        Stage.Play(2); // it may have lain somewhere else
        var nest = SceneObject.FindAll<RVEggNest>().Single(static nest => nest.HasSpawnedEgg);
        Walk(nest.Object.Position + new Vector3(15, 0, 0));
        // He arrives while he counts as busy, so nothing may open yet. Once he is free, the popup
        // must come although he has not stepped onto the nest again.
        InteractionHelper.Register(Busy);
        Walk(nest.Object.Position, 1);
        InteractionHelper.Unregister(Busy);
        Stage.Play(4);
        Assert.True(SceneObject.Find<RVEggPopupView>() is { Object.ActiveInHierarchy: true });

        // Uses up all 600 seconds for which the egg was spawned. It must stay as long as the
        // question is open, and go within 6 seconds after the popup is closed.
        egg.Segment.Pass(600);
        Stage.Play(6);
        Assert.True(egg.IsSpawned, "it has gone before he could answer");
        PopupManager.HideAllPopup();
        Assert.True(Stage.PlayUntil(() => !egg.IsSpawned, 6));

        static bool Busy() => false;
    }
}
