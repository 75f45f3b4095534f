namespace Tallgrove.World;

/// <summary>Helpers that hunt and carry. None works for the player yet.</summary>
public static class BotManager
{
    public static bool IsBotContentUnlocked => false;
    public static bool IsAvailableUpgradeAny() => false;
    public static void ShowUpgradePopup() { }
    public static float GetBotAbilityStat(EBotAbilityType type) => 0;
    public static PlayerStatDetailInfo GetBotAbilityStatDetailInfo(EBotAbilityType type) => default;
}
