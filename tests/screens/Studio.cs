using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>What a show plays on: an empty canvas, a finger, and a camera for the window.</summary>
internal sealed class Studio
{
    private readonly Window _window;
    private readonly string _folder;

    public SceneObject Canvas { get; } = new("Canvas");
    public StageInput Hand { get; } = new();

    public Studio(Window window, string folder)
    {
        (_window, _folder) = (window, folder);
        Canvas.Add<Canvas>();
        Input.Source = Hand;
    }

    /// <summary>A layout over the whole canvas.</summary>
    public SceneObject Show(string layout)
    {
        for (var i = Canvas.Children.Count - 1; i >= 0; i--)
            Canvas.Children[i].Destroy();
        return Assets.Load<SceneObject>(layout)!.Copy(Canvas);
    }

    /// <summary>While it holds, a frame takes a thirtieth of a second, however long it is drawn and saved: for all that moves.</summary>
    public bool IsFilming
    {
        get => Time.Clock is FilmClock;
        set
        {
            if (value != IsFilming)
                Time.Clock = value ? new FilmClock(Time.Clock) : ((FilmClock)Time.Clock).Usual;
        }
    }

    private sealed class FilmClock(IClock usual) : IClock
    {
        private readonly double _start = usual.Real;
        private readonly int _first = Time.Frame;

        public IClock Usual => usual;
        public double Real => _start + (Time.Frame - _first) / 30d;
        public DateTime UtcNow => usual.UtcNow;
    }

    public string PathOf(string picture) => Path.Combine(_folder, picture + ".png");

    /// <summary>Numbered pictures of what goes on.</summary>
    /// <param name="frames">From one to the next.</param>
    public IEnumerator Film(string name, int count, int frames = 1)
    {
        for (var i = 1; i <= count; i++)
            yield return Shoot($"{name}-{i:00}", frames);
    }

    /// <summary>
    /// Saves a picture of the window, after all in it has come to rest, and tells which buttons on it are dead and which texts do not fit.
    /// </summary>
    public IEnumerator Shoot(string name, int frames = 30)
    {
        _window.Shoot(PathOf(name), frames);
        while (!_window.HasShot)
            yield return null;
        foreach (var button in Tests.UI.DeadButtons.Find())
            Console.WriteLine($"{name}: {button}");
        var labels = SceneObject.FindAll<Label>().Where(static label => label.Object.Rect!.Size is { X: > 0, Y: > 0 } && !label.Fits);
        foreach (var label in labels)
            Console.WriteLine($"{name}: {label.Object.Name} has no room for \"{label.Text}\"");
    }

    /// <param name="share">Of the window, from the lower left.</param>
    public IEnumerator Tap(Vector2 share) => TapAt(Interface.Size * share);

    public IEnumerator Press(RectTransform element) => TapAt(element.Centre);

    private IEnumerator TapAt(Vector2 place)
    {
        Hand.Move(place);
        Hand.Press();
        yield return null;
        yield return null;
        Hand.Release();
        yield return null;
    }

    /// <summary>Tables, documents and managers, without a field.</summary>
    public static IEnumerator Load()
    {
        Tables.Load();
        OpenPools();
        FontManager.Init();
        return ProgramLoader.Co_Load();
    }

    /// <summary>Those of an earlier show serve the next one, too.</summary>
    public static void OpenPools()
    {
        if (!EffectPool.IsReady)
            EffectPool.Init();
        if (!IngameObjectPool.IsReady)
            IngameObjectPool.Init();
        if (!UIPool.IsReady)
            UIPool.Init();
    }

    /// <summary>The next show begins with nothing open.</summary>
    public void Close()
    {
        PopupManager.HideAllPopup();
        IsFilming = false;
        Canvas.Destroy();
    }
}
