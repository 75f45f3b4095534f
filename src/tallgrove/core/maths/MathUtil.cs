/*
 * Arithmetic for whole numbers, fractions and curves, and a value that tracks changes. The static
 * methods keep no state and depend on their arguments alone. BufferedValue is the exception: its
 * flag is raised by a differing value and lowered only by Confirm.
 */
using System.Numerics;

namespace Tallgrove.Core;

public static class MathUtil
{
    public const double PI_HALF = Math.PI / 2;
    public const double TAU = Math.Tau;
    public const double PHI = 1.618033988749895;
    public const double SQRT2 = 1.4142135623730951;

    /// <summary>
    /// The lowest bit also works below zero: -3 &amp; 1 is 1, while -3 % 2 would be -1.
    /// </summary>
    public static bool IsOdd(long num) => (num & 1) != 0;

    public static bool IsOdd(ulong num) => (num & 1) != 0;

    public static int Clamp(int value, int min, int max) =>
        value < min ? min
        : value > max ? max
        : value;

    public static long Clamp(long value, long min, long max) =>
        value < min ? min
        : value > max ? max
        : value;

    /// <summary>
    /// NaN fails both comparisons and comes back unchanged.
    /// </summary>
    public static double Clamp(double value, double min, double max) =>
        value < min ? min
        : value > max ? max
        : value;

    public static double Clamp01(double value) => Clamp(value, 0, 1);

    /// <summary>Stops at the largest and smallest number instead of turning over.</summary>
    public static int Sum(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    /// <summary>
    /// The smallest int has no positive counterpart, so it becomes the largest.
    /// </summary>
    public static int Negate(int value) => value == int.MinValue ? int.MaxValue : -value;

    /// <summary>
    /// The cast cuts towards zero: from 0 to -5 at 0.5 gives -2.
    /// </summary>
    public static int Lerp(int a, int b, float t) => (int)(Math.Clamp(t, 0, 1) * (b - a) + a);

    public static int Lerp(int a, int b, double t) => (int)(Clamp01(t) * (b - a) + a);

    public static long Lerp(long a, long b, double t) => (long)(Clamp01(t) * (b - a) + a);

    public static double Lerp(double a, double b, double t) => (b - a) * Clamp01(t) + a;

    /// <summary>Nearer to the goal by that much at most.</summary>
    public static float Approach(float value, float goal, float step) => value + Math.Clamp(goal - value, -step, step);

    /// <summary>
    /// Rounding down wraps negative numbers too: -1 with length 5 gives -1 + 5 = 4. Clamp catches
    /// rounding errors at the ends. The length must be above zero.
    /// </summary>
    public static double Repeat(double t, double length) => Clamp(t - Math.Floor(t / length) * length, 0, length);

    /// <summary>
    /// Goes up to the length and back over twice the length: 7 with length 5 gives 5 - |7 - 5| = 3.
    /// </summary>
    public static double PingPong(double t, double length) => length - Math.Abs(Repeat(t, 2 * length) - length);

    public static int Repeat(int point, int length, bool isMirror) => (int)Repeat((long)point, length, isMirror);

    /// <summary>
    /// Mirrored, the length itself can come out: 5 with length 5 gives 5, otherwise 0.
    /// </summary>
    public static long Repeat(long point, long length, bool isMirror) =>
        (long)(isMirror ? PingPong(point, length) : Repeat(point, (double)length));

    /// <summary>Whole numbers are cut towards zero; the rest has the sign of <paramref name="a"/>.</summary>
    public static int DivRem(int a, int b, out int result)
    {
        // Dividing by zero gives 0 with all of a as the rest. -7 by 2 gives -3, rest -1.
        var quotient = b == 0 ? 0 : a / b;
        result = a - quotient * b;
        return quotient;
    }

    public static long DivRem(long a, long b, out long result)
    {
        var quotient = b == 0 ? 0 : a / b;
        result = a - quotient * b;
        return quotient;
    }

    /// <summary>The quotient is rounded down; the rest has the sign of <paramref name="b"/>.</summary>
    public static float DivRem(float a, float b, out float result)
    {
        // -7 by 2 gives -4, rest 1, unlike the whole-number versions.
        var quotient = MathF.Floor(a / b);
        result = a - quotient * b;
        return quotient;
    }

    public static double DivRem(double a, double b, out double result)
    {
        var quotient = Math.Floor(a / b);
        result = a - quotient * b;
        return quotient;
    }

    public static float SqrDistance(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);

    /// <summary>
    /// The weights add up to 1, at 0.5 they are 0.25, 0.5 and 0.25. The curve meets start and end
    /// but is only drawn towards the middle. The factor is not clamped.
    /// </summary>
    public static Vector3 Calc_Bezier(Vector3 start, Vector3 middle, Vector3 end, float factor) =>
        (1 - factor) * (1 - factor) * start + 2 * (1 - factor) * factor * middle + factor * factor * end;

    /// <summary>The share of the way from a to b at which the factor lies.</summary>
    public static float Calc_Percent_Between_A_and_B(float a, float b, float factor)
    {
        // The tolerance grows with the numbers and keeps the division below from a vanishing
        // divisor; the result then jumps from 0 to 1 at a. Otherwise b may lie below a: from 10 to
        // 0, factor 4 gives -6 / -10 = 0.6.
        var isSame = MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
        if (isSame)
            return factor < a ? 0 : 1;
        return Math.Clamp((factor - a) / (b - a), 0, 1);
    }

    public static float Lerp_Percent_Between_A_and_B(float a, float b, float factor, float aValue, float bValue) =>
        aValue + (bValue - aValue) * Calc_Percent_Between_A_and_B(a, b, factor);

    /// <summary>
    /// A power of zero or less gives 1. Too large results wrap: 2 to the 31st is int.MinValue.
    /// </summary>
    public static int PowInt(int value, int pow)
    {
        var result = 1;
        for (; pow > 0; pow--)
            result = unchecked(result * value);
        return result;
    }
}

public static class VectorExtensions
{
    public static Vector3 CalcBezier(Vector3 p0, Vector3 p1, Vector3 p2, float t) => MathUtil.Calc_Bezier(p0, p1, p2, t);

    public static Vector3 CalcBezier(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        var s = 1 - t;
        return s * s * s * p0 + 3 * s * s * t * p1 + 3 * s * t * t * p2 + t * t * t * p3;
    }
}

/// <summary>A value that remembers whether somebody still has to react to it.</summary>
public sealed class BufferedValue<T>(T value)
{
    /// <summary>
    /// True from the start, so the first value also counts as news.
    /// </summary>
    public bool IsChanged { get; private set; } = true;

    public T Value
    {
        get;
        set
        {
            // An equal value leaves the flag as it was. Going from 1 to 2 and back to 1 without
            // Confirm still counts as changed.
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            IsChanged = true;
        }
    } = value;

    public T Confirm()
    {
        IsChanged = false;
        return Value;
    }

    public override string ToString() => $"{Value}, {IsChanged}";
}
