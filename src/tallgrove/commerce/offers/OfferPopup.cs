namespace Tallgrove.Commerce;

/// <summary>Sells something for real money. Each offer has a kind of its own, and brings its layout.</summary>
public abstract class OfferPopup
    : PopupBase<OfferPopup.PopupContext, OfferView, PopupViewEmptyContext, OfferView.EEventType, OfferPopup.PopupData>,
        IAutoPlayable
{
    private TimeSpan _remainTime;

    /// <summary>It is handed on when the popup has gone: then the next product may come.</summary>
    private IShopProduct? _pendingBuyDoneProduct;
    private bool _isBuying;

    /// <summary>False: its page is still to be downloaded.</summary>
    public bool IsLoadable => ResourceLoader.IsResourceLoadable(ViewPrefabPath);

    protected virtual EShopPurchaseLocation Location => EShopPurchaseLocation.None;

    /// <summary>There is more to buy here: the page stays.</summary>
    protected virtual IShopProduct? NextProduct => null;

    /// <summary>Bought, it goes without a movement.</summary>
    protected virtual bool HidesAtOnce => false;

    /// <summary>When its time is over, it goes without a movement.</summary>
    public virtual bool EndsAtOnce => true;

    /// <summary>It says so when nothing was bought.</summary>
    protected virtual bool TellsFailure => false;

    /// <summary>All that the page shows, and how analytics calls it if there are several.</summary>
    protected virtual IReadOnlyList<IShopProduct?> Offered => [Data.Product];
    protected virtual string OfferKey => "";

    public sealed class PopupContext : PopupContextBase
    {
        public required Action<IShopProduct> OnBuyDone { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public IShopProduct? Product { get; set; }
        public EOffersShowMethod ShowMethod { get; set; } = EOffersShowMethod.offer;

        public void Clear() => (Product, ShowMethod) = (null, EOffersShowMethod.offer);
    }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.Product is not { } product)
            return false;
        View.SetOfferData(product);
        RefreshRemainTime(_remainTime);
        return true;
    }

    public void RefreshRemainTime(TimeSpan remainTime)
    {
        _remainTime = remainTime;
        if (HasHierarchy)
            View.Alive()?.RefreshRemainTime(remainTime);
    }

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        if (OfferKey.Length == 0)
            OfferAnalyticsHelper.BeginOfferSession(Data.Product, Data.ShowMethod, emitVerbose: true);
        else
            OfferAnalyticsHelper.BeginOfferGroup(Offered, Data.ShowMethod, OfferKey);
    }

    protected override void OnHide(bool skipAnim)
    {
        foreach (var product in Offered)
            OfferAnalyticsHelper.SendOfferAnalytics(product);
        base.OnHide(skipAnim);
        if (_pendingBuyDoneProduct is not { } bought)
            return;
        _pendingBuyDoneProduct = null;
        Context.OnBuyDone(bought);
    }

    protected override void OnEvent(OfferView.EEventType eventType, object? param)
    {
        if (eventType == OfferView.EEventType.Click_Close)
            Hide();
        else if (!_isBuying && (param as IShopProduct ?? Data.Product) is { } product)
            Buy(product, Context);
    }

    /// <param name="context">Kept: the offer may end before the store has answered.</param>
    private void Buy(IShopProduct product, PopupContext context)
    {
        _isBuying = true;
        ShopManager.TryBuyByProduct(
            product,
            product.GetCostGroupData(0),
            Location,
            isBought =>
            {
                _isBuying = false;
                if (isBought)
                    OnBought(product, context);
                else if (TellsFailure)
                    IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
            }
        );
    }

    private void OnBought(IShopProduct product, PopupContext context)
    {
        OfferAnalyticsHelper.NotifyOfferPurchase(product);
        if (!IsShowing)
            context.OnBuyDone(product);
        else if (NextProduct is { } next)
        {
            Data.Product = next;
            TryRefresh();
            context.OnBuyDone(product);
        }
        else
        {
            _pendingBuyDoneProduct = product;
            Hide(HidesAtOnce);
        }
    }
}

/// <summary>What every offer shows, and how it sounds.</summary>
public abstract class OfferView : PopupViewBase<PopupViewEmptyContext, OfferView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_Buy = 1,
    }

    [Set]
    private TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private string _showSound = "";

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    public abstract void SetOfferData(IShopProduct product);
    public abstract void RefreshRemainTime(TimeSpan remainTime);

    /// <summary>What comes flies out of the button.</summary>
    protected void AskToBuy(Button button, IShopProduct? product = null)
    {
        CurrencyHUD.SetSpreadPoint(button.Object.Position);
        DoEvent(EEventType.Click_Buy, product);
    }

    // ---- called by the clip that shows it

    public virtual void PlayShow() => AudioHelper.PlaySFX(_showSound);

    public virtual void PlaySingleRewardAppear() => AudioHelper.PlaySFX(SoundData.Offer_SingleRewardAppear);

    public virtual void PlayShowBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear);

    public virtual void PlayAnimateBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonAnimate);

    public virtual void PlayShineBuyButton() => AudioHelper.PlaySFX(SoundData.BuyButtonShine);
}

/// <summary>One product.</summary>
public partial class OfferPopupView : OfferView
{
    [Set]
    private List<RewardView> _rewards = [];

    /// <summary>The words below the button. They may say how often it can still be bought.</summary>
    [Set]
    private string _descKey = LocaleKey.PURCHASE_COUNT_DESC;

    public override void SetOfferData(IShopProduct product)
    {
        TMP_Price.Text = product.LocalPrice;
        ShowGoods(product);
        LocaleHelper.Localize(TMP_PurchaseDesc, _descKey, GetLeft(product));
    }

    protected virtual void ShowGoods(IShopProduct product)
    {
        if (product.CountOfItems > _rewards.Count)
            Log.Error($"필요한 RewardView의 갯수가 부족합니다. rewardCount={product.CountOfItems}, _rewards.Count={_rewards.Count}");
        _rewards.Show(product);
    }

    /// <summary>How much more there is for the money than usual.</summary>
    protected static void ShowValue(IShopProduct product, SceneObject badge, Label percent)
    {
        var value = product.GetCostGroupData(0)?.PromotionValue ?? 0;
        badge.SetActive(value > 0);
        percent.Text = $"{value}%";
    }

    protected virtual int GetLeft(IShopProduct product) => product.NumberOfPurchases - product.NumberOfPurchased;

    public override void RefreshRemainTime(TimeSpan remainTime) => TMP_RemainTime.Text = FormatRemainTime(remainTime.GetFormattedTime());

    protected virtual string FormatRemainTime(string left) => $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} {left}";

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Buy)
            AskToBuy(button);
        else
            DoEvent(EEventType.Click_Close);
    }
}
