namespace Tallgrove.Desktop.StandIns;

/// <summary>What a phone would offer, on a desktop.</summary>
internal static class LocalPhone
{
    public static void Install(Moods moods, string? events = null)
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
        Phone.Account = new LocalService(moods["account"]);
        LocalBundles.Open(moods["downloads"]);
    }
}

/// <summary>Says that it is up.</summary>
internal sealed class LocalService(Mood mood) : IPhoneService
{
    /// <summary>The game waits for the slow, and has given up when the late ones come.</summary>
    private static readonly TimeSpan s_slow = TimeSpan.FromSeconds(3), s_late = TimeSpan.FromSeconds(40);

    public void Start(Action<bool> done) => Answer(mood, done, true, false);

    /// <summary>On the main thread. A silent service never comes back.</summary>
    public static void Answer<T>(Mood mood, Action<T> done, T good, T bad)
    {
        if (mood is Mood.Slow or Mood.Late)
            Task.Delay(mood == Mood.Slow ? s_slow : s_late).ContinueWith(_ => MainThreadDispatcher.Enqueue(() => done(good)), TaskScheduler.Default);
        else if (mood != Mood.Silent)
            done(mood == Mood.Failing ? bad : good);
        if (mood == Mood.Twice)
            done(good);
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
        if (!Preferences.Has(key))
            Preferences.Set(key, Guid.NewGuid().ToString("N"));
        LocalService.Answer(mood, done, Preferences.GetText(key), "");
    }
}
