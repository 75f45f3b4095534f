/*
 * Makes, hands out and releases the one behaviour that stands for the hunt in the field. It is
 * created on the first request during a running hunt and reused until ReleaseBehaviour. The
 * deposit callbacks registered by Begin also end here and ask that behaviour.
 */
namespace Tallgrove.LiveOps;

/// <summary>The event's part of the field.</summary>
public sealed partial class HuntingEvent
{
    private const string BEHAVIOUR_PATH = "LiveOps/HuntingEvent/HuntingEventBehaviour";

    private HuntingEventBehaviour? _behaviour;

    /// <summary>None while the field is not there.</summary>
    public HuntingFieldRushController? TryGetRushController() => _behaviour.Alive()?.FieldRushController;

    public void DEV_ResetGoldEnemySpawnCooltime() => _behaviour.Alive()?.DEV_ResetGoldEnemySpawnCooltime();

    public override void LoadEventBehaviourHandler(Action<ILiveOpsEventBehaviourHandler?> doneCallback)
    {
        ILiveOpsEventBehaviourHandler? handler = null;
        Guard.Try(() => handler = GetHandler());
        doneCallback(handler);
    }

    private HuntingEventBehaviour? GetHandler()
    {
        // A hunt whose time is up gets no behaviour, even if one is still there.
        if (_inst is not { IsEndReady: false } inst)
            return null;
        if (_behaviour.Exists())
            return _behaviour;
        if (inst.Def.ResourceGroup is not { } resources)
        {
            s_logger.Error(nameof(LoadEventBehaviourHandler), "헌팅 이벤트 리소스 그룹이 null입니다.");
            return null;
        }
        if (!Assets.Load<HuntingEventBehaviour>(BEHAVIOUR_PATH).Exists(out var template))
            return null;
        _behaviour = Templates.Copy(template);
        _behaviour.Init(inst, resources);
        return _behaviour;
    }

    private void ReleaseBehaviour()
    {
        _behaviour.Alive()?.Release();
        // Cleared so that the next hunt builds its own, with its own instance and resources.
        _behaviour = null;
    }

    /// <summary>
    /// The bonus needs a running hunt, its own currency and a behaviour in the field. In any other
    /// case the deposit is multiplied by 1.
    /// </summary>
    private int NestDepositMul(ECurrencyType type) =>
        _inst is { IsEndReady: false } inst && inst.Def.CurrencyType == type && _behaviour.Exists(out var behaviour)
            ? behaviour.GetBonusTimeNestMul()
            : 1;

    private void OnNestDepositBonusTimePersistRequested() => _behaviour.Alive()?.EmitBonusTimePersistFromNestDeposit();
}
