using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// A text with outline, shadow and marks: &lt;color=#FFE05A&gt;, &lt;size=30&gt; or 120%, &lt;b&gt;, &lt;u&gt;, &lt;link=name&gt;,
/// &lt;font=name&gt;, &lt;br&gt; and, for a picture among the letters, &lt;sprite=Icons/Currency/Gem&gt;.
/// </summary>
public sealed partial class Label : Graphic
{
    internal const float CapitalHeight = 0.7f;
    private const float SmallestSize = 20;
    private const int MostDecimals = 2;

    private readonly TextLines _lines = new();
    private ShapedText? _shaped;
    private PlacedGlyph[] _placed = [];
    private int _count;
    private Vector2 _room = new(-1);
    private bool _isPlaced;

    [Set]
    public string Text
    {
        get => _text ??= Written.ToString();
        set => Set(ref _text, value);
    }

    /// <summary>A style of content/Common/TextStyles.</summary>
    [Set]
    public string Style
    {
        get;
        set => Set(ref field, value);
    } = "body";

    /// <summary>0: the style's own.</summary>
    [Set]
    public float FontSize
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Gets smaller where it does not fit, but never too small to read.</summary>
    [Set]
    public bool IsAutoSized
    {
        get;
        set => Set(ref field, value);
    } = true;

    /// <summary>Never breaks: where it does not fit, amounts lose their decimals, and then it ends with an ellipsis.</summary>
    [Set]
    public bool IsOneLine
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>False for what players write.</summary>
    [Set]
    public bool ReadsMarks
    {
        get;
        set => Set(ref field, value);
    } = true;

    /// <summary>Where the text stands in its rectangle: 0 0 is the lower left.</summary>
    [Set]
    public Vector2 Align
    {
        get;
        set => Set(ref field, value);
    } = new(0.5f);

    /// <summary>Has the last word on the text, marks included, each time before it is set.</summary>
    public Func<string, string>? Rewrite
    {
        get;
        set => Set(ref field, value);
    }

    public Vector2 PreferredSize => PreferredSizeIn(float.PositiveInfinity);

    /// <summary>All of it stands within its rectangle, if need be smaller and in several lines.</summary>
    public bool Fits
    {
        get
        {
            Place();
            return IsFitting(_room);
        }
    }

    public override Vector2 PreferredSizeIn(float width)
    {
        _isPlaced = false;
        width = width > 0 ? width : float.PositiveInfinity;
        Break(FullSize, width);
        Balance(width);
        return new Vector2(MathF.Ceiling(_lines.Widest), _lines.Height);
    }

    // ---- for whoever draws it

    internal Rendering.TextQuads? Quads { get; set; }

    /// <summary>Rises whenever its letters stand elsewhere or are others.</summary>
    internal int Version { get; private set; }

    internal TextStyle Look => TextStyles.Find(Style);

    /// <summary>What it is drawn at.</summary>
    internal float UsedSize { get; private set; }

    internal Span<PlacedGlyph> Glyphs
    {
        get
        {
            Place();
            return _placed.AsSpan(0, _count);
        }
    }

    /// <summary>White leaves the colour to the style.</summary>
    internal Colour Ink => Colour is { R: 1, G: 1, B: 1 } ? Look.Colour.WithAlpha(Look.Colour.A * Colour.A) : Colour;

    /// <summary>Its letters may be others now.</summary>
    internal void SetAnew()
    {
        _shaped = null;
        _isPlaced = false;
        Resize();
    }

    private void Set<T>(ref T member, T value)
    {
        if (EqualityComparer<T>.Default.Equals(member, value))
            return;
        member = value;
        SetAnew();
    }

    // ---- where its letters stand

    private float FullSize => FontSize > 0 ? FontSize : Look.Size;
    private ShapedText Shaped => _shaped ??= _text is null ? ShapeWritten() : Shape(Rewritten());

    /// <summary>A text that cannot be rewritten stands as it is: this runs in the middle of the layout.</summary>
    private string Rewritten()
    {
        try
        {
            return Rewrite is null ? Text : Rewrite(Text);
        }
        catch (Exception error)
        {
            Hooks.Report(this, nameof(Rewrite), error);
            return Text;
        }
    }

    private ShapedText Shape(string text) =>
        ShapedText.Of(
            IsOneLine ? text.Replace('\n', ' ').Replace("<br>", ReadsMarks ? " " : "<br>") : text,
            ReadsMarks ? FullSize : 0,
            Look.Font
        );

    private void Place()
    {
        var rect = Object.Rect!.Rect;
        if (_isPlaced && _room == rect.Size)
            return;
        (_isPlaced, _room) = (true, rect.Size);
        Version++;
        Fit(rect.Size);

        _count = 0;
        var top = rect.Top - (rect.Height - _lines.Height) * (1 - Align.Y);
        for (var i = 0; i < _lines.Lines.Count; i++)
        {
            var line = _lines.Lines[i];
            var from = _count;
            for (var j = line.From; j < line.To; j++)
                Add(Shaped.Glyphs[j]);
            var width = line.Width;
            if (IsOneLine && width > rect.Width && rect.Width > 0 && !DropDecimals(from, rect.Width, ref width))
                width = Shorten(from, rect.Width);
            var baseline = top - line.Middle - CapitalHeight / 2 * line.Size * UsedSize;
            Order(
                _placed.AsSpan(from, _count - from),
                rect.X + (IsBackwardParagraph ? _lines.Widest - width : (rect.Width - width) * Align.X),
                baseline,
                i
            );
        }
    }

    private void Add(in Glyph glyph)
    {
        if (_count == _placed.Length)
            Array.Resize(ref _placed, Math.Max(Shaped.Glyphs.Length + 1, _count * 2));
        _placed[_count++].Looks = glyph;
    }

