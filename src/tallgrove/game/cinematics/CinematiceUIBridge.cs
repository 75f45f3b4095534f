namespace Tallgrove.Game;

/// <summary>Tells the views of the main screen to go while something else is shown, and to come back.</summary>
public sealed class CinematiceUIBridge : ManagerBase<CinematiceUIBridge>
{
    private Action<bool>? _onActiveUIListener;

    public static void RegistActiveUIListener(Action<bool> listener) => Instance?._onActiveUIListener += listener;

    public static void UnregistActiveUIListener(Action<bool> listener) => Existing?._onActiveUIListener -= listener;

    public static void SetActiveUI(bool isActive) => Guard.TellAll(Instance?._onActiveUIListener, isActive);

    protected override void OnRelease() => _onActiveUIListener = null;
}
