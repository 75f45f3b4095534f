using Tallgrove.Desktop;
using Tallgrove.Desktop.StandIns;

Options options;
try
{
    options = Options.Parse(args);
}
catch (FormatException error)
{
    Console.Error.WriteLine($"{error.Message}.\n\n{Options.Usage}");
    return 2;
}

if (options.ContentFolder is { } content)
    Assets.Folder = content;
if (options.DataFolder is { } data)
    Files.DataFolder = data;

if (options is { View: null, Scene: null })
    GameStart.Prepare();
using var window = Window.Open("Tallgrove", options.Size);
Speaker.Open();
LocalPhone.Install(options.Moods);
if (options.Quality is { } quality)
    Graphics.Quality = quality;
if (options.View is { } view)
    Show(view);
else if (options.Scene is { } scene)
    Scenes.Load(scene);
else
    GameStart.Begin();

if (options.Shot is { } file)
    window.Shoot(file, options.Frames);
window.Run(eachFrame: () => options.Shot is null || !window.HasShot);
return 0;

static void Show(string layout)
{
    var canvas = new SceneObject("Canvas");
    canvas.Add<Canvas>();
    if (Assets.Load<SceneObject>(layout) is { } template)
        template.Copy(canvas);
}
