using System.Globalization;

namespace Tallgrove.Commerce;

/// <summary>
/// Personal packs, from the second day on. One comes when the player walks into certain buildings, and stands for some hours. Whoever buys
/// it sees the next one on another day; whoever lets one pass is left alone for good.
/// </summary>
public sealed class VIPOfferController : ManagerBase<VIPOfferController>
{
    private const int MIN_PLAY_DAY_FOR_OFFER = 2;
    private const int MOST_HOURS = 24 * 365;

    /// <summary>By group, in the order of their numbers.</summary>
    private static readonly EShopCategory[] s_categories =
    [
        EShopCategory.VIP_OFFER_STARTER,
        EShopCategory.VIP_OFFER_SPECIAL,
        EShopCategory.VIP_OFFER_PREMIUM,
    ];
    private static readonly int[] s_buildings = [BuildingIds.NEST_01, BuildingIds.NEST_04];

    private VIPOfferSaveData _saveData = null!;
    private OfferViewController _views = null!;
    private IShopProduct? _tier;

    private static int ValidHours => Math.Min(RemoteConfigCacher.GetInt(RemoteConfig.AB_VO_DURATION, 0), MOST_HOURS);

    /// <summary>Without hours it would be over before anybody sees it.</summary>
    private static bool IsEnabled => RemoteConfigCacher.GetInt(RemoteConfig.AB_VO_ON, 0) == 1 && ValidHours > 0;

    /// <summary>To which group the player belongs now, and to which for good.</summary>
    internal static string Cheat_GetSegmentDebugLabel()
    {
        var (group, locked) = (VipOfferSegmentCalculator.CalcCurrentUserGroup(), Instance?._saveData.LockedSegmentGroupId ?? 0);
        return string.Create(
            CultureInfo.InvariantCulture,
            $"ARPPU=${User.TotalIapRev:F2}, now={Name(group)}, locked={(locked > 0 ? Name(locked) : "none")}, "
                + $"gap={group == VipOfferSegmentCalculator.GROUP_NONE}"
        );

        static string Name(int groupId) => $"{VipOfferSegmentCalculator.GetGroupName(groupId)} ({groupId})";
    }

    /// <summary>What is on offer becomes that of the group.</summary>
    internal static void Cheat_SetLockedSegmentGroup(int groupId)
    {
        if (Instance is not { } controller)
            return;
        controller._saveData.Cheat_SetLockedSegmentGroup(groupId);
        controller._saveData.ReserveSave();
        if (controller._tier is not null)
            controller._tier = controller.FindTier();
        controller._views.Refresh();
    }

    /// <summary>What is on offer, or else the next one, whatever day it is.</summary>
    internal static void Cheat_ForceShowPopup()
    {
        if (Instance is not { } controller)
            return;
        if (!IsEnabled)
            Log.Warning(
                "[VIPOfferController] Cheat_ForceShowPopup: AB_VO_ON이 꺼져 있습니다. 원버튼 치트가 리모트를 오버라이드한 뒤에 호출됩니다."
            );
        else if (controller._views.IsStanding || controller.TryBegin(Math.Max(UserManager.GetPlayDay(), MIN_PLAY_DAY_FOR_OFFER)))
            controller._views.TryShowPopup(immediately: false, EOffersShowMethod.offer);
        else
            Log.Warning(
                "[VIPOfferController] Cheat_ForceShowPopup: 팝업을 만들 수 없습니다. The player has bought all packs of his group, or belongs to none."
            );
    }

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        _views = OfferViewController.Of<VIPOfferPopup>("Shop/VipOfferButton", GetTerms, static _ => { });
        EventCollector.RegistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        EventCollector.RegistListener(EGlobalEventType.Move_to_Building, OnMoveToBuilding);
        return true;
    }

    protected override bool OnPostInit()
    {
        ShopManager.RegistPurchaseDone(OnPurchased);
        return true;
    }

    protected override void OnRelease()
    {
        ShopManager.UnregistPurchaseDone(OnPurchased);
        EventCollector.UnregistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        EventCollector.UnregistListener(EGlobalEventType.Move_to_Building, OnMoveToBuilding);
        _views.DestroyViews();
    }

    private OfferTerms? GetTerms() =>
        IsEnabled && _tier is { } tier && _saveData.StartTime is { } start ? new OfferTerms(tier, start.AddHours(ValidHours)) : null;

    // ---- when it begins

    /// <summary>What was on offer still is.</summary>
    private void OnIngameSceneLoad(IEventInfo info)
    {
        if (IsEnabled && _saveData.StartTime is not null && !TryEndExpired())
            Resume();
    }

    private void Resume()
    {
        _tier = FindTier();
        _views.Refresh();
    }

    private void OnMoveToBuilding(IEventInfo info)
    {
        var playDay = UserManager.GetPlayDay();
        if (
            !s_buildings.Contains(info.EventParam)
            || !IsEnabled
            || _saveData.IsEnded
            || playDay < MIN_PLAY_DAY_FOR_OFFER
            || _saveData.IsPurchasedToday(playDay)
            || TryEndExpired()
        )
            return;
        if (_saveData.StartTime is not null)
            Resume(); // the switches may have come after the chapter
        else if (TryBegin(playDay))
            _views.OpenUnasked();
    }

    private bool TryBegin(int playDay)
    {
        _tier = FindTier();
        if (_tier is null)
            return false;
        _saveData.SetActiveOfferForPlayDay(playDay, GameClock.Now);
        _saveData.ReserveSave();
        _views.Refresh();
        return true;
    }

    private bool TryEndExpired()
    {
        if (_saveData.StartTime is not { } start || GameClock.Now < start.AddHours(ValidHours))
            return false;
        End();
        return true;
    }

    private void End()
    {
        _saveData.SetEnded();
        _saveData.ReserveSave();
        foreach (var category in s_categories)
            ShopHelper.TryRemoveQuillonHolds(category);
    }

    // ---- which one

    /// <summary>Also of what an earlier run has left.</summary>
    private void OnPurchased(IShopProduct product)
    {
        if (!s_categories.Contains(product.ShopCategoryEnum) || _saveData.IsEnded)
            return;
        _saveData.SetPurchasedToday(UserManager.GetPlayDay());
        if (FindTier() is null)
            End();
        else
            _saveData.ReserveSave();
    }

    /// <summary>None: the player has them all, or belongs to no group yet.</summary>
    private IShopProduct? FindTier()
    {
        _saveData.LockSegmentGroup(VipOfferSegmentCalculator.CalcCurrentUserGroup());
        if (s_categories.ElementAtOrDefault(_saveData.LockedSegmentGroupId - 1) is not (not EShopCategory.Unknown and var category))
            return null;
        ShopHelper.FetchQuillonHolds(category);
        var tiers = ShopManager
            .GetFilteredProducts(category)
            .GroupBy(static product => product.OrderInCategory)
            .OrderBy(static step => step.Key)
            .Select(static step => step.MinBy(static product => product.ProductId)!);
        return tiers
            .Skip(_saveData.OfferPurchasesCompleted)
            .Select(static tier => ShopManager.GetProduct(tier.ProductId))
            .FirstOrDefault(static tier => tier is { IsSoldOut: false });
    }
}
