using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>When the pass was bought, and how often it was offered. All days are UTC's.</summary>
public sealed class RVSkipTicketSaveData : SaveDataBase
{
    private const string KEY_PURCHASE_DATE_TICKS = "pdt";
    private const string KEY_PURCHASE_CLOCK_TICKS = "pct";
    private const string KEY_PURCHASE_COUNT = "pc";
    private const string KEY_LAST_CONSUME_TICKET_DATE_TICKS = "lctd";
    private const string KEY_TOTAL_CONSUME_TICKET_COUNT = "tctc";
    private const string KEY_DAILY_CONSUME_TICKET_COUNT = "dctc";
    private const string KEY_ENDED_WITH = "ew";

    private PaidSince _purchase;
    private DateTime _lastConsumeTicketDate;
    private int _purchaseCount;
    private int _totalConsumeTicketCount;
    private int _dailyConsumeTicketCount;
    private int _endedWith = -1;

    public override string Filename => "rv_skip_ticket";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>Of its popup.</summary>
    public ShownRecord Offered { get; } = new("ppc", "ppd", "lpt");
    public bool HasPurchased => _purchase.Date != default;

    /// <summary>What it brought has been taken away. Its date stays: a clock that was wrong ends no pass for good.</summary>
    public bool HasEnded => _endedWith >= 0;

    /// <summary>The day of the purchase is the first, and the pass ends with the last second of the last.</summary>
    public TimeSpan GetTimeLeft(int days) =>
        _purchase.TimeLeft(TimeSpan.FromDays(days) - _purchase.Date.TimeOfDay - TimeSpan.FromSeconds(1));

    public void RecordPurchase()
    {
        (_purchase, _endedWith) = (PaidSince.Now, -1);
        _purchaseCount++;
        _dailyConsumeTicketCount = 0;
    }

    public void End(int ticketsLeft) => _endedWith = ticketsLeft;

    /// <returns>The tickets that went with it.</returns>
    public int GoOn()
    {
        var tickets = _endedWith;
        _endedWith = -1;
        return tickets;
    }

    public void RecordConsumedTicket()
    {
        _dailyConsumeTicketCount = GameClock.IsNewDay(_lastConsumeTicketDate) ? 1 : _dailyConsumeTicketCount + 1;
        _totalConsumeTicketCount++;
        _lastConsumeTicketDate = GameClock.Today;
    }

    protected override void OnSave(JsonObject node)
    {
        _purchase.Save(node, KEY_PURCHASE_DATE_TICKS, KEY_PURCHASE_CLOCK_TICKS);
        node[KEY_PURCHASE_COUNT] = _purchaseCount;
        Offered.Save(node);
        node[KEY_LAST_CONSUME_TICKET_DATE_TICKS] = _lastConsumeTicketDate.Ticks;
        node[KEY_TOTAL_CONSUME_TICKET_COUNT] = _totalConsumeTicketCount;
        (node[KEY_DAILY_CONSUME_TICKET_COUNT], node[KEY_ENDED_WITH]) = (_dailyConsumeTicketCount, _endedWith);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _purchase = PaidSince.Load(node, KEY_PURCHASE_DATE_TICKS, KEY_PURCHASE_CLOCK_TICKS);
        _purchaseCount = node.Int(KEY_PURCHASE_COUNT);
        Offered.Load(node);
        _lastConsumeTicketDate = node.Ticks(KEY_LAST_CONSUME_TICKET_DATE_TICKS);
        _totalConsumeTicketCount = node.Int(KEY_TOTAL_CONSUME_TICKET_COUNT);
        (_dailyConsumeTicketCount, _endedWith) = (node.Int(KEY_DAILY_CONSUME_TICKET_COUNT), node.Int(KEY_ENDED_WITH, -1));
    }
}
