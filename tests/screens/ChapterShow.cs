using System.Collections;
using System.Numerics;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

/// <summary>The first chapter as it begins: the opening, the main screen, a run, a bite.</summary>
internal static class ChapterShow
{
    /// <summary>From this level on a player has met all buttons.</summary>
    private const int Experienced = 20;

    public static IEnumerator Play(Studio studio)
    {
        GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(() =>
            GameManager.CurrentStateKey == GameManagerStateType.Opening || GameManager.CurrentStateKey == GameManagerStateType.InGame
        );
        yield return CoroutineUtil.WaitForSeconds(2.5);
        yield return studio.Shoot("chapter-opening", 1);
        yield return CoroutineUtil.WaitForSecondsOrUntil(40, () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        yield return CoroutineUtil.WaitForSeconds(0.5);
        yield return studio.Shoot("chapter-begin", 1);

        for (var i = 1; i <= 8; i++)
        {
            yield return Hunt(1.5);
            yield return studio.Shoot($"chapter-hunt-{i}", 1);
        }
    }

    internal static IEnumerator Hunt(double seconds)
    {
        var player = StageHelper.GetPlayer()!;
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        for (var end = Time.Now + seconds; Time.Now < end; )
        {
            Hunt(player, stick);
            yield return null;
        }
        stick.EndControl();
        stick.FinishMoveFactor();
    }

    /// <summary>Straight into play, without the films of the opening.</summary>
    internal static IEnumerator Enter(int level = 1, int chapter = 1, bool hasDownloads = false)
    {
        if (hasDownloads)
            LocalBundles.Open(Mood.Working);
        GameStart.BeginAt(chapter == 1 ? "stage" : "Chapter2_stage");
        FontManager.Init(); // the loading screen does it otherwise
        yield return GrowUp(level, chapter);
    }

    /// <summary>What some pages ask for before they open.</summary>
    internal static IEnumerator Download()
    {
        var isLoaded = false;
        AssetBundleManager.Instance.TryDownloadAssetBundles(
            DownloadOffer.ALL_BUNDLE_NAMES,
            null,
            (isSuccess, _, _) => isLoaded = isSuccess
        );
        yield return CoroutineUtil.WaitForSecondsOrUntil(60, () => isLoaded);
    }

    /// <summary>While the game still loads.</summary>
    internal static IEnumerator GrowUp(int level, int chapter = 1)
    {
        yield return CoroutineUtil.WaitUntil(static () => ProgramLoader.IsLoaded);
        EventCollector.AddEventCount(EGlobalEventType.PlayDoneCutscene, 1, StaticsChapter.GetByOrder(chapter)!.OpeningCutsceneId);
        if (level >= Experienced)
            foreach (var button in Enum.GetValues<EIngameButtonType>())
                // to announce them all takes a minute, and some would come in the middle of the show
                IngameButtonManager.DEV_UnlockForced(button);
        if (level > 1)
        {
            UserManager.DEV_SetLevel(level);
            EventCollector.AddEventCount(EGlobalEventType.LevelUp, level - EventCollector.GetEventCount(EGlobalEventType.LevelUp));
            // the first one of all would draw the camera away, some seconds after everything has settled
            EventCollector.AddEventCount(EGlobalEventType.Appear_Box, 1, (int)EConditionType.Field);
        }
        yield return Watch(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame, longest: 240); // each gate has its film
        if (level >= Experienced)
            Taps.SkipGuide(); // the arrow to the first quest would lie over what is to be seen
        yield return Settle();
    }

    /// <summary>Until nothing has been announced for a while.</summary>
    internal static IEnumerator Settle()
    {
        var busyAt = Time.Now;
        return Watch(() =>
        {
            if (GlobalScheduler.HasSchedule || PopupManager.HasShowing || ContentUnlockCinematicManager.IsPlaying)
                busyAt = Time.Now;
            return Time.Now > busyAt + 2;
        });
    }

    /// <summary>Presses whatever asks to be pressed on the way.</summary>
    internal static IEnumerator Watch(Func<bool> isOver, double longest = 60)
    {
        for (var end = Time.Now + longest; Time.Now < end && !isOver(); )
        {
            Taps.GoOn();
            yield return CoroutineUtil.WaitForSeconds(0.3);
        }
    }

    /// <summary>Up to the next thing that flies to its place: three pictures of its way.</summary>
    internal static IEnumerator ShootFlight(Studio studio, string name)
    {
        yield return Watch(static () => ContentUnlockCinematicManager.IsPlaying);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot($"{name}-news", 1);
        yield return studio.Tap(new Vector2(0.5f));
        for (var i = 1; i <= 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(0.25);
            yield return studio.Shoot($"{name}-flight-{i}", 1);
        }
        yield return CoroutineUtil.WaitForSeconds(2);
    }

    /// <summary>After the nearest animal, and on when it has fallen.</summary>
    internal static void Hunt(PlayableCharacter player, IJoypadInputContext stick)
    {
        var place = player.Object.Position;
        var prey = SceneObject
            .FindAll<EnemyCharacter>()
            .Where(static enemy => !enemy.IsDead && enemy.ZoneID == 1)
            .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, place));
        if (!prey.Exists() || Vector3.Distance(prey.Object.Position, place) < 3)
        {
            stick.FinishMoveFactor();
            return;
        }
        var way = prey.Object.Position - place;
        Taps.Push(stick, way);
    }
}
