using System.Collections;

namespace Tallgrove.Tests.Long;

/// <summary>Writes down all that was ever paid for. Of some purchases the game hears late, or only after its next start.</summary>
internal sealed class Till(IPurchaseService store, Random random) : IPurchaseService
{
    private const int LONGEST_DELAY = 10;

    private static string FilePath => Path.Combine(Files.DataFolder, "till.txt");

    /// <summary>In the order in which they were paid for: those that the game has handed over, and then those that wait.</summary>
    public IReadOnlyList<PaidOrder> AllOrders
    {
        get
        {
            var finished = File.Exists(FilePath)
                ? File.ReadAllLines(FilePath)
                    .Select(static line => line.Split(' '))
                    .Select(static line => new PaidOrder(line[0], line[1]))
                    .ToList()
                : [];
            return [.. finished.Concat(PaidOrders).DistinctBy(static order => order.Id)];
        }
    }

    public IReadOnlyList<PaidOrder> PaidOrders => store.PaidOrders;

    public void Register(IEnumerable<(string ProductId, EStoreProductType Type)> products) => store.Register(products);

    public void Start(Action<bool> done) => store.Start(done);

    public StoreProduct? GetProduct(string productId) => store.GetProduct(productId);

    public StoreSubscriptionRecord? GetSubscription(string productId) => store.GetSubscription(productId);

    public void Restore(Action<bool> done) => store.Restore(done);

    public void Buy(string productId, Action<bool> done) =>
        store.Buy(
            productId,
            isPaid =>
            {
                if (!isPaid || random.Next(3) == 0)
                    done(isPaid);
                else if (random.Next(4) > 0)
                    Application.StartRoutine(Co_Tell(done));
            }
        );

    public void Finish(string orderId)
    {
        if (PaidOrders.FirstOrDefault(order => order.Id == orderId) is { Id.Length: > 0 } order)
            File.AppendAllText(FilePath, $"{order.Id} {order.ProductId}\n");
        store.Finish(orderId);
    }

    private IEnumerator Co_Tell(Action<bool> done)
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(random.Next(LONGEST_DELAY));
        done(true);
    }
}
