namespace Tallgrove.Progress;

/// <summary>Sends friends on journeys. Nobody has left yet.</summary>
public static class ExpeditionManager
{
    public static bool IsAllyOnExpedition(int allyID) => false;
}
