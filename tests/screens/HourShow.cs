/*
 * Follows a GuidedPlayer through the early game and photographs it. Play runs at threefold speed
 * until a listed moment comes, returns to normal pace for a strip of pictures, and ends when the
 * list is empty or twelve minutes of Time.Now have passed. PlayAsItIs measures half an hour of
 * real time and changes neither pace nor purse. The player needs a Step each frame, so ShootStrip
 * goes on stepping between its pictures.
 */
using System.Collections;
using Tallgrove.Tests.Game;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Screens;

/// <summary>
/// The great moments of the first hour as they come, each in a strip of pictures. What lies between them goes by in a hurry.
/// </summary>
internal static class HourShow
{
    private const int Pictures = 12;
    private const int FirstDays = 100001;
    private const float Hurry = 3;
    private const float Step = 0.35f;
    private const double Minutes = 12;
    private const double SecondsBetweenGifts = 15;
    private const double HalfHour = 30 * 60;
    private const double SecondsBetweenPictures = 4;

    /// <summary>
    /// Order decides when two moments hold in the same frame: the upper one is filmed first, the
    /// other later if its test still holds.
    /// </summary>
    private static readonly (string Name, Func<bool> HasCome)[] s_moments =
    [
        ("bite", static () => EventCollector.HasEventCount(Kill)),
        ("upgrade", static () => EventCollector.HasEventCount(Upgrade)),
        ("egg", static () => EventCollector.HasEventCount(FieldEgg_PickUp)),
        ("hatching", EggHatcherManager.CheckOpeningEgg),
        ("friend", static () => EventCollector.HasEventCount(Ally_Equip)),
        ("level", static () => SceneObject.Find<LevelUpView>().Exists()),
        ("gate", static () => GameManager.CurrentStateKey == GameManagerStateType.ZoneUnlockCatchingUp && UserManager.Level > 1),
        ("zone", static () => EventCollector.HasEventCountWithParam(EnterZone, 2)),
        ("building", static () => EventCollector.HasEventCountWithParam(Build, 10)),
        ("talent", static () => EventCollector.HasEventCount(OpenTalent)),
    ];

    public static IEnumerator Play(Studio studio)
    {
        var player = new GuidedPlayer();
        Boot.GameStart.BeginAt("stage");
        yield return CoroutineUtil.WaitUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        // The list is a copy, so removing moments leaves the shared one whole. Both times start at
        // zero, which makes the first picture and the first gift due at once.
        var (open, end, giftAt, pictureAt) = (s_moments.ToList(), Time.Now + Minutes * 60, 0.0, 0.0);
        for (var count = 0; open.Count > 0 && Time.Now < end; )
        {
            player.Step();
            yield return null;
            // Repeated each frame, so the hurry returns whenever the scale is back at 1. A scale
            // of 0 does not match and stays.
            SetPace(1, Hurry);
            // Without a match Find returns an empty tuple, whose Name is null, and the pattern
            // fails.
            if (open.Find(static moment => moment.HasCome()) is { Name: not null } next)
            {
                open.Remove(next);
                SetPace(Hurry, 1);
                yield return ShootStrip(studio, player, $"hour-{++count:00}-{next.Name}");
            }
            else if (Time.Now > pictureAt)
            {
                // Quiet stretches get a picture every ten seconds; a frame with a moment skips
                // this.
                pictureAt = Time.Now + 10;
                yield return studio.Shoot($"hour-at-{Time.Now:0000}", 1);
            }
            // Help begins only after this quest is completed, so the opening is played without
            // gifts.
            if (Time.Now > giftAt && QuestManager.IsCompleted(FirstDays))
            {
                giftAt = Time.Now + SecondsBetweenGifts;
                Help();
            }
        }
        // Time can run out in the middle of the hurry, and the next show should not inherit it.
        SetPace(Hurry, 1);
    }

    /// <summary>Nothing goes by in a hurry, and nobody helps.</summary>
    public static IEnumerator PlayAsItIs(Studio studio)
    {
        var player = new GuidedPlayer();
        Boot.GameStart.Begin();
        for (var (start, pictureAt) = (Time.Real, 0.0); Time.Real < start + HalfHour; )
        {
            player.Step();
            yield return null;
            // Counts from the start in steps of 4 seconds. The name carries the planned second,
            // even if the picture comes a little late.
            if (Time.Real < start + pictureAt)
                continue;
            yield return studio.Shoot($"minutes-{pictureAt:0000}", 1);
            pictureAt += SecondsBetweenPictures;
        }
    }

    /// <summary>When the time stands still it has its reason.</summary>
    private static void SetPace(float from, float to) => Time.Scale = Time.Scale == from ? to : Time.Scale;

    /// <summary>
    /// Twelve pictures with 0.35 seconds of play after each, about 4.2 seconds in all.
    /// </summary>
    private static IEnumerator ShootStrip(Studio studio, GuidedPlayer player, string name)
    {
        for (var i = 1; i <= Pictures; i++)
        {
            yield return studio.Shoot($"{name}-{i:00}", 1);
            for (var next = Time.Now + Step; Time.Now < next; )
            {
                player.Step();
                yield return null;
            }
        }
    }

    /// <summary>Nobody wants to watch for an hour.</summary>
    private static void Help()
    {
        // Adds a fifth of what the level asks for. The gifts below read the level after that: at
        // level 3 they come to 270 meat and 9 amber.
        UserManager.Exp += UserManager.LevelData.MaxExp / 5;
        CurrencyManager.Get(ECurrencyType.Meat, 30 * UserManager.Level * UserManager.Level, default, isSaveImmediately: false);
        CurrencyManager.Get(ECurrencyType.Amber, 3 * UserManager.Level, default, isSaveImmediately: false);
    }
}
