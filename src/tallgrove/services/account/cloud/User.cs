using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Services.Cloud;

/// <summary>
/// Who plays with this account, and who played last. A copy lies among the saved files: it tells whether the cloud has moved on without
/// them.
/// </summary>
public sealed class User : ISyncData
{
    private const string LOCAL_FILE_PREFIX = "q_e_m_u_";
    private const string SECOND = "_s";
    private const string JNN_VALUE = "value";

    public string app_version = "";
    public string device_id = "";
    public string device_model = "";
    public string device_os = "";
    public string create_date = "";
    public string policy_agree = "";
    public string account_type = "";
    public string ad_id = "";
    public string last_login = "";

    public string CollectionName => "users";
    public bool IsDeleted { get; private set; }

    public static User NewUser(string accountType, string advertisingId)
    {
        var now = SyncTime.Now;
        var user = new User
        {
            create_date = now,
            policy_agree = now,
            last_login = now,
            account_type = accountType,
            ad_id = advertisingId,
        };
        user.DescribeDevice();
        return user;
    }

    /// <returns>None: these files have never been in the cloud under that kind of account.</returns>
    public static User? LoadFromLocalCache(string accountType)
    {
        if ((Read("") ?? Read(SECOND)) is not { } value)
            return null;
        var user = new User();
        user.Fetch(value.ToDictionary(static field => field.Key, static field => (object?)field.Value.AsText()));
        return user.account_type == accountType ? user : null;

        JsonObject? Read(string copy) =>
            SaveDataJsonReader.ReadOldFile(GetLocalFilePath(accountType) + copy, "Account.User.LoadFromLocalCache").Member(JNN_VALUE)
            as JsonObject;
    }

    public static string GetLocalFilePath(string accountType) => LOCAL_FILE_PREFIX + accountType;

    public void Update()
    {
        DescribeDevice();
        ad_id = AccountManager.AdvertisingId;
    }

    /// <summary>With each upload, and with each device that goes on.</summary>
    public void UpdateLastLogin() => (ad_id, last_login) = (AccountManager.AdvertisingId, SyncTime.After(last_login));

    /// <summary>Twice: without it this device would look like one that has lost its game.</summary>
    /// <returns>False: the disk has refused.</returns>
    public bool SaveToLocalCache()
    {
        var fields = ConvertToDictionary().Select(static field => KeyValuePair.Create(field.Key, (JsonNode?)(string)field.Value!));
        var text = SaveDataJsonWriter.ToSaveJson(new JsonObject { [JNN_VALUE] = new JsonObject(fields) });
        return FileSaveUtil.Save(GetLocalFilePath(account_type), text) & FileSaveUtil.Save(GetLocalFilePath(account_type) + SECOND, text);
    }

    public Dictionary<string, object?> ConvertToDictionary(bool onlyChanges = false) =>
        new()
        {
            [nameof(app_version)] = app_version,
            [nameof(device_id)] = device_id,
            [nameof(device_model)] = device_model,
            [nameof(device_os)] = device_os,
            [nameof(create_date)] = create_date,
            [nameof(policy_agree)] = policy_agree,
            [nameof(account_type)] = account_type,
            [nameof(ad_id)] = ad_id,
            [nameof(last_login)] = last_login,
        };

    public void ClearChangedKeySet() { }

    public void Fetch(Dictionary<string, object?> fetchData)
    {
        app_version = Text(nameof(app_version));
        device_id = Text(nameof(device_id));
        device_model = Text(nameof(device_model));
        device_os = Text(nameof(device_os));
        (create_date, policy_agree, account_type) = (Text(nameof(create_date)), Text(nameof(policy_agree)), Text(nameof(account_type)));
        (ad_id, last_login, IsDeleted) = (Text(nameof(ad_id)), Text(nameof(last_login)), fetchData.ContainsKey(DeletedUser.MARK));

        string Text(string key) => Convert.ToString(fetchData.GetValueOrDefault(key), CultureInfo.InvariantCulture) ?? "";
    }

    private void DescribeDevice()
    {
        app_version = Application.Version;
        device_id = Device.Id;
        device_model = Device.Figures.Model;
        device_os = System.Runtime.InteropServices.RuntimeInformation.OSDescription;
    }
}

/// <summary>
/// All that is left of a deleted account, so that the player's other devices do not bring it back. It says nothing of him.
/// </summary>
public sealed class DeletedUser : ISyncData
{
    internal const string MARK = "deleted";

    public string CollectionName => new User().CollectionName;

    public void Update() { }

    public Dictionary<string, object?> ConvertToDictionary(bool onlyChanges = false) => new() { [MARK] = true };

    public void ClearChangedKeySet() { }

    public void Fetch(Dictionary<string, object?> fetchData) { }
}
