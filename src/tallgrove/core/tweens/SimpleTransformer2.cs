/*
 * Moves, turns and scales scene objects over time towards anchors, with the progress shaped by a
 * curve; anchors and curves are looked up by key in two lists. The public Change and Bezier
 * methods first gather what they need and let FindMistake check it, then start a coroutine that
 * writes to the target frame by frame, sets the exact end and calls doneCallback. A mistake is
 * logged, and the callback is still called, but no routine is returned. Shake needs no keys and
 * ends where it began. Nothing here stops an earlier routine on the same target, so two that write
 * the same part work against each other.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>A place, turn and size that others go to.</summary>
public sealed class SimpleTransformInfo : BehaviourBase
{
    [Set]
    public string Key { get; set; } = "";
}

/// <summary>Moves things to anchors that are known by name, along curves that are known by name.</summary>
public sealed class SimpleTransformer2 : BehaviourBase
{
    /// <summary>
    /// Can be combined: Position | Rotation moves and turns but leaves the size alone.
    /// </summary>
    [Flags]
    public enum EOption
    {
        Position = 1,
        Rotation = 2,
        Scale = 4,
    }

    public enum EUpdateOption
    {
        EveryFrame,
        EveryFixedStep,
    }

    public sealed record CurveInfo(string Key, Curve Curve);

    /// <summary>
    /// Holds values, not the object, so a starting pose stays as it was while the target moves away
    /// from it.
    /// </summary>
    private readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
    {
        public static Pose Of(SceneObject thing) => new(thing.Position, thing.Rotation, thing.LocalScale);
    }

    [Set]
    internal List<SimpleTransformInfo> _infos = [];

    [Set]
    internal List<CurveInfo> _curves = [];

    /// <summary>
    /// The last of several infos with the same key wins, and those that no longer exist are passed
    /// over. The empty key finds nothing, although it is what an info has until one is set.
    /// </summary>
    public SceneObject? GetTransform(string? key) => _infos.FindLast(info => info.Exists() && info.Key == key && key != "").Alive()?.Object;

    /// <summary>
    /// An unknown key gives the zero vector, the same as an anchor at the origin; use GetTransform
    /// where the two must be told apart.
    /// </summary>
    public Vector3 GetPosition(string? key) => GetTransform(key).Alive()?.Position ?? default;

    public Vector3 GetRotation(string? key) => TweenUtil.Positive(GetTransform(key).Alive()?.Turn ?? default);

    public Vector3 GetScale(string? key) => GetTransform(key).Alive()?.LocalScale ?? default;

    public Curve? GetCurve(string? key) => key == "" ? null : _curves.FindLast(info => info.Key == key)?.Curve;

    public void ChangeImmediate(SceneObject? target, EOption option, string? endKey)
    {
        // May be null here; the branches below tell an empty key from an unknown one, and the
        // target is left as it is in both cases.
        var end = GetTransform(endKey);
        if (!target.Exists())
            Log.Error("[SimpleTransformer2.ChangeImmediate] 타겟을 찾을 수 없습니다.");
        else if (string.IsNullOrEmpty(endKey))
            Log.Error("[SimpleTransformer2.ChangeImmediate] 변경할 정보의 키가 없습니다.");
        else if (!end.Exists())
            Log.Error($"[SimpleTransformer2.ChangeImmediate] 해당 키의 정보를 찾을 수 없습니다. key: {endKey}");
        else
            Set(target, option, Pose.Of(end));
    }

    /// <summary>From where the target is.</summary>
    public Routine? Change(
        SceneObject? target,
        EOption option,
        float duration,
        string? endKey,
        string? curveKey,
        Action? doneCallback = null,
        bool isClamped = false
    ) => Change(target, option, duration, target, [End(endKey), Way(curveKey)], doneCallback, isClamped);

    /// <summary>From one anchor to another.</summary>
    public Routine? Change(
        SceneObject? target,
        EOption option,
        float duration,
        string? beginKey,
        string? endKey,
        string? curveKey,
        Action? doneCallback = null,
        bool isClamped = false
    ) =>
        Change(
            target,
            option,
            duration,
            GetTransform(beginKey),
            [new("시작", beginKey, GetTransform(beginKey)), End(endKey), Way(curveKey)],
            doneCallback,
            isClamped
        );

    /// <summary>In a bow that the middle anchor pulls at.</summary>
    public Routine? ChangePositionBezier(
        SceneObject? target,
        EUpdateOption updateOption,
        float duration,
        string? middleKey,
        string? endKey,
        string? curveKey,
        Action? doneCallback = null
    ) => ChangeRangePositionBezier(target, updateOption, duration, middleKey, default, endKey, default, curveKey, doneCallback);

    /// <summary>Each time by another way: middle and end lie anywhere in boxes of that size around their anchors.</summary>
    public Routine? ChangeRangePositionBezier(
        SceneObject? target,
        EUpdateOption updateOption,
        float duration,
        string? middleKey,
        Vector3 middleRange,
        string? endKey,
        Vector3 endRange,
        string? curveKey,
        Action? doneCallback = null
    )
    {
        if (FindMistake(target, [new("중간", middleKey, GetTransform(middleKey)), End(endKey), Way(curveKey)]) is { } mistake)
            return Fail($"[SimpleTransformer2.ChangeBezier] {mistake}", doneCallback);
        // Drawn once, before the routine starts: unlike Change, the flight does not follow an
        // anchor that moves later.
        var (middle, end) = (GetPosition(middleKey) + Anywhere(middleRange), GetPosition(endKey) + Anywhere(endRange));
        return StartRoutine(Co_ChangePositionBezier(target!, updateOption, duration, middle, end, GetCurve(curveKey)!, doneCallback));
    }

    /// <summary>To and fro on the ground, and back to where it was. The strokes get smaller, or larger.</summary>
    public void Shake(SceneObject? target, float duration, int shakingCount, float maxRange, float rangeRatio, bool toSmall)
    {
        // A count of 0 or less is turned away before the division.
        if (target.Exists() && shakingCount > 0)
            StartRoutine(Co_Shake(target, duration / shakingCount, shakingCount, maxRange, rangeRatio, toSmall));
    }

    // ---- what can be wrong

    private readonly record struct Needed(string Name, string? Key, object? Found);

    private Needed End(string? key) => new("끝", key, GetTransform(key));

    private Needed Way(string? key) => new("커브", key, GetCurve(key));

    /// <summary>
    /// Gives the first mistake or null: the target, then empty keys, then keys that lead to
    /// nothing. After null, callers may use the target and what was found without further checks.
    /// </summary>
    private static string? FindMistake(SceneObject? target, ReadOnlySpan<Needed> all)
    {
        if (!target.Exists())
            return "타겟을 찾을 수 없습니다.";
        foreach (var needed in all)
            if (string.IsNullOrEmpty(needed.Key))
                return $"{needed.Name} 정보의 키가 없습니다.";
        foreach (var needed in all)
            if (needed.Found is null)
                return $"{needed.Name} 정보를 찾을 수 없습니다. key: {needed.Key}";
        return null;
    }

    /// <summary>
    /// The callback runs on failure too, so that a caller who goes on from there is not left
    /// waiting. The null returned is what tells him that nothing was started.
    /// </summary>
    private static Routine? Fail(string text, Action? doneCallback)
    {
        Log.Error(text);
        doneCallback?.Invoke();
        return null;
    }

    // ---- on the way

    private Routine? Change(
        SceneObject? target,
        EOption option,
        float duration,
        SceneObject? begin,
        ReadOnlySpan<Needed> needed,
        Action? doneCallback,
        bool isClamped
    )
    {
        if (FindMistake(target, needed) is { } mistake)
            return Fail($"[SimpleTransformer2.Change] {mistake}", doneCallback);
        // Refused only if none of the three known flags is set; otherwise the routine would run
        // its whole time and change nothing.
        if ((option & (EOption.Position | EOption.Rotation | EOption.Scale)) == 0)
            return Fail($"[SimpleTransformer2.Change] 해당 옵션을 실행할 수 없습니다. option: {(int)option}", doneCallback);
        // Counted from the back, because only one overload puts a begin before them: the end must
        // be second to last and the curve last. The begin is either the target or in the list, so
        // it has been checked as well. Its pose is copied, while the end is kept as an object.
        var (from, end, curve) = (Pose.Of(begin!), GetTransform(needed[^2].Key)!, GetCurve(needed[^1].Key)!);
        return StartRoutine(Co_Change(target!, option, duration, from, end, curve, doneCallback, isClamped));
    }

    /// <summary>Follows an end that moves.</summary>
    private static IEnumerator Co_Change(
        SceneObject target,
        EOption option,
        float duration,
        Pose begin,
        SceneObject end,
        Curve curve,
        Action? doneCallback,
        bool isClamped
    )
    {
        // With a duration of 0 or less the loop is skipped, so nothing is divided by it and the
        // target goes straight to the end.
        for (var timer = 0f; timer < duration; timer += Time.Delta)
        {
            var (share, to) = (curve.At(timer / duration), Pose.Of(end));
            // A curve may leave 0 to 1: a share of 1.1 on the way from 0 to 10 gives 11, beyond
            // the end. Clamping stops it at 10.
            if (isClamped)
                share = Math.Clamp(share, 0, 1);
            var pose = new Pose(
                begin.Position + (to.Position - begin.Position) * share,
                Quaternion.Lerp(begin.Rotation, to.Rotation, share),
                begin.Scale + (to.Scale - begin.Scale) * share
            );
            Set(target, option, pose);
            yield return null;
        }
        // The last turn of the loop falls short of the full duration, and the curve need not end
        // at 1, so the end is set outright before the callback hears of it.
        Set(target, option, Pose.Of(end));
        doneCallback?.Invoke();
    }

    private static void Set(SceneObject target, EOption option, in Pose pose)
    {
        // Only the chosen parts are written, so something else may drive the others meanwhile.
        if (option.HasFlag(EOption.Position))
            target.Position = pose.Position;
        if (option.HasFlag(EOption.Rotation))
            target.Rotation = pose.Rotation;
        if (option.HasFlag(EOption.Scale))
            target.LocalScale = pose.Scale;
    }

    private static IEnumerator Co_ChangePositionBezier(
        SceneObject target,
        EUpdateOption updateOption,
        float duration,
        Vector3 middle,
        Vector3 end,
        Curve curve,
        Action? doneCallback
    )
    {
        // The start is read once; the path stays the same even if something else moves the target
        // on the way.
        var start = target.Position;
        for (var timer = 0f; timer < duration; timer += Time.Delta)
        {
            target.Position = LerpBezier(start, middle, end, curve.At(timer / duration));
            yield return updateOption == EUpdateOption.EveryFixedStep ? Moment.PhysicsStep : null;
        }
        target.Position = end;
        doneCallback?.Invoke();
    }

    /// <summary>
    /// The three weights add up to 1. At 0.5 they are 0.25, 0.5 and 0.25, so the path bends towards
    /// the middle point without having to pass through it.
    /// </summary>
    private static Vector3 LerpBezier(Vector3 start, Vector3 middle, Vector3 end, float delta) =>
        start * ((1 - delta) * (1 - delta)) + middle * (2 * (1 - delta) * delta) + end * (delta * delta);

    /// <summary>
    /// The range is the full width of the box: 2 on an axis gives an offset between -1 and 1. A
    /// default range gives no offset, which is how ChangePositionBezier gets a fixed path.
    /// </summary>
    private static Vector3 Anywhere(Vector3 range) =>
        new Vector3(Dice.Range(-0.5f, 0.5f), Dice.Range(-0.5f, 0.5f), Dice.Range(-0.5f, 0.5f)) * range;

    private static IEnumerator Co_Shake(SceneObject target, float interval, int count, float maxRange, float ratio, bool toSmall)
    {
        var origin = target.Position;
        // Growing strokes start from the small end. With a maximum of 1, a ratio of 0.5 and 3
        // strokes the ranges are 0.125, 0.25 and 0.5; shrinking ones are 1, 0.5 and 0.25.
        var range = toSmall ? maxRange : maxRange * MathF.Pow(ratio, count);
        // Runs once more than count: the extra stroke leads back to the origin and takes as long
        // as the others. A duration of 1 with 5 strokes makes 6 of 0.2 seconds.
        for (var stroke = 0; stroke <= count; stroke++)
        {
            var from = target.Position;
            var (sin, cos) = MathF.SinCos(Dice.Range(0, MathF.Tau));
            // A point on a circle around the origin, not around the last point, so the strokes do
            // not wander off. Y stays that of the origin.
            var to = stroke == count ? origin : origin + new Vector3(cos, 0, sin) * range;
            for (var timer = 0f; timer < interval; timer += Time.Delta)
            {
                target.Position = Vector3.Lerp(from, to, timer / interval);
                yield return null;
            }
            range = toSmall ? range * ratio : range / ratio;
        }
        // The last stroke stops just short of its goal; without this a small offset would remain
        // and add up over several shakes.
        target.Position = origin;
    }
}
