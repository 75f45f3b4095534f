using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Game;

/// <summary>Leads to the other chapter once the way is open. A button floats over it while the player stands in it.</summary>
public sealed class Portal : ZoneTriggerObject
{
    private const string VIEW_PATH = "PortalView";

    private static PortalView? _view;

    [Set]
    private EScene _sceneID = EScene.Chapter1;

    [Set]
    private SceneObject? _uiPointTf = null;

    public static event Action<EScene>? OnEnterPlace;

    static Portal() => Restart.Register(static () => (_view, OnEnterPlace) = (null, null));

    protected override void OnEnterTriggerProcess(Collider col)
    {
        if (!Rock.IsWayOpen)
            return;
        _view = _view.Alive() ?? Overlay.Make<PortalView>(VIEW_PATH);
        _view.Alive()?.Show(_uiPointTf.Alive() ?? Object, _sceneID, Enter);
    }

    protected override void OnExitTriggerProcess(Collider col) => _view.Alive()?.Hide();

    protected override void OnDestroy() => _view.Alive()?.Hide();

    private void Enter()
    {
        _view.Alive()?.Hide();
        Guard.TellAll(OnEnterPlace, _sceneID);
    }
}

/// <summary>The button over a portal.</summary>
public sealed partial class PortalView : FieldButtonView
{
    /// <summary>Names the shore to which it leads, as quests do.</summary>
    public void Show(SceneObject followingTf, EScene to, Action onClick)
    {
        LocaleHelper.Localize(TMP_Land, $"CHAPTER{(int)to}_NAME");
        Show(followingTf, LocaleKey.CHAPTER.Locale((int)to), onClick); // or one takes it for a way to the next land
    }
}
