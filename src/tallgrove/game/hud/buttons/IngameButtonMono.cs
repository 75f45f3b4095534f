/*
 * Registers a button with IngameButtonManager when it is initialised and leaves the showing and
 * hiding to it. OnInit hands over callbacks for visibility, alpha and position; the manager
 * answers at once by showing the button only if it has been unlocked and, where a cinematic is
 * due, announced. OnRelease takes the registration back under the same type. A click goes out
 * through the Context with the button's type. The explicit IAutoPlayable members decide when
 * automatic play may press it.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A button of the main screen that needs no class of its own: its layout says what it is and where it stands.</summary>
public sealed partial class IngameButtonMono : IngameButtonBase<IngameButtonMono.IngameButtonContext>, IAutoPlayable
{
    /// <summary>
    /// Target scale and duration of each step, run in order from a scale of 1. The last target has
    /// to be 1, or the button keeps another size afterwards; the whole press takes 0.27 seconds.
    /// </summary>
    private static readonly (float Scale, float Seconds)[] s_pressed = [(0.88f, 0.08f), (1.06f, 0.12f), (1, 0.07f)];

    /// <summary>
    /// The key of the registration. Without a row for it the manager returns early and never
    /// touches the button; two buttons of one type would replace each other's context.
    /// </summary>
    [Set]
    private EIngameButtonType _buttonTypeEnum = EIngameButtonType.Unknown;

    [Set]
    private EButtonAlignType _buttonAlignType = EButtonAlignType.None;

    [Set]
    private int _rowIndex = 1;

    [Set]
    private int _colIndex = 1;

    [Set]
    private int _priorityOnStacked = 0;

    /// <summary>
    /// Only X and Y count: the manager sets Z to 1 before the icon flies.
    /// </summary>
    [Set]
    private Vector3 _cinematicStartScale = Vector3.One;

    private Routine? _coPressed;

    public sealed class IngameButtonContext(
        Action? onClickCallback,
        Action? showPopupViewImmediately,
        Action? hidePopupViewImmediately,
        Action<EIngameButtonType>? onClickButton
    ) : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately)
    {
        public Action<EIngameButtonType>? OnClickButton { get; private set; } = onClickButton;

        protected override void OnRelease() => OnClickButton = null;
    }

    public override EButtonAlignType ButtonAlignType => _buttonAlignType;
    public override int RowIndex => _rowIndex;
    public override int ColIndex => _colIndex;
    public override int PriorityOnStacked => _priorityOnStacked;
    public bool IsUnlock => IsActive;

    public OnboardingInfo? GetOnboardingInfo() => _button.Exists() ? new OnboardingInfo(_button) : null;

    /// <summary>As if a finger had found it.</summary>
    public void PlayPressedAnimation()
    {
        if (!_rectTransformSelf.Exists())
            return;
        // Two presses at once would both write the scale. The new one starts again from 1,
        // wherever the old one stopped.
        _coPressed?.Stop();
        _coPressed = StartRoutine(CoPress(_rectTransformSelf.Object));
    }

    protected override void OnInit() =>
        IngameButtonManager.AddButtonContext(
            _buttonTypeEnum,
            Object.SetActive,
            SetAlpha,
            () => RectTransformSelf,
            _cinematicStartScale,
            this
        );

    protected override void OnRelease() => IngameButtonManager.RemoveButtonContext(_buttonTypeEnum);

    protected override void OnButtonClick() => Guard.TellAll(Context?.OnClickButton, _buttonTypeEnum);

    private static IEnumerator CoPress(SceneObject button)
    {
        var from = 1f;
        foreach (var (scale, seconds) in s_pressed)
        {
            // A copy for this step alone, as the lambda would otherwise share from, which moves
            // on. Halfway through the second step the scale is 0.97, between 0.88 and 1.06.
            var start = from;
            yield return ViewUtil.Run(seconds, share => button.LocalScale = new Vector3(new Vector2(float.Lerp(start, scale, share)), 1));
            from = scale;
        }
    }

    // ---- for those that play by themselves

    int IAutoPlayable.GetOrder() => AutoPlayButtonUtil.GetSortingOrder(_button, int.MinValue);

    /// <summary>It calls for a press, and a press leads somewhere.</summary>
    bool IAutoPlayable.IsActive =>
        IsActiveAndEnabled
        && !PopupManager.HasShowing
        && _buttonTypeEnum != EIngameButtonType.Shop
        && (
            GuideHand is { ActiveInHierarchy: true }
            || RedDot is { ActiveInHierarchy: true }
                && _buttonTypeEnum switch
                {
                    EIngameButtonType.NormalUpgrade => AbilityManager.HasAutoPlayPurchasableAbility(EAbilityCategory.Normal),
                    EIngameButtonType.Cave => AllyManagementManager.CanAutoPlayVisit,
                    _ => false,
                }
        );
    /// <summary>
    /// The cast reaches the explicit rule above; a plain IsActive is the other member, which
    /// IsUnlock reads.
    /// </summary>
    bool IAutoPlayable.IsReady => ((IAutoPlayable)this).IsActive && AutoPlayButtonUtil.IsReady(_button);

    void IAutoPlayable.AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(_button, onDone);
}
