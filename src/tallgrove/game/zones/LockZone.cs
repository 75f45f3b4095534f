using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Lies over a zone that opens with a level of the player, and stops who is younger.</summary>
public class LockZone : BehaviourBase
{
    private const float HEIGHT = 0.6f, OVERHANG = 4.5f; // a glance ahead must meet it before the ground, and before the feet stop

    private static readonly Dictionary<Collider, LockZone> _identifierDict = Restart.Emptied(new Dictionary<Collider, LockZone>());

    /// <summary>None: as large as the zone.</summary>
    [Set] private Collider? _col = null;

    /// <summary>-1: the zone to which it belongs.</summary>
    [Set] private int _id = -1;

    public int RequireLevel { get; private set; } = -1;

    public static LockZone? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var zone) ? zone.Alive() : null;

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
        if ((_col.Alive() ?? CoverZone()).Exists(out var collider))
            _identifierDict[collider] = this;
    }

    protected override void OnDestroy()
    {
        foreach (var (collider, zone) in _identifierDict)
            if (zone == this)
                _identifierDict.Remove(collider);
    }

    private Collider? CoverZone()
    {
        if (SceneObject.Find<Land>()?.GroundOf(_id) is not [var ground, ..])
            return null;
        var middle = ground.Outline.Aggregate(Vector2.Add) / ground.Outline.Count;
        var outline = ground.Outline.Select(corner => corner + Vector2.Normalize(corner - middle) * OVERHANG);
        Object.Position = ground.Object.Position;
        return Object.Add(new Collider { Outline = [.. outline], Height = ground.Height + 2 * HEIGHT, Shape = Shape.Outline }) as Collider;
    }
}
