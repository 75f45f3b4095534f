/*
 * Checks where the player can walk when lands are closed, opened or reached early, and that
 * progress which opens a way survives a restart. The walking tests take the direction from the
 * world's origin to a gate as the way out, and steer the stick along it with Run. The tests on
 * runes, the sea route and the second chapter write saved data or events first, and then restart
 * or change the scene, so that the game has to work out the rest when it loads.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>The ways out of where the player is, which must neither open too early nor stay closed.</summary>
public sealed class BorderTests : ChapterFixture
{
    private const int FRAMES = 180;

    /// <summary>
    /// Sideways distances from the middle of the road: a gap in the edge might lie beside the gate.
    /// </summary>
    private static readonly float[] s_besideTheRoad = [0, -5, 5];

    [Fact]
    public void AnEdgeStopsWhoIsTooYoungAndOpensWithTheLevel()
    {
        // The height is set to 0 so that the direction made from this point stays level.
        var gate = ZoneManager.GetUnlockCamTf(2)!.Position with { Y = 0 };
        Assert.All(s_besideTheRoad, aside => Assert.NotEqual(2, RunThrough(gate, aside)));
        // Adds a whole level's worth of experience, which is enough for the next level whatever he
        // had before.
        UserManager.Exp += UserManager.LevelData.MaxExp;
        Stage.Play(1);
        Settle();
        Assert.All(s_besideTheRoad, aside => Assert.Equal(2, RunThrough(gate, aside)));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhoHasSlippedOntoAClosedEdgeCanLeaveItAgain()
    {
        var gate = ZoneManager.GetUnlockCamTf(2)!.Position with { Y = 0 };
        var way = Vector3.Normalize(gate);
        // One unit before the gate. From there he may get no more than 1 unit further out, but at
        // least 5 back in.
        Walk(gate - way);
        var edge = Player.Object.Position;
        Run(way);
        Assert.InRange(Vector3.Distance(edge, Player.Object.Position), 0, 1);
        Run(-way);
        Assert.InRange(Vector3.Distance(edge, Player.Object.Position), 5, 50);
    }

    /// <summary>Quests pay once: without its rune the way over the sea would stay closed for ever.</summary>
    [Fact]
    public void ARuneThatAQuestHasPaidIsThereEvenIfItsDocumentIsLost()
    {
        var quest = QuestManager
            .GetSelectedQuestData()
            .First(static quest => (ERewardType)quest.reward_type is ERewardType.ChapterItem or ERewardType.Stone);
        var save = SaveDataManager.GetData<QuestSaveData>()!;
        // Marks the quest as done in the saved data without paying its reward. That is the state
        // after a lost document, and the restart must make up for the rune.
        save.CompleteQuest(quest.unique_id);
        save.Save();
        Assert.Empty(Runes());
        Again();
        Assert.Single(Runes());

        static IEnumerable<ChapterItemDef> Runes() =>
            StaticsChapterItem.GetAll().Where(static item => ChapterItemManager.IsActivated(item.ID));
    }

    /// <summary>A quest waits for that.</summary>
    [Fact]
    public void TheWayOverTheSeaCountsAsOpenEvenIfTheGameWasClosedWithTheLastRune()
    {
        // The eight stones are saved as gathered, but the opening of the sea route is not counted
        // with them. The restart must add that event, and just once.
        EventCollector.AddEventCount(EGlobalEventType.GatherStone, 8);
        EventCollector.SaveImmediately();
        Again();
        Assert.Equal(1, EventCollector.GetEventCount(EGlobalEventType.OpenSeaRoute));
    }

    [Fact]
    public void WhoGoesOverTheSeaEarlyIsFreeToWalkThereAndHasTheBuildingsThatWerePassedBy()
    {
        var zones = SaveDataManager.GetData<ZoneSaveData>()!;
        zones.SetUnlockZone(StageHelper.GetFirstZoneIdOfChapter(2), isLock: false);
        zones.Save();
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        Settle(static () => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame);
        var shore = Player.Object.Position;
        Run(Vector3.UnitZ);
        Assert.InRange(Vector3.Distance(shore, Player.Object.Position), 5, 50);
        Assert.True(BuildingManager.IsBuildingActive(BuildingIds.CAVE));
        Assert.True(EventCollector.HasEventCountWithParam(EGlobalEventType.Build, BuildingIds.FARM_MEAT));
        Complaints.None(Stage.Errors);
    }

    /// <summary>Whoever finds his own way would hang in the water beside it.</summary>
    [Fact]
    public void TheWayOverABridgeStaysOnIt()
    {
        UserManager.DEV_SetLevel(8);
        Settle();
        var corners = new List<Vector3>();
        Assert.True(Navigation.FindPath(new Vector3(35, 0, 63), new Vector3(207, 0, 62), corners));
        for (var i = 1; i < corners.Count; i++)
        {
            // Looks at a point every 0.25 units: corners 10 units apart give steps of 0.025, thus
            // 40 points. Each must have walkable ground within 0.2. If two corners coincide, the
            // step is infinite and one point is tested.
            for (var share = 0f; share < 1; share += 0.25f / Vector3.Distance(corners[i - 1], corners[i]))
                Assert.NotNull(Navigation.Nearest(Vector3.Lerp(corners[i - 1], corners[i], share), 0.2f));
        }
    }

    /// <returns>The zone where the player ends.</returns>
    private int RunThrough(Vector3 gate, float aside)
    {
        // The vector (Z, 0, -X) is at right angles to the way. For a way of (0, 0, 1) it is (1, 0,
        // 0), so aside 5 starts him 5 units towards positive X, ten units before the gate.
        var way = Vector3.Normalize(gate);
        Walk(gate - way * 10 + new Vector3(way.Z, 0, -way.X) * aside);
        Run(way);
        return Player.GetCurrentZoneIdentifier().zoneId;
    }

    /// <summary>
    /// Pushes once before each of the 180 frames, as the frame is played in the loop's step. The
    /// stick must be let go afterwards, or its last push could carry over into the next walk.
    /// </summary>
    private void Run(Vector3 way)
    {
        var stick = Player.CreateJoypadInputContext();
        stick.BeginControl();
        for (var frame = 0; frame < FRAMES; frame++, Stage.Frame())
            Taps.Push(stick, way);
        stick.EndControl();
        stick.FinishMoveFactor();
    }
}
