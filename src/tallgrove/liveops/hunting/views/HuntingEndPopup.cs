/*
 * Shows the player's final place and the rewards of that tier once a hunt has ended. TryRefresh
 * fills the view from the event, and OnPrepareAppear starts its show animation. A press on the
 * claim button goes from the view through DoEvent to OnEvent, which only hides the popup; nothing
 * is paid out here. Co_Disappear then plays the hide animation and waits a moment.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>The hunt is over: the player's place, and what it brings.</summary>
public sealed class HuntingEndPopup
    : PopupBase<HuntingEndPopup.PopupContext, HuntingEndPopupView, PopupViewEmptyContext, HuntingEndPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required HuntingEventInst Inst { get; init; }
    }

    protected override string ViewPrefabPath => Context.Inst.GetPath(ELiveOpsResourceKey.Hunting_Popup_End);

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    protected override string[] AutoPlayButtons => ["BTN_Claim"];

    /// <summary>From here the presents fly.</summary>
    public Vector3 HudSpreadPos => HasHierarchy ? View.HudSpreadPos : default;

    /// <summary>
    /// Without a tier there is nothing to show, so the view is left untouched and the result is
    /// false.
    /// </summary>
    public override bool TryRefresh()
    {
        if (Context.Inst.CurrTier is { } tier)
            View.SetData(Context.Inst.CurrRank, tier);
        return Context.Inst.CurrTier is not null;
    }

    protected override void OnPrepareAppear(bool skipAnim) => View.Show();

    /// <summary>
    /// The view has a single event, so the type is not checked; a second one would need a branch
    /// here.
    /// </summary>
    protected override void OnEvent(HuntingEndPopupView.EEvent eventType, object? param) => Hide();
}

public sealed partial class HuntingEndPopupView : PopupViewBase<PopupViewEmptyContext, HuntingEndPopupView.EEvent>
{
    public enum EEvent
    {
        Click_ClaimButton = 0,
    }

    private const float WAIT_HIDE_TIME = 0.2f;

    private static readonly int SHOW_ANI_HASH = Animator.Hash("Show");
    private static readonly int HIDE_ANI_HASH = Animator.Hash("Hide");

    [Set]
    private RewardView _extraRewardView = null!;

    [Set]
    private RewardView _rewardView = null!;

    [Set]
    private RewardView _subrewardView = null!;

    /// <summary>
    /// Reads the live button, which is why the popup asks for it only while it has a hierarchy.
    /// </summary>
    public Vector3 HudSpreadPos => BTN_Claim.Object.Position;

    public void SetData(int rank, IRankingViewData tier)
    {
        // Ranks count from 1 and the icons from 0, so rank 1 takes icon 0. The number is shown
        // only when ShowMedal reports no medal.
        TMP_Rank.Object.SetActive(!HuntingPrizesView.ShowMedal(LIST_IMG_TierIcn, rank - 1));
        TMP_Rank.Text = $"#{rank}";
        HuntingPrizesView.Show(_extraRewardView, tier.ExtraRewardInfo);
        HuntingPrizesView.Show(_rewardView, tier.RewardInfo);
        HuntingPrizesView.Show(_subrewardView, tier.SubRewardInfo);
    }

    public void Show() => AMT_Contents.SetTrigger(SHOW_ANI_HASH);

    public override IEnumerator Co_Disappear()
    {
        AMT_Contents.SetTrigger(HIDE_ANI_HASH);
        // Unscaled time lets the popup close even while the game is slowed or paused.
        return CoroutineUtil.WaitForSecondsUnscaled(WAIT_HIDE_TIME);
    }

    public void OnClickClaimButton() => DoEvent(EEvent.Click_ClaimButton);
}
