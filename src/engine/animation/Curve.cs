namespace Corvane.Engine;

public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>Cubic through its keys with their tangents, flat outside. May overshoot.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public CurveKey[] Keys => keys;
    public float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            if (time >= keys[i].Time)
                continue;
            var (a, b) = (keys[i - 1], keys[i]);
            if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
                return a.Value;
            var span = b.Time - a.Time;
            var t = (time - a.Time) / span;
            var (t2, t3) = (t * t, t * t * t);
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.Out
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.In;
        }
        return keys[^1].Value;
    }
}
