using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Corvane.Engine.Rendering;
using Raylib_cs;

namespace Corvane.Engine;

/// <summary>The desktop window: draws each frame, and tells what the player does. One at a time.</summary>
public sealed unsafe class Window : IDisplay, IDisposable
{
    private const float Narrowest = 9f / 21;
    private const float Widest = 3f / 4;
    private const float Rehearsal = .05f; // of the size: all is sent and compiled, and hardly a pixel drawn
    private const int FramesUntilNext = 20; // once all is there, only what comes later is left to rehearse
    private const float LargestFilm = 2048;

    /// <summary>So many pixels are drawn in good quality on any machine.</summary>
    private const float CheapFilm = 250_000;
    private const float ScreenShare = .87f; // room for the window's title and the system's bars

    private const int MainScreen = 0; // the system names it first
    private const int NapLength = 100; // milliseconds
    private const int NapsUntilFrame = 5; // half a second
    private const int NapsUntilAsleep = 100; // ten seconds

    private static readonly Color s_border = new(28, 22, 30, 255);

    private readonly FieldPainter _painter = new();
    private readonly WindowInput _input = new();
    private readonly InterfaceBatch _interface = new();
    private readonly Dictionary<string, GpuTarget> _films = [];
    private GpuTarget? _field;
    private GpuTarget? _rehearsal;
    private GpuTarget? _portrait;
    private Scene? _scene;
    private double _shownAt;
    private int _rehearsed;
    private int _naps;
    private double _lastFrame = Time.Real;

    /// <summary>The part of the window that is the picture, in pixels from the lower left.</summary>
    [Lasting]
    internal static Rect Area { get; private set; }

    /// <summary>Whether parts of the last picture were still being built.</summary>
    public bool IsWaiting { get; private set; }

    private readonly Func<int, GpuTarget> _portraitOf;

    private Window() => _portraitOf = side => Sized(_portrait, new Vector2(side), out _portrait);

