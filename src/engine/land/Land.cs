using System.Numerics;
using Corvane.Engine.Landscape;
using Corvane.Engine.Rendering;

namespace Corvane.Engine;

/// <summary>The ground, plants and places of a chapter's zones.</summary>
public sealed class Land : SceneComponent, IPrepared
{
    private const float Sight = 120; // beyond its edge it is still in the picture
    private const float Thick = 4;

    private readonly Dictionary<int, Collider[]> _grounds = [];
    private bool _isLooked; // for its files
    private bool _isAreaOld;

    /// <summary>Paths of the zones' files, with blanks between.</summary>
    [Set]
    public string Zones
    {
        get;
        set { (field, _isLooked) = (value, false); }
    } = "";

    internal Country? Country
    {
        get
        {
            if (_isLooked)
                return field;
            _isLooked = true;
            return field = Country.Of(Zones);
        }
        private set;
    }

    internal Openness? Openness
    {
        get => field ??= Country is { } country ? new Openness(country) : null;
        private set;
    }

    /// <summary>A waking zone gets its colours back from its gate on; clouds drift off and the way is free.</summary>
    public void SetOpen(int zone, bool isOpen, float seconds = 0)
    {
        if (Find(zone) is not (>= 0 and var index) || Openness!.IsOpen(index) == isOpen)
            return;
        Openness.Set(index, isOpen, seconds);
        _isAreaOld = true;
    }

    public bool IsOpen(int zone) => Find(zone) is >= 0 and var index && Openness!.IsOpen(index);

    /// <summary>What a ray or a drop hits there. Between the zones lies ground that belongs to none.</summary>
    public IReadOnlyList<Collider> GroundOf(int zone) => _grounds.GetValueOrDefault(zone) ?? [];

    void IPrepared.Prepare() => Country.Of(Zones)?.Prepare();

    protected override void OnCreate()
    {
        if (Country is not { } country)
            return;
        var terrain = country.Terrain;
        var middle = (terrain.Min + terrain.Max) / 2;
        AddBlock("Ground", Plan.ToWorld(middle, -.05f - Thick / 2)).LocalTurn = new Vector3(0, Plan.Yaw, 0);
        var everywhere = Object.Child("Ground")!.Add<Collider>();
        everywhere.Size = new Vector3(terrain.Max.X - terrain.Min.X, Thick, terrain.Max.Y - terrain.Min.Y);

        foreach (var zone in country.Zones)
            _grounds[zone.Id] =
            [
                AddBlock(zone.Name, zone.Border.Where((_, i) => i % 4 == 0), -Thick, 0),
                .. zone.Ledges.Select(ledge => AddBlock("Ledge", ledge.Points.Where((_, i) => i % 4 == 0), -Thick, ledge.Height)),
            ];
    }

    private SceneObject AddBlock(string name, Vector3 place) => new(name, Object, Object.Layer) { LocalPosition = place };

    private Collider AddBlock(string name, IEnumerable<Vector2> outline, float bottom, float top)
    {
        var block = AddBlock(name, new Vector3(0, (bottom + top) / 2, 0)).Add<Collider>();
        block.Height = top - bottom;
        block.Outline = [.. outline.Select(point => Plan.ToWorld(point)).Select(point => new Vector2(point.X, point.Z))];
        block.Shape = Shape.Outline;
        return block;
    }

    protected override void OnEnable()
    {
        Field.Lands.Add(this);
        RenewArea();
    }

    protected override void OnDisable()
    {
        Field.Lands.Remove(this);
        Navigation.SetArea(null);
    }

    private void RenewArea()
    {
        _isAreaOld = false;
        Navigation.SetArea(Country is { } country ? new LandArea(country, Openness!, Object.Position) : null);
    }

    /// <summary>Its fields are large, and somebody may remember a thing of a scene that is gone.</summary>
    protected override void OnDestroy() => (Country, Openness) = (null, null);

    protected override void OnUpdate()
    {
        Openness?.Go(Time.Delta);
        if (_isAreaOld)
            RenewArea();
    }

    private int Find(int zone)
    {
        var index = Country is { } country ? Array.FindIndex(country.Zones, file => file.Id == zone) : -1;
        if (index < 0)
            Log.Error($"{this} has no zone {zone}");
        return index;
    }

    /// <summary>Where a point of the world lies on the plan.</summary>
    internal Vector2 OnPlan(Vector3 point) => Plan.FromWorld(point - Object.Position);

    /// <summary>How high the ground is there.</summary>
    public float HeightAt(Vector3 point)
    {
        if (Country is not { } country || OnPlan(point) is var place && country.Terrain.At(country.Terrain.Ledge, place) > 0)
            return Object.Position.Y;
        return Object.Position.Y + country.Zones[country.Terrain.ZoneAt(place)].HeightAt(place);
    }

    internal bool IsNear(Vector3 eye)
    {
        if (Country is not { } country)
            return false;
        var (point, reach) = (OnPlan(eye), new Vector2(Sight));
        var (min, max) = (country.Terrain.Min - reach, country.Terrain.Max + reach);
        return MathF.Abs(eye.Y - Object.Position.Y) < 500 && point.X > min.X && point.Y > min.Y && point.X < max.X && point.Y < max.Y;
    }
}
