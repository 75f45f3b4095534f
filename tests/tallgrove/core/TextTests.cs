/*
 * Checks how amounts, durations, big numbers and lists in cells are turned into text and back, and
 * that a seeded shuffle can be repeated. Nearly everything here depends on the arguments alone, so
 * no Stage is needed; only the shuffle test looks at shared state, Dice.State.
 */
using System.Numerics;

namespace Tallgrove.Tests.Core;

public sealed class TextTests
{
    /// <summary>
    /// Digits are cut, not rounded: 12345 gives 12.34k and 1,999,999 gives 1.99m. A negative amount
    /// gets no unit.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1000, "1.00k")]
    [InlineData(12345, "12.34k")]
    [InlineData(1_999_999, "1.99m")]
    [InlineData(999_999_999, "999.99m")]
    [InlineData(int.MaxValue, "2.14b")]
    [InlineData(-1500, "-1500")]
    public void WholeAmounts(int amount, string expected) => Assert.Equal(expected, amount.ToStringWithUnit());

    /// <summary>
    /// Decimals that come out as 00 are dropped unless forced: 1005 is 1.005k, cut to 1.00 and
    /// shown as 1k. 1.53 and 1.59 have no exact float, and careless cutting could lose a hundredth.
    /// </summary>
    [Theory]
    [InlineData(1000, false, "1k")]
    [InlineData(1000, true, "1.00k")]
    [InlineData(1500, false, "1.50k")]
    [InlineData(1005, false, "1k")]
    [InlineData(1530, false, "1.53k")]
    [InlineData(1590, false, "1.59k")]
    [InlineData(999999, false, "999.99k")]
    [InlineData(2.5e9f, false, "2.50b")]
    public void RealAmounts(float amount, bool forceShowDecimal, string expected) =>
        Assert.Equal(expected, amount.ToStringWithUnit(forceShowDecimal));

    [Theory]
    [InlineData(3725, false, true, "01 : 02 : 05")]
    [InlineData(125, false, true, "02 : 05")]
    [InlineData(125, true, true, "00 : 02 : 05")]
    [InlineData(5, false, false, "00 : 05")]
    public void Timers(int seconds, bool zeros, bool hours, string expected)
    {
        Assert.Equal(expected, seconds.ToTimerString(zeros, false, hours, true, true));
        // A fraction of a second is dropped, so 5.9 reads like 5.
        Assert.Equal(expected, (seconds + 0.9f).ToTimerString(zeros, false, hours, true, true));
    }

    /// <summary>
    /// Three digits are kept and the rest is cut, so reading back 12.3A gives 12300 and not 12345.
    /// </summary>
    [Theory]
    [InlineData("999", "999", "999")]
    [InlineData("1000", "1.00A", "1000")]
    [InlineData("12345", "12.3A", "12300")]
    [InlineData("123456", "123A", "123000")]
    [InlineData("1234567", "1.23B", "1230000")]
    public void LetterUnits(string number, string text, string readBack)
    {
        Assert.Equal(text, BigInteger.Parse(number).ToUnitString());
        Assert.Equal(BigInteger.Parse(readBack), BigIntegerUtil.ParseFromUnitString(text));
    }

    [Fact]
    public void UnitsGoOnAfterZ()
    {
        // Each letter is another factor of 1000, so Z is 1000 to the 26th and 10 to the 81st, the
        // 27th step, is AA.
        Assert.EndsWith("AA", BigInteger.Pow(10, 81).ToUnitString());
        Assert.Equal(BigInteger.Pow(10, 81), BigIntegerUtil.ParseFromUnitString("1.00AA"));
        // Text that does not have the expected form gives 0 instead of an exception.
        Assert.Equal(0, BigIntegerUtil.ParseFromUnitString("A12"));
        Assert.Equal(0, BigIntegerUtil.ParseFromUnitString("1234"));
    }

    [Fact]
    public void ListsInCells()
    {
        // An empty entry counts as 0, while "x" and "null" are left out. The string list keeps its
        // empty entry.
        Assert.Equal([1, 0, 3], "1,,x,null,3".ToIntList());
        Assert.Equal(["a", "", "b"], "a,,b".ToStringList());
        Assert.Empty("null".ToIntList());
    }

    [Fact]
    public void AShuffleIsTheSameForASeedAndDisturbsNobody()
    {
        int[] first = [.. Enumerable.Range(0, 20)];
        int[] second = [.. first];
        var state = Dice.State;
        first.Shuffle(7);
        second.Shuffle(7);
        Assert.Equal(first, second);
        // Without this, a shuffle that moved nothing would pass too.
        Assert.NotEqual(Enumerable.Range(0, 20), first);
        Assert.Equal(state, Dice.State);
    }
}
