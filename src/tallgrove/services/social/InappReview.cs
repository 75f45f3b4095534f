using System.Collections;

namespace Tallgrove.Services;

/// <summary>Asks once how one likes the game, when there has been enough of it to say.</summary>
public static class InappReviewHelper
{
    private const string KEY_IS_REVIEWD = "is_reviewed";

    private const double BETWEEN_TRIES = 60;

    private static Routine? s_asking;

    static InappReviewHelper() => Restart.Register(static () => s_asking = null);

    private static bool IsWanted => ProgramLoader.IsLoaded && Preferences.GetInt(KEY_IS_REVIEWD) < 1
        && UserManager.Level >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_LEVEL)
        && EventCollector.GetEventCount(EGlobalEventType.GatherStone) >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_STONE_COUNT);

    /// <summary>At the next good moment.</summary>
    /// <returns>Whether it waits for that: nothing else should come now.</returns>
    public static bool TryShow()
    {
        if (!IsWanted)
            return false;
        if (s_asking is null or { IsOver: true })
            s_asking = App.Coroutine(Co_Ask());
        return true;
    }

    /// <summary>Others may come first, and then it takes a quarter of an hour.</summary>
    private static IEnumerator Co_Ask()
    {
        while (IsWanted)
        {
            var ticket = GlobalScheduler.ScheduleUnasked(static () => IsWanted, Ask, static () => !Phone.IsAskingPlayer);
            yield return CoroutineUtil.WaitWhile(() => ProgramLoader.IsLoaded && GlobalScheduler.IsTicketValid(ticket));
            yield return CoroutineUtil.WaitForSeconds(BETWEEN_TRIES);
        }
    }

    private static void Ask()
    {
        Preferences.Set(KEY_IS_REVIEWD, 1);
        Preferences.Save();
        EventCollector.AddEventCount(EGlobalEventType.Open_InappReview);
        InappReview.Show();
    }
}

public static class InappReview
{
    private const string EVENT_PROMPT = "prompt_ratings";

    /// <summary>The store decides whether it really asks.</summary>
    public static void Show()
    {
        AnalyticsManager.Instance.VerboseEvent.Send(EVENT_PROMPT, null, null, null);
        Phone.Reviews.Ask();
    }
}
