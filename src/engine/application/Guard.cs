/*
 * Calls listeners one at a time, each in its own try, so that an exception ends only the listener
 * that threw it. The TellAll forms differ in how much they pass on; TellOnce and Try lead to the
 * plain one, and Report names the failing method in the log.
 */
namespace Corvane.Engine;

/// <summary>One failing listener is logged and silences nobody.</summary>
public static class Guard
{
    /// <summary>For those who wait for one thing. They are forgotten first: one of them may begin to wait again.</summary>
    public static void TellOnce(ref Action? waiting) => TellAll(Take(ref waiting));

    /// <summary>
    /// Emptied before anyone is called, so whoever signs up again during the call lands in the
    /// fresh field and waits for the next time.
    /// </summary>
    public static Action? Take(ref Action? waiting)
    {
        var taken = waiting;
        waiting = null;
        return taken;
    }

    public static void Try(Action step) => TellAll(step);

    public static void TellAll(Action? listeners)
    {
        // No listeners means no rounds. Delegates do not change, so signing up or off during the
        // call takes effect only afterwards.
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener();
            }
            catch (Exception error)
            {
                Report(listener, error);
            }
        }
    }

    public static void TellAll<T>(Action<T>? listeners, T news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(news);
            }
            catch (Exception error)
            {
                Report(listener, error);
            }
        }
    }

    public static void TellAll<T1, T2>(Action<T1, T2>? listeners, T1 what, T2 news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(what, news);
            }
            catch (Exception error)
            {
                Report(listener, error);
            }
        }
    }

    /// <summary>Tells one that may be missing.</summary>
    public static void Tell<TTarget, TNews>(TTarget? target, TNews news, Action<TTarget, TNews> tell)
        where TTarget : class
    {
        if (!target.Exists())
            return;
        try
        {
            tell(target, news);
        }
        catch (Exception error)
        {
            // Names the target rather than the method that failed.
            Log.Error($"{target}", error);
        }
    }

    private static void Report(Delegate listener, Exception error) =>
        Log.Error($"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}", error);
}
