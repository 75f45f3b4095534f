namespace Tallgrove.Game;

/// <summary>One kind of guidance. Its object is there only while it plays.</summary>
public abstract class NavigatorUnit : BehaviourBase
{
    /// <summary>Ends the play that it came from. The empty one stands for a play that never began.</summary>
    public readonly record struct PlayInfo(NavigatorUnit? Unit, int PlayID)
    {
        public void Stop()
        {
            if (Unit.Exists() && Unit._playID == PlayID)
                Unit.Stop();
        }
    }

    private Func<SceneObject?>? _getTarget;
    private Func<float>? _calcOffsetY;
    private int _playID;

    public bool IsPlaying => StartTF.Exists();

    protected SceneObject? StartTF { get; private set; }

    /// <summary>None: there is nothing to find just now.</summary>
    internal SceneObject? Target => _getTarget?.Invoke().Alive();

    public PlayInfo Play(SceneObject start, Func<SceneObject?> getTarget, Func<float>? calcOffsetY)
    {
        (StartTF, _getTarget, _calcOffsetY) = (start, getTarget, calcOffsetY);
        Object.SetActive(true);
        OnPlay();
        return new PlayInfo(this, ++_playID);
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;
        (StartTF, _getTarget, _calcOffsetY) = (null, null, null);
        Object.SetActive(false);
    }

    protected abstract void OnPlay();

    /// <param name="target">None: there is nothing to find just now.</param>
    protected abstract void Refresh(SceneObject start, SceneObject? target, float offsetY);

    protected override void OnCreate() => Object.SetActive(false);

    protected override void OnUpdate()
    {
        if (StartTF.Exists())
            Refresh(StartTF, Target, _calcOffsetY?.Invoke() ?? 0);
        else
            Stop();
    }
}
