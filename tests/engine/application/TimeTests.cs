/*
 * Plays two real seconds at several scales: play and physics time follow the scale (2 * 0.5 = 1),
 * unscaled time does not, and NaN counts as 0.
 */
namespace Corvane.Engine.Tests;

public class TimeTests
{
    [Theory]
    [InlineData(1, 2)]
    [InlineData(0.5f, 1)]
    [InlineData(0, 0)]
    [InlineData(float.NaN, 0)]
    public void PlayAndPhysicsGoAtTheScaleAndAllElseGoesOn(float scale, double played)
    {
        using var stage = new Stage();
        Time.Scale = scale;
        stage.Play(2);
        Assert.Equal(played, Time.Now, 0.02);
        Assert.Equal(played, Time.FixedNow, 0.03);
        Assert.Equal(2, Time.UnscaledNow, 0.02);
    }
}
