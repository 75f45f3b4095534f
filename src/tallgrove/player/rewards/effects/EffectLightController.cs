namespace Tallgrove.Player;

/// <summary>Three lights behind something precious. They move by themselves.</summary>
public sealed partial class EffectLightController : UIBase;
