/*
 * Small helpers for splitting table texts, grouping rows and shuffling lists. ToIntList goes
 * through ToList, which goes through ToStringList, so they share its rules for empty texts and
 * separators. AddTo builds on GetOrAdd.
 */
namespace Tallgrove.Core;

public static class CollectionExtensions
{
    /// <summary>The word null counts as empty: tables write it so.</summary>
    public static bool IsNullOrEmpty(this string? str) => string.IsNullOrEmpty(str) || str == "null";

    public static bool IsNullOrEmpty<T>(this ICollection<T>? collection) => collection is null || collection.Count < 1;

    /// <summary>Made when it is missing.</summary>
    public static TValue GetOrAdd<TKey, TValue>(this IDictionary<TKey, TValue> all, TKey key, Func<TKey, TValue> make)
    {
        // make runs only on a miss, and its result is stored before it is returned.
        if (!all.TryGetValue(key, out var value))
            all[key] = value = make(key);
        return value;
    }

    public static List<string> ToStringList(this string? s, char separator = ',') =>
        separator == '\0' || s.IsNullOrEmpty() ? [] : [.. s!.Split(separator)];

    /// <summary>
    /// A piece that is no number becomes 0 and keeps its place, while an empty one vanishes: 1,,x,3
    /// gives 1, 0, 3.
    /// </summary>
    public static List<int> ToIntList(this string? s, char separator = ',') =>
        s.ToList(
            static piece => int.TryParse(piece, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : 0,
            separator
        );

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
        // Arrays call themselves read-only through IList although their elements can be set, so
        // they are let through.
        if (list.IsReadOnly && list is not T[] || list.Count < 2)
            return;
        // The shared dice are reseeded for the shuffle, so their state is saved here and put back
        // at the end.
        var state = Dice.State;
        Dice.Seed(seed ?? unchecked((int)Time.UtcNow.Ticks));
        var half = list.Count / 2;
        for (var pass = 0; pass < 5; pass++)
        {
            for (var i = 0; i < half; i++)
            {
                // Each item of the lower half swaps with one from the upper half: of 5 items,
                // places 0 and 1 swap with places 2 to 4. Repeated passes let items return to
                // their own half in new places.
                var j = half + Dice.Range(0, list.Count - half);
                (list[i], list[j]) = (list[j], list[i]);
            }
        }
        Dice.State = state;
    }

    /// <summary>For lists by group.</summary>
    public static void AddTo<TKey, T>(this IDictionary<TKey, List<T>> groups, TKey key, T item) =>
        groups.GetOrAdd(key, static _ => []).Add(item);

    public static bool TryGetValue<T>(this IList<T>? list, int index, out T? value)
    {
        var isThere = list is not null && index >= 0 && index < list.Count;
        value = isThere ? list![index] : default;
        return isThere;
    }
}
