/*
 * Joins the rewards of one step with the player's saved days and answers for each day whether it
 * is locked, claimable or claimed.
 */
namespace Tallgrove.Progress;

public enum EAttendDayState
{
    Locked = 0,
    Claimable = 1,
    Claimed = 2,
}

/// <summary>A board as its popup sees it.</summary>
public interface IAttendBoardView
{
    /// <summary>The next one to be claimed.</summary>
    int CurrentDay { get; }
    bool IsAllClaimed { get; }
    EAttendDayState GetDayState(int day);
    IReadOnlyList<RewardInfo> GetDayRewards(int day);
}

public sealed class AttendBoard(AttendRewardStep rewardStep, AttendSaveData saveData, bool isTodayClaimable) : IAttendBoardView
{
    /// <summary>
    /// Fixed when the board is made, while IsAllClaimed reads the save data live. After day 3 is
    /// claimed this still says 3, which lets the popup find the day it has to stamp.
    /// </summary>
    public int CurrentDay { get; } = saveData.ClaimedDayCount + 1;
    public bool IsAllClaimed => saveData.ClaimedDayCount >= rewardStep.DayCount;

    /// <summary>
    /// Claimed is tested first, so the current day turns from Claimable to Claimed as soon as it is
    /// saved, without a new board.
    /// </summary>
    public EAttendDayState GetDayState(int day) =>
        saveData.IsDayClaimed(day) ? EAttendDayState.Claimed
        : isTodayClaimable && day == CurrentDay && day <= rewardStep.DayCount ? EAttendDayState.Claimable
        : EAttendDayState.Locked;

    public IReadOnlyList<RewardInfo> GetDayRewards(int day) => rewardStep.GetDay(day);
}
