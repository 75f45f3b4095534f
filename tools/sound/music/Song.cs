/*
 * Reads a song file into settings, tracks and an ordered list of sections, which Score later
 * plays. Lines before the first "[" form the head, where ReadHead sets values and adds tracks;
 * after it, ReadPart hands each line to the section opened last. Tracks must therefore be declared
 * before a section can write a part for them. A Section keeps only the bars written in it and asks
 * the section it is like for the rest.
 */
namespace Tallgrove.Sounds;

/// <summary>A tune as written in a .song file. README.md says how such a file reads.</summary>
internal sealed class Song
{
    public string Name { get; }
    public Key Key { get; private set; } = new("C major");
    public double Tempo { get; private set; } = 110;
    public int Beats { get; private set; } = 4;
    public double Swing { get; private set; } = .5;
    public double Loudness { get; private set; } = -20;
    public double Room { get; private set; } = 1.4;
    public double Treble { get; private set; } = 4;
    public List<Track> Tracks { get; } = [];
    /// <summary>
    /// A section named twice in the order appears here twice as the same object.
    /// </summary>
    public List<Section> Order { get; } = [];

    public Song(string path)
    {
        Name = Path.GetFileNameWithoutExtension(path);
        var sections = new Dictionary<string, Section>();
        string[] order = [];
        Section? section = null;
        var number = 0;
        try
        {
            foreach (var raw in File.ReadLines(path))
            {
                number++;
                var line = raw.Split("//")[0].Trim();
                if (line.Length == 0)
                    continue;
                // A null separator splits at any white space, so tabs and runs of spaces may line
                // up the columns.
                var words = line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
                if (line[0] == '[')
                {
                    words = line.Trim('[', ']').Split(' ');
                    // "[b like a]" gives the words b, like and a. The lookup runs before the new
                    // section is stored, so the other section must stand further up, and a chain
                    // of likes cannot form a circle.
                    var like = words.Length > 2 && words[1] == "like" ? Find(sections, words[2]) : null;
                    sections[words[0]] = section = new Section(words[0], like);
                }
                else if (section is not null)
                    ReadPart(section, words[0], line[words[0].Length..]);
                else if (words[0] == "order")
                    order = words[1..];
                else
                    ReadHead(words[0], words[1..]);
            }
            // Names are looked up only after the last line, because the order stands in the head,
            // before the sections it names.
            Order.AddRange(order.Select(name => Find(sections, name)));
        }
        catch (TextException fault)
        {
            // The helpers below throw without knowing where they are; the path and line number are
            // put in front here.
            throw new TextException($"{path}:{number}: {fault.Message}");
        }
    }

    private void ReadHead(string name, string[] words)
    {
        switch (name)
        {
            case "key":
                Key = new Key(string.Join(' ', words));
                break;
            case "tempo":
                Tempo = Settings.Parse(words[0]);
                break;
            case "beats":
                // A fraction is cut off, so 3.5 would give 3 beats.
                Beats = (int)Settings.Parse(words[0]);
                break;
            case "swing":
                Swing = Settings.Parse(words[0]);
                break;
            case "loudness":
                Loudness = Settings.Parse(words[0]);
                break;
            case "room":
                Room = Settings.Parse(words[0]);
                break;
            case "treble":
                Treble = Settings.Parse(words[0]);
                break;
            default:
                // A word that is not a setting declares an instrument, so the setting names above
                // cannot serve as track names.
                Tracks.Add(new Track(name, words));
                break;
        }
    }

