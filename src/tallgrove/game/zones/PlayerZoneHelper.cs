using System.Numerics;

namespace Tallgrove.Game;

public static class PlayerZoneHelper
{
    /// <summary>Whether the zone there is open to the player. All are, so far.</summary>
    public static bool CanStand(Vector3 position) => true;
}
