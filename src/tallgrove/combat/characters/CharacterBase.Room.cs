using System.Numerics;

namespace Tallgrove.Combat;

public abstract partial class CharacterBase
{
    private const float ELBOW_ROOM = 1.4f;
    private const float MAKE_ROOM_SPEED = 5;
    private const float FREE_SHARE_OF_REACH = 0.8f;
    private const float SURE_SHARE_OF_REACH = 0.95f;

    /// <summary>
    /// All who fight the same one run to the same spot, and would stand in each other there. Nobody is pushed out of his reach.
    /// </summary>
    protected void MakeRoom(float reach)
    {
        if (!_target.Exists(out var target) || !_agent.Exists() || !_col.Exists())
            return;
        var way = GetWayApart(target);
        if (way == default)
            return;
        var outwards = (Object.Position - target.Object.Position) with { Y = 0 };
        if (outwards.Length() > reach * FREE_SHARE_OF_REACH)
            way -= outwards.Normalised() * MathF.Max(Vector3.Dot(way, outwards.Normalised()), 0);
        _agent.Move(way * MAKE_ROOM_SPEED * Time.Delta);
    }

    /// <param name="snout">How far it reaches ahead of its feet. Who only runs past is not avoided by that much, and both can still
    /// bite.</param>
    protected void StepOutOfTarget(float snout = 0)
    {
        if (!_target.Exists(out var target) || !target._col.Exists() || !_agent.Exists() || !_col.Exists())
            return;
        var gap = (Object.Position - target.Object.Position) with { Y = 0 };
        var (distance, room) = (gap.Length(), _col.Radius + target._col.Radius);
        if (snout > _col.Radius && !target.IsMoving && distance > room)
        {
            var reach = MathF.Min(GetFinalStat(EStatType.Range) + target.Radius, target.GetFinalStat(EStatType.Range) + Radius);
            var ahead = MathF.Max(-Vector3.Dot(gap / distance, Object.Forward), 0);
            room = MathF.Min(float.Lerp(_col.Radius, snout, ahead) + target._col.Radius, reach * SURE_SHARE_OF_REACH);
        }
        if (distance < room)
            _agent.Move((distance > 0.01f ? gap / distance : -Object.Forward) * MAKE_ROOM_SPEED * Time.Delta);
    }

    /// <summary>
    /// The closer they are the longer. To look at all characters takes a quarter of the time of asking the physics who is near.
    /// </summary>
    private Vector3 GetWayApart(CharacterBase target)
    {
        var way = Vector3.Zero;
        foreach (var (body, other) in _identifierDict)
        {
            if (other == this || other._target != target || !IsOnSideOf(other) || !body.Exists() || !body.Object.ActiveInHierarchy)
                continue;
            var (gap, room) = ((Object.Position - other.Object.Position) with { Y = 0 }, (_col!.Radius + body.Radius) * ELBOW_ROOM);
            var distance = gap.Length();
            if (distance < room)
            {
                var aside = distance > 0.01f ? gap / distance : Object.Right * (Object.InstanceId < other.Object.InstanceId ? 1 : -1);
                way += aside * (1 - distance / room);
            }
        }
        return way;
    }

    private bool IsOnSideOf(CharacterBase other) => CharacterType == ECharacterType.Enemy == (other.CharacterType == ECharacterType.Enemy);
}
