/*
 * Drives a bot as a state machine with Idle as its hub: Idle picks the next state, and the others
 * lead back to it when they are done or something is missing. A move state follows its target and
 * on arrival goes over to the matching action, ReceiveFromPlayer, DeliverToHatcher or Attack. The
 * states share the Bot handed over in Init and pass things on through the start parameter, such as
 * the prey or LostWay. With nothing to do, an empty bot goes on to the hangar states.
 */
using System.Numerics;

namespace Tallgrove.World;

public enum EBotStateType
{
    Unknown = 0,

    /// <summary>Decides what to do next.</summary>
    Idle,
    MoveToPlayer,
    ReceiveFromPlayer,
    MoveToTarget,
    Attack,
    MoveToHatcher,
    DeliverToHatcher,
    PrepareHangarEntry,
    EnterHangar,

    /// <summary>In the hangar, unseen.</summary>
    Stored,
}

/// <summary>What a helper does, from one thing to the next. Whenever something is missing it thinks again.</summary>
public sealed class BotFSM : SimpleStateMachine<EBotStateType>
{
    public void Init(Bot bot)
    {
        SimpleState<EBotStateType>[] states =
        [
            new BotState_Idle(),
            new BotState_MoveToPlayer(),
            new BotState_ReceiveFromPlayer(),
            new BotState_MoveToTarget(),
            new BotState_Attack(),
            new BotState_MoveToHatcher(),
            new BotState_DeliverToHatcher(),
            new BotState_PrepareHangarEntry(),
            new BotState_EnterHangar(),
            new BotState_Stored(),
        ];
        // The states are filed under their own StateKey, and two with the same key would make
        // ToDictionary throw. A new state has to be in the array above before anything can change
        // to it.
        Init(states.ToDictionary(static state => state.StateKey), bot, bot);
        ChangeState(EBotStateType.Idle);
    }
}

internal abstract class BotStateBase : SimpleState<EBotStateType>
{
    protected Bot Bot { get; private set; } = null!;

    protected override void _Init(object? initParam) => Bot = (Bot)initParam!;
}

internal sealed class BotState_Idle : BotStateBase
{
    private const float IDLE_DELAY_TIME = 0.1f;
    private const float LOST_DELAY_TIME = 2;

    private float _remainingTime;

    public override EBotStateType StateKey => EBotStateType.Idle;

    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        Bot.Stop();
        Bot.PlaySpeechBubble();
        _remainingTime = startParam is LostWay ? LOST_DELAY_TIME : IDLE_DELAY_TIME;
    }

    protected override void _Update()
    {
        if ((_remainingTime -= Time.Delta) > 0)
            return;
        // The order matters: a bot that must deliver takes no new work. Without work, one that
        // still carries something takes it to the hatcher first, and only an empty one queues for
        // the hangar.
        if (Bot.MustDeliver)
            ChangeState(EBotStateType.MoveToHatcher);
        else if (Bot.FindWork() is var (work, target))
            ChangeState(work, target);
        else
            ChangeState(Bot.Context.IsCargoEmpty(Bot) ? EBotStateType.PrepareHangarEntry : EBotStateType.MoveToHatcher);
    }
}

/// <summary>Nothing leads to where it wanted to go: no use in trying again at once.</summary>
internal sealed class LostWay
{
    public static readonly LostWay Instance = new();
}

/// <summary>Goes to somebody or something, also when that moves away.</summary>
internal abstract class BotState_Move : BotStateBase
{
    private const float ARRIVE_DISTANCE = 5;
    private const float UPDATE_DISTANCE_THRESHOLD = 0.5f;
    private const float TOLERANCE = 3;

    private SceneObject? _target;
    /// <summary>
    /// Where the target was when the bot last set off, without Elbowroom; following and arriving
    /// are both measured from here.
    /// </summary>
    private Vector3 _lastTargetPosition;

    protected abstract SceneObject? FindTarget(object? startParam);
    protected abstract void Arrive();

    /// <summary>It is no longer worth the way.</summary>
    protected virtual bool IsOver => false;

    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        _target = FindTarget(startParam);
        if (_target.Exists())
            Go(_target.Position);
    }

    protected override void _Release() => _target = null;

    /// <summary>
    /// Distances are compared squared, against 0.25: a target that shifts by 0.4 is left alone, one
    /// that shifts by 0.6 makes the bot set off again. A bot that has stopped counts as there
    /// within 5 + 3 = 8 of the target; farther off, its way ended short and it is lost.
    /// </summary>
    protected override void _Update()
    {
        // A target that is still there but no longer worth the way passes null, and Idle waits 0.1
        // seconds; a missing one passes LostWay, and Idle waits 2.
        if (!_target.Exists() || IsOver)
            ChangeState(EBotStateType.Idle, _target.Exists() ? null : LostWay.Instance);
        else if (Vector3.DistanceSquared(_target.Position, _lastTargetPosition) > UPDATE_DISTANCE_THRESHOLD * UPDATE_DISTANCE_THRESHOLD)
            Go(_target.Position);
        else if (!Bot.IsArrived)
            return;
        else if (Bot.IsNear(_lastTargetPosition, ARRIVE_DISTANCE + TOLERANCE))
            Arrive();
        else
            ChangeState(EBotStateType.Idle, LostWay.Instance);
    }

    private void Go(Vector3 position)
    {
        _lastTargetPosition = position;
        // Elbowroom shifts the goal, so the bot may stop farther than 5 from the target itself;
        // TOLERANCE leaves room for that.
        Bot.StartMoving(position + Bot.Elbowroom, ARRIVE_DISTANCE);
    }
}

