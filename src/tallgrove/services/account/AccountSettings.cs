/*
 * Serves one shared settings object: the first read of Instance loads it from PATH, or takes the
 * field defaults if nothing is found there, and a restart drops it so that the next read loads
 * again. BaseAdapter reads the kind of server once, in its Init, but the upload mode at each
 * upload; the game server's address and version are read at each request.
 */
using System.Text;

namespace Tallgrove.Services;

/// <summary>Where games are kept and how often they go there: content/Corvane/AccountSettings.</summary>
public sealed class AccountSettings
{
    private const string PATH = "Corvane/AccountSettings";

    [Set]
    private float _autoSaveIntervalSec = 600;

    [Set]
    private bool _useChangesOnly = true;

    [Set]
    private EDataServerType _dataServerType = EDataServerType.Firestore;

    [Set]
    private string _databaseName = "(default)";

    [Set]
    private string _cvGameServerUrl_ForDev = "";

    [Set]
    private string _cvGameServerUrl = "";

    [Set]
    private int _cvGameServerVersion = 1;

    private static AccountSettings? s_instance;

    static AccountSettings() => Restart.Register(() => s_instance = null);

    public static AccountSettings Instance => s_instance ??= Assets.Load<AccountSettings>(PATH) ?? new AccountSettings();

    public float AutoSaveIntervalSec => _autoSaveIntervalSec;

    /// <summary>After the first upload only what has changed goes up.</summary>
    public bool UseChangesOnly => _useChangesOnly;
    public EDataServerType DataServerType
    {
        get => _dataServerType;
        internal set => _dataServerType = value;
    }
    public string DatabaseName => _databaseName;
    public int CVGameServerVersion => _cvGameServerVersion;

    /// <summary>With a slash at its end. It stands in the file as Base64.</summary>
    public string CVGameServerUrl
    {
        get
        {
            var kept = BuildSetting.IS_DEV ? _cvGameServerUrl_ForDev : _cvGameServerUrl;
            // Decoded at every read; a text that is not Base64 throws here, not when the settings
            // are loaded.
            var address = Encoding.UTF8.GetString(Convert.FromBase64String(kept));
            return address.EndsWith('/') ? address : address + "/";
        }
        // Fills both fields, so the getter returns the same address in either kind of build. The
        // change lives in this object only, until a restart.
        internal set => _cvGameServerUrl_ForDev = _cvGameServerUrl = Convert.ToBase64String(Encoding.UTF8.GetBytes(value));
    }
}
