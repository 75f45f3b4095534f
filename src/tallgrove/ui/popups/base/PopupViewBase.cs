/*
 * Gives a popup's view its canvas, canvas group and event handler, and plays its coming and going.
 * PopupBase calls Init right after copying the template, and the canvas methods rely on the
 * components that Init finds or adds. What the player does travels back through DoEvent to the
 * handler given to Init, until Release clears it.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>What a popup looks like. Its layout needs neither canvas nor group: they come by themselves.</summary>
public abstract class PopupViewBase<ViewContext, EventType> : UIBase
    where ViewContext : IPopupViewContext
    where EventType : struct, Enum
{
    private RectTransform _RTF = null!;
    private Canvas _canvas = null!;
    private CanvasGroup _canvasGroup = null!;
    private RenderInfoGroup _renderInfoGroup = null!;
    private Action<EventType, object?>? _onEvent;

    public int SortingOrder => _canvas.Order;
    public Vector2 CanvasSize => _RTF.Size;

    /// <summary>How it comes and goes. None: at once.</summary>
    protected virtual ITransitionAnim? TransitionAnim => Get<ITransitionAnim>();

    protected virtual void OnInit(ViewContext viewContext) { }

    protected virtual void OnRelease() { }

    public void Init(ViewContext viewContext, Action<EventType, object?> onEvent)
    {
        _RTF = Object.GetOrAdd<RectTransform>();
        _renderInfoGroup = new RenderInfoGroup(Object);
        _canvas = Object.GetOrAdd<Canvas>();
        _canvasGroup = Object.GetOrAdd<CanvasGroup>();
        // Set before OnInit, so a view may already send events from there.
        _onEvent = onEvent;
        OnInit(viewContext);
    }

    public void Release()
    {
        // Routines stop first, so none works on what OnRelease gives up. The handler goes last,
        // and DoEvent does nothing afterwards.
        StopAllRoutines();
        Guard.TellAll(OnRelease);
        _onEvent = null;
    }

    public void SetupCanvas(int sortingOrder)
    {
        _RTF.Pivot = new Vector2(0.5f);
        _RTF.Stretch();
        (_canvas.OverridesOrder, _canvas.Order) = (true, sortingOrder);
        _renderInfoGroup.SetupOrder(sortingOrder);
    }

    /// <summary>However far down the player looked last, and at whatever.</summary>
    internal virtual void BeginAtTop()
    {
        // Inactive lists are reset too, and only the vertical position changes. Co_Show calls this
        // before TryRefresh, so a refresh may still scroll elsewhere.
        foreach (var list in Object.GetAllInChildren<ScrollView>(includeInactive: true))
            list.NormalisedPosition = list.NormalisedPosition with { Y = 1 };
    }

    public virtual IEnumerator Co_Appear()
    {
        // Without an animation this ends at once and Co_Show goes on.
        if (TransitionAnim.Exists(out var anim))
            yield return anim.Co_Appear();
    }

    public virtual IEnumerator Co_Disappear()
    {
        if (TransitionAnim.Exists(out var anim))
            yield return anim.Co_Disappear();
    }

    public virtual void AppearWithSkip() => TransitionAnim.Alive()?.AppearWithSkip();

    public virtual void DisappearWithSkip() => TransitionAnim.Alive()?.DisappearWithSkip();

    public virtual void SetCanvasEnabled(bool enabled) => _canvas.Enabled = enabled;

    public virtual void SetActive(bool active) => Object.SetActive(active);

    /// <summary>
    /// PopupBase uses three pairs: (false, true) while it moves, (true, true) once it has come,
    /// (false, false) when concealed.
    /// </summary>
    public void SetCanvasGroupState(bool interactable, bool blocksRaycasts) =>
        (_canvasGroup.Interactable, _canvasGroup.BlocksInput) = (interactable, blocksRaycasts);

    /// <summary>The one way in which a view tells its popup what the player did.</summary>
    public void DoEvent(EventType eventType, object? param = null) => _onEvent?.Invoke(eventType, param);
}
