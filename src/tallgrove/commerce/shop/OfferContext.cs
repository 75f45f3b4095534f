/*
 * Keeps offers that run for a while and lets features work with them through a narrow door.
 * OfferSaveSegment holds one offer and turns it into JSON and back. OfferContext looks segments up
 * in the ShopSaveData it was given, and asks for a save after creating, removing or marking one.
 * After Release its lookups find nothing and new offers are refused, though the stored ones stay
 * where they are.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>A category that is offered for a while, and how often something of it has been bought meanwhile.</summary>
public sealed class OfferSaveSegment : SaveSegment
{
    /// <summary>
    /// Save and Load share these keys. Changing one cuts off the value in files already written.
    /// </summary>
    private const string KEY_CATEGORY = "cat";
    private const string KEY_START_OFFER_DATE_TICKS = "sodt";
    private const string KEY_END_OFFER_DATE_TICKS = "eodt";
    private const string KEY_MAX_PURCHASE_COUNT = "mpc";
    private const string KEY_CURRENT_PURCHASE_COUNT = "cpc";
    private const string KEY_IS_FIRST_POPUP_SHOWN = "ifps";

    public EShopCategory Category { get; private set; }
    public DateTime StartOfferDateUTC { get; private set; }
    public DateTime EndOfferDateUTC { get; private set; }
    public int MaxPurchaseCount { get; private set; }
    public int CurrentPurchaseCount { get; private set; }
    public bool IsFirstPopupShown { get; private set; }
    /// <summary>
    /// Tells whether the data are complete, not whether the offer is running: the clock is not
    /// read.
    /// </summary>
    public bool IsValid =>
        Category != EShopCategory.Unknown && StartOfferDateUTC != default && EndOfferDateUTC != default && MaxPurchaseCount > 0;

    public OfferSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// The purchase count starts at 0 and the first popup as not shown.
    /// </summary>
    public OfferSaveSegment(EShopCategory category, DateTime startOfferDateUTC, DateTime endOfferDateUTC, int maxPurchaseCount) =>
        (Category, StartOfferDateUTC, EndOfferDateUTC, MaxPurchaseCount) = (category, startOfferDateUTC, endOfferDateUTC, maxPurchaseCount);

    /// <summary>
    /// Stops at the maximum: with 3 allowed, a fourth call leaves it at 3.
    /// </summary>
    public void IncreaseCurrentPurchaseCount() => CurrentPurchaseCount = Math.Min(CurrentPurchaseCount + 1, MaxPurchaseCount);

    public void ShowFirstPopup() => IsFirstPopupShown = true;

    /// <summary>
    /// The category is written as its number, so renumbering EShopCategory would change what saved
    /// offers mean.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_CATEGORY] = (int)Category,
            [KEY_START_OFFER_DATE_TICKS] = StartOfferDateUTC.Ticks,
            [KEY_END_OFFER_DATE_TICKS] = EndOfferDateUTC.Ticks,
            [KEY_MAX_PURCHASE_COUNT] = MaxPurchaseCount,
            [KEY_CURRENT_PURCHASE_COUNT] = CurrentPurchaseCount,
            [KEY_IS_FIRST_POPUP_SHOWN] = IsFirstPopupShown,
        };

    /// <summary>
    /// Replaces the whole state. The fallbacks, Unknown for the category and -1 for the maximum,
    /// each make IsValid false, so a damaged entry can be told from a real one.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        Category = EnumExtension.Find(node.Int(KEY_CATEGORY), EShopCategory.Unknown);
        (StartOfferDateUTC, EndOfferDateUTC) = (node.Ticks(KEY_START_OFFER_DATE_TICKS), node.Ticks(KEY_END_OFFER_DATE_TICKS));
        (MaxPurchaseCount, CurrentPurchaseCount) = (node.Int(KEY_MAX_PURCHASE_COUNT, -1), node.Int(KEY_CURRENT_PURCHASE_COUNT));
        IsFirstPopupShown = node.Bool(KEY_IS_FIRST_POPUP_SHOWN);
    }
}

/// <summary>Lets a feature offer a category of the shop for a while. The shop keeps what must be remembered of it.</summary>
public sealed class OfferContext(ShopSaveData saveData)
{
    /// <summary>The shop's screen is gone: an offer counts as over, and may still be removed.</summary>
    public bool IsExpired { get; private set; }

    /// <returns>False: it is offered already, or makes no sense.</returns>
    public bool OnCreateOffer(EShopCategory category, DateTime startUTC, DateTime endUTC, int maxPurchaseCount)
    {
        // IsExpired is tested first, so after Release the save data are not touched. A refused
        // offer reserves no save.
        if (IsExpired || !saveData.TryCreateOffer(category, startUTC, endUTC, maxPurchaseCount))
            return false;
        saveData.ReserveSave();
        return true;
    }

    /// <summary>
    /// Goes to the save data directly and not through Find, which is why it still works after
    /// Release.
    /// </summary>
    public void OnRemoveOffer(EShopCategory category)
    {
        saveData.RemoveOffer(category);
        saveData.ReserveSave();
    }

    /// <summary>
    /// The dates are not compared with the clock here; whoever needs that must read them.
    /// </summary>
    public bool OnCheckActive(EShopCategory category) => Find(category) is not null;

    /// <summary>
    /// The default date when no offer is found.
    /// </summary>
    public DateTime OnGetStartDateUTC(EShopCategory category) => Find(category)?.StartOfferDateUTC ?? default;

    public DateTime OnGetEndDateUTC(EShopCategory category) => Find(category)?.EndOfferDateUTC ?? default;

    public int OnGetMaxPurchaseCount(EShopCategory category) => Find(category)?.MaxPurchaseCount ?? -1;

    /// <summary>
    /// 0 means offered but not bought yet, -1 that no offer was found.
    /// </summary>
    public int OnGetCurrentPurchaseCount(EShopCategory category) => Find(category)?.CurrentPurchaseCount ?? -1;

    public bool OnGetIsFirstPopupShown(EShopCategory category) => Find(category)?.IsFirstPopupShown ?? false;

    public void OnShowFirstPopup(EShopCategory category)
    {
        // Does nothing without an offer, or after Release; the save is reserved all the same.
        Find(category)?.ShowFirstPopup();
        saveData.ReserveSave();
    }

    /// <summary>
    /// Asks the shop and not the offer, so it answers for categories without an offer, and after
    /// Release too.
    /// </summary>
    public IReadOnlyList<IShopProduct> OnGetProducts(EShopCategory category) => ShopManager.GetFilteredProducts(category);

    public IShopProduct? OnGetProduct(int productID) => ShopManager.GetProduct(productID);

    /// <summary>
    /// Cannot be undone: nothing sets IsExpired back, so a new context is needed.
    /// </summary>
    public void Release() => IsExpired = true;

    /// <summary>
    /// The lookups of offers go through here, so this one test shuts them all after Release.
    /// </summary>
    private OfferSaveSegment? Find(EShopCategory category) => IsExpired ? null : saveData.GetOffer(category);
}
