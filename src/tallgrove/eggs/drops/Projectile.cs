using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Flies straight ahead and hurts whom it meets.</summary>
public class Projectile : IngameObject
{
    /// <param name="speed">Below 0: its own.</param>
    public virtual void SetShootInfo(Vector3 targetPos, int damage, LayerMask layerMask, ICharacter? owner, float speed, bool suppressHitFlash) { }
}
