/*
 * Buys at random for the simulated player and reckons what purchases should bring. BuyAnything and
 * BuyWisely hand their wishes to BuyOneOf, which gathers the offers that can be had without real
 * money and draws one. BuyForMoney searches the products itself, beyond the active categories.
 * CountGems and CountBought buy nothing; FindWrongGoods uses the first to know how many gems an
 * order owes.
 */
namespace Tallgrove.Tests.Long;

/// <summary>Takes whatever the shop gives for nothing or for currencies of the game.</summary>
internal static class Shopper
{
    private static readonly EShopCategory[] s_eggs = [EShopCategory.Egg_1, EShopCategory.Egg_2, EShopCategory.Egg_3];

    /// <param name="isHatching">Also eggs, whose films take their time.</param>
    public static void BuyAnything(Random random, bool isHatching) =>
        BuyOneOf(
            random,
            (product, cost) =>
                cost.CurrencyTypeEnum != ECurrencyType.Ads
                && (isHatching || product.Items.All(static item => ProductItemKind.All[item.ItemTypeEnum].Shown is not null))
        );

    /// <summary>What costs nothing or a video, and then eggs: gems are for new friends.</summary>
    public static void BuyWisely(Random random)
    {
        // BuyOneOf returns false only when there was no such offer, so eggs have their turn once
        // nothing is left for free or for a video.
        if (!BuyOneOf(random, static (_, cost) => cost.CurrencyTypeEnum is ECurrencyType.Free or ECurrencyType.Ads))
            BuyOneOf(random, static (product, _) => s_eggs.Contains(product.ShopCategoryEnum));
    }

    /// <summary>Of anything that the store sells, wherever it is offered.</summary>
    public static void BuyForMoney(Random random)
    {
        // Products that are not registered come back as null and fail the pattern. Subscriptions
        // and products with eggs are left out.
        var offers = (
            from def in StaticsShopProduct.GetAll()
            let product = ShopManager.GetRegisteredProduct(def.ID)
            where
                product is { IsSoldOut: false, ShopCategoryEnum: not EShopCategory.GemSubscription }
                && product.Items.All(static item => item.ItemTypeEnum != EShopProductItemType.Egg)
            from cost in product.Costs
            where cost is { IsPurchasable: true, IsInCooldown: false, CurrencyTypeEnum: ECurrencyType.USD }
            select (product, cost)
        ).ToList();
        // The count is checked first, as an empty list has no element 0 to draw.
        if (offers.Count > 0 && offers[random.Next(offers.Count)] is var (wanted, price))
            ShopManager.TryBuyByProduct(wanted, price, EShopPurchaseLocation.Shop, static _ => { });
    }

    /// <summary>What a product of the store brings. None: its goods have more behind them, such as the end of a quest.</summary>
    public static int? CountGems(string storeProduct)
    {
        // Throws if no registered product has this store id, so callers must pass one that the
        // shop knows.
        var product = StaticsShopProduct
            .GetAll()
            .Select(static def => ShopManager.GetRegisteredProduct(def.ID))
            .First(product => product?.Costs.Any(cost => cost.IapProduct?.Item?.ProductId == storeProduct) == true)!;
        var rewards = product.Items.Select(static item => ProductItemKind.All[item.ItemTypeEnum].Shown?.Invoke(item)).ToList();
        // One unknown reward makes the whole answer unknown, since a partial sum would look like a
        // wrong purse. Otherwise only gems count: 100 gems with another currency give 100.
        return rewards.Contains(null)
            ? null
            : rewards.Sum(static reward =>
                reward is { Type: ERewardType.Currency, Param: (int)ECurrencyType.Gem, Value: var gems } ? gems : 0
            );
    }

    /// <summary>
    /// True means that a purchase was tried, not that it succeeded, because the shop's answer is
    /// ignored.
    /// </summary>
    private static bool BuyOneOf(Random random, Func<IShopProduct, IShopCostData, bool> isWanted)
    {
        // One entry for each product and cost, so a product with two suitable costs is twice as
        // likely to be drawn. Free offers and videos skip CheckPurchasable; other currencies must
        // pass it.
        var offers = (
            from category in StaticsShopProductCategory.GetAll()
            where ShopManager.CheckActiveCategory(category.Category)
            from product in ShopManager.GetFilteredProducts(category.Category)
            where !product.IsSoldOut
            from cost in product.Costs
            where
                cost is { IsPurchasable: true, IsInCooldown: false, CurrencyTypeEnum: not ECurrencyType.USD }
                && (cost.CurrencyTypeEnum is ECurrencyType.Free or ECurrencyType.Ads || ShopManager.CheckPurchasable(cost))
                && isWanted(product, cost)
            select (product, cost)
        ).ToList();
        if (offers.Count == 0)
            return false;
        var (wanted, price) = offers[random.Next(offers.Count)];
        ShopManager.TryBuyByProduct(wanted, price, EShopPurchaseLocation.Shop, static _ => { });
        return true;
    }

    public static int CountBought() =>
        StaticsShopProduct.GetAll().Sum(static def => ShopManager.GetRegisteredProduct(def.ID)?.NumberOfPurchased ?? 0);
}
