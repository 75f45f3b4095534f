using System.Globalization;
using System.Numerics;
using System.Xml;
using SkiaSharp;

namespace Corvane.Engine;

/// <summary>A drawing, made at the size at which it is needed.</summary>
public sealed class Sprite
{
    public string Path { get; internal init; } = "";
    public Vector2 Size { get; internal init; }

    /// <summary>Borders that do not stretch: left, top, right, bottom.</summary>
    public Vector4 Slice { get; internal init; }

    /// <summary>How sharply it is drawn. Soft shades need few pixels.</summary>
    public float Detail { get; internal init; } = 1;

    /// <summary>The drawing itself. None: a plain area.</summary>
    internal AssetFile? File { get; init; }

    /// <summary>Of whom it is a picture. None: it has a drawing.</summary>
    internal Portrait? Portrait { get; init; }

    /// <summary>Kept once it is read, as the next size will come.</summary>
    internal SKPicture? Drawing { get; set; }

    /// <summary>Is being drawn beside the game.</summary>
    internal Rendering.Painting? Painting { get; set; }

    /// <summary>For each size at which it was drawn lately.</summary>
    internal List<Rendering.AtlasPicture> Pictures { get; } = [];

    /// <summary>Nothing is seen through it. False also until it is drawn.</summary>
    internal bool IsSolid => Pictures.Exists(static picture => picture is { IsSolid: true, IsThere: true });

    /// <summary>Draws it beside the game, so that it is there when it is shown.</summary>
    /// <param name="size">As large as it will be, in units of the interface.</param>
    public void Prepare(Vector2 size)
    {
        if (Loop.Display is null)
            return;
        Portrait?.Take(Portrait.Round(size * Interface.Sharpness));
        if (File is not null)
            Painting ??= Rendering.Painting.Of(this, Rendering.Painting.Round(size * Interface.Sharpness * Detail)).Begin();
    }

    /// <summary>Only its measures; the drawing is read when it is drawn first.</summary>
    public static Sprite Read(AssetFile file)
    {
        using var stream = file.Open();
        using var reader = XmlReader.Create(stream, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore });
        try
        {
            reader.MoveToContent();
            var box = Numbers(reader.GetAttribute("viewBox"), 4);
            var width = Numbers(reader.GetAttribute("width"), 1) is { } w ? w[0] : box?[2];
            var height = Numbers(reader.GetAttribute("height"), 1) is { } h ? h[0] : box?[3];
            if (reader.LocalName != "svg" || !(width > 0 && height > 0))
                throw new FormatException($"{file.Name}:1: is no drawing with a width and a height");
            var slice = Numbers(reader.GetAttribute("data-slice"), 4);
            return new Sprite
            {
                Path = file.Path,
                File = file,
                Size = new Vector2(width.Value, height.Value),
                Detail = Numbers(reader.GetAttribute("data-detail"), 1) is [> 0 and var detail] ? detail : 1,
                Slice = slice is null ? default : new Vector4(slice),
            };
        }
        catch (XmlException error)
        {
            throw new FormatException($"{file.Name}:{error.LineNumber}: {error.Message}");
        }
    }

    private static float[]? Numbers(string? text, int count)
    {
        var numbers = text
            ?.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : float.NaN)
            .ToArray();
        return numbers?.Length == count && !numbers.Any(float.IsNaN) ? numbers : null;
    }
}
