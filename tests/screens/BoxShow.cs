using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>A chest, from the arrow that leads to it until it is empty; the present of a new level; a hidden one; and a day without any more.</summary>
internal static class BoxShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 6);
        yield return CoroutineUtil.WaitForSecondsOrUntil(30, static () => !GlobalScheduler.HasSchedule && Box("Box_Field").Exists());
        yield return CoroutineUtil.WaitForSecondsOrUntil(15, static () => MainScreen.IsHidden);
        yield return CoroutineUtil.WaitForSeconds(3.5);
        yield return studio.Shoot("box-first", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(20, static () => !MainScreen.IsHidden && !GlobalScheduler.HasSchedule);
        yield return studio.Shoot("box-arrow", 60);

        yield return Open(studio, "Box_Field", "box-field");
        yield return studio.Shoot("box-popup", 50);
        Press("BTN_SkipRv");
        yield return CoroutineUtil.WaitForSeconds(0.6);
        yield return studio.Shoot("box-paid", 1);
        yield return CoroutineUtil.WaitForSeconds(1);

        TreasureBoxManager.Promise(10);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 10);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("box-level", 1);
        yield return Open(studio, "Box_LevelUp", "box-level-opening");
        yield return studio.Shoot("box-level-popup", 50);
        SceneObject.Find<TreasureBoxPopupView>()!.Object.GetInChildren<RVCostView>()!.Object.GetInChildren<Button>()!.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("box-level-video", 1);
        yield return CoroutineUtil.WaitForSeconds(8);
        yield return studio.Shoot("box-level-paid", 1);

        yield return Open(studio, "Box_Hidden", "box-hidden");
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("box-hidden-thrown", 1);
    }

    private static TreasureBoxObject? Box(string name) => SceneObject.FindAll<TreasureBoxObject>().Find(box => box.Name == name);

    private static void Press(string button) => SceneObject.Find<TreasureBoxPopupView>()!.Object.GetAllInChildren<Button>().First(one => one.Name == button).Press();

    private static IEnumerator Open(Studio studio, string name, string picture)
    {
        var (player, box) = (StageHelper.GetPlayer()!, Box(name)!);
        player.TryWarp(box.Object.Position + new Vector3(-2, 0, 1));
        yield return CoroutineUtil.WaitForSeconds(0.9);
        yield return studio.Shoot(picture, 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(5, () => box.IsOpen);
        yield return CoroutineUtil.WaitForSeconds(0.2);
        yield return studio.Shoot($"{picture}-open", 1);
    }
}
