using System.Numerics;

namespace Corvane.Engine;

public enum Quality
{
    Low,
    Medium,
    High,
}

/// <summary>How much the picture may cost.</summary>
public static class Graphics
{
    /// <summary>Until the player chooses: without a graphics card all drawing is done by the processor, so the least.</summary>
    [Lasting]
    public static Quality Advised { get; internal set; } = Quality.High;

    internal static bool HasCard => Advised != Quality.Low;

    /// <summary>As its driver calls itself. Empty without a window.</summary>
    [Lasting]
    public static string DeviceName { get; internal set; } = "";

    public static Quality Quality { get; set; } = Advised;

    /// <summary>Pixels of the field's picture at low quality, for each of the window, where the processor has to draw them.</summary>
    internal const float LowDetail = 2f / 3;

    /// <summary>
    /// The most pixels that the shorter side of the field's picture may have in a window of that size. None: as many as the window.
    /// </summary>
    public static Func<Vector2, int>? ShortSide { get; set; }

    /// <summary>Pixels of the field's picture for each of the window: fewer at most, never more.</summary>
    internal static float Detail(Vector2 window)
    {
        var detail = Quality == Quality.Low && !HasCard ? LowDetail : 1;
        return ShortSide is null ? detail : MathF.Min(detail, ShortSide(window) / MathF.Min(window.X, window.Y));
    }

    /// <summary>
    /// Set while something hides the whole field. Then it is only made ready for the moment in which it shows, at next to
    /// no cost.
    /// </summary>
    public static bool IsFieldCovered { get; set; }

    /// <summary>Whether parts of the field were missing in the last picture, because they are still being built.</summary>
    public static bool IsFieldComing { get; internal set; }

    static Graphics() => Restart.Register(() => (Quality, ShortSide, IsFieldCovered, IsFieldComing) = (Advised, null, false, false));
}
