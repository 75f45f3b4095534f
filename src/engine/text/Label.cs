using System.Numerics;

namespace Corvane.Engine;

/// <summary>A text with outline, shadow and marks such as &lt;color=#FFE05A&gt;, &lt;size&gt;, &lt;b&gt;, &lt;u&gt;, &lt;link&gt;, &lt;font&gt;.</summary>
public sealed class Label : Graphic
{
    private const float SmallestSize = 20, CapitalHeight = 0.7f;

    private readonly TextLines _lines = new();
    private ShapedText? _shaped;
    private PlacedGlyph[] _placed = [];
    private int _count;
    private Vector2 _room = new(-1);
    private bool _isPlaced;

    [Set] public string Text { get; set => Set(ref field, value); } = "";

    /// <summary>A style of content/Common/TextStyles.</summary>
    [Set] public string Style { get; set => Set(ref field, value); } = "body";

    /// <summary>0: the style's own.</summary>
    [Set] public float FontSize { get; set => Set(ref field, value); }

    /// <summary>Gets smaller where it does not fit, but never too small to read.</summary>
    [Set] public bool IsAutoSized { get; set => Set(ref field, value); } = true;

    /// <summary>Where the text stands in its rectangle: 0 0 is the lower left.</summary>
    [Set] public Vector2 Align { get; set => Set(ref field, value); } = new(0.5f);

    /// <summary>Rewrites each text before it is drawn.</summary>
    public static Func<Label, string, string>? Rewrite { get; set; }

    static Label() => Restart.Register(() => Rewrite = null);

    public Vector2 PreferredSize => PreferredSizeIn(float.PositiveInfinity);

    public override Vector2 PreferredSizeIn(float width)
    {
        var size = FullSize;
        _isPlaced = false;
        _lines.Break(Shaped, size, width > 0 ? width : float.PositiveInfinity);
        return new Vector2(MathF.Ceiling(_lines.Widest), _lines.Lines.Count * size * Look.LineHeight);
    }

    /// <summary>The name of the link there. None: the text has none there.</summary>
    public string? LinkAt(Vector2 point)
    {
        var letter = GlyphAt(Object.Rect!.ToLocal(point));
        return letter < 0 ? null : _placed[letter].Looks.Mark.Link;
    }

    public string? WordAt(Vector2 point)
    {
        var glyph = GlyphAt(Object.Rect!.ToLocal(point));
        if (glyph < 0)
            return null;
        var letter = _placed[glyph].Looks.Letter;
        foreach (var word in Shaped.Words)
            if (letter >= Shaped.Glyphs[word.From].Letter && letter <= Shaped.Glyphs[word.To - 1].Letter)
                return Shaped.Letters[Shaped.Glyphs[word.From].Letter..(Shaped.Glyphs[word.To - 1].Letter + 1)].Trim();
        return null;
    }

    /// <summary>Where a caret before that letter stands, counted from the pivot.</summary>
    public Rect PlaceOf(int letter)
    {
        Place();
        var height = UsedSize * Look.LineHeight;
        for (var i = 0; i < _count; i++)
        {
            ref var glyph = ref _placed[i];
            if (glyph.Looks.Letter == letter)
                return new Rect(glyph.X + ((glyph.Looks.Level & 1) == 1 ? glyph.Looks.Advance * UsedSize : 0), glyph.Line - height / 2, 0, height);
        }
        var last = -1;
        for (var i = 0; i < _count; i++)
            if (_placed[i].Looks.Letter < letter && (last < 0 || _placed[i].Looks.Letter >= _placed[last].Looks.Letter))
                last = i;
        if (last >= 0)
            return new Rect(_placed[last].X + ((_placed[last].Looks.Level & 1) == 1 ? 0 : _placed[last].Looks.Advance * UsedSize), _placed[last].Line - height / 2, 0, height);
        var rect = Object.Rect!.Rect;
        return new Rect(rect.X + rect.Width * Align.X, rect.Y + (rect.Height - height) * Align.Y, 0, height);
    }

    /// <summary>The letter before which a caret would stand that is set there, counted from the pivot.</summary>
    public int LetterAt(Vector2 point)
    {
        Place();
        var (nearest, letter) = (float.PositiveInfinity, 0);
        for (var i = 0; i < _count; i++)
        {
            var glyph = _placed[i];
            var (left, right) = (glyph.X, glyph.X + glyph.Looks.Advance * UsedSize);
            var isBackwards = (glyph.Looks.Level & 1) == 1;
            Try(left, isBackwards ? glyph.Looks.Letter + 1 : glyph.Looks.Letter);
            Try(right, isBackwards ? glyph.Looks.Letter : glyph.Looks.Letter + 1);

            void Try(float x, int candidate)
            {
                var distance = MathF.Abs(point.X - x) + 4 * MathF.Abs(point.Y - glyph.Line);
                if (distance < nearest)
                    (nearest, letter) = (distance, candidate);
            }
        }
        return letter;
    }

