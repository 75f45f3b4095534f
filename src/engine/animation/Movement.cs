using System.Globalization;
using System.Numerics;

namespace Corvane.Engine;

internal readonly record struct ClipEvent(float Time, string Method);

/// <summary>One member of one joint or element over time.</summary>
internal sealed record ClipTrack(string Target, Track Track);

/// <summary>How the joints of a creature, or the elements of a view, move for a while.</summary>
internal sealed class Movement
{
    private readonly Dictionary<object, JointTracks[]> _joints = [];

    public required string Name { get; init; }
    public required float Length { get; init; }
    public required bool Loops { get; init; }
    public required ClipEvent[] Events { get; init; }
    public required ClipTrack[] Tracks { get; init; }

    /// <summary>Takes what the file leaves out from the clip that it builds on.</summary>
    public static Movement Read(JsonNode node, Movement? basis)
    {
        var length = node.Find("length")?.Number ?? basis?.Length ?? throw node.Error("needs a 'length'");
        var loops = node.Find("loop")?.Flag ?? basis?.Loops ?? false;
        var tracks = basis?.Tracks.ToList() ?? [];
        foreach (var keys in node.Find("keys")?.Children ?? [])
        {
            var track = ReadTrack(keys, length, loops);
            tracks.RemoveAll(old => old.Target == track.Target && old.Track.Kind == track.Track.Kind);
            tracks.Add(track);
        }
        var clip = new Movement
        {
            Name = node.Name,
            Length = length,
            Loops = loops && length > 0,
            Events = node.Find("events") is { } events ? ReadEvents(events, length) : basis?.Events ?? [],
            Tracks = [.. tracks],
        };
        node.Finish();
        return clip;
    }

    public static ClipTrack ReadTrack(JsonNode keys, float length, bool loops)
    {
        var dot = keys.Name.LastIndexOf('.');
        if (dot <= 0 || !Enum.TryParse<TrackKind>(keys.Name.AsSpan(dot + 1), ignoreCase: true, out var kind))
            throw keys.Error($"should be a name, a dot and one of {string.Join(", ", Enum.GetNames<TrackKind>()).ToLowerInvariant()}");
        try
        {
            return new ClipTrack(keys.Name[..dot], Track.Parse(keys.Text, kind, length, loops));
        }
        catch (FormatException error)
        {
            throw keys.Error(error.Message);
        }
    }

    private static ClipEvent[] ReadEvents(JsonNode node, float length)
    {
        var events = new List<ClipEvent>();
        foreach (var text in node.Text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (text.Split(':') is not [var time, var method] || !float.TryParse(time, CultureInfo.InvariantCulture, out var seconds))
                throw node.Error($"'{text.Trim()}' should be a time and a method, such as 0.34: OnTriggerHit");
            if (seconds < 0 || seconds > length)
                throw node.Error($"'{text.Trim()}' lies outside the clip");
            events.Add(new ClipEvent(seconds, method.Trim()));
        }
        return [.. events.OrderBy(one => one.Time)];
    }

    /// <summary>The tracks of each joint of a species. Joints that it lacks are skipped, so one set of clips serves many bodies.</summary>
    public JointTracks[] JointsOf(IReadOnlyList<string> names)
    {
        if (_joints.TryGetValue(names, out var joints))
            return joints;
        joints = new JointTracks[names.Count];
        foreach (var (target, track) in Tracks)
        {
            for (var i = 0; i < names.Count; i++)
                if (names[i] == target)
                    joints[i] = track.Kind switch
                    {
                        TrackKind.Move => joints[i] with { Move = track },
                        TrackKind.Turn => joints[i] with { Turn = track },
                        TrackKind.Size => joints[i] with { Size = track },
                        _ => joints[i],
                    };
        }
        return _joints[names] = joints;
    }
}

internal readonly record struct JointTracks(Track? Move, Track? Turn, Track? Size)
{
    public JointPose At(float time) =>
        new(
            Move?.At(time).AsVector3() ?? default,
            Turn is null ? Quaternion.Identity : Angles.ToRotation(Turn.At(time).AsVector3()),
            Size?.At(time).AsVector3() ?? Vector3.One
        );
}

/// <summary>A clip that runs. It tells each event exactly once per pass, in the order of time.</summary>
internal struct ClipRun
{
    private int _pass;
    private int _nextEvent;

    public Movement? Clip { get; private set; }

    /// <summary>Since the start, not wrapped in loops: some stand idle for days.</summary>
    public double Time { get; private set; }

    /// <summary>In lengths of the clip; 1 or more after the end.</summary>
    public readonly float Progress =>
        Clip is null ? 0
        : Clip.Length > 0 ? (float)(Time / Clip.Length)
        : 1;
    public readonly bool IsOver => Clip is null or { Loops: false } && Progress >= 1;

    /// <summary>Within the clip.</summary>
    public readonly float ClipTime => Clip is null ? 0 : (float)(Clip.Loops ? Time % Clip.Length : Math.Min(Time, Clip.Length));

    /// <summary>Events before that moment are left out.</summary>
    public void Start(Movement? clip, float progress = 0)
    {
        (Clip, Time, _pass, _nextEvent) = (clip, 0, 0, 0);
        if (clip is null || progress <= 0)
            return;
        Time = progress * clip.Length;
        _pass = clip.Loops ? (int)progress : 0;
        while (_nextEvent < clip.Events.Length && (double)_pass * clip.Length + clip.Events[_nextEvent].Time < Time)
            _nextEvent++;
    }

    public void Advance(float seconds) => Time += seconds;

    /// <summary>The next event that is due.</summary>
    public bool TakeEvent(out string method)
    {
        method = "";
        if (Clip is not { Events.Length: > 0 } clip)
            return false;
        if (_nextEvent == clip.Events.Length)
        {
            if (!clip.Loops || Time < (_pass + 1.0) * clip.Length)
                return false;
            (_pass, _nextEvent) = (_pass + 1, 0);
        }
        var next = clip.Events[_nextEvent];
        if ((double)_pass * clip.Length + next.Time > Time)
            return false;
        _nextEvent++;
        method = next.Method;
        return true;
    }
}
