using System.Numerics;
using Corvane.Engine.Landscape;
using Corvane.Engine.Models;

namespace Corvane.Engine.Rendering;

/// <summary>Draws the ground and plants of one land: a few sheets and small pictures, one draw for all plants of a kind.</summary>
internal sealed class LandPainter : IDisposable
{
    private const string Folder = "World/";
    private const float Small = 1.6f; // grass and flowers need no rim

    private readonly Country _country;
    private readonly Openness _openness;
    private readonly List<(GroundKind Kind, GpuMesh Mesh, Vector3 Centre, float Radius)> _sheets = [];
    private readonly List<Kind> _kinds = [];
    private readonly Kind? _cloud;
    private readonly uint[] _ground;
    private readonly GpuTexture _groundMap, _pathMap, _cliffMap, _fields;
    private int _openVersion;

    /// <summary>All plants of one model.</summary>
    private sealed class Kind(Task<ModelMesh> built, ModelShape shape)
    {
        public readonly float Radius = Vector3.Max(Vector3.Abs(shape.Bounds.Low), Vector3.Abs(shape.Bounds.High)).Length();
        public readonly List<Copy> All = [], Seen = [];
        public GpuMesh? Mesh;

        public bool IsSmall => Radius < Small;

        public bool IsReady()
        {
            if (Mesh is null && built.IsCompletedSuccessfully)
                Mesh = BodyMesh.Load(built.Result, new Part(4, PartKind.Float), new Part(4, PartKind.Float));
            return Mesh is not null;
        }
    }

