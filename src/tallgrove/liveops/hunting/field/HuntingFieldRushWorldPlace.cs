/*
 * Runs the place where a rush is started and shows how long it lasts. Init gives it two callbacks:
 * while the trigger is occupied and the first one agrees, OnUpdate fills a ring, and when it is
 * full calls the second and waits for OnLeave before it fills again. ApplyRushPresentation is
 * called from outside and sets whether the place, its mounted presentation and the timer are to be
 * seen. After Release the callbacks are gone and the ring no longer fills.
 */
namespace Tallgrove.LiveOps;

/// <summary>
/// Whoever stands here long enough is asked whether he wants a herd. While it comes, a bar over the place tells how long.
/// </summary>
public sealed class HuntingFieldRushWorldPlace : BehaviourBase
{
    private static readonly Colour REMAINTIME_COLOR_FULL = new(0.02f, 1, 0);
    private static readonly Colour REMAINTIME_COLOR_HALF = new(1, 0.97f, 0);
    private static readonly Colour REMAINTIME_COLOR_EMPTY = new(1, 0.098f, 0);

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private RVEggProgressView? _progressView = null;

    [Set]
    private SceneObject? _spawnPivot = null;

    [Set]
    private SceneObject? _presentationRoot = null;

    [Set]
    private SceneObject? _rushTimerRoot = null;

    [Set]
    private Image? _rushTimerGauge = null;

    [Set]
    private Label? _rushTimerText = null;

    private HuntingFieldRushPlacePresentation? _presentation;
    private Func<bool>? _isWorldGaugeInteractable;
    private Action? _onWorldGaugeComplete;
    private bool _blockProgressUntilExit;
    /// <summary>
    /// The timer shows 0 or more, so -1 makes sure that the first text is written.
    /// </summary>
    private int _shownSeconds = -1;

    public SceneObject SpawnPivot => _spawnPivot.Alive() ?? Object;
    /// <summary>
    /// A receiver that is missing or destroyed counts as nobody being here.
    /// </summary>
    private bool IsOccupied => _triggerReceiver is { IsDestroyed: false, IsIn: true };

    public void Init(Func<bool> isWorldGaugeInteractable, Action onWorldGaugeComplete)
    {
        (_isWorldGaugeInteractable, _onWorldGaugeComplete) = (isWorldGaugeInteractable, onWorldGaugeComplete);
        _triggerReceiver.Alive()?.OnReceiveTriggerExit += OnLeave;
        _progressView.Alive()?.ClearView();
    }

    public void Release()
    {
        (_isWorldGaugeInteractable, _onWorldGaugeComplete) = (null, null);
        _triggerReceiver.Alive()?.Release();
    }

    /// <summary>What stands behind the ring.</summary>
    public void MountPresentation(string path)
    {
        // The former one goes first, so an empty path only takes it away, and a failed load leaves
        // none.
        _presentation.Alive()?.Object.Destroy();
        _presentation = null;
        if (path == "")
            return;
        if (Assets.Load<HuntingFieldRushPlacePresentation>(path).Exists(out var template))
            _presentation = Templates.Copy(template, _presentationRoot.Alive() ?? Object);
        else
            Log.Error($"프리팹 로드 실패: {path}");
    }

    /// <summary>By the clock of the game, not by that of the physics. Once for each visit.</summary>
    protected override void OnUpdate()
    {
        // If any of these fails the ring merely pauses and keeps its progress; leaving the place
        // or filling the ring empties it.
        if (
            !IsOccupied
            || _blockProgressUntilExit
            || !_progressView.Exists(out var ring)
            || _isWorldGaugeInteractable?.Invoke() != true
            || FieldAttention.IsCovered
        )
            return;
        ring.UpdateView(Time.Delta);
        if (!ring.IsFull)
            return;
        // The ring is emptied and the block set before the callback, so the place is already in
        // order whatever that does.
        ring.ClearView();
        _blockProgressUntilExit = true;
        Guard.TellAll(_onWorldGaugeComplete);
    }

    private void OnLeave(Collider visitor)
    {
        _blockProgressUntilExit = false;
        _progressView.Alive()?.ClearView();
    }

    /// <summary>In each frame.</summary>
    /// <param name="showPlace">It stays for as long as somebody stands on it.</param>
    public void ApplyRushPresentation(bool rushOn, bool showPlace, float rushRemainSec, float rushDurationSec)
    {
        Object.SetActive(showPlace || IsOccupied);
        // A hidden place skips the rest; its timer and presentation keep their last state until it
        // is shown again.
        if (!Object.ActiveSelf)
            return;
        _presentation.Alive()?.SetRushPhaseActive(rushOn);
        // With the rush on but no time left the timer is hidden, while the presentation still
        // shows the rush.
        var isVisible = rushOn && rushRemainSec > 0;
        _rushTimerRoot.Alive()?.SetActive(isVisible);
        if (isVisible)
            ShowRemain(rushRemainSec, rushDurationSec);
    }

    private void ShowRemain(float rushRemainSec, float rushDurationSec)
    {
        // Cut, not rounded: 59.9 s is shown as 59, and the last second as 0.
        var seconds = (int)rushRemainSec;
        // The inner assignment runs only if the label lives, so _shownSeconds changes only
        // together with a text that was really written.
        if (seconds != _shownSeconds)
            _rushTimerText.Alive()?.Text = TimeSpan.FromSeconds(_shownSeconds = seconds).GetFormattedTime_MMSS();
        // Without a duration there is no share to show, and the gauge stays as it is.
        if (rushDurationSec <= 0 || !_rushTimerGauge.Exists(out var gauge))
            return;
        gauge.FillAmount = Math.Clamp(rushRemainSec / rushDurationSec, 0, 1);
        // A share of 0.75 gives (0.75 - 0.5) * 2 = 0.5, halfway between yellow and green; 0.25
        // lies halfway between red and yellow. At 0.5 both halves meet in yellow, so the colour
        // does not jump.
        gauge.Colour = GetRemainColour(gauge.FillAmount);
    }

    /// <summary>Green, yellow, red.</summary>
    public static Colour GetRemainColour(float share) =>
        share > 0.5f
            ? Colour.Mix(REMAINTIME_COLOR_HALF, REMAINTIME_COLOR_FULL, (share - 0.5f) * 2)
            : Colour.Mix(REMAINTIME_COLOR_EMPTY, REMAINTIME_COLOR_HALF, share * 2);
}

public sealed class HuntingFieldRushPlacePresentation : BehaviourBase
{
    [Set]
    private SceneObject? _visualRootDuringIdle = null;

    /// <summary>
    /// Turned round on purpose of the root: it belongs to the idle phase, so a rush switches it
    /// off.
    /// </summary>
    public void SetRushPhaseActive(bool rushActive) => _visualRootDuringIdle.Alive()?.SetActive(!rushActive);
}
