namespace Tallgrove.Commerce;

/// <summary>Subscriptions and what they add. Nobody has one yet.</summary>
public static class GemSubscriptionManager
{
    public static void ShowPurchaseView() { }
    public static bool HasSubscribedAnyProduct => false;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}
