/*
 * Holds the talent board open and stands between its view and whoever hands in the talents. The
 * context carries the talents and the purchase callback into the view, and the view answers with
 * events, of which only the close click does anything here. Refresh, onboarding and auto play are
 * passed on to the view.
 */
namespace Tallgrove.Progress;

/// <summary>The talent board.</summary>
public sealed class TalentPopup
    : PopupBase<TalentPopup.PopupContext, TalentPopupView, TalentPopup.PopupContext, TalentPopupView.EEvent>,
        IAutoPlayable
{
    /// <param name="instSet">Of each grade, the talents of each step.</param>
    /// <param name="onTryOpen">Calls back once, however it ends.</param>
    public sealed class PopupContext(
        IReadOnlyDictionary<ETalentGrade, SortedDictionary<int, List<TalentInst>>> instSet,
        Action<int, Action<ETalentOpenResult>?> onTryOpen
    ) : PopupContextBase, IPopupViewContext
    {
        public IReadOnlyDictionary<ETalentGrade, SortedDictionary<int, List<TalentInst>>> InstSet => instSet;
        public Action<int, Action<ETalentOpenResult>?>? OnTryOpen { get; private set; } = onTryOpen;

        /// <summary>
        /// A purchase tried after the release finds null here and goes nowhere.
        /// </summary>
        protected override void OnRelease() => OnTryOpen = null;
    }

    /// <summary>
    /// Taken off half the canvas height: a canvas 1920 high gives 960 - 220 = 740. Without a view,
    /// 0 is passed instead.
    /// </summary>
    private const float POWER_BELOW_TOP = 220;

    protected override string ViewPrefabPath => "Talent/TalentPopupView";

    protected override PopupContext GenerateViewContext() => Context;

    public override bool TryRefresh() => TryRefresh(scrollToFocus: true);

    public bool TryRefresh(bool scrollToFocus)
    {
        if (!View.Exists())
            return false;
        View.Refresh(scrollToFocus);
        return true;
    }

    /// <summary>Tells how much stronger the player is, above the cards.</summary>
    public void ShowPower() =>
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Talent, View.Exists() ? View.CanvasSize.Y / 2 - POWER_BELOW_TOP : 0);

    public void PlayOnboarding() => View.Alive()?.PlayOnboarding();

    protected override void OnEvent(TalentPopupView.EEvent eventType, object? param)
    {
        if (eventType == TalentPopupView.EEvent.Click_Close)
            Hide();
    }

    /// <summary>
    /// With nothing to buy the view can still offer its close button, so this can be true then too.
    /// </summary>
    public override bool IsReady => IsActive && View.FindAutoPlayButton().Exists();

    public override void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(View.FindAutoPlayButton(), onDone);
}
