/*
 * Puts an egg under a new parent and resets its local position, rotation and scale, so that it
 * takes the parent's pose.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>An egg on the stage.</summary>
public sealed class GachaEggObject : BehaviourBase
{
    public void SetParent(SceneObject parent)
    {
        Object.SetParent(parent, keepPlace: false);
        (Object.LocalPosition, Object.LocalRotation, Object.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }
}
