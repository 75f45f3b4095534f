/*
 * Checks that once a Stage stands, Turkish and Saudi cultures change neither the decimal point,
 * nor capital letters, nor the calendar year.
 */
using System.Globalization;

namespace Corvane.Engine.Tests;

public class ApplicationTests
{
    [Theory]
    [InlineData("tr-TR")]
    [InlineData("ar-SA")]
    public void NumbersLookTheSameOnEveryMachine(string region)
    {
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(region);
        using var stage = new Stage();
        Assert.Equal("-1.5 INFO 2026", $"{-1.5} {"info".ToUpper()} {Time.UtcNow:yyyy}");
    }
}
