using System.Numerics;

namespace Corvane.Engine.Tests;

/// <summary>A canvas on a stage, and a short way to elements.</summary>
internal sealed class Screen : IDisposable
{
    public readonly Stage Stage = new();
    public readonly SceneObject Canvas = new("Canvas");

    public Screen() => Canvas.Add<Canvas>();

    public void Dispose() => Stage.Dispose();

    public static SceneObject Element(SceneObject parent, Vector2 size = default, string name = "element")
    {
        var element = new SceneObject(name, parent);
        element.Add<RectTransform>().SizeDelta = size;
        return element;
    }

    public static T Element<T>(SceneObject parent, Vector2 size = default, string name = "element")
        where T : SceneComponent, new() => Element(parent, size, name).Add<T>();

    /// <summary>In the space of the interface: left, bottom, width, height.</summary>
    public static string Place(SceneObject element)
    {
        var bounds = element.Rect!.Bounds;
        return FormattableString.Invariant($"{bounds.X:0.#} {bounds.Y:0.#} {bounds.Width:0.#} {bounds.Height:0.#}");
    }
}