    /// <summary>Ends the program with a message when there is no desktop or its OpenGL is too old.</summary>
    /// <param name="size">None: as tall as the screen allows.</param>
    /// <param name="icon">An .ico file with a PNG for each size.</param>
    public static Window Open(string title, Vector2? size = null, Stream? icon = null)
    {
        Application.ForgetRegion();
        HeldMemory.Hold();
        PictureMaker.WarmUp();
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.SetTraceLogCallback(&Listen);
        var start = size ?? Interface.Reference;
        Raylib.InitWindow((int)start.X, (int)start.Y, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetExitKey(KeyboardKey.Null);
        if (icon is not null)
            WindowIcon.Show(icon);
        HeldMemory.Fetch(HeldMemory.ForInterface);
        LostDisplay.Watch();
        PaintingCores.Find();
        if (size is null)
            FitToScreen();
        Raylib.SetWindowMinSize(180, 320);

        var window = new Window();
        window.Measure();
        Loop.Display = window;
        Input.Source = window._input;
        return window;
    }

    private static void FitToScreen()
    {
        var (wide, high) = (Raylib.GetMonitorWidth(MainScreen), Raylib.GetMonitorHeight(MainScreen));
        var height = MathF.Min(high * ScreenShare, wide * ScreenShare * Interface.Reference.Y / Interface.Reference.X);
        if (high <= Interface.Reference.Y && wide <= Interface.Reference.X || height < 1)
            return; // a screen just for us
        var width = height * Interface.Reference.X / Interface.Reference.Y;
        Raylib.SetWindowSize((int)width, (int)height);
        var corner = Raylib.GetMonitorPosition(MainScreen);
        Raylib.SetWindowPosition((int)(corner.X + (wide - width) / 2), (int)(corner.Y + (high - height) / 2));
    }

    /// <summary>Until the game ends: by the window's button, Ctrl+C, a signal, the end of its terminal or its own wish.</summary>
    /// <param name="eachFrame">False ends it.</param>
    public void Run(Func<bool>? eachFrame = null)
    {
        var isAsked = false;
        void Ask(PosixSignalContext signal)
        {
            signal.Cancel = true; // we say goodbye ourselves
            isAsked = true;
        }
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Ask);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Ask);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Ask);

        while (!Application.IsQuitting)
        {
            if (Raylib.WindowShouldClose() || Volatile.Read(ref isAsked))
                Application.Quit();
            Frame();
            if (eachFrame?.Invoke() == false)
                Application.Quit();
        }
    }

    public void Frame()
    {
        Application.SetFocus(Raylib.IsWindowFocused());
        Application.SetPaused(Raylib.IsWindowMinimized());
        if (!Application.IsPaused)
            _naps = 0;
        else if (!Rest())
            return;
        Measure();
        _input.Read();
        var (now, before) = (Time.Real, _lastFrame);
        _lastFrame = now;
        Loop.Frame((float)(now - before));
    }

    /// <summary>
    /// Minimised, the game has some seconds to end what it has begun, such as sending itself to the account. Then it sleeps.
    /// </summary>
    /// <returns>Whether a frame is due.</returns>
    private bool Rest()
    {
        Thread.Sleep(NapLength);
        Raylib.PollInputEvents(); // the window may be closed, or be back
        _lastFrame = Time.Real;
        return ++_naps < NapsUntilAsleep && _naps % NapsUntilFrame == 0;
    }

    /// <summary>Finds the picture within the window: it is never stretched, and too wide a window has a quiet border.</summary>
    private void Measure()
    {
        float width = Math.Max(1, Raylib.GetRenderWidth());
        float height = Math.Max(1, Raylib.GetRenderHeight());
        var shape = Math.Clamp(width / height, Narrowest, Widest);
        var size = new Vector2(MathF.Round(MathF.Min(width, height * shape)), MathF.Round(MathF.Min(height, width / shape)));
        Area = new Rect(MathF.Floor((width - size.X) / 2), MathF.Floor((height - size.Y) / 2), size.X, size.Y);
        var sharpness = MathF.Min(size.X / Interface.Reference.X, size.Y / Interface.Reference.Y);
        Interface.Resize(size / sharpness, sharpness);
    }

    void IDisplay.Draw()
    {
        if (Application.IsPaused)
            return;
        IsWaiting = false;
        Film();
        Present(DrawField());
    }

    private void Present(bool isField)
    {
        Raylib.BeginDrawing();
        DrawInterface(isField);
        if (CameraPictures.HasNew) // a page would open with a hole in place of its picture
        {
            Field.Look(); // its camera was not looking yet
            Film();
            Rlgl.DisableFramebuffer();
            DrawInterface(isField);
        }
        IsWaiting |= _interface.IsWaiting;
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (_shot is { } file && !IsWaiting && --_framesToShot <= 0)
            Save(file);
        Show();
    }

    /// <summary>The library's own way to end a frame also saves pictures and films at F12, wherever the game was started.</summary>
    private void Show()
    {
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
        if (Application.TargetFrameRate > 0)
            Raylib.WaitTime(_shownAt + 1.0 / Application.TargetFrameRate - Raylib.GetTime());
        _shownAt = Raylib.GetTime();
        Raylib.PollInputEvents();
    }

    private void DrawInterface(bool isField)
    {
        Raylib.ClearBackground(s_border);
        Rlgl.DrawRenderBatchActive();
        Rlgl.Viewport((int)Area.X, (int)Area.Y, (int)Area.Width, (int)Area.Height);
        if (isField)
            _painter.Show(_field!);
        Interface.Draw(_interface);
    }

    /// <summary>The last picture of the field again, without the engine: to see what that costs.</summary>
    internal void Repeat()
    {
        _painter.Repeat();
        Rlgl.DisableFramebuffer();
        Present(isField: true);
    }

    /// <summary>The pictures that elements show.</summary>
    private void Film()
    {
        Portrait.DrawNext(_painter, _portraitOf);
        foreach (var camera in Field.Cameras)
        {
            if (camera.Picture == "" || !Field.IsFilming(camera))
                continue;
            var shown = CameraPictures.SizeOf(camera.Picture);
            var affordable = MathF.Sqrt(CheapFilm / MathF.Max(1, shown.X * shown.Y));
            var finer = Graphics.Quality switch
            {
                Quality.Low => Math.Clamp(affordable, Graphics.LowDetail, 1.5f),
                Quality.Medium => 1,
                _ => 2,
            }; // larger, for smooth edges
            var size = Vector2.Max(shown * MathF.Min(finer, LargestFilm / MathF.Max(shown.X, shown.Y)), new Vector2(16));
            DrawThrough(camera, Sized(_films.GetValueOrDefault(camera.Picture), size, out var target), Audience.Film);
            _films[camera.Picture] = target;
            CameraPictures.SetTexture(camera.Picture, target.Colour);
        }
    }

    /// <returns>Whether there is a picture to show.</returns>
    private bool DrawField()
    {
        var isCovered = Graphics.IsFieldCovered;
        var audience =
            isCovered ? Audience.Rehearsal
            : Interface.FillsWindow() ? Audience.Absent
            : Audience.Player;
        Graphics.IsFieldComing = false;
        var scale = Graphics.Quality == Quality.High && Area.Height <= 2000 ? 2 : Graphics.Detail(Area.Size);
        if (!isCovered || _scene != Scenes.Active)
            _rehearsed = -FramesUntilNext;
        var (isDrawn, isBusy) = (false, isCovered && _scene != Scenes.Active); // the first frame of a scene has enough to do
        isBusy |= Time.Frame < _rehearsed + FramesUntilNext;
        _scene = Scenes.Active;
        foreach (var camera in Field.Cameras)
        {
            if (isBusy || camera.Picture != "" || !Field.IsFilming(camera))
                continue;
            DrawThrough(
                camera,
                isCovered ? Sized(_rehearsal, Area.Size * Rehearsal, out _rehearsal) : Sized(_field, Area.Size * scale, out _field),
                audience
            );
            Graphics.IsFieldComing |= _painter.IsWaiting;
            isDrawn = true;
        }
        if (isCovered && !isDrawn)
            _painter.Prepare();
        else if (isCovered && !Graphics.IsFieldComing)
        {
            if (_rehearsed < 0)
                HeldMemory.Fetch(HeldMemory.ForAll);
            _rehearsed = Time.Frame;
        }
        Rlgl.DisableFramebuffer();
        return isDrawn && audience == Audience.Player;
    }

    private void DrawThrough(Camera camera, GpuTarget target, Audience audience)
    {
        _painter.Draw(camera, target, audience);
        IsWaiting |= _painter.IsWaiting;
        var view = camera.Look((float)target.Width / target.Height);
        Particles.DrawAll(_interface, camera, view);
        Interface.DrawInField(_interface, camera, view.From(Vector3.Zero));
    }

    private static GpuTarget Sized(GpuTarget? old, Vector2 size, out GpuTarget target)
    {
        var (width, height) = ((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        if (old is not null && old.Width == width && old.Height == height)
            return target = old;
        old?.Dispose();
        return target = new GpuTarget(width, height);
    }

    // ---- pictures of the window

    Bitmap IDisplay.Film(Camera camera, int width, int height)
    {
        using var target = new GpuTarget(width, height);
        Field.Look(camera, (float)width / height); // at any moment, also before this frame's own look
        DrawThrough(camera, target, Audience.Film);
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableFramebuffer();
        return target.Read();
    }

    private string? _shot;
    private int _framesToShot;

    /// <summary>Saves the window as it looks after some frames, once all in it is there.</summary>
    public void Shoot(string file, int frames = 1) => (_shot, _framesToShot) = (file, frames);

    public bool HasShot => _shot is null;

    private void Save(string file)
    {
        Rlgl.DrawRenderBatchActive();
        var picture = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(picture, file);
        Raylib.UnloadImage(picture);
        _shot = null;
    }

    // ---- what the library tells while it opens the window

    private static readonly string[] s_withoutCard = ["llvmpipe", "softpipe", "SwiftShader", "Basic Render", "Software"];

    // The library would crash right after it has logged the reason, so we leave in between.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Listen(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (text.Split("Renderer:") is [_, var device])
        {
            Graphics.DeviceName = device.Trim();
            if (s_withoutCard.Any(device.Contains))
                Graphics.Quality = Graphics.Advised = Quality.Low;
        }
        if (level < (int)TraceLogLevel.Warning || !text.StartsWith("GLFW: Error", StringComparison.Ordinal))
            return;
        var remedy = OperatingSystem.IsWindows()
            ? "The newest driver from the maker of the graphics card should help."
            : """
                Debian, Ubuntu: sudo apt-get install libgl1 libfontconfig1
                Without a screen: start it with xvfb-run -s "-screen 0 720x1280x24"
                """;
        LastWords.Say(
            $"""
            {Application.Name} cannot open its window, as this computer does not offer a desktop with OpenGL 3.3.
            {remedy}

            {text[(text.IndexOf("Description: ", StringComparison.Ordinal) + 13)..].Trim()}
            """
        );
        if (OperatingSystem.IsLinux())
            LostDisplay.End(1); // half open, the library crashes in its own farewell
        Environment.Exit(1);
    }

    public void Dispose()
    {
        Loop.Display = null;
        Input.Source = null;
        _painter.Dispose();
        _interface.Dispose();
        _field?.Dispose();
        _rehearsal?.Dispose();
        _portrait?.Dispose();
        foreach (var film in _films.Values)
            film.Dispose();
        Raylib.CloseWindow();
    }
}
