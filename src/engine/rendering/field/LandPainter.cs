/*
 * Holds what the graphics card needs for one land and draws it. A Ready is made first; the painter
 * takes it over and sends its pictures one at a time through SendNext, and the other methods count
 * on all of them being there. Prepare then runs once for each picture and fills the Seen list of
 * each kind of plant, which AddShadows and DrawPlants read. The number of those runs also decides
 * which parts of the land may show yet.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Landscape;

namespace Corvane.Engine.Rendering;

/// <summary>Draws the ground and plants of one land: a few sheets and small pictures, one draw for all plants of a kind.</summary>
internal sealed class LandPainter : IDisposable
{
    private const float LedgeFrom = .6f; // as in ground.frag

    private readonly Country _country;
    private readonly List<Sheet> _sheets;
    private readonly List<PlantKind> _kinds;
    private readonly PlantKind? _cloud;
    /// <summary>
    /// Kept after sending, because the ground is painted anew whenever the openness changes.
    /// </summary>
    private readonly uint[] _ground;
    /// <summary>
    /// Let go after the last picture is sent, which also tells SendNext that it is done.
    /// </summary>
    private Ready? _ready;
    private GpuTexture? _groundMap;
    private GpuTexture? _pathMap;
    private GpuTexture? _cliffMap;
    private GpuTexture? _glowMap;
    private GpuTexture? _fields;
    /// <summary>
    /// Which openness, and which version of it, the ground map shows. It starts with null, so the
    /// first Prepare paints in any case.
    /// </summary>
    private (Openness?, int) _painted;
    /// <summary>
    /// Counts the runs of Prepare, not the frames of the game.
    /// </summary>
    private int _frames;

    /// <summary>What takes long; made in the background.</summary>
    public sealed class Ready(Country country)
    {
        public readonly Country Country = country;
        public readonly Half[] Fields = LandPictures.Distances(country.Terrain);
        public readonly uint[] Ground = LandPictures.Colours(country.Terrain, static zone => new(zone.Palette.Ground, 1));
        public readonly uint[] Path = LandPictures.Colours(country.Terrain, static zone => new(zone.Palette.Path, zone.Palette.Blades));
        public readonly uint[] Cliff = LandPictures.Colours(country.Terrain, static zone => new(zone.Palette.Cliff, 1));
        public readonly uint[] Glow = LandPictures.Colours(country.Terrain, static zone => new(zone.Mood.Glow, 1));
        public readonly List<Sheet> Sheets = [.. country.Sheets.Select(static sheet => new Sheet(sheet))];
        /// <summary>
        /// Plants of all zones are thrown together and grouped by model, so a kind is one draw
        /// across the whole land. Models for which there is no kind drop out with OfType.
        /// </summary>
        public readonly List<PlantKind> Kinds =
        [
            .. country
                .Plants.SelectMany(plants => plants)
                .GroupBy(plant => plant.Model)
                .Select(group => PlantKind.Of(group.Key, group))
                .OfType<PlantKind>(),
        ];
        /// <summary>
        /// Starts without copies; PlaceClouds fills in those that are needed.
        /// </summary>
        public readonly PlantKind? Cloud = PlantKind.Of("Cloud", []);
        public readonly byte[][] Shares = country.Shares; // made here, in the background, for Openness
    }

    /// <summary>A piece of the ground, sent to the graphics card when it comes into sight.</summary>
    public sealed class Sheet : IDisposable
    {
        private readonly GroundSheet _form;
        private readonly Vector3 _centre;
        private readonly float _radius;
        /// <summary>
        /// Null until the sheet is first in sight, then kept until Dispose.
        /// </summary>
        private GpuMesh? _mesh;

        public Sheet(GroundSheet form)
        {
            // A box around all corners, then a ball around that box: a flat sheet of 6 by 8 has a
            // radius of 5.
            var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            foreach (var corner in form.Corners)
                (min, max) = (Vector3.Min(min, corner.At), Vector3.Max(max, corner.At));
            (_form, _centre, _radius) = (form, (min + max) / 2, Vector3.Distance(min, max) / 2);
        }

        public GroundKind Kind => _form.Kind;

        public void Draw(in View view, Vector3 origin)
        {
            // The centre is relative to the land, while the view is asked in places of the world.
            if (view.Sees(_centre + origin, _radius))
                (_mesh ??= GpuMesh.Load<GroundVertex>(_form.Corners, [], [new(3, PartKind.Float), new(3, PartKind.Float)])).Draw();
        }

        public void Dispose() => _mesh?.Dispose();
    }

    public LandPainter(Ready ready)
    {
        (_ready, _country, _ground, _cloud, _sheets) = (ready, ready.Country, ready.Ground, ready.Cloud, ready.Sheets);
        // The clouds join the other kinds, so they are sorted out, drawn and freed in the same
        // way.
        _kinds = _cloud is null ? ready.Kinds : [.. ready.Kinds, _cloud];
    }

    /// <summary>Sends one of its pictures to the graphics card. False when all are there.</summary>
    public bool SendNext()
    {
        // Five calls send the five pictures and return true, the fifth included; the sixth returns
        // false. The colours have half the width of the distances.
        if (_ready is not { } ready)
            return false;
        var width = _country.Terrain.Width;
        if (_fields is null)
            _fields = GpuTexture.Load(ready.Fields, width);
        else if (_groundMap is null)
            _groundMap = GpuTexture.Load(ready.Ground, width / 2);
        else if (_pathMap is null)
            _pathMap = GpuTexture.Load(ready.Path, width / 2);
        else if (_cliffMap is null)
            _cliffMap = GpuTexture.Load(ready.Cliff, width / 2);
        else
        {
            _glowMap = GpuTexture.Load(ready.Glow, width / 2);
            _ready = null;
        }
        return true;
    }

    /// <summary>
    /// The first use of a shader takes its time, so a new land comes step by step: first its plants, then one kind of
    /// ground after the other.
    /// </summary>
    private bool HasCome(int step) => _frames > step;

    /// <summary>Finds the plants that are on the picture, and brings clouds and colours up to date.</summary>
    /// <returns>Whether some are still being built.</returns>
    public bool Prepare(in View view, FreeSight? sight, Vector3 origin, Openness openness, bool hasAllGrass)
    {
        // Painting and sending the whole ground happens just when the openness is another one or
        // has a new version. The map exists, as FieldPainter hands out no painter before SendNext
        // is through.
        if (_painted != (openness, openness.Version))
        {
            _painted = (openness, openness.Version);
            openness.Paint(_ground);
            _groundMap!.Update(_ground);
            PlaceClouds(openness);
        }
        // Counted before the steps are asked for: the first run shows neither plants nor ground,
        // the second brings the plants.
        _frames++;
        var isWaiting = !HasCome((int)GroundKind.Deep + 2);
        foreach (var kind in _kinds)
        {
            // Emptied even for kinds that are skipped below, or DrawPlants would show those of the
            // last picture.
            kind.Seen.Clear();
            if (kind.All.Count == 0 || !HasCome(1))
                continue;
            // At low quality every second plant of a small kind is passed over.
            var step = kind.IsSmall && !hasAllGrass ? 2 : 1;
            var all = CollectionsMarshal.AsSpan(kind.All);
            for (var i = 0; i < all.Length; i += step)
            {
                // A reference into the list itself, so the new opening stored below is still there
                // in the next frame. The list must not grow during this loop.
                ref var plant = ref all[i];
                if (!view.Sees(plant.At + origin, kind.Radius * plant.Size))
                    continue;
                // Plants up to the height of a ledge always have ground. Higher ones lose it where
                // the ledge is cut away for the subject; without a sight nothing is cut.
                var hasGround = plant.At.Y <= LedgeFrom || sight?.IsCutAway(plant.At + origin) != true;
                if (kind.HasHole && sight is { } free)
                    plant = plant with
                    {
                        Opened = free.Open(
                            plant.Opened,
                            plant.At + origin,
                            kind.Reach * plant.Size,
                            new Vector2(plant.Cos, -plant.Sin),
                            hasGround
                        ),
                    };
                // A kind with holes stays on the list and opens step by step when its ground goes,
                // while one without is gone at once.
                if (kind.HasHole || hasGround)
                    kind.Seen.Add(plant);
            }
            if (kind.Seen.Count == 0)
                continue;
            if (kind.Body.Mesh is { } mesh)
                mesh.SetCopies(kind.Seen);
            else
            {
                // Keeps the rule that DrawPlants relies on: whatever has plants in Seen has a
                // mesh. It also keeps plants that are not drawn from leaving round shadows.
                kind.Seen.Clear();
                isWaiting = true;
            }
        }
        return isWaiting;
    }

    private void PlaceClouds(Openness openness)
    {
        if (_cloud is null)
            return;
        // Built anew at each change of the openness, so clouds that have gone need no search.
        _cloud.All.Clear();
        for (var zone = 0; zone < _country.Clouds.Length; zone++)
        {
            // A zone that is shown completely has no clouds left.
            if (openness.Shown(zone) == 1)
                continue;
            foreach (var cloud in _country.Clouds[zone])
            {
                // it swells a little, rises and is gone
                var awake = openness.At(zone, Plan.FromWorld(cloud.At));
                // At .5 a cloud is 1.25 higher and has .92 of its size; at .1 it is still slightly
                // larger than at first. Towards 1 the root brings it down to nothing.
                if (awake < 1)
                    _cloud.All.Add(
                        PlantCopy.Of(
                            cloud with
                            {
                                At = cloud.At + new Vector3(0, awake * awake * 5, 0),
                                Size = cloud.Size * MathF.Sqrt(1 - awake) * (1 + awake * .6f),
                            }
                        )
                    );
            }
        }
    }

    /// <summary>Round shadows where there is no picture of them.</summary>
    public void AddShadows(List<Vector4> shadows)
    {
        // Uses what Prepare has just found in sight. Places of plants are relative to the land,
        // which is also the origin of the picture, so they go in unchanged.
        foreach (var kind in _kinds)
            if (!kind.IsSmall && kind != _cloud)
                foreach (var plant in kind.Seen)
                    if (plant.At.Y > Terrain.Deep)
                        shadows.Add(new Vector4(plant.At, kind.Foot * plant.Size));
    }

    /// <summary>What all things on this land ask the ground about.</summary>
    public void Share(ShaderProgram program)
    {
        var terrain = _country.Terrain;
        // FieldPainter.Use binds a white pixel in the same slot when no painter is there.
        program.Set("groundMap", _groundMap!.Id, Slots.GroundMap);
        program.Set("area", new Vector4(terrain.Min, Terrain.PerUnit / terrain.Width, Terrain.PerUnit / terrain.Height));
    }

    /// <summary>
    /// The same step that Prepare waits for, so this turns true in the run that first fills the
    /// lists.
    /// </summary>
    public bool HasPlants => HasCome(1);

    /// <param name="most">Of each kind.</param>
    public void DrawPlants(int most, bool onlyOutlined)
    {
        foreach (var kind in _kinds)
            if (kind.Seen.Count > 0 && !(onlyOutlined && kind.IsSmall))
                kind.Body.Mesh!.Draw(most);
    }

    /// <summary>
    /// The two added steps put the ground behind the plants: a kind with the number 0 comes in the
    /// third run.
    /// </summary>
    public bool Has(GroundKind kind) => HasCome((int)kind + 2);

    public void DrawGround(GroundKind kind, ShaderProgram program, GpuTexture marks, in View view, Vector3 origin)
    {
        // The program has to be in use already, with the view of the shot set.
        program.Set("fields", _fields!.Id, Slots.Fields);
        program.Set("pathMap", _pathMap!.Id, Slots.PathMap);
        program.Set("cliffMap", _cliffMap!.Id, Slots.CliffMap);
        program.Set("glowMap", _glowMap!.Id, Slots.GlowMap);
        program.Set("marks", marks.Id, Slots.Marks);
        foreach (var sheet in _sheets)
            if (sheet.Kind == kind)
                sheet.Draw(view, origin);
    }

    public void Dispose()
    {
        foreach (var sheet in _sheets)
            sheet.Dispose();
        // Includes the clouds, which the constructor added to the kinds.
        foreach (var kind in _kinds)
            kind.Body.Dispose();
        // Some are still null if the land is left before all were sent.
        foreach (var texture in (ReadOnlySpan<GpuTexture?>)[_groundMap, _pathMap, _cliffMap, _glowMap, _fields])
            texture?.Dispose();
    }
}
