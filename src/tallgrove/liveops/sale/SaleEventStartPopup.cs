/*
 * Shows the start popup of a sale and passes the player's choice on. The view controller fills
 * PopupData before showing; TryRefresh then copies it into the view. Clicks go from the view
 * through DoEvent to OnEvent, which hides the popup and, for one button, opens the shop. Meanwhile
 * the remaining time comes in through RefreshTime.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.LiveOps;

public sealed partial class SaleEventStartPopupView : PopupViewBase<PopupViewEmptyContext, SaleEventStartPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_GetYours = 1,
        Click_TapToClose = 2,
    }

    private const float HIDE_SECONDS = 0.18f;
    private const float FAKE_OFF_DELAY = 0.18f;

    private static readonly int ANIM_HASH_SHOW = Animator.Hash("show");

    public void RefreshTime(TimeSpan remainTime) => TMP_Time.Text = remainTime.GetFormattedTime_3Infos();

    public void SetPromotionValue(int value)
    {
        // Zero or less writes nothing and leaves the label's text as it is; 300 becomes "300%".
        if (value > 0)
            TMP_PromotionValue.Text = value.ToString(CultureInfo.InvariantCulture) + "%";
    }

    public override IEnumerator Co_Appear()
    {
        // Lets one frame go by before the flag starts the animation.
        yield return null;
        AMT_Popup.SetBool(ANIM_HASH_SHOW, true);
    }

    public override IEnumerator Co_Disappear()
    {
        AMT_Popup.SetBool(ANIM_HASH_SHOW, false);
        // Gives the animation 0.18 seconds to play out, in unscaled time so that a changed time
        // scale doesn't stretch it.
        yield return CoroutineUtil.WaitForSecondsUnscaled(HIDE_SECONDS);
    }

    /// <summary>
    /// The same flag without the wait, for when something else takes over at once.
    /// </summary>
    public override void DisappearWithSkip() => AMT_Popup.SetBool(ANIM_HASH_SHOW, false);

    public void OnClickStart() => DoEvent(EEvent.Click_GetYours);

    public void OnClickTapToClose() => DoEvent(EEvent.Click_TapToClose);

    /// <summary>Its clip calls these two.</summary>
    public void OnShowStart()
    {
        AudioHelper.PlaySFX(SoundData.LP_Gauge, 0.3f);
        AudioHelper.PlaySFX(SoundData.MainQuestPopup, 0.7f);
    }

    /// <summary>
    /// Two sounds, the second 0.18 seconds after the first, hence a routine.
    /// </summary>
    public void OnShowFakeOff() => StartRoutine(Co_PlayFakeOff());

    private static IEnumerator Co_PlayFakeOff()
    {
        AudioHelper.PlaySFX(SoundData.BestBubbleAppear, 0.7f);
        yield return CoroutineUtil.WaitForSecondsUnscaled(FAKE_OFF_DELAY);
        AudioHelper.PlaySFX(SoundData.EvolutionStone_UI, 0.21f);
    }
}

/// <summary>Tells of a sale, how much it gives and how long, and leads to the shop.</summary>
public sealed class SaleEventStartPopup
    : PopupBase<
        SaleEventStartPopup.PopupContext,
        SaleEventStartPopupView,
        PopupViewEmptyContext,
        SaleEventStartPopupView.EEvent,
        SaleEventStartPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required string ViewPath { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public TimeSpan RemainTime { get; set; }
        public int PromotionValue { get; set; }
        public Action? ShowShopPopup { get; set; }

        /// <summary>
        /// Also lets go of the callback, which holds on to its sale.
        /// </summary>
        public void Clear() => (RemainTime, PromotionValue, ShowShopPopup) = (default, 0, null);
    }

    protected override string ViewPrefabPath => Context.ViewPath;
    protected override string[] AutoPlayButtons => ["BTN_TapToClose", "BTN_Close"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetPromotionValue(Data.PromotionValue);
        RefreshTime(Data.RemainTime);
        return true;
    }

    public void RefreshTime(TimeSpan remainTime)
    {
        // The time is pushed in from outside, by the manager's UpdateEvent, so it can arrive when
        // there is no view to write to.
        if (HasHierarchy)
            View.RefreshTime(remainTime);
    }

    protected override void OnEvent(SaleEventStartPopupView.EEvent eventType, object? param)
    {
        var isWanted = eventType == SaleEventStartPopupView.EEvent.Click_GetYours;
        // Read before Hide: once the data is cleared the callback is null, and the shop wouldn't
        // open.
        var showShop = Data.ShowShopPopup;
        // On the way to the shop the closing animation is skipped; any other event closes with it.
        Hide(skipAnim: isWanted);
        if (isWanted)
            Guard.TellAll(showShop);
    }
}
