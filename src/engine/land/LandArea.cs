/*
 * Answers in world coordinates where one can walk, by taking points to the plan, asking the
 * terrain there and keeping the border to shut zones.
 */
using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>Where one can walk on a land. Can still be measured when the land itself is gone.</summary>
internal sealed class LandArea(Country country, Openness openness, Vector3 position) : IWalkArea
{
    private readonly Terrain _terrain = country.Terrain;

    public Vector2 Min => Corner(Vector2.Min);
    public Vector2 Max => Corner(Vector2.Max);

    private Vector2 Corner(Func<Vector2, Vector2, Vector2> choose)
    {
        var (min, max) = (_terrain.Min, _terrain.Max);
        // The plan is turned against the world, so any of its four corners can be the outermost.
        return new[] { min, max, new Vector2(min.X, max.Y), new Vector2(max.X, min.Y) }.Select(ToWorld).Aggregate(choose);
    }

    private Vector2 ToWorld(Vector2 point) => Navigation.Flat(Plan.ToWorld(point) + position);

    /// <summary>Nobody walks into a zone that sleeps.</summary>
    public float Room(float x, float z)
    {
        var point = Plan.FromWorld(new Vector3(x, 0, z) - position);
        var room = _terrain.Room(point);
        // Already off the walkable ground, so the zones cannot change the answer.
        if (room < 0)
            return room;
        var (open, shut) = (float.MaxValue, float.MaxValue);
        for (var zone = 0; zone < _terrain.Zones.Length; zone++)
        {
            ref var nearest = ref openness.IsOpen(zone) ? ref open : ref shut;
            nearest = MathF.Min(nearest, _terrain.ToZone(zone, point));
        }
        // Falls to 0 halfway between open and shut: distances of 2 and 6 leave 2, equal ones 0.
        // With no shut zone the second value is huge and room decides.
        return MathF.Min(room, (shut - open) / 2);
    }

    public IEnumerable<Pillar> Pillars => country.Pillars.Select(pillar => pillar with { Centre = ToWorld(pillar.Centre) });
}
