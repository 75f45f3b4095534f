using System.Collections;

namespace Tallgrove.Core;

/// <summary>Calls back once after a while, however often it was asked to. The earliest wish counts.</summary>
/// <param name="isRealtime">Also while the game's time stands still.</param>
public sealed class ReservationUnit(Action nextAtCallback, bool isRealtime = false)
{
    private const double FINISH_RESERVATION_TIME = 5;

    private double _nextAt = double.MaxValue;
    private double _finishAt = double.MaxValue;
    private Routine? _coUpdate;
    private Action? _nextAtCallback = nextAtCallback;

    public bool IsReserved => _coUpdate is { IsOver: false };

    /// <summary>Somebody still waits for it.</summary>
    public bool IsDue => _nextAt < double.MaxValue;

    private double Now => isRealtime ? Time.Real : Time.Now;

    public void Reserve(float nextAt)
    {
        _nextAt = Math.Min(_nextAt, Now + nextAt);
        _finishAt = _nextAt + FINISH_RESERVATION_TIME;
        if (!IsReserved)
            _coUpdate = Application.StartRoutine(Check());
    }

    /// <summary>What was due has been done already.</summary>
    public void Forget() => _nextAt = double.MaxValue;

    public void Release()
    {
        _coUpdate?.Stop();
        _coUpdate = null;
        _nextAtCallback = null;
    }

    private IEnumerator Check()
    {
        while (Now < _finishAt)
        {
            yield return null;
            if (Now < _nextAt)
                continue;
            Forget();
            Guard.TellAll(_nextAtCallback);
        }
    }
}