    /// <summary>As plant.vert wants it: place and size, sine and cosine of its turn, tint, sway.</summary>
    private readonly record struct Copy(Vector3 At, float Size, float Sin, float Cos, float Tint, float Sway)
    {
        public static Copy Of(in Plant plant)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(plant.Turn));
            var tint = Vector3.Clamp(plant.Tint, Vector3.Zero, Vector3.One) * 255;
            return new(plant.At, plant.Size, sin, cos, MathF.Round(tint.X) + MathF.Round(tint.Y) * 256 + MathF.Round(tint.Z) * 65536, plant.Sway);
        }
    }

    /// <summary>What takes long; made in the background.</summary>
    public sealed record Ready(Half[] Fields, uint[] Ground, uint[] Path, uint[] Cliff, Country Country)
    {
        public static Ready Make(Country country)
        {
            _ = (country.Sheets, country.Plants, country.Clouds);
            var terrain = country.Terrain;
            return new Ready(LandPictures.Distances(terrain), LandPictures.Colours(terrain, palette => palette.Ground),
                LandPictures.Colours(terrain, palette => palette.Path), LandPictures.Colours(terrain, palette => palette.Cliff), country);
        }
    }

    public LandPainter(Ready ready, Openness openness)
    {
        (_country, _openness, _ground) = (ready.Country, openness, ready.Ground);
        var terrain = _country.Terrain;
        _fields = GpuTexture.Load(ready.Fields, terrain.Width);
        _groundMap = GpuTexture.Load(ready.Ground, terrain.Width / 2);
        _pathMap = GpuTexture.Load(ready.Path, terrain.Width / 2);
        _cliffMap = GpuTexture.Load(ready.Cliff, terrain.Width / 2);

        foreach (var (kind, corners) in _country.Sheets)
        {
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var corner in corners)
                (min, max) = (Vector3.Min(min, corner.At), Vector3.Max(max, corner.At));
            _sheets.Add((kind, GpuMesh.Load<GroundVertex>(corners, [], [new(3, PartKind.Float), new(3, PartKind.Float)]), (min + max) / 2, Vector3.Distance(min, max) / 2));
        }

        foreach (var group in _country.Plants.SelectMany(plants => plants).GroupBy(plant => plant.Model))
            if (KindOf(group.Key) is { } kind)
            {
                kind.All.AddRange(group.Select(plant => Copy.Of(plant)));
                _kinds.Add(kind);
            }
        if ((_cloud = KindOf("Cloud")) is not null)
            _kinds.Add(_cloud);
    }

    private static Kind? KindOf(string model) =>
        Assets.Load<ModelFile>(Folder + model)?.TryWith("") is { } shape ? new Kind(shape.Mesh, shape) : null;

    /// <summary>Finds the plants that are on the picture, and brings clouds and colours up to date.</summary>
    /// <returns>Whether some are still being built.</returns>
    public bool Prepare(in View view, Vector3 origin, bool hasAllGrass)
    {
        if (_openVersion != _openness.Version)
        {
            _openVersion = _openness.Version;
            _openness.Paint(_ground);
            _groundMap.Update(_ground);
            PlaceClouds();
        }
        var isWaiting = false;
        foreach (var kind in _kinds)
        {
            kind.Seen.Clear();
            if (!kind.IsReady())
            {
                isWaiting |= kind.All.Count > 0;
                continue;
            }
            var step = kind.IsSmall && !hasAllGrass ? 2 : 1;
            for (var i = 0; i < kind.All.Count; i += step)
            {
                var plant = kind.All[i];
                if (view.Sees(plant.At + origin, kind.Radius * plant.Size))
                    kind.Seen.Add(plant);
            }
            kind.Mesh!.SetCopies(kind.Seen);
        }
        return isWaiting;
    }

    private void PlaceClouds()
    {
        if (_cloud is null)
            return;
        _cloud.All.Clear();
        for (var zone = 0; zone < _country.Clouds.Length; zone++)
        {
            if (_openness.Shown(zone) == 1)
                continue;
            foreach (var cloud in _country.Clouds[zone])
            {
                // it swells a little, rises and is gone
                var awake = _openness.At(zone, Plan.FromWorld(cloud.At));
                if (awake < 1)
                    _cloud.All.Add(Copy.Of(cloud with { At = cloud.At + new Vector3(0, awake * awake * 5, 0), Size = cloud.Size * MathF.Sqrt(1 - awake) * (1 + awake * .6f) }));
            }
        }
    }

    /// <summary>Round shadows where there is no picture of them.</summary>
    public void AddShadows(List<Vector4> shadows)
    {
        foreach (var kind in _kinds)
            if (!kind.IsSmall && kind != _cloud)
                foreach (var plant in kind.Seen)
                    if (plant.At.Y > Terrain.Deep)
                        shadows.Add(new Vector4(plant.At, kind.Radius * plant.Size * .6f));
    }

    /// <summary>What all things on this land ask the ground about.</summary>
    public void Share(ShaderProgram program)
    {
        var terrain = _country.Terrain;
        program.Set("groundMap", _groundMap.Id, Slots.GroundMap);
        program.Set("area", new Vector4(terrain.Min, Terrain.PerUnit / terrain.Width, Terrain.PerUnit / terrain.Height));
    }

    public void DrawPlants(bool onlyOutlined = false)
    {
        foreach (var kind in _kinds)
            if (kind.Seen.Count > 0 && !(onlyOutlined && kind.IsSmall))
                kind.Mesh!.Draw();
    }

    public void DrawGround(GroundKind kind, ShaderProgram program, GpuTexture marks, in View view, Vector3 origin)
    {
        program.Set("fields", _fields.Id, Slots.Fields);
        program.Set("pathMap", _pathMap.Id, Slots.PathMap);
        program.Set("cliffMap", _cliffMap.Id, Slots.CliffMap);
        program.Set("marks", marks.Id, Slots.Marks);
        foreach (var (own, mesh, centre, radius) in _sheets)
            if (own == kind && view.Sees(centre + origin, radius))
                mesh.Draw();
    }

    public void Dispose()
    {
        foreach (var (_, mesh, _, _) in _sheets)
            mesh.Dispose();
        foreach (var kind in _kinds)
            kind.Mesh?.Dispose();
        foreach (var texture in (ReadOnlySpan<GpuTexture>)[_groundMap, _pathMap, _cliffMap, _fields])
            texture.Dispose();
    }
}
