namespace Tallgrove.Game;

/// <summary>Cuts a round hole into what stands between the camera and the player, at high quality.</summary>
public sealed class StencilMaskingManager : ManagerBase<StencilMaskingManager>
{
    private const float BASE_SCALE = 2.4f;

    private static readonly Curve _levelScaleCurve = new(new(1, 1), new(100, 2));
    private static bool _isEnabled = true;

    private Camera? _mainCam;
    private SceneObject? _target;

    static StencilMaskingManager() => Restart.Register(() => _isEnabled = true);

    public static bool Enable
    {
        get => _isEnabled;
        set
        {
            _isEnabled = value;
            Refresh();
        }
    }

    /// <param name="target">What must be seen.</param>
    public static void RegisterTarget(Camera? mainCam, SceneObject? target)
    {
        if (Instance is not { } manager)
            return;
        (manager._mainCam, manager._target) = (mainCam, target);
        Refresh();
    }

    public static void UnregisterTarget()
    {
        if (!IsInited)
            return;
        Instance!._mainCam.Alive()?.Subject = null;
        (Instance._mainCam, Instance._target) = (null, null);
    }

    protected override bool OnPostInit()
    {
        UserManager.OnChangedLevelEvent += OnChangedLevel;
        return true;
    }

    protected override void OnRelease()
    {
        UserManager.OnChangedLevelEvent -= OnChangedLevel;
        (_mainCam, _target) = (null, null);
    }

    private static void OnChangedLevel(int level) => Refresh();

    /// <summary>
    /// Whoever else the camera visits is seen as well, once it is there: on its way there would be holes all over the land. At a place
    /// nothing is in the way, least of all what stands there.
    /// </summary>
    internal static void Refresh()
    {
        if (!IsInited || !Instance!._mainCam.Exists(out var camera))
            return;
        camera.HoleRadius = BASE_SCALE * _levelScaleCurve.At(UserManager.Level);
        var shown = CamContainer.GetTracker() is { IsDestroyed: false, IsChangingTarget: false } tracker ? tracker.Target : null;
        camera.Subject =
            _isEnabled && shown.Exists() && (shown == Instance._target || shown.GetInParents<CharacterBase>() is not null) ? shown : null;
    }
}
