/*
 * Shows a stat beside the value it will have after the next level, and counts up to that value
 * when the level is gained. Set stores the two numbers and Refresh draws them, but not while a
 * count runs; the routine draws them at its end and then calls back. The owner must therefore call
 * Set with the new numbers before that end, or the old stat comes back.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A number, and what the next level makes of it. In full, like all that grows: a letter would hide the difference.</summary>
public sealed partial class StatView : UIBase
{
    private const float CHANGE_STAT_TIME = 0.3f;
    private const float CHANGE_DONE_WAIT_TIME = 0.3f;
    private const int TICKS = 6;

    [Set]
    private bool _isChangeColor = false;

    [Set]
    private Colour _statColor = Colour.White;

    [Set]
    private Colour _addedStatColor = Colour.White;

    [Set]
    private ClipPlayer? _textAnim = null;

    private Routine? _coChangeStat;

    public int Stat { get; private set; }
    public int AddedStat { get; private set; }

    private bool IsCounting => _coChangeStat is { IsOver: false };

    /// <summary>Seen when it has counted to the end.</summary>
    public void Set(int stat, int addedStat)
    {
        (Stat, AddedStat) = (stat, addedStat);
        Refresh();
    }

    public void Refresh()
    {
        if (IsCounting)
            return;
        // Growth below 1 switches to the single label; otherwise 100 with 20 added shows 100 and
        // 120.
        var grows = AddedStat >= 1;
        TMP_Value.Object.SetActive(grows);
        TMP_AddedValue.Object.SetActive(grows);
        GO_Arraw.SetActive(grows);
        TMP_MaxValue.Object.SetActive(!grows);
        TMP_AddedValue.Text = (Stat + AddedStat).ToString(CultureInfo.InvariantCulture);
        Write(Stat, _statColor);
    }

    /// <summary>Counts up to what the level has brought.</summary>
    public void PlayLevelUpEffect(bool immediately, Action? doneCallback = null)
    {
        TMP_AddedValue.Text = "";
        if (immediately)
            Write(Stat + AddedStat, _addedStatColor);
        else
            this.SwapCoroutine(ref _coChangeStat, Co_ChangeStat(Stat, Stat + AddedStat, doneCallback));
    }

    public void ResetAnimationState()
    {
        // The count is released before Refresh, which would otherwise return without drawing.
        this.ReleaseCoroutine(ref _coChangeStat);
        _textAnim.Alive()?.Stop();
        foreach (var text in (ReadOnlySpan<Label>)[TMP_Value, TMP_AddedValue, TMP_MaxValue])
            text.Object.LocalScale = Vector3.One;
        Refresh();
    }

    private IEnumerator Co_ChangeStat(int from, int to, Action? doneCallback)
    {
        GO_Arraw.SetActive(false);
        var shown = from;
        for (var tick = 1; tick <= TICKS; tick++)
        {
            yield return CoroutineUtil.WaitForSeconds(CHANGE_STAT_TIME / TICKS);
            // From 100 to 120 the six ticks, 0.05 s apart, write 103, 107, 110, 113, 117 and 120.
            var next = (int)MathF.Round(from + (to - from) * (float)tick / TICKS);
            Write(next, _addedStatColor);
            // Small gains repeat a number: from 100 to 101 only the fourth tick pulses.
            if (next != shown)
                _textAnim.Alive()?.Play("Pulse");
            shown = next;
        }
        // Cleared while the routine still runs, since Refresh does nothing as long as IsCounting
        // holds; a Set during the wait is drawn at once.
        _coChangeStat = null;
        yield return CoroutineUtil.WaitForSeconds(CHANGE_DONE_WAIT_TIME);
        Refresh();
        doneCallback?.Invoke();
    }

    private void Write(int value, Colour colour)
    {
        // Refresh shows only one of these two labels, so both get the same text and it need not
        // matter here which one is seen.
        TMP_Value.Text = TMP_MaxValue.Text = value.ToString(CultureInfo.InvariantCulture);
        if (_isChangeColor)
            TMP_Value.Colour = TMP_MaxValue.Colour = colour;
    }
}

/// <summary>What a friend's company is worth in one stat.</summary>
public sealed partial class OwnershipEffectView : UIBase
{
    public void SetEffectValue(string effectValue) => TMP_EffectValue.Text = effectValue;
}
