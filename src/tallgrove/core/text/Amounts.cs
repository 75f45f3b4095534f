/*
 * Turns numbers into short display texts and, for big integers, back again. Floats and ints share
 * the units k, m and b through UnitOf, and ints go through AmountWithUnit, which formats straight
 * into a caller's buffer. Timer texts from floats and ints all end in ToTimer, which writes into
 * one static builder, so its result must be used before the next call. BigIntegerUtil stands
 * apart, with letter units that grow without a fixed list.
 */
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Tallgrove.Core;

/// <summary>Short amounts such as 12.34k, and times such as 01 : 02 : 05.</summary>
public static class FloatExtension
{
    /// <summary>
    /// These three are exact as floats (1,000,000,000 is 1,953,125 times 512), so AmountWithUnit
    /// can cast them to long without loss.
    /// </summary>
    public const float BILLION = 1000000000;
    public const float MILLION = 1000000;
    public const float THOUSAND = 1000;
    public const int MIN = 60;
    public const int HOUR = 3600;
    public const int DAY = 86400;

    /// <summary>What is beyond two decimals is cut, not rounded.</summary>
    public static string ToStringWithUnit(this float number, bool forceShowDecimal = false)
    {
        // Negative numbers also end here and get no unit, however large they are.
        if (number < THOUSAND)
            return number.ToString(forceShowDecimal ? "F2" : null, CultureInfo.InvariantCulture);
        var (unit, divisor) = UnitOf(number);
        var whole = MathUtil.DivRem(number, divisor, out var rest);
        var decimals = (int)(rest * 100.0 / divisor); // in single precision 1,530 would read 1.52k
        return decimals == 0 && !forceShowDecimal ? $"{whole}{unit}" : $"{whole}.{decimals:D2}{unit}";
    }

    /// <summary>To the next whole number, which may be beyond an int: strengths grow far.</summary>
    public static AmountWithUnit RoundWithUnit(this float number) => new((long)MathF.Round(number));

    /// <summary>
    /// Negative times count as 0 and fractions of a second are cut, so 59.9 shows as 59.
    /// </summary>
    public static string ToTimerString(
        this float sec,
        bool isContainZeroTime,
        bool isContainDay,
        bool isContainHour,
        bool isContainMin,
        bool isContainSec
    ) => ((int)MathF.Max(sec, 0)).ToTimerString(isContainZeroTime, isContainDay, isContainHour, isContainMin, isContainSec);

    /// <summary>In single precision 999,999,999 would be a billion already.</summary>
    internal static (string Unit, float Divisor) UnitOf(double number) =>
        number >= BILLION ? ("b", BILLION)
        : number >= MILLION ? ("m", MILLION)
        : ("k", THOUSAND);
}

public static class IntExtension
{
    /// <summary>
    /// Shared by all timers to spare a new builder each time. A caller that keeps the returned
    /// builder sees its text change with the next timer.
    /// </summary>
    private static readonly StringBuilder _sb = new();

    static IntExtension() => Restart.Register(() => _sb.Clear());

    /// <summary>From a thousand on always with two decimals, which are cut.</summary>
    public static string ToStringWithUnit(this int number) => number.WithUnit().ToString();

    /// <summary>The same for a label that writes.</summary>
    public static AmountWithUnit WithUnit(this int number) => new(number);

    /// <summary>Days and hours that are 0 are left out, unless asked for. Minutes always show.</summary>
    public static string ToTimerString(
        this int sec,
        bool isContainZeroTime,
        bool isContainDay,
        bool isContainHour,
        bool isContainMin,
        bool isContainSec
    ) => sec.ToTimer(isContainZeroTime, isContainDay, isContainHour, isContainMin, isContainSec).ToString();

    /// <summary>The same for a label that writes. It holds until the next one is made.</summary>
    public static StringBuilder ToTimer(
        this int sec,
        bool isContainZeroTime,
        bool isContainDay,
        bool isContainHour,
        bool isContainMin,
        bool isContainSec
    )
    {
        _sb.Clear();
        // Fields run from the largest unit down, each taking its share out of sec. A unit that is
        // not asked for stays in the next one: without days, 90,000 seconds give 25 hours.
        if (isContainDay)
            Field(FloatExtension.DAY, isContainZeroTime, isContainHour || isContainMin || isContainSec);
        if (isContainHour)
            Field(FloatExtension.HOUR, isContainZeroTime, isContainMin || isContainSec);
        if (isContainMin)
            Field(FloatExtension.MIN, true, isContainSec);
        if (isContainSec)
        {
            // Matters when neither hours nor minutes were asked for: whole days are dropped, so
            // 90,061 seconds show as 3661.
            sec %= FloatExtension.DAY;
            Field(1, true, false);
        }
        return _sb;

        // With 3,725 seconds, all fields on and zeros hidden, the day is skipped, then 1 hour
        // leaves 125, 2 minutes leave 5, and the text is 01 : 02 : 05.
        void Field(int divisor, bool showsZero, bool hasMore)
        {
            var value = sec / divisor;
            sec %= divisor;
            // Returning here also skips the separator, so a hidden field leaves no stray colon in
            // front.
            if (value == 0 && !showsZero)
                return;
            _sb.Append(CultureInfo.InvariantCulture, $"{value:D2}");
            if (hasMore)
                _sb.Append(" : ");
        }
    }
}

