namespace Tallgrove.Services;

/// <summary>What a message of the phone is about. The numbers are kept.</summary>
public enum EPushMsgType
{
    None = 0, ElapsedTime = 10, FreeGacha_Platinum = 20, FreeGacha_Diamond = 21, Hatch = 30, Farm_Meat = 40, Farm_Amber = 41, Farm_EvoStone = 42,
    Farm_MutantMeat = 43, HuntingEvent_Goat = 50, HuntingEvent_Ptero = 51, BlackFridayEvent_Start = 100, BlackFridayEvent_Progress = 101, BlackFridayEvent_EndDay = 102, BlackFridayEvent_EndTime = 103,
    Dispatch_Finish = 110,
}

/// <summary>Messages that the phone shows while the game is closed. Nobody sends them yet.</summary>
public static class LocalPushManager
{
    /// <returns>Its key; -1 when none will be shown.</returns>
    public static int RegistPushMsg(EPushMsgType type, DateTime localTime) => -1;
    public static void UnregistPushMsg(int uniqueKey) { }
}
