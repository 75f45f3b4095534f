/*
 * Shows the tutorial whose type stands in PopupData. TryRefresh looks up its row and gives the
 * view the colour, the arrow offsets and the picture paths; a close event from the view hides the
 * popup.
 */
namespace Tallgrove.UI;

/// <summary>Explains a feature in three pictures side by side.</summary>
public sealed class StepTutorialPopup
    : PopupBase<
        StepTutorialPopup.PopupContext,
        StepTutorialPopupView,
        PopupViewEmptyContext,
        StepTutorialPopupView.EEvent,
        StepTutorialPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public EStepTutorialType TutorialType { get; set; }

        public void Clear() => TutorialType = EStepTutorialType.None;
    }

    protected override string ViewPrefabPath => "UI/StepTutorialPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // None is what Clear leaves behind and stands for no tutorial, so it is refused without an
        // error in the log.
        if (Data.TutorialType == EStepTutorialType.None)
            return false;
        // The enum's number is the key. A type without a row is logged and refused before the view
        // is touched, so no half-filled tutorial comes of it.
        if (StaticsStepTutorial.Get((int)Data.TutorialType) is not { } tutorial)
        {
            Log.Error($"[StepTutorialPopup] StepTutorialData not found for type: {Data.TutorialType}");
            return false;
        }
        View.SetThemeColor(tutorial.ThemeColor);
        View.SetArrowOffsets(tutorial.FirstArrowX, tutorial.FirstArrowY, tutorial.SecondArrowX, tutorial.SecondArrowY);
        View.LoadSteps(tutorial.FirstStepPath, tutorial.SecondStepPath, tutorial.ThirdStepPath);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim)
    {
        // The sound belongs to the animation and is left out when that is skipped.
        if (!skipAnim)
            AudioHelper.PlaySFX(SoundData.CardGather1);
    }

    protected override void OnEvent(StepTutorialPopupView.EEvent eventType, object? param)
    {
        if (eventType == StepTutorialPopupView.EEvent.Click_Close)
            Hide();
    }
}
