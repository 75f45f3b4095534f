/*
 * Starts the game in a desktop window and turns the outcome into an exit code: 0 after a normal
 * end or --help, 2 for a bad command line or a missing part, 3 when the data folder can't be
 * claimed. Run goes from options to folders, checks and the claim before it opens the game's
 * window, since the checks and the claim depend on the folders chosen. After that it installs the
 * local phone services and begins with a view, a scene or the whole game.
 */
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Desktop;

/// <summary>The game in a window of this machine.</summary>
public static class DesktopGame
{
    /// <summary>Without these it could draw nothing that says why; of all else the game itself tells.</summary>
    private static readonly string[] s_needed = ["Scenes", "Shaders", "UI"];

    /// <param name="args">As <see cref="Options.Usage"/> has them.</param>
    public static int Run(string[] args)
    {
        // Matches only when --help is the single word. With a value after it, it reaches
        // Options.Parse, which knows no such option, and the run ends with 2.
        if (args is ["--help"])
        {
            LastWords.Say(Options.Usage);
            return 0;
        }

        Options options;
        try
        {
            options = Options.Parse(args);
        }
        catch (FormatException error)
        {
            LastWords.Say($"{error.Message}.\n\n{Options.Usage}");
            return 2;
        }

        if (options.ContentFolder is { } content)
            Assets.Folder = content;
        if (options.DataFolder is { } data)
            Files.DataFolder = data;

        if (WhatIsMissing() is { } missing)
        {
            LastWords.Say(missing);
            return 2;
        }

        // A run with --view claims nothing, as the first test already fails and ClaimDataFolder
        // isn't called. Otherwise claim keeps the answer, so that the message can tell the two
        // reasons apart.
        if (options.View is null && Files.ClaimDataFolder() is not FolderClaim.Ours and var claim)
        {
            var (reason, remedy) =
                claim == FolderClaim.PlayedElsewhere
                    ? ("Tallgrove is already running", "Close it first")
                    : ("Tallgrove cannot save its game", "Let it write there");
            Console.Error.WriteLine($"{reason} in {Files.DataFolder}. {remedy}, or choose another folder with --data.");
            using var notice = OpenWindow(reason, new System.Numerics.Vector2(480, 640));
            Say($"{reason} in {Files.DataFolder}. {remedy}.");
            // The notice closes by itself once Time.Real has moved on by 10, so a start that
            // failed doesn't stay open for good.
            var end = Time.Real + 10;
            notice.Run(eachFrame: () => Time.Real < end);
            return 3;
        }
        if (options is { View: null, Scene: null })
            GameStart.Prepare();
        using var window = OpenWindow("Tallgrove", options.Size);
        Speaker.Open();
        LocalPhone.Install(options.Moods, options.Events, options.CloudFolder);
        if (options.Quality is { } quality)
            OptionManager.QualityOfThisRun = Graphics.Quality = quality;
        // The view comes first: given both --view and --scene, the scene is ignored.
        if (options.View is { } view)
            Show(view);
        else if (options.Scene is { } scene)
            GameStart.BeginAt(scene);
        else
            GameStart.Begin();

        if (options.Shot is { } file)
            window.Shoot(file, options.Frames);
        // With --shot the loop ends once the picture is taken, so Shoot has to be asked for before
        // it. Without --shot this test always lets the next frame come.
        window.Run(eachFrame: () => options.Shot is null || !window.HasShot);
        return 0;
    }

    private static Window OpenWindow(string title, System.Numerics.Vector2? size)
    {
        // The stream is null if the assembly has no resource of that name; using accepts null, and
        // Window.Open is then given no icon.
        using var icon = typeof(DesktopGame).Assembly.GetManifestResourceStream("Icon");
        return Window.Open(title, size, icon);
    }

    /// <summary>
    /// Gives the text to show, or null if the game can start. Just the first missing folder is
    /// named, and fontconfig is tried only on Linux once all folders are there.
    /// </summary>
    private static string? WhatIsMissing()
    {
        if (Array.Find(s_needed, static folder => !Directory.Exists(Path.Combine(Assets.Folder, folder))) is { } folder)
            return $"""
                Tallgrove cannot start, as a part of it is missing.
                Unpack the whole game once more, and start it where it lies then.

                Missing: {Path.GetFullPath(Path.Combine(Assets.Folder, folder))}
                """;
        return OperatingSystem.IsLinux() && !System.Runtime.InteropServices.NativeLibrary.TryLoad("libfontconfig.so.1", out _)
            ? "Tallgrove cannot start, as libfontconfig is missing. Debian, Ubuntu: sudo apt-get install libfontconfig1"
            : null;
    }

    private static void Say(string text)
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var label = new SceneObject("Notice", canvas).Add<Label>();
        label.Object.GetOrAdd<RectTransform>().Stretch();
        (label.Style, label.Align, label.Text) = ("title", new System.Numerics.Vector2(0.5f), text);
    }

    private static void Show(string layout)
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        if (Assets.Load<SceneObject>(layout) is { } template)
            template.Copy(canvas);
    }
}
