/*
 * Chooses which promotional offer is shown after an event, and keeps at most one waiting. Each
 * active definition gets a checker, which calls ShowPopup when its event fits. ShowPopup checks
 * the sale, the saved show counts and the offer already waiting, then hands the winner to the
 * global scheduler. Once the popup is up, the show is counted and the cooldowns of related offers
 * start anew. _target and _ticket belong together and describe the offer that waits or shows.
 */
namespace Tallgrove.Commerce;

/// <summary>
/// Offers that come when something has happened: a new land, a new friend. One at a time; all of them also lie in the shop.
/// </summary>
public sealed class PromotionalOfferManager : ManagerBase<PromotionalOfferManager>
{
    /// <summary>
    /// The UniqueID of the offer that the advert callback in OnPostInit takes back.
    /// </summary>
    private const int ONE_TIME_OFFER_ID = 101;

    /// <summary>
    /// Holds functions, not popups, so each lookup asks for the popup as it is at that moment. Some
    /// categories share a popup class, so finding it open does not tell which of them opened it.
    /// </summary>
    private static readonly Dictionary<EPromotionalOfferCategory, Func<IPromotionalOfferPopup?>> s_popups = new()
    {
        [EPromotionalOfferCategory.OneTimeOffer] = PopupManager.Take<OneTimeOfferPopup, OneTimeOfferPopup.PopupContext>,
        [EPromotionalOfferCategory.ChapterPackOffer_Repeat] = PopupManager.Take<ChapterPackOfferPopup, StripOfferPopup.PopupContext>,
        [EPromotionalOfferCategory.ChapterPackOffer_OneTime] = PopupManager.Take<ChapterPackOfferPopup, StripOfferPopup.PopupContext>,
        [EPromotionalOfferCategory.AllyPackOffer_Repeat] = PopupManager.Take<AllyPackOfferPopup, StripOfferPopup.PopupContext>,
        [EPromotionalOfferCategory.AllyPackOffer_OneTime] = PopupManager.Take<AllyPackOfferPopup, StripOfferPopup.PopupContext>,
        [EPromotionalOfferCategory.EggCollector] = static () => EggCollectorPopup.Instance,
        [EPromotionalOfferCategory.EggCollector_AllOffer] = PopupManager.Take<EggCollectorAllOfferPopup, StripOfferPopup.PopupContext>,
    };

    /// <summary>Who has seen a product in one of them does not see it in the other soon.</summary>
    private static readonly EPromotionalOfferCategory[][] _resetCooltimeCategorySet =
    [
        [EPromotionalOfferCategory.ChapterPackOffer_Repeat, EPromotionalOfferCategory.ChapterPackOffer_OneTime],
        [EPromotionalOfferCategory.AllyPackOffer_Repeat, EPromotionalOfferCategory.AllyPackOffer_OneTime],
        [EPromotionalOfferCategory.EggCollector],
    ];

    private readonly List<PromotionalOfferConditionChecker> _checkers = [];
    private PromotionalOfferSaveData _saveData = null!;

    /// <summary>Waits for its moment, or shows.</summary>
    private PromotionalOfferConditionChecker? _target;
    /// <summary>
    /// Valid while the scheduler still has the offer in hand. Only then does a newcomer have to
    /// beat _target.
    /// </summary>
    private ScheduleTicket? _ticket;

