/*
 * Brings about a level-up and two falls, and takes pictures or film of what the game shows each
 * time. The steps hang together: each Press needs the button that the step before has brought up,
 * so waits for a popup or a game state stand between them. The first fall is answered with
 * BTN_Free and the second with BTN_GiveUp, which leads on to the advice. Last, two ability
 * categories are graded up to show the player grown.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>A new level with its presents, a fall, and good advice.</summary>
internal static class FateShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter();
        yield return CoroutineUtil.WaitForSeconds(2);
        // Adds a whole level's worth to what is there, so the bar is full wherever it stood: 30 of
        // 100 becomes 130.
        UserManager.Exp += UserManager.LevelData.MaxExp;
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("fate-level", 1);
        yield return CoroutineUtil.WaitUntil(static () => PopupManager.HasShowing);
        yield return CoroutineUtil.WaitForSeconds(1.2);
        yield return studio.Shoot("fate-presents", 1);
        Press("BTN_Claim");
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);

        studio.IsFilming = true;
        foreach (var name in (string[])["first", "next"])
        {
            UserManager.AddCargoAmount(ECurrencyType.Meat, 8, useLimit: true);
            yield return CoroutineUtil.WaitUntil(static () => !MainScreen.IsHidden); // nothing hurts before
            var blow = new AttackData();
            blow.SetDamage(100000);
            StageHelper.GetPlayer()!.TakeDamage(blow, null);
            yield return studio.Film($"fate-fall-{name}", 20, 3);
            Press(name == "first" ? "BTN_Free" : "BTN_GiveUp");
            yield return studio.Film($"fate-after-{name}", 12, 3);
        }
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("fate-advice", 1);
        Press("BTN_Skip");
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("fate-home", 1);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 4);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Ancient, 3);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("fate-grown", 1);
    }

    /// <summary>
    /// The name must match exactly, and the whole scene is searched. First throws if there is no
    /// such button yet.
    /// </summary>
    private static void Press(string button) => SceneObject.FindAll<Button>().First(found => found.Name == button).Press();
}
