/*
 * Turns a quality level into graphics quality, frame rate, physics step and picture size.
 * SetHighQuality picks a level and hands it to SetQualityLevel, which applies the row from
 * s_levels and passes the level on to ResolutionHelper. That stores a function in
 * Graphics.ShortSide, not a number, so the tablet test uses the size it is given. The level itself
 * is not kept: CurrentQualityLevel finds it again from Graphics.Quality.
 */
using System.Numerics;

namespace Tallgrove.Services;

/// <summary>
/// The configuration's number is cast straight to this type, so these values must stay as they are.
/// </summary>
public enum EQualityLevel
{
    High = 0,
    Medium = 1,
    Low = 2,
}

/// <summary>What each quality costs. Shadows and outlines follow by themselves.</summary>
public static class QualityHelper
{
    private sealed record Level(Quality Quality, int TargetFrameRate, float PhysicsStep);

    private static readonly Dictionary<EQualityLevel, Level> s_levels = new()
    {
        [EQualityLevel.High] = new(Quality.High, 60, 0.02f),
        [EQualityLevel.Medium] = new(Quality.Medium, 40, 0.025f),
        [EQualityLevel.Low] = new(Quality.Low, 30, 0.04f),
    };

    public static EQualityLevel CurrentQualityLevel => s_levels.First(static level => level.Value.Quality == Graphics.Quality).Key;

    /// <summary>Off is the plainest. On is what the configuration says.</summary>
    public static void SetHighQuality(bool isHigh) =>
        SetQualityLevel(isHigh ? (EQualityLevel)RemoteConfig.AB_QS.RemoteConfigAsInt() : EQualityLevel.Low);

    /// <summary>One that does not exist is taken for the best.</summary>
    public static void SetQualityLevel(EQualityLevel level)
    {
        if (!s_levels.TryGetValue(level, out var costs))
        {
            // The level is replaced along with the costs, because SetResolution below needs it
            // too. A 7 thus ends as High: 60 frames and a step of 0.02.
            Log.Warning($"[QualityHelper] There is no quality {(int)level}: {RemoteConfig.AB_QS} is 0, 1 or 2");
            (level, costs) = (EQualityLevel.High, s_levels[EQualityLevel.High]);
        }
        Graphics.Quality = costs.Quality;
        Application.TargetFrameRate = costs.TargetFrameRate;
        TimeScaleManager.SetBaseFixedDeltaTime(costs.PhysicsStep);
        ResolutionHelper.SetResolution(level);
    }
}

/// <summary>How many pixels the picture of the field has. Texts stay as sharp as the window.</summary>
public static class ResolutionHelper
{
    private const float TABLET_ASPECT_RATIO_THRESHOLD = 0.7f;
    private const int LOW_QUALITY_NORMAL = 540;
    private const int LOW_QUALITY_TABLET = 720;
    private const int MEDIUM_QUALITY_NORMAL = 900;
    private const int MEDIUM_QUALITY_TABLET = 1280;

    public static void SetResolution(EQualityLevel level) =>
        Graphics.ShortSide = level switch
        {
            EQualityLevel.Low => static size => IsTablet(size) ? LOW_QUALITY_TABLET : LOW_QUALITY_NORMAL,
            EQualityLevel.Medium => static size => IsTablet(size) ? MEDIUM_QUALITY_TABLET : MEDIUM_QUALITY_NORMAL,
            _ => null,
        };

    /// <summary>
    /// Short side over long, so turning the screen changes nothing: 1536 by 2048 gives 0.75, a
    /// tablet; 1080 by 1920 gives 0.5625, not one.
    /// </summary>
    private static bool IsTablet(Vector2 size) => MathF.Min(size.X, size.Y) / MathF.Max(size.X, size.Y) >= TABLET_ASPECT_RATIO_THRESHOLD;
}
