namespace Tallgrove.Eggs;

/// <summary>Things of which one is on: that of a rarity. They are the children that bear its name.</summary>
public sealed class AppearAllyRarityFX : BehaviourBase
{
    public void SetRarity(EAllyRarityType rarityType)
    {
        foreach (var child in Object.Children)
            child.SetActive(child.Name == rarityType.ToString());
    }
}
