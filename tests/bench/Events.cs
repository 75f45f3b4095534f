/*
 * Run loads the tables and the program in a stage, puts a Reader in the place of the report
 * service, and then times two ways of making an event. Tell sends one through the analytics
 * helper, while Record serialises one directly from the user properties. Loading has to be
 * finished before either is called.
 */
using Tallgrove.Tests.UI;

namespace Tallgrove.Bench;

/// <summary>What it costs the game to tell something. The rest happens on other threads.</summary>
internal static class Events
{
    private const int Rounds = 1000;

    private sealed class Reader : IReportService
    {
        private readonly EventLine _line = new();

        public int Letters { get; private set; }

        public void SetProperty(string name, string value) { }

        public void Write(string line) { }

        /// <summary>
        /// Turns the event into its line at once, so that this work counts in the time of whoever
        /// calls Send.
        /// </summary>
        public void Send(string eventName, AnalyticsParamSet values) => Letters += _line.Write(Time.UtcNow, eventName, values).Length;
    }

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        stage.PlayUntil(static () => ProgramLoader.IsLoaded);
        SessionTimeTracker.Initialize();
        Phone.Reports = new Reader();
        // Once outside the measurement, so that compiling and other first-time work is done.
        Tell();
        yield return new Figure("an event with all that is known of the player, as a line", Measure.Thread(Rounds, Tell), "ms", .1);
        yield return new Figure("an event for the makers' log", Measure.Thread(Rounds, Record), "ms", .1);
    }

    private static void Tell() => AnalyticsHelper.Growth.SendEvent_AbUpgrade("op", 1, 1, 3, 4, 1, 1);

    private static void Record()
    {
        // Inside the measured action, so that each round pays for forgetting and for reading
        // Current again.
        UserProperties.Forget();
        AWSLogEventSender.SerializeSingleEvent("id", "resource", default, UserProperties.Current);
    }
}
