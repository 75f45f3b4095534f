using System.Collections;
using Corvane.Engine;
using Tallgrove.Boot;
using Tallgrove.Core;

namespace Tallgrove.Screens;

/// <summary>The game from its logo to the chapter, as a player sees it.</summary>
internal static class StartShow
{
    public static IEnumerator Play(Studio studio)
    {
        GameStart.Begin();
        yield return CoroutineUtil.WaitForSecondsUnscaled(2.5f);
        yield return studio.Shoot("start-logo", 1);
        yield return CoroutineUtil.WaitUntil(() => Loading.IsShowing && !SceneObject.Find<Loader>().Exists());
        yield return CoroutineUtil.WaitForSecondsUnscaled(1.5f);
        yield return studio.Shoot("start-loading", 1);
        yield return CoroutineUtil.WaitUntil(() => Scenes.Active.Name == "stage" && !Loading.IsShowing);
        yield return studio.Shoot("start-chapter");
    }
}
