using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Where cards stand, and what they may ask for there.</summary>
/// <param name="Location">From where the player buys.</param>
public sealed record ShopProductViewContext(EShopPurchaseLocation Location, ShopProductViewContext.TryBuy OnTryBuy)
{
    /// <param name="done">Once: whether the player has it.</param>
    public delegate void TryBuy(IShopProduct product, IShopCostData cost, EShopPurchaseLocation location, Action<bool> done);

    /// <summary>Says what a thing is, above where it was pressed.</summary>
    public Action<RectTransform, IShopProductItem>? OnShowTooltip { get; init; }

    /// <summary>A card has come, gone or changed its height.</summary>
    public Action? OnChangeViewActiveState { get; init; }

    /// <summary>The shop itself: packs also tell how many of them are left.</summary>
    public bool IsShop => Location == EShopPurchaseLocation.Shop;

    /// <summary>What is sold in a product's place now: some are better the first time, or for a while.</summary>
    public static IShopProduct? ResolveProduct(IShopProduct? slot) =>
        slot is null
            ? null
            : ShopManager.GetProductByCheckFirstPurchase(slot.ProductId) ?? ShopManager.GetProductByExposeCount(slot.ProductId);
}

/// <summary>
/// A card of the shop, for one product or several. It draws itself again whenever it comes into sight, something was
/// bought or a countdown has ended. One that has nothing to sell hides, and those below close the gap.
/// </summary>
public abstract class ShopProductView : UIBase
{
    [Set]
    private protected RectTransform _rtfSelf = null!;

    [Set]
    private protected Label? TMP_Dev_ProductID = null;

    private TimerToken? _countdown;

    public bool IsActive => Object.ActiveSelf && ViewHeight > 0;
    public Vector2 Size => new(_rtfSelf.Width, ViewHeight);

    /// <summary>Something waits here: it is free, or the player has not seen it yet.</summary>
    public bool IsFirstShowByAddNewProduct { get; protected set; }

    protected virtual float ViewHeight => _rtfSelf.Height;
    protected bool IsBuying { get; private set; }
    protected ShopProductViewContext? Context { get; private set; }
    protected IReadOnlyList<IShopProduct> Products { get; private set; } = [];

    /// <summary>The first, or what is sold in its place.</summary>
    protected IShopProduct? Product { get; private set; }

    public void Init(IReadOnlyList<IShopProduct> products, ShopProductViewContext context)
    {
        (Products, Context) = (products, context);
        Refresh();
    }

    public void Refresh()
    {
        if (Context is null)
            return;
        GlobalTimer.Unsubscribe(_countdown);
        Product = ShopProductViewContext.ResolveProduct(PickSlot());
        IsFirstShowByAddNewProduct = false;
        var (wasActive, height) = (Object.ActiveSelf, ViewHeight);
        if (TMP_Dev_ProductID.Exists(out var id) && BuildSetting.IS_DEV)
        {
            id.Text = $"ProductID : {Product?.ProductId}";
            id.Object.SetActive(true);
        }
        Object.SetActive(TryDraw());
        if (wasActive != Object.ActiveSelf || height != ViewHeight)
            Context.OnChangeViewActiveState?.Invoke();
    }

    /// <summary>Its tab has just opened.</summary>
    public virtual void OnShow() { }

    /// <summary>The player has seen what was new.</summary>
    public virtual void SetSeen() { }

    public virtual bool ContainsProductId(int productId) =>
        Product?.ProductId == productId || Products.Any(product => product.ProductId == productId);

    /// <summary>An event ends, and what it sells.</summary>
    public virtual void ChangeExposeTimeForced(DateTime endOfExposeTime) { }

    /// <summary>Places its upper left corner, counted from that of its parent.</summary>
    public void SetPosition(float x, float y)
    {
        (_rtfSelf.AnchorMin, _rtfSelf.AnchorMax) = (Vector2.UnitY, Vector2.UnitY);
        (_rtfSelf.Pivot, _rtfSelf.AnchoredPosition) = (Vector2.UnitY, new Vector2(x, -y));
    }

