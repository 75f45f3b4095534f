namespace Tallgrove.Developer;

/// <summary>The makers' own services: layouts/Developer/DeveloperSettings. Where nothing is set, nothing is sent.</summary>
public sealed class DeveloperSettings
{
    /// <summary>Both in Base64.</summary>
    [Set]
    public string TesterDatabase = "";

    [Set]
    public string TesterWebApp = "";

    [Set]
    public string ChatMessages = "";

    [Set]
    public string ChatUploads = "";

    [Set]
    public string ChatUploadsDone = "";

    public static DeveloperSettings Current => Assets.Load<DeveloperSettings>("Developer/DeveloperSettings") ?? new DeveloperSettings();

    /// <summary>A secret: it stands in no file that is shared.</summary>
    public static string ChatToken => Environment.GetEnvironmentVariable("TALLGROVE_CHAT_TOKEN") ?? "";
}
