/*
 * Builds the address of a legal page from the remote configuration, puts the language into its
 * query and opens it.
 */
namespace Tallgrove.Services;

/// <summary>Opens the terms of service and the privacy policy in the browser, where the configuration says they are.</summary>
public static class LegalDocumentHelper
{
    private const string KEY_LANGUAGE = "lang";

    /// <summary>
    /// The language does not change this answer, as it is added only after the address has passed
    /// its checks.
    /// </summary>
    public static bool HasTermsOfService => GetDocumentUrl(RemoteConfig.URL_TOS, App.Language) is not null;
    public static bool HasPrivacyPolicy => GetDocumentUrl(RemoteConfig.URL_PP, App.Language) is not null;

    public static void OpenTermsOfService(SystemLanguage language) => Open(RemoteConfig.URL_TOS, language);
    public static void OpenPrivacyPolicy(SystemLanguage language) => Open(RemoteConfig.URL_PP, language);

    /// <returns>None: there is no page.</returns>
    internal static string? GetDocumentUrl(string remoteKey, SystemLanguage language)
    {
        // An empty or relative value fails in TryCreate, and any scheme but http and https is
        // turned down as well.
        if (!Uri.TryCreate(remoteKey.GetRemoteConfigValue().Trim(), UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttps && address.Scheme != Uri.UriSchemeHttp)
            return null;
        // An old language entry is dropped before the new one is added: for Korean, "?lang=fr&v=2"
        // becomes "?v=2&lang=ko". Any language but Korean gets "en".
        var kept = address.Query.TrimStart('?').Split('&', StringSplitOptions.RemoveEmptyEntries)
            .Where(static part => !part.Split('=')[0].Equals(KEY_LANGUAGE, StringComparison.OrdinalIgnoreCase));
        return new UriBuilder(address) { Query = string.Join('&', [.. kept, $"{KEY_LANGUAGE}={(language == SystemLanguage.Korean ? "ko" : "en")}"]) }.Uri.AbsoluteUri;
    }

    private static void Open(string remoteKey, SystemLanguage language)
    {
        if (GetDocumentUrl(remoteKey, language) is { } address)
            Application.OpenLink(address);
    }
}
