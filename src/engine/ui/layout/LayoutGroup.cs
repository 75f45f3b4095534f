using System.Numerics;

namespace Corvane.Engine;

/// <summary>Arranges its active children. Nothing moves unless something in it changed.</summary>
public abstract class LayoutGroup : SceneComponent
{
    /// <summary>Left, top, right, bottom.</summary>
    [Set]
    public Vector4 Padding
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Where the children stand when there is room: 0 0 is the lower left.</summary>
    [Set]
    public Vector2 ChildAlign
    {
        get;
        set => Change(ref field, value);
    } = new(0, 1);

    /// <summary>On which axes it gives its children their sizes.</summary>
    internal virtual Axes Sets => Axes.None;

    internal abstract (float Least, float Preferred, float Flexible) Wish(int axis);
    internal abstract void Arrange(int axis);

    protected override void OnEnable() => Object.Rect?.ContentChanged();

    protected override void OnDisable() => Object.Rect?.ContentChanged();

    private protected void Change<T>(ref T member, T value)
    {
        if (Replace(ref member, value))
            Object?.Rect?.ContentChanged();
    }

    private protected float PaddingOn(int axis) => axis == 0 ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    private protected float StartOn(int axis) => axis == 0 ? Padding.X : Padding.Y;

    /// <summary>Counted from the left or from the top, as places are.</summary>
    private protected float AlignOn(int axis) => axis == 0 ? ChildAlign.X : 1 - ChildAlign.Y;

    private protected static bool Takes(SceneObject child) => child is { ActiveSelf: true, Rect: { IsIgnored: false } };
}
