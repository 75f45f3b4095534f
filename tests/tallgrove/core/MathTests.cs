/*
 * Pins down the edge cases of the number helpers, of BufferedValue and of the country codes with
 * worked values.
 */
using System.Numerics;

namespace Tallgrove.Tests.Core;

public sealed class MathTests
{
    [Fact]
    public void DivisionIsCutForWholeNumbersAndRoundedDownForOthers()
    {
        Assert.Equal((-3, -1), (MathUtil.DivRem(-7, 2, out int rest), rest));
        // Division by zero gives 0 and leaves the whole number as the rest, without an exception.
        Assert.Equal((0, 7), (MathUtil.DivRem(7, 0, out rest), rest));
        Assert.Equal((-4f, 1f), (MathUtil.DivRem(-7f, 2f, out var share), share));
    }

    [Fact]
    public void RoundTripsAndWays()
    {
        // Without the mirror -1 wraps round to 2; with it 4 turns back at 3 and comes to 2.
        Assert.Equal((2, 2), (MathUtil.Repeat(-1, 3, isMirror: false), MathUtil.Repeat(4, 3, isMirror: true)));
        // The factor is held at 1, and 9.9 is cut to 9.
        Assert.Equal((10, 9), (MathUtil.Lerp(0, 10, 1.5f), MathUtil.Lerp(0, 10, 0.99f)));
        // Equal ends divide nothing: below them is 0, at them 1. The last is (8 - 10) / (2 - 10).
        Assert.Equal((0f, 1f, 0.25f), (Share(5, 5, 4), Share(5, 5, 5), Share(10, 2, 8)));
        // 2 to the power of 31 overflows and wraps round.
        Assert.Equal((int.MinValue, 1), (MathUtil.PowInt(2, 31), MathUtil.PowInt(9, 0)));
        Assert.Equal(new Vector3(1, 1, 0), MathUtil.Calc_Bezier(Vector3.Zero, new(1, 2, 0), new(2, 0, 0), 0.5f));

        static float Share(float a, float b, float factor) => MathUtil.Calc_Percent_Between_A_and_B(a, b, factor);
    }

    [Fact]
    public void AValueRemembersItsChange()
    {
        var value = new BufferedValue<int>(3);
        // A new value counts as changed until it is confirmed.
        Assert.True(value.IsChanged);
        value.Confirm();
        value.Value = 3;
        Assert.False(value.IsChanged);
        value.Value = 4;
        Assert.True(value.IsChanged);
    }

    [Theory]
    [InlineData("kr", CountryUtil.ECountry.Korea)]
    [InlineData("GR", CountryUtil.ECountry.Greece)]
    [InlineData("XX", CountryUtil.ECountry.Unknown)]
    [InlineData("", CountryUtil.ECountry.UnitedStates)]
    public void CountriesByTheirCode(string code, CountryUtil.ECountry country) =>
        Assert.Equal(country, CountryUtil.ParseCountryCode(code));
}
