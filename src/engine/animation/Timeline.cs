/*
 * Turns a cutscene's JSON into data that a player can sample at a moment. The constructor sorts
 * each track into one of three stores: Tracks for what acts on an object, Cues for what fires
 * once, Elements for curves on elements. A calls track lands in both Tracks and Cues. ReadKeys
 * lets through only ordered, non-empty keys within the length, and At and KeyAt rely on that.
 * ReadStops then fills each stop from the one before, so that At needs just the two stops around a
 * moment.
 */
using System.Numerics;
using System.Text;

namespace Corvane.Engine;

internal enum CueKind
{
    Signal,
    Call,
    Sound,
}

/// <summary>Something that happens once.</summary>
internal sealed record Cue(float Time, CueKind Kind, TimelineTrack? Track, string Text);

/// <summary>A stop on the way of a camera or an object. Missing members are as at the stop before.</summary>
internal readonly record struct Stop(float Time, Vector3 Position, Vector3? Look, Vector3 Turn, Vector3 Scale, float FieldOfView, char Ease)
{
    /// <summary>
    /// The ease belongs to the stop being reached, not the one being left. From time 2 to time 6,
    /// moment 3 gives a share of 0.25; 'i' makes it 0.0625, 'o' 0.4375 and 'b' about 0.156.
    /// </summary>
    public static Stop Mix(in Stop from, in Stop to, float time)
    {
        var share = to.Time > from.Time ? (time - from.Time) / (to.Time - from.Time) : 1;
        share = to.Ease switch
        {
            'i' => share * share,
            'o' => share * (2 - share),
            'b' => share * share * (3 - 2 * share),
            _ => share,
        };
        // Where only the later stop has a Look, its point is taken whole from the start of the
        // stretch, since there is nothing to blend from.
        return new Stop(
            time,
            Vector3.Lerp(from.Position, to.Position, share),
            to.Look is { } look ? Vector3.Lerp(from.Look ?? look, look, share) : null,
            Vector3.Lerp(from.Turn, to.Turn, share),
            Vector3.Lerp(from.Scale, to.Scale, share),
            float.Lerp(from.FieldOfView, to.FieldOfView, share),
            ' '
        );
    }
}

/// <summary>
/// The names in lower case are the member names in the JSON, and ReadTrack tries them in this
/// order, so renaming or reordering them changes what is read.
/// </summary>
internal enum TrackUse
{
    Calls,
    Camera,
    Move,
    Animator,
    Active,
}

/// <param name="Name">For binding at run time.</param>
/// <param name="Slot">The object that it moves unless something else is bound.</param>
internal sealed record TimelineTrack(TrackUse Use, string Name, string Slot)
{
    public Stop[] Stops { get; init; } = [];
    public (float Time, string Text)[] Keys { get; init; } = [];

    /// <summary>
    /// Needs at least one stop. Outside the stops, the nearest one holds. Two stops at the same
    /// time make a cut: with stops at 0, 4, 4 and 8, moment 4 already starts from the second of the
    /// pair.
    /// </summary>
    public Stop At(float time)
    {
        var next = Array.FindIndex(Stops, stop => stop.Time > time);
        return next < 0 ? Stops[^1]
            : next == 0 ? Stops[0]
            : Stop.Mix(Stops[next - 1], Stops[next], time);
    }

    /// <summary>The last key that has come. -1 before the first.</summary>
    public int KeyAt(float time)
    {
        // Relies on keys in order of time. Of keys at the same time the last wins: with 0, 2, 2
        // and 5, moment 2 gives index 2.
        var key = -1;
        while (key + 1 < Keys.Length && Keys[key + 1].Time <= time)
            key++;
        return key;
    }
}

/// <summary>A cutscene: who moves where, who does what, what is heard and told at which moment.</summary>
public sealed class Timeline
{
    /// <summary>
    /// The player keeps arrays by the same index, so the order must stay fixed.
    /// </summary>
    internal TimelineTrack[] Tracks { get; }
    internal Cue[] Cues { get; }

    /// <summary>Tracks as in clips, for elements below.</summary>
    internal Movement Elements { get; }

    public float Length { get; }

    /// <summary>In the order of time.</summary>
    public IReadOnlyList<(string Name, float Time)> Signals { get; }

    internal static Timeline Read(AssetFile file) => new(JsonNode.Read(file));

    internal static Timeline Parse(string text) => new(JsonNode.Read(Encoding.UTF8.GetBytes(text), "text"));

    private Timeline(JsonNode node)
    {
        // Must be read first, since ReadKeys checks times against it and the element curves are
        // read with it.
        Length = node.Get("length").Number;
        var (tracks, cues, elements) = (new List<TimelineTrack>(), new List<Cue>(), new List<ClipTrack>());
        foreach (var track in node.Get("tracks").Children)
        {
            // The first form that fits decides. Keys as a record are curves for elements; any
            // other track goes to ReadTrack.
            if (track.Find("signals") is { } signals)
                cues.AddRange(ReadKeys(signals).Select(key => new Cue(key.Time, CueKind.Signal, null, key.Text)));
            else if (track.Find("sounds") is { } sounds)
                cues.AddRange(ReadKeys(sounds).Select(key => new Cue(key.Time, CueKind.Sound, null, key.Text)));
            else if (track.Find("keys") is { IsRecord: true } keys)
                elements.AddRange(keys.Children.Select(key => Movement.ReadTrack(key, Length, loops: false)));
            else
                tracks.Add(ReadTrack(track, cues));
            track.Finish();
        }
        node.Finish();
        Tracks = [.. tracks];
        // The player walks the cues with a single index and so needs them sorted. OrderBy is
        // stable: cues at the same time keep the order in which they were read.
        Cues = [.. cues.OrderBy(cue => cue.Time)];
        Signals = [.. Cues.Where(cue => cue.Kind == CueKind.Signal).Select(cue => (cue.Text, cue.Time))];
        Elements = new Movement
        {
            Name = "timeline",
            Length = Length,
            Loops = false,
            Events = [],
            Tracks = [.. elements],
        };
    }

