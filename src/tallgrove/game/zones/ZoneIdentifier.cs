namespace Tallgrove.Game;

public enum EZoneType
{
    Normal = 0,
    Hidden = 1,
}

/// <summary>Where somebody stands. -1 is outside of all zones.</summary>
public readonly record struct ZoneIdentifier(int zoneId, EZoneType zoneType)
{
    public static readonly ZoneIdentifier None = new(-1, EZoneType.Normal);
}
