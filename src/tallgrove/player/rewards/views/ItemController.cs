/*
 * Shows one reward slot with its marks and movements. Init connects the click, Show fills the slot
 * and sets the marks, and the animation methods are called after that, since Show first resets
 * whatever still moves. Appearing, unlocking and pulsing each keep their routine in a field, so
 * that Reset can stop them and put the look back. Disabling the item runs the same Reset.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>How a present stands with the player. None: it is only shown.</summary>
public enum ERewardItemState
{
    None = -1,
    NotReceived = 0,
    Received = 1,
}

/// <summary>A reward with its marks: locked, ready to take, taken. It flashes when it appears, and opens its lock.</summary>
public sealed partial class ItemController : UIBase
{
    private const float CLAIMABLE_EFFECT_SCALE = 1.2f;
    private const float CLAIMABLE_EFFECT_DURATION = 0.3f;
    private const float APPEAR_DURATION = 0.2f;
    private const float SHINE_WAY = 120;
    private const float PITCH_STEP = 0.03f;
    private const int TOP_GRADE = 5;
    private const string UNLOCK_STATE = "Open";

    [Set]
    private CanvasGroup _canvasGroup = null!;

    [Set]
    private RewardSlot _rewardSlot = null!;

    private Action<ItemController>? _onItemClick;
    private Routine? _coAppear;
    private Routine? _coUnlock;
    private Routine? _coPulse;

    public RewardSlot RewardSlot => _rewardSlot;
    public RewardInfo RewardInfo => _rewardSlot.RewardInfo;
    public float CanvasGroupAlpha
    {
        get => _canvasGroup.Alpha;
        set => _canvasGroup.Alpha = value;
    }

    public void Init(Action<ItemController>? onItemClick)
    {
        _onItemClick = onItemClick;
        // The slot's callback reads the field at the moment of the click, so clearing the field in
        // Release is enough to silence it.
        _rewardSlot.Init(_ => _onItemClick?.Invoke(this));
    }

    public void Release()
    {
        _onItemClick = null;
        _rewardSlot.Release();
    }

    public void Show(RewardInfo reward, ArrowDirection arrow = ArrowDirection.None)
    {
        // Must come first: a routine still running would write over the marks set below. Reset
        // also hides the sale background, so SetImgBackForPurchaseEnable has to be called after
        // Show.
        Reset();
        _rewardSlot.Set(reward, arrow);
        SetItemState(ERewardItemState.None, 0, isDimmed: false, isLock: false);
    }

    /// <param name="itemGrade">The colour of its slot.</param>
    /// <param name="isDimmed">Its time has not come.</param>
    /// <param name="isLock">Something else is missing.</param>
    public void Show(
        RewardInfo reward,
        int itemGrade,
        int subIconNum,
        ArrowDirection arrow,
        ERewardItemState itemState,
        bool isDimmed,
        bool isLock
    )
    {
        Reset();
        _rewardSlot.SetWithSlotColor(reward, itemGrade, subIconNum, arrow);
        // Mirrors the overlay for directions other than Left.
        RTF_DimmedRcvParent.Object.LocalScale = new Vector3(arrow == ArrowDirection.Left ? 1 : -1, 1, 1);
        SetItemState(itemState, itemGrade, isDimmed, isLock);
    }

    /// <summary>
    /// Sets the four marks from the state alone, without animation, so it can be called again
    /// whenever the state changes.
    /// </summary>
    public void SetItemState(ERewardItemState itemState, int itemGrade, bool isDimmed, bool isLock)
    {
        // Not yet taken and its time has come. Something missing does not count here: with isLock
        // the lock shows and the ready mark does not, yet a top-grade item keeps its stars.
        var isOpen = itemState == ERewardItemState.NotReceived && !isDimmed;
        // The isLock flag shows the lock in any state, while dimming does so only for a present
        // not yet received.
        IMG_Lock.Object.SetActive(isLock || itemState == ERewardItemState.NotReceived && isDimmed);
        GO_RcvReady.SetActive(isOpen && !isLock);
        GO_StarEffect.SetActive(isOpen && itemGrade == TOP_GRADE);
        GO_RcvComplete.SetActive(itemState == ERewardItemState.Received);
    }

    /// <summary>Something that is for sale.</summary>
    public void SetImgBackForPurchaseEnable(bool isEnabled) => IMG_BackForPurcahse.Object.SetActive(isEnabled);

    // ---- movements

    /// <summary>It is not seen until its flash.</summary>
    /// <param name="index">Which of several: each second one is heard, higher and higher.</param>
    public void ShowAppearAnimation(int index, float delay)
    {
        // Hidden at once and not in the routine, so that the item is already unseen during the
        // delay.
        CanvasGroupAlpha = 0;
        this.SwapCoroutine(ref _coAppear, Co_Appear(index, delay));
    }

    public void SkipShowAppearAnimation()
    {
        // Leaves the same look as a finished appearance, which is why Reset uses it too.
        this.ReleaseCoroutine(ref _coAppear);
        IMG_ShowGradation.Object.SetActive(false);
        CanvasGroupAlpha = 1;
    }

    public void ShowItemUnlockAnimation()
    {
        // A second call during a running unlock is ignored, and without a visible lock there is
        // nothing to open.
        if (_coUnlock is null or { IsOver: true } && IMG_Lock.Object.ActiveSelf)
            _coUnlock = StartRoutine(Co_Unlock());
    }

    public void ShowShineAnimation(float duration) => StartRoutine(Co_Shine(IMG_ShineParent, IMG_Shine, SHINE_WAY, duration));

    /// <summary>It has just become ready to take.</summary>
    public void ShowClaimableEffect()
    {
        // SetItemState may have left this mark off, and the pulse fades it in.
        GO_RcvReady.SetActive(true);
        this.SwapCoroutine(ref _coPulse, ViewUtil.Run(CLAIMABLE_EFFECT_DURATION, Pulse));
    }

    /// <summary>A light runs over something, left to right.</summary>
    public static IEnumerator Co_Shine(Image parent, Image shine, float way, float duration)
    {
        parent.Object.SetActive(true);
        yield return ViewUtil.Run(duration, share => shine.Object.Rect!.AnchoredPosition = new Vector2(float.Lerp(-way, way, share), 0));
        parent.Object.SetActive(false);
    }

    protected override void OnDisable() => Reset();

    /// <summary>Whatever moved stands still, and the lock is whole again.</summary>
    private void Reset()
    {
        SkipShowAppearAnimation();
        this.ReleaseCoroutine(ref _coPulse);
        // The end of a pulse is the look at rest: scale 1 and full opacity.
        Pulse(1);
        // Stopped before the lock is restored, or the routine could go on fading the ready mark.
        this.ReleaseCoroutine(ref _coUnlock);
        RestoreLock();
        IMG_BackForPurcahse.Object.SetActive(false);
        // A shine that is cut short does not reach its own last line, which would hide this.
        IMG_ShineParent.Object.SetActive(false);
    }

    /// <summary>Something swells for a moment.</summary>
    public static IEnumerator Co_Pulse(SceneObject thing) => ViewUtil.Run(CLAIMABLE_EFFECT_DURATION, share => Swell(thing, share));

    private static void Swell(SceneObject thing, float share)
    {
        // Half a sine wave: scale 1 at share 0, 1.2 at 0.5, and 1 again at 1.
        var scale = 1 + (CLAIMABLE_EFFECT_SCALE - 1) * MathF.Sin(MathF.PI * share);
        thing.LocalScale = new Vector3(scale, scale, 1);
    }

    private void Pulse(float share)
    {
        Swell(RTF_BtnClick.Object, share);
        CVG_RcvReady.Alpha = share;
    }

    private IEnumerator Co_Appear(int index, float delay)
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(delay);
        // Index 0 sounds at pitch 1, 1 is silent, 2 sounds at 1.06 and 4 at 1.12.
        if (index % 2 == 0)
            AudioHelper.PlaySFX(SoundData.LP_Reward, pitch: 1 + index * PITCH_STEP);
        IMG_ShowGradation.Object.SetActive(true);
        IMG_ShowGradation.Colour = IMG_ShowGradation.Colour.WithAlpha(1);
        yield return ViewUtil.Run(
            APPEAR_DURATION,
            share => IMG_ShowGradation.Object.LocalScale = new Vector3(float.Lerp(0.8f, 1.2f, share))
        );
        // The item appears while the flash covers it at its largest and most opaque; the flash
        // then fades off it.
        CanvasGroupAlpha = 1;
        yield return ViewUtil.Run(APPEAR_DURATION, share => IMG_ShowGradation.Colour = IMG_ShowGradation.Colour.WithAlpha(1 - share));
        IMG_ShowGradation.Object.SetActive(false);
    }

    private IEnumerator Co_Unlock()
    {
        GO_RcvReady.SetActive(true);
        AMT_ImgLock.Enabled = true;
        AMT_ImgLock.Play(UNLOCK_STATE);
        // The ready mark fades in over exactly the length of the clip, so both end together.
        yield return ViewUtil.Run(AMT_ImgLock.LengthOf(UNLOCK_STATE), share => CVG_RcvReady.Alpha = share);
        RestoreLock();
        IMG_Lock.Object.SetActive(false);
    }

    /// <summary>The clip leaves a lock that nobody sees.</summary>
    private void RestoreLock()
    {
        // The animator is enabled only while unlocking, so this tells whether there is anything to
        // undo.
        if (!AMT_ImgLock.Enabled)
            return;
        AMT_ImgLock.Play(UNLOCK_STATE);
        // Writes the rewound pose onto the lock now; once disabled, the animator would no longer
        // do it.
        AMT_ImgLock.Apply();
        AMT_ImgLock.Enabled = false;
    }
}
