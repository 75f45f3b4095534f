/*
 * Fills the treasure box popup with one of two faces: reward cards with claim buttons, or the
 * notice that today's boxes are used up. TreasureBoxPopup picks the face on each refresh through
 * the two SetPopup methods; clicks go back to it as events, and it does the claiming and hiding.
 * OnInit must come first, since it makes the card rows and keeps the full height. When the pass
 * popup opened from NoAdsBanner closes, Pass_Closed has the popup fill the view anew.
 */
namespace Tallgrove.World;

public sealed partial class TreasureBoxPopupView : ScalingPopupView<PopupViewEmptyContext, TreasureBoxPopupView.EEvent>
{
    /// <summary>
    /// Both PlayRv and SkipRv claim and hide the popup, PlayRv with true for the larger reward.
    /// Exit hides without a claim, and Pass_Closed refreshes and leaves the popup open.
    /// </summary>
    public enum EEvent
    {
        None = 0,
        Click_PlayRv = 1,
        Click_SkipRv = 3,
        Click_Exit = 4,
        Pass_Closed = 5,
    }

    private const int LOW_OPEN_COUNT = 5;
    private const float HEIGHT_WITHOUT_MORE = 500;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private NoAdsBanner _noAdsBanner = null!;

    [Set]
    private TreasureBoxRewardCard _rewardCard = null!;

    [Set]
    private TreasureBoxRewardCard _exRewardCard = null!;

    private Rows<TreasureBoxRewardCard>? _rewardCards;
    private Rows<TreasureBoxRewardCard>? _exRewardCards;
    /// <summary>
    /// Read in OnInit, before SetPopup_Reward first overwrites that height; read later, it could be
    /// the shrunken 500.
    /// </summary>
    private float _fullHeight;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _rvCostView.TrackAnalyticsPlacement($"{ERewardedPlacement.TreasureBoxRV}");
        _rvCostView.SetOnClickListener(() => DoEvent(EEvent.Click_PlayRv));
        _noAdsBanner.Init(() => DoEvent(EEvent.Pass_Closed));
        (_rewardCards, _exRewardCards, _fullHeight) = (new(_rewardCard), new(_exRewardCard), CLS_RewardPopup.RTF_Self.Height);
    }

    protected override void OnRelease() => _rvCostView.Alive()?.SetOnClickListener(null);

    public void SetPopup_Reward(
        TreasureBoxPopup.PopupData data,
        IReadOnlyList<TreasureBoxRewardDef> rewards,
        IReadOnlyList<TreasureBoxRewardDef> more
    )
    {
        var (view, hasPass) = (CLS_RewardPopup, RVNoAdsManager.IsSkipAllAds);
        Show(isReward: true);
        // SetPopup_NoReward switches the banner off directly, so a view that is shown again needs
        // this to bring it back.
        _noAdsBanner.Refresh();
        view.IMG_BoxThumbnail.Sprite = Assets.Load<Sprite>(data.ThumbnailPath);
        var title = data.Condition == EConditionType.LevelUp ? LocaleKey.TRESURE_BOX_LEVELUP : LocaleKey.TRESURE_BOX_DISCOVER;
        view.TMP_Title.Text = title.Locale();
        view.TMP_RemainCount.Text = data.IsLimited ? RemainText(data) : "";
        _rewardCards!.Show(rewards, static (card, reward) => card.Set(reward));
        _exRewardCards!.Show(more, static (card, reward) => card.Set(reward));
        view.RTF_Self.Height = more.Count > 0 ? _fullHeight : HEIGHT_WITHOUT_MORE;
        view.RTF_Reward_Card_BG.Object.SetActive(more.Count > 0);
        // The last text that is not empty wins: "x3", "+50" and "" give "+50". With none,
        // LastOrDefault gives null, which adds nothing to the label.
        view.TMP_Claim.Text = view.TMP_Claim_SkipAllAds.Text =
            $"{LocaleKey.TRESURE_BOX_CLAIM.Locale()} "
            + $"{more.Select(TreasureBoxRewardCard.GetText_AmountDifference).LastOrDefault(static text => text != "")}";
        _rvCostView.Object.SetActive(!hasPass);
        view.TMP_Claim.Object.SetActive(!hasPass);
        view.BTN_PlayRv_SkipAllAds.Object.SetActive(hasPass);
        // With the pass this button goes as well, unless there is nothing more to get; then it
        // stays beside the pass button.
        view.BTN_SkipRv.Object.SetActive(!hasPass || more.Count == 0);
    }

    public void SetPopup_NoReward(TreasureBoxPopup.PopupData data)
    {
        Show(isReward: false);
        _noAdsBanner.Object.SetActive(false);
        CLS_NoRewardPopup.TMP_RemainCount.Text = RemainText(data);
        CLS_NoRewardPopup.TMP_RemainTime.Text = $"{GameClock.DayEndsAtUtc - DateTimeHelper.UtcNow:hh\\:mm}";
    }

    /// <summary>
    /// The popup cannot tell this from the video button: both end in a claim with true.
    /// </summary>
    public void OnClickPlayRvSkipAllAds() => DoEvent(EEvent.Click_PlayRv);

    public void OnClickSkipRv() => DoEvent(EEvent.Click_SkipRv);

    public void OnClickExit() => DoEvent(EEvent.Click_Exit);

    private void Show(bool isReward)
    {
        CLS_RewardPopup.GO_Self.SetActive(isReward);
        CLS_NoRewardPopup.GO_Self.SetActive(!isReward);
    }

    /// <summary>
    /// The colour goes by the raw count, the figure by one held at 0 or above: 5 of 10 is already
    /// in the low colour, and -1 shows as 0/10.
    /// </summary>
    private static string RemainText(TreasureBoxPopup.PopupData data) =>
        $"{LocaleKey.TRESURE_BOX_REMAINING.Locale()} "
        + $"<color={(data.RemainOpenCount <= LOW_OPEN_COUNT ? "#EA404C" : "#584A4B")}>{Math.Max(data.RemainOpenCount, 0)}/{data.OpenCount}</color>";
}

