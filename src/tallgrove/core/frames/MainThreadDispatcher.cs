namespace Tallgrove.Core;

/// <summary>Runs on the main thread what other threads have ready.</summary>
public static class MainThreadDispatcher
{
    /// <summary>From any thread. It runs with the next frame.</summary>
    public static void Enqueue(Action? action)
    {
        if (action is not null)
            MainThread.Post(action);
    }
}
