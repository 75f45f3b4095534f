/*
 * Renders the wanted songs and effects to Ogg files and judges them by what was written. Recipes
 * and songs are read and names checked first; then Finish takes one rendered clip at a time,
 * writes it, reads it back, prints a row of measures and hands what is out of bounds to Fault. The
 * exit code is 2 for a call without a content folder, 1 after a caught failure or a counted fault,
 * and 0 otherwise.
 */
using System.ComponentModel;
using Tallgrove.Sounds;

const string usage = """
    sounds CONTENT [NAME ...]      renders all songs and effects, or those named, into CONTENT/Music and CONTENT/Sounds

    Run it where songs/ and recipes/ are. The variable SOUNDFONT names the SoundFont file to play with.
    """;
const double songQuality = 2,
    effectQuality = 4,
    loopQuality = 7;

if (args.Length == 0 || args[0].StartsWith('-'))
{
    Console.Error.WriteLine(usage);
    return 2;
}

var faults = 0;

try
{
    var names = args[1..];
    bool IsWanted(string name) => names.Length == 0 || names.Contains(name);
    // Recipe files are parsed whole before names are picked, because an effect can build on one
    // above it that was not asked for. A mistake in any recipe therefore stops the run, even when
    // just a song is named.
    var effects = Directory.GetFiles("recipes", "*.sfx").Order().SelectMany(Effect.Read).Where(effect => IsWanted(effect.Name)).ToList();
    var songs = Directory
        .GetFiles("songs", "*.song")
        .Order()
        .Where(path => IsWanted(Path.GetFileNameWithoutExtension(path)))
        .Select(path => new Song(path))
        .ToList();
    // Checked before rendering starts, so a misspelt name leaves no file written.
    var unknown = names.Except(effects.Select(effect => effect.Name)).Except(songs.Select(song => song.Name)).ToList();
    if (unknown.Count > 0)
        throw new TextException($"no sound is called '{string.Join("', '", unknown)}'");
    var band = new Band(
        Environment.GetEnvironmentVariable("SOUNDFONT")
            ?? throw new TextException("SOUNDFONT must name a SoundFont file; README.md says where to get one")
    );

    Console.WriteLine($"{"", -28}{"seconds", 8}{"kB", 7}{"LUFS", 7}{"peak", 6}{"low/mid/high", 15}{"starts", 8}{"peaks", 7}{"seam", 6}");
    foreach (var song in songs)
    {
        Finish("Music", song.Name, Mix.Render(song, band), songQuality, loops: true, Loudness.Whole);
        foreach (var remark in Critic.Judge(song))
            Console.WriteLine($"    {remark}");
    }
    foreach (var effect in effects)
        Finish("Sounds", effect.Name, effect.Render(band), effect.Loops ? loopQuality : effectQuality, effect.Loops, Loudness.Moment);
}
catch (Exception fault) when (fault.GetBaseException() is TextException or IOException or Win32Exception)
{
    Console.Error.WriteLine(fault.GetBaseException().Message);
    return 1;
}
return faults == 0 ? 0 : 1;

// Every number is taken from the written file, as the game will hear it.
void Finish(string folder, string name, Clip clip, double quality, bool loops, Func<Clip, double> loudness)
{
    var path = Path.Combine(Directory.CreateDirectory(Path.Combine(args[0], folder)).FullName, name + ".ogg");
    SoundFile.Write(clip, path, quality);
    var heard = SoundFile.Read(path);
    double peak = Loudness.TruePeak(heard);
    double seam = loops ? Measures.Seam(heard) : 0;
    var (low, middle, high) = Measures.Balance(heard);
    var (starts, peaks) = Measures.Attack(heard);
    var shape = loops ? $"{"", 15}{seam, 6:0.0}" : $"{starts, 8}{peaks, 7}";
    Console.WriteLine(
        $"{name, -28}{heard.Seconds, 8:0.00}{new FileInfo(path).Length / 1024.0, 7:0}{loudness(heard), 7:0.0}{peak, 6:0.0}"
            + $"{$"{low * 100:0}/{middle * 100:0}/{high * 100:0}", 15}{shape}"
    );

    if (heard.Length != clip.Length)
        Fault($"has {heard.Length} samples instead of {clip.Length}: it will not loop cleanly");
    // The decoded file can peak above the -2 dB to which Effect.Render limits its samples, as
    // encoding changes them and TruePeak also looks between them.
    if (peak > -.5)
        Fault("is too close to clipping");
    if (seam > 1.5)
        Fault("clicks where the loop closes");
}

void Fault(string text)
{
    // Counting instead of throwing lets the remaining sounds render; the count decides the exit
    // code at the end.
    faults++;
    Console.WriteLine($"    FAULT: it {text}");
}
