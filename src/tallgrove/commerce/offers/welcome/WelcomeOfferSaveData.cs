using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>The offer comes once in a player's life.</summary>
public sealed class WelcomeOfferSaveData : SaveDataBase
{
    private const string KEY_IS_SHOWN_POPUP = "is_shown_popup", KEY_END_DATE = "end_date";

    public override string Filename => "welcome_offer";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>It has begun, whether the player has looked at it or not.</summary>
    public bool IsShownPopup { get; private set; }

    /// <summary>By <see cref="GameClock"/>.</summary>
    public DateTime EndDate { get; private set; }

    public void Begin(DateTime endDate) => (IsShownPopup, EndDate) = (true, endDate);

    protected override void OnSave(JsonObject node) => (node[KEY_IS_SHOWN_POPUP], node[KEY_END_DATE]) = (IsShownPopup, EndDate.Ticks);
    protected override void OnLoad(JsonObject? node, int loadedVersion) => (IsShownPopup, EndDate) = (node.Bool(KEY_IS_SHOWN_POPUP), node.Ticks(KEY_END_DATE));
}
