namespace Tallgrove.Desktop.StandIns;

/// <summary>Says that it is up.</summary>
internal sealed class LocalService(Mood mood) : IPhoneService
{
    /// <summary>The game waits for the slow, and has given up when the late ones come.</summary>
    private static readonly TimeSpan s_slow = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan s_late = TimeSpan.FromSeconds(40);

    public void Start(Action<bool> done) => Answer(mood, done, true, false);

    /// <summary>On the main thread. A silent service never comes back.</summary>
    public static void Answer<T>(Mood mood, Action<T> done, T good, T bad)
    {
        if (mood is Mood.Slow or Mood.Late)
            Task.Delay(mood == Mood.Slow ? s_slow : s_late)
                .ContinueWith(_ => MainThreadDispatcher.Enqueue(() => done(good)), TaskScheduler.Default);
        else if (mood != Mood.Silent)
            done(mood == Mood.Failing ? bad : good);
        if (mood == Mood.Twice)
            done(good);
    }
}
