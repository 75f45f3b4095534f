using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>When the pass was bought, and how often it was offered. All days are UTC's.</summary>
public sealed class RVSkipTicketSaveData : SaveDataBase
{
    private const string KEY_PURCHASE_DATE_TICKS = "pdt", KEY_PURCHASE_COUNT = "pc", KEY_POPUP_COUNT = "ppc", KEY_POPUP_DATE_TICKS = "ppd", KEY_LAST_POPUP_TICKS = "lpt",
        KEY_LAST_CONSUME_TICKET_DATE_TICKS = "lctd", KEY_TOTAL_CONSUME_TICKET_COUNT = "tctc", KEY_DAILY_CONSUME_TICKET_COUNT = "dctc";

    private DateTime _purchaseDate, _popupDate, _lastPopupTime, _lastConsumeTicketDate;
    private int _purchaseCount, _popupCount, _totalConsumeTicketCount, _dailyConsumeTicketCount;

    public override string Filename => "rv_skip_ticket";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool HasPurchased => _purchaseDate != default;

    /// <summary>The day of the purchase is the first, and the pass ends with the last second of the last.</summary>
    public DateTime GetExpireDateTimeUtc(int days) => _purchaseDate.Date.AddDays(days).AddSeconds(-1);

    public void RecordPurchase()
    {
        _purchaseDate = DateTimeHelper.UtcNow;
        _purchaseCount++;
        _dailyConsumeTicketCount = 0;
    }

    public void ClearPurchaseDate() => (_purchaseDate, _dailyConsumeTicketCount) = (default, 0);

    public void RecordConsumedTicket()
    {
        var now = DateTimeHelper.UtcNow;
        _dailyConsumeTicketCount = _lastConsumeTicketDate.Date == now.Date ? _dailyConsumeTicketCount + 1 : 1;
        _totalConsumeTicketCount++;
        _lastConsumeTicketDate = now;
    }

    /// <param name="mostDaily">0: as often as one likes.</param>
    public bool CanShowPopup(int mostDaily, int cooltimeSeconds)
    {
        var now = DateTimeHelper.UtcNow;
        return !(mostDaily > 0 && _popupDate.Date == now.Date && _popupCount >= mostDaily) && (now - _lastPopupTime).TotalSeconds >= cooltimeSeconds;
    }

    public void RecordPopupShown()
    {
        var now = DateTimeHelper.UtcNow;
        _popupCount = _popupDate.Date == now.Date ? _popupCount + 1 : 1;
        _popupDate = _lastPopupTime = now;
    }

    protected override void OnSave(JsonObject node)
    {
        (node[KEY_PURCHASE_DATE_TICKS], node[KEY_PURCHASE_COUNT]) = (_purchaseDate.Ticks, _purchaseCount);
        (node[KEY_POPUP_COUNT], node[KEY_POPUP_DATE_TICKS], node[KEY_LAST_POPUP_TICKS]) = (_popupCount, _popupDate.Ticks, _lastPopupTime.Ticks);
        (node[KEY_LAST_CONSUME_TICKET_DATE_TICKS], node[KEY_TOTAL_CONSUME_TICKET_COUNT]) = (_lastConsumeTicketDate.Ticks, _totalConsumeTicketCount);
        node[KEY_DAILY_CONSUME_TICKET_COUNT] = _dailyConsumeTicketCount;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        (_purchaseDate, _purchaseCount) = (node.Ticks(KEY_PURCHASE_DATE_TICKS), node.Int(KEY_PURCHASE_COUNT));
        (_popupCount, _popupDate, _lastPopupTime) = (node.Int(KEY_POPUP_COUNT), node.Ticks(KEY_POPUP_DATE_TICKS), node.PastTicks(KEY_LAST_POPUP_TICKS));
        (_lastConsumeTicketDate, _totalConsumeTicketCount) = (node.Ticks(KEY_LAST_CONSUME_TICKET_DATE_TICKS), node.Int(KEY_TOTAL_CONSUME_TICKET_COUNT));
        _dailyConsumeTicketCount = node.Int(KEY_DAILY_CONSUME_TICKET_COUNT);
    }
}
