using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Lies over a zone that opens with a level of the player, and stops who is younger.</summary>
public class LockZone : BehaviourBase
{
    // a glance ahead must meet it before the ground, and before the feet stop
    private const float HEIGHT = 0.6f;
    private const float OVERHANG = 4.5f;

    private static readonly Dictionary<Collider, LockZone> _identifierDict = Restart.Emptied(new Dictionary<Collider, LockZone>());

    /// <summary>None: as large as the zone.</summary>
    [Set]
    private Collider? _col = null;

    /// <summary>-1: the zone to which it belongs.</summary>
    [Set]
    private int _id = -1;

    private Vector3? _middle; // of the zone

    public int RequireLevel { get; private set; } = -1;

    public static LockZone? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var zone) ? zone.Alive() : null;

    /// <summary>Whoever has slipped onto the edge, past the post of a gate, may leave it again.</summary>
    public bool IsWayIn(Vector3 place, Vector3 way) => _middle is not { } middle || Vector3.Dot(way, middle - place) > 0;

    protected override void OnStart()
    {
        if (_id == -1)
            _id = GetInParents<Zone>(includeInactive: true).Alive()?.ID ?? -1;
        if (_id != 0)
        {
            if (StaticsZone.Get(_id) is not { } def)
            {
                Log.Error($"name({Name}), id({_id}), position({Object.Position})의 데이터가 없습니다.");
                return;
            }
            RequireLevel = def.UnlockLevel;
        }
        var collider = _col;
        if (SceneObject.Find<Land>()?.GroundOf(_id) is [var ground, ..])
        {
            var middle = ground.Outline.Aggregate(Vector2.Add) / ground.Outline.Count;
            _middle = ground.Object.Position + new Vector3(middle.X, 0, middle.Y);
            collider = _col.Alive() ?? CoverZone(ground, middle);
        }
        if (collider.Exists())
            _identifierDict[collider] = this;
    }

    protected override void OnDestroy()
    {
        foreach (var (collider, zone) in _identifierDict)
            if (zone == this)
                _identifierDict.Remove(collider);
    }

    private Collider? CoverZone(Collider ground, Vector2 middle)
    {
        var outline = ground.Outline.Select(corner => corner + Vector2.Normalize(corner - middle) * OVERHANG);
        Object.Position = ground.Object.Position;
        return Object.Add(
                new Collider
                {
                    Outline = [.. outline],
                    Height = ground.Height + 2 * HEIGHT,
                    Shape = Shape.Outline,
                }
            ) as Collider;
    }
}
