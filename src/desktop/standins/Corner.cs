namespace Tallgrove.Desktop.StandIns;

/// <summary>Notes over the game, one after another. Of those that come at once the last one is enough.</summary>
internal static class Corner
{
    private const string Usual = "UI/NotificationView";

    private static bool s_isShowing;
    private static Action? s_next;

    static Corner() => Restart.Register(static () => (s_isShowing, s_next) = (false, null));

    public static bool IsShowing => s_isShowing;

    public static void Show(string title, string message, string layout = Usual, Action? onPress = null)
    {
        if (s_isShowing)
        {
            s_next = () => Show(title, message, layout, onPress);
            return;
        }
        if (!Assets.Load<NotificationView>(layout).Exists(out var template))
            return;
        s_isShowing = true;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        view.Show(
            title,
            message,
            onPress is null
                ? null
                : () =>
                {
                    s_next = null; // it leads to all of them
                    onPress();
                },
            static () =>
            {
                s_isShowing = false;
                Guard.TellOnce(ref s_next);
            }
        );
    }
}
