/*
 * Turns a point into a link or a letter, and a letter into the place of a caret. LinkAt, PlaceOf
 * and LetterAt all have Place run first, since _placed, _count and _lines match the rectangle only
 * after it. GlyphAt makes its point local itself, while LetterAt expects one already counted from
 * the pivot.
 */
using System.Numerics;

namespace Corvane.Engine;

public sealed partial class Label
{
    /// <summary>The name of the link there. None: the text has none there.</summary>
    public string? LinkAt(Vector2 point) => GlyphAt(point) is >= 0 and var glyph ? _placed[glyph].Looks.Mark.Link : null;

    private int GlyphAt(Vector2 point)
    {
        Place();
        point = Object.Rect!.ToLocal(point);
        for (var i = 0; i < _count; i++)
            if (point.X >= _placed[i].X && point.X < RightOf(i) && MathF.Abs(point.Y - MiddleOf(i)) < HeightOf(i) / 2)
                return i;
        return -1;
    }

    /// <summary>Where a caret before that letter stands, counted from the pivot.</summary>
    public Rect PlaceOf(int letter)
    {
        Place();
        // For a letter that no glyph carries, as at the end of the text: the glyph with the
        // highest Letter below it. In "ab", letter 2 finds the glyph of b, and the caret goes to
        // the side where reading leaves it.
        var last = -1;
        for (var i = 0; i < _count; i++)
        {
            var own = _placed[i].Looks.Letter;
            if (own == letter)
                return Caret(i, IsBackwards(i) ? RightOf(i) : _placed[i].X);
            if (own < letter && (last < 0 || own >= _placed[last].Looks.Letter))
                last = i;
        }
        if (last >= 0)
            return Caret(last, IsBackwards(last) ? _placed[last].X : RightOf(last));
        var rect = Object.Rect!.Rect;
        return new Rect(rect.X + rect.Width * Align.X, rect.Y + (rect.Height - _lines.Height) * Align.Y, 0, _lines.Height);
    }

    /// <summary>The letter before which a caret would stand that is set there, counted from the pivot.</summary>
    public int LetterAt(Vector2 point)
    {
        Place();
        var (nearest, letter) = (float.PositiveInfinity, 0);
        for (var i = 0; i < _count; i++)
        {
            // Height counts 1000 times as much as width, so the nearest line wins before the
            // nearest edge.
            var (own, off) = (_placed[i].Looks.Letter, 1000 * MathF.Abs(point.Y - MiddleOf(i)));
            // A letter that runs backwards is left at its left edge, so a caret there stands
            // before own + 1.
            Try(MathF.Abs(point.X - _placed[i].X) + off, IsBackwards(i) ? own + 1 : own);
            Try(MathF.Abs(point.X - RightOf(i)) + off, IsBackwards(i) ? own : own + 1);
        }
        return letter;

        void Try(float distance, int candidate)
        {
            if (distance < nearest)
                (nearest, letter) = (distance, candidate);
        }
    }

    private Rect Caret(int glyph, float x) => new(x, MiddleOf(glyph) - HeightOf(glyph) / 2, 0, HeightOf(glyph));

    private bool IsBackwards(int glyph) => (_placed[glyph].Looks.Level & 1) == 1;

    private float RightOf(int glyph) => _placed[glyph].X + _placed[glyph].Looks.Advance * UsedSize;

    private float HeightOf(int glyph) => _lines.Lines[_placed[glyph].Line].Size * UsedSize * Look.LineHeight;

    /// <summary>
    /// Half a capital above the baseline: with a line Size of 1 and a UsedSize of 40 that is 0.7 /
    /// 2 * 40 = 14.
    /// </summary>
    private float MiddleOf(int glyph) => _placed[glyph].Baseline + CapitalHeight / 2 * _lines.Lines[_placed[glyph].Line].Size * UsedSize;
}
