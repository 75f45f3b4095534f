namespace Tallgrove.Game;

/// <summary>
/// Whether something may open that the player has not asked for: an offer, an invitation, a notice. One thing in a quarter of
/// an hour, so that nobody feels hunted, and never in a moment that is the player's own.
/// </summary>
public static class UnaskedGate
{
    private const double BETWEEN_TWO = 15 * 60, AWAY = 5 * 60, AFTER_DEFEAT = 2 * 60, AFTER_BLOW = 5;

    private static double? s_shownAt, s_defeatedAt, s_leftAt;

    static UnaskedGate() => Restart.Register(() => (s_shownAt, s_defeatedAt, s_leftAt) = (null, null, null));

    public static bool IsOpen => WhyClosed.Length == 0;

    /// <summary>Enough has opened by itself for now. Whoever comes meanwhile keeps to his button.</summary>
    public static bool IsEnough => IsWithin(BETWEEN_TWO, s_shownAt);

    /// <summary>Empty when it is open.</summary>
    public static string WhyClosed =>
        IsEnough ? "something has opened lately"
        : GameManager.CurrentStateKey != GameManagerStateType.InGame ? "nobody plays"
        : IsWithin(AFTER_DEFEAT, s_defeatedAt) ? "the player has just lost"
        : GlobalScheduler.HasSchedule ? "a presentation"
        : FieldAttention.HeldBy is { Length: > 0 } other ? other
        : RenewOnboardingManager.IsGuiding ? "a lesson"
        : !StageHelper.GetPlayer().Exists(out var player) ? "no player"
        : player.IsCarry ? "the player carries an egg"
        : player.HasFoughtWithin(AFTER_BLOW) ? "a fight"
        : "";

    /// <summary>Something has opened. <see cref="GlobalScheduler.ScheduleUnasked"/> says so by itself.</summary>
    public static void CountShown() => s_shownAt = Time.Real;

    internal static void CountDefeat() => s_defeatedAt = Time.Real;

    /// <summary>Whoever was away for five minutes begins anew.</summary>
    internal static void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
            s_leftAt = Time.Real;
        else if (s_leftAt is not null && !IsWithin(AWAY, s_leftAt))
            s_shownAt = null;
    }

    private static bool IsWithin(double seconds, double? moment) => Time.Real - moment < seconds;
}
