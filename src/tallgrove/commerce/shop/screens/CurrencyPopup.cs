/*
 * Tells the player which currency is short and offers products for it, plus a rewarded video when
 * one video covers the gap. TryShow chooses the currency and products, fills Data and calls Show;
 * TryRefresh builds the product strip, the text and the video card through the view. While the
 * popup is up, a balance listener keeps the text current. A purchase, a watched video or the close
 * button hides it. _isPlayingRV blocks closing and a second video in the meantime, and
 * _showVersion tells a late video result whether it still belongs to the current showing.
 */
namespace Tallgrove.Commerce;

/// <summary>Something is missing: one product that covers it, and beside it a video, if that is enough.</summary>
public class CurrencyPopup
    : PopupBase<
        CurrencyPopup.PopupContext,
        CurrencyPopupView,
        PopupViewEmptyContext,
        CurrencyPopupView.EEventType,
        CurrencyPopup.PopupData
    >,
        IAutoPlayable
{
    private const float TOAST_SECONDS = 2;

    /// <summary>
    /// Drawn once per TryShow, because the amount is random; the card, the test in CanShowRV and
    /// the reward must all use the same figure.
    /// </summary>
    private int _rvRewardAmount;
    private int _showVersion;
    private bool _isPlayingRV;

    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public List<int> ProductIDs { get; set; } = [];
        public EShopPurchaseLocation Location { get; set; } = EShopPurchaseLocation.None;
        public ECurrencyType Currency { get; set; } = ECurrencyType.Unknown;

        /// <summary>All that is needed, with what is there.</summary>
        public int RequiredAmount { get; set; }

        public void Clear() =>
            (ProductIDs, Location, Currency, RequiredAmount) = ([], EShopPurchaseLocation.None, ECurrencyType.Unknown, 0);
    }

    protected override string ViewPrefabPath => "Shop/CurrencyPopupView";
    protected override string[] AutoPlayButtons => ["BTN_NoThanks"];

    /// <summary>One video pays all that is missing, and can be seen now.</summary>
    private bool CanShowRV =>
        Data.RequiredAmount - CurrencyManager.GetCurrencyAmount(Data.Currency) is > 0 and var missing
        && missing <= _rvRewardAmount
        && AdsHelper.RewardedVideo.IsAdReady;

    /// <returns>False: nobody sells any of it, or something is being offered already.</returns>
    public bool TryShow(EShopPurchaseLocation location, List<InsufficientCurrencyTypeSelector.CurrencyInfo> missing, Action? onHide)
    {
        var currency = InsufficientCurrencyTypeSelector.Select(missing);
        if (IsShowing || _isPlayingRV || currency == ECurrencyType.Unknown)
            return false;
        // The lookup relies on the selected currency being in this same list.
        var required = missing.Find(info => info.CurrencyType == currency).CurrencyAmount;
        if (ShopManager.GetCurrencyProductIDList(currency, required) is not { Count: > 0 } products)
            return false;
        (Data.ProductIDs, Data.Location, Data.Currency, Data.RequiredAmount) = (products, location, currency, required);
        // Data and this amount are set before Show because TryRefresh reads both. They are written
        // only after the checks above, so a refused call leaves them untouched.
        _rvRewardAmount = GetRVAmount(currency);
        Show(onHide: onHide);
        return true;
    }

    /// <summary>What a video would bring.</summary>
    private static int GetRVAmount(ECurrencyType currency)
    {
        var group = RemoteConfigCacher.GetInt(RemoteConfig.ADSP_CURRENCY_GROUP, StaticsAdSupplyCurrency.DEFAULT_GROUP_ID);
        // Rounded up to a whole percent: a Percent of 0.421 gives 43.
        var (level, percent) = (UserManager.LevelData.CurrLevel, (int)MathF.Ceiling(UserManager.LevelData.Percent * 100));
        // Without a row the amount is 0, and CanShowRV then stays false, since the gap must be
        // above 0 and no larger than the amount.
        return StaticsAdSupplyCurrency.GetDataByCurrency(group, level, percent, currency)?.GetRandomAmount() ?? 0;
    }

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        _showVersion++;
        // Products that can no longer be found drop out. If none is left, the view makes no strip
        // and the refresh fails.
        List<IShopProduct> products = [.. Data.ProductIDs.Select(ShopManager.GetProduct).OfType<IShopProduct>()];
        if (!View.TryShowProducts(products, Data.Location, OnAnswered))
            return false;
        // Both steps come after TryShowProducts, as the video card sits on the strip that was just
        // made anew.
        Explain();
        RefreshRVCard();
        return true;
    }

    private void Explain()
    {
        // The gap is worked out afresh from the present balance. It counts as partly covered when
        // all listed products together fall short: with 500 required, 100 owned and products of
        // 150 and 200, the gap of 400 exceeds 350.
        var missing = Data.RequiredAmount - CurrencyManager.GetCurrencyAmount(Data.Currency);
        View.Explain(
            missing,
            isPart: missing
                > Data.ProductIDs.Sum(id => ShopManager.GetProduct(id) is { } product ? ShopManager.GetAmount(product, Data.Currency) : 0)
        );
    }

    /// <summary>Friends go on carrying meat home meanwhile.</summary>
    private void OnChangeBalance(ECurrencyType currency, int balance) => Explain();

    /// <summary>
    /// The listener is removed under the currency it was added for, so Data.Currency must not
    /// change while the popup is up; TryShow sees to that by refusing while IsShowing.
    /// </summary>
    protected override void OnPrepareAppear(bool skipAnim) => CurrencyManager.AddOnChangeListener(Data.Currency, OnChangeBalance);

    protected override void OnPrepareDisappear(bool skipAnim) => CurrencyManager.RemoveOnChangeListener(Data.Currency, OnChangeBalance);

    /// <summary>
    /// Covers a popup that is released without having disappeared first.
    /// </summary>
    protected override void OnRelease() => CurrencyManager.RemoveOnChangeListener(Data.Currency, OnChangeBalance);

    protected override void OnHide(bool skipAnim)
    {
        // Makes the result of a video that is still running out of date. OnEndedRV will not run
        // for it, so the flag has to be cleared here.
        _showVersion++;
        _isPlayingRV = false;
        base.OnHide(skipAnim);
    }

    protected override void OnEvent(CurrencyPopupView.EEventType eventType, object? param)
    {
        // Ignored while a video plays, so that the popup is still there to receive its result.
        if (!_isPlayingRV)
            Hide(skipAnim: true);
    }

    private void OnAnswered(bool isBought)
    {
        // Failed tries are reported as well, and an answer can arrive after the popup has closed.
        if (isBought && IsShowing)
            Hide(skipAnim: true);
    }

    private void RefreshRVCard() => View.SetRVReward(CanShowRV ? _rvRewardAmount : 0, OnClickRV);

    private void OnClickRV()
    {
        // Checked again at the click, because the balance or the ad may have changed since the
        // card was drawn. In that case the card is redrawn, or removed by an amount of 0.
        if (_isPlayingRV || !CanShowRV)
        {
            RefreshRVCard();
            return;
        }
        // Captured before the video starts: by the time the result arrives, the fields may belong
        // to another showing.
        var (reward, version) = (new RewardInfo(ERewardType.Currency, (int)Data.Currency, _rvRewardAmount), _showVersion);
        _isPlayingRV = true;
        View.SetInputEnabled(false);
        AdsHelper.RewardedVideo.ShowWithResult(
            ERewardedPlacement.CurrencyRefillRV,
            result =>
            {
                if (result.Success) // perhaps the page has been closed meanwhile
                    ShopManager.PayForVideo(reward, ERewardedPlacement.CurrencyRefillRV, result);
                // Payment above does not depend on the version, since a watched video is owed its
                // reward. The view is touched only if no hide or refresh has come in between.
                if (version == _showVersion)
                    OnEndedRV(result.Success);
            }
        );
    }

    private void OnEndedRV(bool isSeen)
    {
        _isPlayingRV = false;
        // OnClickRV switched the input off; after a failed video the popup stays open and needs it
        // back.
        View.SetInputEnabled(true);
        if (isSeen)
        {
            Hide(skipAnim: true);
            return;
        }
        RefreshRVCard();
        IngameToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale(), TOAST_SECONDS);
    }
}

