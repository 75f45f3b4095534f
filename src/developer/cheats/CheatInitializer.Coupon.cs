/*
 * Offers a button that clears the used coupons and one label per coupon, named by its decrypted
 * code, which asks CouponManager for its state whenever it is read.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_Coupon(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Coupon);
        menu.Button("Clear All Used Coupon", "사용한 모든 쿠폰 정보들을 제거합니다.", CouponManager.ClearAllUsedCode);
        foreach (var code in StaticsCoupon.GetAll().Select(static coupon => CouponAESCryptoUtility.DecryptString(coupon.EncryptedCode)))
            menu.Label(code, "쿠폰 코드와 사용 가능 여부를 확인할 수 있습니다.", () => CouponManager.IsUsed(code) ? "Used" : "Unused");
    }
}
