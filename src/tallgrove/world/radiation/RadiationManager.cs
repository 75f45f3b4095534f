namespace Tallgrove.World;

/// <summary>Ground that makes one weak. There is none yet.</summary>
public static class RadiationManager
{
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
    public static void ClearActiveAreas() { }
}
