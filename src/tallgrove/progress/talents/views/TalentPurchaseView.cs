/*
 * Shows one talent with its price and passes a press on the buy button to the callback from Init,
 * which has to be called before anything can be bought. Everything hangs on Inst: Show sets it,
 * Hide clears it, and Refresh and Buy do nothing while it is null. The answer comes back to
 * OnResult, which hides the details on success and otherwise leaves them open. TalentPriceView
 * fills in the icon and the amount.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>What a talent gives and costs. It hangs over the card that was pressed.</summary>
public sealed partial class TalentPurchaseView : UIBase
{
    private const float SHOW_TIME = 0.2f;

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private RectTransform _RTF_Purchase = null!;

    [Set]
    private Image _IMG_Buy = null!;

    [Set]
    private TalentPriceView _priceView = null!;

    [Set]
    private Sprite _activeBG = null!;

    [Set]
    private Sprite _inactiveBG = null!;

    private readonly AdOfferExposure _adOfferExposure = new();
    private Action<int, Action<ETalentOpenResult>>? _onTryOpen;
    private Routine? _coShow;

    /// <summary>None while it is hidden.</summary>
    public ITalentInst? Inst { get; private set; }
    public RectTransform RTF_PurchaseBtn => _RTF_Purchase;

    public void Init(Action<int, Action<ETalentOpenResult>> onTryOpen) => _onTryOpen = onTryOpen;

    public void Show(ITalentInst inst, Vector2 position, Colour titleColor)
    {
        // A second press on the same card does not start the growing animation again. Hide clears
        // Inst, so the same talent can be shown anew afterwards.
        if (Inst == inst)
            return;
        Object.SetActive(true);
        Inst = inst;
        _RTF_Self.AnchoredPosition = position;
        IMG_Title.Colour = titleColor;
        Refresh();
        _coShow?.Stop();
        _coShow = StartRoutine(ViewUtil.Run(SHOW_TIME, Scale, ViewUtil.ShowCurve));
    }

    public void Hide()
    {
        Inst = null;
        _coShow?.Stop();
        Object.SetActive(false);
    }

    private void Scale(float scale) => _RTF_Self.Object.LocalScale = new Vector3(scale, scale, 1);

    public void Refresh()
    {
        if (Inst is null)
            return;
        var (isOpen, isAccessible) = (Inst.IsOpen, Inst.IsAccessible);
        (TMP_Title.Text, TMP_Desc.Text) = (Inst.LocalizedTalentName, Inst.LocalizedDescription);
        GO_Puchased.SetActive(isOpen);
        BTN_Buy.Object.SetActive(!isOpen);
        GO_Lock.SetActive(!isAccessible);
        // This changes the look alone. A press on the inactive background still goes through Buy,
        // and the result decides what the player is told.
        _IMG_Buy.Sprite = isAccessible && Inst.IsCostable ? _activeBG : _inactiveBG;
        _priceView.Object.SetActive(isAccessible);
        _priceView.SetPrice(CurrencyTypeConvertHelper.ConvertFromTalentCost(Inst.CostType), Inst.CostValue);
        // The placement is named just for a talent that costs RV, is accessible and is not open
        // yet; in all other cases null goes in.
        _adOfferExposure.Show(
            Inst.CostType == ETalentCost.RV && isAccessible && !isOpen ? $"{ERewardedPlacement.TalentRV}" : null,
            BTN_Buy.IsInteractable
        );
    }

    /// <summary>
    /// Hide switches the object off, so the exposure ends with the details and needs no call of its
    /// own there.
    /// </summary>
    protected override void OnDisable() => _adOfferExposure.Hide();

    public override void OnButtonEvent(Button button) => Buy();

    public void Buy()
    {
        if (Inst is not null)
            _onTryOpen?.Invoke(Inst.ID, OnResult);
    }

    private void OnResult(ETalentOpenResult result)
    {
        // The answer may arrive after the view has been destroyed, when there is nothing left to
        // hide.
        if (IsDestroyed)
            return;
        // Success is the one result that closes the details; after a failure the player can press
        // again.
        if (result == ETalentOpenResult.Success)
            Hide();
        else if (result == ETalentOpenResult.FailLoadRV)
            SimpleToastMessage.Show(LocaleKey.TOAST_ADS_FAIL.Locale());
        else
            IngameToastMessage.Show(
                result switch
                {
                    ETalentOpenResult.NotAccessible => LocaleKey.TOAST_NOT_ACCESSABLE.Locale(),
                    ETalentOpenResult.AlreadyOpen => LocaleKey.TOAST_TALENT_ALREADY_UNLOCKED.Locale(),
                    ETalentOpenResult.NotEnoughRV => LocaleKey.TOAST_ADS_NOT_AVAILABLE.Locale(),
                    _ => null, // the player knows already
                }
            );
    }

    /// <summary>
    /// Null while the details are hidden or the talent cannot be bought by auto play, which lets
    /// FindAutoPlayButton go on to the cards.
    /// </summary>
    public Button? AutoPlayBuyButton =>
        Object.ActiveInHierarchy && TalentCardView.IsAutoPlayPurchasable(Inst) && AutoPlayButtonUtil.IsReady(BTN_Buy) ? BTN_Buy : null;
}

/// <summary>The price of a talent.</summary>
public sealed partial class TalentPriceView : UIBase
{
    public void SetPrice(ECurrencyType currency, int value)
    {
        IMG_Icon.Sprite = CurrencyHelper.LoadThumbnail(currency);
        TMP_Price.Text = CurrencyHelper.ToPriceText(currency, value);
    }
}
