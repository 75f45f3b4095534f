namespace Tallgrove.Game;

/// <summary>The ground of a zone: a ray that meets it tells where one is.</summary>
public class Zone_Ground : BehaviourBase
{
    private static readonly Dictionary<Collider, ZoneIdentifier> _identifierDict = Restart.Emptied(new Dictionary<Collider, ZoneIdentifier>());

    public static ZoneIdentifier GetZoneIdentifier(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var identifier) ? identifier : ZoneIdentifier.None;
}
