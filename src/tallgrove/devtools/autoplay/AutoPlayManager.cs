/*
 * Runs one endless coroutine that waits for DefaultType to become Autoplay and then, about every
 * 0.2 seconds, gathers the active IAutoPlayables and lets those of the highest order act in turn.
 * Init must come first, while IsAvailable is true, since it starts that coroutine. SetDefaultType
 * only changes DefaultType; the loops notice it through IsStopped at their next check.
 */
using System.Collections;

namespace Tallgrove.Devtools;

public enum EDefaultType
{
    None,
    Autoplay,
    Record,
    Simulate,
}

/// <summary>Plays the game by itself: whatever offers itself acts, the most important first. No player gets to see it.</summary>
public sealed class AutoPlayManager : SingletonBase<AutoPlayManager>
{
    private const double UPDATE_INTERVAL = 0.2;
    private const double EXECUTION_TIMEOUT = 5;

    private readonly List<IAutoPlayable> _playableBuffer = [];
    private Func<bool>? _blockChecker;
    private bool _isInit;
    private bool _isRunning;

    static AutoPlayManager() => Restart.Register(static () => (IsAvailable, OnRunningChanged) = (false, null));

    private AutoPlayManager() { }

    public static event Action<bool>? OnRunningChanged;

    /// <summary>Only tests have it.</summary>
    public static bool IsAvailable { get; internal set; }
    public static bool IsRunning => HasInstance && Instance._isRunning;

    public EDefaultType DefaultType { get; private set; }

    private bool IsStopped => DefaultType != EDefaultType.Autoplay;

    /// <param name="blockChecker">True while it must wait.</param>
    public void Init(EDefaultType defaultType, Func<bool>? blockChecker)
    {
        // A call made before IsAvailable is true leaves _isInit false, so a later one can still
        // succeed.
        if (!IsAvailable || _isInit)
            return;
        (_isInit, _blockChecker) = (true, blockChecker);
        SetDefaultType(defaultType);
        Application.StartRoutine(Co_Run());
    }

    public void SetDefaultType(EDefaultType type)
    {
        // None is accepted everywhere, so a run can be stopped whatever IsAvailable says.
        if (type == EDefaultType.None || IsAvailable)
            DefaultType = type;
        else
            Log.Warning("[AutoPlay] Editor 또는 DEV/QA 빌드에서만 실행할 수 있습니다.");
    }

    private IEnumerator Co_Run()
    {
        while (true)
        {
            if (!IsStopped)
            {
                SetRunning(true);
                Log.Info("[AutoPlay] 시작");
                yield return Co_Play();
                // Whatever type ended the run is replaced by None here: Record set during play
                // does not last.
                DefaultType = EDefaultType.None;
                SetRunning(false);
                Log.Info("[AutoPlay] 정지");
            }
            yield return null;
        }
    }

    private void SetRunning(bool isRunning)
    {
        _isRunning = isRunning;
        Guard.TellAll(OnRunningChanged, isRunning);
    }

    private IEnumerator Co_Play()
    {
        yield return null;
        while (!IsStopped)
        {
            yield return CoroutineUtil.WaitForSecondsUnscaledOrUntil(UPDATE_INTERVAL, () => IsStopped);
            var hasPlayed = false;
            if (_blockChecker?.Invoke() != true)
            {
                Collect();
                // The buffer is refilled only between passes, as changing a list during foreach
                // would throw. Each one is tested again at its turn, because the one before may
                // have destroyed it, made it unready or ended the run.
                foreach (var playable in _playableBuffer)
                    if (!IsStopped && playable.Exists() && playable.IsReady)
                    {
                        hasPlayed = true;
                        yield return Co_Execute(playable);
                    }
            }
            if (!hasPlayed)
                yield return null;
        }
    }

    /// <summary>Those that count now. A less important one has to wait even while the others are not ready.</summary>
    private void Collect()
    {
        _playableBuffer.Clear();
        // Union drops duplicates, so one found both in the scene and among the popups acts once.
        _playableBuffer.AddRange(
            SceneObject.FindAll<IAutoPlayable>().Union(PopupManager.GetShowingAutoPlayables()).Where(static playable => playable.IsActive)
        );
        // Max would throw on an empty list.
        if (_playableBuffer.Count == 0)
            return;
        var highest = _playableBuffer.Max(static playable => playable.GetOrder());
        // Orders 1500, 1500 and 900 leave the two at 1500.
        _playableBuffer.RemoveAll(playable => playable.GetOrder() != highest);
    }

    private IEnumerator Co_Execute(IAutoPlayable playable)
    {
        // hasFailed starts true and is cleared only once AutoPlay has returned, so a call that
        // throws inside Guard.Try is not waited for.
        var (isDone, hasFailed, end) = (false, true, Time.Real + EXECUTION_TIMEOUT);
        Guard.Try(() =>
        {
            playable.AutoPlay(() => isDone = true);
            hasFailed = false;
        });
        while (!isDone && !hasFailed && !IsStopped)
        {
            yield return null;
            // Running out of time only ends the waiting: the action is not cancelled, and a late
            // onDone changes nothing but isDone.
            if (!isDone && Time.Real >= end)
            {
                Log.Warning($"[AutoPlay] {playable.GetType().Name} 실행 제한 시간을 초과했습니다.");
                yield break;
            }
        }
    }
}
