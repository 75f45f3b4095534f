using System.Collections;

namespace Corvane.Engine;

/// <summary>The moments of a frame at which routines go on. Yield one to wait for it; yield null to wait for the next frame.</summary>
public sealed class Moment
{
    public static readonly Moment Frame = new();
    public static readonly Moment PhysicsStep = new();
    public static readonly Moment EndOfFrame = new();

    private Moment() { }
}

/// <summary>A routine that is under way.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> _nested = new(2);
    private readonly Action<object, Exception> _report;
    private Routine? _other;
    private bool _isStepping;

    internal object Host { get; }
    internal object? Owner { get; }
    internal Moment WaitsFor { get; private set; } = Moment.Frame;
    internal int Frame { get; private set; }

    public bool IsOver { get; private set; }

    internal Routine(object host, object? owner, IEnumerator steps, Action<object, Exception> report)
    {
        (Host, Owner, _report) = (host, owner, report);
        _nested.Push(steps);
    }

    internal void Step(int frame)
    {
        if (_other is { IsOver: false })
            return;
        Frame = frame;
        _isStepping = true;
        try
        {
            if (!Advance())
                IsOver = true;
        }
        catch (Exception error)
        {
            IsOver = true;
            _report(Owner ?? Host, error);
        }
        _isStepping = false;
        if (IsOver)
            Stop();
    }

    /// <summary>Goes on until there is something to wait for. What is already over costs no frame.</summary>
    private bool Advance()
    {
        while (!IsOver && _nested.TryPeek(out var steps))
        {
            if (!steps.MoveNext())
                (_nested.Pop() as IDisposable)?.Dispose();
            else if (steps.Current is IEnumerator inner)
                _nested.Push(inner);
            else if (steps.Current is not Routine { IsOver: true })
            {
                _other = steps.Current as Routine;
                WaitsFor = steps.Current as Moment ?? Moment.Frame;
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// Ends it for good and runs its finally blocks, the innermost first. Called from its own step, that happens after the step.
    /// </summary>
    public void Stop()
    {
        IsOver = true;
        while (!_isStepping && _nested.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                _report(Owner ?? Host, error);
            }
        }
    }
}

/// <summary>Runs the routines of all objects, in the order in which they were started.</summary>
public sealed class Routines(Action<object, Exception> report)
{
    private readonly List<Routine> _routines = [];
    private int _frame;

    /// <summary>Runs the first step. Returns none when that was all.</summary>
    public Routine? Start(object host, IEnumerator steps, object? owner = null)
    {
        var routine = new Routine(host, owner, steps, report);
        _routines.Add(routine); // before the step, which may switch the host off
        routine.Step(_frame);
        return routine.IsOver ? null : routine;
    }

    /// <summary>For a host that is switched off or destroyed.</summary>
    public void StopAll(object host)
    {
        for (var i = 0; i < _routines.Count; i++)
            if (_routines[i].Host == host)
                _routines[i].Stop();
    }

    /// <summary>Those that one component of the host started.</summary>
    public void StopAllOf(object owner)
    {
        for (var i = 0; i < _routines.Count; i++)
            if (_routines[i].Owner == owner)
                _routines[i].Stop();
    }

    public void Clear()
    {
        for (var i = 0; i < _routines.Count; i++)
            _routines[i].Stop();
        _routines.Clear();
    }

    public void BeginFrame() => _frame++;

    public void Run(Moment now)
    {
        var count = _routines.Count; // those started meanwhile have made their step
        for (var i = 0; i < count && i < _routines.Count; i++) // none are left when one of them restarts the game
        {
            var routine = _routines[i];
            if (!routine.IsOver && routine.WaitsFor == now && (now != Moment.Frame || routine.Frame != _frame))
                routine.Step(_frame);
        }
        _routines.RemoveAll(static routine => routine.IsOver);
    }
}
