/*
 * Shows a change of combat power and, near it, the stats that changed. ShowAllToasts places and
 * plays the power banner, then starts CoShowStats, which fills a fixed list of sub toasts slot by
 * slot, risen stats first, with texts from TextsOf. Each sub toast then moves and fades in a
 * routine of its own. The banner has to be shown before the stats are placed, because its
 * background height decides Overhang and so where they lie.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The new power, and below it each stat that has changed: first what has risen.</summary>
public sealed partial class CombatStatToastView : UIBase
{
    private const float SUB_TOAST_DELAY = 0.05f;
    private const float STATS_BELOW_POWER = 82;

    [Set]
    private CombatPowerToast _combatPowerToast = null!;

    [Set]
    private List<PlayerStatSubToast> _playerStatSubToasts = [];

    private Routine? _coSubToasts;
    /// <summary>
    /// Where the layout has the stats. It is read on the first ShowAllToasts, before PutStatsBelow
    /// moves them; later it would give a shifted height.
    /// </summary>
    private float? _usualHeight;

    public bool IsShowing => _combatPowerToast.IsShowing;

    /// <param name="areStatsBelow">The stats go with the power, and leave a page's buttons free. Else they stay where the layout has
    /// them.</param>
    public void ShowAllToasts(
        float prevCombatPower,
        float newCombatPower,
        List<CombatStatInfo> statDifferences,
        CombatPowerToast.Place place,
        bool areStatsBelow
    )
    {
        _usualHeight ??= RTF_Stats.AnchoredPosition.Y;
        _combatPowerToast.Show(prevCombatPower, newCombatPower, place);
        // Overhang is read after Show, which sets the background height. With the stats below, a
        // place.Y of -210 and an Overhang of 10 give -210 - 10 - 82 = -302. Otherwise the 82 added
        // here is taken off again in PutStatsBelow, which leaves the usual height less Overhang.
        PutStatsBelow((areStatsBelow ? place.Y : _usualHeight.Value + STATS_BELOW_POWER) - _combatPowerToast.Overhang);
        // An older run still handing out slots would write over those of the new one.
        _coSubToasts?.Stop();
        _coSubToasts = StartRoutine(CoShowStats(statDifferences));
    }

    /// <summary>While it is being read.</summary>
    public void Put(float power)
    {
        _combatPowerToast.Put(power);
        PutStatsBelow(power - _combatPowerToast.Overhang);
    }

    public void PutStatsBelow(float power) =>
        RTF_Stats.AnchoredPosition = RTF_Stats.AnchoredPosition with { Y = power - STATS_BELOW_POWER };

    public void StopAllAnimations() => _coSubToasts?.Stop();

    private IEnumerator CoShowStats(List<CombatStatInfo> differences)
    {
        // Only a stat with a text in this direction uses up a slot. One with +3 points and +5 %
        // shows both in the same slot, 0.05 seconds apart; one with +3 points and -5 % takes a
        // slot in each pass. Once the slots run out, the remaining stats are dropped.
        var slot = 0;
        foreach (var isIncrease in (bool[])[true, false])
        {
            foreach (var stat in differences)
            {
                if (slot == _playerStatSubToasts.Count)
                    yield break;
                var isShown = false;
                foreach (var text in TextsOf(stat, isIncrease))
                {
                    _playerStatSubToasts[slot].Show(stat.StatName, text, isIncrease);
                    yield return CoroutineUtil.WaitForSeconds(SUB_TOAST_DELAY);
                    isShown = true;
                }
                slot += isShown ? 1 : 0;
            }
        }
    }

    /// <summary>The points, and then the share in their place. None: it did not go that way.</summary>
    internal static IEnumerable<string> TextsOf(CombatStatInfo stat, bool isIncrease)
    {
        // Lets one test serve both ways: for a decrease, -3 * -1 = 3 passes; for an increase, -3 *
        // 1 fails.
        var sign = isIncrease ? 1 : -1;
        if (stat.Additive * sign > CombatStatToastViewManager.COMPARISON_TOLERANCE)
            yield return FormatStatDifference(stat.Additive, isPercent: false);
        if (stat.Multiplicative * sign > CombatStatToastViewManager.COMPARISON_TOLERANCE)
            yield return FormatStatDifference(stat.Multiplicative, isPercent: true);
    }

    internal static string FormatStatDifference(float value, bool isPercent)
    {
        var plus = value > 0 ? "+" : "";
        if (!isPercent)
            return MathF.Abs(value) < 1 ? plus + value.ToString("F2", CultureInfo.InvariantCulture) : plus + value.RoundWithUnit();
        var percent = MathF.Round(value * 100, 2); // a hundredth more than 14 % is 0.99999
        // Small shares keep more decimals, so as not to read as zero: 0.05 gives +5%, 0.005 gives
        // +0.5% and 0.0005 gives +0.05%.
        var format =
            MathF.Abs(percent) >= 1 ? "F0"
            : MathF.Abs(percent) >= 0.1f ? "F1"
            : "F2";
        return $"{plus}{percent.ToString(format, CultureInfo.InvariantCulture)}%";
    }
}

/// <summary>The player's power, old and new.</summary>
public sealed partial class CombatPowerToast : ChangeBanner
{
    /// <summary>
    /// The layout's own values, kept by the first Show before it overwrites them, so that a Place
    /// without height or pivot brings them back.
    /// </summary>
    private (float Height, Vector2 Pivot)? _background;
    private bool _hasDecimals;

    /// <summary>How far its board hangs below the usual one.</summary>
    public float Overhang => RTF_Background.Height - Object.Rect!.Height;

    /// <param name="Y">From the middle of the screen.</param>
    /// <param name="BackgroundHeight">None: the layout's own, as with the pivot.</param>
    public readonly record struct Place(float Y, float? BackgroundHeight, Vector2? BackgroundPivot);

    public void Show(float prevCombatPower, float newCombatPower, Place place)
    {
        // Set before Play, as TextOfChange depends on it: a change of 0.256 is then rounded to
        // 0.26 instead of going through TextOf.
        _hasDecimals = MathF.Abs(newCombatPower - prevCombatPower) < 1;
        var (height, pivot) = _background ??= (RTF_Background.Height, RTF_Background.Pivot);
        (RTF_Background.Height, RTF_Background.Pivot) = (place.BackgroundHeight ?? height, place.BackgroundPivot ?? pivot);
        Put(place.Y);
        Play(prevCombatPower, newCombatPower);
    }

    public void Put(float y) => Object.Rect!.AnchoredPosition = Object.Rect.AnchoredPosition with { Y = y };

    protected override string TextOf(float value) => value.RoundWithUnit().ToString();

    protected override string TextOfChange(float change) =>
        _hasDecimals ? (MathF.Round(change * 100) / 100).ToStringWithUnit() : TextOf(change);
}

/// <summary>One stat and its change: it rises with what has risen.</summary>
public sealed partial class PlayerStatSubToast : UIBase
{
    private const float SUB_TOAST_MOVE_TIME = 0.5f;
    private const float MOVE_DISTANCE = 20;
    private const float ALPHA_ACCELERATION = 2;

    [Set]
    private CanvasGroup _CVGSelf = null!;

    [Set]
    private Curve _showCurve = null!;

    [Set]
    private Curve _hideCurve = null!;

    private Routine? _coShow;
    private Vector2? _originPosition;

    public void Show(string name, string value, bool isIncrease)
    {
        TMP_StatText.Text = $"{name} {value}";
        TMP_StatText.Colour = isIncrease ? ChangeBanner.INCREASE_COLOR : ChangeBanner.DECREASE_COLOR;
        _coShow?.Stop();
        _coShow = StartRoutine(CoShow(isIncrease));
    }

    private IEnumerator CoShow(bool isIncrease)
    {
        var rect = Object.Rect!;
        // Kept from the first run, so that a later one does not start wherever a stopped run left
        // the text.
        var low = _originPosition ??= rect.AnchoredPosition;
        var way = new Vector2(0, MOVE_DISTANCE * (isIncrease ? 1 : -1));
        // A rise goes from low to low + 40, a fall from low + 40 to low. Both are at low + 20 when
        // the first half ends.
        var start = isIncrease ? low : low - way * 2;
        yield return ViewUtil.Run(
            SUB_TOAST_MOVE_TIME,
            share =>
            {
                rect.AnchoredPosition = start + way * share;
                _CVGSelf.Alpha = Math.Min(share * ALPHA_ACCELERATION, 1);
            },
            _showCurve
        );
        yield return ViewUtil.Run(
            SUB_TOAST_MOVE_TIME,
            share =>
            {
                // Goes on from start + way, where the first half ended, so there is no jump.
                rect.AnchoredPosition = start + way * (1 + share);
                _CVGSelf.Alpha = 1 - share;
            },
            _hideCurve
        );
    }
}
