/*
 * Fills a sample page with one card for each rarity above zero, sets its bar and three number
 * texts, and takes one picture.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Friends' cards of all rarities, a bar, and numbers made of pictures.</summary>
internal static class CardShow
{
    public static IEnumerator Play(Studio studio)
    {
        var page = studio.Show("Samples/Cards");
        foreach (var rarity in Enum.GetValues<EAllyRarityType>())
            if (rarity > 0)
                Templates
                    .Copy(Assets.Load<CharacterCard>("UI/CharacterCard")!, page.Child("Cards"))
                    .SetCard(rarity, Assets.Load<Sprite>("Icons/Rewards/Ally"));
        var bar = page.GetInChildren<ProgressView>()!;
        (bar.Progress, bar.Text) = (0.42f, "42/100");
        var numbers = page.GetAllInChildren<PrintImageText>();
        // The page must hold at least three of these; their order decides which number goes where.
        numbers[0].PrintText(1234567);
        numbers[1].PrintText(89000);
        numbers[2].PrintText(12.05f);
        yield return studio.Shoot("cards");
    }
}
