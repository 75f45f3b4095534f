/*
 * Passes values that arrive for a category to the listeners registered for it. Add stores each
 * listener with its type, NotifyFetch has DataCastingHelper convert the value to that type, and
 * Tell then unboxes it and calls the listener.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.Core;

/// <summary>Who wants to know which value of another device, and of which type.</summary>
public static class FetchListenerContainer
{
    /// <summary>
    /// Tell is a new wrapper, so the listener itself is kept too for Remove to compare. The
    /// unboxing in Tell needs the exact type: a boxed long 5 must become an int before an int
    /// listener can take it.
    /// </summary>
    private sealed record Listener(Delegate Delegate, Type Type, Action<object> Tell);

    private static readonly Dictionary<string, List<Listener>> s_listeners = Restart.Emptied(new Dictionary<string, List<Listener>>());

    public static void Add<T>(string category, Action<T> listener) =>
        s_listeners.AddTo(category, new Listener(listener, typeof(T), value => listener((T)value)));

    /// <summary>Once, if it was added several times.</summary>
    public static void Remove<T>(string category, Action<T> listener)
    {
        if (
            s_listeners.GetValueOrDefault(category) is { } listeners
            && listeners.FindIndex(other => other.Delegate.Equals(listener)) is >= 0 and var place
        )
            listeners.RemoveAt(place);
    }

    /// <summary>Who cannot understand the value does not get it.</summary>
    public static void NotifyFetch(string category, object? data)
    {
        if (data is null || s_listeners.GetValueOrDefault(category) is not { } listeners)
            return;
        // Iterates over a copy, so a listener may add or remove others during the call; one
        // removed meanwhile is still told this time.
        foreach (var listener in listeners.ToArray())
            try
            {
                listener.Tell(DataCastingHelper.Convert(data, listener.Type));
            }
            catch (Exception error)
            {
                Log.Error(
                    $"[FetchListenerContainer - NotifyFetch] {category} came as {data.GetType().Name}, expected was {listener.Type.Name}",
                    error
                );
            }
    }
}

/// <summary>Clouds give numbers back as texts or in another width.</summary>
public static class DataCastingHelper
{
    /// <exception cref="InvalidCastException">And others: it makes no sense as that type.</exception>
    public static object Convert(object? data, Type type)
    {
        // Any number but 0 is true. Texts must read true or false in any case; "1" throws.
        if (type == typeof(bool))
            return data switch
            {
                bool flag => flag,
                string text => bool.Parse(text),
                null => throw new InvalidCastException("There is no value"),
                _ => System.Convert.ToDouble(data, CultureInfo.InvariantCulture) != 0,
            };
        // The text "12" becomes 12. A fraction is rounded for whole types, halves to even, so 2.5
        // gives 2; a number too large throws.
        if (type == typeof(int) || type == typeof(long) || type == typeof(float) || type == typeof(double))
            return System.Convert.ChangeType(
                data ?? throw new InvalidCastException("There is no value"),
                type,
                CultureInfo.InvariantCulture
            );
        if (type == typeof(string))
            return data is string or bool or int or long or float or double
                ? System.Convert.ToString(data, CultureInfo.InvariantCulture)!
                : throw new InvalidCastException("It is no text");
        // Builds a new list and converts element by element, so a list of long can serve a
        // List<int>. One bad element fails the whole list. Text is excluded because it would
        // enumerate as characters.
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) && data is IEnumerable elements and not string)
        {
            var list = (IList)Activator.CreateInstance(type)!;
            foreach (var element in elements)
                list.Add(Convert(element, type.GenericTypeArguments[0]));
            return list;
        }
        // Other types get the very object that came, shared between listeners.
        return type.IsInstanceOfType(data) ? data! : throw new InvalidCastException($"{data?.GetType().Name} is no {type.Name}");
    }
}
