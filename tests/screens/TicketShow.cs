/*
 * Sells the pass through a store that agrees to everything, and takes pictures before, during and
 * after the purchase. Play puts the nested Store in place before it unlocks the button, so the
 * offer and the purchase both go through it. The button is pressed twice: first for the offer,
 * then for the pass that was bought.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The pass for those who would rather not watch videos: offered, bought, and what it changes on a button.</summary>
internal static class TicketShow
{
    /// <summary>Sells everything at once.</summary>
    internal sealed class Store : IPurchaseService
    {
        /// <summary>
        /// Orders that are paid but not finished: Buy adds to them, Finish takes them out by ID.
        /// </summary>
        private readonly List<PaidOrder> _orders = [];

        public IReadOnlyList<PaidOrder> PaidOrders => _orders;

        public void Start(Action<bool> done) => done(true);

        /// <summary>
        /// Knows whatever product it is asked for, at one fixed price, so the pictures need no real
        /// store.
        /// </summary>
        public StoreProduct? GetProduct(string productId) => new(productId, 6.99m, "USD", "$6.99");

        public void Finish(string orderId) => _orders.RemoveAll(order => order.Id == orderId);

        public void Buy(string productId, Action<bool> done)
        {
            // Added before done is called, so the order is already in PaidOrders when the buyer
            // hears of it. The product's ID doubles as the order's ID, and Finish has to be given
            // that same ID.
            _orders.Add(new PaidOrder(productId, productId));
            done(true);
        }
    }

    public static IEnumerator Play(Studio studio)
    {
        yield return ChapterShow.Enter(level: 5);
        Phone.Purchases = new Store();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.RVSkipTicket);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("ticket-news", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("ticket-button", 1);
        var button = SceneObject.Find<RVSkipTicketButtonView>()!;
        button.Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("ticket-offer", 1);
        SceneObject.Find<RVSkipTicketPopupView>()!.Object.GetAllInChildren<Button>().Find(static found => found.Name == "BTN_Buy")!.Press();
        yield return CoroutineUtil.WaitForSeconds(1.2);
        yield return studio.Shoot("ticket-bought", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("ticket-running", 1);
        button.Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("ticket-pass", 1);
    }
}
