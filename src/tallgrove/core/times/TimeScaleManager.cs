/*
 * Holds a list of requested time scales and writes the lowest to Time.Scale, with a physics step
 * to match. Acquire and AcquireTimed return a Handler that removes its own request; a timed one is
 * also removed by the CountDown routine. Each change to the list or to the base step is followed
 * by ApplyEffectiveScale, which works the result out anew from all requests.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Several can slow the game down at once; the slowest wish counts. Physics keeps its steps per second.</summary>
public sealed class TimeScaleManager : ManagerBase<TimeScaleManager>
{
    private const float DEFAULT_TIME_SCALE = 1;
    private const float MIN_FIXED_DELTA_TIME = 0.001f;

    /// <summary>Ends its wish.</summary>
    public sealed class Handler(Action expire)
    {
        private Action? _expire = expire;

        public void Expire()
        {
            _expire?.Invoke();
            _expire = null;
        }
    }

    private sealed class TimeScaleRequest(float scale, float? remainingRealtime)
    {
        public float Scale => scale;
        public bool IsTimed => remainingRealtime is not null;

        /// <summary>
        /// Subtracts, then tests. Without a time the result stays null, and null &lt;= 0 is false.
        /// </summary>
        public bool UpdateRemainingTime() => (remainingRealtime -= Time.UnscaledDelta) <= 0;
    }

    private readonly List<TimeScaleRequest> _requests = [];
    private Routine? _updateRoutine;
    private float _baseFixedDeltaTime = 0.02f;

    public static Handler? Acquire(float scale) => Instance?.Add(scale, null);

    /// <summary>For so many seconds of real time.</summary>
    public static Handler? AcquireTimed(float scale, float duration)
    {
        if (duration > 0 && float.IsFinite(duration))
            return Instance?.Add(scale, duration);
        Log.Error($"[TimeScaleManager] 유효하지 않은 duration 요청입니다. duration: {duration}");
        return null;
    }

    public static void SetBaseFixedDeltaTime(float value)
    {
        if (!(value > 0 && float.IsFinite(value)))
        {
            Log.Error($"[TimeScaleManager] 유효하지 않은 fixedDeltaTime입니다. value: {value}");
            return;
        }
        if (Instance is not { } manager)
            return;
        manager._baseFixedDeltaTime = value;
        manager.ApplyEffectiveScale();
    }

    protected override bool OnPreInit()
    {
        _baseFixedDeltaTime = Time.FixedDelta;
        return true;
    }

    protected override void OnRelease()
    {
        _updateRoutine?.Stop();
        _requests.Clear();
        ApplyEffectiveScale();
    }

    private Handler? Add(float scale, float? seconds)
    {
        // 0 is allowed and stops the game; negative, NaN and infinite values are refused.
        if (!(scale >= 0 && float.IsFinite(scale)))
        {
            Log.Error($"[TimeScaleManager] 유효하지 않은 timeScale 요청입니다. scale: {scale}");
            return null;
        }
        var request = new TimeScaleRequest(scale, seconds);
        _requests.Add(request);
        ApplyEffectiveScale();
        // One routine counts down for all timed requests, so it is started only when none is
        // running.
        if (request.IsTimed && _updateRoutine is null or { IsOver: true })
        {
            _updateRoutine = Application.StartRoutine(CountDown());
            if (_updateRoutine is null)
                Log.Error("[TimeScaleManager] Timed Request 코루틴을 시작하지 못했습니다.");
        }
        return new Handler(() =>
        {
            // False when the time ran out first; then there is nothing left to apply.
            if (_requests.Remove(request))
                ApplyEffectiveScale();
        });
    }

    private void ApplyEffectiveScale()
    {
        var scale = DEFAULT_TIME_SCALE;
        // The first request replaces the default instead of being compared with it, so a lone 2
        // speeds the game up, while 2 and 0.5 give 0.5.
        for (var i = 0; i < _requests.Count; i++)
            scale = i == 0 ? _requests[i].Scale : Math.Min(scale, _requests[i].Scale);
        Time.Scale = scale;
        // A base of 0.02 at scale 0.5 gives 0.01, as many steps per real second as before. With
        // that base the minimum takes over below 0.05; at 0 the base stays.
        Time.FixedDelta = scale <= 0 ? _baseFixedDeltaTime : Math.Max(_baseFixedDeltaTime * scale, MIN_FIXED_DELTA_TIME);
    }

    private IEnumerator CountDown()
    {
        while (_requests.Exists(static request => request.IsTimed))
        {
            yield return null;
            if (_requests.RemoveAll(static request => request.IsTimed && request.UpdateRemainingTime()) > 0)
                ApplyEffectiveScale();
        }
    }
}
