/*
 * Gives the stick one short push, then leaves the player alone and records every half minute how
 * he fares, as a picture and as a line on the console. The onboarding for automatic hunting is
 * completed beforehand, and a short hunt comes before the push.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The player lets go of the stick for ten minutes. A new level comes in between.</summary>
internal static class RestShow
{
    private const int Minutes = 10;
    private const int LevelAfter = 4;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 3);
        RenewOnboardingManager.CompleteForced(RemoteConfig.AUTOHUNT_ONBOARDING.RemoteConfigAsInt());
        yield return ChapterShow.Settle();
        var player = StageHelper.GetPlayer()!;
        yield return ChapterShow.Hunt(2);
        // A drag over 4 % of the screen's height; the empty yields put press, move and release
        // into frames of their own, so that each can be noticed.
        studio.Hand.Move(Interface.Size * new Vector2(0.5f, 0.22f));
        studio.Hand.Press();
        yield return null;
        studio.Hand.Move(Interface.Size * new Vector2(0.5f, 0.26f));
        yield return null;
        studio.Hand.Release();
        for (var half = 1; half <= Minutes * 2; half++)
        {
            // True in round 8, after seven rounds or 3.5 minutes; a whole level's worth of
            // experience is added, and the picture at 4.0 minutes follows it.
            if (half == LevelAfter * 2)
                UserManager.Exp += UserManager.LevelData.MaxExp;
            // The condition is never met, so Watch goes on for its full 30 seconds, which is why
            // half / 2.0 below gives minutes.
            yield return ChapterShow.Watch(static () => false, longest: 30); // somebody looks in now and then, and presses what asks for it
            yield return studio.Shoot($"rest-{half:00}", 1);
            Console.WriteLine(
                $"{half / 2.0:0.0} min: at {player.Object.Position:0}, health {player.RemainHPRatio:0.0}, cheeks "
                    + $"{UserManager.CheekFullness:0.0}, meat {ECurrencyType.Meat.GetCurrency()}, "
                    + $"bites {EventCollector.GetEventCount(EGlobalEventType.Kill)}, falls "
                    + $"{EventCollector.GetEventCount(EGlobalEventType.Die)}, level {UserManager.Level}, by itself "
                    + $"{AutoHuntController.GetTotalIdlePlaytime()} s"
            );
        }
    }
}
