using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>Which zones are awake. One that wakes gets its colours back from its gate on, like a wave.</summary>
internal sealed class Openness
{
    private const float Soft = 10; // width of the wave

    private readonly Country _country;
    private readonly float[] _shown;
    private readonly float[] _speed;
    private readonly bool[] _isOpen;
    private readonly Vector2[] _gates;

    /// <summary>Rises with every change of the picture.</summary>
    public int Version { get; private set; } = 1;

    public Openness(Country country)
    {
        _country = country;
        var count = country.Zones.Length;
        (_shown, _speed, _isOpen) = (new float[count], new float[count], new bool[count]);
        _gates = [.. country.Zones.Select(GateOf)];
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
        var file = _country.Zones[zone];
        var reach = shown * (MathF.Max(file.Size.X, file.Size.Y) * 1.3f + Soft);
        return Math.Clamp((reach - Vector2.Distance(point, _gates[zone])) / Soft, 0, 1);
    }

    /// <summary>The gate to a zone stands in the one before and has its number.</summary>
    private Vector2 GateOf(ZoneFile zone)
    {
        var name = zone.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        return _country.Zones.SelectMany(other => other.Places).FirstOrDefault(place => place.Kind == "Gate" && place.Name == name)?.At
            ?? zone.Centre;
    }

    /// <summary>Writes it into the alpha of the ground's colours.</summary>
    public void Paint(uint[] colours)
    {
        var (terrain, shares) = (_country.Terrain, _country.Shares);
        var width = terrain.Width / 2;
        SharedWork.Do(
            terrain.Height / 2,
            y =>
            {
                for (var x = 0; x < width; x++)
                {
                    var open = 255f;
                    for (var zone = 0; zone < _shown.Length; zone++)
                        if (_shown[zone] < 1 && shares[zone][y * width + x] is > 0 and var share)
                            open -= share * (1 - At(zone, terrain.Min + new Vector2(x, y) * 2 / Terrain.PerUnit));
                    ref var colour = ref colours[y * width + x];
                    colour = colour & 0xFFFFFF | (uint)MathF.Max(0, open) << 24;
                }
            }
        );
    }
}
