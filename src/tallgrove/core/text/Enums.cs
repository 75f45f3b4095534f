/*
 * Converts numbers to enum members with a check that they are defined, and draws random members.
 * Parse goes through TryParse and so logs bad numbers, while Find does the same check silently.
 * The random draws use the shared Dice, so they advance its state.
 */
using System.Runtime.CompilerServices;

namespace Tallgrove.Core;

public static class EnumExtension
{
    /// <summary>Documents and tables keep members as numbers. One that is none is logged and gives the default.</summary>
    public static bool TryParse<T>(int value, out T result)
        where T : struct, Enum => TryParse(value, default, out result);

    public static bool TryParse<T>(int value, T defaultValue, out T result)
        where T : struct, Enum
    {
        // BitCast needs both types to be of one size, so this works only for enums stored in four
        // bytes; others throw.
        var member = Unsafe.BitCast<int, T>(value);
        var isMember = Enum.IsDefined(member);
        result = isMember ? member : defaultValue;
        if (!isMember)
            Log.Error($"[EnumExtension - TryParse] {value} is not {typeof(T).Name} !");
        return isMember;
    }

    /// <summary>
    /// The result of TryParse can be ignored, because result already holds the default on failure.
    /// </summary>
    public static T Parse<T>(int value, T defaultValue = default)
        where T : struct, Enum
    {
        TryParse(value, defaultValue, out var result);
        return result;
    }

    /// <summary>For numbers that may well be no member: nobody is told.</summary>
    public static T Find<T>(int value, T defaultValue)
        where T : struct, Enum => Unsafe.BitCast<int, T>(value) is var member && Enum.IsDefined(member) ? member : defaultValue;
}

public static class EnumUtil
{
    private const int LONGEST_SEARCH = 20;

    public static T GetRandomValue<T>()
        where T : struct, Enum
    {
        // A value with two names is listed twice and so is drawn more often.
        var values = Enum.GetValues<T>();
        if (values.Length > 0)
            return values[Dice.Range(0, values.Length)];
        Log.Error($"[EnumUtil.GetRandomValue] 해당 enum 은 값이 하나도 없습니다. enum: {typeof(T).Name}");
        return default;
    }

    public static T GetRandomValueWithIgnoreValue<T>(T ignoreValue)
        where T : struct, Enum => GetRandomValueWithIgnoreValues(ignoreValue);

    /// <summary>
    /// Draws again until a value is not ignored, which keeps the remaining members as likely to
    /// each other as in GetRandomValue.
    /// </summary>
    public static T GetRandomValueWithIgnoreValues<T>(params ReadOnlySpan<T> ignoreValues)
        where T : struct, Enum
    {
        // The bound ends the search when every member is ignored; otherwise it would run forever.
        for (var i = 0; i < LONGEST_SEARCH; i++)
        {
            var value = GetRandomValue<T>();
            var isIgnored = false;
            foreach (var ignored in ignoreValues)
                isIgnored |= EqualityComparer<T>.Default.Equals(ignored, value);
            if (!isIgnored)
                return value;
        }
        // Reached after 20 ignored draws. The default returned here may itself be one of the
        // ignored values.
        Log.Error($"[EnumUtil.GetRandomValue] 해당 enum 은 값이 하나도 없습니다. enum: {typeof(T).Name}");
        return default;
    }
}
