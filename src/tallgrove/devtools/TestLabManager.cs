namespace Tallgrove.Devtools;

/// <summary>What differs while a machine plays the game by itself.</summary>
public static class TestLabManager
{
    public static bool IsDisableAds { get; set; }
    public static bool IsDeviceTestLab => false;

    static TestLabManager() => Restart.Register(() => IsDisableAds = false);
}
