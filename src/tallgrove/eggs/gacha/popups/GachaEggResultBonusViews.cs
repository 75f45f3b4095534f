/*
 * Draws the bonus offer under the result: one or two cards, the prices, and a daily count or a
 * timer when it is closed. SetView of GachaEggResultBonusRewardView decides between hidden, open
 * and closed, and SetOffer fills the cards and prices only for an open offer. Clicks go out
 * through callbacks from Init, which must be called before the first SetView because the cards
 * read from them whether they have a lock.
 */
using System.Globalization;

namespace Tallgrove.Eggs;

/// <summary>What the bonus brings. The second card stays locked until the egg collector works.</summary>
public sealed partial class GachaEggResultBonusCardView : UIBase
{
    [Set]
    private GachaEggResultCardView _cardView = null!;

    [Set]
    private SceneObject _panelLockedGO = null!;

    [Set]
    private SceneObject _panelUnlockedGO = null!;

    [Set]
    private Button _btn = null!;

    /// <summary>
    /// Null also tells SetView that this card has no lock at all.
    /// </summary>
    private Action? _onClick;

    /// <param name="onClick">Asks to unlock it. None: there is no lock.</param>
    public void Init(Action? onClick, Action<int>? onClickAllyDetailCard)
    {
        _onClick = onClick;
        _cardView.Init(onClickAllyDetailCard);
    }

    public void SetView(ResultCardInfo info, bool isObtainable)
    {
        _cardView.SetView(info);
        // The card is activated with skip, as it is not part of the reveal of the drawn cards.
        _cardView.Activate(skip: true);
        // Without a click callback the button and both panels stay off. With one, a card that
        // cannot be obtained yet shows the lock and the button, and an obtainable one shows the
        // unlocked panel.
        _btn.Object.SetActive(_onClick is not null && !isObtainable);
        _panelLockedGO.SetActive(_onClick is not null && !isObtainable);
        _panelUnlockedGO.SetActive(_onClick is not null && isObtainable);
    }

    public void OnClick() => _onClick?.Invoke();
}

/// <summary>One more card for a video or some gems, a few times a day.</summary>
public sealed partial class GachaEggResultBonusRewardView : UIBase
{
    [Set]
    private SceneObject _panelActivateGO = null!;

    [Set]
    private SceneObject _panelDeactivateGO = null!;

    [Set]
    private GachaEggResultBonusCardView _bonusCardView = null!;

    [Set]
    private GachaEggResultBonusCardView _extraBonusCardView = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private Button _btnCostRTF = null!;

    [Set]
    private CurrencyView _btnCostPriceView = null!;

    [Set]
    private Label _activateDailyCountTXT = null!;

    [Set]
    private Label _deactivateDailyCountTXT = null!;

    [Set]
    private Label _resetTimerTXT = null!;

    private Action? _onClickBonusCost;
    private DateTime _nextResetAt;

    public void Init(Action onClickBonusAds, Action onClickBonusCost, Action onClickUnlockExtraBonus, Action<int> onClickAllyDetailCard)
    {
        _onClickBonusCost = onClickBonusCost;
        _rvCostView.TrackAnalyticsPlacement(nameof(ERewardedPlacement.GachaBonus));
        _rvCostView.SetOnClickListener(onClickBonusAds);
        // The first card has no lock but opens the ally details; the second has the lock and gets
        // no callback for details.
        _bonusCardView.Init(null, onClickAllyDetailCard);
        _extraBonusCardView.Init(onClickUnlockExtraBonus, null);
    }

    public void SetView(ResultBonusRewardInfo info)
    {
        Object.SetActive(info.HasOffer);
        if (!info.HasOffer)
            return;
        // Empty when there is no limit; otherwise the label is followed by the remaining and the
        // total count, such as 2/3.
        var dailyCount = info.UseUnlimitedObtainable
            ? ""
            : string.Create(
                CultureInfo.InvariantCulture,
                $"{LocaleKey.GACHA_DAILY_REMAINING.Locale()} {info.RemainingObtainableCount}/{info.TotalObtainableCount}"
            );
        (_activateDailyCountTXT.Text, _deactivateDailyCountTXT.Text) = (dailyCount, dailyCount);
        _panelActivateGO.SetActive(info.IsOpen);
        _panelDeactivateGO.SetActive(!info.IsOpen);
        _nextResetAt = info.ResetTimeUTC;
        // Fills the timer at once, so no old text stays until the next frame. It has to follow the
        // lines above, since it reads the state of the closed panel and the reset time.
        UpdateContents();
        if (info.IsOpen)
            SetOffer(info);
    }

    /// <summary>In every frame.</summary>
    public void UpdateContents()
    {
        // The timer is worked out only while the closed panel is visible. Both times are in UTC.
        if (_panelDeactivateGO.ActiveInHierarchy)
            _resetTimerTXT.Text = (_nextResetAt - DateTimeHelper.UtcNow).GetFormattedTime_3Infos();
    }

    public void OnClickBonusCost() => _onClickBonusCost?.Invoke();

    private void SetOffer(ResultBonusRewardInfo info)
    {
        // The second card needs a valid reward as well as permission to show it; whether it is
        // locked is a separate question, passed on to the card.
        var hasExtra = info.ExtraBonusReward.RewardInfo.IsValid && info.CanShowExtraBonus;
        _bonusCardView.SetView(info.BonusReward, isObtainable: true);
        _extraBonusCardView.Object.SetActive(hasExtra);
        if (hasExtra)
            _extraBonusCardView.SetView(info.ExtraBonusReward, info.CanObtainableExtraBonus);

        // Either price may be missing, and its button is then hidden.
        var (videos, price) = (info.CostIn(ads: true), info.CostIn(ads: false));
        _rvCostView.Object.SetActive(videos is not null);
        // The count appears only when more than one video is needed. With a price of 3 and 1
        // watched it reads (2/3): 2 still to watch out of 3.
        _rvCostView.SetShowRemainCount(videos is { Amount: > 1 });
        if (videos is { } count)
            _rvCostView.SetRemainCountText(
                string.Create(CultureInfo.InvariantCulture, $"({count.Amount - info.WatchedRVCount}/{count.Amount})")
            );
        _btnCostRTF.Object.SetActive(price is not null);
        if (price is { } cost)
            _btnCostPriceView.SetPrice(cost.Type, cost.Amount);
    }
}
