using System.Collections;

namespace Tallgrove.Core;

/// <summary>Lets the parts of a feature run routines on their owner, until the owner is released.</summary>
public sealed class CoroutineHandler(Func<IEnumerator, Routine?> onStartCoroutine, Action<Routine> onStopCoroutine)
{
    public bool IsExpired { get; private set; }

    public Routine? StartCoroutine(IEnumerator routine) => IsExpired ? null : onStartCoroutine(routine);

    public void StopCoroutine(Routine? routine)
    {
        if (!IsExpired && routine is not null)
            onStopCoroutine(routine);
    }

    public void Expire() => IsExpired = true;
}

public static class RoutineExtensions
{
    /// <summary>Calls back when the routine is over.</summary>
    public static Routine? Invoke(this SceneComponent host, IEnumerator routine, Action? callback)
    {
        return host.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return routine;
            callback?.Invoke();
        }
    }

    /// <summary>Stops what runs in the slot and empties it.</summary>
    public static void ReleaseCoroutine(this SceneComponent host, ref Routine? slot)
    {
        slot?.Stop();
        slot = null;
    }

    /// <summary>Stops what runs in the slot and starts the next there.</summary>
    public static void SwapCoroutine(this SceneComponent host, ref Routine? slot, IEnumerator? routine)
    {
        host.ReleaseCoroutine(ref slot);
        slot = routine is null ? null : host.StartRoutine(routine);
    }
}
