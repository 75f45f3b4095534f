/*
 * Keeps one combined delegate for each key, and drops the key when its last listener goes.
 */
namespace Tallgrove.Core;

/// <summary>Who listens to which key.</summary>
public static class ListenersByKey
{
    /// <summary>
    /// For a new key Combine gets null and returns the listener alone. The same listener added
    /// twice is held twice.
    /// </summary>
    public static void AddListener<TKey, TListener>(this Dictionary<TKey, TListener> listeners, TKey key, TListener listener)
        where TKey : notnull
        where TListener : Delegate => listeners[key] = (TListener)Delegate.Combine(listeners.GetValueOrDefault(key), listener);

    public static void RemoveListener<TKey, TListener>(this Dictionary<TKey, TListener> listeners, TKey key, TListener listener)
        where TKey : notnull
        where TListener : Delegate
    {
        // Takes out one occurrence; null, when none is left, fails the pattern.
        if (Delegate.Remove(listeners.GetValueOrDefault(key), listener) is TListener left)
            listeners[key] = left;
        else
            listeners.Remove(key);
    }
}
