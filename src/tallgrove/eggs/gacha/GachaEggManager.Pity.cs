/*
 * Counts, for each pity of an egg, the draws made without it, and draws from its reward group once
 * it is due. TryProcessPityGacha picks the due pity and moves the counts, while KeepMetPromise
 * resets one that a result has met anyway. TryShowPickupPopup notes egg and pity in _focused,
 * OnSelectAlly saves the player's choice under them, and GetWantedAllyIDs reads it. A pity whose
 * saved count is negative is neither raised nor due.
 */
namespace Tallgrove.Eggs;

/// <summary>Promises: after so many eggs without them, certain friends come for sure.</summary>
public sealed partial class GachaEggManager
{
    /// <summary>
    /// The egg and pity for which the popup was last opened; OnSelectAlly gets only the ally and
    /// relies on it.
    /// </summary>
    private (int EggID, int PityID) _focused = (-1, -1);

    /// <summary>Lets the player choose who comes one day.</summary>
    public static bool TryShowPickupPopup(int eggID, int pityID, Action? onDone)
    {
        // Needs a popup that is not showing yet and a pity with a pickup group. Otherwise onDone
        // is told at once, so the caller can go on.
        if (
            Instance is not { _gachaEggPickupPopup: { IsShowing: false } popup } manager
            || StaticsGachaPity.Get(pityID)?.PickupRewardGroup is not { } friends
        )
        {
            Guard.TellAll(onDone);
            return false;
        }
        manager._focused = (eggID, pityID);
        popup.Data.AllyIDs = friends.AllyIDs;
        popup.Data.SelectedAllyID = manager._saveData.GetSelectedAllyIDs(eggID, pityID) is [var chosen, ..] ? chosen : -1;
        popup.Show(onHide: onDone);
        return true;
    }

    /// <summary>How many eggs are left until the promise is kept. -1: never.</summary>
    public static int GetRemainPityCount(int eggID, int pityID) =>
        Instance is { } manager
        && manager._saveData.GetPityCount(eggID, pityID) is >= 0 and var count
        && StaticsGachaPity.Get(pityID) is { PityCount: > 0 } pity
            ? pity.PityCount - count
            : -1;

    public static EAllyRarityType GetPityRewardRarityType(int eggID, int pityID)
    {
        // The first row of the first reward group speaks for the whole pity; where a link is
        // missing the answer is Unknown.
        if (
            Instance is not { } manager
            || StaticsGachaEgg.Get(eggID) is null
            || StaticsGachaPity.Get(pityID) is not { } pity
            || pity.GachaRewardGroup?.GetABRewardGroup()?[0]?[0] is not { } row
        )
            return EAllyRarityType.Unknown;
        var allyID = row.RewardType switch
        {
            EGachaRewardType.Select_Pickup => manager.GetWantedAllyIDs(eggID, pity) is [var wanted, ..] ? wanted : -1,
            EGachaRewardType.AllyRewardGroup => StaticsGachaAllyReward.GetGroup(row.RewardID)?[0]?.AllyId ?? -1,
            _ => -1,
        };
        return StaticsAlly.GetDef(allyID)?.Rarity ?? EAllyRarityType.Unknown;
    }

    public static IReadOnlyList<int>? GetPitySelectedAllyIDs(int eggID, int pityID) =>
        Instance?._saveData.GetSelectedAllyIDs(eggID, pityID);

    public static bool HasPitySelectedAlly(int eggID, int pityID) => GetPitySelectedAllyIDs(eggID, pityID) is { Count: > 0 };

    public static void DEV_SetPitySelectedAllyID(int eggID, int pityID, int allyID)
    {
        Instance?._saveData.AddSelectedAllyID(eggID, pityID, allyID);
        Instance?._saveData.ReserveSave();
    }

    private GachaEggResultInfo? TryProcessPityGacha(GachaEggDef egg)
    {
        if (egg.PityGroup is not { } group)
            return null;
        GachaPityDef? due = null;
        // The lowest Priority wins, and among equals the first in the group.
        foreach (var pity in group)
            if (IsDue(egg, pity) && (due is null || pity.Priority < due.Priority))
                due = pity;
        var result = due is null ? null : Draw(egg, due.GachaRewardGroup);
        // Returns before any count is changed, so the same pity is due again at the next draw.
        if (due is not null && result is null)
            return null; // it stays due
        // Others that are due as well keep their count and get their turn at a later draw. If A
        // and B are due, A goes first and C stands at 4, then A becomes 0, B stays and C becomes
        // 5. With none due, all that are counted go up by one.
        foreach (var pity in group)
            if (pity != due && !(due is not null && IsDue(egg, pity)))
                IncreasePityCount(egg.ID, pity.ID);
        if (due is not null)
            _saveData.SetPityCount(egg.ID, due.ID, 0);
        _saveData.ReserveSave();
        return result;
    }

    /// <summary>
    /// The draw at hand counts too: a PityCount of 10 is due at a saved count of 9, when
    /// GetRemainPityCount says 1.
    /// </summary>
    private bool IsDue(GachaEggDef egg, GachaPityDef pity) =>
        _saveData.GetPityCount(egg.ID, pity.ID) is >= 0 and var count && count + 1 >= pity.PityCount;

    private void IncreasePityCount(int eggID, int pityID)
    {
        if (_saveData.GetPityCount(eggID, pityID) is >= 0 and var count)
            _saveData.SetPityCount(eggID, pityID, count + 1);
    }

    /// <summary>Whoever came by luck need not come for sure as well.</summary>
    private void KeepMetPromise(GachaEggResultInfo result)
    {
        foreach (var pity in result.EggDef.PityGroup ?? Enumerable.Empty<GachaPityDef>())
        {
            if (pity.GachaRewardGroup?.GetABRewardGroup() is not { } rewards)
                continue;
            // A pity with a pickup is met only by an ally the player has chosen, so an empty
            // choice never meets it; the others go by the rarities among their rewards.
            var isMet = pity.HasPickupReward
                ? _saveData.GetSelectedAllyIDs(result.EggDef.ID, pity.ID).Any(result.ContainsPickupReward)
                : result.ContainsAllyRarity(rewards);
            if (isMet)
            {
                _saveData.SetPityCount(result.EggDef.ID, pity.ID, 0);
                // One result resets one pity, the first met in the order of the group.
                return;
            }
        }
    }

    /// <summary>Of the egg's last promise with a choice.</summary>
    private IReadOnlyList<int> GetWantedAllyIDs(GachaEggDef egg) =>
        egg.PityGroup?.LastOrDefault(static pity => pity.HasPickupReward) is { } pity ? GetWantedAllyIDs(egg.ID, pity) : [];

    /// <summary>Without a choice, all who could be chosen.</summary>
    private IReadOnlyList<int> GetWantedAllyIDs(int eggID, GachaPityDef pity) =>
        _saveData.GetSelectedAllyIDs(eggID, pity.ID) is { Count: > 0 } chosen ? chosen : pity.PickupRewardGroup?.AllyIDs ?? [];

    private void OnSelectAlly(int allyID)
    {
        // Cleared first, so that the new ally replaces the earlier choice instead of joining it.
        _saveData.ClearSelectedAllyID(_focused.EggID, _focused.PityID);
        _saveData.AddSelectedAllyID(_focused.EggID, _focused.PityID, allyID);
        _saveData.ReserveSave();
    }

    private static void OnShowGlasses(int allyID) => TryShowGachaView(allyID, 0, null, isFirstObtain: false);
}
