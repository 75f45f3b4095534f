namespace Corvane.Engine;

/// <summary>One failing listener is logged and silences nobody.</summary>
public static class Guard
{
    public static void TellAll(Action? listeners)
    {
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

    private static void Report(Delegate listener, Exception error) =>
        Log.Error($"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}", error);
}
