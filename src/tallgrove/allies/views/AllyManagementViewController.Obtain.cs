/*
 * Finds out where an uncollected ally can be had and takes the player there.
 * ResolveObtainAllyGuide picks one source by a fixed order of preference, and OnPressObtainAlly
 * offers it in a choice popup. If the player accepts, GoToAlly closes the detail page and
 * TryOpenObtainView opens the event or the shop. Egg shop answers are cached per ally ID until
 * Refresh clears them.
 */
namespace Tallgrove.Allies;

/// <summary>Where somebody can be met who has not joined yet.</summary>
public sealed partial class AllyManagementViewController
{
    private enum EObtainAllyGuideType
    {
        Unavailable = 0,
        EggShop = 1,
        LiveOpsEvent = 2,
        ProductPack = 3,
    }

    private const string SHOP_ENTRY = "AllyManagement";
    /// <summary>
    /// The order is a preference: an ally found in both categories is sent to Egg_2.
    /// </summary>
    private static readonly EShopCategory[] EGG_SHOP_CATEGORIES = [EShopCategory.Egg_2, EShopCategory.Egg_1];

    /// <summary>Also of those in no egg: every look at their page asks again.</summary>
    private readonly Dictionary<int, EShopCategory> _allyEggShopCategoryCache = [];

    public bool CanGuideToObtainAlly(IAllyInst ally) => ResolveObtainAllyGuide(ally, out _) != EObtainAllyGuideType.Unavailable;

    public bool CanObtainAllyFromEggShop(int allyID) => TryGetAllyEggShopCategory(allyID, out _);

    private EObtainAllyGuideType ResolveObtainAllyGuide(IAllyInst ally, out ILiveOpsObtainAllyProvider? provider)
    {
        provider = null;
        // The first match wins. A live event comes before the Mythic test, so a Mythic ally can be
        // had only through an event, even if a pack or an egg holds it.
        return ally.IsCollected ? EObtainAllyGuideType.Unavailable
            : LiveOpsEventManager.TryGetObtainAllyProvider(ally.ID, out provider) ? EObtainAllyGuideType.LiveOpsEvent
            : ally.RarityType == EAllyRarityType.Mythic ? EObtainAllyGuideType.Unavailable
            : ShopManager.TryGetAdditionalLiveOpsAllyProduct(ally.ID, out _, out _) ? EObtainAllyGuideType.ProductPack
            : TryGetAllyEggShopCategory(ally.ID, out _) ? EObtainAllyGuideType.EggShop
            : EObtainAllyGuideType.Unavailable;
    }

    private bool TryGetAllyEggShopCategory(int allyID, out EShopCategory category)
    {
        // Unknown is stored as well, so a fruitless search through the products is not repeated on
        // each call.
        if (!_allyEggShopCategoryCache.TryGetValue(allyID, out category))
            _allyEggShopCategoryCache[allyID] = category = FindEggShopCategory(allyID);
        return category != EShopCategory.Unknown;
    }

    private static EShopCategory FindEggShopCategory(int allyID)
    {
        if (!ShopManager.IsActivePackAndEggCategory)
            return EShopCategory.Unknown;
        // With no match FirstOrDefault gives the enum's zero value, and callers take Unknown to
        // mean not found; the two must stay the same.
        return EGG_SHOP_CATEGORIES.FirstOrDefault(category =>
            ShopManager.GetFilteredProducts(category).Any(product => HoldsEggOf(product, allyID))
        );
    }

    private static bool HoldsEggOf(IShopProduct product, int allyID)
    {
        // Enable stands in the loop condition, so a disabled product is left without looking at
        // any item.
        for (var i = 0; product.Enable && i < product.CountOfItems; i++)
            if (
                product.GetProductItem(i) is { ItemTypeEnum: EShopProductItemType.Egg } item
                && GachaEggManager.HasAllyReward(item.ItemId, allyID)
            )
                return true;
        return false;
    }

    private void OnPressObtainAlly(IAllyInst ally)
    {
        var guide = ResolveObtainAllyGuide(ally, out var provider);
        if (guide == EObtainAllyGuideType.Unavailable)
        {
            ShowToast(LocaleKey.TOAST_ALLY_CANNOT_OBTAIN);
            return;
        }
        // The press is only noted here and acted on in onHide, so the next screen opens once the
        // choice popup is gone. Closing it any other way leaves the flag false and nothing
        // follows.
        var isChosen = false;
        CommonGuideManager.ShowSimpleChoicePopup(
            () => isChosen = true,
            onRightButton: null,
            provider?.ObtainAllyTitleLocaleKey ?? LocaleKey.GET_ALLY,
            provider?.ObtainAllyDescLocaleKey ?? LocaleKey.GET_ALLY_SHOP_DESC,
            onHide: () =>
            {
                if (isChosen)
                    GoToAlly(ally, guide, provider);
            },
            layoutPreset: SimpleChoicePopupView.ELayoutPreset.ObtainAlly
        );
    }

    private void GoToAlly(IAllyInst ally, EObtainAllyGuideType guide, ILiveOpsObtainAllyProvider? provider)
    {
        if (_allyDetailPopup is { IsShowing: true })
            _allyDetailPopup.Hide(skipAnim: true);
        if (!TryOpenObtainView(ally, guide, provider))
            ShowToast(LocaleKey.TOAST_ALLY_CANNOT_OBTAIN);
    }

    private bool TryOpenObtainView(IAllyInst ally, EObtainAllyGuideType guide, ILiveOpsObtainAllyProvider? provider)
    {
        switch (guide)
        {
            case EObtainAllyGuideType.LiveOpsEvent:
                // The offer may have ended while the player was choosing, so each source is asked
                // again before opening. A guard that fails falls to the default, and GoToAlly
                // answers the false with a toast.
                return provider!.CanGuideToObtainAlly(ally.ID) && provider.TryOpenObtainAllyView(ally.ID);
            case EObtainAllyGuideType.ProductPack when ShopManager.TryGetAdditionalLiveOpsAllyProduct(ally.ID, out var productID, out _):
                ShopManager.ShowShop(null, productID, SHOP_ENTRY);
                return true;
            case EObtainAllyGuideType.EggShop when TryGetAllyEggShopCategory(ally.ID, out var category):
                ShopManager.ShowShop(null, category, SHOP_ENTRY);
                return true;
            default:
                return false;
        }
    }
}
