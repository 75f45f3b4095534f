namespace Tallgrove.Core;

public static class AudioManager
{
    public static void Init(int effectSources, int clearCondition, int clearTarget) { }
    public static void SetMixWithOthers(bool mixes) { }
}
