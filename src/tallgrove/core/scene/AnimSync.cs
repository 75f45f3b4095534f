namespace Tallgrove.Core;

/// <summary>Lends its animation's progress to others that shall run in step.</summary>
public sealed class AnimSyncSender : SceneComponent
{
    [Set]
    private Animator? _animator = null;

    public void AddReceiver(AnimSyncReceiver receiver) => receiver.Regist(SendSyncTime);

    public float SendSyncTime() => _animator.Alive()?.Current.Progress ?? 0;
}

/// <summary>Starts in phase with another animation whenever it comes on.</summary>
public sealed class AnimSyncReceiver : SceneComponent
{
    [Set]
    private Animator? _animator = null;
    private Func<float>? _getSyncTime;

    public void Regist(Func<float> getSyncTime) => _getSyncTime = getSyncTime;

    protected override void OnEnable()
    {
        if (_animator.Exists())
            _animator.Play(_animator.Current.Name, _getSyncTime?.Invoke() ?? 0);
    }
}
