using System.Numerics;

namespace Corvane.Engine.Rendering;

/// <summary>
/// A label's letters as the graphics card takes them, kept until they look other. They count from the label's pivot, so that it may move.
/// </summary>
internal sealed class TextQuads
{
    private const float RimBase = 3;
    private const float RimGrowth = 0.09f;
    private const float DropBase = 1;
    private const float DropGrowth = 0.05f;
    private const float LargestLetter = 600; // in pixels: right before a camera they would fill the memory
    private const float UnderlineDepth = 0.12f;
    private const float UnderlineHeight = 0.07f;

    /// <summary>All that they depend on.</summary>
    private readonly record struct State(int Text, Vector3 Right, Vector3 Up, float Density, bool IsSharp, Colour Ink, Colour Tint);

    /// <summary>What lies in one page of the atlas.</summary>
    /// <param name="End">Behind its last corner.</param>
    public readonly record struct Run(AtlasPage Page, int Age, int End);

    private QuadCorner[] _corners = [];
    private int _count;
    private State _state;

    public List<Run> Runs { get; } = [];
    public ReadOnlySpan<QuadCorner> Corners => _corners;

    /// <param name="density">Pixels for each unit of the label.</param>
    /// <param name="isSharp">Each letter begins at a whole pixel.</param>
    public void Renew(Label label, Colour tint, float density, bool isSharp, PictureMaker pictures)
    {
        var glyphs = label.Glyphs;
        if (density * label.UsedSize > LargestLetter)
            (density, isSharp) = (LargestLetter / label.UsedSize, false);
        ref readonly var world = ref label.Object.World;
        var state = new State(
            label.Version,
            new Vector3(world.M11, world.M12, world.M13),
            new Vector3(world.M21, world.M22, world.M23),
            density,
            isSharp,
            label.Ink,
            tint
        );
        if (state == _state && AreThere())
            return;
        _state = state;
        for (var tries = 0; tries < 2; tries++) // new letters may push out earlier ones
        {
            _count = 0;
            Runs.Clear();
            Make(label, glyphs, pictures);
            if (AreThere())
                return;
        }
    }

    private bool AreThere()
    {
        foreach (var run in Runs)
            if (run.Page.Age != run.Age)
                return false;
        return true;
    }

    /// <summary>All outlines first: none may lie on a neighbour.</summary>
    private void Make(Label label, ReadOnlySpan<PlacedGlyph> glyphs, PictureMaker pictures)
    {
        var (size, look, tint) = (label.UsedSize, label.Look, _state.Tint.WithAlpha(_state.Tint.A * _state.Ink.A));
        var corners = glyphs.Length * (look.HasOutline ? 8 : 4);
        if (_corners.Length < corners)
            _corners = new QuadCorner[BitOperations.RoundUpToPowerOf2((uint)corners)]; // numbers grow
        if (look.HasOutline)
        {
            var (rim, drop) = (RimBase + RimGrowth * size, DropBase + DropGrowth * size);
            Add(label, glyphs, pictures, rim, drop, QuadCorner.Pack(look.Outline * tint), ownTint: default);
        }
        Add(label, glyphs, pictures, 0, 0, QuadCorner.Pack(_state.Ink * _state.Tint), tint);
    }

    /// <param name="ownTint">For letters with a colour of their own. Outlines have none.</param>
    private void Add(
        Label label,
        ReadOnlySpan<PlacedGlyph> glyphs,
        PictureMaker pictures,
        float rim,
        float drop,
        uint colour,
        Colour ownTint
    )
    {
        var (size, density) = (label.UsedSize, _state.Density);
        for (var i = 0; i < glyphs.Length; i++)
        {
            ref readonly var glyph = ref glyphs[i];
            ref readonly var looks = ref glyph.Looks;
            var start = new Vector2(glyph.X + looks.X * size, glyph.Baseline + looks.Y * size) * density;
            var ink = rim == 0 && looks.Mark.Colour is { } own ? QuadCorner.Pack(own * ownTint) : colour;
            if (looks.Face is { } face)
            {
                var picture = pictures.Letter(face, looks.Id, size * looks.Size * density, rim * density, drop * density);
                if (picture.Page is { } page)
                    Add(page, start, picture.Offset, picture.Size, picture.Area, ink);
            }
            else if (looks.Mark.Sprite is { } sprite && looks.Size > 0 && rim == 0)
            {
                var picture = pictures.Sprite(sprite, sprite.Size * (looks.Size * size * density / sprite.Size.Y));
                var capital = Label.CapitalHeight * looks.Mark.Size * size * density;
                var offset = new Vector2(0, -(picture.Size.Y + capital) / 2); // its middle is that of capital letters
                if (picture.Page is { } page)
                    Add(page, start, offset, picture.Size, picture.Area, QuadCorner.Pack(ownTint));
            }
            if (looks.Mark.IsUnderlined && (i == 0 || !IsOneLine(glyphs[i - 1], glyph)))
            {
                var last = i;
                while (last + 1 < glyphs.Length && IsOneLine(glyphs[last + 1], glyph))
                    last++;
                var line = new Vector2(glyphs[last].X + glyphs[last].Looks.Advance * size - glyph.X, UnderlineHeight * size) * density;
                var (white, grown) = (pictures.White, rim / 2 * density);
                var offset = new Vector2(-grown, UnderlineDepth * size * density - grown);
                var rounded = new Vector2(MathF.Round(line.X), MathF.Max(1, MathF.Round(line.Y)));
                Add(white.Page!, start, offset, rounded + new Vector2(2 * grown, 2 * grown + drop * density), white.Area, ink);
            }
        }
    }

    private static bool IsOneLine(in PlacedGlyph a, in PlacedGlyph b) => a.Line == b.Line && a.Looks.Mark == b.Looks.Mark;

    /// <param name="start">In pixels of the label, y up.</param>
    /// <param name="offset">From there to the upper left corner, y down; so is the size.</param>
    private void Add(AtlasPage page, Vector2 start, Vector2 offset, Vector2 size, Vector4 area, uint colour)
    {
        if (_state.IsSharp)
            start = new Vector2(MathF.Round(start.X), MathF.Round(start.Y));
        var (left, top) = ((start.X + offset.X) / _state.Density, (start.Y - offset.Y) / _state.Density);
        var (right, bottom) = (left + size.X / _state.Density, top - size.Y / _state.Density);

        if (_count == _corners.Length)
            Array.Resize(ref _corners, Math.Max(4, _count * 2)); // lines below words
        _corners[_count++] = new QuadCorner(At(left, top), new Vector2(area.X, area.Y), colour);
        _corners[_count++] = new QuadCorner(At(right, top), new Vector2(area.Z, area.Y), colour);
        _corners[_count++] = new QuadCorner(At(right, bottom), new Vector2(area.Z, area.W), colour);
        _corners[_count++] = new QuadCorner(At(left, bottom), new Vector2(area.X, area.W), colour);

        if (Runs.Count > 0 && Runs[^1] is var last && last.Page == page && last.Age == page.Age)
            Runs[^1] = last with { End = _count };
        else
            Runs.Add(new Run(page, page.Age, _count));
    }

    private Vector3 At(float x, float y) => _state.Right * x + _state.Up * y;
}
