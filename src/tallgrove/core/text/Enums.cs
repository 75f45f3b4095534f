using System.Runtime.CompilerServices;

namespace Tallgrove.Core;

public static class EnumExtension
{
    /// <summary>Documents and tables keep members as numbers. One that is none is logged and gives the default.</summary>
    public static bool TryParse<T>(int value, out T result) where T : struct, Enum => TryParse(value, default, out result);

    public static bool TryParse<T>(int value, T defaultValue, out T result) where T : struct, Enum
    {
        var member = Unsafe.BitCast<int, T>(value);
        var isMember = Enum.IsDefined(member);
        result = isMember ? member : defaultValue;
        if (!isMember)
            Log.Error($"[EnumExtension - TryParse] {value} is not {typeof(T).Name} !");
        return isMember;
    }

    public static T Parse<T>(int value, T defaultValue = default) where T : struct, Enum
    {
        TryParse(value, defaultValue, out var result);
        return result;
    }

    /// <summary>For numbers that may well be no member: nobody is told.</summary>
    public static T Find<T>(int value, T defaultValue) where T : struct, Enum => Unsafe.BitCast<int, T>(value) is var member && Enum.IsDefined(member) ? member : defaultValue;
}

public static class EnumUtil
{
    private const int LONGEST_SEARCH = 20;

    public static T GetRandomValue<T>() where T : struct, Enum
    {
        var values = Enum.GetValues<T>();
        if (values.Length > 0)
            return values[Dice.Range(0, values.Length)];
        Log.Error($"[EnumUtil.GetRandomValue] 해당 enum 은 값이 하나도 없습니다. enum: {typeof(T).Name}");
        return default;
    }

    public static T GetRandomValueWithIgnoreValue<T>(T ignoreValue) where T : struct, Enum => GetRandomValueWithIgnoreValues(ignoreValue);

    public static T GetRandomValueWithIgnoreValues<T>(params ReadOnlySpan<T> ignoreValues) where T : struct, Enum
    {
        for (var i = 0; i < LONGEST_SEARCH; i++)
        {
            var value = GetRandomValue<T>();
            var isIgnored = false;
            foreach (var ignored in ignoreValues)
                isIgnored |= EqualityComparer<T>.Default.Equals(ignored, value);
            if (!isIgnored)
                return value;
        }
        Log.Error($"[EnumUtil.GetRandomValue] 해당 enum 은 값이 하나도 없습니다. enum: {typeof(T).Name}");
        return default;
    }
}

public static class CollectionExtensions
{
    /// <summary>The word null counts as empty: tables write it so.</summary>
    public static bool IsNullOrEmpty(this string? str) => string.IsNullOrEmpty(str) || str == "null";
    public static bool IsNullOrEmpty<T>(this ICollection<T>? collection) => collection is null || collection.Count < 1;

    /// <summary>Made when it is missing.</summary>
    public static TValue GetOrAdd<TKey, TValue>(this IDictionary<TKey, TValue> all, TKey key, Func<TKey, TValue> make)
    {
        if (!all.TryGetValue(key, out var value))
            all[key] = value = make(key);
        return value;
    }

    public static List<string> ToStringList(this string? s, char separator = ',') =>
        separator == '\0' || s.IsNullOrEmpty() ? [] : [.. s!.Split(separator)];

    public static List<int> ToIntList(this string? s, char separator = ',') =>
        s.ToList(static piece => int.TryParse(piece, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0, separator);

    /// <summary>Empty pieces are left out.</summary>
    public static List<T> ToList<T>(this string? s, Func<string, T> onConvert, char separator = ',')
    {
        var list = new List<T>();
        foreach (var piece in s.ToStringList(separator))
            if (!piece.IsNullOrEmpty())
                list.Add(onConvert(piece));
        return list;
    }

    /// <summary>Leaves the game's row of chance as it was.</summary>
    public static void Shuffle<T>(this IList<T> list, int? seed = null)
    {
        if (list.IsReadOnly && list is not T[] || list.Count < 2)
            return;
        var state = Dice.State;
        Dice.Seed(seed ?? unchecked((int)Time.UtcNow.Ticks));
        var half = list.Count / 2;
        for (var pass = 0; pass < 5; pass++)
            for (var i = 0; i < half; i++)
            {
                var j = half + Dice.Range(0, list.Count - half);
                (list[i], list[j]) = (list[j], list[i]);
            }
        Dice.State = state;
    }

    /// <summary>For lists by group.</summary>
    public static void AddTo<TKey, T>(this IDictionary<TKey, List<T>> groups, TKey key, T item) => groups.GetOrAdd(key, static _ => []).Add(item);

    public static bool TryGetValue<T>(this IList<T>? list, int index, out T? value)
    {
        var isThere = list is not null && index >= 0 && index < list.Count;
        value = isThere ? list![index] : default;
        return isThere;
    }
}
