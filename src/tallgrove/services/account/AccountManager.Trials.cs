/*
 * Gives development builds a way to send and fetch the account's records by hand, and to relabel
 * the stored account as another kind. The delegates for users and user_data work on the shared
 * _adapter, _user and _userData, while TestHelper hands sample values to UpdateData, syncs
 * _userData and passes fetched values on to CloudValues. TestHelper.Sync has to run before
 * TestHelper.Fetch, because its first run fills s_categories and registers the listeners that
 * print what comes back.
 */
using System.Globalization;

namespace Tallgrove.Services;

/// <summary>For developers: sends and fetches by hand, also a value of each type.</summary>
public static partial class AccountManager
{
    /// <summary>
    /// Built anew at every read, and null outside development builds. The delegates look up
    /// _adapter and the records when they are called, so after a restart they work on the new ones.
    /// While there is no adapter, the two plain fetches do nothing and log nothing.
    /// </summary>
    private static AccountTrials? Trials =>
        !BuildSetting.IS_DEV
            ? null
            : new AccountTrials(
                SyncUsers: static () => Sync(_adapter, _user, static isDone => _logPrinter.Log("SYNC", $"users: {isDone}")),
                FetchUsers: static () =>
                    _adapter?.FetchData<Cloud.User>(
                        _user.CollectionName,
                        static (_, result, message) => _logPrinter.Log("FETCH", $"users: {result} {message}")
                    ),
                SyncUserData: static () => Sync(_adapter, _userData, static isDone => _logPrinter.Log("SYNC", $"user_data: {isDone}")),
                FetchUserData: static () =>
                    _adapter?.FetchData<Cloud.UserData>(
                        _userData.CollectionName,
                        static (data, result, message) => _logPrinter.Log("FETCH", $"user_data: {result} {message} {data?.Values.Count}")
                    ),
                SyncTestUserData: TestHelper.Sync,
                FetchTestUserData: TestHelper.Fetch
            );

    /// <summary>As if the game had been kept by another kind of account: the next start asks the player to sign in there.</summary>
    public static void DEV_CHEAT_ChangeAccountType(EAccountType type)
    {
        if (
            !BuildSetting.IS_DEV
            || !IsInited
            || LoggedInUserId.Length == 0
            || LoggedInAccountType == EAccountType.None
            || LoggedInAccountType == type
        )
            return;
        // Only the kind changes; the id stays, and the running _adapter keeps its old kind.
        LoggedInAccountType = type;
        // Both copies are needed: the next start prefers the file and copies it over the
        // preferences. The old kind is kept among the used ones, so going from Google (2) to Apple
        // (4) makes UsedTypes at least 6.
        SaveBasicInfoToLocalCache(toFile: true, toPreferences: true);
    }

    /// <summary>Writes a value of each type, and says what comes back.</summary>
    private static class TestHelper
    {
        private static readonly LogClassPrinter _testPrinter = new("Account.TestHelper", "#ffaaff");
        private static readonly List<string> s_categories = Restart.Emptied(new List<string>());

        public static void Sync()
        {
            // Taken before the first Send, which itself fills the list; asked inside Send, it
            // would register the first category only.
            var isFirst = s_categories.Count == 0;
            Send("devtest_single_int", Number());
            // The cast decides T, and with it the type for which Send registers the listener.
            Send("devtest_single_long", (long)Number());
            Send("devtest_single_float", Dice.Share);
            Send("devtest_single_double", (double)Dice.Share);
            Send("devtest_single_string", $"value_{Number()}_{Number()}_{Number()}");
            Send("devtest_single_bool", true);
            Send("devtest_list_int", Three(Number));
            Send("devtest_list_long", Three(static () => (long)Number()));
            Send("devtest_list_float", Three(static () => Dice.Share));
            Send("devtest_list_double", Three(static () => (double)Dice.Share));
            Send("devtest_list_string", Three(static () => string.Create(CultureInfo.InvariantCulture, $"str_{Dice.Share}")));
            Send("devtest_list_bool", Three(static () => Number() < 50));
            Send(
                "devtest_dic_string_object",
                new Dictionary<string, object?>
                {
                    ["0"] = Number(),
                    ["1"] = Number(),
                    ["2"] = Number(),
                }
            );
            // Needs the class name, as plain Sync would mean this helper's own method. It comes
            // after the Sends, so that one sync covers their values.
            AccountManager.Sync(_adapter, _userData, static isDone => _testPrinter.Log("SYNC", $"result: {isDone}"));

            void Send<T>(string category, T value)
                where T : notnull
            {
                if (isFirst)
                {
                    s_categories.Add(category);
                    // Registered in the first run only, or each further run would print a fetched
                    // value once more.
                    RegisterFetchListener<T>(category, fetched => _testPrinter.Log($"FETCH | {category}", TextOf(fetched)));
                }
                _testPrinter.Log($"SYNC | {category}", TextOf(value));
                UpdateData(category, value);
            }
        }

        /// <summary>Only these: the documents would take the others for another device's.</summary>
        public static void Fetch() =>
            _adapter?.FetchData<Cloud.UserData>(
                _userData.CollectionName,
                static (data, _, _) =>
                {
                    // Missing and null values are skipped. If the fetch has failed or found
                    // nothing, data is null and no listener is called.
                    foreach (var category in s_categories)
                        if (data?.Values.GetValueOrDefault(category) is { } value)
                            CloudValues.Fetch(category, value);
                }
            );

        private static int Number() => Dice.Range(1, 100);

        private static List<T> Three<T>(Func<T> draw) => [draw(), draw(), draw()];

        /// <summary>
        /// Tables are tested before lists because they are enumerable too, and strings are kept out
        /// of the list case or they would fall apart into letters. A table with 7 under "0" and 42
        /// under "1" becomes "0_7, 1_42"; null becomes an empty text.
        /// </summary>
        private static string TextOf(object? value) =>
            value switch
            {
                Dictionary<string, object?> table => string.Join(", ", table.Select(static pair => $"{pair.Key}_{TextOf(pair.Value)}")),
                System.Collections.IEnumerable list and not string => string.Join(", ", list.Cast<object?>().Select(TextOf)),
                _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
            };
    }
}
