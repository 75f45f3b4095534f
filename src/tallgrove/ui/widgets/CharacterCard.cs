namespace Tallgrove.UI;

/// <summary>A friend's picture in the frame of its rarity.</summary>
public sealed partial class CharacterCard : UIBase
{
    public void SetCard(EAllyRarityType rarity, Sprite? thumbnail)
    {
        IMG_Thumbnail.Sprite = thumbnail;
        IMG_CardFrame.Sprite = Assets.Load<Sprite>($"Common/card-{rarity.ToString().ToLowerInvariant()}");
        IMG_Rarity.Sprite = Assets.Load<Sprite>($"Icons/Rarity/{rarity}");
    }
}
