namespace Tallgrove.Analytics;

/// <summary>How far a new player comes: each step once on this device.</summary>
public static class SendFunnelHelper
{
    /// <summary>The names are part of the events. Those of levels are made from their numbers.</summary>
    public enum EFunnelStep
    {
        first_app_open = 1,
        loading_end = 2,
        first_touch = 3,
        narrative_start = 200,
        narrative_end = 201,
    }

    private const int LAST_LEVEL = 50;

    private static readonly int[] s_quarters = [25, 50, 75];

    private static int s_finishedLevel;

    static SendFunnelHelper() => Restart.Register(static () => s_finishedLevel = 0);

    public static void SendFunnel(EFunnelStep step) => OnSendFunnel((int)step, $"{step}", isNew: true);

    /// <summary>The game has loaded.</summary>
    public static void SendStart()
    {
        SendTutorialBySpecificCase(1);
        SendFunnel(EFunnelStep.first_app_open);
        SendFunnel(EFunnelStep.loading_end);
    }

    public static void SendFunnelByLevelUp(int level)
    {
        if (level is > 1 and <= LAST_LEVEL)
            OnSendFunnel(level * 4 - 1, $"level_{level}", isNew: false);
    }

    /// <summary>Called with each experience: there is nothing to do once the last quarter has been told.</summary>
    public static void SendFunnelByLevelProgress(int level, float percent)
    {
        if (level is < 1 or >= LAST_LEVEL || level == s_finishedLevel || percent * 100 < s_quarters[0])
            return;
        if (!IsSent(FUNNEL, ToStep(level, s_quarters.Length - 1)))
            for (var i = 0; i < s_quarters.Length; i++)
                if (percent * 100 >= s_quarters[i])
                    OnSendFunnel(ToStep(level, i), $"level_{level}_{s_quarters[i]}", isNew: false);
        if (percent * 100 >= s_quarters[^1])
            s_finishedLevel = level;
    }

    // ---- the first lessons

    /// <param name="step">1 for the first start, 8 to 10 for the guide through the cave, 11 for the first treasure of a chapter.</param>
    public static void SendTutorialBySpecificCase(int step)
    {
        if (step is 1 or >= 8 and <= 11)
            SendTutorial(step);
    }

    public static void SendTutorialByCompleteOnboarding(int stepID)
    {
        if (stepID == 1000)
            SendTutorial(2);
    }

    public static void SendTutorialByCompleteQuest(int questID)
    {
        if (questID is >= 10 and <= 14)
            SendTutorial(questID - 7);
    }

    // ----

    private const string FUNNEL = "funnel";
    private const string TUTORIAL = "tutorial";

    private static int ToStep(int level, int quarter) => level * 4 + quarter;

    private static void OnSendFunnel(int step, string detail, bool isNew)
    {
        if (IsSent(FUNNEL, step))
            return;
        AnalyticsHelper.FunnelMeaningful.SendFunnelByMeaningfulEvent(step, detail, isNew);
        Preferences.Set($"{FUNNEL}_{step}", 1);
    }

    private static void SendTutorial(int step)
    {
        if (IsSent(TUTORIAL, step))
            return;
        AnalyticsHelper.FunnelMeaningful.SendTutorialByMeaningfulEvent(step, TUTORIAL, isNew: step == 1);
        AnalyticsHelper.Tutorial.SendEvent_Complete(step, TUTORIAL, "Funnel");
        Preferences.Set($"{TUTORIAL}_{step}", 1);
    }

    private static bool IsSent(string what, int step) => Preferences.GetInt($"{what}_{step}") == 1;
}
