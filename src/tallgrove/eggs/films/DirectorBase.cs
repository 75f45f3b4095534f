/*
 * Runs one timeline for each Play and turns its position into a state that moves only forward
 * until the next Play. A subclass sets the stage in TryReadyPlay and may change the timeline
 * there, since the signal times are read afterwards. UpdateDirect must be called again and again,
 * because the state does not follow the running film by itself.
 */
namespace Tallgrove.Eggs;

/// <summary>Plays scenes by a timeline, whose signals say where it can be skipped to and where it ends.</summary>
public abstract class DirectorBase<T> : BehaviourBase, IDirector<T>
    where T : class, IDirectInfo
{
    /// <summary>
    /// The order of the values counts: the properties below compare with "greater than", so
    /// IsPlaying stays true past the finish point.
    /// </summary>
    private enum EDirectState
    {
        None = 0,
        Ready = 1,
        Playing = 2,
        SkipPointPassed = 3,
        FinishPointPassed = 4,
    }

    private const string SKIP_POINT_NAME = "SkipPoint";
    private const string FINISH_POINT_NAME = "FinishPoint";

    [Set]
    protected TimelinePlayer _director = null!;

    private EDirectState _directState;
    private float _skipTime;
    private float _finishTime;

    public bool IsPlaying => _directState > EDirectState.Ready;
    public bool IsSkipPointPassed => _directState > EDirectState.Playing;
    public bool IsFinishPointPassed => _directState > EDirectState.SkipPointPassed;

    /// <summary>Sets the stage. False: it cannot show this one.</summary>
    protected abstract bool TryReadyPlay(T directInfo);

    protected virtual void OnPlay() { }

    protected virtual void OnStopSFXFromEvent() { }

    public bool Play(T directInfo)
    {
        _director.Stop();
        if (!TryReadyPlay(directInfo))
        {
            _directState = EDirectState.Ready;
            return false;
        }
        (_skipTime, _finishTime) = (TimeOf(SKIP_POINT_NAME), TimeOf(FINISH_POINT_NAME));
        _directState = EDirectState.Playing;
        _director.Now = 0;
        _director.Play();
        OnPlay();
        return true;
    }

    /// <summary>Never backwards.</summary>
    public void Skip()
    {
        // Works once for each Play, as the state moves on below. A timeline without a skip signal
        // has -1 here and is not moved.
        if (_directState != EDirectState.Playing || _skipTime <= _director.Now)
            return;
        _director.Now = _skipTime;
        _director.Play();
        _directState = EDirectState.SkipPointPassed;
        StopSFXFromEvent();
    }

    public void UpdateDirect()
    {
        // One step for each call: a film already past both points needs two calls to reach the
        // last state.
        if (_directState == EDirectState.Playing && IsAt(_skipTime))
            _directState = EDirectState.SkipPointPassed;
        else if (_directState == EDirectState.SkipPointPassed && IsAt(_finishTime))
            _directState = EDirectState.FinishPointPassed;
    }

    public void StopSFXFromEvent() => OnStopSFXFromEvent();

    /// <summary>A film that was broken off is past all its points.</summary>
    private bool IsAt(float time) => _director.Now >= time || !_director.IsPlaying;

    private float TimeOf(string point)
    {
        // Part of the name is enough, and the first match wins.
        foreach (var (name, time) in _director.Timeline?.Signals ?? [])
            if (name.Contains(point, StringComparison.Ordinal))
                return time;
        // Any position from 0 on is past -1, so a missing point counts as passed at the next
        // check.
        return -1;
    }
}
