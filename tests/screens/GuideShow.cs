/*
 * Has a GuidedPlayer play from the stage start and photographs the result. Both shows wait for
 * Begin before the first Step, then step once a frame; PlayFirstEgg stops stepping when an egg
 * opens.
 */
using System.Collections;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The first minutes as somebody sees them who does what he is shown.</summary>
internal static class GuideShow
{
    public static IEnumerator Play(Studio studio)
    {
        var player = new GuidedPlayer();
        yield return Begin();
        for (var i = 1; i <= 60; i++)
        {
            // Three seconds of play per picture, so sixty pictures cover about three minutes.
            for (var end = Time.Now + 3; Time.Now < end; )
            {
                player.Step();
                yield return null;
            }
            yield return studio.Shoot($"guide-{i:00}", 1);
        }
    }

    /// <summary>How the first egg of all opens, for somebody who only watches.</summary>
    public static IEnumerator PlayFirstEgg(Studio studio)
    {
        var player = new GuidedPlayer();
        yield return Begin();
        for (; !EggHatcherManager.CheckOpeningEgg(); player.Step())
            yield return null;
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        // Sixteen pictures 0.35 seconds apart follow the egg for some 5.6 seconds.
        for (var i = 1; i <= 16; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.35);
            yield return studio.Shoot($"guide-egg-{i:00}", 1);
        }
    }

    private static IEnumerator Begin()
    {
        // Not an iterator: the game starts at the call itself, and only the wait is handed back.
        GameStart.BeginAt("stage");
        return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
    }
}
