/*
 * Switches each listed frame on or off by whether its rarity is the given one, so a rarity without
 * an entry leaves all of them off.
 */
namespace Tallgrove.Allies;

/// <summary>What only friends of some rarities have around them.</summary>
public sealed class SimpleAllyRarityFrame : BehaviourBase
{
    public sealed class FrameInfo
    {
        [Set]
        private EAllyRarityType _rarityType = EAllyRarityType.Unknown;

        [Set]
        private SceneObject? _go = null;

        public EAllyRarityType RarityType => _rarityType;

        public void SetActive(bool isActive) => _go.Alive()?.SetActive(isActive);
    }

    [Set]
    private FrameInfo[] _frameInfos = [];

    public void Refresh(EAllyRarityType rarityType)
    {
        // Entries run in order, so where two share an object the later one decides.
        foreach (var frame in _frameInfos)
            frame.SetActive(frame.RarityType == rarityType);
    }
}
