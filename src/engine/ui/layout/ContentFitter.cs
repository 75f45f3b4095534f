using System.Numerics;

namespace Corvane.Engine;

/// <summary>Gives its own element the size of what is in it.</summary>
public sealed class ContentFitter : SceneComponent
{
    [Set]
    public bool FitsWidth
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public bool FitsHeight
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>No larger than that; a text breaks there. 0: as large as it likes.</summary>
    [Set]
    public Vector2 Most
    {
        get;
        set => Change(ref field, value);
    }

    protected override void OnEnable() => Object.Rect?.ContentChanged();

    private void Change<T>(ref T member, T value)
    {
        if (Replace(ref member, value))
            Object?.Rect?.ContentChanged();
    }
}

/// <summary>What a layout should know of this element. Negative: ask the element itself.</summary>
public sealed class LayoutElement : SceneComponent
{
    /// <summary>Stands where its own anchors hold it, as if there were no group.</summary>
    [Set]
    public bool IsIgnored
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public Vector2 Least
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    [Set]
    public Vector2 Preferred
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    [Set]
    public Vector2 Flexible
    {
        get;
        set => Change(ref field, value);
    } = new(-1);

    protected override void OnEnable() => Tell();

    protected override void OnDisable() => Tell();

    private void Change<T>(ref T member, T value)
    {
        if (Replace(ref member, value))
            Tell();
    }

    private void Tell()
    {
        if (Object?.Rect is not { } rect)
            return;
        rect.ContentChanged();
        rect.Above?.ContentChanged();
    }
}
