/*
 * Shows a text popup with one or two blocks and an optional decoration. CommonGuideManager writes
 * the PopupData, TryRefresh copies it into the view, and the view's close event comes back to
 * OnEvent, which hides the popup.
 */
namespace Tallgrove.UI;

public enum EGuidePopupMode
{
    OneGuide,
    TwoGuide,
}

/// <summary>
/// The view uses the numbers: value 1 lights decoration entry 0. A new kind needs its entry at the
/// same place in the view's list.
/// </summary>
public enum EGuideDecoType
{
    None,
    Radiation,
}

/// <summary>Explains something in one or two texts.</summary>
public sealed class GuideTextPopup
    : PopupBase<
        GuideTextPopup.PopupContext,
        GuideTextPopupView,
        PopupViewEmptyContext,
        GuideTextPopupView.EEvent,
        GuideTextPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public EGuidePopupMode GuideMode { get; set; }
        public string? TitleLocaleKey { get; set; }
        public string? FirstSubTitleLocaleKey { get; set; }
        public string? SecondSubTitleLocaleKey { get; set; }
        public string? FirstGuideLocaleKey { get; set; }
        public string? SecondGuideLocaleKey { get; set; }
        public EGuideDecoType DecoType { get; set; }

        /// <summary>
        /// The mode goes to TwoGuide, while a new PopupData begins with OneGuide, the enum's zero.
        /// Whoever shows the popup therefore sets the mode each time.
        /// </summary>
        public void Clear()
        {
            (GuideMode, DecoType, TitleLocaleKey) = (EGuidePopupMode.TwoGuide, EGuideDecoType.None, null);
            (FirstSubTitleLocaleKey, SecondSubTitleLocaleKey, FirstGuideLocaleKey, SecondGuideLocaleKey) = (null, null, null, null);
        }
    }

    protected override string ViewPrefabPath => "UI/GuideTextPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetGuideMode(Data.GuideMode);
        View.SetTitle(Data.TitleLocaleKey);
        View.SetFirstGuide(Data.FirstSubTitleLocaleKey, Data.FirstGuideLocaleKey);
        // With one guide the second block is switched off by SetGuideMode, so its texts may stay
        // as they were.
        if (Data.GuideMode == EGuidePopupMode.TwoGuide)
            View.SetSecondGuide(Data.SecondSubTitleLocaleKey, Data.SecondGuideLocaleKey);
        View.SetDecoType(Data.DecoType);
        return true;
    }

    protected override void OnEvent(GuideTextPopupView.EEvent eventType, object? param)
    {
        if (eventType == GuideTextPopupView.EEvent.Click_Close)
            Hide();
    }
}
