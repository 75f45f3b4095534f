/*
 * Shows a timed banner when the statue's grade rises. Each view's public Play passes its times and
 * a callback that fills the texts to GradeBanner.Play, which starts one coroutine: wait, show,
 * fade in, stay, fade out, hide, then doneCallback. The field view starts over when called again,
 * while the popup view ignores calls until its banner is over.
 */
using System.Collections;

namespace Tallgrove.Allies;

/// <summary>A banner over everything that names the statue's new grade, stays for a moment and goes.</summary>
public abstract class GradeBanner : UIBase
{
    private Routine? _coPlay;

    /// <summary>
    /// True from the call of Play on, so also during the delay, when nothing is visible yet.
    /// </summary>
    public bool IsPlaying => _coPlay is { IsOver: false };

    protected abstract CanvasGroup Group { get; }

    public void Hide()
    {
        Release();
        Object.SetActive(false);
    }

    /// <summary>
    /// Stops the routine but leaves Object as it is, perhaps half faded; Hide also switches it off.
    /// Neither calls doneCallback.
    /// </summary>
    public void Release() => App.ReleaseCoroutine(ref _coPlay);

    /// <param name="onSeen">When it begins to show.</param>
    protected void Play(float delay, float fadeTime, float stayTime, Action onSeen, Action? doneCallback)
    {
        Object.SetActive(false);
        App.SwapCoroutine(ref _coPlay, Co_Play(delay, fadeTime, stayTime, onSeen, doneCallback));
    }

    private IEnumerator Co_Play(float delay, float fadeTime, float stayTime, Action onSeen, Action? doneCallback)
    {
        yield return CoroutineUtil.WaitForSeconds(delay);
        Object.SetActive(true);
        onSeen();
        yield return ViewUtil.Co_SetAlpha(Group, 0, 1, fadeTime);
        yield return CoroutineUtil.WaitForSeconds(stayTime);
        yield return ViewUtil.Co_SetAlpha(Group, 1, 0, fadeTime);
        Object.SetActive(false);
        // Cleared before the callback, so a callback that calls Play again finds IsPlaying false
        // and its new routine is not overwritten.
        _coPlay = null;
        doneCallback?.Invoke();
    }
}

/// <summary>In the field: the star that was earned, and what it gives.</summary>
public sealed partial class GradeUpView : GradeBanner
{
    private const float FADE_TIME = 0.2f;
    private const float STAY_TIME = 3;
    private const float STAT_TEXT_DELAY = 0.25f;
    private const float STAT_VALUE_CHANGE_DELAY = 0.75f;
    private const float BELOW_STATS = -390;

    [Set]
    private List<PlayerStatText> _statTexts = [];

    protected override CanvasGroup Group => CVG_Self;

    public void Play(int grade, int starCount, int totalStarCount, List<StatInfo> changes, float delay, Action? doneCallback = null) =>
        Play(
            delay,
            FADE_TIME,
            STAY_TIME,
            () =>
            {
                TMP_Title.Text = LocaleKey.GRADE_UP.Locale(grade);
                CombatStatToastViewManager.TryShow(EPlayerScreenState.StatueGradeUp, BELOW_STATS);
                // With 3 of 5 stars, entries 0 to 4 show, 0 to 2 are lit, and only entry 2 is
                // enabled.
                for (var i = 0; i < LIST_AMT_Star.Count; i++)
                {
                    LIST_AMT_Star[i].Object.SetActive(i < totalStarCount);
                    LIST_GO_Star[i].SetActive(i < starCount);
                    LIST_AMT_Star[i].Enabled = i == starCount - 1; // the new one jumps in
                }
                // Stats that did not rise are left out, and those beyond the number of texts are
                // not shown. Each text starts 0.25 s after the one before, so the third starts at
                // 0.5 s.
                var grown = changes.FindAll(static change => change.Stat_Change > 0);
                for (var i = 0; i < _statTexts.Count; i++)
                {
                    _statTexts[i].Object.SetActive(i < grown.Count);
                    if (i < grown.Count)
                        _statTexts[i].Show(grown[i], STAT_TEXT_DELAY * i, STAT_VALUE_CHANGE_DELAY);
                }
            },
            doneCallback
        );
}

/// <summary>On the statue's own page, which already says what it gives.</summary>
public sealed partial class GradeUpOnStatuePopupView : GradeBanner
{
    private const float FADE_TIME = 0.3f;
    private const float SHOW_TIME = 2;
    private const float COMBAT_STAT_TOAST_Y_POS = 255;

    protected override CanvasGroup Group => CVG_Self;

    public void Play(int grade, float delay, Action? doneCallback = null)
    {
        // A call during a running banner is dropped along with its doneCallback, so a caller must
        // not count on being called back.
        if (!IsPlaying)
            Play(
                delay,
                FADE_TIME,
                SHOW_TIME,
                () =>
                {
                    TMP_Title.Text = LocaleKey.GRADE_UP.Locale(grade);
                    CombatStatToastViewManager.TryShow(EPlayerScreenState.StatuePopup, COMBAT_STAT_TOAST_Y_POS);
                },
                doneCallback
            );
    }
}
