namespace Tallgrove.Eggs;

/// <summary>What others may do with a nest of the chapter.</summary>
public interface INestBehaviourHandler
{
    /// <summary>The chapter is left: let it go.</summary>
    bool IsExpired { get; }

    SceneObject? GetTransform();

    /// <summary>Keeps the player from taking the egg that somebody fetches.</summary>
    void SetOccupied(bool isOccupied);

    bool TryGiveEggToCollector(out Egg? egg);

    /// <summary>Without an egg that anybody could carry.</summary>
    bool TryRemoveAndReturnEgg(out int eggID);

    void UpdateBehaviour();
}

public sealed class NestBehaviourHandler(Nest nest, NestDataInst inst) : INestBehaviourHandler
{
    private Nest? _nest = nest;

    public bool IsExpired => !_nest.Exists();

    public SceneObject? GetTransform() => _nest.Alive()?.Object;

    public void SetOccupied(bool isOccupied) => _nest.Alive()?.SetOccupied(isOccupied);

    public void UpdateBehaviour() => _nest.Alive()?.UpdateTime();

    public void Expire() => _nest = null;

    public bool TryGiveEggToCollector(out Egg? egg)
    {
        egg = null;
        return _nest.Exists() && _nest.TryGiveEggToCollector(out egg);
    }

    public bool TryRemoveAndReturnEgg(out int eggID) => inst.TryRemoveAndReturnEgg(out eggID);
}
