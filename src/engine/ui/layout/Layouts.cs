using System.Numerics;

namespace Corvane.Engine;

/// <summary>Arranges its active children. Nothing moves unless something in it changed.</summary>
public abstract class LayoutGroup : SceneComponent
{
    /// <summary>Left, top, right, bottom.</summary>
    [Set] public Vector4 Padding { get; set; }

    /// <summary>Where the children stand when there is room: 0 0 is the lower left.</summary>
    [Set] public Vector2 ChildAlign { get; set; } = new(0, 1);
}

public abstract class LineLayout : LayoutGroup
{
    [Set] public float Spacing { get; set; }

    /// <summary>Whether it gives its children their sizes, and lets them share what is left.</summary>
    [Set] public bool SetsWidth { get; set; }
    [Set] public bool SetsHeight { get; set; }
    [Set] public bool FillsWidth { get; set; }
    [Set] public bool FillsHeight { get; set; }
    [Set] public bool IsReversed { get; set; }
}

public sealed class HorizontalLayout : LineLayout;

public sealed class VerticalLayout : LineLayout;

public sealed class GridLayout : LayoutGroup
{
    [Set] public Vector2 CellSize { get; set; } = new(100);
    [Set] public Vector2 Spacing { get; set; }

    /// <summary>0: as many as fit.</summary>
    [Set] public int Columns { get; set; }
    [Set] public int Rows { get; set; }
}

/// <summary>Gives its own element the size of what is in it.</summary>
public sealed class ContentFitter : SceneComponent
{
    [Set] public bool FitsWidth { get; set; }
    [Set] public bool FitsHeight { get; set; }
}

/// <summary>What a layout should know of this element. Negative: ask the element itself.</summary>
public sealed class LayoutElement : SceneComponent
{
    [Set] public bool IsIgnored { get; set; }
    [Set] public Vector2 Least { get; set; } = new(-1);
    [Set] public Vector2 Preferred { get; set; } = new(-1);
    [Set] public Vector2 Flexible { get; set; } = new(-1);
}
