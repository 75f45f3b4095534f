namespace Tallgrove.Developer;

/// <summary>What the list can leave out.</summary>
public enum ELogFilter
{
    Verbose = 0,
    Warning = 1,
    Error = 2,
}

/// <summary>A line that waits for the main thread.</summary>
public readonly record struct PendingLog(string? Message, string? StackTrace, LogLevel LogType);

/// <summary>A line as it is kept, or a row for all lines that say the same.</summary>
/// <param name="Id">Never given twice. 0: there is no such line.</param>
/// <param name="CollapseHash">The same for lines that say the same.</param>
public readonly record struct LogEntry(
    int Id,
    string Message,
    string StackTrace,
    LogLevel LogType,
    int CollapseHash,
    int Count,
    string FirstLine
)
{
    public LogEntry(int id, string? message, string? stackTrace, LogLevel logType, int count)
        : this(id, message ?? "", stackTrace ?? "", logType, ComputeCollapseHash(message, stackTrace), count, ExtractFirstLine(message)) { }

    public LogEntry WithIncrementedCount() => this with { Count = Count + 1 };

    public static int ComputeCollapseHash(string? message, string? stackTrace) =>
        unchecked(
            (17 * 31 + (message?.GetHashCode(StringComparison.Ordinal) ?? 0)) * 31
            + (stackTrace?.GetHashCode(StringComparison.Ordinal) ?? 0)
        );

    public static string ExtractFirstLine(string? message) =>
        message is null ? ""
        : message.IndexOf('\n') is >= 0 and var end ? message[..end]
        : message;
}
