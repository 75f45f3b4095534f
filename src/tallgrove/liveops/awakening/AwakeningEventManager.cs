namespace Tallgrove.LiveOps;

/// <summary>The event around mythic eggs. It is not there yet.</summary>
public static class AwakeningEventManager
{
    public static bool HasStartedEventRecord => false;
    public static bool HasStartableEvent => false;
}
