/*
 * Turns an SVG file into a recorded picture that can be replayed at other scales. Read loads the
 * XML, the constructor notes the ids, and Record walks down from the root: DrawChildren calls Draw
 * for each child, which draws a shape or goes on into a group or a copy. Look carries the
 * inherited style down by value, while Refer finds clips, gradients, patterns and originals by id.
 * The walk shares _depth and the canvas's stack of saves, and both must be back where they were
 * after each element, also after one that failed.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Draws a sprite's file: shapes, groups, copies, clips, gradients and patterns. That is all that our drawings use, and it takes a
/// fraction of the time that a whole SVG library does.
/// </summary>
internal sealed class SvgDrawing
{
    /// <summary>
    /// Ends the walk when a copy or pattern contains itself, which would otherwise go on until the
    /// stack overflows, and that can't be caught.
    /// </summary>
    private const int Deepest = 100;

    private readonly XElement _root;
    private readonly Dictionary<string, XElement> _byId = [];
    private readonly string _file;
    private int _depth;

    /// <summary>What shapes take over from the groups around them.</summary>
    private readonly record struct Look(
        string Fill,
        string Stroke = "none",
        float StrokeWidth = 1,
        float FillOpacity = 1,
        float StrokeOpacity = 1,
        string Join = "miter",
        string Cap = "butt",
        string Dashes = "none",
        bool IsStrokeFirst = false,
        bool IsEvenOdd = false
    );

    private SvgDrawing(XElement root, string file)
    {
        (_root, _file) = (root, file);
        // Of two elements with the same id the later one wins. Descendants leaves out the root, so
        // nothing can refer to that.
        foreach (var element in root.Descendants())
            if (element.Attribute("id") is { } id)
                _byId[id.Value] = element;
    }

    /// <summary>All its strokes, for any number of pixels. They take a few kilobytes, and much less time than the file.</summary>
    public static SKPicture Read(Stream stream, string file, Vector2 size) =>
        new SvgDrawing(XDocument.Load(stream, LoadOptions.SetLineInfo).Root!, file).Record(size);

    private SKPicture Record(Vector2 size)
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(SKRect.Create(size.X, size.Y));
        // Needs exactly four numbers, else the file's units are taken as those of the size. With a
        // size of 32 by 32 and a viewBox of "10 10 64 64", the point (10, 10) lands at (0, 0) and
        // (74, 74) at (32, 32).
        if (Numbers(Text(_root, "viewBox")) is [var x, var y, var width, var height])
        {
            canvas.Scale(size.X / width, size.Y / height);
            canvas.Translate(-x, -y);
        }
        // Black is what SVG fills with when nothing is said. A bad number on the root itself isn't
        // caught here, as no DrawChildren is around it, and ends the reading.
        DrawChildren(canvas, _root, Inherit(_root, new Look("#000")));
        return recorder.EndRecording();
    }

    /// <summary>A shape that says nonsense is named and left out.</summary>
    private void DrawChildren(SKCanvas canvas, XElement parent, in Look look)
    {
        foreach (var child in parent.Elements())
        {
            // Draw restores neither of them when it throws, so they are noted here. Otherwise the
            // transforms and clips of a failed shape would stay on for its neighbours.
            var (depth, saved) = (_depth, canvas.SaveCount);
            try
            {
                Draw(canvas, child, look);
            }
            catch (FormatException error) when (_depth < Deepest)
            {
                Log.Error($"{_file}:{((IXmlLineInfo)child).LineNumber}: {error.Message}");
                canvas.RestoreToCount(saved);
                _depth = depth;
            }
        }
    }

    private void Draw(SKCanvas canvas, XElement element, in Look outer)
    {
        var kind = element.Name.LocalName;
        // These show nothing where they stand. Clips, gradients and patterns take effect through
        // the elements that refer to them.
        if (kind is "defs" or "clipPath" or "linearGradient" or "radialGradient" or "pattern" or "title" or "desc" or "metadata")
            return;
        // Thrown while _depth equals Deepest, so the filters in DrawChildren let it pass and the
        // whole drawing is given up, not just one shape.
        if (_depth == Deepest)
            throw new FormatException($"{_file}: <{kind}> lies too deep, or shows itself");
        var look = Inherit(element, outer);
        var opacity = Number(element, "opacity", 1);
        // Leaves before _depth and the canvas's saves are raised, so there is nothing to undo.
        if (opacity <= 0)
            return;
        _depth++;
        canvas.Save();
        // Comes before the clip, whose shapes are measured in the element's own, already
        // transformed coordinates.
        Transform(canvas, element);
        if (Refer(Text(element, "clip-path")) is { } clip)
        {
            using var area = PathOfAll(clip);
            canvas.ClipPath(area, antialias: true);
        }

        using var path = PathOf(element);
        if (path is not null)
        {
            // Half of the stroke lies over the fill, which would shine through if each were faded
            // alone. With just one of them the opacity can go straight into the ink, without the
            // cost of a layer: 0.5 on a fill-opacity of 0.5 gives 0.25.
            if (opacity < 1 && look.Stroke != "none" && look.Fill != "none")
                DrawFaded(canvas, opacity, path, look);
            else
                DrawPath(
                    canvas,
                    path,
                    look with
                    {
                        FillOpacity = look.FillOpacity * opacity,
                        StrokeOpacity = look.StrokeOpacity * opacity,
                    }
                );
        }
        else if (kind is "g" or "svg" or "use")
        {
            // Children may overlap, so a group is faded as a whole. The layer is one more save on
            // the stack and needs a Restore of its own.
            var isLayer = opacity < 1;
            if (isLayer)
            {
                using var fade = new SKPaint { Color = SKColors.White.WithAlpha((byte)MathF.Round(opacity * 255)) };
                canvas.SaveLayer(fade);
            }
            if (kind != "use")
                DrawChildren(canvas, element, look);
            else if (Refer(Text(element, "href")) is { } original)
            {
                // The shift works inside the copy's own transform, and the original then adds its
                // own. The original takes its look from the copy, not from the groups around it in
                // the file.
                canvas.Translate(Number(element, "x"), Number(element, "y"));
                Draw(canvas, original, look);
            }
            if (isLayer)
                canvas.Restore();
        }
        canvas.Restore();
        _depth--;
    }

    private void DrawFaded(SKCanvas canvas, float opacity, SKPath path, in Look look)
    {
        // Only the alpha of this colour matters to the layer: an opacity of 0.5 becomes 128.
        using var fade = new SKPaint { Color = SKColors.White.WithAlpha((byte)MathF.Round(opacity * 255)) };
        canvas.SaveLayer(fade);
        DrawPath(canvas, path, look);
        canvas.Restore();
    }

    private void DrawPath(SKCanvas canvas, SKPath path, in Look look)
    {
        path.FillType = look.IsEvenOdd ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        using var paint = new SKPaint { IsAntialias = true };
        if (look.IsStrokeFirst)
            Stroke(canvas, path, look, paint);
        if (look.Fill != "none")
        {
            paint.Style = SKPaintStyle.Fill;
            SetInk(paint, look.Fill, look.FillOpacity, path);
            canvas.DrawPath(path, paint);
        }
        if (!look.IsStrokeFirst)
            Stroke(canvas, path, look, paint);
    }

    private void Stroke(SKCanvas canvas, SKPath path, in Look look, SKPaint paint)
    {
        if (look.Stroke == "none" || look.StrokeWidth <= 0)
            return;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = look.StrokeWidth;
        // SVG's own limit where none is given; stroke-miterlimit isn't read.
        paint.StrokeMiter = 4;
        paint.StrokeJoin = look.Join switch
        {
            "round" => SKStrokeJoin.Round,
            "bevel" => SKStrokeJoin.Bevel,
            _ => SKStrokeJoin.Miter,
        };
        paint.StrokeCap = look.Cap switch
        {
            "round" => SKStrokeCap.Round,
            "square" => SKStrokeCap.Square,
            _ => SKStrokeCap.Butt,
        };
        // Skia wants pairs of dash and gap, so an odd list is doubled, as SVG asks: "5 3 2"
        // becomes 5 3 2 5 3 2.
        if (Numbers(look.Dashes) is { Length: > 0 } dashes)
            paint.PathEffect = SKPathEffect.CreateDash(dashes.Length % 2 == 0 ? dashes : [.. dashes, .. dashes], 0);
        SetInk(paint, look.Stroke, look.StrokeOpacity, path);
        canvas.DrawPath(path, paint);
        // With the stroke first, the same paint goes on to the fill and must not take the dashes
        // along.
        paint.PathEffect = null;
    }

    private void SetInk(SKPaint paint, string ink, float opacity, SKPath path)
    {
        // Fill and stroke share the paint, and a shader wins over a colour: one left from the fill
        // would cover the stroke's plain colour.
        paint.Shader = null;
        var alpha = (byte)MathF.Round(Math.Clamp(opacity, 0, 1) * 255);
        if (Refer(ink) is { } gradient)
        {
            // The shader brings the colours, and the paint adds just its alpha to them.
            paint.Color = SKColors.White.WithAlpha(alpha);
            paint.Shader = gradient.Name.LocalName == "pattern" ? Pattern(gradient) : Gradient(gradient, path);
        }
        else if (ColourOf(ink) is { } colour)
            paint.Color = colour.WithAlpha((byte)(colour.Alpha * alpha / 255));
        else
        {
            // Unknown ink doesn't throw: the shape shows in magenta and the rest is drawn as
            // usual. A reference to a missing id ends here too.
            paint.Color = SKColors.Magenta;
            Log.Error($"{_file}: \"{ink}\" is no colour");
        }
    }

    private static SKShader Gradient(XElement element, SKPath path)
    {
        var stops = element.Elements().Where(stop => stop.Name.LocalName == "stop").ToArray();
        var colours = Array.ConvertAll(stops, ColourOfStop);
        var places = stops.Select(stop => Number(stop, "offset")).ToArray();
        var matrix = SKMatrix.Identity;
        // Unless told otherwise, places are shares of the shape's box, and the matrix stretches
        // them over it. In a box that starts at 10 and is 40 wide, 0.5 lies at 30.
        if (Text(element, "gradientUnits") != "userSpaceOnUse")
        {
            var box = path.TightBounds;
            // A level line has a box without height. The least size keeps the matrix invertible,
            // which the shader needs.
            matrix = SKMatrix.CreateScaleTranslation(Math.Max(box.Width, 0.001f), Math.Max(box.Height, 0.001f), box.Left, box.Top);
        }
        if (element.Name.LocalName == "linearGradient")
        {
            var from = new SKPoint(Number(element, "x1"), Number(element, "y1"));
            var to = new SKPoint(Number(element, "x2", 1), Number(element, "y2"));
            return SKShader.CreateLinearGradient(from, to, colours, places, SKShaderTileMode.Clamp, matrix);
        }
        var centre = new SKPoint(Number(element, "cx", 0.5f), Number(element, "cy", 0.5f));
        return SKShader.CreateRadialGradient(centre, Number(element, "r", 0.5f), colours, places, SKShaderTileMode.Clamp, matrix);
    }

    private static SKColor ColourOfStop(XElement stop)
    {
        var colour = ColourOf(Text(stop, "stop-color") ?? "#000") ?? SKColors.Black;
        // Replaces the alpha of the colour and isn't multiplied with it.
        return colour.WithAlpha((byte)MathF.Round(Number(stop, "stop-opacity", 1) * 255));
    }

    /// <summary>One tile, again and again.</summary>
    private SKShader Pattern(XElement element)
    {
        var tile = SKRect.Create(Number(element, "x"), Number(element, "y"), Number(element, "width"), Number(element, "height"));
        using var recorder = new SKPictureRecorder();
        // The tile's shapes take their look from the pattern and not from the shape it fills. They
        // count towards _depth, so a pattern that fills itself comes to an end.
        DrawChildren(recorder.BeginRecording(tile), element, Inherit(element, new Look("#000")));
        using var picture = recorder.EndRecording();
        return picture.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, SKMatrix.Identity, tile);
    }

    // ---- shapes

    /// <summary>None: it is no shape.</summary>
    private static SKPath? PathOf(XElement element)
    {
        float At(string name) => Number(element, name);
        var kind = element.Name.LocalName;
        if (kind == "path")
            return SKPath.ParseSvgPathData(Text(element, "d") ?? "");
        if (kind is not ("rect" or "circle" or "ellipse" or "line" or "polygon" or "polyline"))
            return null;
        using var path = new SKPathBuilder();
        switch (kind)
        {
            case "rect":
                // A radius that is missing takes the other's value: rx="4" alone gives 4 for both,
                // and neither gives sharp corners.
                var (rx, ry) = (Number(element, "rx", At("ry")), Number(element, "ry", At("rx")));
                path.AddRoundRect(SKRect.Create(At("x"), At("y"), At("width"), At("height")), rx, ry);
                break;
            case "circle":
                path.AddCircle(At("cx"), At("cy"), At("r"));
                break;
            case "ellipse":
                path.AddOval(SKRect.Create(At("cx") - At("rx"), At("cy") - At("ry"), 2 * At("rx"), 2 * At("ry")));
                break;
            case "line":
                path.MoveTo(At("x1"), At("y1"));
                path.LineTo(At("x2"), At("y2"));
                break;
            default:
                // Pairs make the points: "1 2 3 4" gives (1, 2) and (3, 4). Only a polygon gets a
                // closing line, which shows in its stroke.
                var points = Numbers(Text(element, "points")) ?? [];
                path.AddPoly([.. points.Chunk(2).Select(point => new SKPoint(point[0], point[1]))], kind == "polygon");
                break;
        }
        // The path outlives its builder and belongs to the caller, who disposes it.
        return path.Detach();
    }

    /// <summary>
    /// Gathers the shapes that are direct children, or copied by one. Groups are passed over, since
    /// PathOf gives null for them.
    /// </summary>
    private SKPath PathOfAll(XElement clip)
    {
        var all = new SKPathBuilder();
        foreach (var child in clip.Elements())
        {
            var shape = child.Name.LocalName == "use" ? Refer(Text(child, "href")) : child;
            if (shape is null)
                continue;
            using var path = PathOf(shape);
            if (path is null)
                continue;
            var matrix = MatrixOf(shape);
            // The same order as in Draw: the original's transform, then x and y, then the copy's
            // transform. With x="5" and scale(2), a point at 1 goes to 6 and then 12.
            if (shape != child)
                matrix = matrix.PostConcat(SKMatrix.CreateTranslation(Number(child, "x"), Number(child, "y"))).PostConcat(MatrixOf(child));
            all.AddPath(path, matrix);
        }
        return all.Detach();
    }

    // ---- attributes

    private static Look Inherit(XElement element, Look look)
    {
        // What isn't named keeps the value from outside. Opacity, transform and clip-path are left
        // out on purpose: Draw applies them to the whole element, and handing them down would
        // apply them again to each child.
        foreach (var attribute in element.Attributes())
        {
            var value = attribute.Value;
            look = attribute.Name.LocalName switch
            {
                "fill" => look with { Fill = value },
                "stroke" => look with { Stroke = value },
                "stroke-width" => look with { StrokeWidth = Number(value) },
                "fill-opacity" => look with { FillOpacity = Number(value) },
                "stroke-opacity" => look with { StrokeOpacity = Number(value) },
                "stroke-linejoin" => look with { Join = value },
                "stroke-linecap" => look with { Cap = value },
                "stroke-dasharray" => look with { Dashes = value },
                "paint-order" => look with { IsStrokeFirst = value.StartsWith("stroke", StringComparison.Ordinal) },
                "fill-rule" => look with { IsEvenOdd = value == "evenodd" },
                _ => look,
            };
        }
        return look;
    }

    private static void Transform(SKCanvas canvas, XElement element)
    {
        if (element.Attribute("transform") is not null)
            canvas.Concat(MatrixOf(element));
    }

    private static SKMatrix MatrixOf(XElement element)
    {
        var matrix = SKMatrix.Identity;
        // "translate(10 20) scale(2)" falls into "translate(10 20" and "scale(2", so the name and
        // the numbers lie on either side of the open bracket.
        var parts = (Text(element, "transform") ?? "").Split(')', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        foreach (var part in parts)
        {
            var open = part.IndexOf('(');
            var n = Numbers(part[(open + 1)..]) ?? [];
            // The last one written works on a point first: in translate(10) scale(2), 3 becomes 6
            // and then 16. SVG lists a matrix by columns but SKMatrix takes rows, hence a, c, e,
            // b, d, f. Unknown names change nothing.
            matrix = matrix.PreConcat(
                (part[..open].Trim(' ', ','), n) switch
                {
                    ("translate", [var x, ..]) => SKMatrix.CreateTranslation(x, n.Length > 1 ? n[1] : 0),
                    ("scale", [var x, ..]) => SKMatrix.CreateScale(x, n.Length > 1 ? n[1] : x),
                    ("rotate", [var angle]) => SKMatrix.CreateRotationDegrees(angle),
                    ("rotate", [var angle, var x, var y]) => SKMatrix.CreateRotationDegrees(angle, x, y),
                    ("matrix", [var a, var b, var c, var d, var e, var f]) => new SKMatrix(a, c, e, b, d, f, 0, 0, 1),
                    _ => SKMatrix.Identity,
                }
            );
        }
        return matrix;
    }

    private XElement? Refer(string? text)
    {
        // Both "#a" and "url(#a)" lead to the id a. Other text, such as "none", gives null, as
        // does an id that isn't there.
        var sharp = text?.IndexOf('#') ?? -1;
        return text is not null && (sharp == 0 || text.StartsWith("url(", StringComparison.Ordinal))
            ? _byId.GetValueOrDefault(text[(sharp + 1)..].TrimEnd(')'))
            : null;
    }

    /// <summary>
    /// Just two names are known; the rest must be hexadecimal. Null leaves it to the caller what to
    /// show.
    /// </summary>
    private static SKColor? ColourOf(string text) =>
        text switch
        {
            "white" => SKColors.White,
            "black" => SKColors.Black,
            _ => SKColor.TryParse(text, out var colour) ? colour : null,
        };

    /// <summary>
    /// Finds names without a namespace: a copy needs href, as xlink:href isn't seen.
    /// </summary>
    private static string? Text(XElement element, string name) => element.Attribute(name)?.Value;

    /// <summary>
    /// The fallback is for a missing attribute; one that can't be read throws.
    /// </summary>
    private static float Number(XElement element, string name, float otherwise = 0) =>
        Text(element, name) is { } text ? Number(text) : otherwise;

    /// <summary>
    /// "50%" becomes 0.5, a plain share and not a part of the drawing's size. The fixed culture
    /// keeps the point a decimal point on every system, and bad text throws the FormatException
    /// that DrawChildren catches.
    /// </summary>
    private static float Number(string text) =>
        text.EndsWith('%')
            ? float.Parse(text.AsSpan(0, text.Length - 1), CultureInfo.InvariantCulture) / 100
            : float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Null means missing or "none", while blank text gives an empty list. Numbers need a separator
    /// between them: "10-5" throws.
    /// </summary>
    private static float[]? Numbers(string? text)
    {
        if (text is null or "none")
            return null;
        return [.. text.Split([' ', ',', '\n'], StringSplitOptions.RemoveEmptyEntries).Select(Number)];
    }
}
