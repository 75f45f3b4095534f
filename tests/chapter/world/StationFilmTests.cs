/*
 * Plays the station films of chapter 1 and checks what is seen meanwhile and what is recorded at
 * the end. The first test sets the marks of two stations so that one film is still due, and keeps
 * changing the zone while it runs. The second forces the films and only waits.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class StationFilmTests : ChapterFixture
{
    private const int Level = 18;
    private const int Station = 110;
    private const int StationZone = 5;
    private const int ShipZone = 4;
    private const int FarAway = 1;

    private static bool IsShipThere => ZoneManager.GetZone(ShipZone)!.Object.ActiveSelf;

    private static void Enter(int zone) =>
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Test");

    /// <summary>It is shown only once.</summary>
    [Fact]
    public void WhoWalksAwayStillSeesWhatTheShipGets()
    {
        UserManager.DEV_SetLevel(Level);
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        Enter(StationZone);
        BuildingManager.DEV_Active(BuildingIds.STATION_1_2);
        BuildingManager.DEV_Active(BuildingIds.GENERATOR_SHIP);
        Stage.Play(3);
        Settle();
        // Both stations count as rewarded, but 110 is left unwatched, so its film is the one that
        // TryPlayDirect still finds due among them.
        foreach (var station in GeneratorQuestManager.GetQuestInfoFromChapter(1)!.BuildingInfos.Take(2))
            (station.Segment.IsRewarded, station.Segment.IsWatchedDirect) = (true, station.ID != Station);
        Assert.True(GeneratorQuestManager.TryPlayDirect(1, null));
        bool ComesWithShip()
        {
            // Each check moves him, from zone 1 to 2 or from elsewhere to 1. The ship's zone is 4,
            // so if it is active, it was not his own step that woke it.
            Enter(ZoneManager.GetCurStage() == FarAway ? FarAway + 1 : FarAway);
            return IsShipThere;
        }
        Assert.True(Stage.PlayUntil(ComesWithShip, 30));
        Assert.True(Stage.PlayUntil(static () => !GeneratorQuestManager.IsPlayingDirect, 30));
        // He is still in zone 1 or 2, so the ship's zone has to be switched off again after the
        // film.
        Assert.False(IsShipThere);
    }

    [Fact]
    public void MakersCanSeeAllOfThemAtOnce()
    {
        GeneratorQuestManager.DEV_PlayForcedDirect(1);
        Assert.True(GeneratorQuestManager.IsPlayingDirect);
        Assert.True(Stage.PlayUntil(static () => !GeneratorQuestManager.IsPlayingDirect, 120));
        var quest = GeneratorQuestManager.GetQuestInfoFromChapter(1)!;
        Assert.True(
            quest.IsWatchedDirect && quest.BuildingInfos.All(static station => station is { IsRewarded: true, IsWatchedDirect: true })
        );
    }
}
