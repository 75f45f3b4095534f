using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>
/// All is dim but for one place, and only that place answers. It goes along when the place moves, and lets the player do as
/// he likes while the place is not there.
/// </summary>
public sealed partial class OnboardingBlind : UIBase, IAutoPlayable
{
    /// <summary>Seconds until a hand gives up on who does not press what it points at.</summary>
    public const double LONGEST_REFUSAL = 30;

    private const float MIN_TARGET_AREA_SIZE = 100;
    private const float DIRECT_START_SCALE = 5;
    private const float DIRECT_END_SCALE = 1;

    [Set]
    private Vector2 _targetMargin = default;

    [Set]
    private Curve _appearCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private Curve _disappearCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private float _appearTime = 0.35f;

    [Set]
    private float _disappearTime = 0.35f;

    private Routine? _coPlay;
    private RectTransform? _target;
    private Action? _targetOnClick;
    private bool _allowFullScreenTouch;
    private bool _isTapped;
    private SimpleRefCounter.Unit? _safety;

    /// <summary>The place that it shows. None: nobody uses it.</summary>
    public RectTransform? Target => _target.Alive();
    public bool IsVisible => CVG_Group.BlocksInput;

    /// <param name="onClick">What the place does when it is pressed. None: any touch closes the blind.</param>
    /// <param name="allowFullScreenTouch">A touch anywhere counts.</param>
    public void Appear(RectTransform target, Action? onClick, bool allowFullScreenTouch)
    {
        (_target, _targetOnClick, _allowFullScreenTouch, _isTapped) = (target, onClick, allowFullScreenTouch || onClick is null, false);
        this.SwapCoroutine(ref _coPlay, Co_Play());
    }

    /// <summary>
    /// For who waits for the press: it is over as well when the place has gone, when somebody else has taken the blind or let
    /// it go, and when the player refuses.
    /// </summary>
    public IEnumerator Co_Ask(RectTransform target, Action onClick, bool allowFullScreenTouch = false)
    {
        var isPressed = false;
        CancelAppear();
        Appear(
            target,
            () =>
            {
                isPressed = true;
                onClick();
            },
            allowFullScreenTouch
        );
        for (
            var end = Time.UnscaledNow + LONGEST_REFUSAL;
            !isPressed && Time.UnscaledNow < end && _target == target && target.Exists() && target.Object.ActiveInHierarchy;

        )
            yield return null;
        if (!isPressed && _target == target)
            Disappear();
    }

    /// <summary>At once.</summary>
    public void CancelAppear()
    {
        this.ReleaseCoroutine(ref _coPlay);
        (_target, _targetOnClick) = (null, null);
        SetAlpha(0);
    }

    public void Disappear()
    {
        if (IsVisible)
            this.SwapCoroutine(ref _coPlay, Co_Disappear());
        else
            CancelAppear();
    }

    /// <summary>The player has done elsewhere what the place is for.</summary>
    public void SetAsClick() => _isTapped = true;

    public override void OnButtonEvent(Button button) => SetAsClick();

    public int GetOrder() => AutoPlayButtonUtil.GetSortingOrder(BTN_Button, int.MinValue);

    public bool IsActive => !ContentUnlockCinematicManager.IsPlaying && IsVisible && _target.Exists();
    public bool IsReady => IsActive && AutoPlayButtonUtil.IsReady(BTN_Button);

    public void AutoPlay(Action? onDone)
    {
        SetAsClick();
        onDone?.Invoke();
    }

    protected override void OnCreate() => SetAlpha(0);

    protected override void OnDestroy() => SetAlpha(0);

    /// <summary>The place is measured once it has been laid out.</summary>
    private IEnumerator Co_Play()
    {
        yield return CoroutineUtil.WaitForEndOfFrame;
        BTN_Button.Interactable = false;
        yield return ViewUtil.Run(_appearTime, share => Show(share, float.Lerp(DIRECT_START_SCALE, DIRECT_END_SCALE, share)), _appearCurve);
        BTN_Button.Interactable = true;
        for (var wasDown = true; !_isTapped; wasDown = Input.Pointer.IsDown)
        {
            yield return null;
            Show(1, DIRECT_END_SCALE);
            _isTapped |= _allowFullScreenTouch && !wasDown && Input.Pointer.IsDown;
        }
        Guard.TellOnce(ref _targetOnClick); // it may show the next place
        yield return Co_Disappear();
    }

    private IEnumerator Co_Disappear()
    {
        BTN_Button.Interactable = false;
        yield return ViewUtil.Run(
            _disappearTime,
            share => Show(1 - share, float.Lerp(DIRECT_END_SCALE, DIRECT_START_SCALE, share)),
            _disappearCurve
        );
        CancelAppear();
    }

    private void Show(float alpha, float scale)
    {
        var isThere = _target.Exists(out var target) && target.Object.ActiveInHierarchy;
        SetAlpha(isThere ? Math.Clamp(alpha, 0, 1) : 0);
        if (!isThere)
            return;
        var place = target!.Bounds;
        RTF_Target.SizeDelta = Vector2.Max(place.Size + _targetMargin, new Vector2(MIN_TARGET_AREA_SIZE));
        RTF_Target.Position = place.Centre;
        RTF_Target.Object.LocalScale = new Vector3(Math.Max(scale, 0));
        UpdatePadding();
    }

    private void SetAlpha(float alpha)
    {
        CVG_Group.Alpha = alpha;
        CVG_Group.Interactable = CVG_Group.BlocksInput = alpha > 0;
        OnboardingRayBlocker.KeepSafe(alpha > 0, ref _safety);
    }

    /// <summary>The four dim panels meet at the place.</summary>
    private void UpdatePadding()
    {
        var (room, at) = (RTF_Self.Size, RTF_Target.AnchoredPosition);
        var half = RTF_Target.Size * RTF_Target.Object.LocalScale.X / 2;
        Place(RTF_Left, at with { X = at.X - half.X }, room.X / 2 + at.X - half.X, half.Y * 2);
        Place(RTF_Right, at with { X = at.X + half.X }, room.X / 2 - at.X - half.X, half.Y * 2);
        Place(RTF_Up, at with { Y = at.Y + half.Y }, room.X + 2 * MathF.Abs(at.X), room.Y / 2 - at.Y - half.Y);
        Place(RTF_Down, at with { Y = at.Y - half.Y }, room.X + 2 * MathF.Abs(at.X), room.Y / 2 + at.Y - half.Y);

        static void Place(RectTransform panel, Vector2 at, float width, float height) =>
            (panel.AnchoredPosition, panel.SizeDelta) = (at, Vector2.Max(new Vector2(width, height), Vector2.Zero));
    }
}

/// <summary>Nothing below it can be pressed.</summary>
public sealed partial class OnboardingRayBlocker : UIBase
{
    private SimpleRefCounter.Unit? _safety;

    public bool IsBlock => CVG_Group.BlocksInput;

    public void SetBlock(bool isBlock)
    {
        CVG_Group.BlocksInput = isBlock;
        KeepSafe(isBlock, ref _safety);
    }

    /// <summary>Nobody bites who cannot run.</summary>
    internal static void KeepSafe(bool isSafe, ref SimpleRefCounter.Unit? safety)
    {
        if (isSafe == safety is not null)
            return;
        safety?.Expire();
        safety = isSafe ? CharacterBase.DisableDamage() : null;
    }

    protected override void OnCreate() => SetBlock(false);

    protected override void OnDestroy() => SetBlock(false);
}
