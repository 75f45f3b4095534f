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
        for (var i = 1; i <= 60; i++)
        {
            for (var end = Time.Now + 3; Time.Now < end;)
            {
                player.Step();
                yield return null;
            }
            yield return studio.Shoot($"guide-{i:00}", 1);
        }
    }
}
