namespace Tallgrove.LiveOps;

/// <summary>The pass of an event: it tells how long it stays, and explains itself.</summary>
public sealed partial class LimitedPassView : PassView
{
    [Set]
    private EStepTutorialType _stepTutorialType = EStepTutorialType.None;

    /// <param name="cashItemKey">What the second row is good for.</param>
    public void SetLocale(string cashItemKey) => LocaleHelper.Localize(TMP_CashItemDesc, cashItemKey);

    public void SetStepTutorialType(EStepTutorialType type) => _stepTutorialType = type;

    public void RefreshTime(TimeSpan remainTime) => TMP_RemainEventTime.Text = DateTimeHelper.GetFormattedTime(remainTime);

    public void ShowOnboarding() => CommonGuideManager.ShowStepTutorialPopup(_stepTutorialType);

    public override void OnButtonEvent(Button button)
    {
        base.OnButtonEvent(button);
        if (button == BTN_Info)
            ShowOnboarding();
    }
}
