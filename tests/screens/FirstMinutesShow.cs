/*
 * Plays the game from its very start for ten minutes of real time, with regular pictures and a
 * line on the console for each event of the story. A guided player does the next step in each
 * frame. In the dawdling show he is swapped, in turns, for one who runs to a random place. The
 * place is what tells them apart: null means that he obeys. TryRun reports whether he could run,
 * and if not the guided player takes the frame.
 */
using System.Collections;
using Tallgrove.Tests.Game;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Screens;

/// <summary>
/// The first ten minutes, with a picture every four seconds: for somebody who does what he is shown, and for somebody who runs off all the
/// time.
/// </summary>
internal static class FirstMinutesShow
{
    private const double Minutes = 10;
    private const double BetweenPictures = 4;
    /// <summary>
    /// Seconds he does as he is told before he next runs off.
    /// </summary>
    private const double Obeys = 14;
    /// <summary>
    /// Seconds he spends on one run.
    /// </summary>
    private const double RunsOff = 11;
    /// <summary>
    /// Fixed, so that the draws in FindSomething follow the same sequence in each run.
    /// </summary>
    private const int Seed = 3;

    private static readonly EGlobalEventType[] s_story =
    [
        StartOnboarding,
        CompleteOnboarding,
        ReceiveQuest,
        CompleteQuest,
        Build,
        LevelUp,
        EnterZone,
        Die,
        Defeat,
        FieldEgg_PickUp,
        FieldEgg_PlaceToHatcher,
        OpenFieldEgg,
    ];

    public static IEnumerator Play(Studio studio) => Play(studio, "obeys", runsOff: false);

    public static IEnumerator PlayDawdler(Studio studio) => Play(studio, "dawdles", runsOff: true);

    private static IEnumerator Play(Studio studio, string name, bool runsOff)
    {
        var (player, random, place, pictures) = (new GuidedPlayer(), new Random(Seed), (SceneObject?)null, 0);
        Boot.GameStart.Begin();
        studio.IsFilming = true;
        var start = Time.Real;
        foreach (var type in s_story)
            EventCollector.RegistListener(type, info => Tell($"{info.GlobalEventType} {info.EventParam}"));
        // Has no step of its own, as only the clock ends it. turnsAt counts seconds from the
        // start, like the names of the pictures.
        for (var turnsAt = Obeys; Time.Real < start + Minutes * 60; )
        {
            // Switches between obeying and running. He obeys until 14, runs until 25, obeys until
            // 39 and so on. If there is nothing to run to, place stays null and he obeys for
            // another 14 seconds.
            if (runsOff && Time.Real > start + turnsAt)
            {
                place = place is null ? FindSomething(random) : null;
                turnsAt = Time.Real - start + (place is null ? Obeys : RunsOff);
                Tell(place is null ? "obeys again" : $"runs to {place.Name}");
            }
            // Only the dawdler closes the quest page unread. It may have gone by itself during the
            // wait and the picture, so it is checked again before the click.
            if (runsOff && SceneObject.Find<QuestPopupViewV2>().Exists(out var page))
            {
                AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
                yield return CoroutineUtil.WaitForSecondsUnscaled(1.5f);
                yield return studio.Shoot($"{name}-page-{Time.Real - start:000}", 1);
                page.Alive()?.OnClickClose(); // no pin for him
                yield return CoroutineUtil.WaitForSecondsUnscaled(1);
            }
            if (!TryRun(place))
                player.Step();
            yield return null;
            // Pictures are due at 0, 4, 8 and so on, and bear the time they were due, not the time
            // they were taken. The count goes up by one each time, so after a long wait the missed
            // ones follow in the next frames.
            if (Time.Real < start + pictures * BetweenPictures)
                continue;
            yield return studio.Shoot($"{name}-{pictures * BetweenPictures:000}", 1);
            pictures++;
        }
        studio.IsFilming = false;

        void Tell(string what) => Console.WriteLine($"{Time.Real - start, 5:0} {what}");
    }

    /// <summary>Nobody runs who has a page before him.</summary>
    private static bool TryRun(SceneObject? place)
    {
        // The place may have been destroyed since it was chosen, so it is checked in each frame.
        // False hands the frame back to the guided player, who can then deal with whatever is in
        // the way.
        if (
            !place.Exists()
            || !FieldAttention.IsFree
            || GameManager.CurrentStateKey != GameManagerStateType.InGame
            || !StageHelper.GetPlayer().Exists(out var player)
        )
            return false;
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        player.CreateAutoHuntContext()?.MoveToDestination(place.Position);
        return true;
    }

    /// <summary>
    /// Every nest, NPC and enemy above normal rarity in a zone up to the highest allowed has the
    /// same chance. An empty scene gives null, which the caller takes as obeying.
    /// </summary>
    private static SceneObject? FindSomething(Random random)
    {
        SceneObject[] things =
        [
            .. SceneObject.FindAll<Nest>().Select(static nest => nest.Object),
            .. SceneObject.FindAll<NPC>().Select(static friend => friend.Object),
            .. SceneObject
                .FindAll<EnemyCharacter>()
                .Where(static enemy => enemy.Rarity > EEnemyRarityType.Normal && enemy.ZoneID <= StageHelper.GetMaxZoneId())
                .Select(static enemy => enemy.Object),
        ];
        return things.Length == 0 ? null : things[random.Next(things.Length)];
    }
}
