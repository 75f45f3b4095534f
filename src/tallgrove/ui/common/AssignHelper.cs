/*
 * Holds at most one view as the receiver of presses: MountUI puts a new one in place of the last,
 * and UnmountUI takes it away.
 */
namespace Tallgrove.UI;

/// <summary>The one view that hears of presses from outside its layout.</summary>
public static class AssignHelper
{
    private static IClickEventable? _mountedScript;

    static AssignHelper() => Restart.Register(() => _mountedScript = null);

    public static bool MountUI(IClickEventable? script)
    {
        if (script is null or IMortal { IsDestroyed: true })
        {
            Log.Error("[Corvane.UIv2.AssignHelper.MountUI] The view or its object is missing.");
            return false;
        }
        _mountedScript = script;
        return true;
    }

    public static void UnmountUI(IClickEventable? script)
    {
        // A view that has been replaced may unmount late without removing its successor.
        if (_mountedScript == script)
            _mountedScript = null;
    }
}
