/*
 * Turns a touch on the field into a direction for whichever IJoypadInputContext is set as the
 * target. OnPress starts a hold through BeginInput, OnUpdate then reads the pointer in each frame
 * and hands it to DragInput, and FinishInput ends the hold on release, on cancel or once
 * Interactable is lost. _beginInput marks a running hold; without it OnUpdate and CancelInput do
 * nothing. Screen points go through ToViewport before they are set against the frame.
 */
using System.Numerics;

namespace Tallgrove.Game;

public enum JoypadVisibleType
{
    Unknown = -1,
    Invisible = 0,
    Visible_Activated = 1,
    Visible_Always = 2,
}

/// <summary>A stick that comes under the finger wherever it touches the field. It knows a direction and no strength.</summary>
public sealed class PanelJoypad : BehaviourBase, IPressable, IAutoPlayable
{
    private const int FIRST_TOUCH_IN_SESSION_EVENT_PARAM = 1001;

    [Set]
    private bool _interactable = false;

    [Set]
    private JoypadVisibleType _visibleType = JoypadVisibleType.Visible_Activated;

    [Set]
    private float _conditionRadius = 15;

    [Set]
    private float _limitRadius = 120;

    [Set]
    private CanvasGroup? _group = null;

    [Set]
    private RectTransform _viewport = null!;

    [Set]
    private RectTransform _defaultRoot = null!;

    [Set]
    private RectTransform _frame = null!;

    [Set]
    private RectTransform _pad = null!;

    private bool _beginInput;

    public event Action<bool>? OnInputStateChanged;

    /// <summary>Who is steered.</summary>
    public IJoypadInputContext? TargetContext { get; set; }

    /// <summary>When this is taken away, the dinosaur stops until the next touch.</summary>
    public bool Interactable
    {
        get => _interactable;
        set => _interactable = value;
    }
    public float Alpha
    {
        get => _group.Alive()?.Alpha ?? 0;
        set => _group.Alive()?.Alpha = value;
    }

    public JoypadVisibleType VisibleType
    {
        get => _visibleType;
        set
        {
            _visibleType = value;
            // Unknown leaves Alpha as it was. Visible_Activated gives 1 only during a hold, so
            // switching to it between touches hides the stick at once.
            if (value != JoypadVisibleType.Unknown)
                Alpha = value == JoypadVisibleType.Visible_Always || value == JoypadVisibleType.Visible_Activated && _beginInput ? 1 : 0;
        }
    }

    /// <summary>
    /// Asked anew at each use, so a target that turns invalid in the middle of a hold simply gets
    /// no more calls.
    /// </summary>
    private IJoypadInputContext? Context => TargetContext is { IsValid: true } context ? context : null;

    public void Init()
    {
        _frame.AnchoredPosition = _defaultRoot.AnchoredPosition;
        _pad.AnchoredPosition = default;
    }

    /// <summary>
    /// Drops a running hold without FinishInput: the target gets Release instead of EndControl, and
    /// OnInputStateChanged is not raised.
    /// </summary>
    public void Release()
    {
        _beginInput = false;
        TargetContext?.Release();
        TargetContext = null;
    }

    public void OnPress(Pointer pointer)
    {
        if (_interactable)
            BeginInput(pointer.PressedAt);
    }

    public void OnRelease(Pointer pointer) => CancelInput();

    /// <summary>Until the next touch.</summary>
    public void CancelInput()
    {
        if (_beginInput)
            FinishInput();
    }

    /// <summary>
    /// Once BeginInput has counted the first touch, whether by a finger or by AutoPlay, this stays
    /// false for as long as that count stands.
    /// </summary>
    bool IAutoPlayable.IsActive =>
        IsActiveAndEnabled && _interactable && !EventCollector.HasEventCount(EGlobalEventType.First_Touch_In_Session);
    bool IAutoPlayable.IsReady => ((IAutoPlayable)this).IsActive;

    int IAutoPlayable.GetOrder() => Math.Max(AutoPlayButtonUtil.GetSortingOrder(this, int.MinValue), 1);

    /// <summary>Whoever plays by himself begins with a touch, too.</summary>
    void IAutoPlayable.AutoPlay(Action? onDone)
    {
        if (((IAutoPlayable)this).IsReady)
        {
            BeginInput(Interface.Size / 2);
            FinishInput();
        }
        // Also called when no touch was played, so whoever waits for it can go on.
        onDone?.Invoke();
    }

    protected override void OnUpdate()
    {
        if (!_beginInput)
            return;
        if (_interactable)
            DragInput(ToViewport(Input.Pointer.Position));
        else
            FinishInput();
    }

    /// <summary>
    /// Scales by share of the screen: a point at half of Interface.Size lands at half of the
    /// viewport's size.
    /// </summary>
    private Vector2 ToViewport(Vector2 screen) => screen * _viewport.Rect.Size / Interface.Size;

    private void BeginInput(Vector2 screen)
    {
        Context?.BeginControl();
        Guard.TellAll(OnInputStateChanged, true);
        if (_visibleType != JoypadVisibleType.Invisible)
            Alpha = 1;
        _beginInput = true;
        _frame.AnchoredPosition = ToViewport(screen);
        _pad.AnchoredPosition = default;
        if (EventCollector.HasEventCount(EGlobalEventType.First_Touch_In_Session))
            return;
        SendFunnelHelper.SendFunnel(SendFunnelHelper.EFunnelStep.first_touch);
        EventCollector.AddEventCount(EGlobalEventType.First_Touch_In_Session, eventParam: FIRST_TOUCH_IN_SESSION_EVENT_PARAM);
    }

    private void DragInput(Vector2 point)
    {
        var way = point - _frame.AnchoredPosition;
        var length = way.Length();
        // Atan2 takes X first, so up (0, 1) gives 0 and right (1, 0) gives half of pi. Below
        // _conditionRadius the direction would be jittery, and steering stops instead.
        if (length < _conditionRadius)
            Context?.FinishMoveFactor();
        else
            Context?.UpdateMoveFactor(MathF.Atan2(way.X, way.Y));
        // With a limit of 120, a way of (240, 0) puts the pad at (120, 0). A length of zero is
        // never divided by, as it is not above the limit.
        _pad.AnchoredPosition = length > _limitRadius ? way / length * _limitRadius : way;
    }

    private void FinishInput()
    {
        // Cleared first, so that a listener calling CancelInput from here does not end the hold a
        // second time.
        _beginInput = false;
        Context?.EndControl();
        if (_visibleType != JoypadVisibleType.Visible_Always)
            Alpha = 0;
        Context?.FinishMoveFactor();
        Guard.TellAll(OnInputStateChanged, false);
        Init();
    }
}
