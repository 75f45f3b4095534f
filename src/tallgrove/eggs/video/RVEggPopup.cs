/*
 * Offers the golden egg for a video and shows how many are left today. The owner fills Data and
 * then shows the popup; TryRefresh passes the data on to RVEggPopupView. The two buttons take
 * different ways: closing raises an event that hides the popup, while hatching goes through the
 * OnHatch callback and leaves it open until the owner hides it.
 */
namespace Tallgrove.Eggs;

/// <summary>A golden egg for a video.</summary>
public sealed class RVEggPopup
    : PopupBase<RVEggPopup.PopupContext, RVEggPopupView, RVEggPopupView.PopupContext, RVEggPopupView.EEvent, RVEggPopup.PopupData>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action? OnHatch { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public Sprite? EggThumbnailSprite { get; set; }

        /// <summary>How many the player has had today.</summary>
        public int RemainCount { get; set; }

        /// <summary>And how many there are.</summary>
        public int ConditionCount { get; set; }

        public void Clear() => (EggThumbnailSprite, RemainCount, ConditionCount) = (null, 0, 0);
    }

    protected override string ViewPrefabPath => "RVEgg/RVEggPopupView";

    protected override RVEggPopupView.PopupContext GenerateViewContext() => new() { OnHatch = Context.OnHatch };

    public override bool TryRefresh()
    {
        // RemainCount holds how many were obtained, so what is left is the difference: 2 of 5
        // obtained shows 3 and 5.
        View.Refresh(Data.EggThumbnailSprite, Data.ConditionCount - Data.RemainCount, Data.ConditionCount);
        return true;
    }

    /// <summary>
    /// Closing is the one event there is, so its type needs no check.
    /// </summary>
    protected override void OnEvent(RVEggPopupView.EEvent eventType, object? param) => Hide();
}

public sealed partial class RVEggPopupView : PopupViewBase<RVEggPopupView.PopupContext, RVEggPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
    }

    public sealed class PopupContext : IPopupViewContext
    {
        public Action? OnHatch { get; set; }

        /// <summary>
        /// Lets go of the owner's callback, so that a finished view no longer holds on to it.
        /// </summary>
        public void Release() => OnHatch = null;
    }

    [Set]
    private Image _eggThumbnail = null!;

    [Set]
    private Label _titleTXT = null!;

    [Set]
    private Label _desc1TXT = null!;

    [Set]
    private Label _desc2TXT = null!;

    [Set]
    private Label _hatchTXT = null!;

    [Set]
    private Label _dailyCountTXT = null!;

    [Set]
    private TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim.Alive();

    protected override void OnInit(PopupContext viewContext)
    {
        LocaleHelper.Localize(_titleTXT, LocaleKey.POPUP_RV_EGG_TITLE);
        LocaleHelper.Localize(_desc1TXT, LocaleKey.POPUP_RV_EGG_DESC_1);
        LocaleHelper.Localize(_desc2TXT, LocaleKey.POPUP_RV_EGG_DESC_2);
        LocaleHelper.Localize(_hatchTXT, LocaleKey.POPUP_RV_EGG_BTN);
        _rvCostView.TrackAnalyticsPlacement(nameof(ERewardedPlacement.ObtainEggRV));
        // OnHatch is read at each touch and not when the listener is set, so clearing it in
        // Release takes effect at once.
        _rvCostView.SetOnClickListener(() => Guard.TellAll(viewContext.OnHatch));
    }

    protected override void OnRelease() => _rvCostView.Alive()?.SetOnClickListener(null);

    public void Refresh(Sprite? egg, int leftToday, int dailyCount)
    {
        // Without a new picture the old one stays.
        _eggThumbnail.Sprite = egg ?? _eggThumbnail.Sprite;
        _dailyCountTXT.Text = LocaleKey.POPUP_RV_EGG_DAILY_FORMAT.Locale(leftToday, dailyCount);
    }

    public void OnTouchClose() => DoEvent(EEvent.Click_Close);
}
