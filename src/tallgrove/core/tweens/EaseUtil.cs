/*
 * Maps a share of time to a share of the way by named easing formulas. Interpolate picks a formula
 * by EaseType from a table, or joins two of them at p; ToAnimationCurve samples the same functions
 * into a Curve. Inputs are not clamped, and the Back and Elastic forms leave the range 0 to 1 on
 * the way, so callers must be able to take such values.
 */
namespace Tallgrove.Core;

public enum EaseType
{
    Linear,
    SineIn,
    SineOut,
    QuadIn,
    QuadOut,
    CubicIn,
    CubicOut,
    QuartIn,
    QuartOut,
    QuintIn,
    QuintOut,
    ExpoIn,
    ExpoOut,
    CircIn,
    CircOut,
    BackIn,
    BackOut,
    ElasticIn,
    ElasticOut,
    BounceIn,
    BounceOut,
}

/// <summary>How things gather speed and come to rest: functions of a share from 0 to 1.</summary>
public static class EaseUtil
{
    public const double PI_HALF = Math.PI / 2;
    public const double TAU = Math.Tau;

    /// <summary>
    /// Indexed by the number of the EaseType, so both lists must keep the same order; a value put
    /// into the middle of only one of them shifts those that follow.
    /// </summary>
    private static readonly Func<float, float>[] Functions =
    [
        Linear,
        SineIn,
        SineOut,
        QuadIn,
        QuadOut,
        CubicIn,
        CubicOut,
        QuartIn,
        QuartOut,
        QuintIn,
        QuintOut,
        ExpoIn,
        ExpoOut,
        CircIn,
        CircOut,
        BackIn,
        BackOut,
        ElasticIn,
        ElasticOut,
        BounceIn,
        BounceOut,
    ];

    public static float Linear(float t) => t;

    public static float SineIn(float t) => (float)(1 - Math.Cos(t * PI_HALF));

    public static float SineOut(float t) => (float)Math.Sin(t * PI_HALF);

    public static float QuadIn(float t) => t * t;

    public static float QuadOut(float t) => -(t - 2) * t;

    public static float CubicIn(float t) => (float)Math.Pow(t, 3);

    public static float CubicOut(float t) => (float)(Math.Pow(t - 1, 3) + 1);

    public static float QuartIn(float t) => (float)Math.Pow(t, 4);

    public static float QuartOut(float t) => (float)-(Math.Pow(t - 1, 4) - 1);

    public static float QuintIn(float t) => (float)Math.Pow(t, 5);

    public static float QuintOut(float t) => (float)(Math.Pow(t - 1, 5) + 1);

    /// <summary>
    /// At 0 this gives 2^-10, about 0.001, not 0; ExpoOut likewise ends at about 0.999.
    /// </summary>
    public static float ExpoIn(float t) => (float)Math.Pow(2, 10 * (t - 1));

    public static float ExpoOut(float t) => (float)(1 - Math.Pow(2, -10 * t));

    /// <summary>
    /// Beyond -1 to 1 the root is of a negative number and the result is NaN.
    /// </summary>
    public static float CircIn(float t) => (float)-(Math.Sqrt(1 - t * t) - 1);

    public static float CircOut(float t) => MathF.Sqrt(1 - (t - 1) * (t - 1));

    /// <summary>
    /// The factors differ by 1, so that 1 gives 1. At 0.5 it is about -0.088: it draws back first.
    /// </summary>
    public static float BackIn(float t) => t * t * (2.70158f * t - 1.70158f);

    public static float BackOut(float t) => (t - 1) * (t - 1) * (2.70158f * (t - 1) + 1.70158f) + 1;

    /// <summary>
    /// 0.3 is the length of one swing and 0.075 a quarter of it, which puts the sine at 1 when t is
    /// 1.
    /// </summary>
    public static float ElasticIn(float t) => (float)(Math.Pow(2, 10 * (t - 1)) * Math.Sin((t - 1 - 0.075f) * -TAU / 0.3f));

    public static float ElasticOut(float t) => (float)(Math.Pow(2, -10 * t) * Math.Sin((t - 0.075f) * TAU / 0.3f) + 1);

    public static float BounceIn(float t) => 1 - BounceOut(1 - t);

    /// <summary>
    /// Four parabolas that meet at about 1; the later three dip to 0.75, 0.9375 and 0.984375.
    /// </summary>
    public static float BounceOut(float t) =>
        t switch
        {
            < 0.363636f => 7.5625f * t * t,
            < 0.727273f => 7.5625f * (t - 0.545455f) * (t - 0.545455f) + 0.75f,
            < 0.909091f => 7.5625f * (t - 0.818182f) * (t - 0.818182f) + 0.9375f,
            _ => 7.5625f * (t - 0.954545f) * (t - 0.954545f) + 0.984375f,
        };

    public static float Interpolate(EaseType type, float t) => Functions[(int)type](t);

    /// <summary>One function for the first part, up to <paramref name="p"/>, and another for the rest.</summary>
    public static float Interpolate(EaseType typeA, EaseType typeB, float t, float p = 0.5f) =>
        t < p ? Functions[(int)typeA](t / p) * p : Functions[(int)typeB]((t - p) / (1 - p)) * (1 - p) + p;

    public static Curve ToAnimationCurve(EaseType type, ushort keyCount) => Sample(Functions[(int)type], keyCount);

    public static Curve ToAnimationCurve(EaseType typeA, EaseType typeB, ushort keyCount, float p = 0.5f) =>
        Sample(t => Interpolate(typeA, typeB, t, p), keyCount);

    /// <summary>Straight from key to key: flat keys would stop whatever moves at each of them.</summary>
    private static Curve Sample(Func<float, float> function, ushort keyCount)
    {
        // The slopes below need two keys, so 0 and 1 are raised to 2.
        var count = Math.Max((int)keyCount, 2);
        var keys = new CurveKey[count];
        for (var i = 0; i < count - 1; i++)
        {
            var time = (float)(i * (1.0 / count));
            keys[i] = new CurveKey(time, function(time));
        }
        // Set apart from the loop so that the last key lies exactly at 1: 4 keys lie at 0, 0.25,
        // 0.5 and 1.
        keys[^1] = new CurveKey(1, function(1));
        for (var i = 1; i < count; i++)
        {
            var slope = (keys[i].Value - keys[i - 1].Value) / (keys[i].Time - keys[i - 1].Time);
            (keys[i - 1], keys[i]) = (keys[i - 1] with { Out = slope }, keys[i] with { In = slope });
        }
        return new Curve(keys);
    }
}
