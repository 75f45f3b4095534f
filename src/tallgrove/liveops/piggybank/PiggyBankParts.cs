namespace Tallgrove.LiveOps;

/// <summary>Comes when the piggy has eaten: the price, the time that is left, and the way out.</summary>
public sealed partial class PiggyBankPopupBottomView : UIBase
{
    [Set]
    private Animator _anim = null!;

    private Action? _onClickBuy;
    private Action? _onClickClose;

    public bool IsShowDone => _anim.Current.Is("ShowIdle");

    public void Init(Action onClickBuy, Action onClickClose) => (_onClickBuy, _onClickClose) = (onClickBuy, onClickClose);

    public void Show() => _anim.SetBool("IsShow", true);

    public void Hide() => _anim.SetBool("IsShow", false);

    public void Refresh(bool isOnboarding, bool canBuy, string price, ECurrencyType currencyType)
    {
        CLS_BuyBtn.GO_Onboarding.SetActive(isOnboarding);
        CLS_BuyBtn.GO_Normal.SetActive(canBuy && !isOnboarding);
        CLS_BuyBtn.GO_BlockedBuy.SetActive(!canBuy && !isOnboarding);
        CLS_BuyBtn.TMP_Price.Text = price;
        LocaleHelper.Localize(
            CLS_BuyBtn.TMP_Blocked,
            currencyType == ECurrencyType.PteroWing ? LocaleKey.PB_BLOCKED_BUY_PTERO : LocaleKey.PB_BLOCKED_BUY_GOAT
        );
    }

    public void RefreshTime(TimeSpan remainTime) => TMP_Time.WriteTime(remainTime);

    public void OnClickBuy() => _onClickBuy?.Invoke();

    public void OnClickClose() => _onClickClose?.Invoke();
}

/// <summary>A mark on the gauge that lights up when the piggy has eaten so much.</summary>
public sealed partial class PiggyBankCurrencyStep : UIBase
{
    [Set]
    private Animator _anim = null!;

    public void SetAmount(int amount) => TMP_Amount.Write($"{amount}");

    public void PlayAnim(bool isFinalStep) => _anim.SetBool(isFinalStep ? "Bounce" : "Halo", true);

    /// <param name="isNew">It stays dark until <see cref="PlayAnim"/>.</param>
    public void PlayIdle(bool isLit, bool isNew)
    {
        _anim.SetBool("Bounce", false);
        _anim.SetBool("Halo", false);
        _anim.SetBool("IsIdle", isLit);
        _anim.SetBool("IsStepChange", isNew);
    }
}

/// <summary>The fuller the piggy, the more light behind it.</summary>
public sealed partial class PiggyBankDecos : UIBase
{
    public void Refresh(EPiggyBankStep step, bool isFull)
    {
        RTF_Spotlight.Object.SetActive(isFull);
        for (var i = 0; i < LIST_CVG_Spotlight.Count; i++)
            LIST_CVG_Spotlight[i].Object.SetActive(i == (int)step - 2);
        CVG_Twincle.Alpha = step >= EPiggyBankStep.Middle ? 1 : 0;
        CVG_CurrencyIcon.Alpha = isFull ? 1 : 0;
    }
}

/// <summary>What drops into the slot while the piggy eats. The popup's clip moves it.</summary>
public sealed partial class PiggyBankFallingCurrency : UIBase;

public sealed partial class PiggyBankPopupBtnView : IngameButtonBase<PiggyBankPopupBtnView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    private EPiggyBankStep _curStep = EPiggyBankStep.Unknown;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 7;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    /// <summary>The red dot tells of each mark once.</summary>
    public void Refresh(int amount, EPiggyBankStep step)
    {
        TMP_CurrencyAmount.Text = "x" + amount.ToStringWithUnit();
        if (_curStep != step)
            SetActiveRedDot(step > EPiggyBankStep.First);
        _curStep = step;
    }

    public void RefreshTime(TimeSpan remainTime) => TMP_Period.WriteTime(remainTime);

    protected override void OnButtonClick()
    {
        SetActiveGuideHand(false);
        SetActiveRedDot(false);
    }
}
