/*
 * Pairs a target with the values it moves between, so that one tween routine can write any of
 * these properties through ITweenJob. The routine reads IsInvalid before a write, passes Set a
 * share already shaped by yoyo and curve, and finishes with SetEnd, or with SetStart for a yoyo.
 * Start and end are fixed when a job is built and progress is kept elsewhere, so the next Set
 * overwrites whatever else has written the property meanwhile.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>Something that a tween writes at a share of its way.</summary>
public interface ITweenJob
{
    /// <summary>Its target is gone.</summary>
    bool IsInvalid { get; }
    /// <summary>
    /// The position and scale jobs do not clamp the ratio: a curve that gives 1.1 carries a move
    /// from 0 to 10 on to 11.
    /// </summary>
    void Set(float ratio);
    void SetStart();
    void SetEnd();
}

/// <summary>Whatever the callback does with the target.</summary>
public readonly record struct ManualJob<T>(T to, Action<T, float> interpolate) : ITweenJob
{
    /// <summary>
    /// A target of a non-nullable value type is never null, so such a job is stopped only by time
    /// or by its token.
    /// </summary>
    public bool IsInvalid => to is null;

    public void Set(float ratio) => interpolate(to, ratio);

    public void SetStart() => Set(0);

    public void SetEnd() => Set(1);
}

public readonly record struct WorldPositionJob(SceneObject to, Vector3 start, Vector3 end) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.Position = start + (end - start) * ratio;

    public void SetStart() => to.Position = start;

    public void SetEnd() => to.Position = end;
}

public readonly record struct LocalPositionJob(SceneObject to, Vector3 start, Vector3 end) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.LocalPosition = start + (end - start) * ratio;

    public void SetStart() => to.LocalPosition = start;

    public void SetEnd() => to.LocalPosition = end;
}

public readonly record struct ScaleJob(SceneObject to, Vector3 start, Vector3 end) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.LocalScale = start + (end - start) * ratio;

    public void SetStart() => to.LocalScale = start;

    public void SetEnd() => to.LocalScale = end;
}

/// <summary>A turn by angles, which may go round more than once; or, without them, the short way between two rotations.</summary>
internal readonly record struct Turn(Quaternion Start, Quaternion End, Vector3? Gap)
{
    /// <summary>
    /// The raw difference is kept because rotations forget whole turns: from 0 to 720 both ends are
    /// the same rotation, yet At(0.25) still turns by 180.
    /// </summary>
    public static Turn Between(Vector3 start, Vector3 end) => new(Angles.ToRotation(start), Angles.ToRotation(end), end - start);

    public static Turn Between(Quaternion start, Quaternion end) => new(start, end, null);

    /// <summary>
    /// Multiplying on the right turns about the axes of Start, not those of the world.
    /// </summary>
    public Quaternion At(float ratio) => Gap is { } gap ? Start * Angles.ToRotation(gap * ratio) : Quaternion.Slerp(Start, End, ratio);
}

internal readonly record struct WorldRotationJob(SceneObject to, Turn turn) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.Rotation = turn.At(ratio);

    public void SetStart() => to.Rotation = turn.Start;

    public void SetEnd() => to.Rotation = turn.End;
}

internal readonly record struct LocalRotationJob(SceneObject to, Turn turn) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.LocalRotation = turn.At(ratio);

    public void SetStart() => to.LocalRotation = turn.Start;

    public void SetEnd() => to.LocalRotation = turn.End;
}

/// <summary>Something in the field.</summary>
public readonly record struct ModelColorJob(Model to, Colour start, Colour end) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.Tint = Colour.Mix(start, end, ratio);

    public void SetStart() => to.Tint = start;

    public void SetEnd() => to.Tint = end;
}

public readonly record struct GraphicColorJob(Graphic to, Colour start, Colour end) : ITweenJob
{
    public bool IsInvalid => !to.Exists();

    public void Set(float ratio) => to.Colour = Colour.Mix(start, end, ratio);

    public void SetStart() => to.Colour = start;

    public void SetEnd() => to.Colour = end;
}
