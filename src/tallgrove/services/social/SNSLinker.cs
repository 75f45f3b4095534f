namespace Tallgrove.Services;

public enum ESNSType
{
    Instagram = 0,
    Youtube = 1,
    TikTok = 2,
}

/// <summary>The maker's pages in social networks. The build names them, the configuration may lead elsewhere.</summary>
public static class SNSLinker
{
    private const string KEY_ENABLED = "SNS_A_ON";

    /// <summary>False: none of them is shown.</summary>
    public static bool Enabled => Remote(KEY_ENABLED) is not { } value || value == "1";

    public static bool HasPage(ESNSType type) => GetPage(type).Length > 0;

    /// <returns>Whether the page opens.</returns>
    public static bool TryOpenSNS(ESNSType type)
    {
        if (GetPage(type) is { Length: > 0 } address)
            return Application.OpenLink(address);
        Log.Warning($"[Corvane.SNSLinker.TryOpenSNS] Not found {type} url.");
        return false;
    }

    public static int GetRewardAmount(ESNSType type) => Math.Max(0, Remote(KeyOf(type) + "_RA").IntValue());

    private static string GetPage(ESNSType type) =>
        Remote(KeyOf(type)) is { Length: > 0 } address ? address : BuildSetting.SocialPage($"{type}");

    private static string KeyOf(ESNSType type) =>
        type switch
        {
            ESNSType.Instagram => "SNS_A_I",
            ESNSType.Youtube => "SNS_A_Y",
            _ => "SNS_A_T",
        };

    /// <summary>None: nobody has said anything.</summary>
    private static string? Remote(string key) => DataBase.Get<RemoteConfig>(key)?.value ?? DataBase.GetRemoteConfigValue(key);
}
