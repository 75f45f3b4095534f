/*
 * Links a PiggyBank to its popup view. TryRefresh picks the product for the current stage and
 * hands the view its data, and OnEvent turns the view's presses into a purchase attempt, the
 * tutorial or closing. A purchase press passes on the product that the last TryRefresh chose, so
 * the refresh has to come first.
 */
namespace Tallgrove.LiveOps;

/// <summary>Shows how full the piggy is, and what it gives for which price.</summary>
public sealed class PiggyBankPopup
    : PopupBase<PiggyBankPopup.PopupContext, PiggyBankPopupView, PiggyBankPopupView.PopupContext, PiggyBankPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required PiggyBank PiggyBank { get; init; }

        /// <summary>With the product by which it is bought; none while it is free.</summary>
        public required Action<IShopProduct?> OnTryBuy { get; init; }
    }

    private IShopProduct? _curProduct;
    private int _amountAtFirst;

    protected override string ViewPrefabPath => Context.PiggyBank.Def.PopupPath;

    /// <summary>
    /// The view counts from this amount, so what comes later is played as a meal. An onboarding
    /// piggy counts from 0 instead.
    /// </summary>
    protected override void OnInit() => _amountAtFirst = Context.PiggyBank.TotalAmount;

    protected override PiggyBankPopupView.PopupContext GenerateViewContext() => new(_amountAtFirst);

    /// <summary>The free one needs neither product nor price.</summary>
    public override bool TryRefresh()
    {
        if (Context.PiggyBank is not { Stage: { } stage } piggy)
            return false;
        var productID = User.PurchaseCount > 0 ? stage.ShopProductID_PU : stage.ShopProductID_NPU;
        _curProduct = piggy.IsOnboarding ? null : ShopManager.GetProduct(productID);
        if (_curProduct is null && !piggy.IsOnboarding)
        {
            Log.Error($"[PiggyBankPopup.TryRefresh] _curProduct가 null입니다. 상품 아이디 : {productID}");
            return false;
        }
        View.SetPopupData(piggy, stage, _curProduct?.LocalPrice ?? "");
        RefreshTime(piggy.ViewRemainTime);
        return true;
    }

    public void RefreshTime(TimeSpan remainTime)
    {
        // Without a hierarchy there is no view to write to, and the time is dropped; TryRefresh
        // sets it again.
        if (HasHierarchy)
            View.RefreshTime(remainTime);
    }

    /// <summary>It begins anew with nothing in it.</summary>
    public void OnEmptied()
    {
        if (!HasHierarchy)
            return;
        // Set to 0 before hiding. Otherwise the view would keep the old amount, and a new filling
        // no larger than that would open without a meal.
        View.ResetCurrencyStep();
        if (IsShowing)
            Hide();
    }

    protected override void OnPrepareAppear(bool skipAnim) => AudioHelper.PlaySFX(Context.PiggyBank.Def.ShowPopupSoundKey);

    protected override void OnShow(bool skipAnim) => View.StartShowAnim();

    protected override void OnEvent(PiggyBankPopupView.EEvent eventType, object? param)
    {
        if (eventType == PiggyBankPopupView.EEvent.Click_Buy)
            Context.OnTryBuy(_curProduct);
        else if (eventType == PiggyBankPopupView.EEvent.Click_Tutorial)
            View.ShowTutorial(null);
        else
            Hide();
    }
}
