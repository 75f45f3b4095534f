using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What has made the player stronger or weaker.</summary>
public enum EPlayerScreenState
{
    Default = 0,
    Start = 1,
    LevelUp = 2,
    Upgrade = 3,
    Talent = 4,
    AllyEquip = 5,
    AllyGradeUp = 6,
    AllyUnEquip = 7,
    StatueGradeUp = 8,
    StatuePopup = 9,
    BuffOn = 10,
    BuffOff = 11,
    TagOn = 12,
    TagOff = 13,
    LiveOps = 14,
}

/// <summary>All bonuses of one stat, or how much they have changed.</summary>
/// <param name="Multiplicative">0.05 is 5 %.</param>
public readonly record struct CombatStatInfo(string StatName, float Additive, float Multiplicative)
{
    public static CombatStatInfo operator -(CombatStatInfo a, CombatStatInfo b) =>
        new(a.StatName ?? b.StatName, a.Additive - b.Additive, a.Multiplicative - b.Multiplicative);
}

/// <summary>
/// Whoever makes the player stronger or weaker says so here. What has changed within a moment is shown as one: the new power, and beside it
/// each changed stat.
/// </summary>
public sealed class CombatStatToastViewManager : ManagerBase<CombatStatToastViewManager>
{
    internal const float COMPARISON_TOLERANCE = 0.0001f;

    private const string TOAST_RESOURCE_PATH = "CombatStatToast/CombatStatToastView";
    private const float DEBOUNCE_DELAY = 0.03f;
    private const float DEFAULT_COMBAT_POWER_TOAST_Y_POS = -210;
    private const float BELOW_TOP_OF_PAGE = 130;

    private CombatStatToastView? _toastView;
    private float _prevCombatPower;
    private OrderedDictionary<int, CombatStatInfo> _prevStats = [];
    private bool _isEnabled = true;
    private Routine? _coWait;
    private Action? _onCombatPowerChanged;

    /// <summary>The new power is still being read.</summary>
    public static bool IsShowing => IsInited && Instance!._toastView.Alive() is { IsShowing: true };

    /// <param name="combatPowerToastYPos">From the middle of the screen. Unless it is given, a page has the power at its top, where no
    /// button is.</param>
    public static void TryShow(
        EPlayerScreenState playerScreenState,
        float? combatPowerToastYPos = null,
        float? backgroundHeight = null,
        Vector2? backgroundPivot = null
    )
    {
        if (Instance is not { _isEnabled: true } manager)
            return;
        manager._coWait?.Stop();
        manager._coWait = Application.StartRoutine(
            manager.CoShow(playerScreenState, combatPowerToastYPos, backgroundHeight, backgroundPivot)
        );
    }

    /// <summary>What changes while it is off is never shown.</summary>
    public static void SetEnabled(bool enabled)
    {
        if (Instance is not { } manager)
            return;
        manager._isEnabled = enabled;
        if (enabled)
        {
            manager.Remember(StatCalculator.CalculateCombatPower(), ReadStats());
            return;
        }
        manager._coWait?.Stop();
        manager._toastView.Alive()?.StopAllAnimations();
    }

    /// <summary>
    /// For what comes and goes by itself, such as a friend's trick: the number follows, and the next change is compared with what is so
    /// now.
    /// </summary>
    public static void FollowQuietly()
    {
        if (Existing is { _isEnabled: true, _coWait: null or { IsOver: true } } manager)
            manager.Remember(StatCalculator.CalculateCombatPower(), ReadStats());
    }

    public static void RegisterCombatPowerChanged(Action onCombatPowerChanged) => Instance?._onCombatPowerChanged += onCombatPowerChanged;

    public static void UnregisterCombatPowerChanged(Action onCombatPowerChanged) => Existing?._onCombatPowerChanged -= onCombatPowerChanged;

    protected override bool OnPreInit()
    {
        Remember(StatCalculator.CalculateCombatPower(), ReadStats());
        PopupManager.OnShowPopup += OnShowPopup;
        PopupManager.OnHidePopup += OnHidePopup;
        return true;
    }

    protected override void OnRelease()
    {
        PopupManager.OnShowPopup -= OnShowPopup;
        PopupManager.OnHidePopup -= OnHidePopup;
        _coWait?.Stop();
        _toastView.Alive()?.Object.Destroy();
    }

