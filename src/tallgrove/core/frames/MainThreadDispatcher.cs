using System.Collections.Concurrent;

namespace Tallgrove.Core;

/// <summary>Runs on the main thread what other threads have ready.</summary>
public static class MainThreadDispatcher
{
    private static readonly ConcurrentQueue<Action> _executionQueue = new();
    private static FrameCaller? s_caller;

    static MainThreadDispatcher() => Restart.Register(() =>
    {
        s_caller = null;
        _executionQueue.Clear();
    });

    /// <summary>Once on the main thread, before others hand anything over.</summary>
    public static void Init()
    {
        if (!s_caller.Exists())
            s_caller = FrameCaller.Create(nameof(MainThreadDispatcher), Run);
    }

    /// <summary>From any thread.</summary>
    public static void Enqueue(Action? action)
    {
        if (action is not null)
            _executionQueue.Enqueue(action);
    }

    private static void Run()
    {
        while (_executionQueue.TryDequeue(out var action))
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("An action from another thread", error);
            }
        }
    }
}
