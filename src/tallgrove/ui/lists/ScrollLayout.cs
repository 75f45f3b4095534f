namespace Tallgrove.UI;

public enum EScrollDirection
{
    Vertical,
    Horizontal,
}

public enum ECrossAxisScrollMode
{
    Disabled,
    Auto,
    Enabled,
}

public enum ECrossAxisAlignment
{
    Start,
    Center,
    End,
}

/// <summary>Both ends included.</summary>
public readonly record struct VisibleRange(int Start, int End);

/// <summary>Items side by side; in a plain list each row has one. Its centre counts from the beginning of the content.</summary>
public readonly record struct ScrollRow(int First, int Columns, float Center, float Length);

/// <summary>Equal rows that follow each other, told by the first one: a list of any length has few of them.</summary>
public readonly record struct ScrollRun(ScrollRow Row, int Count, float Step)
{
    public ScrollRow this[int place] => Row with { First = Row.First + place * Row.Columns, Center = Row.Center + place * Step };
    public ScrollRow Last => this[Count - 1];
}

/// <summary>How a list arranges its items. Lengths are along the way it scrolls, breadths across.</summary>
public readonly record struct ScrollLayoutConfig
{
    public float ScrollAxisItemSize { get; init; }
    public float CrossAxisItemSize { get; init; }
    public float PrimarySpacing { get; init; }
    public float SecondarySpacing { get; init; }
    public bool IsGridMode { get; init; }
    public int GridColumnCount { get; init; }

    /// <summary>As many in a row as fit.</summary>
    public bool IsDynamicColumnMode { get; init; }
    public ECrossAxisAlignment CrossAxisAlignment { get; init; }
    public float ViewportCrossAxisSize { get; init; }
    public float ViewportScrollAxisSize { get; init; }
    public float FocusScale { get; init; }
    public float UnfocusScale { get; init; }

    public bool IsValid()
    {
        var mistake =
            ScrollAxisItemSize <= 0 ? "ScrollAxisItemSize는 0보다 커야 합니다."
            : CrossAxisItemSize <= 0 ? "CrossAxisItemSize는 0보다 커야 합니다."
            : IsGridMode && GridColumnCount <= 0 ? "GridColumnCount는 1 이상이어야 합니다."
            : null;
        if (mistake is not null)
            Log.Error($"[ScrollLayoutConfig] {mistake}");
        return mistake is null;
    }
}
