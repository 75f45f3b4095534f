/*
 * Hands messages to the phone's notification service in two ways. The plan is a shared list that
 * its owner fills before calling RegistMobileNotification, which cancels first and then sends the
 * list anew. External messages stand beside it, one for each key: the preferences hold the id
 * under its key, and a joined text of all keys lets a later run find them again.
 */
namespace Tallgrove.Services;

/// <summary>The only way to the phone's notifications.</summary>
public static class MobileNotificationRegister
{
    private const string KEY_REQUESTED = "request_noti";
    private const string KEY_TESTED = "PUSH_TEST";
    private const string EXTERNAL_NOTI_KEYS_PREF = "EXTERNAL_NOTI_KEYS";
    private const string EXTERNAL_NOTI_ID_PREFIX = "EXTERNAL_NOTI_ID_";
    private const char KEY_SEPARATOR = '|';

    public readonly record struct NotificationMessage(string title, string msg, DateTime tm, double hours = double.PositiveInfinity);

    private static readonly LogClassPrinter s_log = new("MobileNotiRegister", "13af32");

    /// <summary>What shall be on the phone, and nothing else.</summary>
    public static readonly List<NotificationMessage> notificationMessageList = Restart.Emptied(new List<NotificationMessage>());

    /// <summary>From the start: nothing has to be awaited.</summary>
    public const bool isInitialized = true;

    public static bool IsGranted => Phone.Notifications.IsGranted;

    /// <summary>Asks the player once, and never again.</summary>
    public static void Initilize()
    {
        if (IsGranted || Preferences.GetInt(KEY_REQUESTED) == 1)
            return;
        // Kept before the question is put, so a refusal counts as asked too and the next call
        // returns above.
        Preferences.Set(KEY_REQUESTED, 1);
        Phone.Notifications.RequestPermission();
    }

    public static void RegistMobileNotification()
    {
        CancelAllNotifications();
        // Decided once for the whole list: on the first pass of a development build each message
        // is set for one minute from now, and later passes use its own tm.
        var isFirstTest = BuildSetting.IS_DEV && Preferences.GetInt(KEY_TESTED) == 0; // a maker sees at once that they come
        foreach (var (title, msg, tm, hours) in notificationMessageList)
            Phone.Notifications.Send(title, msg, isFirstTest ? DateTimeHelper.Now.AddMinutes(1) : tm, hours);
        if (BuildSetting.IS_DEV)
            Preferences.Set(KEY_TESTED, 1);
    }

    public static void CancelAllNotifications() => Phone.Notifications.CancelAll();

    /// <summary>One beside the plan. Its key holds one message at most.</summary>
    public static void RegisterExternalNotification(string key, string title, string msg, DateTime fireTime)
    {
        // The keys are stored joined in one text: "a|b" would come back as the two keys "a" and
        // "b", and an empty key would be lost in the split.
        if (key is "" || key.Contains(KEY_SEPARATOR))
        {
            s_log.Error(nameof(RegisterExternalNotification), $"\"{key}\" is no key: it must hold something, but no {KEY_SEPARATOR}");
            return;
        }
        // Must come before the new id overwrites the old one, or the earlier message could no
        // longer be cancelled. It also takes the key off the list, so adding it below makes no
        // duplicate.
        CancelExternalNotification(key);
        var id = Phone.Notifications.Send(title, msg, fireTime);
        if (id < 0)
            return;
        Preferences.Set(EXTERNAL_NOTI_ID_PREFIX + key, id);
        KeepKeys([.. ExternalKeys, key]);
    }

    public static void CancelExternalNotification(string key)
    {
        if (!Preferences.Has(EXTERNAL_NOTI_ID_PREFIX + key))
            return;
        Phone.Notifications.Cancel(Preferences.GetInt(EXTERNAL_NOTI_ID_PREFIX + key, -1));
        Preferences.Delete(EXTERNAL_NOTI_ID_PREFIX + key);
        KeepKeys(ExternalKeys.Where(other => other != key));
    }

    public static void CancelAllExternalNotifications()
    {
        // The keys are split into an array once, before the first pass, so the loop is not
        // disturbed when each cancelling rewrites the stored text.
        foreach (var key in ExternalKeys)
            CancelExternalNotification(key);
    }

    private static string[] ExternalKeys =>
        Preferences.GetText(EXTERNAL_NOTI_KEYS_PREF).Split(KEY_SEPARATOR, StringSplitOptions.RemoveEmptyEntries);

    private static void KeepKeys(IEnumerable<string> keys)
    {
        // Callers set or delete the id first, so the Save below follows both changes.
        Preferences.Set(EXTERNAL_NOTI_KEYS_PREF, string.Join(KEY_SEPARATOR, keys));
        Preferences.Save();
    }
}
