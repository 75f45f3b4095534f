namespace Corvane.Engine;

/// <summary>A text broken into lines of a width, at one size. Used again for each text that its label gets.</summary>
internal sealed class TextLines
{
    private const float CostOfLine = 100; // far above what any line may cost besides
    private const float Slack = 0.01f; // a label that is as wide as its text must not break it

    /// <param name="Width">Without the blanks at its end.</param>
    /// <param name="Middle">How far it lies below the text's upper edge.</param>
    /// <param name="Size">Of its largest letters, as a share of the text's.</param>
    public readonly record struct Line(int From, int To, float Width, float Middle, float Size);

    private readonly List<Line> _lines = [];
    private (int End, float Cost)[] _best = []; // of the lines from each word on
    private ShapedText? _text;
    private float _size;
    private float _lineHeight;

    public IReadOnlyList<Line> Lines => _lines;
    public float Widest { get; private set; }
    public float Height { get; private set; }

    /// <summary>A word was too long and is broken.</summary>
    public bool IsWordBroken { get; private set; }

    /// <param name="width">In units; the lines' widths are too.</param>
    /// <param name="lineHeight">As a share of the size.</param>
    public void Break(ShapedText text, float size, float lineHeight, float width)
    {
        Begin(text, size, lineHeight);
        width = width / size + Slack;
        var (from, to, length, blank) = (0, 0, 0f, 0f);
        foreach (var word in text.Words)
        {
            if (to > from && length + blank + word.Width > width)
            {
                Add(from, to, length);
                (from, length, blank) = (to, 0, 0);
            }
            if (word.Width > width)
            {
                // letter by letter
                IsWordBroken = true;
                for (to = word.From; to < word.To; to++)
                {
                    var advance = text.Glyphs[to].Advance;
                    var isSeam = to > from && text.Glyphs[to].Letter != text.Glyphs[to - 1].Letter && advance > 0;
                    if (isSeam && length + blank + advance > width && !char.IsWhiteSpace(text.Letters[text.Glyphs[to].Letter]))
                    {
                        Add(from, to, length + blank);
                        (from, length, blank) = (to, 0, 0);
                    }
                    length += advance;
                }
                length -= word.Blank;
            }
            else
                length += blank + word.Width;
            (to, blank) = (word.To, word.Blank);
            if (!word.EndsLine)
                continue;
            Add(from, to, length);
            (from, length, blank) = (to, 0, 0);
        }
        if (to > from || text.Glyphs.Length == 0 || text.Words[^1].EndsLine)
            Add(from, to, length);
    }

    /// <summary>
    /// As few lines, of about the same length, that end behind a comma rather than within a word. For texts without blanks; no word may be
    /// broken.
    /// </summary>
    public void BreakBetweenClauses(ShapedText text, float size, float lineHeight, float width)
    {
        Begin(text, size, lineHeight);
        width = width / size + Slack;
        var words = text.Words;
        if (_best.Length <= words.Length)
            _best = new (int, float)[words.Length + 1];
        _best[words.Length] = default;
        for (var from = words.Length - 1; from >= 0; from--)
        {
            _best[from].Cost = float.PositiveInfinity;
            var (length, blank) = (0f, 0f);
            for (var to = from; to < words.Length && (to == from || !words[to - 1].EndsLine); blank = words[to++].Blank)
            {
                length += blank + words[to].Width;
                if (to > from && length > width)
                    break;
                var share = length / width;
                var cost =
                    _best[to + 1].Cost
                    + CostOfLine
                    + share * share
                    + (to + 1 < words.Length ? Breaks.CostBefore(text.Letters, text.Glyphs[words[to].To].Letter) : 0);
                if (cost < _best[from].Cost)
                    _best[from] = (to + 1, cost);
            }
        }
        for (var from = 0; from < words.Length; from = _best[from].End)
            Add(words[from.._best[from].End]);
        if (words[^1].EndsLine)
            Add(words[^1].To, words[^1].To, 0);
    }

    private void Begin(ShapedText text, float size, float lineHeight)
    {
        _lines.Clear();
        (_text, _size, _lineHeight) = (text, size, lineHeight);
        (Widest, Height, IsWordBroken) = (0, 0, false);
    }

    private void Add(ReadOnlySpan<ShapedText.Word> words)
    {
        var length = -words[^1].Blank;
        foreach (var word in words)
            length += word.Width + word.Blank;
        Add(words[0].From, words[^1].To, length);
    }

    private void Add(int from, int to, float width)
    {
        var largest = to > from ? 0f : 1;
        for (var i = from; i < to; i++)
            largest = Math.Max(largest, _text!.Glyphs[i].Mark.Size);
        var height = largest * _size * _lineHeight;
        _lines.Add(new Line(from, to, width * _size, Height + height / 2, largest));
        Widest = Math.Max(Widest, width * _size);
        Height += height;
    }
}
