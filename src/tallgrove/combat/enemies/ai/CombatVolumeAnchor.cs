namespace Tallgrove.Combat;

/// <summary>Names a part of an enemy's body that effects and blows hold on to.</summary>
public sealed class CombatVolumeAnchor : BehaviourBase
{
    [Set]
    internal string _key = "";

    public string Key => _key;
}
