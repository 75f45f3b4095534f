namespace Tallgrove.LiveOps;

public enum EEventMissionType
{
    None = 0,
    Daily = 1,
    Event = 2,
    Weekly = 3,
}

/// <summary>Something to do in an event, as its tab sees it.</summary>
public interface ILiveOpsMissionCellViewData
{
    int GroupID { get; }

    /// <summary>There is nothing left to do.</summary>
    bool IsFinished { get; }

    /// <summary>Today's or this week's has been taken.</summary>
    bool HasRewarded { get; }
    EEventMissionType MissionType { get; }
    IReadOnlyList<RewardInfo> RewardInfos { get; }

    /// <summary>Unknown: a present for nothing.</summary>
    EGlobalEventType CompletionCondType { get; }
    int CompletionCondParam { get; }
    int CurProgressionCount { get; }
    int CurAdsWatchCount { get; }
    int CurTargetCount { get; }
    int Order { get; }
    bool IsAccumulated { get; }
}

public static class MissionCellViewDataExtension
{
    public static bool IsRepeated(this ILiveOpsMissionCellViewData mission) =>
        mission.MissionType is EEventMissionType.Daily or EEventMissionType.Weekly;

    public static bool IsFree(this ILiveOpsMissionCellViewData mission) =>
        mission.IsRepeated() && mission.CompletionCondType == EGlobalEventType.Unknown;

    /// <summary>Done by watching, so there is nothing to claim.</summary>
    public static bool IsVideo(this ILiveOpsMissionCellViewData mission) =>
        mission.IsRepeated() && mission.CompletionCondType == EGlobalEventType.RewardVideo;

    public static bool HasVideosLeft(this ILiveOpsMissionCellViewData mission) => mission.CurAdsWatchCount < mission.CurTargetCount;

    public static bool CanExchange(this ILiveOpsMissionCellViewData mission) =>
        !mission.IsVideo()
        && !mission.IsFinished
        && !(mission.IsRepeated() && mission.HasRewarded)
        && (
            mission.IsFree() ? mission.CurProgressionCount < mission.CurTargetCount : mission.CurProgressionCount >= mission.CurTargetCount
        );

    /// <summary>What can be taken comes first, what is done for now last.</summary>
    public static int GetSortPriority(this ILiveOpsMissionCellViewData mission) =>
        mission.CanExchange() ? 0
        : mission.IsRepeated() && (mission.IsVideo() ? !mission.HasVideosLeft() : mission.HasRewarded) ? 2
        : 1;
}