/// <summary>The way to the pass, below a box whose video brings more.</summary>
public sealed partial class NoAdsBanner : UIBase
{
    private Action? _onPassClosed;

    public void Init(Action onPassClosed) => _onPassClosed = onPassClosed;

    public void Refresh()
    {
        Object.SetActive(RVNoAdsManager.Product is not null);
        TMP_Price.Text = RVNoAdsManager.Product?.LocalPrice ?? "";
    }

    public override void OnButtonEvent(Button button) => RVNoAdsManager.ShowPopup(_onPassClosed);
}

/// <summary>One thing in a box, and how much more of it there is than without a video.</summary>
public sealed partial class TreasureBoxRewardCard : UIBase
{
    public void Set(TreasureBoxRewardDef reward)
    {
        IMG_icon.Sprite = Assets.Load<Sprite>(reward.ThumbnailPath);
        IMG_BG.Sprite = Assets.Load<Sprite>(reward.CardBgPath);
        TMP_amount.Text = reward.RewardValue.ToStringWithUnit();
        // Against a base of 50, 150 gives "x3" and 120 gives "+70". The badge below reads this
        // text back, so it has to be set first.
        TMP_BonusMultiple.Text = GetText_AmountDifference(reward);
        GO_Badge.SetActive(TMP_BonusMultiple.Text != "");
    }

    /// <summary>"x3", or "+50" where it does not come out even. Empty for what nothing is compared with.</summary>
    internal static string GetText_AmountDifference(TreasureBoxRewardDef reward) =>
        StaticsTreasureBoxReward.Get(reward.BaseRewardID) is not { RewardValue: > 0 } without ? ""
        : reward.RewardValue % without.RewardValue == 0 ? $"x{reward.RewardValue / without.RewardValue}"
        : $"+{reward.RewardValue - without.RewardValue}";
}
