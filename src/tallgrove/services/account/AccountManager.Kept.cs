using System.Collections;

namespace Tallgrove.Services;

/// <summary>For what the player has paid for, and may still need if another device's game goes on instead of this one.</summary>
public static partial class AccountManager
{
    private static readonly List<Action> s_whenKept = Restart.Emptied(new List<Action>());

    /// <summary>
    /// Calls back when this game as it is now is sure to go on: without an account at once, else when the cloud has it. Not at all if the
    /// cloud does not answer, or another device has played on: then ask again later.
    /// </summary>
    public static void WhenKept(Action callback)
    {
        if (LoggedInUserId.Length == 0)
        {
            callback();
            return;
        }
        if (!IsLoggedIn)
            return;
        s_whenKept.Add(callback);
        if (s_whenKept.Count == 1)
            App.Coroutine(Co_Keep());
    }

    private static IEnumerator Co_Keep()
    {
        do yield return null;
        while (_isUploading);
        var waiting = s_whenKept.ToArray();
        s_whenKept.Clear();
        if (!IsLoggedIn || HasLeftGame || !ProgramLoader.IsLoaded)
            yield break;
        UploadDataToServer(isKept =>
        {
            foreach (var callback in isKept ? waiting : [])
                Guard.Try(callback);
        });
    }
}
