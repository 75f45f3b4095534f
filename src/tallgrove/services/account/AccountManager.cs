namespace Tallgrove.Services;

/// <summary>The player's account. What their devices share is kept in <see cref="CloudValues"/> until they can log in.</summary>
public static class AccountManager
{
    public static bool IsLoggedIn { get => CloudValues.IsOpen; internal set => CloudValues.IsOpen = value; }

    public static void UpdateData(string category, string value) => CloudValues.Update(category, value);
    public static void UpdateData(string category, int value) => CloudValues.Update(category, value);
    public static void UpdateData(string category, List<int> value) => CloudValues.Update(category, value);

    /// <summary>Asks for an upload as soon as possible.</summary>
    public static void TryUpdateDataToServerImmediate() { }

    public static void RegisterFetchListener<T>(string category, Action<T> listener) => CloudValues.AddListener(category, listener);
    public static void UnregisterFetchListener<T>(string category, Action<T> listener) => CloudValues.RemoveListener(category, listener);
}
