namespace Tallgrove.Desktop.StandIns;

/// <summary>Notes in the window's corner, one after another. Of those that come at once the last one is enough.</summary>
internal static class Corner
{
    private const string Layout = "UI/NotificationView";

    private static bool s_isShowing;
    private static Action? s_next;

    static Corner() => Restart.Register(static () => (s_isShowing, s_next) = (false, null));

    public static bool IsShowing => s_isShowing;

    public static void Show(string title, string message, string? icon = null, Action? onPress = null)
    {
        if (s_isShowing)
        {
            s_next = () => Show(title, message, icon, onPress);
            return;
        }
        if (!Assets.Load<NotificationView>(Layout).Exists(out var template))
            return;
        s_isShowing = true;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        view.Show(title, message, icon, onPress is null ? null : () =>
        {
            s_next = null; // it leads to all of them
            onPress();
        }, static () =>
        {
            s_isShowing = false;
            Guard.TellOnce(ref s_next);
        });
    }
}
