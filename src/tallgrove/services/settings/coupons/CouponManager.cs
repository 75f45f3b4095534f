/*
 * Checks a typed code against the coupon group that the configuration names, and pays its rewards.
 * ShowPopup opens the popup made in OnPostInit, whose confirm event comes back through ClaimCoupon
 * to OnClaimCoupon; this encrypts the code, looks it up, refuses a used one and leaves the rest to
 * Pay. Lookup and save data work with the encrypted form, while the rewards, the receipt and the
 * analytics get the typed text.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Services;

/// <summary>Takes codes and gives their presents, each once.</summary>
public sealed class CouponManager : ManagerBase<CouponManager>
{
    private const int REWARD_PRIORITY = 9;

    private CouponSaveData _saveData = null!;
    private CouponPopup? _couponPopup;

    /// <summary>Codes are good in this run.</summary>
    public static bool IsAvailable => GroupId > 0;

    private static int GroupId => RemoteConfigCacher.GetInt(RemoteConfig.COUPON_GROUP, 0);

    public static void ShowPopup()
    {
        if (Instance?._couponPopup is { IsShowing: false } popup)
            popup.Show();
    }

    /// <summary>As the player has typed it.</summary>
    public static bool IsUsed(string code) => Instance?._saveData.IsUsedCode(CouponAESCryptoUtility.EncryptString(code)) ?? false;

    public static void ClearAllUsedCode()
    {
        if (Instance is not { } manager)
            return;
        manager._saveData.ClearAllUsedCode();
        // Clearing changes only what is in memory; this asks for the save that makes it last.
        manager._saveData.ReserveSave();
    }

    /// <param name="code">Each letter counts.</param>
    /// <returns>Whether it has given something now.</returns>
    internal static bool ClaimCoupon(string code) => Instance?.OnClaimCoupon(code) ?? false;

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData);

    protected override bool OnPostInit() =>
        PopupManager.TryCreatePopup(new CouponPopup.PopupContext { OnConfirm = ClaimCoupon }, out _couponPopup);

    protected override void OnRelease() => PopupManager.DestroyPopup(ref _couponPopup);

    private bool OnClaimCoupon(string code)
    {
        // Encrypting throws when the key has the wrong length, so it is left out while no group is
        // on.
        var encrypted = IsAvailable ? CouponAESCryptoUtility.EncryptString(code) : "";
        // Three cases end here alike: no such group, no such code in it, or a coupon without a
        // reward group.
        if (StaticsCoupon.GetGroup(GroupId)?.Get(encrypted) is not { RewardGroup: { } rewards } coupon)
        {
            ShowToast(LocaleKey.TOAST_COUPON_INVALID);
            return false;
        }
        // Asked after the lookup, so a used code that is not in the present group is called
        // invalid, not already received.
        if (_saveData.IsUsedCode(encrypted))
        {
            ShowToast(LocaleKey.TOAST_COUPON_ALREADY_RECEIVED);
            return false;
        }
        Pay([.. rewards.Select(static reward => reward.RewardInfo)], code, encrypted, $"coupon_{coupon.ID}");
        return true;
    }

    /// <summary>That the code is used is written with what it gives: no kill lets it pay twice, or not at all.</summary>
    private void Pay(List<RewardInfo> rewards, string code, string encrypted, string rewardKey)
    {
        var receipt = RewardReceipt.ForSource($"{EEarnLocationType.coupon}", code, null, rewardKey);
        SaveDataManager.SaveTogether(() =>
        {
            RewardManager.Apply(rewards, EEarnLocationType.coupon, code, receipt, showAllyPopup: true);
            _saveData.AddUsedCode(encrypted);
            _saveData.ReserveSave();
        });
        // If SaveTogether throws, nothing from here on runs: no claim is reported and no success
        // is shown.
        receipt.SendEvent_RewardClaim();
        SendEarnAnalytics(EEarnLocationType.coupon, code, rewards);
        RewardHelper.ReserveShowResultView(rewards, REWARD_PRIORITY, null);
        ShowToast(LocaleKey.TOAST_COUPON_SUCCEED);
    }

    private static void ShowToast(string localeKey) => IngameToastMessage.Show(localeKey.Locale());
}
