/*
 * Runs one timed offer on the main screen: its button, its countdown and its popup. The feature
 * supplies getTerms and calls Refresh when they may have changed; Refresh shows the button and
 * starts a routine that calls Tick each second until the terms no longer stand. TryShowPopup opens
 * the popup, from the button or through the scheduler. A purchase comes back through the popup's
 * context, goes to the feature, and leads to another Refresh. DestroyViews stops the routine and
 * removes what was built.
 */
namespace Tallgrove.Commerce;

/// <summary>On the main screen for as long as the offer stands. Offers share a place there.</summary>
public sealed partial class OfferButtonView : IngameButtonBase<OfferButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
        : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately);

    [Set]
    private EButtonAlignType _corner = EButtonAlignType.LeftTop;

    [Set]
    private int _row = 5;

    [Set]
    private int _column = 1;

    [Set]
    private int _priorityOnStacked = 0;

    public override EButtonAlignType ButtonAlignType => _corner;
    public override int RowIndex => _row;
    public override int ColIndex => _column;
    public override int PriorityOnStacked => _priorityOnStacked;

    public void RefreshRemainTime(TimeSpan remainTime) => TMP_Period.WriteTime(remainTime);
}

/// <summary>What is on offer, and until when by <see cref="GameClock"/>.</summary>
public readonly record struct OfferTerms(IShopProduct Product, DateTime EndsAt);

/// <summary>
/// Button, countdown and popup of one offer. Its feature knows only what stands until when, and says when that may have changed.
/// </summary>
public sealed class OfferViewController
{
    private readonly string _name;
    private readonly string _buttonPath;
    /// <summary>
    /// May give null when the popup cannot be created; TryShowPopup then tries again at its next
    /// call.
    /// </summary>
    private readonly Func<OfferPopup.PopupContext, OfferPopup?> _createPopup;
    private readonly Func<OfferTerms?> _getTerms;
    private readonly Action<IShopProduct> _onPurchased;
    private readonly Action? _onShown;
    private OfferPopup? _popup;
    private OfferButtonView? _button;
    private ScheduleTicket? _unasked;
    private Routine? _coCountDown;
    /// <summary>
    /// The product last seen standing. When the offer ends Terms is null, and Tick still needs to
    /// know whose hold to remove.
    /// </summary>
    private IShopProduct? _product;

    private OfferViewController(
        string name,
        string buttonPath,
        Func<OfferPopup.PopupContext, OfferPopup?> createPopup,
        Func<OfferTerms?> getTerms,
        Action<IShopProduct> onPurchased,
        Action? onShown
    )
    {
        _name = name;
        _buttonPath = buttonPath;
        _createPopup = createPopup;
        _getTerms = getTerms;
        _onPurchased = onPurchased;
        _onShown = onShown;
    }

    /// <param name="buttonPath">Empty: its feature has a button elsewhere.</param>
    /// <param name="getTerms">None: nothing is on offer.</param>
    /// <param name="onShown">The popup has come, by itself or through its button.</param>
    public static OfferViewController Of<TPopup>(
        string buttonPath,
        Func<OfferTerms?> getTerms,
        Action<IShopProduct> onPurchased,
        Action? onShown = null
    )
        where TPopup : OfferPopup, new() =>
        new(
            typeof(TPopup).Name,
            buttonPath,
            static context => PopupManager.TryCreatePopup(context, out TPopup? popup) ? popup : null,
            getTerms,
            onPurchased,
            onShown
        );

    /// <summary>The player can have it now.</summary>
    public bool IsStanding => Terms is not null;

    /// <summary>
    /// Asked anew at each use, so a sold-out product or a passed end counts at once. The end itself
    /// is outside: an offer until 12:00:00 stands at 11:59:59 and not at 12:00:00.
    /// </summary>
    private OfferTerms? Terms => _getTerms() is { Product.IsSoldOut: false } terms && GameClock.Now < terms.EndsAt ? terms : null;

    /// <summary>After anything that changes the terms, and when the chapter comes. The end it finds by itself.</summary>
    public void Refresh()
    {
        if (!IsStanding)
        {
            // A countdown still running is left alone here. Its next Tick finds no terms and stops
            // it.
            Hide();
            return;
        }
        ShowButton();
        // A running countdown is not started again below, so this call brings changed terms to the
        // button and an open popup without waiting for the next second.
        Tick();
        if (_coCountDown is not { IsOver: false })
            App.SwapCoroutine(ref _coCountDown, CoroutineUtil.Every(1, Tick, isRealtime: true));
    }

