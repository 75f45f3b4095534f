using System.Collections;

namespace Tallgrove.Game;

/// <summary>
/// Points at one button of the main screen at a time: at the one that asked last and can be seen. Then it rests for a while,
/// so that it does not lie over the field all day. It also waits until nobody bites.
/// </summary>
internal static class PointingHand
{
    private const double POINTS = 8, RESTS = 40, LOOKS_UP = 0.5;

    private static readonly List<(SceneObject Button, SceneObject Hand)> s_asking = Restart.Emptied(new List<(SceneObject Button, SceneObject Hand)>());
    private static Routine? s_pace;
    private static bool s_isResting;

    static PointingHand() => Restart.Register(static () =>
    {
        App.ReleaseCoroutine(ref s_pace);
        s_isResting = false;
    });

    public static void Ask(SceneObject button, SceneObject hand, bool isWanted)
    {
        var index = s_asking.FindIndex(asking => asking.Hand == hand);
        if (isWanted && index < 0)
        {
            s_asking.Add((button, hand));
            App.SwapCoroutine(ref s_pace, Co_KeepPace());
        }
        else if (!isWanted)
        {
            if (index >= 0)
                s_asking.RemoveAt(index);
            hand.SetActive(false);
        }
        Refresh();
    }

    /// <summary>After a button came or went.</summary>
    public static void Refresh()
    {
        var isTaken = s_isResting;
        for (var i = s_asking.Count - 1; i >= 0; i--)
        {
            var (button, hand) = s_asking[i];
            if (button.IsDestroyed || hand.IsDestroyed)
            {
                s_asking.RemoveAt(i);
                continue;
            }
            hand.SetActive(!isTaken && button.ActiveSelf);
            isTaken |= button.ActiveSelf;
        }
    }

    private static void Rest(bool isResting)
    {
        s_isResting = isResting;
        Refresh();
    }

    private static IEnumerator Co_KeepPace()
    {
        while (s_asking.Count > 0)
        {
            for (var left = POINTS; left > 0 && s_asking.Count > 0; left -= s_isResting ? 0 : LOOKS_UP)
            {
                Rest(RenewOnboardingManager.HasUiGuide || StageHelper.IsPlayerFighting || FieldAttention.IsGreatFight);
                yield return CoroutineUtil.WaitForSeconds(LOOKS_UP);
            }
            Rest(true);
            yield return CoroutineUtil.WaitForSeconds(RESTS);
        }
    }
}
