namespace Tallgrove.Allies;

internal static class SkillSounds
{
    private const float HALF_TONES_IN_OCTAVE = 12;

    /// <summary>The pitch that lies so many half-tones above the sound's own, or below it.</summary>
    public static float HalfTones(int steps) => MathF.Pow(2, steps / HALF_TONES_IN_OCTAVE);
}
