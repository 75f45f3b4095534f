namespace Tallgrove.Core;

/// <summary>What the player's devices share: documents put their values here, and hear when another device's have come.</summary>
public static class CloudValues
{
    /// <summary>There is an account that wants to know what changes.</summary>
    public static bool IsOpen { get; set; }

    /// <summary>The account's record. A list or table that it gets is its own from then on.</summary>
    public static Action<string, object>? Keeper { get; set; }

    static CloudValues() => Restart.Register(() => (IsOpen, Keeper) = (false, null));

    public static void Update<T>(string category, T value)
        where T : notnull => Keeper?.Invoke(category, value);

    public static void AddListener<T>(string category, Action<T> listener) => FetchListenerContainer.Add(category, listener);

    public static void RemoveListener<T>(string category, Action<T> listener) => FetchListenerContainer.Remove(category, listener);

    /// <summary>Another device's value has come.</summary>
    public static void Fetch(string category, object value) => FetchListenerContainer.NotifyFetch(category, value);
}
