using System.Collections.Concurrent;

namespace Corvane.Engine;

/// <summary>What other threads have ready for the game waits here for the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> s_waiting = new();

    static MainThread() => Restart.Register(s_waiting.Clear);

    /// <summary>From any thread.</summary>
    public static void Post(Action action) => s_waiting.Enqueue(action);

    /// <summary>For the last frame of a program that still waits for somebody: no other will come. False: it took too long.</summary>
    public static bool RunUntil(Func<bool> isDone, TimeSpan longest)
    {
        for (var end = DateTime.UtcNow + longest; !isDone(); Thread.Sleep(1))
        {
            if (DateTime.UtcNow >= end)
                return false;
            Run();
        }
        return true;
    }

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
