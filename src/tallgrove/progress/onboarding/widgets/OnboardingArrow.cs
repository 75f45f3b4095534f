/*
 * Each frame the arrow moves towards a point between player and goal and turns to the goal, or
 * hangs above the goal once CheckNear holds. ChangeTrackFrom and ChangeLookTo supply the two ends;
 * without both it does not move, though a visible model still turns its face to the camera. The
 * scale by level also sets how far from the player it floats. Place and turn belong to the object
 * itself, while visibility, scale and roll belong to the model.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Floats beside the player and looks at a goal. Near it, it hangs over it and points down.</summary>
public sealed partial class OnboardingArrow : BehaviourBase
{
    private const float FROMDIST_TO_SCALE_RATIO = 3;
    private const float SIZE = 140;

    [Set]
    private SceneObject _model = null!;

    [Set]
    private List<Animator> _animators = [];

    [Set]
    private float _trackingDuration = 0.1f;

    [Set]
    private float _lookingDuration = 0.1f;

    [Set]
    private List<float> _scaleByLevels = [];

    private SceneObject? _trackFrom;
    private SceneObject? _lookTo;
    private float _fromDistance;
    private float _toDistance;
    private float _induceHeight;

    public bool IsPlaying => _model.Exists() && _model.ActiveSelf;

    /// <summary>Whether it lies beneath that part of the screen.</summary>
    public bool IsUnder(in Rect area) => IsPlaying && IsUnder(area, _model);

    /// <summary>Likewise what it points at.</summary>
    public bool IsGoalUnder(in Rect area) => IsPlaying && _lookTo.Exists(out var goal) && IsUnder(area, goal);

    /// <summary>
    /// Z must be above 0, since a thing behind the camera can also be projected onto the screen.
    /// </summary>
    private static bool IsUnder(in Rect area, SceneObject thing) =>
        Camera.Main.Exists(out var camera)
        && camera.ToScreen(thing.Position) is { Z: > 0 } point
        && area.Overlaps(Rect.Around(point.AsVector2(), new Vector2(SIZE / 2)));

    public void Show() => _model.SetActive(true);

    public void Hide() => _model.Alive()?.SetActive(false);

    public void RebindAnim()
    {
        foreach (var animator in _animators)
            animator.Alive()?.Rebind();
    }

    public void SetAnimTrigger(int trigger)
    {
        foreach (var animator in _animators)
            animator.Alive()?.SetTrigger(trigger);
    }

    /// <summary>
    /// Jumps there at once, so that it does not glide across from its former place.
    /// </summary>
    public void ChangeTrackFrom(SceneObject from)
    {
        _trackFrom = from;
        Object.Position = from.Position;
    }

    /// <param name="toDistance">From how near it hangs over the goal. 0: never.</param>
    public void ChangeLookTo(SceneObject to, float toDistance = 0, float induceHeight = 0) =>
        (_lookTo, _toDistance, _induceHeight) = (to, toDistance, induceHeight);

    /// <summary>
    /// Levels count from 1 and are clamped to the list: with three scales, level 5 takes the third.
    /// A scale of 1.5 gives a distance of 4.5. An empty list changes neither.
    /// </summary>
    public void ChangeScaleAndFromDistanceByLevel(int level)
    {
        if (_scaleByLevels.Count == 0)
            return;
        var scale = _scaleByLevels[Math.Clamp(level - 1, 0, _scaleByLevels.Count - 1)];
        _model.LocalScale = new Vector3(scale);
        _fromDistance = scale * FROMDIST_TO_SCALE_RATIO;
    }

    /// <summary>
    /// Measures from the floating point, not from the arrow, whose jump over the goal would
    /// otherwise change the answer. With a floating distance of 3 and _toDistance 8, it becomes
    /// near when the player is 11 away.
    /// </summary>
    public bool CheckNear() =>
        _trackFrom.Exists()
        && _lookTo.Exists(out var goal)
        && _toDistance > 0
        && Vector3.DistanceSquared(GetFloatingPoint(_trackFrom, goal.Position), goal.Position) <= _toDistance * _toDistance;

    protected override void OnCreate() => Hide();

    protected override void OnUpdate()
    {
        // a thing of the chapter that was left would keep all of it in memory
        (_trackFrom, _lookTo) = (_trackFrom.Alive(), _lookTo.Alive());
        // Stands after the clearing, so that a hidden arrow lets go of lost things too.
        if (!IsPlaying)
            return;
        if (_trackFrom.Exists() && _lookTo.Exists(out var goal))
            Lead(_trackFrom, goal.Position);
        ShowFace();
    }

    private void Lead(SceneObject player, Vector3 goal)
    {
        var isNear = CheckNear();
        // The place comes first, because the look is taken from the new place. Hanging over the
        // goal is a jump, without smoothing.
        Object.Position = isNear ? goal + new Vector3(0, _induceHeight, 0) : Track(player, goal);
        if (Angles.Towards(goal - Object.Position) is not { } look)
            return;
        var turn = Angles.Of(Quaternion.Slerp(Object.Rotation, look, Math.Min(1, Time.Delta / _lookingDuration)));
        // Held angles are dropped near the goal, as they could keep the arrow from pointing down.
        Object.Turn = isNear ? turn : new Vector3(_fixedLook.x.Hold(turn.X), _fixedLook.y.Hold(turn.Y), _fixedLook.z.Hold(turn.Z));
    }

    private Vector3 Track(SceneObject player, Vector3 goal)
    {
        // A frame of 0.02 s with a duration of 0.1 covers a fifth of the rest; the cap of 1 keeps
        // a long frame from overshooting.
        var place = Vector3.Lerp(Object.Position, GetFloatingPoint(player, goal), Math.Min(1, Time.Delta / _trackingDuration));
        // Holding comes after the smoothing, so a held axis takes its value at once.
        return new Vector3(_fixedTrack.x.Hold(place.X), _fixedTrack.y.Hold(place.Y, player.Position.Y), _fixedTrack.z.Hold(place.Z));
    }

    /// <summary>Flat as it is, it rolls about its own way until one sees all of it.</summary>
    private void ShowFace()
    {
        if (!Camera.Main.Exists(out var camera))
            return;
        var way = Object.Forward;
        // The direction back to the camera, less its part along the way, leaves a vector at right
        // angles to the way. It is zero when the camera looks straight along the arrow; then the
        // last roll stays.
        var face = (-camera.Object.Forward + way * Vector3.Dot(way, camera.Object.Forward)).Normalised();
        if (face == Vector3.Zero)
            return;
        var side = Vector3.Cross(face, way);
        // The rows are the model's axes: X to the side, Y to the viewer, Z along the way.
        _model.Rotation = Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(side.X, side.Y, side.Z, 0, face.X, face.Y, face.Z, 0, way.X, way.Y, way.Z, 0, 0, 0, 0, 1)
        );
    }

    /// <summary>Beside the dinosaur.</summary>
    private Vector3 GetFloatingPoint(SceneObject player, Vector3 goal) =>
        player.Position + (goal - player.Position).Normalised() * _fromDistance;
}
