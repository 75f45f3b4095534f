namespace Tallgrove.Tests;

/// <summary>The device lies in another time zone for a while.</summary>
public sealed class OtherZone : IDisposable
{
    private readonly string? _own = Environment.GetEnvironmentVariable("TZ");

    public OtherZone(string name) => Set(name);

    public void Dispose() => Set(_own);

    private static void Set(string? name)
    {
        Environment.SetEnvironmentVariable("TZ", name);
        TimeZoneInfo.ClearCachedData();
    }
}
