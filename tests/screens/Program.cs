using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Tallgrove.Screens;

// Tallgrove.Screens [--size WIDTHxHEIGHT] [--saved FOLDER] [--language CODE] FOLDER [show ...]: plays shows in the real window and saves
// their pictures. Errors in the log end it with 1.
var command = args;
string? Option(string name)
{
    if (args is not [var first, var value, ..] || first != name)
        return null;
    args = args[2..];
    return value;
}
var size = Option("--size")?.Split('x') is [var width, var height] ? new Vector2(int.Parse(width), int.Parse(height)) : Interface.Reference;
var game = Option("--saved");
var language = Option("--language");
var folder = args.Length > 0 ? args[0] : ".artifacts/screens";
var wanted = args.Length > 1 ? args[1..] : [.. Shows.Usual.Keys];
var all = Shows.Usual.Concat(Shows.ByName).ToDictionary();
foreach (var name in wanted)
    if (name.Split('=') is [var kind, var number] && Shows.ByNumber.TryGetValue(kind, out var play) && int.TryParse(number, out var id))
        all[name] = studio => play(studio, id);
if (wanted.FirstOrDefault(name => !all.ContainsKey(name)) is { } unknown)
{
    Console.Error.WriteLine(
        $"There is no show \"{unknown}\", but "
            + $"{string.Join(", ", all.Keys.Concat(Shows.ByNumber.Keys.Select(static kind => kind + "=NUMBER")))}."
    );
    return 2;
}

// the real program begins once in a process: what one show leaves behind is no beginning for the next
if (wanted.Length > 1 && !wanted.All(Shows.Usual.ContainsKey))
    return wanted.Max(name =>
    {
        using var show = Process.Start(Environment.ProcessPath!, [.. command.SkipLast(wanted.Length), name]);
        show.WaitForExit();
        return show.ExitCode;
    });

var errors = 0;
Log.Written += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
Directory.CreateDirectory(folder);
Assets.OpenBundle(Path.Combine(AppContext.BaseDirectory, "samples"));
var saved = Directory.CreateTempSubdirectory("tallgrove-shows-");
using var window = Window.Open("Tallgrove", size);
Graphics.Quality = Quality.High;
Application.StartRoutine(PlayAll());
window.Run(eachFrame: static () => (Application.TargetFrameRate = 60) > 0); // at plain quality the game would be content with less
saved.Delete(recursive: true);
Console.WriteLine($"{errors} errors, pictures in {folder}");
return errors > 0 ? 1 : 0;

IEnumerator PlayAll()
{
    try
    {
        foreach (var name in wanted)
        {
            Files.DataFolder = saved.CreateSubdirectory(name).FullName; // each plays as a new player, or as the one who saved that game
            if (game is not null)
                foreach (var file in Directory.GetFiles(Path.Combine(game, "saves")))
                    File.Copy(
                        file,
                        Path.Combine(Directory.CreateDirectory(Path.Combine(Files.DataFolder, "saves")).FullName, Path.GetFileName(file))
                    );
            FontManager.Init();
            if (language is not null)
                FontManager.ChangeLanguage(FindLanguage(language));
            var studio = new Studio(window, folder);
            yield return all[name](studio);
            studio.Close();
            yield return null;
        }
    }
    finally
    {
        Application.Quit(); // also when a show throws, or the window would stay open for ever
    }
}

static SystemLanguage FindLanguage(string code)
{
    var all = FontManager.SupportedLanguages.ToDictionary(FontManager.CodeOf);
    return all.TryGetValue(code, out var language)
        ? language
        : throw new ArgumentException($"There is no language \"{code}\", but {string.Join(", ", all.Keys)}.");
}
