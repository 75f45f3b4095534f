namespace Tallgrove.World;

/// <summary>Pays for the player who stands on a pad. Nothing is for sale yet.</summary>
public sealed class Consumer : BehaviourBase
{
    public bool IsPurchasing => false;

    public void Init() { }
    public void Release() { }
}
