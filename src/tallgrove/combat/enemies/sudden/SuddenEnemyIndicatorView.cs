namespace Tallgrove.Combat;

/// <summary>Points to a guest.</summary>
public sealed partial class SuddenEnemyIndicatorView : EdgePointerView
{
    public void SetGuest(EEnemyType type) => IMG_Face.Sprite = Assets.Load<Sprite>($"Thumbnails/EnemyUnits/{type}") ?? IMG_Face.Sprite;
}
