/*
 * Parses curves from text whose keys are time, value and optionally the slopes in and out, samples
 * them at given times, and feeds TryParse texts that it must refuse.
 */
namespace Corvane.Engine.Tests.Animation;

public sealed class CurveTests
{
    /// <summary>
    /// Without slopes, end keys are flat and inner keys follow their neighbours: the fourth curve
    /// at 0.25 gives 0.25 + 0.5/8 * (0 - 1) = 0.1875.
    /// </summary>
    [Theory]
    [InlineData("0,1 0.5,1.2 1,1", "-1:1 0:1 0.25:1.1 0.5:1.2 1:1 9:1")]
    [InlineData("0,0 1,1", "0.25:0.156 0.5:0.5")]
    [InlineData("0,0,1,1 1,1,1,1", "0.25:0.25 0.7:0.7")]
    [InlineData("0,0 0.5,0.5 1,1", "0.5:0.5 0.25:0.188")]
    [InlineData("0,0,0,4 1,1,0,0", "0.5:1")]
    public void Goes_through_its_keys_as_softly_as_they_ask(string text, string points)
    {
        Assert.True(Curve.TryParse(text, out var curve));
        var keys = points
            .Split(' ')
            .Select(point =>
                point.Split(':').Select(part => float.Parse(part, System.Globalization.CultureInfo.InvariantCulture)).ToArray()
            );
        foreach (var point in keys)
            Assert.Equal(point[1], curve.At(point[0]), 0.001f);
    }

    [Theory]
    [InlineData("")]
    [InlineData("0,1,2")]
    [InlineData("1,0 0,1")]
    [InlineData("0,a")]
    [InlineData("0,1,2,3,4")]
    public void Refuses_what_is_no_curve(string text) => Assert.False(Curve.TryParse(text, out _));
}
