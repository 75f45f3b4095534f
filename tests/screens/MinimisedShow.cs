using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>
/// A boss fight in whose middle somebody minimises the window, and brings it back. Both does tests/screens/desktop, which reads these
/// lines.
/// </summary>
internal static class MinimisedShow
{
    private const int Level = 20;
    private const int Health = 100;
    private const double LongestStep = 0.5;

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(Level);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, Health);
        var (player, boss) = (StageHelper.GetPlayer()!, MomentShow.Find(EEnemyType.Special_Triceratops));
        player.TryWarp(boss.Object.Position + new Vector3(-3, 0, -3));
        player.RestoreHPAll();
        yield return ChapterShow.Watch(() => boss.RemainHPRatio < 1, longest: 240); // whoever greets the player first is answered
        Console.WriteLine("fighting");

        yield return CoroutineUtil.WaitUntil(static () => Application.IsPaused);
        yield return null; // a blow that was due at that moment still falls
        var left = State();
        Console.WriteLine("minimised");
        while (Application.IsPaused)
        {
            if (State() != left)
                Log.Error($"The fight went on without its player: {left} became {State()}");
            yield return null;
        }
        if (Time.Now - left.Now > LongestStep)
            Log.Error($"The fight leapt ahead by {Time.Now - left.Now:0.0} s when its player came back");
        yield return CoroutineUtil.WaitUntil(() => boss.RemainHPRatio != left.Boss || player.RemainHPRatio != left.Player);
        yield return studio.Shoot("minimised", 1);

        (double Now, float Player, float Boss) State() => (Time.Now, player.RemainHPRatio, boss.RemainHPRatio);
    }
}
