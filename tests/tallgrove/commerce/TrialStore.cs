namespace Tallgrove.Tests.Commerce;

/// <summary>A store that outlives the game, and answers when the test says so.</summary>
internal sealed class TrialStore : IPurchaseService
{
    private readonly List<PaidOrder> _orders = [];
    private int _paid;
    private (string Product, Action<bool> Done)? _asked;

    public bool IsDeafToFinish { get; set; }
    public bool IsSilent { get; set; }

    /// <summary>What lasts, with the end of each.</summary>
    public Dictionary<string, DateTime> Owned { get; } = [];
    public bool IsAsked => _asked is not null;
    public IReadOnlyList<PaidOrder> PaidOrders => _orders;

    public void Start(Action<bool> done)
    {
        if (!IsSilent)
            done(true);
    }

    /// <summary>Each price tells what is sold.</summary>
    public StoreProduct? GetProduct(string productId) =>
        new(productId, 1, CurrencyCode: productId, "1", Owned.ContainsKey(productId) ? "{}" : null);

    public StoreSubscriptionRecord? GetSubscription(string productId) =>
        Owned.TryGetValue(productId, out var end) ? new(productId, end.AddDays(-30), end, end <= Time.UtcNow) : null;

    public void Buy(string productId, Action<bool> done) => _asked = (productId, done);

    public void Finish(string orderId)
    {
        if (!IsDeafToFinish)
            _orders.RemoveAll(order => order.Id == orderId);
    }

    /// <summary>The player has paid; the game may not hear of it.</summary>
    public void Pay(bool isTold = true)
    {
        _orders.Add(new PaidOrder($"order {++_paid}", _asked!.Value.Product));
        if (isTold)
            _asked.Value.Done(true);
    }

    /// <summary>Paid for in an earlier run, which was killed before it heard of it.</summary>
    public void Order(string product) => _orders.Add(new PaidOrder($"order {++_paid}", product));

    public void Cancel() => _asked!.Value.Done(false);
}
