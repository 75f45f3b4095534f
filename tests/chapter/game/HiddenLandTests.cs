/*
 * Walks a level 18 player between distant zones, so that lands go inactive and wake again, and
 * checks that what stands there still works and looks as it did. OpenAllZones has to run before
 * the first Visit, and a building is checked for sleep only after a visit elsewhere. Visit brings
 * the player to a zone's nest and settles, and Find and WordsAt then read the buildings' scene
 * objects. Where a test restarts the game with Again, it saves first and opens the zones anew
 * afterwards.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>Lands that are far from the player sleep, and what stands there with them.</summary>
public sealed class HiddenLandTests : ChapterFixture
{
    private const int Level = 18;
    private const int Home = 1;
    private const int FarmZone = 3;
    private const int ShipZone = 4;
    private const int FarAway = 7;

    private void OpenAllZones()
    {
        // The hold this returns is not kept, so no test here lifts the protection again.
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(Level);
        // Runs from 2 through 18. Zone 1, Home, is not among those unlocked here.
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        Settle();
    }

    private void Visit(int zone)
    {
        // Inactive nests are included because the zone may still be asleep when the walk to it
        // begins.
        Walk(ZoneManager.GetZone(zone)!.Object.GetInChildren<Nest>(includeInactive: true)!.Object.Position + new Vector3(0, 0, 8), 2);
        Settle();
    }

    private static SceneObject Find(int building) => BuildingManager.GetBuildingTF(building)!;

    private static List<string> WordsAt(int building) => Find(building).GetAllInChildren<Label>().ConvertAll(static label => label.Text);

    [Fact]
    public void WhatRisesThereServesWhoeverComes()
    {
        OpenAllZones();
        foreach (var (id, zone) in new[] { (BuildingIds.FARM_MEAT, FarmZone), (BuildingIds.GENERATOR_SHIP, ShipZone) })
        {
            // Going to zone 7 and then home leaves the wanted zone asleep, which the assertion
            // confirms. The building is therefore raised inside a sleeping land, and only the
            // visit after that wakes it.
            Visit(FarAway);
            Visit(Home);
            Assert.False(Find(id).ActiveInHierarchy);
            BuildingManager.ForcedActiveBuilding(id);
            Visit(zone);
            Assert.DoesNotContain("", WordsAt(id));
            Walk(Find(id).GetInChildren<BuildingModel>()!.TriggerReceiver!.Object.Position, 1);
            Assert.True(Find(id).Get<BuildingBase>()!.IsInteracting, $"{id} does not hear who comes");
        }
    }

    /// <summary>Figures and sparks forget what they did while they are switched off.</summary>
    [Fact]
    public void AllLooksAsItWasLeft()
    {
        OpenAllZones();
        var homes = new[] { (FarmZone, new[] { BuildingIds.FARM_MEAT }), (ShipZone, [BuildingIds.GENERATOR_SHIP, BuildingIds.NEST_03]) };
        foreach (var (zone, buildings) in homes)
        {
            Visit(zone);
            foreach (var id in buildings)
                BuildingManager.ForcedActiveBuilding(id);
            Settle();
        }
        // The flag is set straight on the quest's segment, so the ship is told to Refresh
        // afterwards.
        GeneratorQuestManager.GetQuestInfoFromChapter(1)!.BuildingInfos[0].Segment.IsRewarded = true; // a jar
        Find(BuildingIds.GENERATOR_SHIP).Get<Building_GeneratorShip>()!.Refresh();
        var house = Find(BuildingIds.NEST_03).GetInChildren<EggHatcher>()!;
        house.ReceiveEgg(MakeEgg());
        house.SetCaring(true);
        Stage.Play(2);
        // The loop ended in zone 4, so the ship's looks must be taken here, before the player
        // leaves. The farm's are taken on the next visit, and both are compared after he has been
        // away.
        var ship = Looks(ShipZone);
        Visit(FarmZone);
        var farm = Looks(FarmZone);
        Visit(Home);
        Visit(FarmZone);
        Assert.Equal(farm, Looks(FarmZone));
        Visit(ShipZone);
        Assert.Equal(ship, Looks(ShipZone));

        // Gives one line for each animator with its current state and one for each particle system
        // with whether it plays. The lists are compared in order, so a missing or additional
        // figure fails the test as well.
        static List<string> Looks(int zone) =>
            ZoneManager
                .GetZone(zone)!
                .Object.GetAllInChildren<BuildingBase>()
                .SelectMany(static building =>
                    building
                        .Object.GetAllInChildren<Animator>()
                        .Select(static figure => $"{figure}: {figure.Current.Name}")
                        .Concat(building.Object.GetAllInChildren<Particles>().Select(static sparks => $"{sparks}: {sparks.IsPlaying}"))
                )
                .ToList();
    }

    /// <summary>And sinks when its time is over.</summary>
    [Fact]
    public void AGoldenEggsNestRisesAgainForWhoeverComesBack()
    {
        OpenAllZones();
        // Spawn is given 2 for zone 3: it counts from zero, while GetZone counts from one.
        RVEggManager.AddGetInfo(Chapter.CurrentChapter)!.Segment.Spawn(FarmZone - 1, seconds: 600);
        // Without this the nest would not be there to find after Again.
        SaveDataManager.GetData<RVEggSaveData>()!.Save();
        // The second round shows that waking works repeatedly, not just the first time.
        for (var visit = 0; visit < 2; visit++)
        {
            Visit(FarAway);
            Visit(Home);
            Assert.False(Nest().ActiveInHierarchy);
            Visit(FarmZone);
            Assert.Equal(1, Size());
        }
        Again();
        OpenAllZones();
        Visit(FarmZone);
        Assert.Equal(1, Size());

        // Uses up the whole 600 seconds given at Spawn. The nest then has 8 seconds to shrink
        // below a tenth and one more to switch itself off.
        RVEggManager.AddGetInfo(Chapter.CurrentChapter)!.Segment.Pass(600);
        Assert.True(Stage.PlayUntil(static () => Size() < 0.1f, 8));
        // ActiveSelf is asked because ActiveInHierarchy would also be false if merely the land
        // slept.
        Assert.True(Stage.PlayUntil(static () => !Nest().ActiveSelf, 1));

        // Looked up anew at each call, so it also finds the nest of the scene that Again has made.
        static SceneObject Nest() => ZoneManager.GetZone(FarmZone)!.Object.GetInChildren<RVEggNest>(includeInactive: true)!.Object;
        static float Size() => Nest().Child("root")!.LocalScale.X;
    }

    /// <summary>To the ship.</summary>
    private void ComeBackWithAllRunes()
    {
        OpenAllZones();
        BuildingManager.ForcedActiveBuilding(BuildingIds.GENERATOR_SHIP);
        // The runes are written into the save data and saved before Again, so the ship meets them
        // as already owned when the next start builds it.
        var runes = SaveDataManager.GetData<ChapterItemSaveData>()!;
        foreach (var rune in StaticsChapterItem.GetAll().Where(static rune => rune.ItemType == EChapterItemType.Runestone))
            runes.Activate(rune.ID);
        runes.Save();
        Again();
        OpenAllZones();
    }

    /// <summary>It is built before the place of the runes.</summary>
    [Fact]
    public void TheShipStillKnowsTheRunesAtTheNextStart()
    {
        ComeBackWithAllRunes();
        Visit(ShipZone);
        Assert.Contains(LocaleKey.SHIP_INTERACTION_GENERATOR.Locale(), WordsAt(BuildingIds.GENERATOR_SHIP));
    }

    [Fact]
    public void TheShipGoesOnWaitingForWhoeverPutsTheDownloadOff()
    {
        ComeBackWithAllRunes();
        // Sets both flags on each station, so that no step of the quest is left to stand between
        // the player and the portal.
        foreach (var station in GeneratorQuestManager.GetQuestInfoFromChapter(1)!.BuildingInfos)
            station.Segment.IsRewarded = station.Segment.IsWatchedDirect = true;
        Visit(ShipZone);
        Walk(Find(BuildingIds.GENERATOR_SHIP).GetInChildren<BuildingModel>()!.TriggerReceiver!.Object.Position, 1);
        var way = SceneObject.Find<PortalView>()!;
        way.BTN_IntoPortal.Press();
        // The pattern is also false while no popup exists yet, so waiting for it does not throw.
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<AssetDownloadPopup>() is { IsShowing: true }, 5));
        SceneObject.Find<AssetDownloadPopup>()!.BTN_NotNow.Press();
        Stage.Play(1);
        Assert.True(way.Object.ActiveInHierarchy);
    }
}
