using System.Collections;

namespace Tallgrove.Core;

/// <summary>
/// One show at a time. Whoever waits for its end is told exactly once: also when another one takes its place, or when its object is gone.
/// </summary>
public sealed class OneShow(SceneComponent owner)
{
    private Routine? _running;
    private Action? _onDone;

    public bool IsPlaying => _running is { IsOver: false };

    public void Play(IEnumerator steps, Action? onDone)
    {
        End();
        _onDone = onDone;
        _running = owner.StartRoutine(Co_Play(steps));
        if (_running is null) // nobody would see it
            End();
    }

    public void End()
    {
        _running?.Stop();
        _running = null;
        Guard.TellOnce(ref _onDone);
    }

    private IEnumerator Co_Play(IEnumerator steps)
    {
        yield return steps;
        End();
    }
}
