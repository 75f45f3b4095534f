namespace Tallgrove.Eggs;

/// <summary>Somebody who carries eggs for the player. Nobody has come yet.</summary>
public static class EggCollectManager
{
    public static bool IsProductExposed() => false;
    public static bool IsEnableByStaticDefine() => false;
    public static bool IsEggCollectorProductBenefitActive() => false;
    public static bool IsEggCollectorActiveInField(int chapterID) => false;
    public static void Purchase(int chapterID) { }
    public static bool CheckFinishedOnboarding() => false;
    public static void StartOnboardingFromPopup() { }
    public static void PauseCollecting() { }
    public static void ResumeCollecting() { }
    public static void SetBlockedEggCollectorChat(bool isBlocked) { }
}