internal sealed class BotState_MoveToHatcher : BotState_Move
{
    public override EBotStateType StateKey => EBotStateType.MoveToHatcher;

    protected override SceneObject? FindTarget(object? startParam) => BotSharedContext.GetHathcerTransform(Bot.Object.Position);

    protected override void Arrive() => ChangeState(EBotStateType.DeliverToHatcher);
}

internal sealed class BotState_MoveToPlayer : BotState_Move
{
    public override EBotStateType StateKey => EBotStateType.MoveToPlayer;

    protected override SceneObject? FindTarget(object? startParam) => BotSharedContext.GetPlayerTransform();

    protected override void Arrive() => ChangeState(EBotStateType.ReceiveFromPlayer);
}

internal sealed class BotState_MoveToTarget : BotState_Move
{
    private ICharacter? _prey;

    public override EBotStateType StateKey => EBotStateType.MoveToTarget;
    protected override bool IsOver => _prey is not { IsDead: false };

    protected override void Arrive() => ChangeState(EBotStateType.Attack, _prey);

    protected override SceneObject? FindTarget(object? startParam)
    {
        // Kept beside the transform, because IsOver needs its IsDead and Arrive hands it to
        // Attack. A start parameter of another kind gives null, and so a lost way.
        _prey = startParam as ICharacter;
        return _prey.Exists() ? _prey.Transform : null;
    }
}

/// <summary>Begins something after a moment, and waits until it is over.</summary>
internal abstract class BotState_HandOver : BotStateBase
{
    private float _timer;
    private bool _isStarted;

    protected abstract float StartDelay { get; }
    protected abstract float EndDelay { get; }

    /// <returns>Whether there was anything to begin.</returns>
    protected abstract bool Begin();

    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        (_timer, _isStarted) = (0, false);
        Bot.Stop();
    }

    protected override void _Update()
    {
        _timer += Time.Delta;
        // Begin is called inside this condition, once StartDelay is over. If it returns false,
        // Idle follows at once; if true, the branch below sets the timer back and Begin is not
        // called again. ReceiveFromPlayer thus begins after 0.2 seconds and ends 1.5 seconds later
        // at the earliest, or when IsHandingOver has ended.
        if (_isStarted ? _timer >= EndDelay && !Bot.IsHandingOver : _timer >= StartDelay && !Begin())
            ChangeState(EBotStateType.Idle);
        else if (!_isStarted && _timer >= StartDelay)
            (_timer, _isStarted) = (0, true);
    }
}

internal sealed class BotState_ReceiveFromPlayer : BotState_HandOver
{
    public override EBotStateType StateKey => EBotStateType.ReceiveFromPlayer;
    protected override float StartDelay => 0.2f;
    protected override float EndDelay => 1.5f;

    protected override bool Begin()
    {
        if (!BotSharedContext.CanObtainCurrency() || Bot is not CargoBot carrier)
            return false;
        carrier.ReceiveCargoFromPlayer();
        return true;
    }
}

internal sealed class BotState_DeliverToHatcher : BotState_HandOver
{
    public override EBotStateType StateKey => EBotStateType.DeliverToHatcher;
    protected override float StartDelay => 0.5f;
    protected override float EndDelay => 0.5f;

    protected override bool Begin()
    {
        Bot.PlayTransferAllCargoSequence();
        return true;
    }
}

/// <summary>Bites until its prey has fallen, and then waits for what flies to it.</summary>
internal sealed class BotState_Attack : BotStateBase
{
    private const float ATTACK_RANGE = 2;
    private const float IDLE_DELAY = 2.5f;

    private HunterBot _hunter = null!;
    private ICharacter? _target;
    private float _restTime;

    public override EBotStateType StateKey => EBotStateType.Attack;

    /// <summary>
    /// Needs a HunterBot: the cast throws for another kind of bot. The first bite comes at once,
    /// without the range check that later ones have to pass.
    /// </summary>
    protected override void _Start(EBotStateType preStateKey, object? startParam)
    {
        (_hunter, _target, _restTime) = ((HunterBot)Bot, startParam as ICharacter, IDLE_DELAY);
        Bot.Stop();
        Bite();
    }

    protected override void _Release() => _target = null;

    protected override void _Finish(EBotStateType nextStateKey) => Bot.Model.CancelAttackExecution();

    /// <summary>
    /// While an attack plays the bot only turns to its target, by a share of 0.2 in a frame of 0.02
    /// seconds. After that it bites again within 2 plus the target's radius, or else returns to
    /// MoveToTarget with the same prey. The rest time runs down only once the target is dead or
    /// gone.
    /// </summary>
    protected override void _Update()
    {
        if (!_target.Exists() || _target.IsDead)
        {
            Bot.Model.CancelAttackExecution();
            if ((_restTime -= Time.Delta) <= 0)
                ChangeState(EBotStateType.Idle);
        }
        else if (Bot.Model.IsAttackPlaying)
            Bot.RotateTo(_target.Transform.Position - Bot.Object.Position, Time.Delta * 10);
        else if (Bot.IsNear(_target.Transform.Position, ATTACK_RANGE + _target.Radius))
            Bite();
        else
            ChangeState(EBotStateType.MoveToTarget, _target);
    }

    private void Bite()
    {
        if (_target.Exists() && !_target.IsDead)
            _hunter.StartAttack(_target);
    }
}
