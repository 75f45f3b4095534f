namespace Tallgrove.UI;

/// <summary>The languages that the game speaks.</summary>
public sealed class FontManagerSettings
{
    public LanguageInfo[] SupportedLanguageInfos { get; set; } = [];
}

public sealed class LanguageInfo
{
    public SystemLanguage Language { get; set; }

    /// <summary>As in "en" or "zh-Hant".</summary>
    public string Code { get; set; } = "";
}
