/*
 * Gives auto-play tasks their shared lifetime: a subclass calls Begin once with its context, and
 * Release clears the task, halts the movement and destroys it. When the manager's run ends, the
 * task forgets its target and stops but keeps Context, so a later run can use it again.
 */
using System.Numerics;

namespace Tallgrove.Devtools;

/// <summary>Steers the player's creature while the game plays by itself.</summary>
public abstract class AutoPlayTask : BehaviourBase, IAutoPlayable
{
    private string _lastState = "";

    protected IAutoHuntContext? Context { get; private set; }

    public abstract int GetOrder();
    public abstract bool IsActive { get; }
    public abstract bool IsReady { get; }
    public abstract void AutoPlay(Action? onDone);

    /// <summary>Forgets what it was about.</summary>
    protected abstract void Reset();

    protected void Begin(IAutoHuntContext context)
    {
        Context = context;
        AutoPlayManager.OnRunningChanged += OnRunningChanged;
    }

    public virtual void Release()
    {
        Reset();
        Context?.StopMovement();
        Context = null;
        Destroy();
    }

    /// <summary>
    /// The event is static and would otherwise keep the destroyed task reachable and go on calling
    /// it.
    /// </summary>
    protected override void OnDestroy() => AutoPlayManager.OnRunningChanged -= OnRunningChanged;

    protected void Tell(string tag, string state)
    {
        // Only the text is compared, so a state repeated on each pass is logged once.
        if (_lastState == state)
            return;
        _lastState = state;
        Log.Info($"[{tag}] {state}");
    }

    /// <summary>On the ground.</summary>
    protected static float DistanceSqr(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Z - b.Z).LengthSquared();

    private void OnRunningChanged(bool isRunning)
    {
        if (isRunning)
            return;
        Reset();
        Context?.StopMovement();
    }
}