/// <summary>Above the first: what it offers wants a currency that is missing, too.</summary>
public sealed class CurrencySetPopup : CurrencyPopup;

public sealed partial class CurrencyPopupView : PopupViewBase<PopupViewEmptyContext, CurrencyPopupView.EEventType>
{
    public enum EEventType
    {
        Close = 0,
    }

    [Set]
    private readonly TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private readonly CanvasGroup _productInputGroup = null!;

    [Set]
    private readonly List<CurrencyHUD> _hudList = [];

    private ExternalShopCategoryView? _shopCategoryView;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        foreach (var counter in _hudList)
            counter.EnablePlusBtn(false);
    }

    public bool TryShowProducts(IReadOnlyList<IShopProduct> products, EShopPurchaseLocation location, Action<bool> onAnswered)
    {
        // The old strip goes first, otherwise each refresh would leave another one in the popup.
        _shopCategoryView.Alive()?.Object.Destroy();
        _shopCategoryView = ExternalShopCategoryView.Make(products, RTF_Products.Object, location, onAnswered);
        SetInputEnabled(true);
        return _shopCategoryView.Exists();
    }

    /// <param name="isPart">Not even the largest product covers it.</param>
    public void Explain(int missing, bool isPart) =>
        LocaleHelper.Localize(TMP_Desc, isPart ? LocaleKey.NOT_ENOUGH_PART : LocaleKey.NOT_ENOUGH_DESC, missing.ToStringWithUnit());

    public void SetRVReward(int amount, Action onClick) => _shopCategoryView.Alive()?.SetRVReward(amount, onClick);

    public void SetInputEnabled(bool isEnabled) => (_productInputGroup.Interactable, BTN_NoThanks.Interactable) = (isEnabled, isEnabled);

    /// <summary>
    /// The button is not examined: whichever reaches this view closes the popup.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Close);
}
