/*
 * Draws the pieces of the mission center: the button with its red dot, the row of a mission, a
 * reward over the bar, and the bar itself. The pieces are handed definitions and states, and
 * report clicks through delegates without changing the save themselves. MissionCenterProgress owns
 * its reward rows and turns points into the fill of the bar. Its Init has to come before SetPoint,
 * which needs the track, and SetPoint before LightReached, which goes by DisplayedPoint.
 */
using System.Globalization;

namespace Tallgrove.Progress;

/// <summary>Leads to today's missions.</summary>
public sealed partial class MissionCenterBtnView : IngameButtonBase<MissionCenterBtnView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback, Func<bool> onCheckReddot)
        : IngameButtonContextBase(onClickCallback, null, null)
    {
        public Func<bool> OnCheckReddot => onCheckReddot;
    }

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.RightTop;
    public override int RowIndex => 1;
    public override int ColIndex => 4;
    public override int PriorityOnStacked => 0;

    /// <summary>
    /// The callback is asked on each call and the answer is not kept, so this has to be called
    /// again when something changes. Without a context the dot is off.
    /// </summary>
    public void Refresh() => SetActiveRedDot(Context?.OnCheckReddot() ?? false);
}

/// <summary>What to do today, and how many points it brings.</summary>
public sealed partial class MissionCenterMission : UIBase
{
    [Set]
    private Image _progressBar = null!;

    [Set]
    private RectTransform _rewardIconRTF = null!;
    private Action<MissionCenterMission>? _onClickGetButton;

    public MissionCenterMissionDef Def { get; private set; } = null!;
    public EMissionState CurrentState { get; private set; }
    public RectTransform RewardIconRTF => _rewardIconRTF;

    public void Set(MissionCenterMissionDef def, EMissionState state, int progress, Action<MissionCenterMission> onClickGetButton)
    {
        (Def, CurrentState, _onClickGetButton) = (def, state, onClickGetButton);
        // Capped before both the text and the bar use it: 7 of 5 is shown as 5/5 with a full bar.
        progress = Math.Min(progress, def.CompletionCondCount);
        TMP_RewardPoint.Text = def.RewardPointAmount.ToString(CultureInfo.InvariantCulture);
        TMP_MissionDesc.Text = StaticsQuestView.Get((int)def.CompletionCondTypeEnum) is { } view
            ? QuestHelper.Describe(view, def.CompletionCondTypeEnum, def.CompletionCondParam, def.CompletionCondCount)
            : "-";
        TMP_ProgressText.Text = $"{progress}/{def.CompletionCondCount}";
        // A count below 1 gives an empty bar, which avoids dividing by zero.
        _progressBar.FillAmount = def.CompletionCondCount < 1 ? 0 : (float)progress / def.CompletionCondCount;
        BTN_GetButton.Object.SetActive(state == EMissionState.Completable);
        GO_Dimmed.SetActive(state == EMissionState.InProgress);
        // Stays on for both InProgress and Completable, unlike BTN_GetButton, which is on only
        // when there is something to claim.
        GO_GetButton.SetActive(state != EMissionState.Completed);
        GO_CheckIcon.SetActive(state == EMissionState.Completed);
        GO_ClearDimmed.SetActive(state == EMissionState.Completed);
    }

    public override void OnButtonEvent(Button button)
    {
        // Goes by the state from the last Set, so the row has to be set again after a claim; until
        // then it would pass on another click.
        if (CurrentState == EMissionState.Completable)
            _onClickGetButton?.Invoke(this);
    }
}

/// <summary>A present over the bar.</summary>
public sealed partial class MissionCenterReward : UIBase
{
    [Set]
    private RewardSlot _rewardSlot = null!;

    public MissionCenterProgressDef Def { get; private set; } = null!;

    /// <summary>
    /// Does not touch the ready and taken markers. SetState has to follow, which the popup's view
    /// sees to by calling RefreshRewards after Init.
    /// </summary>
    public void Set(MissionCenterProgressDef def, Action<MissionCenterReward> onClick)
    {
        Def = def;
        _rewardSlot.Init(_ => onClick(this));
        _rewardSlot.Set(def.Reward);
    }

    public RewardSlot Slot => _rewardSlot;

    public void SetState(EProgressRewardState state)
    {
        GO_Ready.SetActive(state == EProgressRewardState.Claimable);
        GO_Taken.SetActive(state == EProgressRewardState.Claimed);
    }

