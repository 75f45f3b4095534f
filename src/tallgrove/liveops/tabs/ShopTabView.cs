/*
 * Shows what an event sells in three sections, exchange, daily and weekly. Init fills _shopCells
 * by product ID, and the later calls work on the data those cells hold. RefreshAll updates the
 * cells, puts the weekly ones in order and hides empty sections, while Refresh updates one product
 * and leaves the sections alone. Exchange cells are ordered only when SortExchangeProductCells is
 * called. DestroyIapProducts takes out the real-money cells, and Release destroys those that
 * remain.
 */
namespace Tallgrove.LiveOps;

/// <summary>
/// Chooses the section a product stands in. None has no section, so Init logs an error and skips
/// such a product.
/// </summary>
public enum EEventShopCategory
{
    None = 0,
    Exchange = 1,
    Daily = 2,
    Weekly = 3,
}

public enum EEventShopPurchaseResetType
{
    None = 0,
    Daily = 1,
    Weekly = 2,
    Non_Reset = 3,
}

/// <summary>Something that an event sells, as its tab sees it.</summary>
public interface ILiveOpsShopViewData
{
    int ID { get; }
    EEventShopCategory Category { get; }
    EEventShopPurchaseResetType ResetType { get; }

    /// <summary>None hides it.</summary>
    IShopProduct? ShopProduct { get; }

    /// <summary>As the player's store writes it.</summary>
    string Price { get; }
    string reward_thumbnail_first { get; }
    string reward_thumbnail_second { get; }
    int PurchaseCount { get; }
    int CurPurchaseCount { get; }
    int Order { get; }

    /// <summary>A video, nothing, real money, or a currency of the game.</summary>
    ECurrencyType CurrencyType { get; }
    bool CanPurchase { get; }
    bool HasLimit { get; }
    /// <summary>
    /// Asset path of the cell template, loaded per product, so products in one section can look
    /// different.
    /// </summary>
    string ViewPath { get; }
}

/// <summary>What an event sells: against its own currency, every day and every week.</summary>
public sealed partial class ShopTabView : EventTabView
{
    private static readonly LogClassPrinter s_logger = new(nameof(ShopTabView), "FFB347");

    private readonly Dictionary<int, LiveOpsShopCellView> _shopCells = [];
    private ERewardedPlacement _rvPlacement;
    /// <summary>
    /// Set once DestroyIapProducts has run with cells present. A call before Init leaves it unset,
    /// so a later call still does the work.
    /// </summary>
    private bool _isIAPCellDestroyed;

    public override EEventTabType TabType => EEventTabType.Shop;
    protected override ScrollView Scroll => SR_ScrollRect;

    /// <summary>For the page's red dot.</summary>
    public bool HasBeenVisited { get; set; }

    public void Init(
        IReadOnlyDictionary<int, ILiveOpsShopViewData> shopViewDatas,
        EventTabPress onButtonClick,
        ERewardedPlacement rvPlacement
    )
    {
        _rvPlacement = rvPlacement;
        foreach (var data in shopViewDatas.Values)
        {
            if (FindCellParent(data.Category) is not { } parent)
                s_logger.Error(nameof(Init), $"리셋타입={data.Category}에 해당하는 CellParent가 없습니다.");
            else if (!Assets.Load<LiveOpsShopCellView>(data.ViewPath).Exists(out var template))
                s_logger.Error(nameof(Init), $"cellView의 경로가 잘못되었습니다. 경로={data.ViewPath}");
            else
                (_shopCells[data.ID] = Templates.Copy(template, parent)).Init(
                    data,
                    rvPlacement,
                    pressed => onButtonClick(TabType, data.ID, pressed)
                );
        }
        RefreshAll();
    }

    public void Release()
    {
        foreach (var cell in _shopCells.Values)
            cell.Object.Destroy();
        _shopCells.Clear();
    }

