using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>On the main screen while there is a gift to take.</summary>
public sealed partial class ChainOfferButtonView : IngameButtonBase<ChainOfferButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
        : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 6;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    public void UpdateRemainTime(TimeSpan remainTime) => TMP_Period.Text = remainTime.GetFormattedTime();
}

/// <summary>Button and page of one chain.</summary>
public sealed class ChainOfferViewController
{
    private const string PATH_CHAIN_OFFER_BUTTON = "ChainOffer/ChainOfferButtonView";

    private readonly ChainOfferButtonView? _chainOfferButtonView;
    private ChainOfferPopup? _chainOfferPopup;
    private Routine? _coClaimAnim;
    private bool _isManagerActive, _hasClaimableProduct;

    public bool IsPopupShowing => _chainOfferPopup is { IsShowing: true };

    public ChainOfferViewController(Action onButtonClicked, Action<bool> onShowPopup, Action<int, Action<bool>> onClaim)
    {
        PopupManager.TryCreatePopup(new ChainOfferPopup.PopupContext { OnClaim = onClaim }, out _chainOfferPopup);
        if (!Assets.Load<ChainOfferButtonView>(PATH_CHAIN_OFFER_BUTTON).Exists(out var template))
            return;
        var button = _chainOfferButtonView = Templates.Copy(template);
        button.Init(new ChainOfferButtonView.IngameButtonContext(onButtonClicked, () => onShowPopup(true), () => HidePopup(skipAnim: true)));
        IngameButtonManager.AddButtonContext(EIngameButtonType.ChainOffer, SetActiveButton, button.SetAlpha, () => button.RectTransformSelf, Vector3.One, button);
        RefreshButtonVisible();
    }

    public void Release()
    {
        App.ReleaseCoroutine(ref _coClaimAnim);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.ChainOffer);
        _chainOfferButtonView.Alive()?.Release();
        PopupManager.DestroyPopup(ref _chainOfferPopup);
    }

    public void ShowPopup(ChainOfferInst chainOfferInst, bool skipAnim)
    {
        if (_chainOfferPopup is not { IsShowing: false })
            return;
        _chainOfferPopup.Data.ChainOfferInst = chainOfferInst;
        _chainOfferPopup.Show(skipAnim);
    }

    public void UpdateButton(bool hasClaimableProduct, bool isRedDot, bool isGuideHand)
    {
        _hasClaimableProduct = hasClaimableProduct;
        _chainOfferButtonView.Alive()?.SetActiveRedDot(hasClaimableProduct && isRedDot);
        _chainOfferButtonView.Alive()?.SetActiveGuideHand(hasClaimableProduct && isGuideHand);
        RefreshButtonVisible();
    }

    public void UpdateRemainTime(TimeSpan remainTime)
    {
        if (_chainOfferButtonView is { IsDestroyed: false, IsActive: true })
            _chainOfferButtonView.UpdateRemainTime(remainTime);
        _chainOfferPopup?.UpdateRemainTime(remainTime);
    }

    /// <summary>The player looks at what he got first.</summary>
    public void WaitAndPlayClaimAnim(Func<bool> isWaiting) => App.SwapCoroutine(ref _coClaimAnim, Co_WaitAndPlay(isWaiting));

    private IEnumerator Co_WaitAndPlay(Func<bool> isWaiting)
    {
        yield return null;
        while (isWaiting())
            yield return null;
        _coClaimAnim = null;
        if (IsPopupShowing)
            _chainOfferPopup!.PlayClaimAnim();
    }

    private void HidePopup(bool skipAnim)
    {
        App.ReleaseCoroutine(ref _coClaimAnim);
        if (IsPopupShowing)
            _chainOfferPopup!.Hide(skipAnim);
    }

    private void SetActiveButton(bool isActive)
    {
        _isManagerActive = isActive;
        RefreshButtonVisible();
    }

    private void RefreshButtonVisible() => _chainOfferButtonView.Alive()?.Object.SetActive(_isManagerActive && _hasClaimableProduct);
}
