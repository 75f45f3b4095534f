namespace Tallgrove.Core;

/// <summary>What the player's devices share: documents put their values here, and hear when another device's have come.</summary>
public static class CloudValues
{
    private static readonly Dictionary<string, object> s_values = Restart.Emptied(new Dictionary<string, object>());
    private static readonly Dictionary<string, Delegate> s_listeners = Restart.Emptied(new Dictionary<string, Delegate>());

    /// <summary>The player is logged in: what changes goes up.</summary>
    public static bool IsOpen { get; set; }

    static CloudValues() => Restart.Register(() => IsOpen = false);

    public static void Update<T>(string category, T value) where T : notnull => s_values[category] = value;

    public static void AddListener<T>(string category, Action<T> listener) => s_listeners.AddListener(category, listener);
    public static void RemoveListener<T>(string category, Action<T> listener) => s_listeners.RemoveListener(category, listener);

    /// <summary>Another device's value has come.</summary>
    public static void Fetch<T>(string category, T value)
    {
        if (s_listeners.GetValueOrDefault(category) is Action<T> listeners)
            Guard.TellAll(listeners, value);
    }
}
