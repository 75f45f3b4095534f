/*
 * Draws the piggy's gauge, pictures and marks, and plays its meal from the amount last shown to
 * the amount it holds now. SetPopupData lays out the state before the meal; StartShowAnim then
 * runs the tutorial if the filling is the free one, the meal if anything has come, and last the
 * bottom view. The shown amount outlives closing and is what the next meal starts from. Closing
 * stops the running sequence and resets the animator flags.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>Each time it opens, the piggy eats before the player's eyes what has come since the last time.</summary>
public sealed partial class PiggyBankPopupView : PopupViewBase<PiggyBankPopupView.PopupContext, PiggyBankPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_Buy = 2,
        Click_Tutorial = 3,
    }

    /// <param name="totalAmount">What it held when its page was made: that it has eaten already.</param>
    public sealed class PopupContext(int totalAmount) : IPopupViewContext
    {
        public int TotalAmount => totalAmount;

        public void Release() { }
    }

    private const float GAUGE_FULL_WIDTH = 480;

    private static readonly int ANIM_HASH_SHOW = Animator.Hash("IsShow");
    /// <summary>
    /// Indexed by the number of EPiggyBankStep, so the order must match it. The first flag serves
    /// when there is nothing to eat.
    /// </summary>
    private static readonly string[] s_stepFlags = ["IsNotStep", "IsFirstStep", "IsMiddleStep", "IsFinalStep"];

    [Set]
    private Animator _anim = null!;

    [Set]
    private PiggyBankDecos _decos = null!;

    [Set]
    private PiggyBankPopupBottomView _bottomView = null!;

    [Set]
    private List<PiggyBankCurrencyStep> _currencySteps = [];

    [Set]
    private float _rewardBounceTime = 0.8f;

    [Set]
    private float _delayProgressbar = 2.36f;

    [Set]
    private float _delayReward = 0.45f;

    [Set]
    private float _delayRewardBounce_FinalStep = 1;

    [Set]
    private float _gaugeSpeed = 300;

    [Set]
    private Curve _curveRewardBounce = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _curveProgressBar = new(new(0, 0), new(1, 1));

    /// <summary>
    /// An empty group until SetPopupData brings the stage's marks; Step and IsFull are worked out
    /// from it and _totalAmount.
    /// </summary>
    private PiggyBankCurrencyGroup _marks = new([]);
    private ECurrencyType _currencyType;
    private Routine? _coSetAnim;
    private bool _isOnboarding;
    private int _totalAmount;
    /// <summary>
    /// The amount the player has already seen in the gauge. It lags behind _totalAmount until a
    /// meal has played out.
    /// </summary>
    private int _curCurrencyAmount;

    private EPiggyBankStep Step => _marks.GetStep(_totalAmount);
    private bool IsFull => Step == _marks.GetStep(_marks.Most);

    protected override void OnInit(PopupContext viewContext)
    {
        _curCurrencyAmount = viewContext.TotalAmount;
        _bottomView.Init(OnClickBuy, OnClickClose);
    }

    public void SetPopupData(PiggyBank piggy, PiggyBankStageDef stage, string price)
    {
        _marks = stage.CurrencyGroup;
        _currencyType = piggy.CurrencyType;
        _isOnboarding = piggy.IsOnboarding;
        _totalAmount = piggy.TotalAmount;
        // The free filling is played from nothing. Otherwise the shown amount is cut to the total,
        // so that a piggy that has shrunk, say from 80 to 50, opens at 50 and does not run
        // backwards. The calls below rely on the fields set above.
        _curCurrencyAmount = _isOnboarding ? 0 : Math.Min(_curCurrencyAmount, _totalAmount);
        SetAmount(_curCurrencyAmount);
        SetPictures(_marks.GetStep(_curCurrencyAmount));
        LocaleHelper.Localize(TMP_DescMultiplier, LocaleKey.PB_MULTIPLIER_DESC, stage.CurrencyMultiplier);
        TMP_DescMultiplier.Object.Parent!.SetActive(stage.CurrencyMultiplier > 1);
        SetExtraReward(stage.ExtraRewardInfo);
        TMP_Collect.Object.SetActive(_totalAmount < _marks.Most);
        LocaleHelper.Localize(TMP_Collect, LocaleKey.PB_COLLECT_DESC, _marks.Most - _totalAmount);
        // Buying opens once the total has reached the second mark, which is where the step passes
        // First.
        _bottomView.Refresh(_isOnboarding, canBuy: Step > EPiggyBankStep.First, price, _currencyType);
    }

    public void RefreshTime(TimeSpan remainTime) => _bottomView.RefreshTime(remainTime);

    public void ResetCurrencyStep() => _curCurrencyAmount = 0;

    private void SetAmount(int amount)
    {
        TMP_CurCurrencyAmount.Text = amount.ToStringWithUnit();
        RTF_FillGauge.Width = _marks.GetProgressRatio(amount) * GAUGE_FULL_WIDTH;
    }

    /// <summary>Before and after its meal. The clips change from one to the other.</summary>
    private void SetPictures(EPiggyBankStep before)
    {
        // Zero and First share the first piggy picture. The currency pictures have no such floor:
        // at Zero the index is -1 and none is shown.
        ShowOne(CLS_ZuviBefore.LIST_IMG_Zuvi, Math.Max((int)before - 1, 0));
        ShowOne(CLS_ZuviAfter.LIST_IMG_Zuvi, Math.Max((int)Step - 1, 0));
        ShowOne(CLS_CurrencyBefore.LIST_IMG_Currency, (int)before - 1);
        ShowOne(CLS_CurrencyAfter.LIST_IMG_Currency, (int)Step - 1);
        CLS_ZuviBefore.IMG_Zuvi_Shadow.Object.SetActive(false);
        CLS_ZuviAfter.IMG_Zuvi_Shadow.Object.SetActive(IsFull);
        _decos.Refresh(before, isFull: before == _marks.GetStep(_marks.Most));
        for (var i = 0; i < _currencySteps.Count; i++)
        {
            // The first mark has no step object, so object i stands for mark i + 1.
            _currencySteps[i].SetAmount(_marks[i + 1]?.CurrencyAmount ?? 0);
            // Object i is reached from step i + 2 on. Going from First (1) to Final (3), objects 0
            // and 1 are both lit and new, so they wait for the meal; from Middle (2), object 0 is
            // old and just object 1 is new.
            _currencySteps[i].PlayIdle(isLit: i <= (int)Step - 2, isNew: i > (int)before - 2);
        }
    }

    private static void ShowOne(IReadOnlyList<Image> pictures, int index)
    {
        for (var i = 0; i < pictures.Count; i++)
            pictures[i].Object.SetActive(i == index);
    }

    private void SetExtraReward(RewardInfo reward)
    {
        CLS_ExtraReward.GO_Self.SetActive(reward is { IsValid: true, Value: > 0 });
        if (reward.Type == ERewardType.Currency && CurrencyHelper.LoadThumbnail((ECurrencyType)reward.Param) is { } icon)
            CLS_ExtraReward.IMG_Icon.Sprite = icon;
        CLS_ExtraReward.TMP_Amount.Write($"+{reward.Value}");
    }

    // ---- coming and going

    public override IEnumerator Co_Appear()
    {
        // Stays on until Co_ShowAnim has brought in the bottom view.
        GO_Blocked.SetActive(true);
        _anim.SetBool(ANIM_HASH_SHOW, true);
        // Both checks are needed: another state may have run to its end, and "Show" may still be
        // under way.
        while (_anim.Current is not { Progress: >= 1 } state || !state.Is("Show"))
            yield return null;
    }

    public void StartShowAnim()
    {
        // A second start would otherwise leave two sequences driving the same gauge and flags.
        _coSetAnim?.Stop();
        _coSetAnim = StartRoutine(Co_ShowAnim());
    }

    private IEnumerator Co_ShowAnim()
    {
        if (_isOnboarding)
        {
            var waiter = new CoroutineWaiter();
            ShowTutorial(waiter.Signal);
            yield return waiter.Wait();
        }
        var isHungry = _curCurrencyAmount < _totalAmount;
        _anim.SetBool(s_stepFlags[isHungry ? (int)Step : 0], true);
        if (isHungry)
            yield return Co_Eat();
        _bottomView.Show();
        while (!_bottomView.IsShowDone)
            yield return null;
        GO_Blocked.SetActive(false);
    }

    private IEnumerator Co_Eat()
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delayProgressbar);
        // Kept now, because the shown amount is overwritten before the marks are lit.
        var (from, stepBefore) = (_curCurrencyAmount, _marks.GetStep(_curCurrencyAmount));
        // The time follows from the distance. With marks 0, 100 and 200, going from 50 to 200
        // moves the ratio from 0.25 to 1, which is 360 units of width, or 1.2 seconds at a speed
        // of 300.
        var way = (_marks.GetProgressRatio(_totalAmount) - _marks.GetProgressRatio(from)) * GAUGE_FULL_WIDTH;
        yield return ViewUtil.Run(
            way / _gaugeSpeed,
            share =>
                SetAmount((int)MathF.Round(float.Lerp(from, _totalAmount, share < 1 ? Math.Clamp(_curveProgressBar.At(share), 0, 1) : 1)))
        );
        // Set after the run, not before it: if closing cuts the meal short, the next opening plays
        // it again from the old amount.
        _curCurrencyAmount = _totalAmount;
        _decos.Refresh(Step, IsFull);
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delayReward);
        // Lights just the marks passed in this meal. From First to Final these are 0 and 1, with
        // the bounce on 1; from Zero to First there are none.
        for (var i = Math.Max((int)stepBefore - 1, 0); i <= (int)Step - 2 && i < _currencySteps.Count; i++)
            _currencySteps[i].PlayAnim(isFinalStep: IsFull && i == (int)Step - 2);
        if (!IsFull)
            yield break;
        yield return CoroutineUtil.WaitForSecondsUnscaled(_delayRewardBounce_FinalStep);
        yield return ViewUtil.Run(
            _rewardBounceTime,
            share => CLS_ExtraReward.RTF_Self.Object.LocalScale = new Vector3(new Vector2(share < 1 ? _curveRewardBounce.At(share) : 1), 1)
        );
    }

    public override IEnumerator Co_Disappear()
    {
        DisappearWithSkip();
        while (!_anim.Current.Is("HideIdle"))
            yield return null;
    }

    public override void DisappearWithSkip()
    {
        // Stopped first, or the routine could set a flag or show the bottom view again after the
        // resets below.
        _coSetAnim?.Stop();
        _curCurrencyAmount = Math.Min(_curCurrencyAmount, _totalAmount);
        _anim.SetBool(ANIM_HASH_SHOW, false);
        foreach (var flag in s_stepFlags)
            _anim.SetBool(flag, false);
        _bottomView.Hide();
    }

    // ---- presses

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickTutorial() => DoEvent(EEvent.Click_Tutorial);

    private void OnClickBuy()
    {
        // The free filling can be taken at any step; a paid one has to have reached the second
        // mark.
        if (_isOnboarding || Step > EPiggyBankStep.First)
            DoEvent(EEvent.Click_Buy);
    }

    public void ShowTutorial(Action? onDone) =>
        CommonGuideManager.ShowStepTutorialPopup(
            _currencyType == ECurrencyType.PteroWing ? EStepTutorialType.PiggyBankPtero : EStepTutorialType.PiggyBankGoat,
            onDone
        );
}
