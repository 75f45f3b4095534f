namespace Tallgrove.Services;

/// <summary>Asks once how one likes the game, when there has been enough of it to say.</summary>
public static class InappReviewHelper
{
    private const string KEY_IS_REVIEWD = "is_reviewed";

    private static ScheduleTicket? s_ticket;

    static InappReviewHelper() => Restart.Register(static () => s_ticket = null);

    private static bool IsWanted => Preferences.GetInt(KEY_IS_REVIEWD) < 1
        && UserManager.Level >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_LEVEL)
        && EventCollector.GetEventCount(EGlobalEventType.GatherStone) >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_STONE_COUNT);

    /// <summary>At the next good moment. When there is none the question is not used up.</summary>
    /// <returns>Whether it waits for its moment: nothing else should come now.</returns>
    public static bool TryShow()
    {
        if (!IsWanted)
            return false;
        if (!GlobalScheduler.IsTicketValid(s_ticket))
            s_ticket = GlobalScheduler.ScheduleUnasked(static () => IsWanted, Ask, static () => !Phone.IsAskingPlayer);
        return s_ticket is not null;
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
        Phone.Reports.Write(EVENT_PROMPT);
        Phone.Reviews.Ask();
    }
}
