/*
 * Opens the world map at several window sizes and stages of the game and checks that the pin and
 * the lands fit in, that a pressed land gives the right answer, and that the pages agree with the
 * field. Each test sets up the window or the player before it reads the views, and where the pin
 * moves, the map is shown anew before each UpdatePlayerPosition.
 */
using System.Numerics;
using Corvane.Engine.Landscape;

namespace Tallgrove.Tests.Game;

public sealed class WorldMapTests() : GameFixture(Load)
{
    [Theory]
    [InlineData(960, 1280)]
    [InlineData(720, 1280)]
    [InlineData(720, 1680)]
    public void ThePinIsSeenWholeWhereverThePlayerIs(float width, float height)
    {
        Interface.Resize(new Vector2(width, height), 1);
        WorldMapManager.ShowWorldMap();
        var map = SceneObject.Find<WorldMapView>()!;
        // The picture below the point is measured, since the point itself says nothing about how
        // far the pin reaches.
        var pin = map.RTF_PlayerPoint.Object.GetInChildren<Image>()!.Object.Rect!;
        foreach (var zone in StageHelper.GetAllZoneDefs())
        {
            map.Show();
            map.UpdatePlayerPosition(zone.Chapter, zone.Stage, EZoneType.Normal);
            Stage.Play(0.4); // at its highest
            var (seen, window) = (pin.Bounds, map.RTF_WorldMapsViewPort.Bounds);
            // The part common to both equals the pin just when no edge of it sticks out.
            Assert.True(seen.Common(window) == seen, $"the pin in {zone.ID} is at {seen}, the map at {window}");
        }
    }

    [Fact]
    public void AllLandsAreSeenWhenTheWindowGetsLowerWhileTheMapIsOpen()
    {
        Interface.Resize(new Vector2(720, 1680), 1);
        WorldMapManager.ShowWorldMap();
        // The order matters: the map is laid out for the tall window and has to adapt while it is
        // open.
        Interface.Resize(Interface.Reference, 1);
        Stage.Play(0.1);
        var lands = SceneObject.FindAll<ZoneMapView>().Select(static land => land.BTN_Land.Object.Rect!.Bounds);
        // The upper limit leaves room for the land's own height, so its far edge is inside too.
        Assert.All(lands, static land => Assert.InRange(land.Y, 0, Interface.Reference.Y - land.Height));
    }

    /// <summary>Whoever presses a land wants to go there.</summary>
    [Theory]
    [InlineData(1, 1, LocaleKey.WORLDMAP_ON_FOOT)]
    [InlineData(1, 2, LocaleKey.LEVEL_REQUIRED)]
    [InlineData(1, 11, LocaleKey.SHIP_WORLD_DESC_LOCKED)]
    [InlineData(12, 11, LocaleKey.WORLDMAP_BY_SHIP)]
    [InlineData(12, 13, LocaleKey.LEVEL_REQUIRED)]
    public void ALandTellsHowOneGetsThere(int highest, int pressed, string answer)
    {
        (User.Stage, Chapter.CurrentChapter) = (highest, 1);
        WorldMapManager.ShowWorldMap();
        var land = StaticsZone.Get(pressed)!;
        // Chapter and Stage count from 1, ElementAt from 0.
        var page = SceneObject.FindAll<ChapterMapView>().ElementAt(land.Chapter - 1);
        page.Object.GetAllInChildren<ZoneMapView>().ElementAt(land.Stage - 1).BTN_Land.Press();
        // Compares the end of the message, so other text may stand before the answer.
        Assert.EndsWith(
            answer.Locale(land.UnlockLevel),
            SceneObject.Find<SimpleToastMessageView>()!.GetInChildren<Label>()!.Text,
            StringComparison.Ordinal
        );
    }

    /// <summary>Who looks for the next land goes the way that the map shows.</summary>
    [Fact]
    public void TheNextLandLiesTheSameWayAsInTheField()
    {
        WorldMapManager.ShowWorldMap();
        var map = SceneObject.Find<WorldMapView>()!;
        var lands = StageHelper
            .GetAllZoneDefs()
            .OrderBy(static zone => zone.ID)
            .Select(zone =>
            {
                map.Show();
                map.UpdatePlayerPosition(zone.Chapter, zone.Stage, EZoneType.Normal);
                // There is one pin for all lands, so its position has to be read before the next
                // land moves it.
                return (
                    zone.ID,
                    zone.Chapter,
                    Field: Assets.Load<ZoneFile>($"World/Zone_{zone.ID}")!.Centre,
                    Map: map.RTF_PlayerPoint.Position
                );
            })
            .ToList();
        // Neighbours by ID are compared within a chapter alone, as each chapter has a page of its
        // own.
        Complaints.None(
            from pair in lands.Zip(lands.Skip(1))
            where pair.First.Chapter == pair.Second.Chapter
            let field = Way(pair.Second.Field - pair.First.Field)
            let drawn = Way(pair.Second.Map - pair.First.Map)
            where drawn != field
            select $"land {pair.Second.ID} lies {field} from land {pair.First.ID}, but {drawn} on its page in content/WorldMap"
        );

        // The longer axis decides: (30, -12) is right, (3, -5) is down. At equal lengths the
        // vertical one wins.
        static string Way(Vector2 way)
        {
            if (Math.Abs(way.X) > Math.Abs(way.Y))
                return way.X > 0 ? "right" : "left";
            return way.Y > 0 ? "up" : "down";
        }
    }
}
