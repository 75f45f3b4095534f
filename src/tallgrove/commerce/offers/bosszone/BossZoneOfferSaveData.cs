/*
 * Keeps the state of the offer per boss type and turns it to and from JSON. The manager gets a
 * segment from AddGetSegment, changes it in place and must then call ReserveSave on the data, as
 * the segment doesn't do so itself. OnSave writes the segments as an array, from which OnLoad
 * rebuilds the dictionary.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Commerce;

/// <summary>How often the offer of one boss has come, and until when it stands.</summary>
public sealed class SaveSegment_BossZoneOffer(EEnemyType bossType) : SaveSegment
{
    private const string KEY_BOSS_TYPE = "bt";
    private const string KEY_ACTIVATE_COUNT = "ac";
    private const string KEY_DEACTIVATE_AT = "da";
    private const string KEY_PURCHASE_COUNT = "pc";
    private const string KEY_POPUP_SHOWN_COUNT = "psc";

    public EEnemyType BossType { get; private set; } = bossType;
    public int ActivateCount { get; private set; }

    /// <summary>By <see cref="GameClock"/>.</summary>
    public DateTime DeactivateAtUTC { get; private set; }

    /// <summary>Since it has come the last time.</summary>
    public int PurchaseCount { get; set; }

    /// <summary>By itself, since it has come the last time.</summary>
    public int PopupShownCount { get; set; }

    /// <summary>
    /// The right side is evaluated before anything is assigned, so a count of 2 becomes 3 while
    /// purchases and popups return to 0. ActivateCount isn't reset, because the manager's limit is
    /// measured against it.
    /// </summary>
    public void Activate(DateTime deactivateAt) =>
        (DeactivateAtUTC, PurchaseCount, PopupShownCount, ActivateCount) = (deactivateAt, 0, 0, ActivateCount + 1);

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_BOSS_TYPE] = (int)BossType,
            [KEY_ACTIVATE_COUNT] = ActivateCount,
            [KEY_DEACTIVATE_AT] = DeactivateAtUTC.Ticks,
            [KEY_PURCHASE_COUNT] = PurchaseCount,
            [KEY_POPUP_SHOWN_COUNT] = PopupShownCount,
        };

    public override void Load(JsonNode? node)
    {
        // The type is stored as a number, so the enum's numbers must stay stable. One that isn't
        // found becomes Unknown, and OnLoad drops that segment.
        BossType = EnumExtension.Find(node.Int(KEY_BOSS_TYPE), EEnemyType.Unknown);
        (ActivateCount, DeactivateAtUTC) = (node.Int(KEY_ACTIVATE_COUNT), node.Ticks(KEY_DEACTIVATE_AT));
        (PurchaseCount, PopupShownCount) = (node.Int(KEY_PURCHASE_COUNT), node.Int(KEY_POPUP_SHOWN_COUNT));
    }
}

public sealed class BossZoneOfferSaveData : SaveDataBase
{
    private const string KEY_OFFERS = "od";

    private readonly Dictionary<EEnemyType, SaveSegment_BossZoneOffer> _offerDict = [];

    public override string Filename => "boss_zone_offer";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;

    public SaveSegment_BossZoneOffer AddGetSegment(EEnemyType bossType) =>
        _offerDict.GetOrAdd(bossType, static boss => new SaveSegment_BossZoneOffer(boss));

    protected override void OnSave(JsonObject node) => node[KEY_OFFERS] = SaveSegment.SaveAll(_offerDict.Values);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _offerDict.Clear();
        foreach (var element in node.Array(KEY_OFFERS))
        {
            // The type given here is only a start value; Load replaces it. If two elements name
            // the same boss, the later one wins.
            var offer = new SaveSegment_BossZoneOffer(EEnemyType.Unknown);
            offer.Load(element);
            if (offer.BossType != EEnemyType.Unknown)
                _offerDict[offer.BossType] = offer;
        }
    }
}
