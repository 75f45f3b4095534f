/*
 * Starts tweens as routines of UpdateService. The Tween and Loop methods turn their arguments into
 * an ITweenJob and pass it to Begin, which registers a TweenJob routine and returns a Token for
 * asking after it or stopping it. Overloads without a start read the target's present value at the
 * call and hand it to the overload that takes one. On each step the routine reads the clock chosen
 * in Params, works out a ratio and writes it through the job. Bad arguments throw from the
 * starting call, not from a later step.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>
/// The numeric values index TIME, so a member added or moved here needs the same change there.
/// </summary>
public enum TimeType
{
    Scale,
    Unscale,
    FixedScale,
    FixedUnscale,
    Real,
}

/// <summary>
/// Changes one value over time, without an object for each tween. What begins with Tween ends, what begins with Loop
/// repeats until it is stopped or its target is gone.
/// </summary>
public static class TweenUtil
{
    /// <summary>
    /// Holds functions, not times, so that a running tween can read its clock again on each step.
    /// Unscale and FixedUnscale share one clock.
    /// </summary>
    private static readonly Func<double>[] TIME =
    [
        () => Time.Now,
        () => Time.UnscaledNow,
        () => Time.FixedNow,
        () => Time.UnscaledNow,
        () => Time.Real,
    ];

    /// <summary>A tween that may still run.</summary>
    public readonly record struct Token(int Value, TimeType TypeTime, double SecBegin)
    {
        /// <summary>
        /// Asks UpdateService by number at each read; nothing in the token itself changes when the
        /// tween ends.
        /// </summary>
        public bool IsValid => UpdateService.ContainsJob(Value);

        /// <summary>The value stays as it is, and nobody is called back. False when it was over already.</summary>
        public bool Stop() => UpdateService.RemoveJob(Value);
    }

    /// <summary>
    /// A mutable struct, so each assignment or call passes a copy. SetBeginNow and SetCurve change
    /// the copy they are called on and also return it, which allows chaining.
    /// </summary>
    public record struct Params(TimeType timeType, double secBegin)
    {
        /// <summary>One duration goes to the end and back.</summary>
        public bool isYoyo = false;
        /// <summary>
        /// With zero or less, a tween writes its final value on its first step and a loop ends
        /// without writing.
        /// </summary>
        public double secDuration = 0;
        /// <summary>
        /// Receives the share after the yoyo fold; null means Linear. Its result may leave 0 to 1.
        /// </summary>
        public Func<float, float>? timeModular = null;

        /// <summary>
        /// The begin is read when the params are built. If a tween of 2 seconds is started 1 second
        /// later, its first step writes share 0 and the next jumps to about 0.5; SetBeginNow avoids
        /// that for params that are kept.
        /// </summary>
        public Params(TimeType timeType)
            : this(timeType, TIME[(int)timeType]()) { }

        /// <summary>
        /// Takes over the token's clock but counts from now, not from the token's begin. An offset
        /// of -0.5 on a duration of 2 puts the second step about a quarter of the way along.
        /// </summary>
        public Params(Token token, float secOffset = 0)
            : this(token.TypeTime, TIME[(int)token.TypeTime]() + secOffset) { }

        /// <summary>
        /// Lets a caller write (true, 2.0) for a yoyo of two seconds on the scaled clock, which
        /// begins at the moment of conversion.
        /// </summary>
        public static implicit operator Params((bool IsYoyo, double Seconds) timing) =>
            new(TimeType.Scale) { isYoyo = timing.IsYoyo, secDuration = timing.Seconds };

        /// <summary>
        /// Gives the function that reads the clock, not a reading.
        /// </summary>
        public readonly Func<double> GetTimer => TIME[(int)timeType];

        public Params SetBeginNow()
        {
            secBegin = GetTimer();
            return this;
        }

        /// <summary>Each key of the curve counts as a second.</summary>
        public Params SetCurve(Curve curve)
        {
            // The curve is still read from 0 to 1, not in seconds: with four keys, the moment 2
            // seconds in reads At(0.5).
            timeModular = curve.At;
            // Replaces a duration set before, so a different one has to be assigned after this
            // call.
            secDuration = curve.Keys.Length;
            return this;
        }
    }

    public static float Linear(float t) => t;

    /// <summary>
    /// Folds a share from 0 to 1 into there and back: 0.25 gives 0.5, 0.5 gives 1, 0.75 gives 0.5
    /// and 1 gives 0.
    /// </summary>
    public static float Yoyo(float t) => 1 - MathF.Abs(2 * t - 1);

    /// <summary>
    /// For t = 5 and length 2 the rest is 1, so the share is 0.5; at t = length it is 0 again. The
    /// remainder is taken in double so that a loop running for long keeps its precision. Length
    /// must not be 0, which TweenJob rules out beforehand.
    /// </summary>
    public static float Repeat(double t, double length) => (float)(t % length / length);

    public static Token TweenManual(ITweenJob job, Params args, Action<int>? doneCallback = null) => Begin(false, job, args, doneCallback);

    public static Token LoopManual(ITweenJob job, Params args, Action<int>? doneCallback = null) => Begin(true, job, args, doneCallback);

    public static Token TweenManual<T>(T to, Params args, Action<T, float> interpolate, Action<int>? doneCallback = null) =>
        Begin(false, Manual(to, interpolate), args, doneCallback);

    public static Token LoopManual<T>(T to, Params args, Action<T, float> interpolate, Action<int>? doneCallback = null) =>
        Begin(true, Manual(to, interpolate), args, doneCallback);

    /// <summary>
    /// The place of from is read once, here; the tween does not follow it if it moves later.
    /// </summary>
    public static Token TweenPosition(SceneComponent to, SceneComponent from, Params args, Action<int>? doneCallback = null) =>
        Begin(false, Position(to, from), args, doneCallback);

    /// <summary>
    /// Checked runs before the position is read, so a missing target gives the ArgumentException
    /// rather than a failure inside the getter.
    /// </summary>
    public static Token TweenPosition(SceneComponent to, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        TweenPosition(to, Checked(to).Position, end, args, doneCallback);

    public static Token TweenPosition(SceneComponent to, Vector3 start, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new WorldPositionJob(Checked(to), start, end), args, doneCallback);

    public static Token LoopPosition(SceneComponent to, SceneComponent from, Params args) => Begin(true, Position(to, from), args);

    public static Token LoopPosition(SceneComponent to, Vector3 end, Params args) => LoopPosition(to, Checked(to).Position, end, args);

    public static Token LoopPosition(SceneComponent to, Vector3 start, Vector3 end, Params args) =>
        Begin(true, new WorldPositionJob(Checked(to), start, end), args);

    public static Token TweenLocalPosition(SceneComponent to, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        TweenLocalPosition(to, Checked(to).LocalPosition, end, args, doneCallback);

    public static Token TweenLocalPosition(SceneComponent to, Vector3 start, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new LocalPositionJob(Checked(to), start, end), args, doneCallback);

    public static Token LoopLocalPosition(SceneComponent to, Vector3 end, Params args) =>
        LoopLocalPosition(to, Checked(to).LocalPosition, end, args);

    public static Token LoopLocalPosition(SceneComponent to, Vector3 start, Vector3 end, Params args) =>
        Begin(true, new LocalPositionJob(Checked(to), start, end), args);

    /// <summary>
    /// Despite its name, from is the point to look at: to stays where it is and turns towards the
    /// place from has at the time of the call.
    /// </summary>
    public static Token TweenLookAt(SceneComponent to, SceneComponent from, Params args, Action<int>? doneCallback = null) =>
        TweenLookAt(to, Pair(to, from).Position, args, doneCallback);

    /// <summary>
    /// The present rotation is the fallback for Look, so without a direction the tween starts and
    /// ends at the same rotation.
    /// </summary>
    public static Token TweenLookAt(SceneComponent to, Vector3 from, Params args, Action<int>? doneCallback = null) =>
        TweenRotation(to, Look(Checked(to).Position, from, to.Object.Rotation), args, doneCallback);

    /// <summary>
    /// The point is compared with LocalPosition, so it has to be given in the space of the target's
    /// parent.
    /// </summary>
    public static Token TweenLocalLookAt(SceneComponent to, Vector3 from, Params args, Action<int>? doneCallback = null) =>
        TweenLocalRotation(to, Look(Checked(to).LocalPosition, from, to.Object.LocalRotation), args, doneCallback);

    public static Token LoopLookAt(SceneComponent to, SceneComponent from, Params args) => LoopLookAt(to, Pair(to, from).Position, args);

    public static Token LoopLookAt(SceneComponent to, Vector3 from, Params args) =>
        LoopRotation(to, Look(Checked(to).Position, from, to.Object.Rotation), args);

    public static Token LoopLocalLookAt(SceneComponent to, Vector3 from, Params args) =>
        LoopLocalRotation(to, Look(Checked(to).LocalPosition, from, to.Object.LocalRotation), args);

    /// <summary>
    /// Only the start is made positive; the end is used as given and decides the direction. A start
    /// of -90 counts as 270, so an end of 360 turns 90 forwards and an end of 0 turns 270
    /// backwards.
    /// </summary>
    public static Token TweenRotation(SceneComponent to, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        TweenRotation(to, Positive(Checked(to).Turn), end, args, doneCallback);

    /// <summary>
    /// Angles keep whole turns: from 0 to 720 goes round twice.
    /// </summary>
    public static Token TweenRotation(SceneComponent to, Vector3 start, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new WorldRotationJob(Checked(to), Turn.Between(start, end)), args, doneCallback);

    /// <summary>
    /// Rotations carry no count of turns, so this goes the short way, never more than half a turn.
    /// </summary>
    public static Token TweenRotation(SceneComponent to, Quaternion end, Params args, Action<int>? doneCallback = null) =>
        TweenRotation(to, Checked(to).Rotation, end, args, doneCallback);

    public static Token TweenRotation(SceneComponent to, Quaternion start, Quaternion end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new WorldRotationJob(Checked(to), Turn.Between(start, end)), args, doneCallback);

    /// <summary>
    /// A loop jumps from the end back to the start, so it looks smooth only if both are the same
    /// rotation, as with 0 and 360, or if it is a yoyo.
    /// </summary>
    public static Token LoopRotation(SceneComponent to, Vector3 end, Params args) =>
        LoopRotation(to, Positive(Checked(to).Turn), end, args);

    public static Token LoopRotation(SceneComponent to, Vector3 start, Vector3 end, Params args) =>
        Begin(true, new WorldRotationJob(Checked(to), Turn.Between(start, end)), args);

    public static Token LoopRotation(SceneComponent to, Quaternion end, Params args) => LoopRotation(to, Checked(to).Rotation, end, args);

    public static Token LoopRotation(SceneComponent to, Quaternion start, Quaternion end, Params args) =>
        Begin(true, new WorldRotationJob(Checked(to), Turn.Between(start, end)), args);

    /// <summary>
    /// The same wrapping of the start as in TweenRotation, on the angles relative to the parent.
    /// </summary>
    public static Token TweenLocalRotation(SceneComponent to, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        TweenLocalRotation(to, Positive(Checked(to).LocalTurn), end, args, doneCallback);

    public static Token TweenLocalRotation(SceneComponent to, Vector3 start, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new LocalRotationJob(Checked(to), Turn.Between(start, end)), args, doneCallback);

    public static Token TweenLocalRotation(SceneComponent to, Quaternion end, Params args, Action<int>? doneCallback = null) =>
        TweenLocalRotation(to, Checked(to).LocalRotation, end, args, doneCallback);

    public static Token TweenLocalRotation(
        SceneComponent to,
        Quaternion start,
        Quaternion end,
        Params args,
        Action<int>? doneCallback = null
    ) => Begin(false, new LocalRotationJob(Checked(to), Turn.Between(start, end)), args, doneCallback);

    public static Token LoopLocalRotation(SceneComponent to, Vector3 end, Params args) =>
        LoopLocalRotation(to, Positive(Checked(to).LocalTurn), end, args);

    public static Token LoopLocalRotation(SceneComponent to, Vector3 start, Vector3 end, Params args) =>
        Begin(true, new LocalRotationJob(Checked(to), Turn.Between(start, end)), args);

    public static Token LoopLocalRotation(SceneComponent to, Quaternion end, Params args) =>
        LoopLocalRotation(to, Checked(to).LocalRotation, end, args);

    public static Token LoopLocalRotation(SceneComponent to, Quaternion start, Quaternion end, Params args) =>
        Begin(true, new LocalRotationJob(Checked(to), Turn.Between(start, end)), args);

    public static Token TweenScale(SceneComponent to, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        TweenScale(to, Checked(to).LocalScale, end, args, doneCallback);

    public static Token TweenScale(SceneComponent to, Vector3 start, Vector3 end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, new ScaleJob(Checked(to), start, end), args, doneCallback);

    public static Token LoopScale(SceneComponent to, Vector3 end, Params args) => LoopScale(to, Checked(to).LocalScale, end, args);

    public static Token LoopScale(SceneComponent to, Vector3 start, Vector3 end, Params args) =>
        Begin(true, new ScaleJob(Checked(to), start, end), args);

    /// <summary>
    /// Start checks the target before it reads the colour, so the present colour becomes the fixed
    /// start.
    /// </summary>
    public static Token TweenColor(Graphic to, Colour end, Params args, Action<int>? doneCallback = null) =>
        TweenColor(to, Start(to), end, args, doneCallback);

    public static Token TweenColor(Graphic to, Colour start, Colour end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, Coloured(to, start, end), args, doneCallback);

    public static Token LoopColor(Graphic to, Colour end, Params args) => LoopColor(to, Start(to), end, args);

    public static Token LoopColor(Graphic to, Colour start, Colour end, Params args) => Begin(true, Coloured(to, start, end), args);

    public static Token TweenColor(Model to, Colour end, Params args, Action<int>? doneCallback = null) =>
        TweenColor(to, Start(to), end, args, doneCallback);

    public static Token TweenColor(Model to, Colour start, Colour end, Params args, Action<int>? doneCallback = null) =>
        Begin(false, Coloured(to, start, end), args, doneCallback);

    public static Token LoopColor(Model to, Colour end, Params args) => LoopColor(to, Start(to), end, args);

    public static Token LoopColor(Model to, Colour start, Colour end, Params args) => Begin(true, Coloured(to, start, end), args);

    private static Token Begin(bool isLoop, ITweenJob? job, Params args, Action<int>? doneCallback = null)
    {
        // Checked here because the body of an iterator does not run until its first step; thrown
        // there, the error would no longer reach the caller.
        if (job is null)
            throw new ArgumentException("TweenUtil : job is null");
        // The token keeps the clock and the begin so that Params can be built from it for a
        // further tween on the same clock.
        return new Token(UpdateService.AddJob(TweenJob(isLoop, job, args), doneCallback), args.timeType, args.secBegin);
    }

    private static IEnumerator TweenJob(bool isLoop, ITweenJob job, Params args)
    {
        var clock = args.GetTimer;
        var modular = args.timeModular ?? Linear;
        // A loop divides by its duration and has no end to jump to, so it stops before its first
        // write.
        if (isLoop && args.secDuration <= 0)
            yield break;

        // The first pass takes secBegin instead of the clock, so a tween with a positive duration
        // writes share 0 first, however late the routine gets its first step.
        for (var now = args.secBegin; ; now = clock())
        {
            var isInvalid = job.IsInvalid;
            // Written as a negated comparison so that a duration that is not a number also ends
            // the tween instead of running forever.
            if (!isLoop && !(now < args.secBegin + args.secDuration))
            {
                if (isInvalid)
                    yield break;
                // The last value is written directly, past the curve, so the tween lands exactly
                // even if the last step came late or the curve does not end at 1. A yoyo finishes
                // where it began.
                if (args.isYoyo)
                    job.SetStart();
                else
                    job.SetEnd();
                yield break;
            }
            if (isInvalid)
                yield break;
            // Both times are subtracted in double before the cast, since a float would lose small
            // steps once the clock has grown large.
            var ratio = isLoop ? Repeat(now - args.secBegin, args.secDuration) : (float)((now - args.secBegin) / args.secDuration);
            // The fold comes before the curve, so the way back retraces the way out: shares 0.25
            // and 0.75 both ask the curve for 0.5.
            job.Set(modular(args.isYoyo ? Yoyo(ratio) : ratio));
            yield return null;
        }
    }

    /// <summary>
    /// Returns the SceneObject because the movement jobs hold that and not the component; their
    /// IsInvalid therefore follows the object.
    /// </summary>
    private static SceneObject Checked(SceneComponent? to) =>
        to.Exists() ? to.Object : throw new ArgumentException("TweenUtil : to is null");

    private static SceneObject Pair(SceneComponent? to, SceneComponent? from)
    {
        // Called only for its exception, so that a missing to is reported before a missing from.
        Checked(to);
        return from.Exists() ? from.Object : throw new ArgumentException("TweenUtil : form is null");
    }

    private static WorldPositionJob Position(SceneComponent to, SceneComponent from)
    {
        // Has to come first: Pair checks both components before to.Object is read below.
        var end = Pair(to, from).Position;
        return new WorldPositionJob(to.Object, to.Object.Position, end);
    }

    private static GraphicColorJob Coloured(Graphic to, Colour start, Colour end)
    {
        // The result is dropped because the colour belongs to the graphic itself, which the job
        // holds in place of its SceneObject.
        Checked(to);
        return new GraphicColorJob(to, start, end);
    }

    private static ModelColorJob Coloured(Model to, Colour start, Colour end)
    {
        Checked(to);
        return new ModelColorJob(to, start, end);
    }

    private static Colour Start(Graphic to)
    {
        Checked(to);
        return to.Colour;
    }

    private static Colour Start(Model to)
    {
        Checked(to);
        return to.Tint;
    }

    private static ManualJob<T> Manual<T>(T to, Action<T, float>? interpolate)
    {
        // T can be anything, so Exists is not available; a destroyed target is recognised only if
        // it implements IMortal.
        if (to is null or IMortal { IsDestroyed: true })
            throw new ArgumentException("TweenUtil : to is null");
        return new ManualJob<T>(to, interpolate ?? throw new ArgumentException("TweenUtil : interpolate is null"));
    }

    /// <summary>
    /// Here from is the eye and to the point watched, so the direction is to - from; otherwise is
    /// used when Towards gives null.
    /// </summary>
    private static Quaternion Look(Vector3 from, Vector3 to, Quaternion otherwise) => Angles.Towards(to - from) ?? otherwise;

    internal static Vector3 Positive(Vector3 turn) => new(Round(turn.X), Round(turn.Y), Round(turn.Z));

    /// <summary>
    /// -90 becomes 270, while angles of 360 and more stay as they are, so 450 keeps its extra turn.
    /// </summary>
    private static float Round(float angle) => angle < 0 ? (angle + 360) % 360 : angle; // a hair below 0 is 0, not a whole turn
}