    /// <summary>It can be taken now. False: it could before.</summary>
    public bool TryLight()
    {
        // The markers serve as the memory of what was lit. Once GO_Ready is on, later steps of the
        // animation get false, so a reward pulses and sounds once.
        if (GO_Ready.ActiveSelf || GO_Taken.ActiveSelf)
            return false;
        SetState(EProgressRewardState.Claimable);
        // The marker is already set at this point; only the pulse is left out when the object is
        // not active and enabled.
        if (IsActiveAndEnabled)
            StartRoutine(ItemController.Co_Pulse(Object));
        return true;
    }
}

/// <summary>The points of a day or a week: they fill the bar, and what hangs over it can be taken.</summary>
public sealed partial class MissionCenterProgress : UIBase
{
    private const string REWARD_PATH = "MissionCenter/MissionCenterReward";
    private const float UNLOCK_SFX_VOLUME = 0.35f;

    /// <summary>Where the presents hang, whatever they cost.</summary>
    private static readonly float[] PROGRESS_FILL_ANCHORS = [0, 0.14f, 0.32f, 0.5f, 0.68f, 0.86f, 1];

    [Set]
    private List<Label> _pointThresholdTexts = [];

    [Set]
    private Image _progressBar = null!;

    private Rows<MissionCenterReward>? _rewards;
    private IReadOnlyList<MissionCenterProgressDef> _track = [];
    /// <summary>
    /// The goal of the last stretch of the bar, beyond the last reward's threshold.
    /// </summary>
    private int _maxPoint;

    /// <summary>May run behind the player's points while they fly in.</summary>
    public int DisplayedPoint { get; private set; }

    /// <param name="maxPoint">All that can be earned.</param>
    public void Init(IReadOnlyList<MissionCenterProgressDef> track, int maxPoint, Action<MissionCenterReward> onClick)
    {
        (_track, _maxPoint) = (track, maxPoint);
        // Made on the first call only, since Init runs again with each refresh of the popup.
        _rewards ??= new Rows<MissionCenterReward>(Assets.Load<MissionCenterReward>(REWARD_PATH)!, RTF_ProgressRewards.Object);
        _rewards.Show(track, (reward, def) => reward.Set(def, onClick));
        // Labels beyond the end of the track are blanked, so that no threshold of a longer,
        // earlier track stays behind.
        for (var i = 0; i < _pointThresholdTexts.Count; i++)
            _pointThresholdTexts[i].Text = i < track.Count ? track[i].ProgressionPoint.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void RefreshRewards(MissionCenterInfo info)
    {
        foreach (var reward in _rewards?.Shown ?? [])
            reward.SetState(info.GetRewardState(reward.Def));
    }

    /// <summary>As the bar comes past them.</summary>
    public void LightReached()
    {
        // The threshold is tested first, so TryLight, which changes the markers, does not run for
        // a reward that the bar has yet to reach.
        foreach (var reward in _rewards?.Shown ?? [])
            if (reward.Def.ProgressionPoint <= DisplayedPoint && reward.TryLight())
                AudioHelper.PlaySFX(SoundData.BuyButtonShine, UNLOCK_SFX_VOLUME);
    }

    public void SetPoint(int point)
    {
        DisplayedPoint = point;
        TMP_PointText.Text = point.ToString(CultureInfo.InvariantCulture);
        _progressBar.FillAmount = CalcVisualProgress(point);
    }

    public void UpdateResetTimerText(TimeSpan left) => TMP_ResetTime.Text = left.GetFormattedTime();

    /// <summary>Between two presents the bar grows evenly.</summary>
    private float CalcVisualProgress(int point)
    {
        var (reached, anchor) = (0, 0f);
        // Takes one stretch for each reward and a last one up to _maxPoint, which is why i may
        // equal the count. The track has to be in rising order of points.
        for (var i = 0; i <= _track.Count; i++)
        {
            var goal = i < _track.Count ? _track[i].ProgressionPoint : _maxPoint;
            // Anchor 0 is the start of the bar, so reward i hangs at anchor i + 1. Rewards beyond
            // the table, and the stretch after the last reward, end at 1.
            var next = i < _track.Count && i + 1 < PROGRESS_FILL_ANCHORS.Length ? PROGRESS_FILL_ANCHORS[i + 1] : 1;
            // With thresholds 20 and 40, 30 points pass the first goal and land halfway between
            // anchors 0.14 and 0.32, at 0.23. Earlier goals are at or below point here, so goal -
            // reached is above zero for points from 0 up.
            if (point < goal)
                return float.Lerp(anchor, next, (float)(point - reached) / (goal - reached));
            (reached, anchor) = (goal, next);
        }
        return _track.Count == 0 ? 0 : 1;
    }
}
