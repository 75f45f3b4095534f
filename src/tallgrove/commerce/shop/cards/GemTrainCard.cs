/*
 * Shows a day's chain of gem rewards as cells, with one button for the free claim and another for
 * claims paid by video. TryDraw finds the two costs, fills the cells from GemRVHelper and marks
 * each by comparing its index with the claims so far. After a successful purchase OnAnswered
 * starts Co_MoveOn, which waits for the reward page and then animates the step to the next cell.
 * While that routine in _coMove runs, a redraw leaves the cell states alone, so the animation is
 * not overwritten.
 */
using System.Collections;

namespace Tallgrove.Commerce;

/// <summary>
/// Ready and Received are also used by name: GemRVCell.SetState builds its animation names from
/// them, so renaming one changes what is played.
/// </summary>
public enum GemRVCellState
{
    Unknown = 0,
    UnActive = 1,
    Ready = 2,
    Received = 3,
}

/// <summary>A wagon with gems: to come, next, or emptied.</summary>
public sealed partial class GemRVCell : UIBase
{
    [Set]
    private Animator _anim = null!;

    [Set]
    private RewardView _rewardView_UnActive = null!;

    [Set]
    private RewardView _rewardView_Active = null!;

    /// <summary>
    /// Fills both views, so a later change of state needs no reward.
    /// </summary>
    public void SetReward(RewardInfo reward)
    {
        _rewardView_UnActive.Set(reward);
        _rewardView_Active.Set(reward);
    }

    /// <summary>
    /// Ready gives "Ready", or "Ready_Ani" when animated. UnActive and Unknown both give "Idle",
    /// whatever showAnimation says.
    /// </summary>
    public void SetState(GemRVCellState state, bool showAnimation) =>
        _anim.Play(state is GemRVCellState.Ready or GemRVCellState.Received ? $"{state}{(showAnimation ? "_Ani" : "")}" : "Idle");
}

/// <summary>Gems of the day: one load after another, the first for nothing, the others for a video each.</summary>
public sealed partial class ShopProductView_DailyCrystalTrain : ShopProductView
{
    private const float TOAST_SECONDS = 2;
    private const float PAGE_COMES_WITHIN = 1;
    private const float RECEIVED_SECONDS = 0.7f;
    private const float READY_SECONDS = 0.4f;

    [Set]
    private List<GemRVCell> _gemRVCells = [];

    [Set]
    private RVCostView _rvCostView = null!;

    private IShopCostData? _free;
    private IShopCostData? _video;
    private Routine? _coMove;

    protected override void OnCreate() => _rvCostView.SetOnClickListener(() => Buy(Product, _video, _rvCostView.Object));

    protected override bool TryDraw()
    {
        if (Product is not { } product)
            return false;
        _free = product.Costs.FirstOrDefault(static cost => cost.CurrencyTypeEnum == ECurrencyType.Free);
        _video = product.Costs.FirstOrDefault(static cost => cost.CurrencyTypeEnum == ECurrencyType.Ads);
        TMP_Title.Text = product.LocalizedProductName;
        var loads = GemRVHelper.GetRewardCount(product.ProductId);
        for (var i = 0; i < _gemRVCells.Count; i++)
        {
            _gemRVCells[i].Object.SetActive(i < loads);
            if (GemRVHelper.GetRewardInfoByIndex(product.ProductId, i) is { } reward)
                _gemRVCells[i].SetReward(reward);
        }
        if (_coMove is not { IsOver: false })
            ShowCells(GemRVHelper.GetClaims(product));
        DrawButtons(isLeft: GemRVHelper.GetClaims(product) < loads);
        return loads > 0;
    }

    private void DrawButtons(bool isLeft)
    {
        // At most one of the two is true: the video waits until the free cost is not ready. Once
        // all loads are taken both are false, which leaves BTN_Complete.
        var isFree = isLeft && _free?.IsReady() == true;
        var isVideo = isLeft && !isFree && _video?.IsReady() == true;
        BTN_Receive.Object.SetActive(isFree);
        _rvCostView.Object.SetActive(isVideo);
        BTN_Complete.Object.SetActive(!isFree && !isVideo);
        GO_RedDot.SetActive(isFree || isVideo);
        IsFirstShowByAddNewProduct = isFree;
        _rvCostView.TrackAnalyticsPlacement(isVideo ? $"{ERewardedPlacement.StoreGemRV}" : null);
        TMP_RemainAds.Text = _video is { } video ? $"{video.MaxPurchaseCount - video.PurchaseCount}" : "";
        if (_free is not null)
            CountDown(ShopPeriod.GetNextDay(DateTimeHelper.UtcNow), left => TMP_RemainTime.Text = left.GetFormattedTime());
    }

    private void ShowCells(int claims)
    {
        for (var i = 0; i < _gemRVCells.Count; i++)
        {
            // With 2 claims, cells 0 and 1 are Received, cell 2 is Ready and the rest are
            // UnActive.
            var state =
                i < claims ? GemRVCellState.Received
                : i == claims ? GemRVCellState.Ready
                : GemRVCellState.UnActive;
            _gemRVCells[i].SetState(state, showAnimation: false);
        }
    }

    /// <summary>The train moves on when the page with the gems has closed.</summary>
    protected override void OnAnswered(bool isBought)
    {
        if (isBought && Object.ActiveInHierarchy)
            this.SwapCoroutine(ref _coMove, Co_MoveOn(GemRVHelper.GetClaims(Product!)));
        base.OnAnswered(isBought);
    }

    private IEnumerator Co_MoveOn(int claims)
    {
        // The reward page may not be open yet, so this gives it up to one second to appear.
        // Without it the next wait could end at once and the cells would move before the page
        // came.
        for (var end = Time.Now + PAGE_COMES_WITHIN; Time.Now < end && !RewardResultView.IsShowing; )
            yield return null;
        yield return CoroutineUtil.WaitWhile(static () => RewardResultView.IsShowing);
        SetInteractable(false);
        // Claims count from 1 and cells from 0: after the third claim, cell 2 becomes Received and
        // cell 3 Ready. After the last cell's claim there is no next one to make Ready.
        if (claims <= _gemRVCells.Count)
            _gemRVCells[claims - 1].SetState(GemRVCellState.Received, showAnimation: true);
        yield return CoroutineUtil.WaitForSecondsRealtime(RECEIVED_SECONDS);
        if (claims < _gemRVCells.Count)
            _gemRVCells[claims].SetState(GemRVCellState.Ready, showAnimation: true);
        yield return CoroutineUtil.WaitForSecondsRealtime(READY_SECONDS);
        SetInteractable(true);
    }

    private void SetInteractable(bool isInteractable)
    {
        BTN_Receive.Interactable = BTN_Complete.Interactable = isInteractable;
        _rvCostView.SetInteractable(isInteractable);
    }

    public override void OnButtonEvent(Button button)
    {
        // The video purchase goes through the listener set in OnCreate. Here, a button other than
        // BTN_Receive only brings the cooldown message.
        if (button == BTN_Receive)
            Buy(Product, _free, button.Object);
        else
            IngameToastMessage.Show(LocaleKey.TOAST_COOLDOWN.Locale(), TOAST_SECONDS);
    }

    public override void OnShow()
    {
        SetInteractable(true); // closed on its way, the train has arrived
        if (_rvCostView.Object.ActiveSelf)
            AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.StoreGemRV);
    }
}
