using System.Numerics;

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
        var pin = map.RTF_PlayerPoint.Object.GetInChildren<Image>()!.Object.Rect!;
        foreach (var zone in StageHelper.GetAllZoneDefs())
        {
            map.Show();
            map.UpdatePlayerPosition(zone.Chapter, zone.Stage, EZoneType.Normal);
            Stage.Play(0.4); // at its highest
            var (seen, window) = (pin.Bounds, map.RTF_WorldMapsViewPort.Bounds);
            Assert.True(seen.Common(window) == seen, $"the pin in {zone.ID} is at {seen}, the map at {window}");
        }
    }
}