    private TimelineTrack ReadTrack(JsonNode node, List<Cue> cues)
    {
        var name = node.Find("name")?.Text ?? "";
        foreach (var use in Enum.GetValues<TrackUse>())
        {
            if (node.Find(use.ToString().ToLowerInvariant()) is not { } target)
                continue;
            // Text without the # names no object, so such a track moves nothing until something is
            // bound to its name.
            var slot = target.Text.StartsWith('#') ? target.Text[1..] : "";
            if (slot == "" && name == "")
                throw target.Error("should be an object such as #Camera, or the track needs a 'name' to be bound by");
            var keys = node.Get("keys");
            if (use is TrackUse.Camera or TrackUse.Move)
                return new TimelineTrack(use, name, slot) { Stops = ReadStops(keys) };
            var track = new TimelineTrack(use, name, slot) { Keys = ReadKeys(keys) };
            // Each cue carries its track, so that the target is looked up when the call fires and
            // a later binding still counts.
            if (use == TrackUse.Calls)
                cues.AddRange(track.Keys.Select(key => new Cue(key.Time, CueKind.Call, track, key.Text)));
            else if (use == TrackUse.Active && track.Keys.Any(key => key.Text is not ("true" or "false")))
                throw keys.Error("should be true or false");
            return track;
        }
        throw node.Error("should have one of camera, move, animator, active, calls, signals, sounds or keys");
    }

    private (float Time, string Text)[] ReadKeys(JsonNode list)
    {
        var keys = new List<(float Time, string Text)>();
        foreach (var key in list.Children)
        {
            // Only the first colon divides: "2.5: say: hello" gives 2.5 and "say: hello".
            var colon = key.Text.IndexOf(':');
            var time = colon < 0 ? throw key.Error("should be a time, a colon and what happens") : Number(key, key.Text[..colon]);
            // Both ends of the timeline are allowed, and so are equal times.
            if (time < 0 || time > Length || keys.Count > 0 && time < keys[^1].Time)
                throw key.Error(time < 0 || time > Length ? "lies outside the timeline" : "stands after a later one");
            keys.Add((time, key.Text[(colon + 1)..].Trim()));
        }
        return keys.Count > 0 ? [.. keys] : throw list.Error("needs keys");
    }

    /// <summary><c>"4: pos 6 8 -8 look 0 1 0 fov 36 ease inout"</c>; the word pos may be left out.</summary>
    private Stop[] ReadStops(JsonNode list)
    {
        // What holds until a stop says otherwise. A field of view of 0 means that none was given,
        // and the player then leaves the camera's own.
        var stop = new Stop(0, default, null, default, Vector3.One, 0, ' ');
        // The lambda hands each finished stop to the next, so the keys must be walked once and in
        // order. After "0: fov 40", a stop "3: pos 5 1 0" still has 40.
        return [.. ReadKeys(list).Select((key, i) => stop = ReadStop(list.Children[i], key.Time, key.Text, stop))];
    }

    private static Stop ReadStop(JsonNode node, float time, string text, Stop stop)
    {
        stop = stop with { Time = time, Ease = ' ' };
        var words = new Queue<string>(text.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        // Every pass takes at least one word or throws, so the loop ends. A word that starts with
        // no letter stays in the queue as the first number of a position.
        while (words.TryPeek(out var word))
        {
            if (char.IsLetter(word[0]))
                words.Dequeue();
            else
                word = "pos";
            stop = word switch
            {
                "pos" => stop with { Position = Vector() },
                "look" => stop with { Look = Vector() },
                "turn" => stop with { Turn = Vector() },
                "scale" => stop with { Scale = Vector() },
                "fov" => stop with { FieldOfView = Next() },
                "ease" => stop with
                {
                    Ease = words.TryDequeue(out var ease)
                        ? ease switch
                        {
                            "in" => 'i',
                            "out" => 'o',
                            "inout" => 'b',
                            _ => throw node.Error($"'{ease}' is no way to ease"),
                        }
                        : ' ',
                },
                _ => throw node.Error($"'{word}' means nothing here"),
            };
        }
        return stop;

        Vector3 Vector() => new(Next(), Next(), Next());
        float Next() => words.TryDequeue(out var number) ? Number(node, number) : throw node.Error("lacks a number");
    }

    /// <summary>
    /// Track.Number knows only the text; the node turns its complaint into an error of its own.
    /// </summary>
    private static float Number(JsonNode node, string text)
    {
        try
        {
            return Track.Number(text);
        }
        catch (FormatException error)
        {
            throw node.Error(error.Message);
        }
    }
}
