namespace Tallgrove.Analytics;

/// <summary>How long something takes on the players' devices. Nobody measures it yet.</summary>
public static class PerformanceTrace
{
    public static void StartTrace(string name) { }
    public static void PutAttribute(string name, string attribute, string value) { }
    public static void StopTrace(string name) { }
}
