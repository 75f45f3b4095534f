namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What buildings of the field are used for.</summary>
    public static partial class Facility
    {
        public static void SendEvent_SanctuaryUpgrade(string opId, int buildingId, int buffId, int previousLevel, int level, int gain, int costTypeCount) { }
    }
}