    /// <summary>At once, whoever it is for and however often it has been seen. The player has asked for it.</summary>
    /// <param name="doneCallback">When it has closed. Never, if there is no such offer.</param>
    public static void ShowPopupForced(int popupID, Action? doneCallback)
    {
        if (Instance is not { } manager || StaticsPromotionalOffer.GetByUniqueID(popupID) is not { } def)
            return;
        // Takes back an offer that still waits, so that it does not come up on top of the one
        // asked for.
        manager.CancelDirecting();
        if (FindPopup(def) is { } popup)
            popup.Show(def.ProductID, null, doneCallback);
        else
            doneCallback?.Invoke();
    }

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData) && StaticsPromotionalOffer.IsValid;

    protected override bool OnPostInit()
    {
        // Comes before the checkers are made, as their first event may already read the saved show
        // counts.
        _saveData.LoadBackwardCompatible();
        foreach (var def in StaticsPromotionalOffer.GetActiveDefs())
            _checkers.Add(new PromotionalOfferConditionChecker(def, ShowPopup));
        // When the view of an interval advert closes, a one-time offer that is still in the
        // scheduler's hands is withdrawn. Other offers are left alone.
        IntervalAdManager.RegisterOnHideView(() =>
        {
            if (_target is not { Def.UniqueID: ONE_TIME_OFFER_ID } || _ticket is not { IsValid: true })
                return;
            // Has to come before CancelDirecting, which sets _target to null.
            _target.FulfillCoolTime();
            CancelDirecting();
        });
        return true;
    }

    protected override void OnRelease()
    {
        _ticket?.Cancel();
        _checkers.ForEach(static checker => checker.Release());
    }

    /// <summary>
    /// Null for a category without an entry, and also when the entry's function has no popup to
    /// give.
    /// </summary>
    private static IPromotionalOfferPopup? FindPopup(PromotionalOfferDef def) => s_popups.GetValueOrDefault(def.CategoryType)?.Invoke();

    private void ShowPopup(PromotionalOfferConditionChecker next)
    {
        // The order matters: Replaces changes cooldowns and show counts, so it comes last and is
        // asked only when the newcomer could be shown and another offer is still in hand.
        if (
            !IsOnSale(next.Def)
            || !_saveData.GetOrCreateSegment(next.Def.UniqueID).ValidateShowState(next.PopupDef, UserManager.GetPlayDay())
            || _ticket is { IsValid: true } && _target is not null && !Replaces(_target, next)
        )
            return;
        CancelDirecting();
        // The functions look at the state when they are called, not now, so an offer that sells
        // out while it waits is turned away by IsStillFor.
        _ticket = GlobalScheduler.ScheduleUnasked(
            () => IsStillFor(next),
            () => Show(next),
            () => FindPopup(next.Def) is not { IsShowing: true }
        );
        _target = next;
    }

    /// <summary>Whoever has outgrown it while it waited may have it at its next event.</summary>
    private static bool IsStillFor(PromotionalOfferConditionChecker offer)
    {
        if (offer.IsActive && IsOnSale(offer.Def))
            return true;
        // The cooldown began with the event, before anything was shown. Without this the player
        // would have to sit it out for an offer never seen.
        offer.FulfillCoolTime();
        return false;
    }

    private static bool IsOnSale(PromotionalOfferDef def)
    {
        // The pattern fails for an unknown product as well as for one that is sold out.
        if (ShopManager.GetProductByExposeCount(def.ProductID) is not { IsSoldOut: false })
            return false;
        var isChapterPack =
            def.CategoryType is EPromotionalOfferCategory.ChapterPackOffer_Repeat or EPromotionalOfferCategory.ChapterPackOffer_OneTime;
        // Chapter packs must also be exposed in their shop category. For the rest, a product that
        // can be bought is enough.
        return !isChapterPack || ShopManager.IsProductExposedInCategory(EShopCategory.IAP_ChapterPack, def.ProductID);
    }

    /// <summary>
    /// Of two of a kind the better one is shown, and the other counts as seen. Another kind has to wait for its next event.
    /// </summary>
    private bool Replaces(PromotionalOfferConditionChecker current, PromotionalOfferConditionChecker next)
    {
        if (current.Def.CategoryType != next.Def.CategoryType)
        {
            // Lifts the cooldown that CheckShowCondition has just started, so the newcomer is
            // ready for its next event.
            next.FulfillCoolTime();
            return false;
        }
        // A one-time chapter pack needs a strictly higher ActiveLevel: 20 replaces 10, but another
        // 10 does not. Ally packs compare their allies, and for the other categories the newcomer
        // wins.
        var isBetter = next.Def.CategoryType switch
        {
            EPromotionalOfferCategory.ChapterPackOffer_OneTime => next.PopupDef.ActiveLevel > current.PopupDef.ActiveLevel,
            EPromotionalOfferCategory.AllyPackOffer_Repeat => HasBetterAlly(next.Def, current.Def),
            EPromotionalOfferCategory.AllyPackOffer_OneTime => HasBetterAlly(next.Def, current.Def),
            _ => true,
        };
        // The one that loses is counted as if it had been shown, and its cooldown runs on. With a
        // state condition it is not counted, though it still has to wait.
        if (!isBetter && !next.PopupDef.HasStateCondition)
            UpdateShowCount(next);
        return isBetter;
    }

    /// <summary>
    /// Rarity decides first and ID only between equals: at the same rarity, ID 12 beats ID 7. If
    /// either offer has no ally the result is false, and the one already waiting stays.
    /// </summary>
    private static bool HasBetterAlly(PromotionalOfferDef def, PromotionalOfferDef other) =>
        FindAlly(def) is { } a && FindAlly(other) is { } b && (a.Rarity, a.ID).CompareTo((b.Rarity, b.ID)) > 0;

    /// <summary>Whose coming opens the offer.</summary>
    private static AllyDef? FindAlly(PromotionalOfferDef def)
    {
        // Takes the first condition of this type, whose Param is the ally's ID. Later ones are not
        // looked at.
        for (var i = 0; i < def.ConditionGroup!.Count; i++)
            if (def.ConditionGroup[i] is { ConditionType: EGlobalEventType.Ally_GetSpecific } condition)
                return StaticsAlly.GetDef(condition.Param);
        return null;
    }

    /// <summary>
    /// Counting and cooldowns sit in the callback given to the popup, so nothing is used up if no
    /// popup is found. ShowPopupForced passes null in its place, so a forced popup does not count
    /// as seen.
    /// </summary>
    private void Show(PromotionalOfferConditionChecker offer) =>
        FindPopup(offer.Def)
            ?.Show(
                offer.Def.ProductID,
                () =>
                {
                    UpdateShowCount(offer);
                    // OneTimeOffer and EggCollector_AllOffer are in none of the sets, so for them
                    // only the count changes.
                    if (Array.Find(_resetCooltimeCategorySet, categories => categories.Contains(offer.Def.CategoryType)) is not { } related)
                        return;
                    // If a product is shown as ChapterPackOffer_Repeat, the
                    // ChapterPackOffer_OneTime checker with the same ProductID waits too. The
                    // shown offer is in its own set, so its cooldown starts again from the showing
                    // and not from the event.
                    foreach (var checker in _checkers)
                        if (checker.Def.ProductID == offer.Def.ProductID && related.Contains(checker.Def.CategoryType))
                            checker.ResetCoolTime();
                },
                onHide: null
            );

    /// <summary>
    /// Counts by the player's play day, the same measure ShowPopup hands to ValidateShowState, so
    /// the two have to change together.
    /// </summary>
    private void UpdateShowCount(PromotionalOfferConditionChecker offer)
    {
        _saveData.GetOrCreateSegment(offer.Def.UniqueID).UpdateShowCount(offer.PopupDef, UserManager.GetPlayDay());
        _saveData.ReserveSave();
    }

    /// <summary>What waits comes to nothing. What shows stays until its player closes it.</summary>
    private void CancelDirecting()
    {
        // While the popup is up, _target and _ticket are kept, so later offers still have to
        // measure themselves against it.
        if (_target is null || FindPopup(_target.Def) is { IsShowing: true })
            return;
        // Cancelled before the handle is dropped, or the scheduler could still show an offer that
        // nobody here knows of any more.
        _ticket?.Cancel();
        (_target, _ticket) = (null, null);
    }
}
