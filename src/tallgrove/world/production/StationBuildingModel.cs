/*
 * Shows one station: the liquid in its glass, the scientist, the brewing timer and a mark for what
 * is waiting. Refresh chooses at most one mark from the building's state. PlayQuestReward and
 * PlayRefineReward hide the marks and run timed steps through one shared OneShow, and while that
 * plays Refresh does nothing, so it must be called again after the show to bring a mark back.
 * GeneratorBuildingRefineTimerView writes the remaining time.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>A glass that fills, somebody who minds it, and a mark that says what it waits for.</summary>
public sealed class StationBuildingModel : BuildingModel
{
    private const float BOUNCE_MACHINE_TIME = 0.33f;
    private const float START_LIQUID_TIME = 0.85f;
    private const float END_LIQUID_TIME = 0.8f;
    private const float REFINE1_PLAY_TIME = 1.2f;
    /// <summary>
    /// Keeps both scales above zero when the glass is empty or full, and when the fill curve
    /// overshoots.
    /// </summary>
    private const float MIN_LIQUID = 0.01f;

    private static readonly int FILLUP_ANIM_KEY = Animator.Hash("FillUp");
    private static readonly int REFINE_ANIM_KEY = Animator.Hash("Refine");

    [Set]
    private SceneObject? _liquidTf = null;

    [Set]
    private SceneObject? _glassTf = null;

    [Set]
    private SceneObject? _scientist = null;

    [Set]
    private SceneObject? _speechBubbleViewPoint = null;

    [Set]
    private WorldView? _timerView = null;

    [Set]
    private SceneObject? _checkMarkGo = null;

    [Set]
    private SceneObject? _exclamationMarkGo = null;

    [Set]
    private SceneObject? _questionMarkGo = null;

    /// <summary>
    /// Rises to 1.06 at 70 percent of the time and settles back to 1, so the liquid swells past its
    /// goal. From 0.5 to 1 the peak is 0.5 + 0.5 * 1.06 = 1.03, and the glass part, at -0.03, is
    /// held at MIN_LIQUID.
    /// </summary>
    [Set]
    private Curve _fillUpAnimCurve = new(new CurveKey(0, 0), new CurveKey(0.7f, 1.06f), new CurveKey(1, 1));

    private OneShow? _show;

    public SceneObject? SpeechBubbleViewPoint => _speechBubbleViewPoint.Alive();

    /// <param name="remaining">None: nothing brews.</param>
    public void ShowTimer(TimeSpan? remaining)
    {
        if (!_timerView.Exists())
            return;
        _timerView.Object.SetActive(remaining is not null);
        if (remaining is { } time)
            (_timerView.View as GeneratorBuildingRefineTimerView).Alive()?.Show(time);
    }

    public void SetActiveScientist(bool isActive) => _scientist.Alive()?.SetActive(isActive);

    /// <summary>0: empty. 1: to the brim.</summary>
    public void SetLiquid(float percent)
    {
        // At 0 the liquid is hidden, because the minimum scale would otherwise leave a thin layer.
        _liquidTf.Alive()?.SetActive(percent > 0);
        _liquidTf.Alive()?.LocalScale = new Vector3(1, MathF.Max(percent, MIN_LIQUID), 1);
        // The empty part of the glass is the rest: 0.25 liquid leaves 0.75.
        _glassTf.Alive()?.LocalScale = new Vector3(1, MathF.Max(1 - percent, MIN_LIQUID), 1);
    }

    /// <summary>What waits there: something to take, something that goes on, or something to do.</summary>
    public void Refresh(GeneratorBuildingInfo building)
    {
        if (_show is { IsPlaying: true })
            return;
        // The first match wins, so the order counts. A station that is inactive, finished or
        // brewing shows nothing, even if a quest could be rewarded; a reward comes before a quest
        // to start; the question mark takes what remains, including a station without a current
        // quest.
        var mark = building switch
        {
            { IsActivated: false } or { IsRewarded: true } or { IsRefining: true } => null,
            { IsRewardable: true } => _checkMarkGo,
            { CurrentCollection: { IsRewardable: true } or { IsColletable: true } } => _checkMarkGo,
            { CurrentCollection: { } quest } when GeneratorQuestManager.IsStartQuest(quest) => _exclamationMarkGo,
            _ => _questionMarkGo,
        };
        ShowMark(mark);
    }

    /// <param name="done">Once, also when another show takes its place.</param>
    public void PlayQuestReward(float from, float to, Action done) => Play(Co_QuestReward(from, to), done);

    public void PlayRefineReward(Action done) => Play(Co_RefineReward(), done);

    protected override void OnDisable() => _show?.End();

    private void ShowMark(SceneObject? mark)
    {
        // Switches the chosen mark on and the others off in one pass; null as the choice turns
        // them all off.
        foreach (var one in (ReadOnlySpan<SceneObject?>)[_checkMarkGo, _exclamationMarkGo, _questionMarkGo])
            one.Alive()?.SetActive(one == mark);
    }

    private void Play(IEnumerator steps, Action done)
    {
        // Must happen here, since Refresh leaves the marks alone while the show plays.
        ShowMark(null);
        (_show ??= new OneShow(this)).Play(steps, done);
    }

    /// <summary>
    /// Lasts 1.98 seconds, of which the liquid moves during the last 0.8.
    /// </summary>
    private IEnumerator Co_QuestReward(float from, float to)
    {
        SetLiquid(from);
        Anim.Alive()?.SetTrigger(FILLUP_ANIM_KEY);
        yield return CoroutineUtil.WaitForSeconds(BOUNCE_MACHINE_TIME);
        AudioHelper.PlaySFX(SoundData.GQ_Station2);
        yield return CoroutineUtil.WaitForSeconds(START_LIQUID_TIME);
        AudioHelper.PlaySFX(SoundData.GQ_Station3);
        yield return ViewUtil.Run(END_LIQUID_TIME, share => SetLiquid(float.Lerp(from, to, _fillUpAnimCurve.At(share))));
        // Ends on the exact goal, whatever share the last step was given.
        SetLiquid(to);
    }

    /// <summary>The glass empties into a jar.</summary>
    private IEnumerator Co_RefineReward()
    {
        // The scientist stays visible after this show; hiding is left to the caller through
        // SetActiveScientist.
        SetActiveScientist(true);
        _scientist.Alive()?.Get<Animator>()?.SetTrigger("Cheer");
        // The draining below counts down from 1, so starting full avoids a jump.
        SetLiquid(1);
        Anim.Alive()?.SetTrigger(REFINE_ANIM_KEY);
        AudioHelper.PlaySFX(SoundData.GQ_Jump);
        yield return CoroutineUtil.WaitForSeconds(REFINE1_PLAY_TIME);
        AudioHelper.PlaySFX(SoundData.GQ_Station2);
        AudioHelper.PlaySFX(SoundData.GQ_Station3);
        // Uses the same 1.2 seconds as the wait before it; with the closing 0.8 the whole show
        // takes 3.2.
        yield return ViewUtil.Run(REFINE1_PLAY_TIME, share => SetLiquid(1 - share));
        SetLiquid(0);
        AudioHelper.PlaySFX(SoundData.GQ_Station5);
        yield return CoroutineUtil.WaitForSeconds(END_LIQUID_TIME);
    }
}

/// <summary>How long a station still brews.</summary>
public sealed partial class GeneratorBuildingRefineTimerView : UIBase
{
    /// <summary>
    /// No running timer has -1 seconds left, so the first Show writes its text even at 0.
    /// </summary>
    private int _shownSeconds = -1;

    public void Show(TimeSpan remaining)
    {
        // Fractions are cut off, 59.9 counting as 59, so frequent calls rewrite the text only when
        // the whole second changes.
        if ((int)remaining.TotalSeconds == _shownSeconds)
            return;
        _shownSeconds = (int)remaining.TotalSeconds;
        TMP_Time.Text = DateTimeHelper.GetFormattedTime_3Infos(remaining);
    }
}
