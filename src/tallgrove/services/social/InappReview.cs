namespace Tallgrove.Services;

/// <summary>Asks once how one likes the game, when there has been enough of it to say.</summary>
public static class InappReviewHelper
{
    private const string KEY_IS_REVIEWD = "is_reviewed";

    private static ScheduleTicket? s_asking;

    static InappReviewHelper() => Restart.Register(static () => s_asking = null);

    private static bool IsWanted => ProgramLoader.IsLoaded && Preferences.GetInt(KEY_IS_REVIEWD) < 1
        && UserManager.Level >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_LEVEL)
        && EventCollector.GetEventCount(EGlobalEventType.GatherStone) >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_STONE_COUNT);

    /// <summary>As soon as nothing else is shown.</summary>
    /// <returns>Whether it waits for that: nothing else should come now.</returns>
    public static bool TryShow()
    {
        if (!IsWanted)
            return false;
        if (s_asking is not { IsValid: true })
            s_asking = GlobalScheduler.ScheduleUnasked(static () => IsWanted, Ask, static () => !Phone.IsAskingPlayer);
        return true;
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
