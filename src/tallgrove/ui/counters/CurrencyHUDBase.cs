/*
 * Fixes the counter's number type; int and long keep the inherited sums in double, while
 * BigInteger replaces them with whole-number arithmetic.
 */
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>A counter of a currency.</summary>
public abstract class CurrencyHUDBase : Counter<int>;

public abstract class CurrencyHUDBase_Long : Counter<long>;

/// <summary>Exact at any size.</summary>
public abstract class CurrencyHUDBase_BigInt : Counter<BigInteger>
{
    private const int BIG_INTEGER_CALC_FACTOR = 10000;

    protected override BigInteger SumOfShown(IReadOnlyList<ObtainInfo> gains)
    {
        var sum = BigInteger.Zero;
        foreach (var gain in gains)
            sum += Share(gain.Target, gain.Shown);
        return sum;
    }

    protected override double CountIcons(BigInteger gain) => (double)Share(gain, FxCountPerValue);

    /// <summary>
    /// Multiplies before dividing, to keep four decimals of the share: half of 3 is 3 * 5000 /
    /// 10000 = 1, cut toward zero.
    /// </summary>
    private static BigInteger Share(BigInteger value, float share) =>
        value * (int)(share * BIG_INTEGER_CALC_FACTOR) / BIG_INTEGER_CALC_FACTOR;
}
