namespace Tallgrove.World;

public enum EFarmUpgradeType { None = -1, Level = 0, IncreaseValuePerSec = 1, MaxValue = 2 }

/// <summary>Farms that earn while one is away. None is built yet.</summary>
public static class FarmManager
{
    public static void ShowPopUpView(int farmID) { }
    public static bool HasFarmInst(int farmID) => false;
    public static int GetFarmLevel(int farmID) => 0;
    public static float GetFarmUpgradeStat(int farmID, EFarmUpgradeType type) => 0;
    public static PlayerStatDetailInfo GetFarmUpgradeStatDetailInfo(int farmID, EFarmUpgradeType type) => default;
}
