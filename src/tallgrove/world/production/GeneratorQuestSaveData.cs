/*
 * Keeps the player's progress with quests, stations, collection quests and timed offers, and turns
 * it into JSON and back. GeneratorQuestSaveData holds one ordered dictionary for each of the four;
 * callers ask for a segment by id, get a new one on first ask, and change its properties in place.
 * OnSave writes each dictionary as an array of segments, and OnLoad empties the dictionaries and
 * builds new segments, taking each key from the segment itself. A segment fetched before a load is
 * therefore no longer the one that gets saved, so fetch it again afterwards.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>
/// The numbers go into the save, both as an offer's type and as its key in the offer dictionary, so
/// renumbering would hand a saved offer to another kind. Unknown is 0, which the loader rejects.
/// </summary>
public enum EGeneratorQuestUnit
{
    Unknown = 0,
    Air = 1,
    Ground = 2,
}

public sealed class SaveSegment_Quest(int id) : SaveSegment
{
    /// <summary>
    /// These short keys are the saved format; after renaming one, values stored under the old key
    /// are no longer found.
    /// </summary>
    private const string KEY_ID = "i";
    private const string KEY_IS_WATCHED_DIRECT = "iwd";

    public int ID { get; private set; } = id;

    /// <summary>The ship's last show has begun.</summary>
    public bool IsWatchedDirect { get; set; }

    public override JsonNode Save() => new JsonObject { [KEY_ID] = ID, [KEY_IS_WATCHED_DIRECT] = IsWatchedDirect };

    /// <summary>
    /// The fallback id of -1 lies below 1, so an entry without an id is refused by the dictionary
    /// loader instead of being filed under a made-up number.
    /// </summary>
    public override void Load(JsonNode? node) => (ID, IsWatchedDirect) = (node.Int(KEY_ID, -1), node.Bool(KEY_IS_WATCHED_DIRECT));
}

public sealed class SaveSegment_Building(int id) : SaveSegment
{
    private const string KEY_ID = "i";
    private const string KEY_IS_STARTED_REFINE = "isr";
    private const string KEY_START_REFINE_AT = "sra";
    private const string KEY_IS_REWARDED = "ir";
    private const string KEY_IS_WATCHED_DIRECT = "iwd";
    private const string KEY_HAS_FIRST_ENTER = "hfe";

    public int ID { get; private set; } = id;
    public bool IsStartedRefine { get; set; }

    /// <summary>The earliest of all dates once the wait was skipped.</summary>
    public DateTime StartRefineAtUTC { get; set; }
    public bool IsRewarded { get; set; }
    public bool IsWatchedDirect { get; set; }

    /// <summary>The player has seen its page.</summary>
    public bool HasFirstEnter { get; set; }

    /// <summary>
    /// The date is stored as its tick count, which carries no time zone kind; the value has to be
    /// UTC when it is set.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = ID,
            [KEY_IS_STARTED_REFINE] = IsStartedRefine,
            [KEY_START_REFINE_AT] = StartRefineAtUTC.Ticks,
            [KEY_IS_REWARDED] = IsRewarded,
            [KEY_IS_WATCHED_DIRECT] = IsWatchedDirect,
            [KEY_HAS_FIRST_ENTER] = HasFirstEnter,
        };

    public override void Load(JsonNode? node)
    {
        ID = node.Int(KEY_ID, -1);
        IsStartedRefine = node.Bool(KEY_IS_STARTED_REFINE);
        // A start belongs in the past, while an offer's end, read through ReadTicks, may still lie
        // ahead; the two readers are not interchangeable.
        StartRefineAtUTC = node.PastTicks(KEY_START_REFINE_AT);
        IsRewarded = node.Bool(KEY_IS_REWARDED);
        IsWatchedDirect = node.Bool(KEY_IS_WATCHED_DIRECT);
        HasFirstEnter = node.Bool(KEY_HAS_FIRST_ENTER);
    }
}

public sealed class SaveSegment_CollectionQuest(int id) : SaveSegment
{
    private const string KEY_ID = "i";
    private const string KEY_COLLECTED_AMOUNT = "ca";
    private const string KEY_IS_REWARDED = "ir";
    private const string KEY_IS_WATCHED_DIRECT = "iwd";
    private const string KEY_HAS_FIRST_FOCUS_TARGET = "hfft";

    public int ID { get; private set; } = id;
    public int CollectedAmount { get; set; }
    public bool IsRewarded { get; set; }
    public bool IsWatchedDirect { get; set; }

    /// <summary>The camera has shown its creature.</summary>
    public bool HasFirstFocusTarget { get; set; }

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ID] = ID,
            [KEY_COLLECTED_AMOUNT] = CollectedAmount,
            [KEY_IS_REWARDED] = IsRewarded,
            [KEY_IS_WATCHED_DIRECT] = IsWatchedDirect,
            [KEY_HAS_FIRST_FOCUS_TARGET] = HasFirstFocusTarget,
        };

    /// <summary>
    /// A negative saved amount is raised to 0, so -5 loads as 0 and 7 stays 7. No upper limit is
    /// applied here, because the segment does not know how many the quest wants.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        (ID, CollectedAmount, IsRewarded) = (node.Int(KEY_ID, -1), Math.Max(node.Int(KEY_COLLECTED_AMOUNT), 0), node.Bool(KEY_IS_REWARDED));
        (IsWatchedDirect, HasFirstFocusTarget) = (node.Bool(KEY_IS_WATCHED_DIRECT), node.Bool(KEY_HAS_FIRST_FOCUS_TARGET));
    }
}

/// <summary>The timed offer for one kind of creature.</summary>
public sealed class SaveSegment_Offer(EGeneratorQuestUnit questType) : SaveSegment
{
    private const string KEY_QUEST_TYPE = "qt";
    private const string KEY_AVAILABLE_ACTIVATE = "aa";
    private const string KEY_ACTIVATED_PRODUCT_ID = "api";
    private const string KEY_IS_FIRST_SHOWN = "ifs";
    private const string KEY_IS_PURCHASED = "ip";
    private const string KEY_DEACTIVATE_AT = "da";

    public EGeneratorQuestUnit QuestType { get; private set; } = questType;
    /// <summary>
    /// True holds for a newly made offer only; Load overwrites it with what was saved.
    /// </summary>
    public bool AvailableActivate { get; set; } = true;

    /// <summary>Below 1: none.</summary>
    public int ActiavtedProductID { get; set; } = -1;
    public bool IsFirstShown { get; set; }
    public bool IsPurchased { get; set; }
    /// <summary>
    /// Stays at the earliest date until somebody sets it, so a fresh offer has no meaningful end
    /// yet.
    /// </summary>
    public DateTime DeactivateAtUTC { get; set; }

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_QUEST_TYPE] = (int)QuestType,
            [KEY_AVAILABLE_ACTIVATE] = AvailableActivate,
            [KEY_ACTIVATED_PRODUCT_ID] = ActiavtedProductID,
            [KEY_IS_FIRST_SHOWN] = IsFirstShown,
            [KEY_IS_PURCHASED] = IsPurchased,
            [KEY_DEACTIVATE_AT] = DeactivateAtUTC.Ticks,
        };

    /// <summary>
    /// The type is parsed first from its number, and it decides the offer's key: Air is filed under
    /// 1, Ground under 2, and Unknown gives 0 and is dropped by the caller.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        QuestType = EnumExtension.Parse<EGeneratorQuestUnit>(node.Int(KEY_QUEST_TYPE));
        AvailableActivate = node.Bool(KEY_AVAILABLE_ACTIVATE);
        (ActiavtedProductID, IsFirstShown) = (node.Int(KEY_ACTIVATED_PRODUCT_ID, -1), node.Bool(KEY_IS_FIRST_SHOWN));
        (IsPurchased, DeactivateAtUTC) = (node.Bool(KEY_IS_PURCHASED), UserSaveData.ReadTicks(node, KEY_DEACTIVATE_AT));
    }
}

/// <summary>How far the player is with the stations.</summary>
public sealed class GeneratorQuestSaveData : SaveDataBase
{
    /// <summary>
    /// Each key names an array, not an object: the segments carry their own ids, so the dictionary
    /// keys are not written separately.
    /// </summary>
    private const string KEY_QUEST_DICT = "qd";
    private const string KEY_BUILDING_DICT = "bd";
    private const string KEY_COLLECTION_QUEST_DICT = "cqd";
    private const string KEY_OFFER_DICT = "od";

    /// <summary>
    /// Insertion order is kept, so segments are saved, and loaded again, in the order in which they
    /// were first asked for.
    /// </summary>
    private readonly OrderedDictionary<int, SaveSegment_Quest> _questDict = [];
    private readonly OrderedDictionary<int, SaveSegment_Building> _buildingDict = [];
    private readonly OrderedDictionary<int, SaveSegment_CollectionQuest> _collectionQuestDict = [];
    private readonly OrderedDictionary<int, SaveSegment_Offer> _offerDict = [];

    public override string Filename => "generator_quest";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Asking is enough to create the segment, and it then appears in the next save even if nothing
    /// was changed. Ids must be 1 or more: a lower one works until the next load, which discards
    /// it.
    /// </summary>
    public SaveSegment_Quest AddGetSegment_Quest(int id) => AddGet(_questDict, id, static id => new SaveSegment_Quest(id));

    public SaveSegment_Building AddGetSegment_Building(int id) => AddGet(_buildingDict, id, static id => new SaveSegment_Building(id));

    public SaveSegment_CollectionQuest AddGetSegment_CollectionQuest(int id) =>
        AddGet(_collectionQuestDict, id, static id => new SaveSegment_CollectionQuest(id));

    /// <summary>
    /// The kind's number serves as the key, so there is at most one offer per kind. Unknown must
    /// not be asked for, as its 0 does not survive a load.
    /// </summary>
    public SaveSegment_Offer AddGetSegment_Offer(EGeneratorQuestUnit type) =>
        AddGet(_offerDict, (int)type, static type => new SaveSegment_Offer((EGeneratorQuestUnit)type));

    protected override void OnSave(JsonObject node)
    {
        node[KEY_QUEST_DICT] = SaveDict(_questDict);
        node[KEY_BUILDING_DICT] = SaveDict(_buildingDict);
        node[KEY_COLLECTION_QUEST_DICT] = SaveDict(_collectionQuestDict);
        node[KEY_OFFER_DICT] = SaveDict(_offerDict);
    }

    /// <summary>
    /// The -1 and Unknown given to new segments are placeholders that Load replaces. The id picked
    /// by each last argument must be the same value that the AddGet methods use as key, or saved
    /// progress would not be found again.
    /// </summary>
    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        Load(_questDict, node, KEY_QUEST_DICT, static () => new SaveSegment_Quest(-1), static one => one.ID);
        Load(_buildingDict, node, KEY_BUILDING_DICT, static () => new SaveSegment_Building(-1), static one => one.ID);
        Load(_collectionQuestDict, node, KEY_COLLECTION_QUEST_DICT, static () => new SaveSegment_CollectionQuest(-1), static one => one.ID);
        Load(
            _offerDict,
            node,
            KEY_OFFER_DICT,
            static () => new SaveSegment_Offer(EGeneratorQuestUnit.Unknown),
            static one => (int)one.QuestType
        );
    }

    private static T AddGet<T>(OrderedDictionary<int, T> all, int id, Func<int, T> make)
    {
        // With an int key this indexer still means the key, not the position, so a high id needs
        // no earlier entries.
        if (!all.TryGetValue(id, out var segment))
            all[id] = segment = make(id);
        return segment;
    }

    private static JsonArray SaveDict<T>(OrderedDictionary<int, T> all)
        where T : SaveSegment => [.. all.Values.Select(static segment => segment.Save())];

    /// <summary>
    /// Clears first, so entries missing from the node are gone afterwards rather than left over
    /// from the previous state. Of two entries with the same id the later one wins but keeps the
    /// earlier one's position: ids 4, 7, 4 give two segments, with the second 4 in front.
    /// </summary>
    private static void Load<T>(OrderedDictionary<int, T> all, JsonObject? node, string key, Func<T> make, Func<T, int> idOf)
        where T : SaveSegment
    {
        all.Clear();
        foreach (var element in node.Array(key))
        {
            // A JSON null is skipped without a log entry, unlike an entry with a bad id.
            if (element is null)
                continue;
            var segment = make();
            segment.Load(element);
            // The id is known only after the segment has loaded itself, so the check comes here. A
            // bad entry costs only itself; the loop goes on with the rest.
            if (idOf(segment) < 1)
                Log.Error($"[GeneratorQuestSaveData - {key}] Has invalid data !");
            else
                all[idOf(segment)] = segment;
        }
    }
}
