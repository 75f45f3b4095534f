namespace Corvane.Engine;

/// <summary>
/// At which sizes things are drawn that grow or shrink. Not at each: a popup that bounces open is drawn once, at the size
/// at which it comes to rest.
/// </summary>
internal static class Steps
{
    public static float Of(float scale) =>
        scale is > 0.7f and <= 1.1f or <= 0 ? 1
        : scale < 0.1f ? scale
        : Above(scale);

    /// <summary>The next of the sizes that are each 1.4 times as large as the one before.</summary>
    public static float Above(float scale) => scale <= 0 ? 1 : MathF.Pow(2, MathF.Ceiling(MathF.Log2(scale / 1.05f) * 2) / 2);
}