    private int GlyphAt(Vector2 point)
    {
        Place();
        for (var i = 0; i < _count; i++)
            if (point.X >= _placed[i].X && point.X < _placed[i].X + _placed[i].Looks.Advance * UsedSize
                && MathF.Abs(point.Y - _placed[i].Line) < UsedSize * Look.LineHeight / 2)
                return i;
        return -1;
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

    /// <summary>The language is another one.</summary>
    internal void SetAnew()
    {
        _shaped = null;
        _isPlaced = false;
        Resize();
    }

    private float FullSize => FontSize > 0 ? FontSize : Look.Size;
    private ShapedText Shaped => _shaped ??= ShapedText.Of(Rewrite is null ? Text : Rewrite(this, Text), FullSize, Look.Font);

    private void Set<T>(ref T member, T value)
    {
        if (EqualityComparer<T>.Default.Equals(member, value))
            return;
        member = value;
        SetAnew();
    }

    private void Place()
    {
        var rect = Object.Rect!.Rect;
        if (_isPlaced && _room == rect.Size)
            return;
        (_isPlaced, _room) = (true, rect.Size);
        Version++;
        Fit(rect.Size);

        if (_placed.Length < Shaped.Glyphs.Length)
            _placed = new PlacedGlyph[Math.Max(Shaped.Glyphs.Length, _placed.Length * 2)];
        _count = 0;
        var height = UsedSize * Look.LineHeight;
        var top = rect.Top - (rect.Height - height * _lines.Lines.Count) * (1 - Align.Y);
        for (var i = 0; i < _lines.Lines.Count; i++)
        {
            var line = _lines.Lines[i];
            var align = Shaped.IsRightToLeft ? AlignBackwards : Align.X;
            PlaceLine(line, rect.X + (rect.Width - line.Width) * align, top - height * (i + 0.5f));
        }
    }

    /// <summary>What begins at the left begins at the right in languages that run that way.</summary>
    private float AlignBackwards => Align.X == 0 ? 1 : Align.X;

    /// <summary>The largest size at which all fits.</summary>
    private void Fit(Vector2 room)
    {
        UsedSize = FullSize;
        var width = room.X > 0 ? room.X : float.PositiveInfinity;
        _lines.Break(Shaped, UsedSize, width);
        if (!IsAutoSized || room.X <= 0 || room.Y <= 0)
            return;
        while (UsedSize > SmallestSize && (_lines.IsWordBroken || _lines.Lines.Count > 1 && _lines.Lines.Count * UsedSize * Look.LineHeight > room.Y + 1))
        {
            UsedSize = Math.Max(SmallestSize, UsedSize - 1);
            _lines.Break(Shaped, UsedSize, width);
        }
    }

    /// <summary>From left to right: what runs the other way is turned round, the innermost parts twice.</summary>
    private void PlaceLine(TextLines.Line line, float x, float middle)
    {
        var from = _count;
        byte highest = 0;
        for (var i = line.From; i < line.To; i++)
        {
            _placed[_count++] = new PlacedGlyph { Looks = Shaped.Glyphs[i], Line = middle };
            highest = Math.Max(highest, Shaped.Glyphs[i].Level);
        }
        var glyphs = _placed.AsSpan(from, _count - from);
        for (var level = highest; level > 0; level--)
            for (var i = 0; i < glyphs.Length; i++)
            {
                var end = i;
                while (end < glyphs.Length && glyphs[end].Looks.Level >= level)
                    end++;
                if (end > i)
                    glyphs[i..end].Reverse();
                i = Math.Max(i, end - 1);
            }

        // blanks at the end of a line that runs backwards stick out at its left
        if (Shaped.IsRightToLeft)
            for (var i = 0; i < glyphs.Length && char.IsWhiteSpace(Shaped.Letters[glyphs[i].Looks.Letter]); i++)
                x -= glyphs[i].Looks.Advance * UsedSize;
        for (var i = 0; i < glyphs.Length; i++)
        {
            glyphs[i].X = x;
            x += glyphs[i].Looks.Advance * UsedSize;
        }
    }

    /// <summary>The line on which letters stand, so that capitals have their middle in the line's.</summary>
    internal float BaselineOf(in PlacedGlyph glyph) => glyph.Line - UsedSize * CapitalHeight / 2;
}

/// <summary>A letter in its label, counted from the pivot.</summary>
internal struct PlacedGlyph
{
    public Glyph Looks;

    /// <summary>Its left edge, and the middle of its line.</summary>
    public float X, Line;
}
