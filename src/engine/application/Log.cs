namespace Corvane.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>Where every line of the game ends up. Whoever shows or keeps lines listens to <see cref="Written"/>.</summary>
public static class Log
{
    private static readonly Lock s_lock = new();

    /// <summary>Raised on the thread that logs.</summary>
    [Lasting] public static event Action<LogLevel, string>? Written;

    /// <summary>What is less urgent goes nowhere.</summary>
    public static LogLevel Least { get; set; }

    static Log() => Restart.Register(() => Least = LogLevel.Info);

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);
    public static void Error(string text, Exception error) => Write(LogLevel.Error, $"{text}: {error}");

    public static void Write(LogLevel level, string text)
    {
        if (level < Least)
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
}
