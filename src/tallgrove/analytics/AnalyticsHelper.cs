using System.Security.Cryptography;
using System.Text;

namespace Tallgrove.Analytics;

/// <summary>
/// All that the game tells about how it is played: an operation for each event, a file for each subject. Features call it with
/// what has happened, and need not know the names of the events, nor who receives them.
/// </summary>
public static partial class AnalyticsHelper
{
    public static class Ids
    {
        /// <summary>By chance. All events of one action have the same.</summary>
        public static string New() => Guid.NewGuid().ToString("N");

        /// <summary>
        /// What events tell of an id that is kept beyond this run: nobody who has not agreed is known by it in the next one.
        /// </summary>
        public static string Tell(string kept) =>
            UMPHelper.HasConsent
                ? kept
                : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(AWSLogEventSender.UserId + kept)).AsSpan(0, 16));
    }

    /// <summary>What one event tells.</summary>
    internal class EventValues
    {
        public AnalyticsStringParamList Texts { get; } = new();
        public AnalyticsLongParamList Numbers { get; } = new();
        public AnalyticsDoubleParamList Fractions { get; } = new();

        public void AddRange(EventValues others)
        {
            Texts.AddRange(others.Texts);
            Numbers.AddRange(others.Numbers);
            Fractions.AddRange(others.Fractions);
        }

        /// <summary>What comes now belongs to this event alone.</summary>
        public void EndCommon()
        {
            Texts.EndCommon();
            Numbers.EndCommon();
            Fractions.EndCommon();
        }

        protected void Clear()
        {
            Texts.Clear();
            Numbers.Clear();
            Fractions.Clear();
        }
    }

    /// <summary>One event while it is written. Send it in the same breath: its lists are used again.</summary>
    private sealed class Event : EventValues
    {
        private const int MOST_KEPT = 8;

        private static readonly List<Event> s_free = Restart.Emptied(new List<Event>());

        private string _name = "";
        private bool _isVerbose;

        public static Event Begin(string name, bool isVerbose)
        {
            var written = s_free.Count > 0 ? s_free[^1] : new Event();
            if (s_free.Count > 0)
                s_free.RemoveAt(s_free.Count - 1);
            (written._name, written._isVerbose) = (name, isVerbose);
            return written;
        }

        /// <param name="value">None or empty: there is nothing to tell.</param>
        public Event Add(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value))
                Texts.Add(key, value);
            return this;
        }

        public Event Add(string key, long value)
        {
            Numbers.Add(key, value);
            return this;
        }

        /// <param name="value">None: nobody knows.</param>
        public Event Add(string key, long? value) => value is { } known ? Add(key, known) : this;

        public Event Add(string key, double value)
        {
            Fractions.Add(key, value);
            return this;
        }

        public Event Add(string key, bool value) => Add(key, value ? 1 : 0);

        public void Send()
        {
            if (_isVerbose)
                AnalyticsManager.Instance.VerboseEvent.Send(_name, Texts, Numbers, Fractions);
            else
                AnalyticsManager.Instance.MeaningfulEvent.Send(_name, Texts, Numbers, Fractions);
            Clear();
            if (s_free.Count < MOST_KEPT)
                s_free.Add(this);
        }
    }

    /// <summary>An event that also says where the player stands.</summary>
    private static Event Verbose(string name)
    {
        var written = Event.Begin(name, isVerbose: true);
        if (IsTold(name))
            CommonVerbose.Fill(written);
        return written;
    }

    /// <summary>Somebody wants it: otherwise nobody need be asked for its values.</summary>
    private static bool IsTold(string verboseName) => AnalyticsConfig.IsEnabled(EAnalyticsType.verbose, verboseName);

    /// <summary>An event that says nothing but what is added to it.</summary>
    private static Event Meaningful(string name) => Event.Begin(name, isVerbose: false);
}
