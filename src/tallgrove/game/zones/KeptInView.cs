/*
 * Lists the scene objects of enabled instances, added on enable and taken out on disable, so that
 * FindNear can return the first in list order strictly nearer than the distance, or null.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The player looks for it: no friend rests before it.</summary>
public sealed class KeptInView : BehaviourBase
{
    private static readonly List<SceneObject> s_all = Restart.Emptied(new List<SceneObject>());

    public static SceneObject? FindNear(Vector3 place, float distance)
    {
        foreach (var one in s_all)
            if (Vector3.DistanceSquared(one.Position, place) < distance * distance)
                return one;
        return null;
    }

    protected override void OnEnable() => s_all.Add(Object);
    protected override void OnDisable() => s_all.Remove(Object);
}
