namespace Tallgrove.Game;

public enum ENavigator
{
    None = 0,
    Home = 1,
    Target = 2,
}

/// <summary>Shows the player the way: home, and to whatever somebody wants to be found.</summary>
public sealed class GlobalNavigator : ManagerBase<GlobalNavigator>
{
    private const string UNIT_PATH = "Navigator/NavigatorUnit_";
    private const float SHEER = 0.6f;
    private const float FADE_TIME = 0.3f;

    private readonly Dictionary<ENavigator, NavigatorUnit> _navigators = [];
    private SceneObject? _root;

    /// <summary>Those that play go on unseen.</summary>
    public static bool IsVisible
    {
        get => Instance?._root is { IsDestroyed: false, ActiveSelf: true };
        set => Instance?._root.Alive()?.SetActive(value);
    }

    /// <summary>Takes the place of an earlier play of its kind. What comes back ends this play, and no later one.</summary>
    /// <param name="getTarget">Asked in each frame. None: there is nothing to find just now.</param>
    /// <param name="calcOffsetY">How high above the ground the way is drawn.</param>
    public static NavigatorUnit.PlayInfo Play(
        ENavigator kind,
        SceneObject? start,
        Func<SceneObject?> getTarget,
        Func<float>? calcOffsetY = null
    )
    {
        if (Instance?._navigators.GetValueOrDefault(kind).Alive() is not { } unit)
            return default;
        if (start.Exists())
            return unit.Play(start, getTarget, calcOffsetY);
        Log.Error("[GlobalNavigator - OnPlay] StartTF is null !");
        return default;
    }

    public static NavigatorUnit.PlayInfo Play(ENavigator kind, SceneObject? start, SceneObject? target, Func<float>? calcOffsetY = null)
    {
        if (target.Exists())
            return Play(kind, start, () => target.Alive(), calcOffsetY);
        Log.Error("[GlobalNavigator - OnPlay] TargetTF is null !");
        return default;
    }

    /// <summary>To the nearest of them.</summary>
    public static NavigatorUnit.PlayInfo Play(
        ENavigator kind,
        SceneObject? start,
        IReadOnlyList<SceneObject> targets,
        Func<float>? calcOffsetY = null
    ) => Play(kind, start, () => NavigatorHelper.FindNearest(start, targets), calcOffsetY);

    /// <summary>Where it leads now.</summary>
    public static SceneObject? GetTarget(ENavigator kind) =>
        Existing?._navigators.GetValueOrDefault(kind) is { IsDestroyed: false, IsPlaying: true } unit ? unit.Target : null;

    public static bool IsPlaying(ENavigator kind) =>
        IsInited && Instance!._navigators.GetValueOrDefault(kind) is { IsDestroyed: false, IsPlaying: true };

    /// <summary>The arrow that points home lies beneath that part of the screen.</summary>
    public static bool IsWayHomeUnder(in Rect area) => WayHome is { } unit && unit.IsUnder(area);

    /// <summary>The way home shows through what lies over it.</summary>
    public static void ShineThrough(CanvasGroup group, in Rect area) =>
        group.Alpha = MathUtil.Approach(group.Alpha, IsWayHomeUnder(area) ? SHEER : 1, Time.Delta / FADE_TIME);

    private static NavigatorUnit_Circle? WayHome =>
        Existing?._navigators.GetValueOrDefault(ENavigator.Home) is NavigatorUnit_Circle { IsDestroyed: false, IsPlaying: true } unit
            ? unit
            : null;

    /// <summary>Whoever has started it.</summary>
    public static void Stop(ENavigator kind) => Existing?._navigators.GetValueOrDefault(kind).Alive()?.Stop();

    public static void Clear()
    {
        Stop(ENavigator.Home);
        Stop(ENavigator.Target);
    }

    protected override bool OnPreInit()
    {
        _root = new SceneObject(nameof(GlobalNavigator));
        _root.KeepWhenScenesChange();
        foreach (var kind in (ENavigator[])[ENavigator.Home, ENavigator.Target])
            if (Assets.Load<SceneObject>($"{UNIT_PATH}{kind}").Exists(out var template))
                _navigators[kind] = template.Copy(_root).Get<NavigatorUnit>()!;
            else
                Log.Error($"[GlobalNavigator - TryGenerateNavigators] {UNIT_PATH}{kind} is not exist !");
        return true;
    }

    protected override void OnRelease() => _root.Alive()?.Destroy();
}
