/*
 * Lets tests refuse consent and read back what was reported. Hear puts a new Recorder into
 * Phone.Reports, Send gathers the events in Told, and Lines or LinesOf turn them into short texts
 * to compare. Nobody takes the place of the consent service and answers its callbacks at once.
 */
namespace Tallgrove.Tests.Analytics;

/// <summary>The player has said no.</summary>
internal sealed class Nobody : IConsentService
{
    public EConsentStatus Status => EConsentStatus.Obtained;
    public bool HasAgreed => false;

    public void Reset() { }

    public void Update(bool isDeveloper, Action<string?> done) => done(null);

    public void LoadForm(Action<ConsentForm?, string?> done) => done(null, "");
}

/// <summary>Keeps the name and the values of all events.</summary>
internal sealed class Recorder : IReportService
{
    public List<(string Name, Dictionary<string, string> Values)> Told { get; } = [];

    /// <summary>From now on.</summary>
    public static Recorder Hear()
    {
        var recorder = new Recorder();
        Phone.Reports = recorder;
        return recorder;
    }

    /// <summary>"Name key=value ..." of each event, with these values only.</summary>
    public IEnumerable<string> Lines(params string[] keys) =>
        Told.Select(told =>
            string.Join(' ', [told.Name, .. keys.Where(told.Values.ContainsKey).Select(key => $"{key}={told.Values[key]}")])
        );

    /// <summary>
    /// Compares the whole first word, so an event whose name merely begins with the given one is
    /// not included.
    /// </summary>
    public IEnumerable<string> LinesOf(string name, params string[] keys) => Lines(keys).Where(line => line.Split(' ')[0] == name);

    public void SetProperty(string name, string value) { }

    public void Write(string line) { }

    public void Send(string eventName, AnalyticsParamSet values)
    {
        // Each of the three lists may be null. They end up as text in one dictionary, so a test
        // need not know the type of a value.
        var texts = new Dictionary<string, string>();
        values.Strings?.CopyTo(texts);
        values.Longs?.CopyTo(texts);
        values.Doubles?.CopyTo(texts);
        Told.Add((eventName, texts));
    }
}