    /// <summary>Its lines begin together at the right, but all of it stays beside what it belongs to, as a single line does.</summary>
    private bool IsBackwardParagraph => Shaped.IsRightToLeft && Align.X == 0 && _lines.Lines.Count > 1;

    /// <summary>The largest size at which all fits.</summary>
    private void Fit(Vector2 room)
    {
        var width = room.X > 0 ? room.X : float.PositiveInfinity;
        Break(FullSize, width);
        if (IsAutoSized && room.X > 0 && room.Y > 0)
            while (UsedSize > SmallestSize && !IsFitting(room))
                Break(Math.Max(SmallestSize, UsedSize - 1), width);
        Balance(width);
    }

    /// <summary>Centred lines get about the same length, so that no word stands alone below the others.</summary>
    private void Balance(float room)
    {
        var (count, wide) = (_lines.Lines.Count, _lines.Widest);
        if (Align.X != 0.5f || IsOneLine || count == 1 || _lines.IsWordBroken)
            return;
        if (Breaks.HasWordsWithoutBlanks(Shaped.Letters))
        {
            _lines.BreakBetweenClauses(Shaped, UsedSize, Look.LineHeight, room);
            return;
        }
        var narrow = wide / 2;
        while (wide - narrow > UsedSize / 4)
        {
            var width = (wide + narrow) / 2;
            Break(UsedSize, width);
            if (_lines.Lines.Count > count || _lines.IsWordBroken)
                narrow = width;
            else
                wide = _lines.Widest;
        }
        Break(UsedSize, wide);
    }

    private bool IsFitting(Vector2 room) =>
        IsOneLine ? _lines.Widest <= room.X : !_lines.IsWordBroken && (_lines.Lines.Count == 1 || _lines.Height <= room.Y + 1);

    private void Break(float size, float width)
    {
        UsedSize = size;
        _lines.Break(Shaped, size, Look.LineHeight, IsOneLine ? float.PositiveInfinity : width);
    }

    /// <summary>
    /// Makes 123.45k into 123.4k or 123k: the letter that tells thousands from millions is the last thing to lose. Returns whether that is
    /// enough.
    /// </summary>
    private bool DropDecimals(int from, float room, ref float width)
    {
        for (var decimals = MostDecimals; decimals > 0; decimals--)
        {
            for (var unit = _count - 1; unit - decimals > from && width > room; unit--)
            {
                if (!EndsDecimals(unit, decimals))
                    continue;
                var dropped = decimals == 1 ? 2 : 1; // the last one takes the point along
                for (var i = unit - dropped; i < unit; i++)
                    width -= _placed[i].Looks.Advance * UsedSize;
                _placed.AsSpan(unit, _count - unit).CopyTo(_placed.AsSpan(unit - dropped));
                _count -= dropped;
            }
        }
        return width <= room;
    }

    /// <summary>Whether a letter stands at this place, and before it a point and so many digits.</summary>
    private bool EndsDecimals(int place, int decimals)
    {
        if (!char.IsAsciiLetter(LetterAt(place)) || LetterAt(place - decimals - 1) != '.')
            return false;
        for (var i = 1; i <= decimals; i++)
            if (!char.IsAsciiDigit(LetterAt(place - i)))
                return false;
        return true;
    }

    private char LetterAt(int place) => Shaped.Letters[_placed[place].Looks.Letter];

    /// <summary>Takes letters from the end of the line until there is room for an ellipsis. Returns its width.</summary>
    private float Shorten(int from, float room)
    {
        var dots = ShapedText.Of("…", 0, Look.Font).Glyphs[0];
        var width = dots.Advance;
        var end = from;
        while (end < _count && (width + _placed[end].Looks.Advance) * UsedSize <= room)
            width += _placed[end++].Looks.Advance;
        if (end == _count)
            return width * UsedSize;
        var letter = _placed[end].Looks.Letter;
        for (; end > from && char.IsWhiteSpace(Shaped.Letters[_placed[end - 1].Looks.Letter]); end--)
            width -= _placed[end - 1].Looks.Advance;
        _count = end;
        Add(dots with { Letter = letter, Level = (byte)(Shaped.IsRightToLeft ? 1 : 0) });
        return width * UsedSize;
    }

    /// <summary>From left to right: what runs the other way is turned round, the innermost parts twice.</summary>
    private void Order(Span<PlacedGlyph> glyphs, float x, float baseline, int line)
    {
        byte highest = 0;
        foreach (ref var glyph in glyphs)
            highest = Math.Max(highest, glyph.Looks.Level);
        for (var level = highest; level > 0; level--)
        {
            for (var i = 0; i < glyphs.Length; i++)
            {
                var end = i;
                while (end < glyphs.Length && glyphs[end].Looks.Level >= level)
                    end++;
                if (end > i)
                    glyphs[i..end].Reverse();
                i = Math.Max(i, end - 1);
            }
        }

        // blanks at the end of a line that runs backwards stick out at its left
        if (Shaped.IsRightToLeft)
            for (var i = 0; i < glyphs.Length && char.IsWhiteSpace(Shaped.Letters[glyphs[i].Looks.Letter]); i++)
                x -= glyphs[i].Looks.Advance * UsedSize;
        foreach (ref var glyph in glyphs)
        {
            (glyph.X, glyph.Baseline, glyph.Line) = (x, baseline, line);
            x += glyph.Looks.Advance * UsedSize;
        }
    }
}

/// <summary>A letter in its label, counted from the pivot.</summary>
internal struct PlacedGlyph
{
    public Glyph Looks;

    /// <summary>Its left edge, and the line on which letters stand.</summary>
    public float X;
    public float Baseline;
    public int Line;
}
