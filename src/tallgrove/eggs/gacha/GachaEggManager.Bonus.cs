namespace Tallgrove.Eggs;

/// <summary>Bonuses after the opening: a few a day.</summary>
public sealed partial class GachaEggManager
{
    /// <summary>-1: as many as the player likes.</summary>
    private static int GetObtainableBonusCount() => StaticsGachaBonusLimit.GetCurrent()?.LimitCount ?? -1;

    private int CalculateObtainableBonusCount() =>
        GetObtainableBonusCount() is >= 0 and var limit ? Math.Max(limit - _saveData.BonusRewardObtainCount, 0) : -1;

    /// <summary>The next midnight; the earliest date while nothing was taken today.</summary>
    private DateTime GetResetTimeUTC() => _saveData.IsNewDayForBonusReward ? DateTime.MinValue : GameClock.DayEndsAtUtc;

    private void AddObtainedBonusRewardCount()
    {
        _saveData.AddObtainedBonusRewardCount();
        _saveData.ReserveSave();
    }
}
