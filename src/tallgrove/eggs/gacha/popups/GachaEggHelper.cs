/*
 * Looks up pictures and rarity for result cards by currency or friend ID.
 */
namespace Tallgrove.Eggs;

/// <summary>Pictures for the cards of a result.</summary>
public static class GachaEggHelper
{
    public static Sprite? LoadCurrencyThumbnail(ECurrencyType currency) =>
        SimpleResourcePool<Sprite>.GetResource($"Thumbnails/Gacha/{currency}_S");

    public static Sprite? LoadAllyThumbnail(int allyID)
    {
        if (StaticsAlly.GetDef(allyID) is not { } ally)
            return null;
        // The default picture stands in for a known friend whose own is not found; an unknown ID
        // has already returned null.
        return SimpleResourcePool<Sprite>.GetResource(ally.ThumbnailPath) ?? AllyHelper.GetDefaultAllyThumbnail();
    }

    public static EAllyRarityType GetAllyRarityType(int allyID) => StaticsAlly.GetDef(allyID)?.Rarity ?? EAllyRarityType.Unknown;
}
