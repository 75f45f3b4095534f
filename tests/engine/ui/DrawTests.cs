/*
 * Checks what the interface sends to an IInterfaceBatch: the order of drawing, clips, fading
 * groups and the corners of images. A test builds elements on the Screen's canvas, then reads
 * Drawn, which runs a frame, lets Interface.Draw write into the recording Pen and joins the notes
 * to one line. Pen also keeps the corners of its last Draw call, so a test about shapes has to
 * read Drawn before it looks at them. FillsWindow is asked without drawing, and the allocation
 * test draws into Mute, which records nothing.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

public sealed class DrawTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Pen _pen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>Writes down what it is told to draw: the colour's red part names the element.</summary>
    private sealed class Pen : IInterfaceBatch
    {
        public readonly List<string> Drawn = [];
        public readonly List<Corner> Corners = [];

        public void Begin(in Matrix4x4 view, bool isInField) => Drawn.Clear();

        /// <summary>
        /// A span can't be kept in a field, so the corners are copied. They are cleared first, so
        /// after several elements just the last one's corners remain. A red of 1 with alpha 0.5 is
        /// noted as "1*0.5", an opaque one as "1".
        /// </summary>
        public void Draw(Sprite? sprite, Vector2 stretch, ReadOnlySpan<Corner> corners, Colour tint, bool isGrey = false)
        {
            Drawn.Add(FormattableString.Invariant($"{tint.R:0}{(tint.A < 1 ? FormattableString.Invariant($"*{tint.A:0.##}") : "")}"));
            Corners.Clear();
            Corners.AddRange(corners);
        }

        public void DrawPicture(string picture, ReadOnlySpan<Corner> corners, Colour tint) => Drawn.Add(picture);

        public void DrawText(Label label, Colour tint) => Drawn.Add(label.Text);

        /// <summary>
        /// An area opens as "[x y width height"; null, which ends the clipping, becomes "]".
        /// </summary>
        public void Clip(in ClipArea? area) => Drawn.Add(area is { Bounds: var b } ? $"[{b.X} {b.Y} {b.Width} {b.Height}" : "]");

        public void BeginGroup(float alpha) => Drawn.Add(FormattableString.Invariant($"({alpha}"));

        public void EndGroup() => Drawn.Add(")");

        public void End() { }
    }

    private static SceneObject Box(SceneObject parent, int name, float size = 100)
    {
        var element = Element(parent, new Vector2(size));
        element.Add<Image>().Colour = new Colour(name, 0, 0);
        return element;
    }

    private string Drawn
    {
        get
        {
            _screen.Stage.Frame();
            Interface.Draw(_pen);
            return string.Join(' ', _pen.Drawn);
        }
    }

    [Fact]
    public void BackToFrontThroughAllCanvases()
    {
        var first = Box(_screen.Canvas, 1);
        Box(first, 2);
        var third = Box(_screen.Canvas, 3);
        var other = new SceneObject("Other");
        other.Add<Canvas>().Order = -1;
        Box(other, 4);
        Assert.Equal("4 1 2 3", Drawn);

        third.SetAsFirstSibling();
        Assert.Equal("4 3 1 2", Drawn);

        // A canvas inside another keeps its place in the tree until OverridesOrder is set. Then
        // its order of -2 sends 1 and its child 2 behind the canvas with -1.
        var lifted = first.Add<Canvas>();
        Assert.Equal("4 3 1 2", Drawn);
        (lifted.Order, lifted.OverridesOrder) = (-2, true);
        Assert.Equal("1 2 4 3", Drawn);

        third.SetActive(false);
        other.Destroy();
        Assert.Equal("1 2", Drawn);
        lifted.Destroy();
        third.SetActive(true);
        // 3 was the first sibling before, but joins its new parent as the last child, after 2.
        third.SetParent(first);
        Assert.Equal("1 2 3", Drawn);
    }

    [Fact]
    public void GroupsFadeAsOneAndClipsCut()
    {
        var group = Box(_screen.Canvas, 1);
        var fade = group.Add<CanvasGroup>();
        fade.Alpha = 0.5f;
        // For a single drawing the alpha goes straight into the tint. Once there are children, as
        // below, the group opens with "(0.5" and the tints stay whole, so parts that overlap don't
        // show through each other.
        Assert.Equal("1*0.5", Drawn);

        var window = Box(group, 2);
        window.Add<Clip>().Padding = new Vector4(10, 20, 30, 40);
        var inside = Box(window, 3);
        var outside = Box(window, 4, size: 10);
        outside.Rect!.AnchoredPosition = new Vector2(0, 500);
        // The window's box runs from 310 590 to 410 690; padding of left 10, top 20, right 30 and
        // bottom 40 leaves 320 630 60 40. Box 4 lies 500 higher, outside that area, and isn't
        // drawn at all.
        Assert.Equal("(0.5 1 2 [320 630 60 40 3 ] )", Drawn);

        inside.Add<Clip>();
        Box(inside, 5, size: 10);
        // The inner clip's own box is larger, so it is cut to the window's area. After 5 the outer
        // area is sent again rather than null, since the window still clips.
        Assert.Equal("(0.5 1 2 [320 630 60 40 3 [320 630 60 40 5 [320 630 60 40 ] )", Drawn);

        fade.Alpha = 0;
        Assert.Equal("", Drawn);
    }

    [Fact]
    public void OnlyAnAreaWithoutHolesAsLargeAsTheWindowHidesTheField()
    {
        var page = Element(_screen.Canvas);
        page.Rect!.Stretch();
        var (fade, clip) = (page.Add<CanvasGroup>(), page.Add<Clip>());
        // An enabled Clip alone makes the answer false, as AssertShows proves below, so it starts
        // switched off.
        clip.Enabled = false;
        var area = Box(page, 1).Get<Image>()!;
        Assert.False(Interface.FillsWindow());
        area.Object.Rect!.Stretch();
        Assert.True(Interface.FillsWindow());

        AssertShows(() => fade.Alpha = 0.99f, () => fade.Alpha = 1);
        AssertShows(() => clip.Enabled = true, () => clip.Enabled = false);
        AssertShows(() => area.Colour = Colour.White.WithAlpha(0.99f), () => area.Colour = Colour.White);
        // The new sprite has no solid picture; the undo leaves the sprite in place and gives it
        // one. The next step builds on that: a 40 x 40 sprite that keeps its shape can't cover a
        // 720 x 1280 window.
        var drawing = new Sprite { Size = new Vector2(40) };
        AssertShows(() => area.Sprite = drawing, () => drawing.Pictures.Add(new(null, 0, 0, default) { IsSolid = true }));
        AssertShows(() => area.KeepsShape = true, () => area.KeepsShape = false);
        AssertShows(() => area.Object.Rect!.Stretch(new Vector4(1, 0, 0, 0)), () => area.Object.Rect!.Stretch());
        AssertShows(() => page.LocalTurn = new Vector3(0, 0, 1), () => page.LocalTurn = Vector3.Zero);

        // The check after the undo shows that this one change made the difference, and gives the
        // next step a filled window to start from.
        static void AssertShows(Action change, Action undo)
        {
            change();
            Assert.False(Interface.FillsWindow());
            undo();
            Assert.True(Interface.FillsWindow());
        }
    }

    /// <summary>
    /// The areas give left, top, right and bottom. A quarter of the 100 x 100 box is 25: sideways
    /// from 310 to 335, or reversed from 385 to 410; upwards from 590 to 615, or reversed from 690
    /// down to 665. With FillKind.None the amount of 0.5 is ignored.
    /// </summary>
    [Theory]
    [InlineData(FillKind.None, 0.5f, false, "310 690 410 590")]
    [InlineData(FillKind.Horizontal, 0.25f, false, "310 690 335 590")]
    [InlineData(FillKind.Horizontal, 0.25f, true, "385 690 410 590")]
    [InlineData(FillKind.Vertical, 0.25f, false, "310 615 410 590")]
    [InlineData(FillKind.Vertical, 0.25f, true, "310 690 410 665")]
    public void ImagesFill(FillKind fill, float amount, bool isReversed, string area)
    {
        var image = Box(_screen.Canvas, 1).Get<Image>()!;
        (image.Fill, image.FillAmount, image.IsReversed) = (fill, amount, isReversed);
        _ = Drawn;
        Assert.Equal(area, $"{_pen.Corners[0].Place.X} {_pen.Corners[0].Place.Y} {_pen.Corners[2].Place.X} {_pen.Corners[2].Place.Y}");
    }

    /// <summary>
    /// The shape breaks at the corners of the box: an eighth of a turn is one triangle with legs of
    /// 50 and 50, half a turn is three pieces, nearly the whole is five. At four corners a piece
    /// that gives 4, 12 and 20.
    /// </summary>
    [Theory]
    [InlineData(0.125f, 4, 50 * 50 / 2)]
    [InlineData(0.5f, 12, 100 * 50)]
    [InlineData(0.999f, 20, 100 * 100)]
    public void ImagesFillRoundTheMiddle(float amount, int corners, float area)
    {
        var image = Box(_screen.Canvas, 1).Get<Image>()!;
        (image.Fill, image.FillAmount) = (FillKind.Radial, amount);
        _ = Drawn;
        Assert.Equal(corners, _pen.Corners.Count);
        Assert.Equal(area, Areas(), 50f);
        Assert.All(_pen.Corners, corner => Assert.InRange(corner.Place.X, 309.9f, 410.1f));
    }

    [Fact]
    public void BordersKeepTheirSize()
    {
        var image = Box(_screen.Canvas, 1).Get<Image>()!;
        image.Sprite = new Sprite { Size = new Vector2(40), Slice = new Vector4(10, 12, 14, 16) };
        _ = Drawn;
        // Nine pieces of four corners make 36. Corner 2 is the inner corner of the top left piece:
        // 10 in from 310 and 12 down from 690, and in the sprite 10 / 40 and 12 / 40.
        Assert.Equal(
            (36, 320, 678, 0.25f, 0.3f),
            (_pen.Corners.Count, _pen.Corners[2].Place.X, _pen.Corners[2].Place.Y, _pen.Corners[2].Uv.X, _pen.Corners[2].Uv.Y)
        );

        // a bar: its ends are as round as it is thick, and it stays round while it fills
        image.Sprite = new Sprite { Size = new Vector2(40, 50), Slice = new Vector4(10, 0, 10, 0) };
        image.Fill = FillKind.Horizontal;
        _ = Drawn;
        // The sprite is 50 high and the box 100, so the ends double from 10 to 20 and the first
        // piece stops at 330. With no border above or below, three pieces are enough.
        Assert.Equal((12, 330, 410), (_pen.Corners.Count, _pen.Corners[1].Place.X, _pen.Corners[9].Place.X));
        image.FillAmount = 0.01f;
        _ = Drawn;
        var first = _pen.Corners[^2].Place.X;
        Assert.InRange(first, 380, 381);
        image.FillAmount = 0.02f;
        _ = Drawn;
        // Even at so small an amount the edge must move on, not stand still at a least width.
        Assert.InRange(_pen.Corners[^2].Place.X, first + 0.1f, 382);
    }

    /// <summary>
    /// Half the length of the cross product of two sides is a triangle's area. Of each four corners
    /// the first three are used, as a radial piece has its whole area in that one triangle.
    /// </summary>
    private float Areas()
    {
        var sum = 0f;
        for (var i = 0; i < _pen.Corners.Count; i += 4)
        {
            var (a, b, c) = (_pen.Corners[i].Place, _pen.Corners[i + 1].Place, _pen.Corners[i + 2].Place);
            sum += Vector3.Cross(b - a, c - a).Length() / 2;
        }
        return sum;
    }

    [Fact]
    public void ASteadyScreenAllocatesNothing()
    {
        var boxes = new List<SceneObject>();
        for (var i = 0; i < 40; i++)
        {
            var row = Element<HorizontalLayout>(_screen.Canvas, new Vector2(700, 30)).Object;
            for (var j = 0; j < 10; j++)
                boxes.Add(Box(row, 1, size: 20));
        }
        Assert.Equal(
            0,
            Allocations.Of(() =>
            {
                for (var i = 0; i < 12; i++)
                    Change(i);
            })
        );

        void Change(int frame)
        {
            // Every 40th box is the first of every fourth row, so 10 of the 400 change. Their
            // width runs from 20 to 31 over the 12 frames, which gives the layout work to do.
            for (var i = 0; i < boxes.Count; i += 40)
                boxes[i].Rect!.Width = 20 + frame;
            Interface.Layout();
            Interface.Draw(Mute.Pen);
        }
    }

    /// <summary>
    /// Pen makes strings as it records, which would spoil the count of allocations.
    /// </summary>
    private sealed class Mute : IInterfaceBatch
    {
        public static readonly Mute Pen = new();

        public void Begin(in Matrix4x4 view, bool isInField) { }

        public void Draw(Sprite? sprite, Vector2 stretch, ReadOnlySpan<Corner> corners, Colour tint, bool isGrey = false) { }

        public void DrawPicture(string picture, ReadOnlySpan<Corner> corners, Colour tint) { }

        public void DrawText(Label label, Colour tint) { }

        public void Clip(in ClipArea? area) { }

        public void BeginGroup(float alpha) { }

        public void EndGroup() { }

        public void End() { }
    }
}
