/*
 * Picks the ally that the player may try this week and reserves its trial. The choice rests on the
 * date alone, so nothing has to be saved for it.
 */
namespace Tallgrove.LiveOps;

/// <summary>Each week another mythic friend comes to see the player.</summary>
public static class VisitingFriend
{
    private const int DAYS_IN_WEEK = 7;
    private const int LEAST_LEVEL = 8;

    /// <summary>
    /// Monday at midnight UTC. Monday gives 7 - 0, Sunday 7 - 6, so the result is one to seven days
    /// ahead and never today.
    /// </summary>
    private static DateTime NextWeek =>
        DateTimeHelper.UtcNow.Date.AddDays(DAYS_IN_WEEK - ((int)DateTimeHelper.UtcNow.DayOfWeek + 6) % DAYS_IN_WEEK);

    public static void Invite()
    {
        var visitors = StaticsAllyTrial.GetAll();
        if (visitors.Count == 0 || UserManager.Level < LEAST_LEVEL)
            return;
        var until = NextWeek;
        // Whole weeks since the calendar began, so the index moves on by one each Monday and wraps
        // at the end of the list.
        var visitor = visitors[(int)(until.Ticks / TimeSpan.TicksPerDay / DAYS_IN_WEEK % visitors.Count)];
        var trial = new AllyTrialHandler(
            visitor.ID,
            isValid: () => DateTimeHelper.UtcNow < until && !AllyManagementManager.IsCollected(visitor.AllyId),
            getRemainTime: () => until - DateTimeHelper.UtcNow,
            getProductId: () => GetProductId(visitor.AllyId),
            canShowWorld: static () => true
        );
        AllyTrialManager.ReserveTrial(trial);
    }

    private static int GetProductId(int allyID) =>
        ShopManager
            .GetFilteredProducts(EShopCategory.IAP_Mythic_Vivedodo_Pack_Azak)
            .FirstOrDefault(product => product.Holds(EShopProductItemType.Card_Ally, allyID))
            ?.ProductId
        ?? 0;
}
