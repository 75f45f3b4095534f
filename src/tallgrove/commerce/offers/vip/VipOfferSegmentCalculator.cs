namespace Tallgrove.Commerce;

/// <summary>Who has spent how much so far: each group has packs of its own size.</summary>
public static class VipOfferSegmentCalculator
{
    public const int GROUP_NONE = 0;
    public const int GROUP_TADPOLE = 1;
    public const int GROUP_MINNOW = 2;
    public const int GROUP_DOLPHIN = 3;

    public static int CalcCurrentUserGroup() => CalcGroup(Math.Max(User.TotalIapRev, 0));

    /// <summary>Between the second group and the third there may be a gap, to which nothing is offered.</summary>
    public static int CalcGroup(float revenue) =>
        revenue <= RemoteConfigCacher.GetFloat(RemoteConfig.AB_SEG_OS_T, 0) ? GROUP_TADPOLE
        : revenue <= RemoteConfigCacher.GetFloat(RemoteConfig.AB_SEG_OS_M, 0) ? GROUP_MINNOW
        : revenue >= RemoteConfigCacher.GetFloat(RemoteConfig.AB_SEG_OS_D, 0) ? GROUP_DOLPHIN
        : GROUP_NONE;

    public static string GetGroupName(int groupId) =>
        groupId switch
        {
            GROUP_NONE => "None",
            GROUP_TADPOLE => "Tadpole",
            GROUP_MINNOW => "Minnow",
            GROUP_DOLPHIN => "Dolphin",
            _ => "Unknown",
        };
}