    /// <summary>What is still being read would lie on its buttons.</summary>
    private void OnShowPopup(IPopup popup)
    {
        if (_toastView.Exists())
            _toastView.PutStatsBelow(UsualHeight(_toastView));
    }

    /// <summary>
    /// Where a page had it, the main screen has its counters and buttons. What is shown next, as the statue is, needs the middle for itself.
    /// </summary>
    private void OnHidePopup(IPopup popup)
    {
        if (_toastView.Exists() && !PopupManager.HasShowing && !GlobalScheduler.HasSchedule)
            _toastView.Put(DEFAULT_COMBAT_POWER_TOAST_Y_POS);
    }

    private IEnumerator CoShow(EPlayerScreenState state, float? y, float? backgroundHeight, Vector2? backgroundPivot)
    {
        yield return CoroutineUtil.WaitForSeconds(DEBOUNCE_DELAY);
        var (oldPower, power, stats) = (_prevCombatPower, StatCalculator.CalculateCombatPower(), ReadStats());
        var differences = Compare(_prevStats, stats);
        Remember(power, stats);
        if (state == EPlayerScreenState.Start || MathF.Abs(power - oldPower) < COMPARISON_TOLERANCE)
            yield break;
        if (!_toastView.Exists())
            _toastView = Overlay.Make<CombatStatToastView>(TOAST_RESOURCE_PATH);
        if (_toastView.Exists())
            _toastView.ShowAllToasts(
                oldPower,
                power,
                differences,
                new CombatPowerToast.Place(y ?? UsualHeight(_toastView), backgroundHeight, backgroundPivot),
                areStatsBelow: y is null || state == EPlayerScreenState.StatueGradeUp
            );
        else
            Logger.Error(nameof(CoShow), "[CombatStatToastViewManager] ToastView is not initialized");
    }

    private static float UsualHeight(CombatStatToastView view) =>
        PopupManager.HasShowing ? view.Object.Rect!.Height / 2 - BELOW_TOP_OF_PAGE : DEFAULT_COMBAT_POWER_TOAST_Y_POS;

    private void Remember(float power, OrderedDictionary<int, CombatStatInfo> stats)
    {
        (_prevCombatPower, _prevStats) = (power, stats);
        Guard.TellAll(_onCombatPowerChanged);
    }

    /// <summary>
    /// Only what counts for the player's power. Each source gives what its page has promised, whatever the figure makes of it.
    /// </summary>
    internal static OrderedDictionary<int, CombatStatInfo> ReadStats()
    {
        var stats = new OrderedDictionary<int, CombatStatInfo>();
        var groups = StatCalculator.GetPlayerStatDetailGroup();
        if (groups.Find(static group => group.Category == EPlayerStatCalculateCategory.Player) is not { } player)
            return stats;
        foreach (var set in player.StatDetails.Values)
        {
            if (!set.IsCombatPowerStat)
                continue;
            var sum = stats.GetValueOrDefault(set.StatParam) with { StatName = set.LocaleName };
            foreach (var detail in set.StatInfos)
            {
                if (!detail.IsValid)
                    continue;
                if (detail.ValueUnit == EValueUnit.Value)
                    sum = sum with { Additive = sum.Additive + detail.Value };
                else
                    sum = sum with { Multiplicative = sum.Multiplicative + detail.Value };
            }
            stats[set.StatParam] = sum;
        }
        return stats;
    }

    internal static List<CombatStatInfo> Compare(OrderedDictionary<int, CombatStatInfo> old, OrderedDictionary<int, CombatStatInfo> now)
    {
        var differences = new List<CombatStatInfo>();
        foreach (var (id, stat) in now)
            differences.Add(stat - old.GetValueOrDefault(id));
        foreach (var (id, stat) in old)
            if (!now.ContainsKey(id))
                differences.Add(default(CombatStatInfo) - stat);
        differences.RemoveAll(static stat =>
            MathF.Abs(stat.Additive) < COMPARISON_TOLERANCE && MathF.Abs(stat.Multiplicative) < COMPARISON_TOLERANCE
        );
        return differences;
    }
}
