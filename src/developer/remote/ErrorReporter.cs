namespace Tallgrove.Developer;

/// <summary>Where a service for errors would be reached. There is none yet.</summary>
public sealed class ErrorReporterConfig
{
    [Set]
    public string BaseUrl { get; private set; } = "";

    [Set]
    public string ProjectId { get; private set; } = "";

    [Set]
    public string ApiKey { get; private set; } = "";

    [Set]
    public string ExpiresAt { get; private set; } = "";

    [Set]
    public string BuildType { get; private set; } = "";
}

/// <summary>The door for tools that want to report errors. Nobody stands behind it yet.</summary>
public static class ErrorReporter
{
    public static void ReportError(string message, string callStack) { }

    public static void ReportException(Exception exception) { }

    public static void SetTesterName(string testerName) { }

    public static void SetAdvertisingId(string advertisingId) { }
}
