/*
 * Points a hand at a spot on the screen. OnboardingGuideHands picks the hand bound to a type,
 * keeps it as the current one and places its tip; if it was given a target, the late update places
 * the hand again as the target moves. GuideHand looks after its own fade and lets input through.
 * HideHand drops the current hand, so a later ShowHand fades it in anew.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

public enum EGuideHandType
{
    Unknown = -1,
    Normal = 0,
    Drag = 1,
}

/// <summary>A hand that shows where to press. It is in nobody's way.</summary>
public sealed partial class GuideHand : UIBase
{
    [Set]
    private Curve _fadeInCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private Curve _fadeOutCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private float _fadeInDuration = 0.25f;

    [Set]
    private float _fadeOutDuration = 0.25f;

    private Routine? _coFade;
    private bool _isVisible;

    public void Show()
    {
        if (_isVisible)
            return;
        // Set before Fade, which falls back on this value when the object is not active and no
        // routine can run.
        _isVisible = true;
        Fade(ViewUtil.Co_SetAlpha(CVG_Group, 0, 1, _fadeInDuration, _fadeInCurve));
    }

    public void Hide()
    {
        if (!_isVisible)
            return;
        _isVisible = false;
        Fade(ViewUtil.Co_SetAlpha(CVG_Group, 1, 0, _fadeOutDuration, _fadeOutCurve));
    }

    public void ShowImmediately() => Set(true);

    public void HideImmediately() => Set(false);

    public void SetPosition(Vector3 position) => Object.Position = position;

    public void SetEulerZ(float degrees) => Object.LocalTurn = new Vector3(0, 0, degrees);

    public void SetScale(Vector3 scale) => Object.LocalScale = scale;

    protected override void OnCreate()
    {
        (CVG_Group.BlocksInput, CVG_Group.Interactable) = (false, false);
        Set(_isVisible);
    }

    /// <summary>
    /// A fade cut off here would leave the hand half clear, so alpha goes straight to the end it
    /// was heading for.
    /// </summary>
    protected override void OnDisable() => Set(_isVisible);

    private void Set(bool isVisible)
    {
        this.ReleaseCoroutine(ref _coFade);
        _isVisible = isVisible;
        CVG_Group.Alpha = isVisible ? 1 : 0;
    }

    private void Fade(IEnumerator fade)
    {
        if (IsActiveAndEnabled)
            this.SwapCoroutine(ref _coFade, fade);
        else
            Set(_isVisible);
    }
}

public sealed partial class OnboardingGuideHands : UIBase
{
    public sealed class HandInfo
    {
        [Set]
        public EGuideHandType HandType = EGuideHandType.Unknown;

        [Set]
        public GuideHand? Hand;
    }

    /// <summary>From the fingertip to the wrist of a hand that is not turned.</summary>
    private static readonly Vector2 s_arm = new(76, -165);
    private static readonly float[] s_otherWays = [0, 120, -120, 180];

    [Set]
    private List<HandInfo> _handInfos = [];
    private GuideHand? _currentHand;
    private RectTransform? _target;
    private Vector2 _offset;
    private float _eulerZ;

    public bool IsShowing => _currentHand.Exists();

    /// <param name="pos">In the interface's space.</param>
    public void ShowHand(EGuideHandType handType, Vector3 pos, float eulerZ, Vector3? scale = null)
    {
        if (!(_handInfos.Find(info => info.HandType == handType)?.Hand).Exists(out var hand))
        {
            Log.Error($"[{nameof(OnboardingGuideHands)} - {nameof(ShowHand)}] {handType}에 대응되는 가이드 핸드가 바인딩되지 않았습니다.");
            return;
        }
        // The same hand asked for again stays up and is moved without a new fade, as its Show
        // returns early.
        if (_currentHand != hand)
            HideHand();
        _currentHand = hand;
        hand.Show();
        // Without a scale the hand keeps the one it had.
        if (scale is { } size)
            hand.SetScale(size);
        (_target, _eulerZ) = (null, eulerZ);
        Point(hand, pos.AsVector2());
    }

    /// <summary>It goes along with the target, as when the window gets another shape.</summary>
    /// <param name="offset">From the middle of the target.</param>
    public void ShowHand(EGuideHandType handType, RectTransform target, Vector2 offset, float eulerZ)
    {
        // The other overload clears _target, so the target is set after it; the other way round
        // the hand would stay where it was first put.
        ShowHand(handType, new Vector3(target.Centre + offset, 0), eulerZ);
        (_target, _offset) = (target, offset);
    }

    protected override void OnLateUpdate()
    {
        if (_currentHand.Exists(out var hand) && _target.Exists(out var target))
            Point(hand, target.Centre + _offset);
    }

    private void Point(GuideHand hand, Vector2 tip)
    {
        hand.SetPosition(new Vector3(tip, 0));
        hand.SetEulerZ(_eulerZ + KeepOnScreen(tip, _eulerZ, hand.Object.LocalScale.X));
    }

    /// <summary>At an edge it comes from where there is room.</summary>
    private static float KeepOnScreen(Vector2 tip, float eulerZ, float scale)
    {
        // Turns are tried in order and the first that leaves the wrist inside the area wins; 0
        // comes first, so the asked angle holds where it can. With eulerZ 0 and scale 1, a tip 100
        // above the lower edge has its wrist 65 below that edge; a turn of 120 brings the wrist to
        // about 105 right of the tip and 148 above it.
        foreach (var turn in s_otherWays)
        {
            var arm = Vector2.Transform(s_arm * scale, Matrix3x2.CreateRotation((eulerZ + turn) * MathF.PI / 180));
            if (Interface.Area.Contains(tip + arm))
                return turn;
        }
        // No turn fits, so the asked angle stays.
        return 0;
    }

    public void HideHand()
    {
        _currentHand.Alive()?.Hide();
        _currentHand = null;
    }
}
