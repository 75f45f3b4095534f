namespace Tallgrove.Core;

public sealed class AssetBundleSettings
{
    public const string SETTING_PATH = "Corvane/AssetBundleSettings";

    /// <summary>Who has the bundles, unless the remote configuration names somebody else.</summary>
    [Set]
    private string _defaultUrl = "";

    public string DefaultURL => _defaultUrl;
}