    /// <summary>The player has its button, and sees the popup once, as soon as nothing else is shown.</summary>
    public void OpenUnasked()
    {
        // A ticket still valid means the popup is already waiting, and a second would queue it
        // twice.
        if (_unasked is not { IsValid: true })
            _unasked = GlobalScheduler.ScheduleUnasked(
                () => IsStanding,
                () => TryShowPopup(immediately: false, EOffersShowMethod.offer),
                () => _popup is not { IsShowing: true }
            );
    }

    /// <summary>
    /// True when this call has shown the popup. No terms, no popup, one already showing or a page
    /// not yet downloaded all give false.
    /// </summary>
    public bool TryShowPopup(bool immediately, EOffersShowMethod showMethod)
    {
        if (Terms is not { } terms)
        {
            Hide();
            return false;
        }
        // Created at the first need and kept, so later calls show the same popup with new data.
        _popup ??= _createPopup(MakeContext());
        if (_popup is null or { IsShowing: true })
            return false;
        // Without its page the popup cannot be shown. What is open is closed, and the player is
        // offered the download instead.
        if (!_popup.IsLoadable)
        {
            OverlayButtonManager.CloseActivePopupAndControlPanel();
            ChapterDownloadManager.ShowPopUpView(
                onAccept: null,
                onReject: null,
                onFailed: null,
                EDownloadPopupMode.Optional,
                EDownloadContentType.Default,
                useScheduler: true,
                moveToChapter2OnFinish: false
            );
            return false;
        }
        (_popup.Data.Product, _popup.Data.ShowMethod) = (terms.Product, showMethod);
        // Before Show, because the popup keeps this time and writes it when it refreshes;
        // otherwise it would begin with the time of an earlier show, or zero.
        _popup.RefreshRemainTime(terms.EndsAt - GameClock.Now);
        _popup.Show(immediately);
        Guard.TellAll(_onShown);
        return true;
    }

    /// <summary>
    /// The ticket and the routine are stopped first, since both call back into the popup and the
    /// button that go next.
    /// </summary>
    public void DestroyViews()
    {
        _unasked?.Cancel();
        App.ReleaseCoroutine(ref _coCountDown);
        PopupManager.DestroyPopup(ref _popup);
        _button.Alive()?.Release();
        _button = null;
    }

    /// <summary>
    /// While the offer stands, writes the time left to the button and to an open popup. Once it
    /// does not, stops its own routine, removes the hold on the last product and hides both.
    /// </summary>
    private void Tick()
    {
        if (Terms is { } terms)
        {
            var left = terms.EndsAt - GameClock.Now;
            _product = terms.Product;
            _button.Alive()?.RefreshRemainTime(left);
            if (_popup is { IsShowing: true })
                _popup.RefreshRemainTime(left);
            return;
        }
        App.ReleaseCoroutine(ref _coCountDown);
        ShopHelper.TryRemoveQuillonHold(_product);
        Hide();
    }

    private void Hide()
    {
        // With no popup the pattern is false, which does not matter, since HidePopup then does
        // nothing.
        HidePopup(immediately: _popup is { EndsAtOnce: true });
        // Switched off and not released, so ShowButton can turn the same one on again.
        _button.Alive()?.Object.SetActive(false);
    }

    private void ShowButton()
    {
        // Made once, at the first Refresh with a standing offer. An empty path gives no button,
        // and a template that fails to load is tried again at the next Refresh.
        if (_buttonPath.Length > 0 && !_button.Exists() && Assets.Load<OfferButtonView>(_buttonPath).Exists(out var template))
        {
            _button = Templates.Copy(template);
            _button.Object.Name = _name; // all are of one class
            // The first action answers a normal tap; the other two show and hide the popup without
            // a movement.
            var context = new OfferButtonView.IngameButtonContext(
                () => TryShowPopup(immediately: false, EOffersShowMethod.icon),
                () => TryShowPopup(immediately: true, EOffersShowMethod.icon),
                () => HidePopup(immediately: true)
            );
            _button.Init(context);
        }
        _button.Alive()?.Object.SetActive(true);
    }

    private void HidePopup(bool immediately)
    {
        if (_popup is { IsShowing: true })
            _popup.Hide(immediately);
    }

    private OfferPopup.PopupContext MakeContext() =>
        new()
        {
            OnBuyDone = product =>
            {
                // The feature records the purchase first, because Refresh asks it for the terms
                // again and would otherwise see those from before.
                _onPurchased(product);
                Refresh();
            },
            OnShow = () => _button.Alive()?.NotifyShowPopupViewOnNormal(),
            OnHide = () => _button.Alive()?.NotifyHidePopupViewOnNormal(),
        };
}
