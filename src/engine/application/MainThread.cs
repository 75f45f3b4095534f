using System.Collections.Concurrent;

namespace Corvane.Engine;

/// <summary>What other threads have ready for the game waits here for the next frame.</summary>
internal static class MainThread
{
    private static readonly ConcurrentQueue<Action> s_waiting = new();

    static MainThread() => Restart.Register(s_waiting.Clear);

    public static void Post(Action action) => s_waiting.Enqueue(action);

    public static void Run()
    {
        for (var left = s_waiting.Count; left > 0 && s_waiting.TryDequeue(out var action); left--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("An answer from the background", error);
            }
        }
    }
}
