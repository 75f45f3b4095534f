using System.Collections.Concurrent;
using Corvane.Engine.Rendering;

namespace Corvane.Engine.Landscape;

/// <summary>The zones of a chapter, measured and planted. It never changes, so all lands with the same zones share it.</summary>
internal sealed class Country
{
    private static readonly ConditionalCache s_cache = new();

    private readonly Lazy<Plant[][]> _plants;
    private readonly Lazy<Plant[][]> _clouds;
    private readonly Lazy<Pillar[]> _pillars;
    private readonly Lazy<List<GroundSheet>> _sheets;
    private readonly Lazy<byte[][]> _shares;
    private Task<LandPainter.Ready>? _picture;

    public Terrain Terrain { get; }
    public ZoneFile[] Zones => Terrain.Zones;

    /// <summary>For each zone.</summary>
    public Plant[][] Plants => _plants.Value;
    public Plant[][] Clouds => _clouds.Value;
    public List<GroundSheet> Sheets => _sheets.Value;

    /// <summary>Where plants and landmarks stop walkers, on the plan.</summary>
    public Pillar[] Pillars => _pillars.Value;

    /// <summary>How much of each zone is at each texel of the ground's colours.</summary>
    public byte[][] Shares => _shares.Value;

    private Country(ZoneFile[] zones)
    {
        Terrain = new Terrain(zones);
        _plants = new(() => Planting.Grow(Terrain));
        _clouds = new(() => [.. zones.Select(zone => Planting.Clouds(zone).ToArray())]);
        _pillars = new(() => [.. Plants.SelectMany(plants => plants).SelectMany(Planting.FindPillars)]);
        _sheets = new(() => GroundMesh.Build(Terrain));
        _shares = new(() => LandPictures.Shares(Terrain));
    }

    /// <summary>Only a window needs more than distances and what stands in the way.</summary>
    public void Prepare()
    {
        if (Loop.Display is not null)
            _picture ??= Task.Run(() => new LandPainter.Ready(this));
    }

    /// <summary>What its painter sends to the graphics card. It is large, so nobody else keeps it.</summary>
    public Task<LandPainter.Ready> TakePicture()
    {
        Prepare();
        (var picture, _picture) = (_picture!, null);
        return picture;
    }

    /// <param name="paths">Of the zones' files, with blanks between.</param>
    public static Country? Of(string paths)
    {
        var zones = paths.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Assets.Load<ZoneFile>).OfType<ZoneFile>().ToArray();
        return zones.Length == 0 ? null : s_cache.Get(zones);
    }

    /// <summary>Goes with the files from which it was made.</summary>
    private sealed class ConditionalCache
    {
        private readonly System.Runtime.CompilerServices.ConditionalWeakTable<
            ZoneFile,
            ConcurrentDictionary<string, Lazy<Country>>
        > _countries = [];

        public Country Get(ZoneFile[] zones)
        {
            var key = string.Join(' ', zones.Select(zone => zone.Id));
            return _countries.GetOrCreateValue(zones[0]).GetOrAdd(key, _ => new Lazy<Country>(() => new Country(zones))).Value;
        }
    }
}
