/*
 * Raises several buildings in the running chapter and checks that each offers its button to the
 * player at once. All zones are unlocked first. Then, for each building, the test enters its zone,
 * forces it to stand, and walks the player to its trigger and away again.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

/// <summary>In the real chapter.</summary>
public sealed class NewBuildingTests : ChapterFixture
{
    /// <summary>Without a restart in between.</summary>
    [Fact]
    public void WhatHasJustBeenBuiltServesWhoeverComes()
    {
        const int level = 18;
        for (var unlocked = 2; unlocked <= level; unlocked++)
            ZoneManager.UnlockZone(unlocked, immdiate: true, null);
        ZoneManager.ChangeMaxZone(level);
        Settle();
        foreach (var (id, zone) in new[] { (BuildingIds.STATUE, 3), (BuildingIds.FARM_MEAT, 3), (BuildingIds.BOT_SHOP_1, 4), (BuildingIds.STATION_1_1, 4), (BuildingIds.TALENT, 2) })
        {
            ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Test");
            BuildingManager.ForcedActiveBuilding(id);
            Settle();
            var building = BuildingManager.GetBuildingTF(id)!;
            var door = building.GetInChildren<BuildingModel>(includeInactive: true)!.TriggerReceiver!.Object;
            Walk(door.Position + new System.Numerics.Vector3(0, 0, -1), seconds: 2);
            Assert.True(SceneObject.FindAll<BuildingInteractionButtonView>().Any(static button => button.Object.ActiveInHierarchy), $"{building.Name} does not greet who comes");
            // Walking off keeps this building's button from still being active when the next one
            // is checked, since the check accepts any active button.
            Walk(door.Position + new System.Numerics.Vector3(25, 0, 25), seconds: 2);
        }
    }
}
