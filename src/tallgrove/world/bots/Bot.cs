using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>A helper. It decides for itself what it does; here is what it can do.</summary>
public abstract class Bot : BehaviourBase
{
    private const float MOVE_SPEED = 8;
    private const float PUSH_ITEM_CURVE_TIME = 0.8f;
    private const float PUSH_ITEM_HEIGHT_OFFSET = 10;
    private const float TRANSFER_INTERVAL = 0.1f;

    [Set]
    private BotModel _model = null!;

    [Set]
    private NavAgent _agent = null!;

    [Set]
    private int _speechBubbleGroupID = -1;

    private readonly BotFSM _fsm = new();
    private Routine? _coTransferAllCargoSequence;
    private SmartSpeechBubbleHandler? _speechBubbleHandler;

    public abstract EBotAbilityCategory Category { get; }

    /// <summary>Under which its cargo is kept.</summary>
    public int BotIndex { get; private set; }
    public BotSharedContext Context { get; private set; } = null!;
    public BotModel Model => _model;

    /// <summary>Its name and load stand over it.</summary>
    public bool IsLabelled { get; set; }

    internal EBotStateType State => _fsm.CurrentStateKey;

    /// <summary>It brings home what it has before it does anything else.</summary>
    public abstract bool MustDeliver { get; }

    /// <summary>Seconds from one look for work to the next, while it has none.</summary>
    public virtual float LookInterval => 0.1f;

    /// <summary>To whom it goes, and what it does there.</summary>
    public abstract (EBotStateType Work, ICharacter? Target)? FindWork();

    public void Init(BotSharedContext context, int botIndex)
    {
        (Context, BotIndex) = (context, botIndex);
        Refresh();
        _fsm.Init(this);
    }

    /// <summary>What it carries stays in the document.</summary>
    public void Release()
    {
        _fsm.Release();
        this.ReleaseCoroutine(ref _coTransferAllCargoSequence);
        _speechBubbleHandler?.Expire();
        _speechBubbleHandler = null;
        BotSharedContext.GetHangar().Alive()?.RemoveEnterWaitBotInfo(Object.InstanceId);
        BotSharedContext.GetHangar().Alive()?.RemoveExitWaitBotInfo(Object.InstanceId);
    }

    /// <summary>Once a frame, also while it is hidden.</summary>
    public void Work() => _fsm.Update();

    /// <summary>It carries something else, or can do more.</summary>
    public void Refresh()
    {
        _agent.Speed = MOVE_SPEED * (1 + Context.GetBotWorldInst(Category).Speed);
        _model.SetMeatActive(!Context.IsCargoEmpty(this));
    }

    // ---- walking

    /// <summary>Several who go to the same place stand beside each other there.</summary>
    public Vector3 Elbowroom => new Vector3(MathF.Sin(BotIndex * 2.4f), 0, MathF.Cos(BotIndex * 2.4f)) * 1.8f;

    public void StartMoving(Vector3 position, float arriveDistance)
    {
        _agent.StoppingDistance = arriveDistance;
        _agent.SetDestination(position);
        _model.PlayMoveAnimation(true);
    }

    public void Stop()
    {
        _agent.ResetPath();
        _model.PlayMoveAnimation(false);
    }

    /// <summary>Its way is over, perhaps because there is none: see <see cref="IsNear"/>.</summary>
    public bool IsArrived => _agent is { IsPathPending: false, HasPath: false };

    public bool IsNear(Vector3 place, float distance) => CircleBounds.Contains(place, distance, Object.Position);

    public void WarpTo(Vector3 position) => _agent.Warp(position);

    /// <summary>Where no way is, as through a door.</summary>
    public IEnumerator Co_WalkStraight(Vector3 place)
    {
        const float SPEED = 4;
        _agent.Enabled = false;
        _model.PlayMoveAnimation(true);
        try
        {
            for (var way = place - Object.Position; way.Length() > SPEED * Time.Delta; way = place - Object.Position)
            {
                Object.Position += Vector3.Normalize(way) * (SPEED * Time.Delta);
                RotateTo(way, Time.Delta * 10);
                yield return null;
            }
            Object.Position = place;
        }
        finally
        {
            _model.PlayMoveAnimation(false);
            _agent.Enabled = true;
        }
    }

    public void RotateTo(Vector3 direction, float share)
    {
        if (direction != default)
            Object.Rotation = Quaternion.Slerp(
                Object.Rotation,
                Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), 0, 0),
                Math.Clamp(share, 0, 1)
            );
    }

    // ---- talking

    public void PlaySpeechBubble() =>
        (_speechBubbleHandler ??= SpeechBubbleManager.CreateSmartHandler(_speechBubbleGroupID, _model.SpeechBubbleViewPivot))?.Play();

    public void StopSpeechBubble() => _speechBubbleHandler?.Stop();

    // ---- handing over

    public bool IsHandingOver => _coTransferAllCargoSequence is { IsOver: false };

    /// <summary>Its cargo flies into the nest house, and is the player's with the last piece.</summary>
    public void PlayTransferAllCargoSequence()
    {
        if (
            !IsHandingOver
            && Context.GetMeatCountForSequence(this) is > 0 and var count
            && BotSharedContext.GetHathcerTransform(Object.Position).Exists(out var home)
        )
            HandOver(count, _model.CenterPivot, home, () => Context.TransferAllCargo(this));
    }

    protected void HandOver(int meatCount, SceneObject from, SceneObject to, Action onComplete) =>
        _coTransferAllCargoSequence = this.StartRoutine(Co_PushMeatSequence(meatCount, from, to, onComplete));

    private static IEnumerator Co_PushMeatSequence(int meatCount, SceneObject from, SceneObject to, Action onComplete)
    {
        for (var i = 0; i < meatCount && from.Exists() && to.Exists(); i++)
        {
            if (!IngameObjectPool.Get<Item>(EIngameObjectType.Pool_Meat_Small).Exists(out var item))
                break;
            item.Object.Position = from.Position;
            item.FlyForShow(PUSH_ITEM_CURVE_TIME, to, PUSH_ITEM_HEIGHT_OFFSET);
            yield return CoroutineUtil.WaitForSeconds(TRANSFER_INTERVAL);
        }
        onComplete();
    }

    /// <summary>Says goodbye and walks into the shop.</summary>
    public IEnumerator Co_Leave(Vector3 startPosition, Vector3 endPosition, float moveSpeed, string speechLocaleKey)
    {
        const float LONGEST_WALK = 5;
        const float ARRIVE_DISTANCE = 0.2f;
        _model.SetMeatActive(false);
        WarpTo(startPosition);
        _agent.Speed = moveSpeed;
        var bubble = SpeechBubbleManager.CreateSimpleHandler(_model.SpeechBubbleViewPivot);
        bubble?.Play(speechLocaleKey.Locale(), LONGEST_WALK);
        StartMoving(endPosition, ARRIVE_DISTANCE);
        yield return CoroutineUtil.WaitForSecondsOrUntil(LONGEST_WALK, () => IsArrived);
        bubble?.Expire();
    }
}
