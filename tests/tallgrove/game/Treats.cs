namespace Tallgrove.Tests.Game;

/// <summary>
/// What somebody saves for who looks at prices: another bite at once rather than one more point of health, and lessons for legendary
/// friends.
/// </summary>
internal static class Treats
{
    private const int TRIPS_TO_SAVE = 30;

    /// <summary>The strongest comes first.</summary>
    private static readonly EAbilityType[] s_upgrades = [EAbilityType.Attack_Count, EAbilityType.Attack_Speed];

    /// <summary>What he can have before the visit is over.</summary>
    public static bool IsSavingFor(ECurrencyType currency) =>
        currency == ECurrencyType.Meat
        && Chapter.CurrentChapter > 1
        && AbilityManager.Of(EAbilityCategory.Normal) is { } tree
        && s_upgrades.Any(type =>
            tree.IsUpgradable(type) && tree.GetCost(type, currency) < UserManager.GetCargoCapacity(currency) * TRIPS_TO_SAVE
        );

    public static void Buy()
    {
        AllyStatueGradeManager.UpgradeStatueTier();
        foreach (var type in s_upgrades)
        {
            while (AbilityManager.CanAutoPlayPurchase(EAbilityCategory.Normal, type))
                AbilityManager.Of(EAbilityCategory.Normal)!.BuyUpgrade(type);
        }
        foreach (var friend in AllyManagementManager.AllySet?.Values ?? [])
        {
            while (
                friend is { IsCollected: true, IsUpgradable: true, IsMaxLevel: false, UpgradePriceType: ECurrencyType.EvolutionStone }
                && AllyManagementManager.Loaded!.TryLevelUpAlly(friend)
            ) { }
        }
    }
}
