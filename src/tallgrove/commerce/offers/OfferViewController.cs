namespace Tallgrove.Commerce;

/// <summary>On the main screen for as long as the offer stands. Offers share a place there.</summary>
public sealed partial class OfferButtonView : IngameButtonBase<OfferButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
        : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately);

    [Set] private int _priorityOnStacked = 0;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 5;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => _priorityOnStacked;

    public void RefreshRemainTime(TimeSpan remainTime) => TMP_Period.Text = remainTime.GetFormattedTime();
}

/// <summary>The button and the popup of what is on offer for a while.</summary>
public sealed class OfferViewController
{
    private readonly string _buttonPath;
    private readonly Func<OfferPopup.PopupContext, OfferPopup?> _createPopup;
    private readonly Func<IShopProduct?> _getProduct;
    private readonly Action<IShopProduct> _onPurchased;
    private readonly Action? _onShown;
    private OfferPopup? _popup;
    private OfferButtonView? _button;
    private ScheduleTicket? _unasked;

    private OfferViewController(string buttonPath, Func<OfferPopup.PopupContext, OfferPopup?> createPopup, Func<IShopProduct?> getProduct, Action<IShopProduct> onPurchased, Action? onShown) =>
        (_buttonPath, _createPopup, _getProduct, _onPurchased, _onShown) = (buttonPath, createPopup, getProduct, onPurchased, onShown);

    /// <param name="getProduct">None: nothing is on offer.</param>
    /// <param name="onShown">The popup has come, by itself or through its button.</param>
    public static OfferViewController Of<TPopup>(string buttonPath, Func<IShopProduct?> getProduct, Action<IShopProduct> onPurchased, Action? onShown = null)
        where TPopup : OfferPopup, new() =>
        new(buttonPath, static context => PopupManager.TryCreatePopup(context, out TPopup? popup) ? popup : null, getProduct, onPurchased, onShown);

    public bool IsButtonActive => _button.Exists() && _button.Object.ActiveSelf;

    public void DestroyViews()
    {
        _unasked?.Cancel();
        PopupManager.DestroyPopup(ref _popup);
        _button.Alive()?.Release();
        _button = null;
    }

    public void ShowButton()
    {
        if (!_button.Exists() && Assets.Load<OfferButtonView>(_buttonPath).Exists(out var template))
        {
            _button = Templates.Copy(template);
            _button.Init(new OfferButtonView.IngameButtonContext(() => TryShowPopup(false, EOffersShowMethod.icon), () => TryShowPopup(true, EOffersShowMethod.icon), () => HidePopup(true)));
        }
        _button.Alive()?.Object.SetActive(true);
    }

    /// <summary>The offer is over.</summary>
    public void Hide()
    {
        HidePopup(immediately: false);
        _button.Alive()?.Object.SetActive(false);
    }

    public bool TryShowPopup(bool immediately, EOffersShowMethod showMethod)
    {
        if (_getProduct() is not { IsSoldOut: false } product)
        {
            _button.Alive()?.Object.SetActive(false);
            return false;
        }
        _popup ??= _createPopup(MakeContext());
        if (_popup is null or { IsShowing: true })
            return false;
        (_popup.Data.Product, _popup.Data.ShowMethod) = (product, showMethod);
        _popup.Show(immediately);
        Guard.TellAll(_onShown);
        return true;
    }

    /// <summary>The player has its button, and sees the popup if there is a moment for it.</summary>
    public void OpenUnasked()
    {
        if (_unasked is not { IsValid: true })
            _unasked = GlobalScheduler.ScheduleUnasked(() => _getProduct() is { IsSoldOut: false }, () => TryShowPopup(immediately: false, EOffersShowMethod.offer), () => _popup is not { IsShowing: true });
    }

    public void RefreshRemainTime(TimeSpan remainTime)
    {
        _button.Alive()?.RefreshRemainTime(remainTime);
        _popup?.RefreshRemainTime(remainTime);
    }

    private void HidePopup(bool immediately)
    {
        if (_popup is { IsShowing: true })
            _popup.Hide(immediately);
    }

    private OfferPopup.PopupContext MakeContext() => new()
    {
        OnBuyDone = _onPurchased,
        OnShow = () => _button.Alive()?.NotifyShowPopupViewOnNormal(),
        OnHide = () => _button.Alive()?.NotifyHidePopupViewOnNormal(),
    };
}
