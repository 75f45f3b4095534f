using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>How the dinosaur feels in the hand: running, biting, gulping and being hurt, in strips of pictures.</summary>
internal static class FeelShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return Enter(studio);
        yield return Run(studio);
        yield return Bite(studio, StageHelper.GetPlayer()!);
    }

    /// <summary>The guns of the last tiers turn to their prey, and corks fly.</summary>
    public static IEnumerator PlayGuns(Studio studio)
    {
        yield return Enter(studio);
        var player = StageHelper.GetPlayer()!;
        var prey = FindPrey(player, EEnemyType.Special_Stegosaurus);
        player.TryWarp(prey.Object.Position + new Vector3(-6, 0, 6));
        yield return CoroutineUtil.WaitForSeconds(0.7);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 5);
        yield return studio.Film("guns", 40);
    }

    private static IEnumerator Enter(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(static () => ProgramLoader.IsLoaded);
        EventCollector.AddEventCount(EGlobalEventType.PlayDoneCutscene, 1, StaticsChapter.GetByOrder(1)!.OpeningCutsceneId);
        yield return ChapterShow.Watch(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        foreach (var step in (int[])[1000, 1001, 1002, 1003, 1004])
            RenewOnboardingManager.CompleteForced(step); // the animals wait for them
        yield return ChapterShow.Settle();
        studio.IsFilming = true;
    }

    /// <summary>With a real thumb on the glass.</summary>
    private static IEnumerator Run(Studio studio)
    {
        var thumb = Interface.Size * new Vector2(0.5f, 0.22f);
        studio.Hand.Move(thumb);
        studio.Hand.Press();
        yield return null;
        studio.Hand.Move(thumb + new Vector2(-60, 30));
        yield return studio.Film("feel-run", 20, 2);
        studio.Hand.Move(thumb + new Vector2(70, 10));
        yield return studio.Film("feel-turn", 12, 1);
        studio.Hand.Release();
        yield return studio.Film("feel-stop", 12, 1);
    }

    private static IEnumerator Bite(Studio studio, PlayableCharacter player)
    {
        var prey = FindPrey(player, EEnemyType.Protoceratops);
        player.TryWarp(prey.Object.Position + new Vector3(-6, 0, 5));
        yield return CoroutineUtil.WaitForSeconds(0.7);
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        while (Vector3.Distance(prey.Object.Position, player.Object.Position) > 3)
        {
            var way = prey.Object.Position - player.Object.Position;
            stick.UpdateMoveFactor(MathF.Atan2(way.X, way.Z) - MathF.PI / 4);
            yield return null;
        }
        stick.EndControl();
        stick.FinishMoveFactor();
        yield return studio.Film("feel-bite", 96, 1);
    }

    private static EnemyCharacter FindPrey(PlayableCharacter player, EEnemyType type) => SceneObject.FindAll<EnemyCharacter>()
        .Where(enemy => !enemy.IsDead && enemy.EnemyType == type).MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, player.Object.Position))!;
}