/// <summary>An amount as <see cref="IntExtension.ToStringWithUnit"/> tells it, which needs no text of its own.</summary>
public readonly record struct AmountWithUnit(long Number) : ISpanFormattable
{
    /// <summary>
    /// Returns false when the destination is too short, as the interface asks, so that the caller
    /// can retry with more room.
    /// </summary>
    public bool TryFormat(Span<char> destination, out int charsWritten, ReadOnlySpan<char> format, IFormatProvider? provider)
    {
        if (Number < FloatExtension.THOUSAND)
            return Number.TryFormat(destination, out charsWritten, default, CultureInfo.InvariantCulture);
        var (unit, divisor) = FloatExtension.UnitOf(Number);
        var whole = MathUtil.DivRem(Number, (long)divisor, out var rest);
        // Whole-number division cuts the decimals: 12,345 leaves a rest of 345, and 345 / 10 gives
        // 34, so 12.34k.
        return destination.TryWrite(CultureInfo.InvariantCulture, $"{whole}.{rest / ((long)divisor / 100):D2}{unit}", out charsWritten);
    }

    public string ToString(string? format, IFormatProvider? formatProvider) => ToString();

    /// <summary>
    /// Interpolation calls TryFormat on this value, not ToString, so this does not call itself.
    /// </summary>
    public override string ToString() => $"{this}";
}

/// <summary>Amounts of any size: 1.23A is 1,230, after Z comes AA.</summary>
public static class BigIntegerUtil
{
    private const char ALPHABET_START_CHAR = 'A';
    private const int ALPHABET_COUNT = 26;

    public static string ToUnitString(this BigInteger number)
    {
        var digits = number.ToString(CultureInfo.InvariantCulture);
        if (digits.Length < 4)
            return digits;
        // One unit for each full group of three digits after the first digit: 4 to 6 digits give
        // 1, which is A, and 7 give 2, which is B.
        var unit = Calc_Unit((digits.Length - 1) / 3);
        // The remainder tells how many digits stand before the point, and three digits are kept in
        // each case: 12345 gives 12.3A and 123456 gives 123A.
        return ((digits.Length - 1) % 3) switch
        {
            0 => $"{digits[0]}.{digits[1..3]}{unit}",
            1 => $"{digits[..2]}.{digits[2]}{unit}",
            _ => digits[..3] + unit,
        };
    }

    public static BigInteger ParseFromUnitString(string? str)
    {
        if (string.IsNullOrEmpty(str))
            return 0;
        var number = new StringBuilder();
        var decimals = -1; // before the point
        var at = 0;
        // Reads digits and point up to the first capital letter. A letter in first place does not
        // end the loop but is refused, since a unit needs a number before it.
        for (; at < str.Length && !(at > 0 && char.IsAsciiLetterUpper(str[at])); at++)
        {
            if (str[at] == '.')
                decimals = Math.Max(decimals, 0);
            else if (char.IsAsciiDigit(str[at]) && number.Length < 3)
            {
                number.Append(str[at]);
                if (decimals >= 0)
                    decimals++;
            }
            else
                return Refuse("Is Not Unit String!", str);
        }

        var unit = 0;
        foreach (var letter in str.AsSpan(at))
        {
            // The limit is tested before each step, so unit cannot pass 26,026. This bounds the
            // zeros appended below and keeps the int from overflowing.
            if (!char.IsAsciiLetterUpper(letter) || unit > 1000)
                return Refuse("Is Not Unit String!", str);
            // Letters count from 1, as there is no zero letter: A is 1, Z is 26 and AA is 1 * 26 +
            // 1 = 27.
            unit = unit * ALPHABET_COUNT + letter - ALPHABET_START_CHAR + 1;
        }
        // Decimals already fill places of the unit: 1.23A has digits 123, two decimals and unit 1,
        // so 3 - 2 = 1 zero makes 1230.
        if (unit > 0)
            number.Append('0', 3 * unit - Math.Max(decimals, 0));
        // Fails when no digit was read, as for a lone point.
        return BigInteger.TryParse(number.ToString(), NumberStyles.None, CultureInfo.InvariantCulture, out var result)
            ? result
            : Refuse("Failed to Parse!", str);
    }

    /// <summary>
    /// The reverse of the letter loop in ParseFromUnitString. Taking 1 off first makes up for the
    /// missing zero: 26 gives Z and ends, 27 gives A and leaves 1, hence AA.
    /// </summary>
    private static string Calc_Unit(int n)
    {
        var unit = "";
        for (; n > 0; n = (n - 1) / ALPHABET_COUNT)
            unit = (char)(ALPHABET_START_CHAR + (n - 1) % ALPHABET_COUNT) + unit;
        return unit;
    }

    /// <summary>
    /// Callers get 0, the same as for a real zero; only the warning tells them apart.
    /// </summary>
    private static BigInteger Refuse(string reason, string str)
    {
        Log.Warning($"[ParseFromDigitString] {reason}\n\nValue: {str}");
        return 0;
    }
}
