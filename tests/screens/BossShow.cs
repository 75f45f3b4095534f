/*
 * Brings an automatic player to a zone, lets it play there for a while, then hands over to a
 * BossFight and takes pictures until the fight is over. Each loop calls Step once per pass and
 * gives the frame back in between, so playing and drawing advance together. The fight's record is
 * printed before the last pictures are filmed.
 */
using System.Collections;
using Tallgrove.Tests.Game;
using Tallgrove.Tests.Long;

namespace Tallgrove.Screens;

/// <summary>The boss of a land, fought by somebody as strong as planned, or by who saved the game (--saved).</summary>
internal static class BossShow
{
    private const double SecondsToRead = 12;
    private const double SecondsBetweenPictures = 1.7;

    public static IEnumerator Play(Studio studio, int zone)
    {
        var player = new GuidedPlayer();
        yield return SavedShow.Begin(player);
        // Skipped for somebody who already has the unlock level. After a head start the player is
        // stepped until the zone's chapter is loaded and in play.
        if (UserManager.Level < StaticsZone.Get(zone)!.UnlockLevel)
        {
            Headstart.Take(zone);
            yield return null;
            for (
                ;
                Chapter.CurrentChapter != StaticsZone.Get(zone)!.Chapter || GameManager.CurrentStateKey != GameManagerStateType.InGame;
                player.Step()
            )
                yield return null;
        }
        // Lasts at least 12 seconds, and longer if the player is still carrying something by then.
        for (var end = Time.Now + SecondsToRead; Time.Now < end || StageHelper.GetPlayer()!.IsCarry; player.Step())
            yield return null;
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        PopupManager.HideAllPopup();
        studio.IsFilming = true; // a busy machine must not make it easier
        BossFight.GoThere(zone);
        yield return CoroutineUtil.WaitForSeconds(1);
        var fight = new BossFight(zone);
        // The first picture is due at once, since next starts at the present time. The fight is
        // stepped on each pass, but the number rises only with a picture: 01, 02 and so on.
        for (var (picture, next) = (1, Time.Now); !fight.IsOver; )
        {
            Taps.GoOn();
            fight.Step();
            if (Time.Now < next)
            {
                yield return null;
                continue;
            }
            next = Time.Now + SecondsBetweenPictures;
            yield return studio.Shoot($"boss-{zone}-{picture++:00}", 1);
        }
        Console.WriteLine($"{fight.Record}");
        yield return studio.Film($"boss-{zone}-end", 3, frames: 20);
    }
}
