/*
 * Plays one of three motions on a button: its content sinks, its scale bounces, or its content
 * shakes sideways. Sink, Rise and Shake go through Begin, which ends the running motion and enters
 * this one in the shared list s_moving. MoveAll is to be called once a frame; it advances each
 * entry by unscaled time and drops those whose Move returns false.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// How a button moves: what is on it sinks while it is held, then it bounces. Goes on while the game's time stands still.
/// </summary>
internal sealed class PressMotion(SceneObject button)
{
    private const float Depth = 6;
    private const float SinkSeconds = 0.05f;
    private const float BounceSeconds = 0.25f;
    private const float ShakeSeconds = 0.2f;
    private const float ShakeWidth = 6;

    private static readonly Curve s_bounce = new(
        new CurveKey(0, 1, 1.485121f, 1.485121f),
        new CurveKey(0.2984212f, 1.200003f, 0.01557483f, 0.01557483f),
        new CurveKey(1, 1, -0.5665656f, -0.5665656f)
    );
    private static readonly List<PressMotion> s_moving = Restart.Emptied(new List<PressMotion>());

    private enum Phase
    {
        Still,
        Sinking,
        Rising,
        Shaking,
    }

    private Phase _phase;
    private float _seconds;

    /// <summary>The scale that the button had by itself, and what was made of it. Whoever changes it meanwhile goes first.</summary>
    private Vector3 _rest;
    private Vector3 _set;

    public void Sink() => Begin(Phase.Sinking);

    public void Rise() => Begin(Phase.Rising);

    public void Shake() => Begin(Phase.Shaking);

    public void Stop()
    {
        // Puts the scale back only if it is still the one that the bounce wrote last.
        if (_phase == Phase.Rising && button.LocalScale == _set)
            button.LocalScale = _rest;
        button.Rect!.ContentShift = Vector2.Zero;
        _phase = Phase.Still;
    }

    public static void MoveAll()
    {
        // Runs backwards, as RemoveAt shifts all that lies behind.
        for (var i = s_moving.Count - 1; i >= 0; i--)
            if (!s_moving[i].Move(Time.UnscaledDelta))
                s_moving.RemoveAt(i);
    }

    private void Begin(Phase phase)
    {
        // Comes before the scale is read: a bounce cut short would otherwise leave its swollen
        // scale as the new rest, and the button would grow press by press.
        Stop();
        (_phase, _seconds) = (phase, 0);
        _rest = _set = button.LocalScale;
        if (!s_moving.Contains(this))
            s_moving.Add(this);
    }

    private bool Move(float seconds)
    {
        if (_phase == Phase.Still || button.IsDestroyed)
            return false;
        _seconds += seconds;
        var rect = button.Rect!;
        switch (_phase)
        {
            case Phase.Sinking:
                rect.ContentShift = new Vector2(0, -Depth * Math.Min(1, _seconds / SinkSeconds));
                // Once fully sunk it leaves the list, but the shift and the phase stay until the
                // next Begin or Stop.
                return _seconds < SinkSeconds;
            case Phase.Rising when _seconds < BounceSeconds && button.LocalScale == _set:
                button.LocalScale = _set = _rest * s_bounce.At(_seconds / BounceSeconds);
                return true;
            case Phase.Shaking when _seconds < ShakeSeconds:
                // Two full swings in 0.2 seconds: at 0.025 it stands 6 to the right, at 0.075 6 to
                // the left.
                rect.ContentShift = new Vector2(ShakeWidth * MathF.Sin(_seconds / ShakeSeconds * 2 * MathF.Tau), 0);
                return true;
            default:
                Stop();
                return false;
        }
    }
}
