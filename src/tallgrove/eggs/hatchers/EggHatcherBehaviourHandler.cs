namespace Tallgrove.Eggs;

/// <summary>What others may do with a hatcher of the chapter.</summary>
public interface IEggHatcherBehaviourHandler
{
    /// <summary>The chapter is left: let it go.</summary>
    bool IsExpired { get; }

    /// <summary>Somebody looks after its egg.</summary>
    void SetCaring(bool isCare);

    /// <summary>Keeps it free for an egg that is on its way.</summary>
    void SetOccupied(bool isOccupied);
    bool HasEgg();
    SceneObject? GetTransform();

    /// <summary>Where one stands who looks after its egg.</summary>
    SceneObject? GetCareTransform();
    void ReceiveEgg(Egg egg);
    void UpdateBehaviour();
}

public sealed class EggHatcherBehaviourHandler(EggHatcher hatcher) : IEggHatcherBehaviourHandler
{
    private EggHatcher? _hatcher = hatcher;

    public bool IsExpired => !_hatcher.Exists();

    public void SetCaring(bool isCare) => _hatcher.Alive()?.SetCaring(isCare);

    public void SetOccupied(bool isOccupied) => _hatcher.Alive()?.SetOccupied(isOccupied);

    public bool HasEgg() => _hatcher is { IsDestroyed: false, HasEgg: true };

    public SceneObject? GetTransform() => _hatcher.Alive()?.Object;

    public SceneObject? GetCareTransform() => _hatcher.Alive()?.CareTransform;

    public void ReceiveEgg(Egg egg) => _hatcher.Alive()?.ReceiveEgg(egg);

    public void UpdateBehaviour() => _hatcher.Alive()?.UpdateTime();

    public void Expire() => _hatcher = null;
}
