namespace Tallgrove.Eggs;

/// <summary>Something that lies in the field and can be picked up.</summary>
public class Item : IngameObject
{
    private static readonly Dictionary<Collider, Item> _identifierDict = Restart.Emptied(new Dictionary<Collider, Item>());

    [Set] private EItemType _itemType = EItemType.Unknown;

    public EItemType ItemType => _itemType;
    public int CurrencyValue { get; set; } = 1;

    /// <summary>As soon as it has landed.</summary>
    public bool CanAbsorb { get; protected set; }

    public static Item? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var item) ? item.Alive() : null;

    /// <summary>Flies to whoever takes it. It counts as taken from the first moment on.</summary>
    public virtual void Absorb(Curve curve, float time, SceneObject target, float height, Action<Item> startCallback, bool playEffect) => startCallback(this);
}

public static class ItemTypeExtension
{
    /// <summary>Whether there is room for it.</summary>
    public static bool IsAbsorbable(this EItemType type) => type switch
    {
        EItemType.Meat => UserManager.CheckAbsorbable(ECurrencyType.Meat),
        EItemType.Amber => UserManager.CheckAbsorbable(ECurrencyType.Amber),
        EItemType.Gem => UserManager.CheckAbsorbable(ECurrencyType.Gem),
        EItemType.Mutant_Meat => UserManager.CheckAbsorbable(ECurrencyType.MutantMeat),
        _ => true,
    };
}
