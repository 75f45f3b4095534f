/*
 * Draws a random factor around 1 and multiplies amounts or waits by it. A Range says how widely
 * the factor scatters and between which rates it is held. GetInterval and GetRewardAmount both
 * take the factor from GetRate; amounts are then rounded to whole numbers of at least 1.
 */
using System.Globalization;

namespace Tallgrove.Ads;

/// <summary>Makes amounts and waits a little different each time, for an experiment.</summary>
public static class AdSupplyJitter
{
    public readonly record struct Range(float Sigma, float MinRate, float MaxRate)
    {
        /// <summary>
        /// 1 must lie between the two rates. That also keeps the lower from exceeding the upper,
        /// for which Math.Clamp would throw. NaN fails these comparisons and is invalid too.
        /// </summary>
        public bool IsValid => Sigma >= 0 && MinRate is > 0 and <= 1 && MaxRate >= 1;
    }

    public static readonly Range DEFAULT_REWARD_RANGE = new(0.1f, 0.82f, 1.22f);
    public static readonly Range DEFAULT_INTERVAL_RANGE = new(0.21f, 2 / 3f, 5 / 3f);

    /// <param name="text">Three numbers with ; between them.</param>
    public static bool TryParseRange(string text, out Range range)
    {
        range = default;
        if (
            text.Split(';') is not [var sigma, var min, var max]
            || !TryParse(sigma, out var a)
            || !TryParse(min, out var b)
            || !TryParse(max, out var c)
        )
            return false;
        range = new Range(a, b, c);
        return range.IsValid;

        static bool TryParse(string part, out float number) =>
            float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
    }

    /// <summary>Mostly about 1.</summary>
    public static float GetRate(Range range) =>
        range.Sigma <= 0 ? 1 : Math.Clamp(MathF.Exp(range.Sigma * NextStandardNormal()), range.MinRate, range.MaxRate);

    public static float GetInterval(float baseInterval, Range range) => GetRate(range) * baseInterval;

    /// <summary>In the middle of what a row allows.</summary>
    public static int GetBaseRewardAmount(int amountMin, int amountMax, float rewardMultiplier) =>
        Round((amountMin + (double)amountMax) * 0.5 * rewardMultiplier);

    /// <summary>
    /// With the default range a base of 100 becomes 82 to 122, while a base of 1 stays 1.
    /// </summary>
    public static int GetRewardAmount(int baseAmount, Range range) => Round((double)baseAmount * GetRate(range));

    private static int Round(double amount) => Math.Max(1, (int)Math.Round(amount, MidpointRounding.AwayFromZero));

    /// <summary>
    /// Box-Muller: one normal number needs two separate draws, so Dice.Share is read twice. The
    /// lower bound keeps the logarithm from minus infinity.
    /// </summary>
    private static float NextStandardNormal() =>
        MathF.Sqrt(-2 * MathF.Log(Math.Max(1 - Dice.Share, float.Epsilon))) * MathF.Cos(2 * MathF.PI * Dice.Share);
}
