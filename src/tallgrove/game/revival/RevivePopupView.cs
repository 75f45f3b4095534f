/*
 * Drives the popup shown after a defeat, which has a revive panel and a fail panel.
 * RefreshPopupView hides both and sets up the revive offers; ShowReviveView or ShowFailView then
 * brings up a panel, so the refresh has to come first. Clicks leave through DoEvent as EEvent
 * values, and the view itself neither revives nor charges anybody.
 */
namespace Tallgrove.Game;

public sealed partial class RevivePopupView : PopupViewBase<PopupViewEmptyContext, RevivePopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Free = 1,
        Click_RV = 2,
        Click_Gem = 3,
        Click_GiveUp = 4,
        Click_Skip = 5,
    }

    private const float SEEN = 0.9f;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private List<DefeatGuideCellView> _guideCells = [];

    /// <summary>
    /// Starts at -1 so that the first SetTime writes its text even when the remaining time is 0.
    /// </summary>
    private int _cachedRemainingTime = -1;
    private ExternalShopCategoryView? _products;

    /// <summary>The window has come: it would not be fair to count before.</summary>
    public bool IsTimerSeen => CVG_ReviveMiddle.Alpha > SEEN;

    protected override ITransitionAnim? TransitionAnim => null;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _rvCostView.TrackAnalyticsPlacement($"{ERewardedPlacement.ReviveRV}");
        _rvCostView.SetOnClickListener(() => DoEvent(EEvent.Click_RV));
    }

    public void RefreshPopupView(bool isFree, int gemCost)
    {
        GO_ReviveView.SetActive(false);
        GO_FailView.SetActive(false);
        BTN_Free.Object.SetActive(isFree);
        _rvCostView.Object.SetActive(!isFree);
        BTN_Gem.Object.SetActive(!isFree);
        TMP_GemCost.Text = $"{gemCost}";
    }

    public void SetCount(int left, int limit) => _rvCostView.SetRemainCountText($"{left}/{limit}");

    /// <param name="progress">From 0 to 1.</param>
    public void SetTime(float progress, int remainingTime)
    {
        // The fill moves with each call, while the text is written only when the whole number
        // changes. A progress of 0.25 leaves the fill at 0.75.
        IMG_Fill.FillAmount = 1 - progress;
        if (_cachedRemainingTime == remainingTime)
            return;
        _cachedRemainingTime = remainingTime;
        TMP_Timer.Text = $"{remainingTime}";
    }

    public void ShowReviveView() => GO_ReviveView.SetActive(true);

    /// <param name="guide">None: nobody has good advice, but the shop may have something.</param>
    public void ShowFailView(DefeatGuideConditionDef? guide)
    {
        var items = guide?.Items ?? [];
        // The products of an earlier call go first, or two sets would lie in the same container.
        _products.Alive()?.Object.Destroy();
        // With a guide, its IDs become products, and OfType drops those for which no IShopProduct
        // is found.
        _products = guide is null
            ? ShopManager.PlaceRecommendedProductView(RTF_ChapterPack.Object, EShopPurchaseLocation.Death)
            : ExternalShopCategoryView.Make(
                [.. guide.ProductIDs.Select(ShopManager.GetProduct).OfType<IShopProduct>()],
                RTF_ChapterPack.Object,
                EShopPurchaseLocation.Death
            );
        GO_ReviveView.SetActive(false);
        GO_FailView.SetActive(true);
        // The cells are a fixed set: with three cells and two items the third is hidden, and items
        // beyond the last cell are not shown.
        for (var i = 0; i < _guideCells.Count; i++)
        {
            _guideCells[i].Object.SetActive(i < items.Count);
            if (i < items.Count)
                _guideCells[i].Refresh(items[i]);
        }
    }

    /// <summary>
    /// A button that matches none of the three counts as Click_Skip, so a new button needs its own
    /// branch here.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        DoEvent(
            button == BTN_Free ? EEvent.Click_Free
            : button == BTN_Gem ? EEvent.Click_Gem
            : button == BTN_GiveUp ? EEvent.Click_GiveUp
            : EEvent.Click_Skip
        );
}

/// <summary>One way to get stronger.</summary>
public sealed partial class DefeatGuideCellView : UIBase
{
    private const string EGG_ICON_PATH = "Icn_Defeat_Egg_128";

    public void Refresh(DefeatGuideItemDef item)
    {
        IMG_Icon.Sprite = Assets.Load<Sprite>(item.IconPath);
        TMP_Desc.Text = item.DescLocale.Locale();
        IMG_Extra.Object.SetActive(!item.IconPath.EndsWith(EGG_ICON_PATH, StringComparison.Ordinal));
    }
}
