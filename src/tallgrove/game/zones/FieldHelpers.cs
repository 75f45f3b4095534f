using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A numbered place where something comes into the field.</summary>
public sealed class SpawnPoint : BehaviourBase
{
    [Set]
    private int _id = -1;

    [Set]
    private SceneObject? _point = null;

    public int ID => _id;
    public SceneObject Point => _point.Alive() ?? Object;
}

/// <summary>Turns as another object does.</summary>
public sealed class RotateFixer : BehaviourBase
{
    [Set]
    private SceneObject? _targetTF = null;

    [Set]
    private Vector3 _offset = default;

    protected override void OnLateUpdate()
    {
        if (_targetTF.Exists())
            Object.Rotation = _targetTF.Rotation * Angles.ToRotation(_offset);
    }
}

/// <summary>Hears when a clip begins and ends.</summary>
public sealed class AnimationEventTrigger : BehaviourBase
{
    private Action? _onStart;
    private Action? _onEnd;

    public void Init(Action? onStart, Action? onEnd) => (_onStart, _onEnd) = (onStart, onEnd);

    /// <summary>Clips call these two.</summary>
    public new void OnStart() => Guard.TellAll(_onStart);

    public void OnEnd() => Guard.TellAll(_onEnd);
}
