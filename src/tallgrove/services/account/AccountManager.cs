namespace Tallgrove.Services;

/// <summary>What other devices of the player shall know. Kept in memory until the player can log in.</summary>
public static class AccountManager
{
    private static readonly Dictionary<string, object> s_values = Restart.Emptied(new Dictionary<string, object>());
    private static readonly Dictionary<string, Delegate> s_listeners = Restart.Emptied(new Dictionary<string, Delegate>());

    public static bool IsLoggedIn { get; internal set; }

    static AccountManager() => Restart.Register(() => IsLoggedIn = false);

    public static void UpdateData(string category, string value) => s_values[category] = value;
    public static void UpdateData(string category, int value) => s_values[category] = value;
    public static void UpdateData(string category, List<int> value) => s_values[category] = value;

    /// <summary>Asks for an upload as soon as possible.</summary>
    public static void TryUpdateDataToServerImmediate() { }

    public static void RegisterFetchListener<T>(string category, Action<T> listener) =>
        s_listeners[category] = Delegate.Combine(s_listeners.GetValueOrDefault(category), listener);

    public static void UnregisterFetchListener<T>(string category, Action<T> listener)
    {
        if (Delegate.Remove(s_listeners.GetValueOrDefault(category), listener) is { } left)
            s_listeners[category] = left;
        else
            s_listeners.Remove(category);
    }

    /// <summary>Another device's value has come.</summary>
    internal static void Fetch<T>(string category, T value)
    {
        if (s_listeners.GetValueOrDefault(category) is Action<T> listeners)
            Guard.TellAll(listeners, value);
    }
}
