using System.Numerics;

namespace Tallgrove.Game;

/// <summary>How the icon ends its flight: it shrinks into its place, or settles there with a bounce.</summary>
public enum ECinematicArrivalType
{
    Absorb = 0,
    Land = 1,
}

/// <summary>What the player may do from now on, and where it is found.</summary>
public sealed class ContentUnlockCinematicRequest
{
    /// <summary>None: the sprite is shown.</summary>
    public SceneObject? IconPrefab { get; init; }
    public Sprite? IconSprite { get; init; }
    public string LocalizedTitle { get; init; } = "";
    public RectTransform? Destination { get; init; }
    public ECinematicArrivalType ArrivalType { get; init; }

    /// <summary>Of an icon that lands, while it is in the middle.</summary>
    public Vector3 IconStartScale { get; init; } = Vector3.One;
    public Action? OnStart { get; init; }
    public Action? OnArrive { get; init; }
    public Action? OnComplete { get; init; }
}

/// <summary>Announces what has opened, one thing at a time. Ask <see cref="IsPlaying"/> first: what comes meanwhile is dropped.</summary>
public sealed class ContentUnlockCinematicManager : ManagerBase<ContentUnlockCinematicManager>
{
    private const string VIEW_PREFAB_PATH = "UI/ContentUnlockCinematicView";

    private ContentUnlockCinematicView? _view;

    public static bool IsPlaying => IsInited && Instance!._view is { IsDestroyed: false, IsPlaying: true };

    public static void Play(ContentUnlockCinematicRequest request)
    {
        if (Instance?._view is not { IsDestroyed: false, IsPlaying: false } view)
            return;
        view.Object.SetActive(true);
        view.Play(request);
    }

    protected override bool OnPreInit()
    {
        if (!(Assets.Load<SceneObject>(VIEW_PREFAB_PATH)?.Copy().Get<ContentUnlockCinematicView>()).Exists(out _view))
        {
            Log.Error($"[ContentUnlockCinematicManager] View prefab not found: {VIEW_PREFAB_PATH}");
            return false;
        }
        _view.Object.KeepWhenScenesChange();
        _view.Object.SetActive(false);
        return true;
    }

    protected override void OnRelease() => _view.Alive()?.Object.Destroy();
}
