namespace Tallgrove.Boot;

/// <summary>Says that there is a newer version.</summary>
public static class AppUpdateNotifyManager
{
    public static bool IsVisiblePopup => false;

    public static void ShowPopup(bool isForced, Action<bool> done) => done(false);
}
