/*
 * Joins a feature's button to the shared layout. Init stores the feature's context and, the first
 * time, creates a handler and registers it with OverlayButtonManager; the layout reaches the
 * button through that handler. Enabling, disabling and SetManagedActive mark the handler dirty, so
 * that its place is worked out again. A click runs the context's callback first and OnButtonClick
 * second. Release and destruction both end in Detach, which expires the handler and lets go of the
 * context.
 */
using System.Numerics;

namespace Tallgrove.Game;

public interface IIngameButtonContext
{
    Action? OnClickCallback { get; }

    /// <summary>Opens what is behind the button when the player comes from a neighbour's offer.</summary>
    Action? ShowPopupViewImmediately { get; }
    Action? HidePopupViewImmediately { get; }
    void Release();
}

/// <summary>What a feature tells its button.</summary>
public abstract class IngameButtonContextBase(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
    : IIngameButtonContext
{
    public virtual Action? OnClickCallback { get; private set; } = onClickCallback;
    public virtual Action? ShowPopupViewImmediately { get; private set; } = showPopupViewImmediately;
    public virtual Action? HidePopupViewImmediately { get; private set; } = hidePopupViewImmediately;

    public virtual void Release()
    {
        // Comes first, so that an override still finds the callbacks set.
        OnRelease();
        (OnClickCallback, ShowPopupViewImmediately, HidePopupViewImmediately) = (null, null, null);
    }

    protected virtual void OnRelease() { }
}

/// <summary>
/// A button that a feature puts on the main screen. It finds its place by itself; whether the player has earned it is
/// <see cref="IngameButtonManager"/>'s to say, for those that have a row there.
/// </summary>
public abstract class IngameButtonBase<TContext> : UIBase, IIngameButton
    where TContext : IngameButtonContextBase
{
    [Set]
    protected RectTransform? _rectTransformSelf = null;

    [Set]
    protected CanvasGroup? _canvasGroupSelf = null;

    [Set]
    protected Button? _button = null;

    [Set]
    protected SceneObject? _guideHand = null;

    [Set]
    protected SceneObject? _redDot = null;

    /// <summary>What the button keeps free beside it and towards the next row.</summary>
    [Set]
    protected float _paddingX = 0;

    [Set]
    protected float _paddingY = 0;

    private IngameButtonHandler? _handler;

    public TContext? Context { get; private set; }
    public RectTransform? RectTransformSelf => _rectTransformSelf.Alive();
    public CanvasGroup? CanvasGroupSelf => _canvasGroupSelf.Alive();
    public Button? Button => _button.Alive();
    public SceneObject? GuideHand => _guideHand.Alive();
    public SceneObject? RedDot => _redDot.Alive();

    public virtual bool IsActive => !IsDestroyed && Object.ActiveSelf;
    /// <summary>
    /// Without a rectangle this is -1, which never widens a shared place, as the stacked set takes
    /// the maximum starting from 0.
    /// </summary>
    public virtual float Width => _rectTransformSelf.Alive()?.Width ?? -1;
    public virtual float Height => _rectTransformSelf.Alive()?.Height ?? -1;
    public virtual float PaddingX => _paddingX;
    public virtual float PaddingY => _paddingY;

    public abstract EButtonAlignType ButtonAlignType { get; }
    public abstract int RowIndex { get; }
    public abstract int ColIndex { get; }

    /// <summary>Who is seen first when several share a place: the smallest.</summary>
    public abstract int PriorityOnStacked { get; }

    /// <summary>May come again with another context; the button keeps its place.</summary>
    public void Init(TContext? context)
    {
        if (context is null)
        {
            Log.Error($"[{GetType().Name}] Init context is null.");
            return;
        }
        Context = context;
        if (_handler is null)
        {
            // Corner, row, column and priority are read just once, here. A property that changes
            // its answer later does not move the button.
            _handler = new IngameButtonHandler(
                ButtonAlignType,
                RowIndex,
                ColIndex,
                PriorityOnStacked,
                this,
                context.ShowPopupViewImmediately,
                context.HidePopupViewImmediately
            );
            OverlayButtonManager.AddHandler(_handler);
            if (_rectTransformSelf.Exists())
                TakenPlaces.Add(_rectTransformSelf);
        }
        if (_button.Exists())
        {
            // Init may run again. Without this removal OnClick would be registered twice, and one
            // tap would run the callback twice.
            _button.Clicked.Remove(OnClick);
            _button.Clicked.Add(OnClick);
        }
        // Runs on each Init with a context, when the handler is already registered and Context is
        // set.
        OnInit();
    }

    public void Release()
    {
        // Has to precede Detach, which clears Context, so that an override can still use it. If
        // destruction then calls Detach again, it finds nothing left to do.
        OnRelease();
        Detach();
        Object.Destroy();
    }

    public void SetDirty() => _handler?.SetDirty();

    public void SetActiveGuideHand(bool isActive) => _guideHand.Alive()?.SetActive(isActive);

    public void SetActiveRedDot(bool isActive) => _redDot.Alive()?.SetActive(isActive);

    public void NotifyShowPopupViewOnNormal() => _handler?.NotifyShowPopupViewOnNormal();

    public void NotifyHidePopupViewOnNormal() => _handler?.NotifyHidePopupViewOnNormal();

    public virtual void SetManagedActive(bool isActive)
    {
        if (_handler is null)
            return;
        // The value is stored before the handler is marked dirty, because the stacked set reads it
        // at once to decide who is seen. Before Init there is no handler, and the call has no
        // effect.
        _handler.IsManagedActive = isActive;
        _handler.SetDirty();
    }

    public virtual void SetAlpha(float alpha)
    {
        if (!_canvasGroupSelf.Exists())
            return;
        _canvasGroupSelf.Alpha = alpha;
        // At 0 the button lets input through, so it does not cover the one that is seen in the
        // same place. Any alpha above 0, even in the middle of a fade, makes it take taps.
        _canvasGroupSelf.Interactable = _canvasGroupSelf.BlocksInput = alpha > 0;
    }

    public virtual void SetScale(float scaleFactor) =>
        _rectTransformSelf.Alive()?.Object.LocalScale = new Vector3(scaleFactor, scaleFactor, 1);

    public virtual void SetPosition(Vector2 pos) => _rectTransformSelf.Alive()?.AnchoredPosition = pos;

    public virtual void SetParent(RectTransform parent)
    {
        if (!_rectTransformSelf.Exists())
            return;
        _rectTransformSelf.Object.SetParent(parent.Object, keepPlace: false);
        // Position and scale begin afresh under the new parent, until the layout sets them.
        _rectTransformSelf.AnchoredPosition = Vector2.Zero;
        _rectTransformSelf.Object.LocalScale = Vector3.One;
    }

    public virtual void SetAnchor(Vector2 anchorMin, Vector2 anchorMax)
    {
        if (_rectTransformSelf.Exists())
            (_rectTransformSelf.AnchorMin, _rectTransformSelf.AnchorMax) = (anchorMin, anchorMax);
    }

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnButtonClick() { }

    /// <summary>
    /// May come before Init; SetDirty then has no handler and does nothing.
    /// </summary>
    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => SetDirty();

    /// <summary>Whoever takes the button away without a word must not leave a gap.</summary>
    protected override void OnDestroy() => Detach();

    /// <summary>
    /// Can be called repeatedly, as the fields are cleared. The handler expires before the context
    /// is released, so those who listen to its OnExpired still find the context's callbacks in
    /// place. Expiring also marks the place dirty, and the stacked set drops the handler and closes
    /// the gap.
    /// </summary>
    private void Detach()
    {
        _button.Alive()?.Clicked.Remove(OnClick);
        _handler?.Expire();
        _handler = null;
        Context?.Release();
        Context = null;
    }

    private void OnClick()
    {
        Guard.TellAll(Context?.OnClickCallback);
        OnButtonClick();
    }
}
