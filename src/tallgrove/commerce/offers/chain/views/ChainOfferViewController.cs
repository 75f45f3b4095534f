/*
 * Holds the in-game button and the popup of one chain and passes on to them what their owner
 * reports. The constructor creates both, but either may be missing, so the other methods check
 * before they touch them. The button is visible only while the button manager wants it and there
 * is a gift to claim. After a claim, a routine run by App waits until the owner stops waiting and
 * then starts the popup's animation; hiding the popup from here, or Release, stops it.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Button and page of one chain.</summary>
public sealed class ChainOfferViewController
{
    private const string PATH_CHAIN_OFFER_BUTTON = "ChainOffer/ChainOfferButtonView";

    /// <summary>
    /// Null if the prefab could not be loaded. It may also be destroyed from elsewhere, hence the
    /// calls through Alive().
    /// </summary>
    private readonly OfferButtonView? _chainOfferButtonView;
    private ChainOfferPopup? _chainOfferPopup;
    private Routine? _coClaimAnim;
    /// <summary>
    /// Set by the button manager through SetActiveButton, while the flag below comes from
    /// UpdateButton. RefreshButtonVisible needs both, so whichever changes calls it.
    /// </summary>
    private bool _isManagerActive;
    private bool _hasClaimableProduct;

    public bool IsPopupShowing => _chainOfferPopup is { IsShowing: true };

    public ChainOfferViewController(Action<bool> onShowPopup, Action<int, Action<bool>> onClaim)
    {
        // Comes before the button, because a missing button prefab ends the constructor early and
        // the popup should exist all the same.
        PopupManager.TryCreatePopup(new ChainOfferPopup.PopupContext { OnClaim = onClaim }, out _chainOfferPopup);
        if (!Assets.Load<OfferButtonView>(PATH_CHAIN_OFFER_BUTTON).Exists(out var template))
            return;
        var button = _chainOfferButtonView = Templates.Copy(template);
        button.Init(
            new OfferButtonView.IngameButtonContext(() => onShowPopup(false), () => onShowPopup(true), () => HidePopup(skipAnim: true))
        );
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.ChainOffer,
            SetActiveButton,
            button.SetAlpha,
            () => button.RectTransformSelf,
            Vector3.One,
            button
        );
        // No gift has been reported yet, so the button starts hidden until UpdateButton says there
        // is one.
        RefreshButtonVisible();
    }

    public void Release()
    {
        // Stopped first, as the routine would otherwise go on to use the popup destroyed below.
        App.ReleaseCoroutine(ref _coClaimAnim);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.ChainOffer);
        _chainOfferButtonView.Alive()?.Release();
        PopupManager.DestroyPopup(ref _chainOfferPopup);
    }

    public void ShowPopup(ChainOfferInst chainOfferInst, TimeSpan remainTime, bool skipAnim)
    {
        // The pattern fails both for a missing popup and for one that is already showing.
        if (_chainOfferPopup is not { IsShowing: false })
            return;
        // Offer and time go in before Show, so that the first refresh has them to draw.
        _chainOfferPopup.Data.ChainOfferInst = chainOfferInst;
        _chainOfferPopup.UpdateRemainTime(remainTime);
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
            _chainOfferButtonView.RefreshRemainTime(remainTime);
        if (_chainOfferPopup is { IsShowing: true })
            _chainOfferPopup.UpdateRemainTime(remainTime);
    }

    /// <summary>The player looks at what he got first.</summary>
    public void WaitAndPlayClaimAnim(Func<bool> isWaiting) => App.SwapCoroutine(ref _coClaimAnim, Co_WaitAndPlay(isWaiting));

    private IEnumerator Co_WaitAndPlay(Func<bool> isWaiting)
    {
        // Asks for the first time one frame later, so that a display which starts just after this
        // call is still waited for.
        yield return null;
        while (isWaiting())
            yield return null;
        // The routine is past its last wait, so it lets go of its own handle and nobody tries to
        // stop it later.
        _coClaimAnim = null;
        // The popup may have been closed during the wait.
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
