namespace Tallgrove.Tests.LiveOps;

public sealed class SaleTests : GameFixture
{
    private const int Winter = 10010;

    private readonly DateTime _today;

    public SaleTests() : base(Load) => _today = Time.UtcNow.Date;

    private static SaleEventSaveData Document => SaveDataManager.GetData<SaleEventSaveData>()!;

    /// <summary>The program has started again, and the calendar may have changed.</summary>
    private SaleEventManager Open(int from, int until, int slot = 2)
    {
        UserManager.DEV_SetLevel(9);
        User.Stage = 4;
        foreach (var (key, value) in new[] { ("ID", $"{Winter}"), ("ON", "1"), ("SD", $"{_today.AddDays(from):yyyy-MM-dd}"), ("ED", $"{_today.AddDays(until):yyyy-MM-dd}") })
            DataBase.Get<RemoteConfig>($"AB_SE{slot}_{key}")!.value = value;
        RemoteConfigCacher.Clear();
        var sale = new SaleEventManager();
        sale.Init();
        sale.StartEvent(static () => { });
        return sale;
    }

    [Theory]
    [InlineData(-1, 7, true)]
    [InlineData(0, 7, true)]
    [InlineData(1, 7, false)]
    [InlineData(-7, 0, false)]
    [InlineData(-59, 30, true)]
    [InlineData(-61, 30, false)]
    [InlineData(7, -1, false)]
    public void ASaleRunsWhenItsTimeHasCome(int from, int until, bool isRunning) => Assert.Equal(isRunning, Open(from, until).IsRunning);

    [Fact]
    public void ASaleIsOneWhateverTheCalendarDoes()
    {
        Open(-1, 7, slot: 1).Release();
        var sale = Open(-1, 7);
        Assert.Single(Document.StartedEvents);
        sale.Release();
        sale = Open(-1, 3); // its end was moved, and the player has seen the old one
        Assert.Equal(_today.AddDays(7), sale.GetShopProductInfos()!.Single().EndDateUtc);

        Stage.Skip(TimeSpan.FromDays(8));
        Assert.True(sale.CanEndEvent);
        Assert.True(sale.GetShopProductInfos()!.Single().IsExpired);
        sale.EndEvent(static () => { });
        sale.Release();
        Assert.Empty(Document.StartedEvents);
        sale = Open(-1, 20);
        Assert.False(sale.IsRunning);

        Stage.Skip(TimeSpan.FromDays(-8)); // the clock was wrong
        sale.StartEvent(static () => { });
        Assert.True(sale.IsRunning);
    }
}
