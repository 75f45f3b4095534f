using System.Collections;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The first minutes as somebody sees them who does what he is shown.</summary>
internal static class GuideShow
{
    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        var player = new GuidedPlayer();
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        for (var i = 1; i <= 80; i++)
        {
            for (var begin = Time.Now; Time.Now < begin + (IsHatching ? 0.4 : 3);)
            {
                player.Step();
                yield return null;
            }
            yield return studio.Shoot($"guide-{i:00}", 1);
        }
    }

    /// <summary>Too short to be met by chance.</summary>
    private static bool IsHatching => EggHatcherManager.CheckOpeningEgg() || GachaEggManager.IsGachaPopupShowing;
}
