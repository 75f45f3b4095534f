using System.Collections;

namespace Tallgrove.Commerce;

/// <summary>How a purchase ended. Whoever is told of one that was restored or is owned already has paid nothing.</summary>
public enum EBuyResult { Fail = 0, Success = 1, Restored = 2, AlreadyHas = 3 }

/// <summary>Buys and prices what the player's store sells. One purchase at a time.</summary>
public static class PurchaseHelper
{
    /// <summary>The player's time to decide does not count.</summary>
    private const float LONGEST_SILENCE = 30;

    /// <summary>Something has been paid for, perhaps long after the game has given up waiting for it.</summary>
    public static event Action? OnPaid;

    public static bool IsProcessing { get; private set; }

    static PurchaseHelper() => Restart.Register(static () => (OnPaid, IsProcessing) = (null, false));

    /// <param name="price">As the player's store writes it; "-" when it does not know.</param>
    public static bool TryGetLocalPrice(EProductCategory category, EProductName name, out string price)
    {
        price = "-";
        if (PurchaseItem.Find(category, name) is not { } item || Phone.Purchases.GetProduct(item.ProductId) is not { } local)
            return false;
        price = $"{local.CurrencyCode} {local.Price}";
        return true;
    }

    /// <param name="doneCallback">Once. Who listens to <see cref="OnPaid"/> has heard of it by then.</param>
    /// <param name="onProcessStart">The store is about to be asked.</param>
    public static void TryBuy(EProductCategory category, EProductName name, Action<EBuyResult> doneCallback, Action? onProcessStart = null)
    {
        if (IsProcessing || PurchaseItem.Find(category, name) is not { } item)
        {
            Log.Warning($"[PurchaseHelper - TryBuy] {(IsProcessing ? "Already processing other job" : $"not found purchaseItem.  category: {category},  name: {name}")}");
            doneCallback(EBuyResult.Fail);
            return;
        }
        onProcessStart?.Invoke();
        IsProcessing = true;
        Action<EBuyResult>? waiting = doneCallback;
        Phone.Purchases.Buy(item.ProductId, isPaid =>
        {
            if (isPaid)
                Guard.TellAll(OnPaid);
            Answer(isPaid);
        });
        if (waiting is not null)
            App.Coroutine(Co_GiveUp(() => waiting is null, () => Answer(false)));

        void Answer(bool isPaid)
        {
            if (waiting is not { } told)
                return;
            (waiting, IsProcessing) = (null, false);
            told(isPaid ? EBuyResult.Success : EBuyResult.Fail);
        }
    }

    /// <summary>A store that never answers must not keep the screen.</summary>
    private static IEnumerator Co_GiveUp(Func<bool> isAnswered, Action giveUp)
    {
        for (var silence = 0f; silence < LONGEST_SILENCE; silence += Phone.IsAskingPlayer ? 0 : Time.UnscaledDelta)
        {
            if (isAnswered())
                yield break;
            yield return null;
        }
        giveUp();
    }
}
