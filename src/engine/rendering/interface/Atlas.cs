using System.Numerics;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>A sprite or letter that was drawn at one size, and where it lies.</summary>
internal sealed class AtlasPicture
{
    private readonly int _age;

    /// <summary>None: there is nothing to be seen, as of a blank.</summary>
    public AtlasPage? Page { get; }

    /// <summary>Upper left and lower right corner, as shares of the texture.</summary>
    public Vector4 Area { get; }

    /// <summary>In pixels. The offset leads from where a letter stands to its upper left corner.</summary>
    public Vector2 Size { get; }
    public Vector2 Offset { get; init; }

    /// <summary>It has no holes.</summary>
    public bool IsSolid { get; set; }

    /// <summary>False: its place was needed for others.</summary>
    public bool IsThere => Page is null || Page.Age == _age;

    public static readonly AtlasPicture Nothing = new(null, 0, 0, default);

    public AtlasPicture(AtlasPage? page, int x, int y, Vector2 size)
    {
        (Page, Size) = (page, size);
        if (page is null)
            return;
        _age = page.Age;
        var (start, sheet) = (page.Start + new Vector2(x, y), page.Sheet.Size);
        Area = new Vector4(start / sheet, (start.X + size.X) / sheet.X, (start.Y + size.Y) / sheet.Y);
    }
}

/// <summary>A texture that holds some pages: what lies in one is drawn together.</summary>
internal sealed unsafe class AtlasSheet(int width, int height) : IDisposable
{
    public uint Texture { get; } = Load(width, height);
    public Vector2 Size { get; } = new(width, height);

    private static uint Load(int width, int height)
    {
        var texture = new Texture2D
        {
            Id = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1),
            Width = width,
            Height = height,
            Mipmaps = 1,
        };
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        return texture.Id;
    }

    public void Write(int x, int y, int pictureWidth, int pictureHeight, uint[] pixels)
    {
        fixed (uint* data = pixels)
            Rlgl.UpdateTexture(Texture, x, y, pictureWidth, pictureHeight, PixelFormat.UncompressedR8G8B8A8, data);
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);
}

/// <summary>A part of a sheet that is filled row by row, each row with pictures of about one height.</summary>
internal sealed class AtlasPage(AtlasSheet sheet, int left, int top, int width, int height)
{
    private const int RowStep = 8;

    private readonly List<(int Y, int Height, int End)> _rows = [];
    private int _bottom;

    public AtlasSheet Sheet => sheet;
    public Vector2 Start { get; } = new(left, top);

    /// <summary>Rises when all in it goes.</summary>
    public int Age { get; private set; }
    public int LastUsed { get; set; } = Time.Frame;

    public bool TryPlace(int pictureWidth, int pictureHeight, out int x, out int y)
    {
        var best = -1;
        for (var i = 0; i < _rows.Count; i++)
            if (
                _rows[i].Height >= pictureHeight
                && _rows[i].End + pictureWidth <= width
                && (best < 0 || _rows[i].Height < _rows[best].Height)
            )
                best = i;
        var rowHeight = Math.Min((pictureHeight + RowStep - 1) / RowStep * RowStep, height);
        var hasRoom = _bottom + rowHeight <= height && pictureWidth <= width;
        if (hasRoom && (best < 0 || _rows[best].Height > rowHeight * 1.3f))
        {
            _rows.Add((_bottom, rowHeight, 0));
            _bottom += rowHeight;
            best = _rows.Count - 1;
        }
        (x, y) = (0, 0);
        if (best < 0)
            return false;
        (x, y) = (_rows[best].End, _rows[best].Y);
        _rows[best] = _rows[best] with { End = x + pictureWidth };
        LastUsed = Time.Frame;
        return true;
    }

    public void Write(int x, int y, int pictureWidth, int pictureHeight, uint[] pixels) =>
        sheet.Write(left + x, top + y, pictureWidth, pictureHeight, pixels);

    public void Empty()
    {
        _rows.Clear();
        _bottom = 0;
        Age++;
    }
}

/// <summary>All letters and sprites that were drawn lately. When it is full, what was not seen for longest goes.</summary>
internal sealed class Atlas : IDisposable
{
    /// <summary>A sheet stays just below 32 MB: more than that <see cref="HeldMemory"/> cannot hold.</summary>
    private const int PageSize = 1020;
    private const int Across = 4;
    private const int InSheet = 8;
    private const int Largest = PageSize;
    private const int KeptFrames = 120;

    private readonly List<AtlasSheet> _sheets = [];
    private readonly List<AtlasPage> _pages = [];
    private readonly List<AtlasPage> _large = [];

    /// <summary>Larger windows have larger pictures.</summary>
    private static int MostPages => Interface.Sharpness > 1 ? 2 * InSheet : InSheet;

    /// <summary>Before a page is emptied that this frame may still need.</summary>
    public event Action? Emptying;

    public AtlasPage Place(int width, int height, out int x, out int y)
    {
        if (width > Largest || height > Largest)
            return PlaceLarge(width, height, out x, out y);
        foreach (var page in _pages)
            if (page.TryPlace(width, height, out x, out y))
                return page;
        if (_pages.Count < MostPages)
            _pages.Add(NewPage());
        else
        {
            var oldest = _pages.MinBy(page => page.LastUsed)!;
            Emptying?.Invoke();
            oldest.Empty();
            _pages.Remove(oldest);
            _pages.Add(oldest);
        }
        _pages[^1].TryPlace(width, height, out x, out y);
        return _pages[^1];
    }

    private AtlasPage NewPage()
    {
        var place = _pages.Count % InSheet;
        if (place == 0)
            _sheets.Add(new AtlasSheet(Across * PageSize, InSheet / Across * PageSize));
        return new AtlasPage(_sheets[^1], place % Across * PageSize, place / Across * PageSize, PageSize, PageSize);
    }

    /// <summary>Pages of their own, which go as soon as nobody shows them.</summary>
    private AtlasPage PlaceLarge(int width, int height, out int x, out int y)
    {
        for (var i = _large.Count - 1; i >= 0; i--)
            if (_large[i].LastUsed < Time.Frame - KeptFrames)
            {
                _large[i].Empty();
                _large[i].Sheet.Dispose();
                _large.RemoveAt(i);
            }
        var page = new AtlasPage(new AtlasSheet(width, height), 0, 0, width, height);
        page.TryPlace(width, height, out x, out y);
        _large.Add(page);
        return page;
    }

    public void Dispose()
    {
        foreach (var page in _pages.Concat(_large))
            page.Empty();
        foreach (var sheet in _sheets.Concat(_large.Select(static page => page.Sheet)))
            sheet.Dispose();
    }
}
