namespace Corvane.Engine;

/// <summary>How texts of one kind look.</summary>
public sealed record TextStyle
{
    public string Name { get; set; } = "";
    public float Size { get; set; } = 26;
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Round all letters, and once more a little lower. Without one it is clear.</summary>
    public Colour Outline { get; set; } = Colour.Clear;

    /// <summary>Between the middles of two lines, as a share of the size.</summary>
    public float LineHeight { get; set; } = 1.2f;

    /// <summary>A font of its own, by its file's name.</summary>
    public string? Font { get; set; }

    public bool HasOutline => Outline.A > 0;
}

/// <summary>Those of content/Common/TextStyles.</summary>
public sealed class TextStyles
{
    private static readonly TextStyle s_plain = new() { Colour = Colour.Black };
    private static readonly Dictionary<string, TextStyle> s_known = Restart.Emptied(new Dictionary<string, TextStyle>());

    public TextStyle[] Styles { get; set; } = [];

    /// <summary>One that only its maker uses.</summary>
    public static void Add(TextStyle style)
    {
        Read();
        s_known[style.Name] = style;
    }

    private static void Read()
    {
        if (s_known.Count == 0 && Assets.Load<TextStyles>("Common/TextStyles") is { } file)
            foreach (var known in file.Styles)
                s_known[known.Name] = known;
    }

    public static TextStyle Find(string name)
    {
        if (s_known.TryGetValue(name, out var style))
            return style;
        Read();
        if (s_known.TryGetValue(name, out style))
            return style;
        if (s_known.Count > 0)
            Log.Error($"Common/TextStyles has no \"{name}\"");
        return s_known[name] = s_plain;
    }
}
