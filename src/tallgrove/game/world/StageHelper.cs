namespace Tallgrove.Game;

/// <summary>How far the player has come, and where everybody finds the player. So far nobody leaves the first zone.</summary>
public static class StageHelper
{
    private static PlayableCharacter? _player;

    static StageHelper() => Restart.Register(() => _player = null);

    public static void RegistPlayer(PlayableCharacter player) => _player = player;
    public static PlayableCharacter? GetPlayer() => _player.Alive();
    public static SceneObject? GetPlayerTF() => _player.Alive()?.Object;
    public static int GetMaxChapter() => 1;
    public static bool IsAtLeastChapter(int chapter) => chapter <= GetMaxChapter();
    public static int GetMaxZoneId() => 1;
    public static bool IsAtLeastZoneId(int zoneId) => zoneId <= GetMaxZoneId();
}
