/*
 * Remembers whether the welcome popup has been seen, when its days end and whether the offer is
 * over. WelcomeOfferManager calls Begin at the first look and SetIsOfferEnd at the end, each
 * followed by ReserveSave, as these methods change memory only.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>The offer comes once in a player's life.</summary>
public sealed class WelcomeOfferSaveData : SaveDataBase
{
    private const string KEY_IS_SHOWN_POPUP = "is_shown_popup";
    private const string KEY_END_DATE = "end_date";
    private const string KEY_OFFER_END = "offer_end";

    public override string Filename => "welcome_offer";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public bool IsShownPopup { get; private set; }

    /// <summary>By <see cref="GameClock"/>.</summary>
    public DateTime EndDate { get; private set; }

    /// <summary>For good, whatever is sold from now on.</summary>
    public bool IsOfferEnd { get; private set; }

    public void SetIsOfferEnd() => IsOfferEnd = true;

    /// <summary>
    /// Both are set together, so a shown popup has its end date. A second call would move that
    /// date, which is why OnShown returns early once the popup was shown.
    /// </summary>
    public void Begin(DateTime endDate) => (IsShownPopup, EndDate) = (true, endDate);

    protected override void OnSave(JsonObject node) =>
        (node[KEY_IS_SHOWN_POPUP], node[KEY_END_DATE], node[KEY_OFFER_END]) = (IsShownPopup, EndDate.Ticks, IsOfferEnd);

    protected override void OnLoad(JsonObject? node, int loadedVersion) =>
        (IsShownPopup, EndDate, IsOfferEnd) = (node.Bool(KEY_IS_SHOWN_POPUP), node.Ticks(KEY_END_DATE), node.Bool(KEY_OFFER_END));
}
