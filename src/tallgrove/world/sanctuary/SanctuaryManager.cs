namespace Tallgrove.World;

/// <summary>The blessings of the sanctuary. There are none yet.</summary>
public static class SanctuaryManager
{
    public static bool HasAnyBuffUpgraded() => false;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
    public static void RegistSanctuaryHandler(int buildingID, SanctuaryBuildingHandler handler) { }
    public static void UnregistSanctuaryHandler(int buildingID) { }

    /// <summary>The bubble over that sanctuary.</summary>
    public static void ShowView(int buildingID) { }
    public static void HideView(int buildingID) { }
}

/// <summary>One sanctuary in the field, for those who show its blessing.</summary>
/// <param name="followingTf">Over it stands the bubble.</param>
/// <param name="onSetBuffVisual">Shows whether it blesses; true: without a movement.</param>
public sealed class SanctuaryBuildingHandler(int buildingID, SceneObject followingTf, Action<ESanctuaryBuffVisualState, bool> onSetBuffVisual)
{
    public int BuildingID => buildingID;
    public SceneObject FollowingTf => followingTf;
    public bool IsExpired { get; private set; }

    public void SetBuffVisual(ESanctuaryBuffVisualState state, bool immediate) => onSetBuffVisual(state, immediate);
    public void Expire() => IsExpired = true;
}
