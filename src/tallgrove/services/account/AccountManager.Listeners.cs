namespace Tallgrove.Services;

/// <summary>Who wants to hear what happens to the account. Everybody is asked to leave before he goes.</summary>
public static partial class AccountManager
{
    private static Action? s_onPreLogin;
    private static Action? s_onPreUpdate;
    private static Action? s_onPostUpdate;
    private static Action? s_onPreFetch;
    private static Action? s_onPostFetch;
    private static Action<bool>? s_onPostLogin;
    private static Action<EFlowAction>? s_onFlow;

    /// <summary>Another device has gone on while this one was playing.</summary>
    internal static Action? WhenOvertaken { get; set; }

    public static void RegisterOnPreLoginEvent(Action listener) => s_onPreLogin += listener;

    public static void UnregisterOnPreLoginEvent(Action listener) => s_onPreLogin -= listener;

    /// <param name="listener">Whether the player is logged in.</param>
    public static void RegisterOnPostLoginEvent(Action<bool> listener) => s_onPostLogin += listener;

    public static void UnregisterOnPostLoginEvent(Action<bool> listener) => s_onPostLogin -= listener;

    /// <summary>Each page and each press on the way in or out.</summary>
    public static void RegisterFlowListener(Action<EFlowAction> listener) => s_onFlow += listener;

    public static void UnregisterFlowListener(Action<EFlowAction> listener) => s_onFlow -= listener;

    /// <summary>The game is about to go up.</summary>
    public static void RegisterOnPreUpdateEvent(Action listener) => s_onPreUpdate += listener;

    public static void UnregisterOnPreUpdateEvent(Action listener) => s_onPreUpdate -= listener;

    public static void RegisterOnPostUpdateEvent(Action listener) => s_onPostUpdate += listener;

    public static void UnregisterOnPostUpdateEvent(Action listener) => s_onPostUpdate -= listener;

    /// <summary>Another game has come, and its documents are about to be written.</summary>
    public static void RegisterOnPreFetchEvent(Action listener) => s_onPreFetch += listener;

    public static void UnregisterOnPreFetchEvent(Action listener) => s_onPreFetch -= listener;

    public static void RegisterOnPostFetchEvent(Action listener) => s_onPostFetch += listener;

    public static void UnregisterOnPostFetchEvent(Action listener) => s_onPostFetch -= listener;

    private static void ForgetListeners()
    {
        (s_onPreLogin, s_onPostLogin, s_onFlow, WhenOvertaken) = (null, null, null, null);
        (s_onPreUpdate, s_onPostUpdate, s_onPreFetch, s_onPostFetch) = (null, null, null, null);
    }
}
