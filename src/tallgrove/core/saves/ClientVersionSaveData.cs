using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>Which version played last, so that an older one asks before it writes over its saves.</summary>
public sealed class ClientVersionSaveData : SaveDataBase
{
    private const string KEY_SAVED_VERSION = "sv";

    public override string Filename => "client_version";
    public override int Version => 0;
    public string SavedVersion { get; private set; } = "";

    protected override void OnSave(JsonObject node) => node[KEY_SAVED_VERSION] = SavedVersion;

    protected override void OnLoad(JsonObject? node, int loadedVersion) => SavedVersion = node.Text(KEY_SAVED_VERSION);

    public void UpdateToCurrentVersion() => DEV_SaveWithForcedVersion(Application.Version);

    public void DEV_SaveWithForcedVersion(string forcedVersion)
    {
        SavedVersion = forcedVersion;
        Save();
    }
}
