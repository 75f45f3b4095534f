/*
 * Shows the currency and amount that a balloon brought, with shop products for the same currency
 * if the player's level allows it. TryRefresh hands the data to SetView, which makes the product
 * list or leaves it out. Co_Appear then reads that list to choose the simple or the full look, so
 * the view has to be filled before it appears. The claim button raises the only event, and the
 * popup answers by hiding.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>What the balloon has brought. From some level on the shop has more of the same.</summary>
public sealed class IngameRVPopup
    : PopupBase<IngameRVPopup.PopupContext, IngameRVPopupView, PopupViewEmptyContext, IngameRVPopupView.EEvent, IngameRVPopup.PopupData>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public ECurrencyType CurrencyType { get; set; } = ECurrencyType.Unknown;
        public int Amount { get; set; }

        public void Clear() => (CurrencyType, Amount) = (ECurrencyType.Unknown, 0);
    }

    protected override string ViewPrefabPath => "IngameRVPopupView";
    protected override string[] AutoPlayButtons => ["BTN_Claim"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetView(Data.CurrencyType, Data.Amount);
        // An amount of 0, as Clear leaves it, gives false, though the view has been filled by
        // then.
        return Data.Amount > 0;
    }

    protected override void OnEvent(IngameRVPopupView.EEvent eventType, object? param) => Hide();
}

public sealed partial class IngameRVPopupView : PopupViewBase<PopupViewEmptyContext, IngameRVPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
    }

    private const float HIDE_DURATION = 0.25f;

    private static readonly int ANIM_IS_OPEN = Animator.Hash("IsOpen");
    private static readonly int ANIM_IS_SIMPLE = Animator.Hash("IsSimple");

    [Set]
    private Animator _animator = null!;

    [Set]
    private List<CurrencyHUD> _hudList = [];

    private ExternalShopCategoryView? _products;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        foreach (var counter in _hudList)
            counter.EnablePlusBtn(false);
    }

    public void SetView(ECurrencyType currency, int amount)
    {
        // SetView may run again on the same view; without this a second list would pile up beside
        // the first.
        _products.Alive()?.Object.Destroy();
        _products = MakeProducts(currency);
        if (_products.Exists())
            EventCollector.AddEventCount(EGlobalEventType.Open_RvAdditionalCurrency);
        TMP_Amount.Text = amount.ToStringWithUnit();
        IMG_CurrencyIcon.Sprite = CurrencyHelper.LoadThumbnail(currency);
    }

    /// <summary>
    /// Null means no offer: the level is below the define, or the shop has no ids for this
    /// currency. A level equal to the define is enough.
    /// </summary>
    private ExternalShopCategoryView? MakeProducts(ECurrencyType currency)
    {
        if (UserManager.Level < DefineHelper.GetDefineInt("AB_RV_ADDITIONAL_CURRENCY_CONDITION_LV"))
            return null;
        if (ShopManager.GetCurrencyProductIDList(currency) is not { Count: > 0 } ids)
            return null;
        // OfType also drops the ids for which GetProduct gives null.
        List<IShopProduct> products = [.. ids.Select(ShopManager.GetProduct).OfType<IShopProduct>()];
        return ExternalShopCategoryView.Make(products, RTF_Products.Object, EShopPurchaseLocation.RV);
    }

    public override IEnumerator Co_Appear()
    {
        _animator.SetBool(ANIM_IS_SIMPLE, !_products.Exists());
        _animator.SetBool(ANIM_IS_OPEN, true);
        yield break;
    }

    public override IEnumerator Co_Disappear()
    {
        _animator.SetBool(ANIM_IS_OPEN, false);
        // Unscaled, so the popup still closes while the time scale of the game is 0.
        yield return CoroutineUtil.WaitForSecondsUnscaled(HIDE_DURATION);
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Claim)
            DoEvent(EEvent.Click_Close);
    }
}
