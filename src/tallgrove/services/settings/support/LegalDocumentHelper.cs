namespace Tallgrove.Services;

/// <summary>
/// Opens the terms of service and the privacy policy: in the browser where the configuration says they are, else as a page
/// of the game.
/// </summary>
public static class LegalDocumentHelper
{
    private const string KEY_LANGUAGE = "lang";
    private const string VIEW_PATH = "UI/LegalDocumentView";

    private static LegalDocumentView? s_view;

    static LegalDocumentHelper() => Restart.Register(static () => s_view = null);

    public static void OpenTermsOfService(SystemLanguage language) =>
        Open(RemoteConfig.URL_TOS, LocaleKey.COMMON_TOS, LocaleKey.LEGAL_TERMS, language);

    public static void OpenPrivacyPolicy(SystemLanguage language) =>
        Open(RemoteConfig.URL_PP, LocaleKey.COMMON_PRIVACY_POLICY, LocaleKey.LEGAL_PRIVACY, language);

    /// <returns>None: there is no page in the web.</returns>
    internal static string? GetDocumentUrl(string remoteKey, SystemLanguage language)
    {
        if (
            !Uri.TryCreate(remoteKey.GetRemoteConfigValue().Trim(), UriKind.Absolute, out var address)
            || address.Scheme != Uri.UriSchemeHttps && address.Scheme != Uri.UriSchemeHttp
        )
            return null;
        var parts = address.Query.TrimStart('?').Split('&', StringSplitOptions.RemoveEmptyEntries);
        var kept = parts.Where(static part => !part.Split('=')[0].Equals(KEY_LANGUAGE, StringComparison.OrdinalIgnoreCase));
        var code = language == SystemLanguage.Korean ? "ko" : "en";
        var builder = new UriBuilder(address) { Query = string.Join('&', [.. kept, $"{KEY_LANGUAGE}={code}"]) };
        return builder.Uri.AbsoluteUri;
    }

    private static void Open(string remoteKey, string titleKey, string textKey, SystemLanguage language)
    {
        if (GetDocumentUrl(remoteKey, language) is { } address && Application.OpenLink(address))
            return;
        s_view = s_view.Alive() ?? Overlay.Make<LegalDocumentView>(VIEW_PATH);
        s_view.Alive()?.Show(titleKey.LocaleIn(language), textKey.LocaleIn(language));
    }
}

/// <summary>A page to read. It lies over all others, since many lead to it.</summary>
public sealed partial class LegalDocumentView : UIBase
{
    public void Show(string title, string text)
    {
        Object.SetActive(true);
        (TMP_Title.Text, TMP_Text.Text) = (title, text);
        Interface.RebuildNow(Object.Rect!);
        SR_Text.NormalisedPosition = System.Numerics.Vector2.One; // from the top, whatever was read last
    }

    public override void OnButtonEvent(Button button) => Object.SetActive(false);
}
