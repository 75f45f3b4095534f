using System.Collections.Concurrent;

namespace Corvane.Engine;

/// <summary>What other threads have ready for the game waits here for the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> s_waiting = new();

    static MainThread() => Restart.Register(s_waiting.Clear);

    /// <summary>From any thread.</summary>
    public static void Post(Action action) => s_waiting.Enqueue(action);

    /// <summary>Also what an action adds on its way.</summary>
    internal static void Run()
    {
        while (s_waiting.TryDequeue(out var action))
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("Something that another thread had ready", error);
            }
        }
    }
}
