/*
 * Draws the present track of a hunt and plays the climb of its gauge after a claim. Init binds the
 * rows to the list and has to come before Show. Show and Refresh put gauge and rows at the given
 * step at once, while PlayDirection starts Co_Climb, which moves gauge, rows and list up to it.
 * _claimedIdx keeps the step last drawn as taken, so the climb knows where to start. The rows and
 * the claim-all button share one callback, which _canClaimAll blocks during a climb.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>A track of presents from bottom to top, with a gauge beside it that climbs over what was taken.</summary>
public sealed partial class HuntingProgressView : UIBase
{
    private const float CLAIM_ALL_FINISH_WAIT_TIME = 0.33f;
    private const float FOCUS_SECONDS = 1.5f;
    /// <summary>
    /// Lies above the top edge at 0, so the cut in SetGauge turns it into a gauge filled to the
    /// top.
    /// </summary>
    private const float FULL = 500;

    private static readonly int HIDE_ANI_HASH = Animator.Hash("Hide");

    [Set]
    private HuntingProgressionView _elementView = null!;

    [Set]
    private ScrollView _scrollRect = null!;

    [Set]
    private IndependentGemHUD _gemHud = null!;

    [Set]
    private float _speed = 10000;

    [Set]
    private Curve _curve = new(new(0, 0), new(1, 1));

    private RecyclingScrollView<HuntingProgressionView, ProgressionViewData>? _recyclingScrollView;
    private IReadOnlyList<ProgressionViewData> _progressionList = [];
    private Action? _onClickTab;
    private Action? _onClickClaimAll;
    private bool _canClaimAll = true;
    private int _claimedIdx = -1;

    public void Init(IReadOnlyList<ProgressionViewData> progressionList, Action onClickClaimAll, Action onClickTab)
    {
        (_progressionList, _onClickClaimAll, _onClickTab) = (progressionList, onClickClaimAll, onClickTab);
        _recyclingScrollView = new(_scrollRect, _elementView);
        _recyclingScrollView.Init(progressionList, OnInitScrollViewElement, isTopDown: false);
    }

    public void Release() => _recyclingScrollView?.Release();

    private void OnInitScrollViewElement(HuntingProgressionView row)
    {
        row.OnClickClaim += OnClickClaimAll;
        row.OnPlayClaimDirection += PlayGemHudFx;
    }

    private void PlayGemHudFx(int gems, Vector3 worldPosition)
    {
        _gemHud.SetSpreadPoint_FromUI(worldPosition);
        _gemHud.AddValue(gems, useSkipAnim: false);
    }

    // ---- as it stands

    public void Show(int claimedIdx, int claimableIdx, bool scrollToFocus)
    {
        Object.SetActive(true);
        _canClaimAll = true; // the page may have gone while the gauge climbed
        Refresh(claimedIdx, claimableIdx);
        if (_recyclingScrollView is not { } list || !scrollToFocus)
            return;
        list.SetFocusAtLast();
        // Aims at the highest step that can be taken, or at the one after the last taken. With 10
        // steps, 2 and 5 give 5, while 9 and 9 give 10, which is cut to 9.
        list.SetFocusGradually(Math.Min(Math.Max(claimedIdx + 1, claimableIdx), _progressionList.Count - 1), FOCUS_SECONDS);
    }

    /// <summary>One step alone is taken in its own row.</summary>
    public void Refresh(int claimedIdx, int claimableIdx)
    {
        _claimedIdx = claimedIdx;
        _gemHud.Refresh(useSkipAnim: true);
        SetGauge(GetLevel(claimedIdx));
        _recyclingScrollView?.RefreshAll();
        AMT_ClaimAll.Rebind();
        // One button for all is worth showing from two open steps on: taken 2 and claimable 4
        // leave steps 3 and 4, claimable 3 leaves one.
        AMT_ClaimAll.Object.SetActive(claimableIdx - claimedIdx > 1);
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>
    /// The last step needs no row position. An empty track ends here too, since -1 &gt;= -1, so the
    /// list is not asked.
    /// </summary>
    private float GetLevel(int idx) => idx >= _progressionList.Count - 1 ? FULL : _recyclingScrollView!.GetYCenterPos(idx);

    private void SetGauge(float level) => RTF_GaugeFill.OffsetMax = RTF_GaugeFill.OffsetMax with { Y = Math.Min(level, 0) };

    // ---- while it is taken

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Tab)
            _onClickTab?.Invoke();
        else
            OnClickClaimAll();
    }

    private void OnClickClaimAll()
    {
        if (!_canClaimAll)
            return;
        _onClickClaimAll?.Invoke();
        AudioHelper.PlaySFX(SoundData.HE_ClaimAll);
    }

    public void PlayDirection(int claimedIdx, int claimableIdx, Action onDone)
    {
        if (claimedIdx == _claimedIdx)
            onDone();
        else
            StartRoutine(Co_Climb(claimedIdx, onDone));
        // Nothing is left to take, so the button goes while the gauge still climbs; Rebind in
        // Refresh undoes this.
        if (claimedIdx >= claimableIdx)
            AMT_ClaimAll.SetTrigger(HIDE_ANI_HASH);
    }

    private IEnumerator Co_Climb(int claimedIdx, Action onDone)
    {
        _canClaimAll = false;
        var list = _recyclingScrollView!;
        // Starts no lower than the visible bottom and no higher than the centre, so no time goes
        // into a stretch out of sight.
        var start = Math.Min(Math.Max(GetLevel(_claimedIdx), list.MinVisibleYPos), list.CenterYPos);
        // The level runs on to the centre of the next row, or to the top at 0 after the last step,
        // because half of a row's marker lies above its centre. The gauge itself stops at the
        // centre of the row taken.
        var (end, gauge) = (claimedIdx >= _progressionList.Count - 1 ? 0 : GetLevel(claimedIdx + 1), Math.Min(GetLevel(claimedIdx), 0));
        yield return ViewUtil.Run(
            Math.Max(end - start, 0) / _speed,
            share => Climb(list, float.Lerp(start, end, Math.Clamp(_curve.At(share), 0, 1)), gauge)
        );
        Climb(list, end, gauge);
        // Rows without a view were not reached by UpdateDirection, so their data is brought to
        // Claimed here.
        foreach (var data in _progressionList)
            if (data.Idx <= claimedIdx)
                data.ViewState = ProgressionViewData.EState.Claimed;
        _claimedIdx = claimedIdx;
        yield return CoroutineUtil.WaitForSecondsUnscaled(CLAIM_ALL_FINISH_WAIT_TIME);
        _gemHud.Refresh(useSkipAnim: false); // from rows that nobody sees none have flown
        _canClaimAll = true;
        onDone();
    }

    private void Climb(RecyclingScrollView<HuntingProgressionView, ProgressionViewData> list, float level, float highest)
    {
        SetGauge(Math.Min(level, highest));
        foreach (var row in list.ElementViews)
            row.UpdateDirection(Math.Min(level, highest + row.Height / 2));
        // The list follows upwards only; a centre already above the level stays where it is.
        if (list.CenterYPos < level)
            list.SetYCenter(level);
    }
}
