using System.Collections;

namespace Tallgrove.Core;

/// <summary>Calls back once after a while, however often it was asked to. The earliest wish counts.</summary>
public sealed class ReservationUnit(Action nextAtCallback)
{
    private const double FINISH_RESERVATION_TIME = 5;

    private double _nextAt = double.MaxValue, _finishAt = double.MaxValue;
    private Routine? _coUpdate;
    private Action? _nextAtCallback = nextAtCallback;

    public bool IsReserved => _coUpdate is { IsOver: false };

    public void Reserve(float nextAt)
    {
        _nextAt = Math.Min(_nextAt, Time.Now + nextAt);
        _finishAt = _nextAt + FINISH_RESERVATION_TIME;
        if (!IsReserved)
            _coUpdate = Application.StartRoutine(Check());
    }

    public void Release()
    {
        _coUpdate?.Stop();
        _coUpdate = null;
        _nextAtCallback = null;
    }

    private IEnumerator Check()
    {
        while (Time.Now < _finishAt)
        {
            yield return null;
            if (Time.Now < _nextAt)
                continue;
            _nextAt = double.MaxValue;
            Guard.TellAll(_nextAtCallback);
        }
    }
}
