/*
 * Runs the popup that lists the buffs and gives them out, one free under a condition and the
 * others for a video. The detail views report presses through the callbacks from Init, the popup
 * view turns these into events, and RVBuffPopup.OnEvent either activates the buff itself or hands
 * it to OnPlayRV from its context. TryRefresh takes the list from RVBuffManager and fills the
 * detail views by position. While no buff of that list is activated, opening the popup also starts
 * a lesson that points at the free button.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Ads;

/// <summary>What each blessing does, and how long it still lasts.</summary>
public sealed class RVBuffPopup
    : PopupBase<RVBuffPopup.PopupContext, RVBuffPopupView, PopupViewEmptyContext, RVBuffPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext(Action<IRewardBuff> onPlayRV) : PopupContextBase
    {
        public Action<IRewardBuff> OnPlayRV => onPlayRV;
    }

    protected override string ViewPrefabPath => "RVBuff/RVBuffPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetDetailViews(RVBuffManager.RvBuffList);
        return true;
    }

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        // The same property decides in SetRewardBuff whether a row is free, so the lesson starts
        // only under the condition that brings up the free button.
        if (!RVBuffManager.HasActivatedRVBuff)
            View.StartOnboarding();
    }

    protected override void OnEvent(RVBuffPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case RVBuffPopupView.EEvent.Click_GetFree when param is IRewardBuff buff:
                // No video was played, so null takes the place of its result. The refresh must
                // come after the activation, because that can change both this row's look and
                // whether anything is still free.
                RewardBuffManager.ActivateBuff(buff.BuffId, null);
                AudioHelper.PlaySFX(SoundData.Heal_3);
                TryRefresh();
                break;
            case RVBuffPopupView.EEvent.Click_PlayRV when param is IRewardBuff buff:
                Context.OnPlayRV(buff);
                break;
            // Takes Click_Close, and also the other two events when their param is not an
            // IRewardBuff.
            default:
                Hide();
                break;
        }
    }
}

public sealed partial class RVBuffPopupView : PopupViewBase<PopupViewEmptyContext, RVBuffPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
        Click_GetFree = 1,
        Click_PlayRV = 2,
    }

    private const double LESSON_DELAY = 0.5;
    private const float HAND_ANGLE = 22;

    [Set]
    private List<RVBuffDetailView> _rvBuffDetailViews = [];

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        // The buff comes as an argument at the press, so callbacks set once here serve whichever
        // buff the row holds later.
        foreach (var view in _rvBuffDetailViews)
            view.Init(buff => DoEvent(EEvent.Click_GetFree, buff), buff => DoEvent(EEvent.Click_PlayRV, buff));
    }

    public void SetDetailViews(IReadOnlyList<RVBuffInst> buffs)
    {
        // Pairs by index and stops at the shorter list, so neither spare rows nor spare buffs
        // cause an index error.
        for (var i = 0; i < Math.Min(_rvBuffDetailViews.Count, buffs.Count); i++)
            _rvBuffDetailViews[i].SetRewardBuff(buffs[i]);
    }

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void StartOnboarding() => App.Coroutine(Co_Teach());

    private IEnumerator Co_Teach()
    {
        yield return CoroutineUtil.WaitForSeconds(LESSON_DELAY);
        // Looked up after the wait, so the row is judged by the buff and the enabled state it has
        // when the hand appears. Without an AttackDamage row, or with one that is not active and
        // enabled, the lesson ends here.
        var free = _rvBuffDetailViews.Find(static view => view.BuffType == ERewardBuffType.AttackDamage);
        if (free is { IsActiveAndEnabled: true, RTF_Onboarding_GetFree: var place })
            yield return RenewOnboardingManager.Co_LetPress(place, Vector2.Zero, HAND_ANGLE, free.BTN_GetFree.Press);
    }
}

public sealed partial class RVBuffDetailView : UIBase
{
    [Set]
    private RVCostView _rvCostView = null!;

    private IRewardBuff? _buff;
    private Action<IRewardBuff>? _onGetFree;
    /// <summary>
    /// The whole second last written to TMP_Time. It starts at -1, so a first value of 0 or more
    /// counts as a change.
    /// </summary>
    private int _shownSeconds = -1;

    public ERewardBuffType BuffType => _buff?.BuffType ?? ERewardBuffType.Unknown;

    public void Init(Action<IRewardBuff> onGetFree, Action<IRewardBuff> onPlayRV)
    {
        _onGetFree = onGetFree;
        // The lambda reads _buff at the click, not now, so it offers the buff that SetRewardBuff
        // set last.
        _rvCostView.SetOnClickListener(() => Guard.TellAll(onPlayRV, _buff!));
    }

    public void SetRewardBuff(RVBuffInst offered)
    {
        var buff = _buff = offered.RewardBuff;
        TMP_Buff_Name.Text = offered.BuffName;
        // The activated and the deactivated look are both filled on each call, and IsActivated
        // then picks the one to show.
        IMG_Buff_Activated.Sprite = buff.BuffType.GetPicture(isActivated: true);
        IMG_Buff_Deactivated.Sprite = buff.BuffType.GetPicture(isActivated: false);
        TMP_Type_Activated.Text = TMP_Type_Deactivated.Text = buff.LocalizedBuffName;
        TMP_Percent_Activated.Text = TMP_Percent_Deactivated.Text = buff.RateValue.ToRateText();
        TMP_Duration_Activated.Text = TMP_Duration_Deactivated.Text = TimeSpan.FromSeconds(buff.DurationSec).GetFormattedTime_MinuteOnly();
        RTF_Buff_Activated.Object.SetActive(buff.IsActivated);
        RTF_Buff_Deactivated.Object.SetActive(!buff.IsActivated);
        // Only AttackDamage can be free, and only while HasActivatedRVBuff is false. The free
        // button and the video cost exclude each other, so a row offers one way to get its buff.
        var isFree = buff.BuffType == ERewardBuffType.AttackDamage && !RVBuffManager.HasActivatedRVBuff;
        BTN_GetFree.Object.SetActive(isFree);
        _rvCostView.Object.SetActive(!isFree);
        _rvCostView.TrackAnalyticsPlacement(RVBuffManager.PlacementOf(buff.BuffType).ToString());
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_GetFree && _buff is not null)
            Guard.TellAll(_onGetFree, _buff);
    }

    protected override void OnUpdate()
    {
        // Formats the text only when the whole second changes: 59.9 and 59.2 both give 59, so the
        // second of them returns here. Without an activated buff the test stops before it asks for
        // the time left.
        if (_buff is not { IsActivated: true } || (int)_buff.SecondsLeft() is var seconds && seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        TMP_Time.Text = TimeSpan.FromSeconds(seconds).GetFormattedTime_MinuteSecond();
    }
}
