/*
 * Signs players in and out with nothing but a mark in Preferences. A quiet sign-in succeeds if
 * that mark is there, any other asks the player through LocalPanel; a yes sets the mark and
 * SignOut deletes it.
 */
namespace Tallgrove.Desktop.StandIns;

/// <summary>One made-up player for each kind of account, the same on every device.</summary>
internal sealed class LocalAccounts(Mood mood) : IAccountService
{
    private const string Key = "desktop.account.";

    private static readonly Dictionary<EAccountType, string> s_names = new()
    {
        [EAccountType.Google] = "Sprout",
        [EAccountType.Apple] = "Pebble",
    };

    public void Start(Action<bool> done) => LocalService.Answer(mood, done, true, false);

    public void SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done)
    {
        // Gives null at once for an unknown type, a quiet try without a mark, or a panel that
        // can't ask. If the panel does ask, neither branch runs, and Answer reports later.
        if (
            !s_names.TryGetValue(type, out var name)
            || isQuiet && !Preferences.Has(Key + name)
            || !isQuiet && !LocalPanel.TryAsk("account", name, Answer)
        )
            done(null);
        else if (isQuiet)
            Answer(true);

        void Answer(bool isWanted)
        {
            if (isWanted)
                Preferences.Set(Key + name, 1);
            LocalService.Answer(mood, done, isWanted ? new SignedInPlayer("player-" + name, "trial-" + name) : null, null);
        }
    }

    public void SignOut(EAccountType type, bool isForGood, Action<bool> done)
    {
        // A failing service keeps the mark, so a quiet sign-in still finds it.
        if (mood != Mood.Failing && s_names.TryGetValue(type, out var name))
            Preferences.Delete(Key + name);
        LocalService.Answer(mood, done, true, false);
    }
}
