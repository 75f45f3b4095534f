namespace Tallgrove.World;

public enum ERadiationHazardTrend
{
    Steady = 0,
    Increasing = 1,
    Decreasing = 2,
}

/// <summary>
/// How much green air the player has breathed. It climbs while the air is thicker than he can stand, and falls the faster the fresher it
/// is.
/// </summary>
/// <param name="levels">The first begins at 0, each other at the threshold of the one before.</param>
public sealed class RadiationExposure(IReadOnlyList<RadiationDebuffDef> levels)
{
    private const float MIN_RADIATION_ADAPTATION = 1;
    private const float HAZARD_TREND_THRESHOLD = 0.001f;
    private const float VERY_SAFE_THRESHOLD = 0.1f;
    private const float SAFE_THRESHOLD = 0.3f;
    private const float NORMAL_THRESHOLD = 0.5f;
    private const float COMPLETE_SAFE_RECOVERY_RATE = 0.3f;
    private const float COMPLETE_SAFE_MIN_RECOVERY = 10;
    private const float VERY_SAFE_RECOVERY_RATE = 0.2f;
    private const float VERY_SAFE_MIN_RECOVERY = 5;
    private const float SAFE_RECOVERY_RATE = 0.1f;
    private const float SAFE_MIN_RECOVERY = 3;
    private const float NORMAL_RECOVERY_MULTIPLIER = 0.05f;
    private const float BOUNDARY_RECOVERY_EXPONENT = 1.15f;

    public float Value { get; private set; }
    public float LastDelta { get; private set; }

    /// <summary>From 0 on.</summary>
    public int Level { get; private set; }

    /// <summary>Of the way through the level.</summary>
    public float LevelShare => levels.Count > 0 && LevelBegin is var begin ? (Value - begin) / (levels[Level].Threshold - begin) : 0;
    public float Max => levels.Count > 0 ? levels[^1].Threshold : 0;

    public ERadiationHazardTrend Trend =>
        MathF.Abs(LastDelta) < HAZARD_TREND_THRESHOLD ? ERadiationHazardTrend.Steady
        : LastDelta > 0 ? ERadiationHazardTrend.Increasing
        : ERadiationHazardTrend.Decreasing;

    private int LevelBegin => Level > 0 ? levels[Level - 1].Threshold : 0;

    public float GetDebuff(EStatType statType) => levels.Count > 0 ? levels[Level].GetDebuff(statType) : 0;

    /// <summary>True: another level has been reached.</summary>
    public bool Breathe(int density, float adaptation, float seconds)
    {
        var previous = Value;
        var isNewLevel = Set(Value + RateOf(density, adaptation) * seconds);
        LastDelta = Value - previous;
        return isNewLevel;
    }

    /// <summary>There it stands still. True: another level has been reached.</summary>
    public bool Set(float value)
    {
        var previousLevel = Level;
        (Value, LastDelta) = (Math.Clamp(value, 0, Max), 0);
        Level = 0;
        while (Level < levels.Count - 1 && Value >= levels[Level].Threshold)
            Level++;
        return Level != previousLevel;
    }

    /// <summary>A second.</summary>
    private float RateOf(int density, float adaptation)
    {
        var stands = MathF.Max(adaptation, MIN_RADIATION_ADAPTATION);
        var ratio = density / stands;
        if (adaptation < density)
            return ratio;
        return -(
            density == 0 ? MathF.Max(COMPLETE_SAFE_MIN_RECOVERY, COMPLETE_SAFE_RECOVERY_RATE * Value)
            : ratio <= VERY_SAFE_THRESHOLD ? MathF.Max(VERY_SAFE_MIN_RECOVERY, VERY_SAFE_RECOVERY_RATE * Value)
            : ratio <= SAFE_THRESHOLD ? MathF.Max(SAFE_MIN_RECOVERY, SAFE_RECOVERY_RATE * Value)
            : ratio <= NORMAL_THRESHOLD ? stands * NORMAL_RECOVERY_MULTIPLIER
            : MathF.Pow(1 / ratio, BOUNDARY_RECOVERY_EXPONENT)
        );
    }
}
