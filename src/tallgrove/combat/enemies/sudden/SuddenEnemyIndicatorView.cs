namespace Tallgrove.Combat;

/// <summary>Points to a guest.</summary>
public sealed partial class SuddenEnemyIndicatorView : EdgePointerView;
