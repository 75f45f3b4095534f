using System.Collections;

namespace Tallgrove.UI;

/// <summary>
/// One coming or going of a popup. It can be ended at any moment, also from within its first step, when nobody has
/// its routine yet.
/// </summary>
internal sealed class PopupMove(IBehaviour owner)
{
    private Routine? _steps;
    private Routine? _motion;

    public bool IsOver { get; private set; }

    public void Start(IEnumerator steps)
    {
        _steps = owner.StartCoroutine(steps);
        if (IsOver)
            Stop();
    }

    /// <summary>In a routine of its own: a motion that fails must not end the steps around it.</summary>
    public IEnumerator Play(IEnumerator motion)
    {
        _motion = owner.StartCoroutine(motion);
        if (_motion is not null)
            yield return _motion;
    }

    public void Stop()
    {
        IsOver = true;
        _motion?.Stop();
        _steps?.Stop();
    }
}
