/*
 * Lets several buttons share one place, showing one at a time. The handlers are sorted by
 * PriorityOnStacked, and _curIndex names the selected one; it is worked out again when the list
 * changes, so that the selection stays with the handler and not with the number. A change in a
 * handler arrives through OnDirty, which ends a running animation, drops expired handlers,
 * measures the place and tells the row. ChangeView and PlayPulseView share one routine, so a new
 * animation stops the one before.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The buttons that share one place. One of them is seen at a time, and they take turns.</summary>
public sealed class IngameButtonHandlerStackedSet(int rowIndex, int colIndex, Action? markAxisDirty)
{
    private const float CHANGE_TIME = 0.25f;
    private const float NEXT_FADE_IN_AT = 0.15f;
    /// <summary>
    /// The previous button is gone after 0.25 / 2 = 0.125 s, before the next begins to appear at
    /// 0.15 s, so the two are never seen together.
    /// </summary>
    private const float PREVIOUS_SPEED = 2;
    private const float PULSE_HALF_TIME = 0.075f;

    /// <summary>
    /// Four control values for the scale, from first to last: the leaving button grows from 1 to
    /// 1.25, and the coming one takes over at 1.25 and settles at 1.
    /// </summary>
    private static readonly Vector4 s_leaving = new(1, 1.2f, 1.35f, 1.25f);
    private static readonly Vector4 s_coming = new(1.25f, 1.35f, 1.2f, 1);
    /// <summary>
    /// Sinking ends at 0.8, where rising begins, so the pulse has no jump in the middle.
    /// </summary>
    private static readonly Vector4 s_sinking = new(1, 1.1f, 0.9f, 0.8f);
    private static readonly Vector4 s_rising = new(0.8f, 0.9f, 1.1f, 1);

    private readonly List<IIngameButtonHandler> _handlers = [];
    /// <summary>
    /// 0 also when the list is empty, which is why Selected checks the range.
    /// </summary>
    private int _curIndex;
    private Routine? _coChangeDirect;

    public int RowIndex => rowIndex;
    public int ColIndex => colIndex;
    public float Width { get; private set; } = -1;
    public float Height { get; private set; } = -1;
    /// <summary>
    /// Taken from the handler added last, whereas Width and Height are the largest of all.
    /// </summary>
    public float PaddingX { get; private set; } = -1;
    public float PaddingY { get; private set; } = -1;
    public int SelectedIndex => _curIndex;
    public int HasCount => _handlers.Count;

    public event Action<IngameButtonHandlerStackedSet>? OnShowPopupViewOnNormal;
    public event Action<IngameButtonHandlerStackedSet>? OnHidePopupViewOnNormal;

    private IIngameButtonHandler? Selected => _curIndex < _handlers.Count ? _handlers[_curIndex] : null;

    public void Add(IIngameButtonHandler handler)
    {
        // A second Add would subscribe to the handler's events twice.
        if (_handlers.Contains(handler))
            return;
        handler.OnShowPopupViewOnNormal += () => SelectAndTell(handler);
        handler.OnHidePopupViewOnNormal += () => Guard.TellAll(OnHidePopupViewOnNormal, this);
        handler.SetDirtyCallback(OnDirty);
        // Remembered before sorting, since the index may move. With priorities 1 and 3 and the
        // second selected, adding a 2 moves the selection from index 1 to 2.
        var selected = Selected;
        _handlers.Add(handler);
        _handlers.Sort(static (a, b) => a.PriorityOnStacked.CompareTo(b.PriorityOnStacked));
        _curIndex = selected is null ? 0 : _handlers.IndexOf(selected);
        (PaddingX, PaddingY) = (handler.PaddingX, handler.PaddingY);
        OnDirty();
    }

    public void Remove(IIngameButtonHandler handler)
    {
        handler.SetDirtyCallback(null);
        var selected = Selected;
        // If the selected one goes, the index stays and whoever moved up takes over, or the new
        // last one: of three, removing index 2 selects 1. Otherwise the selection follows its
        // handler.
        if (_handlers.Remove(handler) && selected is not null)
            _curIndex = selected == handler ? Math.Min(_curIndex, Math.Max(_handlers.Count - 1, 0)) : _handlers.IndexOf(selected);
        OnDirty();
    }

    /// <summary>Begins again with the first that can be seen.</summary>
    public void Refresh()
    {
        if (_handlers.Count == 0)
            return;
        // FindIndex gives -1 if nobody can be seen, which becomes 0.
        _curIndex = Math.Max(_handlers.FindIndex(IsSeen), 0);
        OnDirty();
    }

    public bool HasAnyActiveButtons()
    {
        for (var i = 0; i < _handlers.Count; i++)
            if (IsSeen(_handlers[i]))
                return true;
        return false;
    }

    public int GetActiveCount() => CountActive(_handlers.Count);

    /// <summary>The place of the selected one among those that can be seen.</summary>
    public int GetActiveSelectedIndex() =>
        _handlers.FindIndex(Math.Min(_curIndex, _handlers.Count), IsSeen) >= 0 ? CountActive(_curIndex) : 0;

    /// <summary>It is the next one's turn.</summary>
    public void ChangeView()
    {
        // The previous one is read first, because SelectNext already moves _curIndex.
        if (Selected is not { } previous || SelectNext(isRight: true) is not { } next)
            return;
        // Play stops a running change halfway, which could leave a third button half faded.
        foreach (var handler in _handlers)
            if (handler != previous && handler != next)
                handler.SetAlpha(0);
        Play(CoChange(previous, next));
        markAxisDirty?.Invoke();
    }

    /// <summary>Reminds of the others.</summary>
    public void PlayPulseView()
    {
        if (_handlers.Count > 1 && Selected is { } selected && IsSeen(selected))
            Play(CoPulse(selected));
    }

    /// <summary>Goes from an open offer to its neighbour's.</summary>
    public void ChangePopupView(bool isRight)
    {
        if (Selected is not { } current || SelectNext(isRight) is not { } next)
            return;
        current.SetAlpha(0);
        next.SetAlpha(1);
        // OnDirty shrinks those not selected to 0, so alpha alone would not bring this one back.
        next.SetScale(1);
        current.HidePopupView();
        next.ShowPopupView();
    }

    public void HideCurrentPopupView() => Selected?.HidePopupView();

    public void ChangePos(Vector2 pos)
    {
        // Hidden ones move along, so whoever's turn comes next is already in place.
        foreach (var handler in _handlers)
            handler.SetPosition(pos);
    }

    public void Release()
    {
        _coChangeDirect?.Stop();
        (OnShowPopupViewOnNormal, OnHidePopupViewOnNormal, markAxisDirty) = (null, null, null);
        _handlers.Clear();
    }

    private static bool IsSeen(IIngameButtonHandler handler) => handler is { IsManagedActive: true, IsActive: true };

    /// <summary>
    /// Counts those that can be seen among the first few. For seen, unseen, seen with index 2
    /// selected, GetActiveSelectedIndex gets 1.
    /// </summary>
    private int CountActive(int before)
    {
        var count = 0;
        for (var i = 0; i < before; i++)
            if (IsSeen(_handlers[i]))
                count++;
        return count;
    }

    private void SelectAndTell(IIngameButtonHandler handler)
    {
        _curIndex = Math.Max(_handlers.IndexOf(handler), 0);
        OnDirty();
        Guard.TellAll(OnShowPopupViewOnNormal, this);
    }

    /// <summary>None: the selected one is alone.</summary>
    private IIngameButtonHandler? SelectNext(bool isRight)
    {
        for (var step = 1; step < _handlers.Count; step++)
        {
            // Going left adds Count - step, which keeps the number from turning negative: from 0
            // of four, one step left is (0 + 3) % 4 = 3. The loop ends before it would reach the
            // selected one again.
            var index = (_curIndex + (isRight ? step : _handlers.Count - step)) % _handlers.Count;
            if (IsSeen(_handlers[index]))
                return _handlers[_curIndex = index];
        }
        return null;
    }

    /// <summary>Somebody came, went or changed: measures the place, and shows the selected one or who comes after it.</summary>
    private void OnDirty()
    {
        // A running animation would overwrite the alpha and scale set below.
        _coChangeDirect?.Stop();
        if (Selected is { } old && !IsSeen(old))
            SelectNext(isRight: true);
        // Held by reference, because RemoveAll shifts the indices; if it is removed as well, the
        // index falls back to 0.
        var selected = Selected;
        _handlers.RemoveAll(static handler => handler.IsExpired);
        _curIndex = selected is null ? 0 : Math.Max(_handlers.IndexOf(selected), 0);
        (Width, Height) = (0, 0);
        // Unseen handlers count towards the size too, so the place does not change its width when
        // the turn passes on.
        foreach (var handler in _handlers)
        {
            (Width, Height) = (Math.Max(Width, handler.Width), Math.Max(Height, handler.Height));
            var isShown = handler == selected && IsSeen(handler);
            handler.SetAlpha(isShown ? 1 : 0);
            handler.SetScale(isShown ? 1 : 0);
        }
        // Comes last, as the row reads the new Height in this call.
        markAxisDirty?.Invoke();
    }

    private void Play(IEnumerator routine)
    {
        _coChangeDirect?.Stop();
        _coChangeDirect = Application.StartRoutine(routine);
    }

    private static IEnumerator CoChange(IIngameButtonHandler previous, IIngameButtonHandler next)
    {
        for (var elapsed = Time.Delta; elapsed < CHANGE_TIME; elapsed += Time.Delta)
        {
            var leaving = Math.Min(elapsed / CHANGE_TIME * PREVIOUS_SPEED, 1);
            previous.SetScale(Bezier(s_leaving, leaving));
            previous.SetAlpha(1 - leaving);
            if (elapsed >= NEXT_FADE_IN_AT)
            {
                // At 0.2 s this is 0.05 / 0.1 = 0.5: the next button is half visible, at a scale
                // of about 1.24.
                var coming = Math.Min((elapsed - NEXT_FADE_IN_AT) / (CHANGE_TIME - NEXT_FADE_IN_AT), 1);
                next.SetScale(Bezier(s_coming, coming));
                next.SetAlpha(coming);
            }
            yield return null;
        }
        // The last frame in the loop falls short of CHANGE_TIME, so the final values are set here.
        previous.SetAlpha(0);
        next.SetScale(1);
        next.SetAlpha(1);
    }

    private static IEnumerator CoPulse(IIngameButtonHandler handler)
    {
        handler.SetAlpha(1);
        for (var elapsed = 0f; elapsed < PULSE_HALF_TIME * 2; elapsed += Time.Delta)
        {
            var isSinking = elapsed <= PULSE_HALF_TIME;
            var share = (isSinking ? elapsed : elapsed - PULSE_HALF_TIME) / PULSE_HALF_TIME;
            // The share is eased to start and end gently: 0.25 becomes about 0.16, while 0, 0.5
            // and 1 stay the same.
            handler.SetScale(Bezier(isSinking ? s_sinking : s_rising, share * share * (3 - 2 * share)));
            yield return null;
        }
        handler.SetScale(1);
    }

    /// <summary>
    /// A cubic Bezier curve over four numbers. The weights add up to 1; t = 0 gives the first
    /// number and t = 1 the last.
    /// </summary>
    private static float Bezier(Vector4 points, float t)
    {
        var u = 1 - t;
        return Vector4.Dot(points, new Vector4(u * u * u, 3 * u * u * t, 3 * u * t * t, t * t * t));
    }
}