    private SceneObject? FindCellParent(EEventShopCategory category) =>
        category switch
        {
            EEventShopCategory.Exchange => CLS_ExchangePackage.RTF_Group.Object,
            EEventShopCategory.Daily => CLS_DailyPackage.RTF_Group.Object,
            EEventShopCategory.Weekly => CLS_WeeklyPackage.RTF_Group.Object,
            _ => null,
        };

    public override void Show()
    {
        base.Show();
        // Reports the placement once for each video product that can still be taken, so two such
        // cells report it twice.
        foreach (var cell in _shopCells.Values)
            if (cell.Data is { CurrencyType: ECurrencyType.Ads, CanPurchase: true })
                AnalyticsHelper.Ad.ReachedDisplayPlacement(_rvPlacement);
    }

    public void Refresh(int id)
    {
        if (!_shopCells.TryGetValue(id, out var cell))
        {
            s_logger.Error(nameof(Refresh), $"id={id}에 해당하는 cellView가 딕셔너리에 없습니다.");
            return;
        }
        cell.Refresh();
        SortProductCells(EEventShopCategory.Weekly);
    }

    public void RefreshAll()
    {
        foreach (var cell in _shopCells.Values)
            cell.Refresh();
        SortProductCells(EEventShopCategory.Weekly);
        RefreshSections();
    }

    public void SortWeeklyProductCells() => SortProductCells(EEventShopCategory.Weekly);

    public void SortExchangeProductCells() => SortProductCells(EEventShopCategory.Exchange);

    /// <summary>
    /// Products that can be bought come first, then the lower Order: with 1 sold out and 2 and 3
    /// open, the result is 2, 3, 1. Equal values keep the dictionary's enumeration order, as
    /// OrderBy is stable.
    /// </summary>
    private void SortProductCells(EEventShopCategory category) =>
        Arrange(
            _shopCells
                .Values.Where(cell => cell.Data.Category == category)
                .OrderBy(static cell => cell.Data.CanPurchase ? 0 : 1)
                .ThenBy(static cell => cell.Data.Order)
        );

    /// <summary>
    /// Counts the cells of a category whether or not they can be bought, so a sold-out section
    /// stays visible. None has no parent and is passed over by the null checks.
    /// </summary>
    private void RefreshSections()
    {
        foreach (var category in Enum.GetValues<EEventShopCategory>())
            FindCellParent(category).Alive()?.Parent.Alive()?.SetActive(_shopCells.Values.Any(cell => cell.Data.Category == category));
    }

    public void RefreshTime(TimeSpan dailyRemain, TimeSpan weeklyRemain)
    {
        foreach (var cell in _shopCells.Values)
            cell.RefreshTime(dailyRemain, weeklyRemain);
    }

    /// <summary>A daily pack can still be bought.</summary>
    public bool CheckHasActiveRedDot() => _shopCells.Values.Any(static cell => cell.CanPurchaseDaily);

    /// <summary>
    /// Wider than the red dot: a product of any category or currency counts here.
    /// </summary>
    public bool IsAnyExchangableItem() => _shopCells.Values.Any(static cell => cell.Data.CanPurchase);

    /// <summary>Shortly before the event ends nobody shall pay real money any more.</summary>
    public void DestroyIapProducts()
    {
        if (_isIAPCellDestroyed || _shopCells.Count == 0)
            return;
        _isIAPCellDestroyed = true;
        // ToArray collects the matches first, because the loop removes entries from the dictionary
        // it would otherwise still be reading.
        foreach (var (id, cell) in _shopCells.Where(static entry => entry.Value.Data.CurrencyType == ECurrencyType.USD).ToArray())
        {
            _shopCells.Remove(id);
            cell.Object.Destroy();
        }
        // Has to follow the removal, as it looks at what is left in _shopCells: a section that
        // held only real-money products now disappears.
        RefreshSections();
        ResetScrollPos();
    }
}
