/*
 * Drives a popup from Init through its shows and hides to Release. Show and Hide check the state
 * and start a PopupMove; Co_Show and Co_Hide do the work, over several frames if need be, and call
 * the hooks of the subclass, the view and the context on the way. _popupStatus says how far the
 * popup has got, while _coShow and _coHide hold the move that is running, so they must be read
 * together. Init must succeed before a show can work, and after Release it can be called again.
 */
using System.Collections;

namespace Tallgrove.UI;

/// <summary>
/// A popup's logic. Its view comes with the first show and stays. Callers who wait for it to come or to go are always
/// told, also when it cannot come.
/// </summary>
public abstract partial class PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType> : IPopup
    where PopupContext : PopupContextBase
    where PopupView : PopupViewBase<PopupViewContext, PopupEventType>
    where PopupViewContext : IPopupViewContext
    where PopupEventType : struct, Enum
{
    /// <summary>
    /// The order of the values matters, as they are compared with &lt; and &gt;. It turns to
    /// Showing only near the end of Co_Show and stays so until Co_Hide has concealed the view, so a
    /// popup that had fully come still counts as showing while it goes.
    /// </summary>
    private EPopupStatus _popupStatus = EPopupStatus.Created_Inst;
    private IBehaviour? _owner;
    private PopupContext? _context;
    private PopupView? _view;
    private PopupMove? _coShow;
    private PopupMove? _coHide;
    private Action? _onShow;
    private Action? _onHide;
    /// <summary>
    /// Release stops these, a hide does not, so a routine may outlive the show that started it.
    /// </summary>
    private readonly List<Routine> _routines = [];

    public bool HasHierarchy => _popupStatus > EPopupStatus.Initialized;

    /// <summary>From the start of a show to the end of the next hide.</summary>
    public virtual bool IsShowing => _coShow is not null || _popupStatus == EPopupStatus.Showing;

    /// <summary>All of it is there, and answers.</summary>
    protected bool HasAppeared => _coShow is null && _coHide is null && _popupStatus == EPopupStatus.Showing;
    public virtual bool IsSystemPopup => false;
    public int Turn { get; private set; }

    /// <summary>
    /// The class name of the view is also the name of its prefab: a view class ShopView is loaded
    /// from UI/Popups/ShopView. Renaming one means renaming the other or overriding this.
    /// </summary>
    protected virtual string ViewPrefabPath => $"{RESOURCES_DIRECTORY_PATH}/{typeof(PopupView).Name}";
    protected PopupContext Context => _context!;

    /// <summary>There from the first refresh on.</summary>
    protected PopupView View => _view!;

    private string Name => GetType().Name;

    // ---- what a popup adds

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected abstract PopupViewContext GenerateViewContext();
    public abstract bool TryRefresh();

    protected virtual void OnSetupCanvas(int sortingOrder) { }

    protected virtual void OnPrepareAppear(bool skipAnim) { }

    protected virtual void OnShow(bool skipAnim) { }

    protected virtual void OnPrepareDisappear(bool skipAnim) { }

    protected virtual void OnHide(bool skipAnim) { }

    protected abstract void OnEvent(PopupEventType eventType, object? param);

    // ---- beginning and end

    public virtual void Init(IBehaviour owner, IPopupContext context)
    {
        if (_popupStatus != EPopupStatus.Created_Inst)
        {
            Log.Error($"[{Name}] Init() can only be called on Created_Inst status. Current: {_popupStatus}");
            return;
        }
        _owner = owner;
        if (!_owner.Exists())
        {
            Log.Error($"[{Name}] Owner is null.");
            return;
        }
        _context = context as PopupContext;
        if (_context is null)
        {
            Log.Error($"[{Name}] Context type is invalid. Expected: {typeof(PopupContext).Name}, Actual: {context?.GetType().Name}");
            return;
        }
        // The status rises only after OnInit, so a Show from within OnInit is refused.
        OnInit();
        _popupStatus = EPopupStatus.Initialized;
    }

    /// <summary>
    /// Those who wait are not told: the callbacks are dropped and the moves ended before
    /// DestoryHierarchy, which so finds nothing to hide. RemoveShowingPopup must come before the
    /// context's Release, which clears the callback it needs.
    /// </summary>
    public virtual void Release()
    {
        Guard.TellAll(OnRelease);
        foreach (var routine in _routines)
            routine.Stop();
        _routines.Clear();
        (_onShow, _onHide) = (null, null);
        End(ref _coShow);
        End(ref _coHide);
        if (HasHierarchy)
            _popupStatus = EPopupStatus.Created_Hierarchy; // it goes without a farewell
        DestoryHierarchy();
        _popupStatus = EPopupStatus.Created_Inst;
        _context?.RemoveShowingPopup(this);
        _context?.Release();
        (_owner, _context) = (null, null);
    }

    // ---- coming and going

    public virtual void Show(bool skipAnim = false, Action? onShow = null, Action? onHide = null)
    {
        // Added before the checks, so that a refused call is answered too. If the popup already
        // shows, onShow is told at once and onHide waits for the end of the hide.
        _onShow += onShow;
        _onHide += onHide;
        if (_popupStatus < EPopupStatus.Initialized)
        {
            Log.Error($"[{Name}] Show() requires Initialized status or higher. Current: {_popupStatus}");
            InvokeShowCallback();
            InvokeHideCallback();
            return;
        }
        if (IsShowing)
        {
            Log.Warning($"[{Name}] Show() called but popup is already showing.");
            InvokeShowCallback();
            return;
        }
        // Those who waited for that hide stay in _onHide and are told after the next one.
        if (End(ref _coHide)) // that of a show which was broken off
            Conceal();
        Turn = PopupManager.TakeTurn();
        // Stored before Start: with skipAnim and a view already there, Co_Show can run to its end
        // inside Start and clear _coShow. Set afterwards, the field would keep a finished move and
        // the popup would seem to show for ever.
        _coShow = new PopupMove(_owner!);
        _coShow.Start(Co_Show(_coShow, skipAnim));
    }

    public virtual void Hide(bool skipAnim = false)
    {
        if (_popupStatus < EPopupStatus.Initialized)
        {
            Log.Error($"[{Name}] Hide() requires Initialized status or higher. Current: {_popupStatus}");
            return;
        }
        // End also breaks off a show that is still coming, so such a popup passes although its
        // status is not Showing.
        if (!End(ref _coShow) && _popupStatus != EPopupStatus.Showing)
        {
            Log.Warning($"[{Name}] Hide() called but popup is not showing. Current: {_popupStatus}");
            return;
        }
        // Happens when a show is broken off before its view has come. Loading goes on, and the
        // view is kept for the next show.
        if (!_view.Exists())
        {
            Log.Warning($"[{Name}] Hide() called but view is not created yet.");
            InvokeHideCallback();
            return;
        }
        if (_coHide is null)
            StartHide(skipAnim);
    }

    private void StartHide(bool skipAnim)
    {
        _coHide = new PopupMove(_owner!);
        _coHide.Start(Co_Hide(_coHide, skipAnim));
    }

    public virtual void SetupCanvas(int sortingOrder)
    {
        if (!_view.Exists())
        {
            Log.Warning($"[{Name}] SetupCanvas() called but view is not created yet.");
            return;
        }
        _view.SetupCanvas(sortingOrder);
        OnSetupCanvas(sortingOrder);
    }

    /// <summary>Anybody who is told on the way may close the popup again.</summary>
    private IEnumerator Co_Show(PopupMove move, bool skipAnim)
    {
        while (_parallelHierarchySetup is not null) // somebody has the view made already
            yield return null;
        var isNew = !_view.Exists();
        bool? isEnsured = null;
        EnsureHierarchy(result => isEnsured = result);
        while (isEnsured is null)
            yield return null;
        if (isNew)
            yield return null; // it was made in this frame, is filled in the next, and comes in the one after

        // Stays false if the view cannot be made, if TryRefresh fails or if it finds nothing to
        // show; all three end in the same way below.
        var isFilled = false;
        if (isEnsured == false)
            Log.Error($"[{Name}] Failed to ensure hierarchy.");
        else
            Guard.Try(() =>
            {
                View.BeginAtTop();
                isFilled = TryRefresh();
            });
        if (isNew)
            yield return null;
        // Stop cannot cut short a step that is just running, so IsOver is asked after calls that
        // may have closed the popup.
        if (move.IsOver)
            yield break;
        if (!isFilled)
        {
            _coShow = null;
            Context.RemoveShowingPopup(this); // it was still going when this show began
            InvokeShowCallback();
            InvokeHideCallback();
            yield break;
        }

        View.SetActive(true);
        View.SetCanvasEnabled(true);
        // While it moves, the view catches presses but does not answer them.
        View.SetCanvasGroupState(interactable: false, blocksRaycasts: true);
        Context.AddShowingPopup(this);
        if (move.IsOver)
            yield break;
        Guard.Try(() => OnPrepareAppear(skipAnim));
        if (!skipAnim)
            Guard.TellAll(_context?.OnShow);
        if (move.IsOver)
            yield break;
        if (skipAnim)
            Guard.TellAll(View.AppearWithSkip);
        else
            yield return move.Play(View.Co_Appear());

        // State first, then the hooks: OnShow finds HasAppeared true, and a Hide from there starts
        // a normal hide.
        _popupStatus = EPopupStatus.Showing;
        View.SetCanvasGroupState(interactable: true, blocksRaycasts: true);
        _coShow = null;
        Guard.Try(() => OnShow(skipAnim));
        InvokeShowCallback();
    }

    private IEnumerator Co_Hide(PopupMove move, bool skipAnim)
    {
        View.SetCanvasGroupState(interactable: false, blocksRaycasts: true);
        Guard.Try(() => OnPrepareDisappear(skipAnim));
        if (!skipAnim)
            Guard.TellAll(_context?.OnHide);
        if (move.IsOver)
            yield break;
        if (skipAnim)
            Guard.TellAll(View.DisappearWithSkip);
        else
            yield return move.Play(View.Co_Disappear());

        Conceal();
        _popupStatus = EPopupStatus.Created_Hierarchy;
        _coHide = null;
        // Taken out before OnHide: if somebody shows the popup again there, the new onHide lands
        // in an empty _onHide and waits for the next hide.
        var waiting = Guard.Take(ref _onHide);
        Guard.Try(() => OnHide(skipAnim)); // before others hear of it: they may show it again
        Context.RemoveShowingPopup(this);
        Guard.TellAll(waiting);
    }

    private void Conceal()
    {
        if (!_view.Exists())
            return;
        _view.SetActive(false);
        _view.SetCanvasEnabled(false);
        _view.SetCanvasGroupState(interactable: false, blocksRaycasts: false);
    }

    /// <summary>
    /// Empties the field before it stops the move, and returns whether there was one.
    /// </summary>
    private static bool End(ref PopupMove? move)
    {
        var ended = move;
        move = null;
        ended?.Stop();
        return ended is not null;
    }

    private void InvokeShowCallback() => Guard.TellOnce(ref _onShow);

    private void InvokeHideCallback() => Guard.TellOnce(ref _onHide);

    // ---- routines of its own

    protected Routine? StartCoroutine(IEnumerator steps)
    {
        // Finished routines are dropped here, so they do not pile up in a popup that lives long.
        _routines.RemoveAll(static routine => routine.IsOver);
        if (!_owner.Exists() || _owner.StartCoroutine(steps) is not { } routine)
            return null;
        _routines.Add(routine);
        return routine;
    }

    protected void StopCoroutine(Routine? routine) => routine?.Stop();
}

/// <summary>A popup that keeps data while it shows.</summary>
public abstract class PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType, PopupData>
    : PopupBase<PopupContext, PopupView, PopupViewContext, PopupEventType>
    where PopupContext : PopupContextBase
    where PopupView : PopupViewBase<PopupViewContext, PopupEventType>
    where PopupViewContext : IPopupViewContext
    where PopupEventType : struct, Enum
    where PopupData : IPopupData, new()
{
    private readonly PopupData _data = new();

    public PopupData Data => _data;

    /// <summary>
    /// An override must call base.OnHide, or the data lasts into the next show. Co_Hide calls this
    /// before it tells the waiting callers, so their onHide callbacks find the data already
    /// cleared.
    /// </summary>
    protected override void OnHide(bool skipAnim) => _data.Clear();
}
