/*
 * Fills the slots of Phone with services that run on this machine, most of them given a mood by
 * name. The game then reaches them through Phone. LocalIdentity serves here as one of them, with
 * random ids that Preferences keeps between runs.
 */
namespace Tallgrove.Desktop.StandIns;

/// <summary>What a phone would offer, on a desktop.</summary>
internal static class LocalPhone
{
    /// <summary>
    /// A second call would leave two LocalNotifications listening to Application's events. Without
    /// a cloudFolder the documents go to the default one.
    /// </summary>
    public static void Install(Moods moods, string? events = null, string? cloudFolder = null)
    {
        Phone.Consent = new LocalConsent(moods["consent"]);
        Phone.Identity = new LocalIdentity(moods["ids"]);
        Phone.RemoteConfig = new LocalRemoteConfig(moods["config"]);
        Phone.Reports = new LocalReports(events);
        Phone.Purchases = new LocalStore(moods["purchases"]);
        Phone.Adverts = new LocalAdverts(moods["adverts"]);
        Phone.Notifications = new LocalNotifications(moods["notifications"]);
        Phone.GameServices = new LocalGames(moods["sign-in"]);
        Phone.Reviews = new LocalReviews();
        Phone.Account = new LocalAccounts(moods["account"]);
        Phone.Documents = new LocalDocuments(cloudFolder ?? LocalDocuments.DefaultFolder, moods["cloud"]);
        LocalBundles.Open(moods["downloads"]);
    }
}

/// <summary>Ids by chance, made once.</summary>
internal sealed class LocalIdentity(Mood mood) : IIdentityService
{
    public void CheckDependencies(Action<bool> done) => LocalService.Answer(mood, done, true, false);

    public void GetInstallationId(Action<string> done) => Answer("desktop.installation", done);

    public void GetInstanceId(Action<string> done) => Answer("desktop.instance", done);

    public void LogIn(Action<string> done) => Answer("desktop.player", done);

    private void Answer(string key, Action<string> done)
    {
        // The id is kept before the mood decides on the answer, so a call that fails or stays
        // silent does not cost the player his id.
        if (!Preferences.Has(key))
            Preferences.Set(key, Guid.NewGuid().ToString("N"));
        LocalService.Answer(mood, done, Preferences.GetText(key), "");
    }
}
