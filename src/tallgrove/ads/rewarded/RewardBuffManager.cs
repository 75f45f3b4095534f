/*
 * Keeps the callbacks that want to hear of a buff, and Tell passes a buff on to them. They live in
 * the manager's instance, so registering before there is one leaves no trace and has to be done
 * again.
 */
namespace Tallgrove.Ads;

public enum ERewardBuffType { Unknown = -1, MeatAmount = 1, AttackDamage = 2, Exp = 3, Speed = 4, CargoCapacity = 5 }

public interface IRewardBuff
{
    ERewardBuffType BuffType { get; }
}

/// <summary>The buffs that a video pays for. There are none yet.</summary>
public sealed class RewardBuffManager : ManagerBase<RewardBuffManager>
{
    private Action<IRewardBuff>? _onChangeBuff;

    public static void RegisterOnChangeBuffCallBack(Action<IRewardBuff> callback)
    {
        if (Instance is { } manager)
            manager._onChangeBuff += callback;
    }

    public static void UnregisterOnChangeBuffCallBack(Action<IRewardBuff> callback)
    {
        if (IsInited)
            Instance!._onChangeBuff -= callback;
    }

    internal static void Tell(IRewardBuff buff) => Guard.TellAll(Instance?._onChangeBuff, buff);
}