    private void ReadPart(Section section, string name, string text)
    {
        // Empty pieces are dropped, so a line may begin and end with "|". For the same reason "|
        // |" adds no bar; a silent bar has to be written as ".".
        var bars = text.Split('|')
            .Select(bar => bar.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            .Where(bar => bar.Length > 0)
            .ToList();
        // These two names are tested before the tracks, so a part line called energy or chords
        // never reaches a track of that name.
        if (name == "energy")
            section.Energy = Settings.Parse(bars[0][0]);
        else if (name == "chords")
            section.Write(name, bars);
        else if (Tracks.Any(track => track.Name == name))
            section.Write(name, bars);
        else
            throw new TextException($"no instrument is called '{name}'");
    }

    private static Section Find(Dictionary<string, Section> sections, string name) =>
        sections.GetValueOrDefault(name) ?? throw new TextException($"no section is called '{name}'");
}

/// <summary>One instrument of the band and its place in the mix.</summary>
internal sealed class Track
{
    /// <summary>
    /// The numbers match the General MIDI percussion keys. Score uses them directly as the pitch of
    /// a note.
    /// </summary>
    private static readonly Dictionary<string, int> s_drums = new()
    {
        ["kick"] = 36,
        ["stick"] = 37,
        ["snare"] = 38,
        ["clap"] = 39,
        ["hat"] = 42,
        ["pedal"] = 44,
        ["open"] = 46,
        ["crash"] = 49,
        ["ride"] = 51,
        ["tambourine"] = 54,
        ["splash"] = 55,
        ["cowbell"] = 56,
        ["tom_low"] = 43,
        ["tom"] = 47,
        ["tom_high"] = 50,
        ["bongo_high"] = 60,
        ["bongo"] = 61,
        ["conga_slap"] = 62,
        ["conga_high"] = 63,
        ["conga"] = 64,
        ["timbale"] = 65,
        ["cabasa"] = 69,
        ["shaker"] = 82,
        ["guiro"] = 73,
        ["claves"] = 75,
        ["woodblock"] = 76,
        ["woodblock_low"] = 77,
        ["triangle"] = 81,
    };

    public Track(string name, string[] words)
    {
        var settings = new Settings(words.Skip(1));
        Name = name;
        // The line was split at white space, so an instrument name of several words is written
        // with underscores.
        Instrument = words[0].Replace('_', ' ');
        Gain = settings.Number("gain", 0);
        Pan = settings.Number("pan", 0);
        Room = settings.Number("room", .2);
        Hold = settings.Number("hold", .96);
        Breath = settings.Number("breath", 0);
        Strum = settings.Number("strum", 0);
        // A missing "from" falls back to c3, while one that is present but cannot be read as a
        // note is an error.
        Lowest = Pitch.Parse(settings.Text("from") ?? "c3") ?? throw new TextException("'from' wants a note");
        if (settings.Text("hit") is { } drum)
            Drum = s_drums.TryGetValue(drum, out var hit) ? hit : throw new TextException($"no drum is called '{drum}'");
        // Stays last, when each setting this track knows has been asked for.
        settings.ExpectAllRead();
    }

    public string Name { get; }
    public string Instrument { get; }

    /// <summary>Decibels above or below an even mix: every instrument is first brought to the same loudness.</summary>
    public double Gain { get; }
    public double Pan { get; }
    public double Room { get; }

    /// <summary>The part of its written length that a note sounds.</summary>
    public double Hold { get; }

    /// <summary>How much long notes swell and tremble: 0 for struck and plucked things, 0.4 for winds and bows.</summary>
    public double Breath { get; }

    /// <summary>Seconds between the notes of a chord.</summary>
    public double Strum { get; }
    /// <summary>
    /// Score places degrees and chord basses in the octave that starts here; a pitch written out in
    /// full ignores it.
    /// </summary>
    public int Lowest { get; }
    /// <summary>
    /// Null for a melodic track. When set, Score strikes this pitch for each sounding sign and
    /// makes the difference between strong and weak beats 1.5 times as large.
    /// </summary>
    public int? Drum { get; }
}

/// <summary>Some bars that belong together. One "like" another takes over every part that it does not write itself.</summary>
internal sealed class Section(string name, Section? like)
{
    private readonly Dictionary<string, List<string[]>> _own = [];

    public string Name { get; } = name;
    /// <summary>
    /// Copied once when the section is opened; an energy line of its own then replaces it.
    /// </summary>
    public double Energy { get; set; } = like?.Energy ?? 1;
    /// <summary>
    /// The chords, its own or taken over, decide how long a section lasts; longer parts are cut off
    /// there.
    /// </summary>
    public int Bars => Part("chords")?.Count ?? throw new TextException($"section {Name} has no chords");

    /// <summary>A part's bars; shorter parts repeat until the chords end.</summary>
    public List<string[]>? Part(string track) => _own.GetValueOrDefault(track) ?? like?.Part(track);

    /// <summary>
    /// Further lines for the same part add bars to it. The first line written here hides the whole
    /// part of the section this one is like, rather than extending it.
    /// </summary>
    public void Write(string track, List<string[]> bars)
    {
        if (!_own.TryGetValue(track, out var part))
            _own[track] = part = [];
        // "%" repeats the bar before it, also from an earlier line of this section: "Am | % | F"
        // gives Am, Am, F. The repeat is the same array, so changing one bar in place would change
        // both.
        foreach (var bar in bars)
            part.Add(bar is ["%"] && part.Count > 0 ? part[^1] : bar);
    }
}
