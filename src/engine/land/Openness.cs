using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>Which zones are awake. One that wakes gets its colours back from its gate on, like a wave.</summary>
internal sealed class Openness
{
    private const float Soft = 10; // width of the wave

    private readonly Terrain _terrain;
    private readonly byte[]?[] _shares;     // of each zone at each texel; made when it first sleeps
    private readonly float[] _shown, _speed;
    private readonly bool[] _isOpen;
    private readonly Vector2[] _gates;
    private readonly int _width, _height;

    /// <summary>Rises with every change of the picture.</summary>
    public int Version { get; private set; } = 1;

    public Openness(Terrain terrain)
    {
        _terrain = terrain;
        (_width, _height) = (terrain.Width / 2, terrain.Height / 2);
        var count = terrain.Zones.Length;
        (_shares, _shown, _speed, _isOpen) = (new byte[]?[count], new float[count], new float[count], new bool[count]);
        _gates = [.. terrain.Zones.Select(GateOf)];
        Array.Fill(_shown, 1);
        Array.Fill(_isOpen, true);
    }

    public bool IsOpen(int zone) => _isOpen[zone];

    /// <summary>From 0, asleep, to 1, awake.</summary>
    public float Shown(int zone) => _shown[zone];

    public void Set(int zone, bool isOpen, float seconds)
    {
        _isOpen[zone] = isOpen;
        _speed[zone] = seconds > 0 ? (isOpen ? 1 : -1) / seconds : 0;
        if (seconds <= 0 && _shown[zone] != (isOpen ? 1 : 0))
        {
            _shown[zone] = isOpen ? 1 : 0;
            Version++;
        }
    }

    public void Go(float seconds)
    {
        for (var zone = 0; zone < _shown.Length; zone++)
        {
            if (_speed[zone] == 0)
                continue;
            _shown[zone] = Math.Clamp(_shown[zone] + _speed[zone] * seconds, 0, 1);
            if (_shown[zone] is 0 or 1)
                _speed[zone] = 0;
            Version++;
        }
    }

    /// <summary>How awake a point of a zone is.</summary>
    public float At(int zone, Vector2 point)
    {
        var shown = _shown[zone];
        if (shown is 0 or 1)
            return shown;
        var file = _terrain.Zones[zone];
        var reach = shown * (MathF.Max(file.Size.X, file.Size.Y) * 1.3f + Soft);
        return Math.Clamp((reach - Vector2.Distance(point, _gates[zone])) / Soft, 0, 1);
    }

    /// <summary>The gate to a zone stands in the one before and has its number.</summary>
    private Vector2 GateOf(ZoneFile zone)
    {
        var name = zone.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        return _terrain.Zones.SelectMany(other => other.Places).FirstOrDefault(place => place.Kind == "Gate" && place.Name == name)?.At ?? zone.Centre;
    }

    /// <summary>Writes it into the alpha of the ground's colours.</summary>
    public void Paint(uint[] colours)
    {
        Parallel.For(0, _height, y =>
        {
            for (var x = 0; x < _width; x++)
            {
                var open = 255f;
                for (var zone = 0; zone < _shown.Length; zone++)
                    if (_shown[zone] < 1 && (_shares[zone] ?? Shares(zone))[y * _width + x] is > 0 and var share)
                        open -= share * (1 - At(zone, _terrain.Min + new Vector2(x, y) * 2 / Terrain.PerUnit));
                ref var colour = ref colours[y * _width + x];
                colour = colour & 0xFFFFFF | (uint)MathF.Max(0, open) << 24;
            }
        });
    }

    private byte[] Shares(int zone)
    {
        lock (_shares)
        {
            if (_shares[zone] is { } known)
                return known;
            var shares = new byte[_width * _height];
            Span<float> all = stackalloc float[_shown.Length];
            for (var i = 0; i < shares.Length; i++)
            {
                _terrain.Shares(i / _width * 2 * _terrain.Width + i % _width * 2, all, 1);
                shares[i] = (byte)(all[zone] * 255);
            }
            return _shares[zone] = shares;
        }
    }
}
