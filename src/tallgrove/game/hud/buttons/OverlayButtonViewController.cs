/*
 * Shows a panel with arrows and dots while an offer is open whose place holds at least two active
 * buttons. TryShowControlPanelView picks the set, and Forget is the one way back to having none.
 * In between, UpdateCon has to be called regularly, since it notices when the set shrinks or the
 * popups are gone. An arrow touch travels from the panel's button event to OnTouchArrow, which
 * starts a routine that fades, switches the offer and repaints the dots.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>Leads from an open offer to those that share the place of its button.</summary>
public sealed class OverlayButtonViewController
{
    private const string PATH_CONTROL_PANEL_VIEW = "IngameButton/OverlayButtonControlPanelView";
    private const float FADE_TIME = 0.5f;

    private OverlayButtonControlPanelview? _controlPanelView;
    /// <summary>
    /// Null while no offer holds the panel. As long as it is set, no other set can take over.
    /// </summary>
    private IngameButtonHandlerStackedSet? _pickedSet;
    /// <summary>
    /// The count last painted, so that UpdateCon repaints only when it differs.
    /// </summary>
    private int _cachedStackedCount;
    private Routine? _coChangeView;

    public bool IsActivatedControlPanelView => _controlPanelView is { IsDestroyed: false, IsActivated: true };

    /// <summary>False: the offer has no neighbours, or another one is open.</summary>
    public bool TryShowControlPanelView(IngameButtonHandlerStackedSet set)
    {
        // The panel comes last in the test, so it is not made before some offer really needs it.
        if (_pickedSet is not null || set.GetActiveCount() <= 1 || GetOrGenerateControlPanelView() is not { } panel)
            return false;
        _pickedSet = set;
        panel.SetActive(true);
        ShowPlace(panel, set);
        return true;
    }

    public bool TryHideControlPanelView(IngameButtonHandlerStackedSet set)
    {
        // Only the set that opened the panel may close it.
        if (set != _pickedSet || !IsActivatedControlPanelView)
            return false;
        Forget();
        return true;
    }

    public void UpdateCon()
    {
        if (_pickedSet is not { } set || !_controlPanelView.Exists(out var panel))
            return;
        var count = set.GetActiveCount();
        if (count < 2 || !PopupManager.IsAnyOpen) // a page that goes at once, bought or over, goes silently
            Forget();
        else if (count != _cachedStackedCount)
            ShowPlace(panel, set);
    }

    public void CloseActivePopupAndControlPanel()
    {
        // Held here because Forget clears the field. Forgetting first also means that a hide
        // reported back by the popup finds no picked set and returns false.
        var set = _pickedSet;
        Forget();
        set?.HideCurrentPopupView();
    }

    public void Release()
    {
        Forget();
        _controlPanelView.Alive()?.Object.Destroy();
    }

    private void Forget()
    {
        // A change still waiting for its fade would otherwise switch the offer after the panel has
        // closed.
        _coChangeView?.Stop();
        (_coChangeView, _pickedSet, _cachedStackedCount) = (null, null, 0);
        _controlPanelView.Alive()?.SetActive(false);
    }

    private void ShowPlace(OverlayButtonControlPanelview panel, IngameButtonHandlerStackedSet set)
    {
        _cachedStackedCount = set.GetActiveCount();
        panel.SetIndicator(_cachedStackedCount, set.GetActiveSelectedIndex());
    }

    private OverlayButtonControlPanelview? GetOrGenerateControlPanelView()
    {
        if (_controlPanelView.Exists())
            return _controlPanelView;
        if (!Overlay.Make<OverlayButtonControlPanelview>(PATH_CONTROL_PANEL_VIEW).Exists(out _controlPanelView))
        {
            Log.Error($"[OverlayButtonViewController - GetOrGenerateControlPanelView] Path({PATH_CONTROL_PANEL_VIEW}) is invalid !");
            return null;
        }
        // Once for each panel made; without it the arrows would have nobody to tell.
        _controlPanelView.Init(OnTouchArrow);
        return _controlPanelView;
    }

    private void OnTouchArrow(bool isRight)
    {
        // Touches during a running change are dropped, not queued, so quick taps move one offer at
        // a time.
        if (_pickedSet is { } set && _controlPanelView.Exists(out var panel) && _coChangeView is null or { IsOver: true })
            _coChangeView = panel.StartRoutine(CoChangeView(panel, set, isRight));
    }

    private IEnumerator CoChangeView(OverlayButtonControlPanelview panel, IngameButtonHandlerStackedSet set, bool isRight)
    {
        panel.SetFade(true);
        // The switch waits until the fade has had its half second. One more frame passes before
        // the flag is lowered and the new index is read.
        yield return CoroutineUtil.WaitForSeconds(FADE_TIME);
        set.ChangePopupView(isRight);
        yield return null;
        panel.SetFade(false);
        ShowPlace(panel, set);
    }
}

/// <summary>Two arrows and a dot for each offer.</summary>
public sealed partial class OverlayButtonControlPanelview : UIBase
{
    private static readonly int ANIM_FADE_IN = Animator.Hash("fade_in");

    [Set]
    private Animator? _anim = null;

    [Set]
    private OverlayIndicatorView _indicatorView = null!;
    private Action<bool>? _onTouchArrow;

    public bool IsActivated => Object.ActiveSelf;

    public void Init(Action<bool> onTouchArrow) => _onTouchArrow = onTouchArrow;

    public void SetIndicator(int count, int index) => _indicatorView.Set(count, index);

    public void SetActive(bool isActive) => Object.SetActive(isActive);

    public void SetFade(bool fadeIn) => _anim.Alive()?.SetBool(ANIM_FADE_IN, fadeIn);

    /// <summary>
    /// Any button other than the right one counts as left.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onTouchArrow?.Invoke(button == BTN_Right);
}

/// <summary>Fewer dots than offers: the first and the last keep theirs, and those between share.</summary>
public sealed class OverlayIndicatorView : BehaviourBase
{
    [Set]
    private RectTransform _RTF = null!;

    [Set]
    private List<OverlayIndicatorUnitView> _views = [];

    [Set]
    private float _spacing = 51;

    public void Set(int count, int index)
    {
        // Never more than there are unit views; those left over are switched off below.
        var shown = Math.Min(count, _views.Count);
        var selected = DotOf(index, count, shown);
        var x = 0f;
        for (var i = 0; i < _views.Count; i++)
        {
            _views[i].SetActive(i < shown);
            if (i >= shown)
                continue;
            _views[i].SetSelected(i == selected);
            _views[i].SetX(x);
            x += _views[i].Width + _spacing;
        }
        // Takes off the gap after the last dot. Three dots 20 wide with a spacing of 51 stand at
        // 0, 71 and 142, and x ends at 213, which gives 162. With no dots the result would be
        // negative, hence the floor of 0.
        _RTF.Width = Math.Max(x - _spacing, 0);
    }

    internal static int DotOf(int index, int count, int dots)
    {
        // With a dot for each offer the index is already the dot, and the first offer has the
        // first dot in any case.
        if (dots >= count || index == 0)
            return index;
        if (index == count - 1)
            return dots - 1;
        var spare = (count - dots) / 2;
        return index <= spare ? 1
            : index < count - spare - 1 ? index - spare
            : dots - 2;
    }
}

public sealed class OverlayIndicatorUnitView : BehaviourBase
{
    [Set]
    private RectTransform _RTF = null!;

    [Set]
    private SceneObject _onGO = null!;

    [Set]
    private SceneObject _offGO = null!;

    public float Width => _RTF.Width;

    public void SetActive(bool isOn) => Object.SetActive(isOn);

    public void SetX(float x) => _RTF.AnchoredPosition = _RTF.AnchoredPosition with { X = x };

    public void SetSelected(bool isSelected)
    {
        // Exactly one of the two objects is on, so both must be set at each change.
        _onGO.SetActive(isSelected);
        _offGO.SetActive(!isSelected);
    }
}
