/*
 * Sets which tab a shop category belongs to, when a tab opens, how travel packs are ordered and
 * what name a free gift or a video is counted under. It is all lookup and arithmetic over fixed
 * tables, and the class keeps no changing state of its own. The order of the tab table carries
 * meaning twice: the first tab that lists a category wins, and the opening levels are matched to
 * tabs by position. The purchase code asks here for the video placement, and the check of what a
 * player may see asks whether a travel pack is unlocked.
 */
namespace Tallgrove.Commerce;

/// <summary>How the shop is laid out: its tabs, and the order of the travel packs.</summary>
public static partial class ShopHelper
{
    /// <summary>The pack for the very first steps. All others have the number of their zone.</summary>
    public const int STARTER_CHAPTER_PACK_ORDER = 101;

    /// <summary>
    /// Upper bound for zone cards: zone 7 gives card 7, zones 8 and 12 both give card 8. The
    /// starter pack's 101 bypasses it.
    /// </summary>
    private const int LAST_CHAPTER_PACK_CARD = 8;

    /// <summary>In their order. Within a tab the table says which category comes first.</summary>
    public static readonly IReadOnlyList<(ETabContentType Type, EShopCategory[] Categories)> Tabs =
    [
        (ETabContentType.Shop_Gacha, [EShopCategory.Egg_1, EShopCategory.Egg_2, EShopCategory.Egg_3]),
        (
            ETabContentType.Shop_SpecialPackage,
            [
                EShopCategory.NoAdsDesc,
                EShopCategory.IAP_ChapterPack,
                EShopCategory.IAP_Legendary_Vivedodo_Pack,
                EShopCategory.IAP_Legendary_Vivedodo_Pack_Electro,
                EShopCategory.IAP_One_Time_Offer,
                EShopCategory.IAP_Ally_Growth_Pack,
                EShopCategory.IAP_Legendary_Bundle_Pack_BF,
                EShopCategory.IAP_Legendary_Bundle_Pack_Common,
                EShopCategory.IAP_Legendary_Vivedodo_Pack_Vampi,
                EShopCategory.IAP_Legendary_Vivedodo_Pack_Christmas,
                EShopCategory.IAP_Mythic_Vivedodo_Pack_Azak,
            ]
        ),
        (
            ETabContentType.Shop_Goods,
            [
                EShopCategory.IAP_Noads,
                EShopCategory.DAILY_GEM_RV,
                EShopCategory.GemSubscription,
                EShopCategory.IAP_Gems,
                EShopCategory.IAP_EvoStone,
                EShopCategory.Game_Currency,
                EShopCategory.Game_Currency_EvoStone,
                EShopCategory.IAP_RV_NoAds,
                EShopCategory.IAP_Egg_Collector,
                EShopCategory.IAP_Ads_Skip_Lite,
                EShopCategory.HE_GOAT_GAME_CURRENCY,
                EShopCategory.HE_PTERO_GAME_CURRENCY,
            ]
        ),
        (ETabContentType.Shop_ValuePicks, [EShopCategory.IAP_Weekly_Offer, EShopCategory.IAP_Monthly_Offer]),
    ];

    /// <summary>Under what a video for this price is counted.</summary>
    private static readonly Dictionary<int, ERewardedPlacement> RV_PLACEMENT_MAP = new()
    {
        [201] = ERewardedPlacement.PlatinumRV,
        [211] = ERewardedPlacement.DiamondRV,
        [5101] = ERewardedPlacement.WeeklyStoreRV,
        [5201] = ERewardedPlacement.MonthlyStoreRV,
        [7101] = ERewardedPlacement.StoreGemRV,
    };

    /// <summary>None: a gift without a name of its own.</summary>
    internal static string? GetFreeDetail(IShopProduct product) =>
        product.ShopCategoryEnum switch
        {
            EShopCategory.IAP_Monthly_Offer => "monthly_free",
            EShopCategory.IAP_Weekly_Offer => "weekly_free",
            EShopCategory.DAILY_GEM_RV => "store_gem_free",
            EShopCategory.Game_Currency => (ECurrencyType?)product.GetProductItem(0)?.ToReward().Param switch
            {
                ECurrencyType.Gem => "gem_free",
                ECurrencyType.MutantMeat => "mutant_meat_free",
                ECurrencyType.PurpleAmber => "purple_amber_free",
                ECurrencyType.Lapis => "lapis_free",
                _ => null,
            },
            _ => null,
        };

    /// <summary>
    /// The price group decides first; the location counts only for groups the map lacks. Group 201
    /// is PlatinumRV even in a chain offer, while an unlisted group there becomes ChainOfferRV.
    /// </summary>
    public static ERewardedPlacement GetPlacement(IShopCostData cost, EShopPurchaseLocation location = EShopPurchaseLocation.Shop) =>
        RV_PLACEMENT_MAP.GetValueOrDefault(
            cost.GroupId,
            location == EShopPurchaseLocation.ChainOffer ? ERewardedPlacement.ChainOfferRV : ERewardedPlacement.Shop
        );

    /// <summary>
    /// A category that no tab lists, such as Ally_Slot, lands in Shop_SpecialPackage and raises no
    /// error.
    /// </summary>
    public static ETabContentType GetTabType(EShopCategory category) =>
        Tabs.FirstOrDefault(tab => tab.Categories.Contains(category), (ETabContentType.Shop_SpecialPackage, [])).Type;

    /// <summary>Each tab opens with a level, written with its percentage: 1250 is half of level 12.</summary>
    public static bool IsOpenTab(ETabContentType tab)
    {
        // Levels belong to tabs by position, so reordering Tabs means reordering this setting too.
        // Empty entries are dropped and later ones move up: "500,,900" gives 900 to the second
        // tab.
        var hurdles = DefineHelper
            .GetDefineString(StaticDefine.SHOP_TAB_HURDLE_LEVELS)
            .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        // Reaching the level exactly is enough. The cap of 99 keeps rounding from granting a level
        // early: level 12 at 0.996 counts as 1299, not 1300.
        for (var i = 0; i < Math.Min(Tabs.Count, hurdles.Length); i++)
            if (Tabs[i].Type == tab)
                return UserManager.LevelData is var now
                    && now.CurrLevel * 100 + Math.Min(99, (int)MathF.Round(now.Percent * 100)) >= hurdles[i].IntValue();
        // A tab without a level of its own stays closed, so an empty setting closes them all.
        return false;
    }

    /// <summary>
    /// 101 is no zone but its own card number. In the sort it becomes (1, 101), after (1, 1) and
    /// before (2, 2).
    /// </summary>
    public static bool IsChapterPackUsingDirectCardNumber(int orderInCategory) => orderInCategory == STARTER_CHAPTER_PACK_ORDER;

    /// <summary>
    /// The starter pack is open from the beginning; testing it first keeps 101 from being looked up
    /// as a zone.
    /// </summary>
    public static bool IsChapterPackUnlocked(int orderInCategory) =>
        IsChapterPackUsingDirectCardNumber(orderInCategory) || ZoneManager.GetUnlockSpecificZone(orderInCategory);

    /// <summary>Later zones share a card.</summary>
    public static int GetChapterPackCardNumber(int orderInCategory) =>
        IsChapterPackUsingDirectCardNumber(orderInCategory) ? orderInCategory : Math.Min(orderInCategory, LAST_CHAPTER_PACK_CARD);

    /// <summary>The pack for the first steps stands behind that of the first zone.</summary>
    public static (int, int) GetChapterPackPlace(int orderInCategory) =>
        (IsChapterPackUsingDirectCardNumber(orderInCategory) ? 1 : orderInCategory, orderInCategory);
}
