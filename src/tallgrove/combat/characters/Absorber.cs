namespace Tallgrove.Combat;

/// <summary>Pulls what lies around into the player's cheeks.</summary>
public class Absorber : BehaviourBase;
