using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The first chapter as it begins: the opening, the main screen, a run, a bite.</summary>
internal static class ChapterShow
{
    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(() => GameManager.CurrentStateKey == GameManagerStateType.Opening || GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(2.5);
        yield return studio.Shoot("chapter-opening", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(40, () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("chapter-begin", 1);

        var stick = StageHelper.GetPlayer()!.CreateJoypadInputContext();
        stick.BeginControl();
        for (var i = 1; i <= 6; i++)
        {
            for (var end = Time.Now + 1.2; Time.Now < end;)
            {
                stick.UpdateMoveFactor(i * 0.5f - 1);
                yield return null;
            }
            yield return studio.Shoot($"chapter-run-{i}", 1);
        }
        stick.EndControl();
        stick.FinishMoveFactor();
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("chapter-rest", 1);
    }
}
