/*
 * Draws the codex progress as a gauge with a chest, and plays the opening of that chest. Refresh
 * stores the progress and sets everything to closed; a tap then starts Co_OpenBox if the reward
 * can be claimed, and otherwise toggles the reward bubble. After the animation the callback from
 * Init runs. IsBoxOpening stays set beyond that, until the next Refresh or until the view is
 * disabled, so one chest cannot be opened twice in between.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Every step in the book brings the chest nearer. A tap on a closed one tells what is in it.</summary>
public sealed partial class CodexProgressView : UIBase
{
    private const float GAUGE_WIDTH_MAX = 445;
    private const float OPENING = 1.1f;
    private const float GAUGE_TIME = 0.7f;

    private static readonly int ANIM_HASH_BOX_OPEN = Animator.Hash("Open");
    private static readonly int ANIM_HASH_BOX_IDLE = Animator.Hash("Idle");

    [Set]
    private CodexRewardBubbleView _rewardBubbleView = null!;

    private CodexProgress? _progress;
    private Action? _onOpened;
    private Routine? _coGauge;

    public bool IsBoxOpening { get; private set; }

    public void Init(Action onOpened) => _onOpened = onOpened;

    public void Refresh(CodexProgress progress, bool immediately)
    {
        _progress = progress;
        IsBoxOpening = false;
        TMP_Progress.Text = string.Create(CultureInfo.InvariantCulture, $"{progress.CurCount}/{progress.CurGoalCount}");
        IMG_ProgressBoxHalo.Object.SetActive(progress.CanClaimReward);
        IMG_ProgressBox_Closed.Object.SetActive(true);
        IMG_ProgressBox_Open.Object.SetActive(false);
        AMT_Box.Play(ANIM_HASH_BOX_IDLE);
        _rewardBubbleView.SetRewards(progress.RewardInfos);
        // Starts from the width of this moment, so a gauge that is stopped halfway goes on from
        // there. 3 of 4 gives 445 * 0.75 = 333.75, and anything above the goal stays at 445.
        var (from, to) = (RTF_ProgressGauge.Width, GAUGE_WIDTH_MAX * Math.Clamp((float)progress.CurCount / progress.CurGoalCount, 0, 1));
        _coGauge?.Stop();
        // An inactive object cannot run a routine, so its gauge takes the final width directly.
        if (immediately || !Object.ActiveInHierarchy)
            RTF_ProgressGauge.Width = to;
        else
            _coGauge = StartRoutine(ViewUtil.Run(GAUGE_TIME, share => RTF_ProgressGauge.Width = float.Lerp(from, to, share)));
    }

    public override void OnButtonEvent(Button button)
    {
        if (_progress is not { CanClaimReward: true })
            _rewardBubbleView.Toggle();
        else if (!IsBoxOpening)
            StartRoutine(Co_OpenBox());
    }

    private IEnumerator Co_OpenBox()
    {
        IsBoxOpening = true;
        _rewardBubbleView.Hide();
        AudioHelper.PlaySFX(SoundData.Open_TreasureBox);
        AMT_Box.Play(ANIM_HASH_BOX_OPEN);
        // The step does nothing: this is only a wait while the opening plays.
        yield return ViewUtil.Run(OPENING, static _ => { });
        CurrencyHUD.SetSpreadPoint(new Vector3(AMT_Box.Object.Rect!.Centre, 0));
        _onOpened?.Invoke();
    }

    /// <summary>
    /// If the view goes away during the opening, the flag must not stay behind. It would block taps
    /// on the chest and the buttons of the popup around it.
    /// </summary>
    protected override void OnDisable() => IsBoxOpening = false;
}

/// <summary>What the chest holds.</summary>
public sealed partial class CodexRewardBubbleView : UIBase
{
    private static readonly int ANIM_HASH_IS_SHOW = Animator.Hash("isShow");

    [Set]
    private Animator _anim = null!;

    [Set]
    private RewardView _rewardView = null!;

    private Rows<RewardView>? _rewardViews;

    public void SetRewards(IEnumerable<RewardInfo> rewards)
    {
        (_rewardViews ??= new Rows<RewardView>(_rewardView)).Show(rewards, static (view, reward) => view.Set(reward));
        // Each Refresh of the chest comes through here, so it also closes a bubble that was open.
        Hide();
    }

    public void Toggle()
    {
        // Hide switches the object off without touching the bool, so the bool alone does not tell
        // whether the bubble is seen.
        if (Object.ActiveSelf && _anim.GetBool(ANIM_HASH_IS_SHOW))
        {
            // The object stays on, so that the animator can still play the way out.
            _anim.SetBool(ANIM_HASH_IS_SHOW, false);
            return;
        }
        Object.SetActive(_rewardViews is { Shown.Count: > 0 });
        _anim.SetBool(ANIM_HASH_IS_SHOW, true);
    }

    public void Hide() => Object.SetActive(false);
}
