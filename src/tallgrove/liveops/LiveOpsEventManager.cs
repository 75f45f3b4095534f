namespace Tallgrove.LiveOps;

/// <summary>Events that come and go with the calendar. None runs yet.</summary>
public static class LiveOpsEventManager
{
    public static bool TryGetObtainAllyProvider(int allyID, out ILiveOpsObtainAllyProvider? provider)
    {
        provider = null;
        return false;
    }

    public static float Calc_ObtainedStat(EStatType statType) => 0;
    public static IReadOnlyList<PlayerStatDetailInfo> GetStatDetailInfos(EStatType statType) => [];
}
