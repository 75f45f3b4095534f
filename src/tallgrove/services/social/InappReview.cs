namespace Tallgrove.Services;

/// <summary>Asks once how one likes the game, when there has been enough of it to say.</summary>
public static class InappReviewHelper
{
    private const string KEY_IS_REVIEWD = "is_reviewed";

    private static bool IsWanted =>
        Preferences.GetInt(KEY_IS_REVIEWD) < 1
        && UserManager.Level >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_LEVEL)
        && EventCollector.GetEventCount(EGlobalEventType.GatherStone)
            >= DefineHelper.GetDefineInt(StaticDefine.AB_INAPP_REVIEW_CONDITION_STONE_COUNT);

    /// <returns>Whether it asks: nothing else should come now.</returns>
    public static bool TryShow()
    {
        if (!IsWanted)
            return false;
        InappReview.Show();
        Preferences.Set(KEY_IS_REVIEWD, 1);
        EventCollector.AddEventCount(EGlobalEventType.Open_InappReview);
        return true;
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
