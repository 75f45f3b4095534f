/*
 * Speaks to the player and takes his answer. OnboardingMessage animates a panel with one routine
 * at a time, kept in _coAnimate, while its late update sets how high the panel floats and whether
 * it can be seen. _sorting holds the canvas order from before a raise, and while it is set the
 * panel takes no notice of pages, buttons or goals. OnboardingMessage_Bubble fades in at a
 * position and takes presses after the fade, if it has a close button. OnboardingButton takes one
 * press for each Setup.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A friend looks in and says something.</summary>
public sealed partial class OnboardingMessage : UIBase
{
    private const string ANI_SHOW = "OnboardingMessage_Show";
    private const string ANI_HIDE = "OnboardingMessage_Hide";
    private const string ANI_DEFAULT = "OnboardingMessage_Default";
    private const float LIFT_SPEED = 12;
    private const float FRIEND = 124;

    [Set]
    private Canvas? _msgCanvas = null;

    [Set]
    private float _defaultShowDuration = 3;

    [Set]
    private Vector2 _backgroundPadding = new(122, 8);

    [Set]
    private float _lift = 26;

    [Set]
    private float _liftOverButtons = 214;

    [Set]
    private float _liftOverPlayer = 760;

    private bool _isShowingMsgExist;
    private bool _isVisible = true;
    private Routine? _coAnimate;
    private (bool Overrides, int Order)? _sorting;

    public void Show(string? text, Action? done)
    {
        TMP_Text.Text = text ?? "";
        _isShowingMsgExist = true;
        AudioHelper.PlaySFX(SoundData.BuyButtonAppear);
        this.SwapCoroutine(ref _coAnimate, Co_Show(done));
    }

    /// <summary>Above what would cover it, until it is hidden.</summary>
    public void ShowAtSortingOrder(string? text, int order, Action? done)
    {
        SetVisibility(true);
        if (_msgCanvas.Exists())
        {
            // The first raise saves the order and later ones leave it, or the raised order would
            // be saved in its place. From 10 raised to 500 and then to 600, hiding still goes back
            // to 10.
            _sorting ??= (_msgCanvas.OverridesOrder, _msgCanvas.Order);
            (_msgCanvas.OverridesOrder, _msgCanvas.Order) = (true, order);
        }
        Show(text, done);
    }

    /// <summary>What is being said comes once more.</summary>
    public void ShowWithoutTextModification(Action? done)
    {
        // With nothing being said, nothing is played and done is not called.
        if (_isShowingMsgExist)
            this.SwapCoroutine(ref _coAnimate, Co_Show(done));
    }

    public void ShowAndHide(string? text, Action? showDone, Action? hideDone) =>
        ShowAndHide(text, _defaultShowDuration, showDone, hideDone);

    public void ShowAndHide(string? text, float duration, Action? showDone, Action? hideDone)
    {
        Show(text, null);
        // Show has set the text and the flag and played the sound; the routine it started gives
        // way to this one, which plays the show animation itself and then counts the duration.
        this.SwapCoroutine(ref _coAnimate, Co_ShowAndHide(duration, showDone, hideDone));
    }

    public void Hide(bool isImmediately, Action? done)
    {
        this.ReleaseCoroutine(ref _coAnimate);
        // Co_Hide clears the flag as it starts, so a Hide that comes during its animation goes on
        // to the end below, as does one on an inactive object, where no routine can run. There the
        // order is restored and done is told within this call.
        if (_isShowingMsgExist && !isImmediately && IsActiveAndEnabled)
        {
            this.SwapCoroutine(ref _coAnimate, Co_Hide(done));
            return;
        }
        if (_isShowingMsgExist)
            ANI_Panel.Play(ANI_DEFAULT);
        _isShowingMsgExist = false;
        RestoreOrder();
        Guard.TellAll(done);
    }

    /// <param name="perScreen">From the lower edge (0) to the upper (1).</param>
    public void SetY(float perScreen) =>
        RTF_Panel.AnchoredPosition = RTF_Panel.AnchoredPosition with { Y = Math.Clamp(perScreen, 0, 1) * RTF_Self.Height };

    public void SetVisibility(bool isVisible) => _isVisible = isVisible;

    /// <summary>What covers the field covers it too, unless it was raised.</summary>
    protected override void OnLateUpdate()
    {
        // Done by alpha, so the routines go on and their callbacks still come while the message
        // cannot be seen.
        CVG_Self.Alpha = _isVisible && (_sorting is not null || !FieldAttention.HasPage) ? 1 : 0;
        var lift = _sorting is null && IngameButtonManager.IsShown(EIngameButtonType.NormalUpgrade) ? _liftOverButtons : _lift;
        var size = RTF_Background.Size + new Vector2(0, FRIEND);
        // The area tested is where the panel would come to rest, not where it is now, so the
        // choice does not flip as the panel moves away.
        if (_sorting is null && RenewOnboardingManager.IsGoalUnder(new Rect((Interface.Size.X - size.X) / 2, lift, size.X, size.Y)))
            lift = _liftOverPlayer; // it speaks of what lies there
        // Closes a share of the gap each frame: at 1/60 s the share is 0.2, so from 26 towards 214
        // the next y is 63.6. The limit of 1 keeps a frame longer than 1/12 s from overshooting,
        // and unscaled time keeps the panel moving when game time is slowed.
        var y = float.Lerp(RTF_Background.AnchoredPosition.Y, lift, Math.Min(1, LIFT_SPEED * Time.UnscaledDelta));
        RTF_Background.AnchoredPosition = new Vector2(0, y);
    }

    private IEnumerator Co_Show(Action? done)
    {
        ANI_Panel.Play(ANI_SHOW);
        // The new text is measured a frame later, once it has been laid out. A text of 300 by 40
        // with the default padding gives 422 by 48.
        yield return null;
        RTF_Background.SizeDelta = TMP_Text.Object.Rect!.Size + _backgroundPadding;
        yield return CoroutineUtil.WaitWhile(() => ANI_Panel.IsPlaying);
        Guard.TellAll(done);
    }

    private IEnumerator Co_ShowAndHide(float duration, Action? showDone, Action? hideDone)
    {
        yield return Co_Show(showDone);
        yield return CoroutineUtil.WaitForSeconds(duration);
        yield return Co_Hide(hideDone);
    }

    private IEnumerator Co_Hide(Action? done)
    {
        _isShowingMsgExist = false;
        ANI_Panel.Play(ANI_HIDE);
        yield return CoroutineUtil.WaitWhile(() => ANI_Panel.IsPlaying);
        RestoreOrder();
        Guard.TellAll(done);
    }

    private void RestoreOrder()
    {
        if (_sorting is var (overrides, order) && _msgCanvas.Exists())
            (_msgCanvas.OverridesOrder, _msgCanvas.Order) = (overrides, order);
        _sorting = null;
    }
}

/// <summary>Says something right beside a thing, and may wait for an answer.</summary>
public sealed partial class OnboardingMessage_Bubble : UIBase
{
    [Set]
    private CanvasGroup _cvgGroup = null!;

    [Set]
    private Curve _alphaCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private float _alphaDuration = 0.25f;

    private Routine? _coAnimate;
    private Action? _onClickClose;
    private bool _isShown;

    public void Show(Vector3 position, string descTxt, string closeTxt, bool isShowCloseBtn, Action? onClickClose)
    {
        (TMP_Desc.Text, TMP_Next.Text, _onClickClose) = (descTxt, closeTxt, onClickClose);
        RTF_Bubble.Object.Position = position;
        RTF_Close.Object.SetActive(isShowCloseBtn);
        _isShown = true;
        this.SwapCoroutine(ref _coAnimate, Co_Fade(1, isShowCloseBtn));
    }

    /// <summary>Also when it is still coming.</summary>
    public void Hide()
    {
        // When inactive there is nothing to fade, as OnDisable has set alpha to 0. The flag keeps
        // a second Hide from starting the fade anew.
        if (_isShown && IsActiveAndEnabled)
            this.SwapCoroutine(ref _coAnimate, Co_Fade(0, answers: false));
        _isShown = false;
    }

    /// <summary>
    /// The bubble stays up; closing it is left to the handler.
    /// </summary>
    public override void OnButtonEvent(Button button) => Guard.TellAll(_onClickClose);

    protected override void OnCreate() => Reset();

    protected override void OnDisable() => Reset();

    private void Reset() => (_cvgGroup.Alpha, _cvgGroup.BlocksInput) = (0, false);

    /// <summary>Its button can be pressed once it is there.</summary>
    private IEnumerator Co_Fade(float end, bool answers)
    {
        _cvgGroup.BlocksInput = false;
        // Starts from the present alpha, so that a Show or Hide in mid-fade goes on without a
        // jump.
        yield return ViewUtil.Co_SetAlpha(_cvgGroup, _cvgGroup.Alpha, end, _alphaDuration, _alphaCurve);
        _cvgGroup.BlocksInput = answers;
    }
}

/// <summary>An area that can be pressed once, wherever it is put.</summary>
public sealed partial class OnboardingButton : UIBase, IAutoPlayable
{
    private Action? _onClick;

    public void Setup(Vector3 position, Action? onClick)
    {
        Object.Position = position;
        Object.SetActive(true);
        (_onClick, BTN_Button.Interactable) = (onClick, true);
    }

    public void Reset()
    {
        (_onClick, BTN_Button.Interactable) = (null, false);
        Object.SetActive(false);
    }

    public override void OnButtonEvent(Button button)
    {
        // Taken out and reset before it is told, so that the handler may call Setup for the next
        // place without this Reset undoing it.
        var onClick = _onClick;
        Reset();
        Guard.TellAll(onClick);
    }

    public int GetOrder() => AutoPlayButtonUtil.GetSortingOrder(BTN_Button, int.MinValue);

    public bool IsActive => AutoPlayButtonUtil.IsReady(BTN_Button);
    public bool IsReady => IsActive;

    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(BTN_Button, onDone);

    protected override void OnCreate() => Reset();
}
