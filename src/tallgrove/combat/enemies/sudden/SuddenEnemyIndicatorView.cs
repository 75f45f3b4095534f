/*
 * Puts the guest's portrait on an edge pointer, keeping the present face if no sprite loads.
 */
namespace Tallgrove.Combat;

/// <summary>Points to a guest.</summary>
public sealed partial class SuddenEnemyIndicatorView : EdgePointerView
{
    public void SetGuest(EEnemyType type) => IMG_Face.Sprite = Assets.Load<Sprite>($"Portraits/SuddenEnemy/{type}") ?? IMG_Face.Sprite;
}
