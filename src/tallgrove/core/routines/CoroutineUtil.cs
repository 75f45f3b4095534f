/*
 * Builds routines that wait for a time, a condition or both, checking once per resume and yielding
 * null in between. The timed waits are thin calls to Wait, which differ in the clock, in whether
 * time or condition suffices (Or) or both are needed (And), and in whether the condition must
 * become true (Until) or false (While). Since these are iterators, their clock starts when the
 * routine first runs, not when the method is called.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Waits for routines to yield. What is already true costs no frame.</summary>
public static class CoroutineUtil
{
    private enum Clock
    {
        Scaled,
        Unscaled,
        Real,
    }

    public static readonly Moment WaitForEndOfFrame = Moment.EndOfFrame;
    public static readonly Moment WaitForFixedUpdate = Moment.PhysicsStep;

    public static IEnumerator WaitForSeconds(double sec) => Wait(Clock.Scaled, sec);

    public static IEnumerator WaitForSecondsUnscaled(double sec) => Wait(Clock.Unscaled, sec);

    public static IEnumerator WaitForSecondsRealtime(double sec) => Wait(Clock.Real, sec);

    /// <summary>Again and again, first after that time. It allocates nothing while it goes on.</summary>
    public static IEnumerator Every(double sec, Action act, bool isRealtime = false)
    {
        var clock = isRealtime ? Clock.Real : Clock.Scaled;
        // Has no end of its own; it goes on until whoever runs it stops it.
        for (var due = Now(clock) + sec; ; )
        {
            yield return null;
            if (Now(clock) < due)
                continue;
            // Counted from now, not from the missed due time, so late calls are not made up for.
            // With 1 second, started at 10 and resumed at 11.3, it acts once and is next due at
            // 12.3.
            due = Now(clock) + sec;
            act();
        }
    }

    /// <summary>Until the predicate is true; without one at once.</summary>
    public static IEnumerator WaitUntil(Func<bool>? predicate)
    {
        while (predicate is not null && !predicate())
            yield return null;
    }

    public static IEnumerator WaitWhile(Func<bool>? predicate)
    {
        while (predicate is not null && predicate())
            yield return null;
    }

    public static IEnumerator WaitForSecondsOrUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Scaled, sec, predicate, isOr: true, isUntil: true);

    public static IEnumerator WaitForSecondsAndUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Scaled, sec, predicate, isOr: false, isUntil: true);

    /// <summary>
    /// Ends when the time is up, or earlier once the predicate is false.
    /// </summary>
    public static IEnumerator WaitForSecondsOrWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Scaled, sec, predicate, isOr: true, isUntil: false);

    /// <summary>
    /// Ends once the time is up and the predicate is false.
    /// </summary>
    public static IEnumerator WaitForSecondsAndWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Scaled, sec, predicate, isOr: false, isUntil: false);

    public static IEnumerator WaitForSecondsUnscaledOrUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Unscaled, sec, predicate, isOr: true, isUntil: true);

    public static IEnumerator WaitForSecondsUnscaledAndUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Unscaled, sec, predicate, isOr: false, isUntil: true);

    public static IEnumerator WaitForSecondsUnscaledOrWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Unscaled, sec, predicate, isOr: true, isUntil: false);

    public static IEnumerator WaitForSecondsUnscaledAndWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Unscaled, sec, predicate, isOr: false, isUntil: false);

    public static IEnumerator WaitForSecondsRealtimeOrUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Real, sec, predicate, isOr: true, isUntil: true);

    public static IEnumerator WaitForSecondsRealtimeAndUntil(double sec, Func<bool>? predicate) =>
        Wait(Clock.Real, sec, predicate, isOr: false, isUntil: true);

    public static IEnumerator WaitForSecondsRealtimeOrWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Real, sec, predicate, isOr: true, isUntil: false);

    public static IEnumerator WaitForSecondsRealtimeAndWhile(double sec, Func<bool>? predicate) =>
        Wait(Clock.Real, sec, predicate, isOr: false, isUntil: false);

    private static IEnumerator Wait(Clock clock, double sec, Func<bool>? predicate = null, bool isOr = true, bool isUntil = true)
    {
        var secDone = Now(clock) + sec;
        while (true)
        {
            var isDue = Now(clock) >= secDone;
            // Without a predicate time alone decides. Take a wait due at 12: at 11, Or asks the
            // predicate while And goes on without asking; at 12, Or ends without asking while And
            // asks from then on. So an And predicate is not called before the time is up, and what
            // it said earlier does not count.
            if (predicate is null || isDue == isOr ? isDue : predicate() == isUntil)
                yield break;
            yield return null;
        }
    }

    private static double Now(Clock clock) =>
        clock switch
        {
            Clock.Scaled => Time.Now,
            Clock.Unscaled => Time.UnscaledNow,
            _ => Time.Real,
        };
}
