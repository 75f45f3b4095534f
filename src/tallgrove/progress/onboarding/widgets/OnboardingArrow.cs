using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>One axis that does not follow.</summary>
public sealed class FixedElement
{
    public float Value { get; set; }
    public bool IsFixed { get; set; }

    /// <summary>Counted from what the arrow follows.</summary>
    public bool IsRelative { get; set; }

    public void Reset() => (Value, IsFixed, IsRelative) = (0, false, false);
}

public sealed class FixedData
{
    public FixedElement x { get; } = new();
    public FixedElement y { get; } = new();
    public FixedElement z { get; } = new();

    public void Reset()
    {
        x.Reset();
        y.Reset();
        z.Reset();
    }
}

/// <summary>Floats beside the player and looks at a goal. Near it, it hangs over it and points down.</summary>
public sealed class OnboardingArrow : BehaviourBase
{
    private const float FROMDIST_TO_SCALE_RATIO = 3, PAST_HEAD = 1.2f;

    [Set] private SceneObject _model = null!;
    [Set] private Animator? _animator = null;
    [Set] private float _trackingDuration = 0.1f, _lookingDuration = 0.1f;
    [Set] private List<float> _scaleByLevels = [];

    private readonly FixedData _fixedTrack = new(), _fixedLook = new();
    private SceneObject? _trackFrom, _lookTo;
    private float _fromDistance, _toDistance, _induceHeight;

    public bool IsPlaying => _model.Exists() && _model.ActiveSelf;

    public void Show() => _model.SetActive(true);
    public void Hide() => _model.Alive()?.SetActive(false);
    public void RebindAnim() => _animator.Alive()?.Rebind();
    public void SetAnimTrigger(int trigger) => _animator.Alive()?.SetTrigger(trigger);

    public void ChangeTrackFrom(SceneObject from)
    {
        _trackFrom = from;
        Object.Position = from.Position;
    }

    /// <param name="toDistance">From how near it hangs over the goal. 0: never.</param>
    public void ChangeLookTo(SceneObject to, float toDistance = 0, float induceHeight = 0) => (_lookTo, _toDistance, _induceHeight) = (to, toDistance, induceHeight);

    public void SetActiveFixedTrackX(bool isFixed) => _fixedTrack.x.IsFixed = isFixed;
    public void SetActiveFixedTrackY(bool isFixed) => _fixedTrack.y.IsFixed = isFixed;
    public void SetActiveFixedTrackZ(bool isFixed) => _fixedTrack.z.IsFixed = isFixed;
    public void SetFixedTrackX(float value, bool isFixed) => Fix(_fixedTrack.x, value, isFixed);
    public void SetFixedTrackY(float value, bool isFixed) => Fix(_fixedTrack.y, value, isFixed);
    public void SetFixedTrackZ(float value, bool isFixed) => Fix(_fixedTrack.z, value, isFixed);
    public void SetFixedTrackYRelativeToFrom(float offset, bool isFixed) => Fix(_fixedTrack.y, offset, isFixed, isRelative: true);
    public void ResetFixedTrack() => _fixedTrack.Reset();
    public void SetActiveFixedLookX(bool isFixed) => _fixedLook.x.IsFixed = isFixed;
    public void SetActiveFixedLookY(bool isFixed) => _fixedLook.y.IsFixed = isFixed;
    public void SetActiveFixedLookZ(bool isFixed) => _fixedLook.z.IsFixed = isFixed;
    public void SetFixedLookX(float value, bool isFixed) => Fix(_fixedLook.x, value, isFixed);
    public void SetFixedLookY(float value, bool isFixed) => Fix(_fixedLook.y, value, isFixed);
    public void SetFixedLookZ(float value, bool isFixed) => Fix(_fixedLook.z, value, isFixed);
    public void ResetFixedLook() => _fixedLook.Reset();

    public void ChangeScaleAndFromDistanceByLevel(int level)
    {
        if (_scaleByLevels.Count == 0)
            return;
        var scale = _scaleByLevels[Math.Clamp(level - 1, 0, _scaleByLevels.Count - 1)];
        _model.LocalScale = new Vector3(scale);
        _fromDistance = scale * FROMDIST_TO_SCALE_RATIO;
    }

    public bool CheckNear() => _trackFrom.Exists() && _lookTo.Exists() && _toDistance > 0 && Vector3.DistanceSquared(FloatingPoint, _lookTo.Position) <= _toDistance * _toDistance;

    protected override void OnCreate() => Hide();

    protected override void OnUpdate()
    {
        if (!IsPlaying || !_trackFrom.Exists() || !_lookTo.Exists())
            return;
        var (isNear, goal) = (CheckNear(), _lookTo.Position);
        Object.Position = isNear ? goal + new Vector3(0, _induceHeight, 0) : Track();
        if (Angles.Towards(goal - Object.Position) is not { } look)
            return;
        var turn = Angles.Of(Quaternion.Slerp(Object.Rotation, look, Math.Min(1, Time.Delta / _lookingDuration)));
        Object.Turn = isNear ? turn : new Vector3(Fixed(_fixedLook.x, turn.X), Fixed(_fixedLook.y, turn.Y), Fixed(_fixedLook.z, turn.Z));
    }

    /// <summary>Farther away where the dinosaur's own head would hide it.</summary>
    private Vector3 FloatingPoint
    {
        get
        {
            var way = (_lookTo!.Position - _trackFrom!.Position).Normalised();
            var ahead = Camera.Main.Exists(out var camera) ? Vector3.Dot(way, (camera.Object.Forward with { Y = 0 }).Normalised()) : 0;
            return _trackFrom.Position + way * _fromDistance * (1 + PAST_HEAD * MathF.Max(0, ahead));
        }
    }

    private Vector3 Track()
    {
        var place = Vector3.Lerp(Object.Position, FloatingPoint, Math.Min(1, Time.Delta / _trackingDuration));
        var height = _fixedTrack.y.IsRelative ? _trackFrom!.Position.Y + _fixedTrack.y.Value : _fixedTrack.y.Value;
        return new Vector3(Fixed(_fixedTrack.x, place.X), _fixedTrack.y.IsFixed ? height : place.Y, Fixed(_fixedTrack.z, place.Z));
    }

    private static float Fixed(FixedElement axis, float free) => axis.IsFixed ? axis.Value : free;
    private static void Fix(FixedElement axis, float value, bool isFixed, bool isRelative = false) => (axis.Value, axis.IsFixed, axis.IsRelative) = (value, isFixed, isRelative);
}
