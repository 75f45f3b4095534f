/*
 * Takes a bot into the hangar and out again in three states. PrepareHangarEntry walks it along the
 * waiting places the hangar gives it until it stands at OuterTf, EnterHangar plays the way through
 * the door as a coroutine, and Stored hides it and looks for work at intervals. Once there is work
 * and the hangar grants an exit position, a second coroutine brings it out and hands over to Idle.
 * The hangar knows a bot by its InstanceId, and each coroutine takes the bot off the matching
 * waiting list when it is through.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Queues before the hangar. Without one it stays where it is.</summary>
internal sealed class BotState_PrepareHangarEntry : BotStateBase
{
    private const float ARRIVE_DISTANCE = 0.5f;

    private SceneObject? _currentTargetTf;

    public override EBotStateType StateKey => EBotStateType.PrepareHangarEntry;

    /// <summary>
    /// Forgotten here so that the first update sees a new target and sets off, even if the hangar
    /// names the same place as last time.
    /// </summary>
    protected override void _Start(EBotStateType preStateKey, object? startParam) => _currentTargetTf = null;

    protected override void _Update()
    {
        if (!BotSharedContext.GetHangar().Exists(out var hangar) || !hangar.GetWaitBotTf(Bot.Object.InstanceId).Exists(out var target))
            ChangeState(EBotStateType.Idle);
        else if (target != _currentTargetTf)
        {
            _currentTargetTf = target;
            Bot.StartMoving(target.Position, ARRIVE_DISTANCE);
        }
        else if (Bot.IsArrived)
        {
            Bot.Stop();
            // Any other place is just a stop in the queue: the bot stands there until the hangar
            // names a different one.
            if (target == hangar.OuterTf)
                ChangeState(EBotStateType.EnterHangar);
        }
    }
}

internal sealed class BotState_EnterHangar : BotStateBase
{
    private const float ROTATION_DURATION = 0.5f;
    private const float OUTER_TF_WAIT_DURATION = 1;
    private const float INNER_TF_WAIT_DURATION = 0.2f;

    private Routine? _coEnterHangar;

    public override EBotStateType StateKey => EBotStateType.EnterHangar;

    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        Bot.StopSpeechBubble();
        SwapCoroutine(ref _coEnterHangar, Co_EnterHangar());
    }

    protected override void _Release() => ReleaseCoroutine(ref _coEnterHangar);

    private IEnumerator Co_EnterHangar()
    {
        if (!BotSharedContext.GetHangar().Exists(out var hangar) || hangar is not { OuterTf: { } outer, InnerTf: { } inner })
        {
            ChangeState(EBotStateType.Idle);
            yield break;
        }
        var direction = inner.Position - outer.Position;
        // With frames of 0.125 seconds the shares are 0, 0.25, 0.5 and 0.75; the loop ends without
        // a step at 1.
        for (var time = 0f; time < ROTATION_DURATION; time += Time.Delta)
        {
            Bot.RotateTo(direction, time / ROTATION_DURATION);
            yield return null;
        }
        hangar.PlayOpenDoorAnim();
        yield return CoroutineUtil.WaitForSeconds(OUTER_TF_WAIT_DURATION);
        yield return Bot.Co_WalkStraight(inner.Position);
        // Time has passed since the check at the top and the hangar may be gone by now, so it is
        // asked again; the bot is stored either way.
        hangar.Alive()?.PlayCloseDoorAnim();
        hangar.Alive()?.RemoveEnterWaitBotInfo(Bot.Object.InstanceId);
        yield return CoroutineUtil.WaitForSeconds(INNER_TF_WAIT_DURATION);
        ChangeState(EBotStateType.Stored);
    }
}

internal sealed class BotState_Stored : BotStateBase
{
    private const float EXIT_DELAY = 0.5f;
    private const float LONGEST_WALK = 5;

    private float _remainingTime;
    private Routine? _coExit;

    public override EBotStateType StateKey => EBotStateType.Stored;

    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        _remainingTime = Bot.LookInterval;
        Bot.Object.SetActive(false);
    }

    protected override void _Finish(EBotStateType nextStateKey) => Bot.Object.SetActive(true);

    protected override void _Release() => ReleaseCoroutine(ref _coExit);

    protected override void _Update()
    {
        // While the exit coroutine runs the timer stands still, so a second exit cannot begin.
        if (_coExit is { IsOver: false } || (_remainingTime -= Time.Delta) > 0)
            return;
        // Wound up again before the checks, so no work or no exit position means another full
        // LookInterval of waiting.
        _remainingTime = Bot.LookInterval;
        // The work found is only a reason to come out; it is not kept, and Idle looks again after
        // the exit.
        if (Bot.FindWork() is null)
            return;
        if (!BotSharedContext.GetHangar().Exists(out var hangar))
            ChangeState(EBotStateType.Idle);
        else if (hangar.GetBotExitPosition(Bot.Object.InstanceId).Exists(out var exit)) // one after the other
        {
            Bot.Object.SetActive(true);
            SwapCoroutine(ref _coExit, Co_Exit(hangar, exit.Position));
        }
    }

    private IEnumerator Co_Exit(Building_BotHangar hangar, Vector3 exit)
    {
        hangar.PlayOpenDoorAnim();
        if (hangar.OuterTf is { } door)
            yield return Bot.Co_WalkStraight(door.Position);
        Bot.WarpTo(Bot.Object.Position);
        Bot.StartMoving(exit, 0);
        // Goes on after 5 seconds at the latest, so a bot that cannot reach its place still closes
        // the door and leaves the list.
        yield return CoroutineUtil.WaitForSecondsOrUntil(LONGEST_WALK, () => Bot.IsArrived);
        Bot.Stop();
        yield return CoroutineUtil.WaitForSeconds(EXIT_DELAY);
        hangar.Alive()?.PlayCloseDoorAnim();
        hangar.Alive()?.RemoveExitWaitBotInfo(Bot.Object.InstanceId);
        ChangeState(EBotStateType.Idle);
    }
}
