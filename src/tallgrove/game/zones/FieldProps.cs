namespace Tallgrove.Game;

/// <summary>A way that is not built yet. Whoever tries it is told so.</summary>
public sealed class ChapterObstacle : BehaviourBase
{
    protected override void OnTriggerEnter(Collider own, Collider other) =>
        IntervalToastMessage.Show($"<color=#FFFFFF>{LocaleKey.TOAST_COMING_SOON.Locale()}</color>");
}

/// <summary>Moves while somebody stands beside it.</summary>
public sealed class AnimateObject : BehaviourBase
{
    private static readonly int STR_ENTERED_ANIMATE = Animator.Hash("IsEntered");

    [Set] private Animator? _anim = null;
    [Set] private TriggerReceiver? _triggerReceiver = null;

    protected override void OnStart()
    {
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.Init();
        _triggerReceiver.OnReceiveTriggerEnter += Refresh;
        _triggerReceiver.OnReceiveTriggerExit += Refresh;
    }

    private void Refresh(Collider col) => _anim.Alive()?.SetBool(STR_ENTERED_ANIMATE, _triggerReceiver!.IsIn);
}
