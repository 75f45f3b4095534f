using System.Collections;

namespace Tallgrove.Core;

/// <summary>One signal lets one waiting routine pass.</summary>
public sealed class CoroutineWaiter
{
    private bool _isWait = true;

    public void Signal() => _isWait = false;

    public IEnumerator Wait()
    {
        while (_isWait)
            yield return null;
        _isWait = true;
    }

    /// <summary>At most so many seconds of real time.</summary>
    public IEnumerator Wait(float timeoutSec)
    {
        for (var start = Time.Real; _isWait && Time.Real - start < timeoutSec; )
            yield return null;
        _isWait = true;
    }
}

/// <summary>Waits for a signal within a time of play. Reset it before each wait.</summary>
public sealed class TimeoutCoroutineWaiter(float timeLimit)
{
    public bool IsWaiting { get; private set; } = true;
    public float TimeLimit { get; set; } = timeLimit;
    public float RemaningTime { get; private set; }

    /// <summary>The last wait ended without a signal.</summary>
    public bool IsTimeOut { get; private set; }

    public void Reset() => (IsWaiting, RemaningTime) = (true, TimeLimit);

    public void Signal() => IsWaiting = false;

    public IEnumerator Wait()
    {
        for (; IsWaiting && RemaningTime > 0; RemaningTime -= Time.Delta)
            yield return null;
        IsTimeOut = IsWaiting;
    }
}

/// <summary>A signal that also says how it went.</summary>
public sealed class PassFlag
{
    public enum EResult
    {
        None,
        Timeout,
        Succeed,
        Failed,
    }

    public EResult Result { get; private set; }
    public bool IsPassed => Result == EResult.Succeed;

    public void Reset() => Result = EResult.None;

    public void SetPassed(bool succeedOrFailed) => Result = succeedOrFailed ? EResult.Succeed : EResult.Failed;

    public IEnumerator Wait(string? log = null) => Wait(float.PositiveInfinity, log);

    public IEnumerator Wait(float timeoutSec, string? log = null)
    {
        for (var start = Time.Real; Result == EResult.None; )
        {
            if (Time.Real - start >= timeoutSec)
            {
                Result = EResult.Timeout;
                yield break;
            }
            if (!string.IsNullOrEmpty(log))
                Log.Info(log);
            yield return null;
        }
    }
}
