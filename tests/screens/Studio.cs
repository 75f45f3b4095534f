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

    /// <summary>Saves a picture of the window, after all in it has come to rest.</summary>
    public IEnumerator Shoot(string name, int frames = 30)
    {
        _window.Shoot(Path.Combine(_folder, name + ".png"), frames);
        while (!_window.HasShot)
            yield return null;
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

    public void Close() => Canvas.Destroy();
}
