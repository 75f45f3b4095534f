using System.Collections;

namespace Tallgrove.Game;

/// <summary>Blocks the way over the sea until all runes of the first chapter are in their place.</summary>
public sealed class Rock : BehaviourBase
{
    public const float LONGEST_UNLOCK = 10;

    private const float CAM_HODING_TIME = 1.5f;
    private const int RUNESTONES = 8;

    private static readonly int UNLOCK_ANIM_HASH = Animator.Hash("Unlock");
    private static readonly int OPENED_ANIM_HASH = Animator.Hash("Opened");

    [Set]
    private Animator? _anim = null;

    [Set]
    private SceneObject? _camPoint = null;

    [Set]
    private Obstacle? _obstacle = null;

    private bool _isLocked = true;

    /// <summary>Whoever has been beyond the sea keeps his way.</summary>
    public static bool IsWayOpen => EventCollector.HasEventCount(EGlobalEventType.OpenSeaRoute) || StageHelper.IsAtLeastChapter(2);

    public void Init()
    {
        _isLocked = EventCollector.GetEventCount(EGlobalEventType.GatherStone) < RUNESTONES;
        if (!_isLocked || IsWayOpen)
            Open(OPENED_ANIM_HASH);
        if (_isLocked)
            return;
        // the game was closed, or the player elsewhere, when the last rune came
        if (!EventCollector.HasEventCount(EGlobalEventType.OpenSeaRoute))
            EventCollector.AddEventCount(EGlobalEventType.OpenSeaRoute);
    }

    public void Release() => (_anim, _camPoint, _obstacle) = (null, null, null);

    /// <summary>Its land slept, and it forgot where it had rolled.</summary>
    protected override void OnEnable()
    {
        if (_obstacle is { IsDestroyed: false, Enabled: false })
            _anim.Alive()?.SetTrigger(OPENED_ANIM_HASH);
    }

    private void Open(int how)
    {
        _anim.Alive()?.SetTrigger(how);
        _obstacle.Alive()?.Enabled = false;
    }

    /// <param name="doneCallback">Once, also when there is nothing to open.</param>
    public void TryUnlock(int chapter, Action? doneCallback)
    {
        if (chapter != 1 || !_isLocked)
        {
            Guard.TellAll(doneCallback);
            return;
        }
        var wasOpen = IsWayOpen;
        _isLocked = false;
        EventCollector.AddEventCount(EGlobalEventType.OpenSeaRoute);
        if (!wasOpen && CamContainer.GetCamController() is { IsChangingTarget: false } cam && Object.ActiveInHierarchy)
            StartRoutine(Co_Unlock(cam, doneCallback));
        else
        {
            Open(UNLOCK_ANIM_HASH);
            Guard.TellAll(doneCallback);
        }
    }

    private IEnumerator Co_Unlock(CamController cam, Action? doneCallback)
    {
        yield return cam.Co_ChangeTarget(_camPoint, immediately: false);
        Open(UNLOCK_ANIM_HASH);
        yield return CoroutineUtil.WaitForSeconds(CAM_HODING_TIME);
        Guard.TellAll(doneCallback);
    }
}
