namespace Corvane.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>Where every line of the game ends up. Whoever shows or keeps lines listens to <see cref="Written"/>.</summary>
public static class Log
{
    private const int MostOfOne = 3;
    private const int MostRemembered = 1000;

    private static readonly Lock s_lock = new();
    private static readonly Dictionary<string, int> s_complaints = [];

    /// <summary>Raised on the thread that logs.</summary>
    [Lasting]
    public static event Action<LogLevel, string>? Written;

    /// <summary>What is less urgent goes nowhere.</summary>
    public static LogLevel Least { get; set; }

    static Log() =>
        Restart.Register(() =>
        {
            Least = LogLevel.Info;
            lock (s_lock)
                s_complaints.Clear();
        });

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Error(string text, Exception error) => Write(LogLevel.Error, $"{text}: {error}");

    public static void Write(LogLevel level, string text)
    {
        if (level < Least || level != LogLevel.Info && IsKnown(ref text))
            return;
        lock (s_lock)
            (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(text);
        foreach (var listener in Delegate.EnumerateInvocationList(Written))
            try
            {
                listener(level, text);
            }
            catch (Exception error) // logging it would only fail again
            {
                Console.Error.WriteLine(error);
            }
    }

    /// <summary>What complains in every frame would drown all others.</summary>
    private static bool IsKnown(ref string text)
    {
        lock (s_lock)
        {
            if (s_complaints.Count > MostRemembered)
                s_complaints.Clear();
            var count = s_complaints[text] = s_complaints.GetValueOrDefault(text) + 1;
            if (count == MostOfOne)
                text += " (and so on)";
            return count > MostOfOne;
        }
    }
}
