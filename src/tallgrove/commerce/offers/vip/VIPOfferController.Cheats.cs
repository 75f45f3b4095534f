/*
 * Debug entry points that work on the live controller: one puts the player's current and locked
 * spending group into a line of text, one overwrites the locked group in the save data, and one
 * starts an offer if none stands and then asks for its popup. The two that change something do
 * nothing while there is no Instance.
 */
using System.Globalization;

namespace Tallgrove.Commerce;

/// <summary>For the makers' tools.</summary>
public sealed partial class VIPOfferController
{
    internal static string Cheat_GetSegmentDebugLabel()
    {
        var (now, locked) = (VipOfferSegmentCalculator.CalcCurrentUserGroup(), Instance?._saveData.LockedSegmentGroupId ?? 0);
        var lockedName = locked > 0 ? $"{VipOfferSegmentCalculator.GetGroupName(locked)} ({locked})" : "none";
        return string.Create(CultureInfo.InvariantCulture,
            $"ARPPU=${User.TotalIapRev:F2}, now={VipOfferSegmentCalculator.GetGroupName(now)} ({now}), locked={lockedName}, gap={now == VipOfferSegmentCalculator.GROUP_NONE}");
    }

    internal static void Cheat_SetLockedSegmentGroup(int group)
    {
        if (Instance is not { } manager)
            return;
        manager._saveData.LockedSegmentGroupId = group;
        manager._saveData.ReserveSave();
    }

    /// <summary>The next one, whatever day it is. It must be switched on.</summary>
    internal static void Cheat_ForceShowPopup()
    {
        if (Instance is not { } manager)
            return;
        // An offer that already stands is not begun again, because TryBegin would give it a new
        // start time.
        if (!manager._views.IsStanding)
            manager.TryBegin(UserManager.GetPlayDay());
        manager._views.TryShowPopup(immediately: false, EOffersShowMethod.offer);
    }
}
