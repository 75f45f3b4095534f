namespace Tallgrove.Game;

public enum EIngameButtonType
{
    Unknown = -1, CombatBuff = 10, MonthlyCard = 20, NormalUpgrade = 30, Cave = 40, Shop = 50, PermanentPass = 60, Codex = 70, SevenDayCarnival = 80, WorldMap = 90,
    RadiationIndicator = 100, ChainOffer = 110, MissionCenter = 120, Expedition = 130, RVSkipTicket = 1000,
}

/// <summary>Which buttons the player has reached. So far none of them leads anywhere.</summary>
public sealed class IngameButtonManager : ManagerBase<IngameButtonManager>
{
    private readonly HashSet<EIngameButtonType> _unlocked = [];
    private Action<EIngameButtonType>? _onChangeButtonUnlock;

    public static bool IsUnlock(EIngameButtonType type) => Instance?._unlocked.Contains(type) ?? false;

    public static void RegistOnChangeButtonUnlock(Action<EIngameButtonType> callback)
    {
        if (Instance is { } manager)
            manager._onChangeButtonUnlock += callback;
    }

    public static void UnregistOnChangeButtonUnlock(Action<EIngameButtonType> callback)
    {
        if (IsInited)
            Instance!._onChangeButtonUnlock -= callback;
    }

    internal static void Unlock(EIngameButtonType type)
    {
        if (Instance is { } manager && manager._unlocked.Add(type))
            Guard.TellAll(manager._onChangeButtonUnlock, type);
    }
}
