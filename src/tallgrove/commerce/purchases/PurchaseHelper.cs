using System.Collections;

namespace Tallgrove.Commerce;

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
        if (PurchaseItem.Find(category, name) is not { } item || Phone.Purchases.GetPrice(item.ProductId) is not { } local)
            return false;
        price = local;
        return true;
    }

    /// <param name="doneCallback">Once: whether it has been paid for. Who listens to <see cref="OnPaid"/> has heard of it by then.</param>
    public static void TryBuy(EProductCategory category, EProductName name, Action<bool> doneCallback)
    {
        if (IsProcessing || PurchaseItem.Find(category, name) is not { } item)
        {
            Log.Warning($"[PurchaseHelper - TryBuy] {(IsProcessing ? "Already processing other job" : $"not found purchaseItem.  category: {category},  name: {name}")}");
            doneCallback(false);
            return;
        }
        IsProcessing = true;
        Action<bool>? waiting = doneCallback;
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
            told(isPaid);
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