    protected virtual IShopProduct? PickSlot() => Products.FirstOrDefault();

    /// <returns>False: there is nothing to sell.</returns>
    protected abstract bool TryDraw();

    protected override void OnEnable() => Refresh();

    protected override void OnDisable() => GlobalTimer.Unsubscribe(_countdown);

    /// <summary>Then the card is drawn anew.</summary>
    protected void CountDown(DateTime end, Action<TimeSpan> show)
    {
        if (IsActiveAndEnabled && end > DateTimeHelper.UtcNow)
            _countdown = GlobalTimer.Subscribe(end, show, Refresh);
    }

    /// <summary>One purchase at a time. What comes flies out of the button.</summary>
    protected void Buy(IShopProduct? product, IShopCostData? cost, SceneObject button, bool isAnswerHeard = true)
    {
        if (IsBuying || product is null || cost is null || Context is null)
            return;
        IsBuying = true;
        CurrencyHUD.SetSpreadPoint(button.Position);
        Context.OnTryBuy(
            product,
            cost,
            Context.Location,
            isBought =>
            {
                IsBuying = false;
                if (isAnswerHeard)
                    AudioHelper.PlaySFX(isBought ? SoundData.upgrade_0 : SoundData.Button_Click);
                if (this.Exists())
                    OnAnswered(isBought);
            }
        );
    }

    protected virtual void OnAnswered(bool isBought) => Refresh();

    protected void Explain(Button button, IShopProductItem? item)
    {
        if (item is not null)
            Context?.OnShowTooltip?.Invoke(button.Object.Rect!, item);
    }
}

internal static class ShopGoods
{
    /// <summary>Some amounts grow with the player's level.</summary>
    public static RewardInfo ToReward(this IShopProductItem item)
    {
        RewardHelper.GetFinal(
            new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount),
            out var type,
            out var param,
            out var value
        );
        return new RewardInfo(type, param, value);
    }

    /// <summary>What it is, and how many: in full, unless they grow with the player.</summary>
    public static void Show(this IShopProductItem item, Image? icon, Label? amount, string prefix = "x")
    {
        var reward = item.ToReward();
        if (icon.Exists(out var shown))
            shown.Sprite = RewardThumbnailView.GetRewardThumbnail(reward.Type, reward.Param);
        if (amount.Exists(out var text))
            text.Text =
                prefix + (item.ItemTypeEnum == EShopProductItemType.DynamicCurrency ? reward.Value.ToStringWithUnit() : $"{reward.Value}");
    }

    /// <summary>One place for each thing that it holds; the others hide.</summary>
    public static void Show(this IReadOnlyList<RewardView> places, IShopProduct product)
    {
        for (var i = 0; i < places.Count; i++)
            if (product.GetProductItem(i) is { } item)
                places[i].Set(item.ToReward());
            else
                places[i].Hide();
    }

    /// <summary>A way to pay that only appears when the player can, or else the usual one.</summary>
    public static IShopCostData? PickCost(this IShopProduct product)
    {
        foreach (var cost in product.Costs)
            if (cost.CostExposeStyleEnum == EShopCostExposeStyle.ExposureWhenMoneyIsMet && cost.CanAfford())
                return cost;
        return product.Costs.LastOrDefault(static cost => cost.CostExposeStyleEnum == EShopCostExposeStyle.ExposureWithoutConditions);
    }

    public static bool CanAfford(this IShopCostData cost) => CurrencyManager.CanAffordCost(cost.CurrencyTypeEnum, cost.CurrencyValue);

    /// <summary>It can be used now.</summary>
    public static bool IsReady(this IShopCostData cost) => cost.IsPurchasable && !cost.IsInCooldown;
}
