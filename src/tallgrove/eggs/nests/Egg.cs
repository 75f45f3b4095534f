namespace Tallgrove.Eggs;

/// <summary>An egg on its way from a nest to a hatcher.</summary>
public class Egg : BehaviourBase
{
    /// <summary>Flies into the arms of the target and tells when it is there.</summary>
    public virtual void Push(SceneObject target, bool waitsForEnd, Action? doneCallback)
    {
        Object.SetParent(target);
        doneCallback?.Invoke();
    }

    public virtual void StopPush() { }
}

/// <summary>Where an egg is kept warm.</summary>
public class EggHatcher : BehaviourBase
{
    public bool IsOccupied { get; private set; }

    public virtual void SetOccupied(bool occupied) => IsOccupied = occupied;
}

public static class FindEggHatcherHelper
{
    public static EggHatcher? FindAvailableHatcher() => SceneObject.FindAll<EggHatcher>().Find(static hatcher => !hatcher.IsOccupied);
}
