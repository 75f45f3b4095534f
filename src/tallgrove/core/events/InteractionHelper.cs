namespace Tallgrove.Core;

/// <summary>Features that want the player to leave hatchers, eggs and chests alone for a while say so here.</summary>
public static class InteractionHelper
{
    private static readonly List<Func<bool>> _policies = Restart.Emptied(new List<Func<bool>>());

    public static void Register(Func<bool>? canInteract)
    {
        if (canInteract is not null && !_policies.Contains(canInteract))
            _policies.Add(canInteract);
    }

    public static void Unregister(Func<bool> canInteract) => _policies.Remove(canInteract);

    public static bool CanInteract(Func<bool>? exceptPolicy = null)
    {
        foreach (var policy in _policies)
            if (policy != exceptPolicy && !policy())
                return false;
        return true;
    }
}
