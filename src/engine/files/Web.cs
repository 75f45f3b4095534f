namespace Corvane.Engine;

/// <summary>What came back. An error of the server still has its text.</summary>
public sealed record WebAnswer(bool IsSuccess, int Code, string Text, string Error);

/// <summary>HTTP for the game. Answers come on the main thread; http and https only.</summary>
public static class Web
{
    public static bool IsReachable => System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable();

    public static void Get(string address, float timeout, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? headers = null) => throw new NotImplementedException();
    public static void Post(string address, string body, float timeout, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? headers = null) => throw new NotImplementedException();

    /// <summary>Straight into a file. <paramref name="progress"/> hears the bytes so far.</summary>
    public static WebDownload Download(string address, string path, Action<WebAnswer> done, Action<long>? progress = null) => throw new NotImplementedException();
}

public sealed class WebDownload
{
    public long Received { get; internal set; }
    public void Cancel() => throw new NotImplementedException();
}
