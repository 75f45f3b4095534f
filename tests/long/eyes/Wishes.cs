/*
 * Chooses the next thing worth walking to by trying three kinds in a fixed order: a pad he can
 * pay, then a nest with an egg, then a living enemy in an unlocked zone. A later kind is searched
 * only when the earlier search gives null.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>What somebody likes who sees it: what he can buy, eggs, and snacks.</summary>
internal static class Wishes
{
    public static SceneObject? Find(Memory memory, Vector3 place) =>
        Sight.Nearest<PurchasePlace>(place, pad => memory.IsFresh(pad.Object) && IsAffordable(pad))
        ?? Sight.Nearest<Nest>(place, nest => memory.IsFresh(nest.Object) && Errands.HasEgg(nest.Object))
        ?? Sight.Nearest<EnemyCharacter>(place, static enemy => !enemy.IsDead && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID));

    /// <summary>
    /// Free is tested first, so the currency and remaining cost of a free pad don't matter; a paid
    /// one with nothing left to pay fails.
    /// </summary>
    private static bool IsAffordable(PurchasePlace pad) =>
        pad.CostType == EBuildingCostType.Free
        || pad.CurrencyType != ECurrencyType.Ads
            && pad.RemainingCost > 0
            && CurrencyManager.CanAffordCost(pad.CurrencyType, pad.RemainingCost);
}
