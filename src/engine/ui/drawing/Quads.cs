/*
 * Turns an element's rectangle, sprite borders and fill into textured quads in world space. Show
 * and ShowWhole empty the buffer and fill it anew through Add. Show first fits the area to the
 * sprite's shape if asked, then takes one of three ways: the cells of a sliced sprite, a fan round
 * the middle, or a single cut quad. Corners looks into the reused buffer, so its span is good only
 * until the next of these calls.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>The corners of an element's pictures where they belong, kept until it changes.</summary>
internal sealed class Quads
{
    private const float LeastFill = 0.7f; // of the thickness, or the round ends would not fit

    private static readonly Rect s_whole = new(0, 0, 1, 1);

    private Corner[] _corners = [];
    private int _count;

    public ReadOnlySpan<Corner> Corners => _corners.AsSpan(0, _count);

    public void ShowWhole(RectTransform element)
    {
        _count = 0;
        Add(element.Object.World, element.Rect, s_whole);
    }

    /// <summary>Returns how much its sprite is stretched.</summary>
    public Vector2 Show(Image image)
    {
        _count = 0;
        ref readonly var world = ref image.Object.World;
        var area = image.Object.Rect!.Rect;
        // The lengths of the matrix's first two rows are the world scale, rounded by Steps so that
        // 0.9 still counts as 1. If nothing is to be shown, this is returned and no corners
        // remain.
        var scale = new Vector2(
            Steps.Of(new Vector3(world.M11, world.M12, world.M13).Length()),
            Steps.Of(new Vector3(world.M21, world.M22, world.M23).Length())
        );
        var size = image.Sprite?.Size ?? area.Size;
        if (area.IsEmpty || size.X <= 0 || size.Y <= 0)
            return scale;

        if (image.KeepsShape)
        {
            // The smaller factor fits both ways: a sprite of 100 by 50 in 200 by 200 takes min(2,
            // 4) and becomes 200 by 100.
            var fitting = size * Math.Min(area.Width / size.X, area.Height / size.Y);
            area = new Rect(area.Centre.X - fitting.X / 2, area.Centre.Y - fitting.Y / 2, fitting.X, fitting.Y);
        }
        var amount = image.Fill == FillKind.None ? 1 : image.FillAmount;
        if (amount <= 0)
            return scale;
        // A sliced sprite is laid out in a shorter area instead of being cut, so both its ends
        // stay visible.
        if (image.Sprite is { } sprite && sprite.Slice != Vector4.Zero && image.Fill != FillKind.Radial)
            return scale * AddSliced(world, Shorten(area, image, amount), sprite);

        if (image.Fill == FillKind.Radial && amount < 1)
            AddRound(world, area, amount, image.IsReversed);
        else
        {
            // Cut counts from the bottom, the sprite's v from the top, so the part is turned over:
            // a vertical fill of 0.25 takes v from 0.75 to 1.
            var part = Cut(s_whole, image.Fill, amount, image.IsReversed);
            Add(
                world,
                new Rect(area.X + part.X * area.Width, area.Y + part.Y * area.Height, part.Width * area.Width, part.Height * area.Height),
                part with
                {
                    Y = 1 - part.Top,
                }
            );
        }
        return scale * area.Size / size;
    }

    /// <summary>
    /// A bar of 200 by 20 has a least share of 0.7 * 20 / 200 = 0.07. At 0.05, Widen gives 0.07 +
    /// 0.05 * 0.75 = 0.1075, a width of 21.5. From 0.28 on the plain amount is the larger one and
    /// is used as it is.
    /// </summary>
    private static Rect Shorten(in Rect area, Image image, float amount) =>
        image.Fill switch
        {
            FillKind.Horizontal => Cut(area, image.Fill, Widen(amount, LeastFill * area.Height / area.Width), image.IsReversed),
            FillKind.Vertical => Cut(area, image.Fill, Widen(amount, LeastFill * area.Width / area.Height), image.IsReversed),
            _ => area,
        };

    /// <summary>Each bit more shows, also at the beginning.</summary>
    private static float Widen(float amount, float least) =>
        Math.Min(1, Math.Max(amount, least + amount * Math.Clamp(1 - least, 0, 0.75f)));

    private static Rect Cut(in Rect area, FillKind kind, float amount, bool isReversed) =>
        kind switch
        {
            FillKind.Horizontal => area with { X = isReversed ? area.Right - area.Width * amount : area.X, Width = area.Width * amount },
            FillKind.Vertical => area with { Y = isReversed ? area.Top - area.Height * amount : area.Y, Height = area.Height * amount },
            _ => area,
        };

    /// <summary>Where only two sides have borders, the ends scale with the thickness.</summary>
    private float AddSliced(in Matrix4x4 world, in Rect area, Sprite sprite)
    {
        var (left, top, right, bottom) = (sprite.Slice.X, sprite.Slice.Y, sprite.Slice.Z, sprite.Slice.W);
        // With borders on one axis only, a sprite 30 high in an area 15 high has its ends halved.
        // With borders on both, they keep their size and shrink only where they would not fit.
        var scale =
            left + right == 0 ? area.Width / sprite.Size.X
            : top + bottom == 0 ? area.Height / sprite.Size.Y
            : Math.Min(1, Math.Min(area.Width / (left + right), area.Height / (top + bottom)));
        // A bar shorter than its two ends squeezes them along its length: ends of 20 each in a
        // width of 30, at scale 1, become 15 each. The middle then has no width, and the loop
        // leaves it out.
        var squeeze =
            new Vector2(
                left + right > 0 ? Math.Min(1, area.Width / (left + right) / scale) : 1,
                top + bottom > 0 ? Math.Min(1, area.Height / (top + bottom) / scale) : 1
            ) * scale;

        ReadOnlySpan<float> xs = [area.X, area.X + left * squeeze.X, area.Right - right * squeeze.X, area.Right];
        ReadOnlySpan<float> ys = [area.Top, area.Top - top * squeeze.Y, area.Y + bottom * squeeze.Y, area.Y];
        ReadOnlySpan<float> us = [0, left / sprite.Size.X, 1 - right / sprite.Size.X, 1];
        ReadOnlySpan<float> vs = [0, top / sprite.Size.Y, 1 - bottom / sprite.Size.Y, 1];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
                if (xs[column + 1] > xs[column] && ys[row] > ys[row + 1])
                    Add(
                        world,
                        Rect.Between(new Vector2(xs[column], ys[row + 1]), new Vector2(xs[column + 1], ys[row])),
                        Rect.Between(new Vector2(us[column], vs[row]), new Vector2(us[column + 1], vs[row + 1]))
                    );
        }
        return scale;
    }

    /// <summary>From the top round the middle, corner by corner.</summary>
    private void AddRound(in Matrix4x4 world, in Rect area, float amount, bool isReversed)
    {
        var end = amount * MathF.Tau;
        var angle = 0f;
        // An amount of 0.3 ends at 108 degrees: one piece from 0 to 45, one from 45 to 108. Just
        // below 1 there are five pieces.
        for (var corner = 0; angle < end; corner++)
        {
            // a square: its corners lie at 45 degrees and then every 90
            var next = Math.Min(end, MathF.PI / 4 + corner * MathF.PI / 2);
            var (from, to) = (OnEdge(angle), OnEdge(next));
            // The same point gives place and uv, so mirroring it moves the filled side but does
            // not flip the picture.
            if (isReversed)
                (from.X, to.X) = (1 - from.X, 1 - to.X);
            // A triangle, its last corner doubled to make up a quad.
            Add(At(world, area, new Vector2(0.5f)), At(world, area, from), At(world, area, to), At(world, area, to));
            angle = next;
        }

        static Vector2 OnEdge(float angle)
        {
            var (x, y) = MathF.SinCos(angle);
            // Dividing by the larger part pushes the direction out to the square's edge: 45
            // degrees gives the corner (1, 0).
            var reach = 0.5f / Math.Max(MathF.Abs(x), MathF.Abs(y));
            return new Vector2(0.5f + x * reach, 0.5f - y * reach);
        }

        static Corner At(in Matrix4x4 world, in Rect area, Vector2 uv) =>
            new(Vector3.Transform(new Vector3(area.X + uv.X * area.Width, area.Top - uv.Y * area.Height, 0), world), uv);
    }

    private void Add(in Matrix4x4 world, in Rect area, in Rect uv) =>
        Add(
            new Corner(Vector3.Transform(new Vector3(area.X, area.Top, 0), world), uv.Min),
            new Corner(Vector3.Transform(new Vector3(area.Right, area.Top, 0), world), uv.Min with { X = uv.Right }),
            new Corner(Vector3.Transform(new Vector3(area.Right, area.Y, 0), world), uv.Min + uv.Size),
            new Corner(Vector3.Transform(new Vector3(area.X, area.Y, 0), world), uv.Min with { Y = uv.Top })
        );

    private void Add(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        // Room for one quad, then at once for nine, as many as a sliced sprite has cells. A shape
        // with more needs a larger number here.
        if (_count == _corners.Length)
            Array.Resize(ref _corners, _count == 0 ? 4 : 36);
        (_corners[_count], _corners[_count + 1], _corners[_count + 2], _corners[_count + 3]) = (a, b, c, d);
        _count += 4;
    }
}
