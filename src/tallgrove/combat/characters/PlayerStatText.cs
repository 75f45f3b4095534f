/*
 * Shows stat changes in a banner that opens, stays a while and fades. PlayerStatView.Show drops
 * changes not worth showing and queues the rest; its coroutine waits one frame so that changes of
 * the same moment gather, then hands each to a PlayerStatText row. A row fades in with the old
 * figure and swaps it for the new one in a short swell. A change that comes while the banner is up
 * discards the current round and starts another.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>One figure that has changed: by how much, and what it is now.</summary>
public sealed partial class PlayerStatText : UIBase
{
    private const float SHOW_TIME = 0.3f;
    private const float VALUE_CHANGE_TIME = 0.1f;
    private const float VALUE_CHANGE_SCALE = 1.3f;

    /// <summary>
    /// Also decides which stats are shown at all: one without an entry is filtered out by the view.
    /// The names themselves serve only when no ability title is found.
    /// </summary>
    private static readonly Dictionary<EStatType, string> _statNameSet = new()
    {
        [EStatType.Damage] = "Power",
        [EStatType.Capacity] = "Capacity",
        [EStatType.Attack_Speed] = "ATK SPD",
        [EStatType.Critical_Chance] = "Crit Rate",
        [EStatType.Critical_Damage] = "Crit DMG",
        [EStatType.Attack_Count] = "ATK Count",
        [EStatType.Damage_Reduction] = "DMG RED",
        [EStatType.MaxHP] = "HP",
        [EStatType.Gun_Damage] = "Gun DMG",
        [EStatType.Gun_Speed] = "Gun SPD",
        [EStatType.Move_Speed] = "Speed",
        [EStatType.Exp_Up] = "Exp Up",
        [EStatType.HP_Regen] = "HP Regen",
        [EStatType.Meat_Acquisition_Up] = "Meat Gain",
    };

    [Set]
    private CanvasGroup _CVG_Self = null!;

    [Set]
    private RectTransform _RTF_Self = null!;
    private Routine? _coShow;

    public float Height => _RTF_Self.Height;

    public static bool IsAvailableStatType(EStatType type) => _statNameSet.ContainsKey(type);

    public void Show(StatInfo info, float delay, float valueChangeDelay)
    {
        if (!_statNameSet.TryGetValue(info.Type, out var name))
        {
            Log.Warning($"{info.Type}으로 할당된 문자열이 없습니다.");
            return;
        }
        TMP_Name.Text = StaticsAbility.GetDef(StatConvertHelper.ConvertToAbilityType(info.Type))?.TitleLocale.Locale() ?? name;
        IMG_Up.Object.SetActive(info.Stat_Change > 0);
        // A change of exactly 0 gets the down arrow and the colour of a decrease.
        IMG_Down.Object.SetActive(info.Stat_Change <= 0);
        TMP_StatChanged.Colour = info.Stat_Change > 0 ? ChangeBanner.INCREASE_COLOR : ChangeBanner.DECREASE_COLOR;
        // Percentages keep their sign and plain values lose it: -0.05 reads "-5%", while -3 reads
        // "3" beside the down arrow.
        TMP_StatChanged.Text = ToText(info.Unit == EValueUnit.Percent ? info.Stat_Change : MathF.Abs(info.Stat_Change), info.Unit);
        this.SwapCoroutine(ref _coShow, Co_Show(info, delay, valueChangeDelay));
    }

    /// <summary>
    /// Percentages are rounded to whole numbers, plain values cut down to two decimals: 0.153 gives
    /// "15%" and 2.347 gives "2.34".
    /// </summary>
    private static string ToText(float value, EValueUnit unit) =>
        unit == EValueUnit.Percent
            ? string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(value * 100)}%")
            : (MathF.Floor(value * 100) / 100).ToString(CultureInfo.InvariantCulture);

    private IEnumerator Co_Show(StatInfo info, float delay, float valueChangeDelay)
    {
        // The unit of the stat itself, not of the change: a percentage bonus can raise a stat that
        // is counted in plain numbers.
        var unit = PlayerStat.GetStatUnit(info.Type);
        // Alpha, figure and scale are set afresh, since an earlier run may have been cut off
        // halfway.
        _CVG_Self.Alpha = 0;
        TMP_StatFinal.Text = ToText(info.Stat_Prev, unit);
        SetValueScale(1);
        yield return CoroutineUtil.WaitForSeconds(delay);
        yield return ViewUtil.Run(SHOW_TIME, share => _CVG_Self.Alpha = share);
        yield return CoroutineUtil.WaitForSeconds(valueChangeDelay);
        yield return ViewUtil.Run(VALUE_CHANGE_TIME / 2, share => SetValueScale(float.Lerp(1, VALUE_CHANGE_SCALE, share)));
        // Swapped at the peak of the swell, between growing to 1.3 and shrinking back.
        TMP_StatFinal.Text = ToText(info.Stat_Final, unit);
        yield return ViewUtil.Run(VALUE_CHANGE_TIME / 2, share => SetValueScale(float.Lerp(VALUE_CHANGE_SCALE, 1, share)));
    }

    private void SetValueScale(float scale) => TMP_StatFinal.Object.LocalScale = new Vector3(scale, scale, 1);
}

/// <summary>Lists what has just changed, all changes of one moment together.</summary>
public sealed partial class PlayerStatView : UIBase
{
    private const float MIN_HEIGHT = 102;
    private const float STAY_TIME = 2;
    private const float SHOW_TIME = 0.2f;
    private const float SCROLL_TIME = 0.1f;
    private const float HIDE_TIME = 0.2f;
    private const float DELAY_PER_TEXT = 0.15f;

    [Set]
    private CanvasGroup _CVG_Self = null!;

    [Set]
    private List<PlayerStatText> _texts = [];

    [Set]
    private Curve _scrollAnimCurve = ViewUtil.ShowCurve;
    private readonly Queue<StatInfo> _viewInfoQueue = [];
    private Routine? _coShow;
    private bool _isShowing;

    public void Init() => GO_Content.SetActive(false);

    public void Show(StatInfo info)
    {
        if (!info.IsShow || info.Stat_Prev == info.Stat_Final || !PlayerStatText.IsAvailableStatType(info.Type))
            return;
        GO_Content.SetActive(true);
        if (_isShowing)
        {
            // Drops what found no row in the round being cut off, so that it does not turn up in
            // the new one.
            _viewInfoQueue.Clear();
            this.ReleaseCoroutine(ref _coShow);
            _isShowing = false;
        }
        _viewInfoQueue.Enqueue(info);
        // Further changes in the same frame find the coroutine waiting and only join the queue.
        if (_coShow is null or { IsOver: true })
            _coShow = StartRoutine(Co_Show());
    }

    private IEnumerator Co_Show()
    {
        _CVG_Self.Alpha = 0;
        yield return null; // what changes in the same moment belongs here too
        _isShowing = true;
        // Changes beyond the number of rows stay queued and are thrown away at the end.
        var count = Math.Min(_viewInfoQueue.Count, _texts.Count);
        // The minimum already holds the first row: three rows of height 40 would need 102 + 40 * 2
        // = 182.
        var height = MIN_HEIGHT + _texts[0].Height * (count - 1);
        for (var i = 0; i < _texts.Count; i++)
        {
            _texts[i].Object.SetActive(i < count);
            if (i < count)
                _texts[i].Show(_viewInfoQueue.Dequeue(), DELAY_PER_TEXT * (i + 1), DELAY_PER_TEXT * count);
        }
        // The curve is skipped at the end, so the background lands on its full height whatever the
        // curve's last value is.
        yield return ViewUtil.Run(SCROLL_TIME, share => RTF_Background.Height = height * (share < 1 ? _scrollAnimCurve.At(share) : 1));
        yield return ViewUtil.Run(SHOW_TIME, share => _CVG_Self.Alpha = share);
        // Grows with the rows, because the later ones start later: three rows stay for 0.45 + 2 =
        // 2.45 seconds.
        yield return CoroutineUtil.WaitForSeconds(DELAY_PER_TEXT * count + STAY_TIME);
        yield return ViewUtil.Run(HIDE_TIME, share => _CVG_Self.Alpha = 1 - share);
        (_isShowing, _coShow) = (false, null);
        _viewInfoQueue.Clear();
        GO_Content.SetActive(false);
    }
}
