namespace Tallgrove.Game;

/// <summary>The zones of the chapter, and the one in which the player is.</summary>
public static class ZoneManager
{
    private static ZoneIdentifier _current = ZoneIdentifier.None;

    static ZoneManager() => Restart.Register(() => _current = ZoneIdentifier.None);

    public static int GetCurStage() => _current.zoneId;
    public static void EnterZone(ZoneIdentifier identifier, bool showEnteringView, string entryKind) => _current = identifier;
}
