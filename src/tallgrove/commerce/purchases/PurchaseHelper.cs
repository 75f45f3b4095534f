using System.Collections;
using System.Globalization;

namespace Tallgrove.Commerce;

/// <summary>How a purchase ended. Whoever has it already pays nothing.</summary>
public enum EBuyResult
{
    Fail = 0,
    Success = 1,

    /// <summary>The store has just said that the player owns it.</summary>
    Restored = 2,
    AlreadyHas = 3,
}

/// <summary>Buys and prices what the player's store sells, and knows what the player owns of it. One purchase at a time.</summary>
public static partial class PurchaseHelper
{
    /// <summary>The player's time to decide does not count.</summary>
    private const float LONGEST_SILENCE = 30;

    private static readonly LogClassPrinter _logPrinter = new("PurchaseHelper", "#77aaff");

    /// <summary>Something has been paid for, perhaps long after the game has given up waiting for it.</summary>
    public static event Action? OnPaid;

    public static bool IsProcessing { get; private set; }

    static PurchaseHelper() =>
        Restart.Register(static () =>
        {
            (OnPaid, IsProcessing) = (null, false);
            (_purchasedInfoSet, IsRestored, s_whenRestored) = (null, false, null);
        });

    /// <param name="doneCallback">Once. Who listens to <see cref="OnPaid"/> has heard of it by then.</param>
    /// <param name="onProcessStart">The store is about to be asked.</param>
    public static void TryBuy(EProductCategory category, EProductName name, Action<EBuyResult> doneCallback, Action? onProcessStart = null)
    {
        if (IsProcessing || PurchaseItem.Find(category, name) is not { } item)
        {
            _logPrinter.Warning(
                nameof(TryBuy),
                IsProcessing ? "Already processing other job" : $"not found purchaseItem.  category: {category},  name: {name}"
            );
            doneCallback(EBuyResult.Fail);
            return;
        }
        if (IsRestored)
            CompareWithStore(); // a late answer may have brought it
        if (IsRestored && IsPurchasedItemAfterRestored(category, name))
        {
            doneCallback(EBuyResult.AlreadyHas);
            return;
        }
        onProcessStart?.Invoke();
        IsProcessing = true;
        Action<EBuyResult>? waiting = doneCallback;
        TryRestore(() =>
        {
            if (IsPurchasedItemAfterRestored(category, name))
                Answer(EBuyResult.Restored);
            else if (waiting is not null)
                PaymentManager.Purchase(item, OnAnswered);
        });
        if (waiting is not null)
            App.Coroutine(Co_GiveUp(LONGEST_SILENCE, () => waiting is null, GiveUp));

        void GiveUp()
        {
            CompareWithStore(); // only the answer may be lost
            OnAnswered(IsPurchasedItemAfterRestored(category, name));
        }

        void OnAnswered(bool isPaid)
        {
            if (isPaid)
            {
                AddPurchasedInfo(item);
                Guard.TellAll(OnPaid);
            }
            Answer(isPaid ? EBuyResult.Success : EBuyResult.Fail);
        }

        void Answer(EBuyResult result)
        {
            if (waiting is not { } told)
                return;
            (waiting, IsProcessing) = (null, false);
            told(result);
        }
    }

    /// <summary>
    /// This game has what was paid for, on the disk. The store forgets the order only when no other game can take this one's place any
    /// more:
    /// until then that one would get it, too.
    /// </summary>
    public static void Finish(PaidOrder order) => AccountManager.WhenKept(() => Phone.Purchases.Finish(order.Id));

    /// <summary>A store that never answers must not keep the screen.</summary>
    private static IEnumerator Co_GiveUp(float longest, Func<bool> isAnswered, Action giveUp)
    {
        for (var silence = 0f; silence < longest; silence += Phone.IsAskingPlayer ? 0 : Time.UnscaledDelta)
        {
            if (isAnswered())
                yield break;
            yield return null;
        }
        giveUp();
    }

    // ---- prices

    /// <param name="price">In US dollars.</param>
    public static bool TryGetFloatPrice(EProductCategory category, EProductName name, out float price)
    {
        price = 0;
        return PurchaseItem.Find(category, name) is { } item && float.TryParse(item.Price, CultureInfo.InvariantCulture, out price);
    }

    /// <param name="price">As the player's store writes it; "-" when it does not know.</param>
    public static bool TryGetLocalPrice(EProductCategory category, EProductName name, out string price) =>
        TryGetLocalFakePrice(category, name, 0, out price);

    /// <param name="price">What it costs without the discount, to be shown crossed out; "-" when the store does not know.</param>
    public static bool TryGetLocalFakePrice(EProductCategory category, EProductName name, float discountPercent, out string price)
    {
        price = "-";
        if (PurchaseItem.Find(category, name) is not { } item)
            return false;
        string? known = $"${item.Price}"; // unless the store can answer
        Guard.Try(() => known = IapManager.GetProductPriceWithFakeDiscount(item.ProductId, discountPercent, EPriceDisplayType.WithCode));
        price = known ?? "-";
        return known is not null;
    }
}
