/*
 * Stores what has to outlast a session: a count and the chosen friends for each promise of an egg,
 * and how many bonuses were taken on the last bonus day. GachaEggSaveData keeps a
 * GachaEggSaveSegment per egg ID, which keeps a GachaPitySaveSegment per promise ID; GetPity walks
 * down both and creates what is absent. Loading also takes over older data, counts from
 * Preferences and daily bonuses from an old file. The methods that set counts and choices change
 * memory alone, so their caller has to reserve the save.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Eggs;

/// <summary>How long one promise of an egg has been waiting, and whom the player wants.</summary>
public sealed class GachaPitySaveSegment : SaveSegment
{
    /// <summary>
    /// These names are the stored format: after a change, values in existing saves are no longer
    /// found.
    /// </summary>
    private const string KEY_EGG_ID = "ei";
    private const string KEY_PITY_ID = "pi";
    private const string KEY_PITY_COUNT = "ptc";
    private const string KEY_SELECTED_ALLY_IDS = "sai";

    private readonly List<int> _selectedAllyIDs = [];

    public int EggID { get; private set; }
    public int PityID { get; private set; }

    /// <summary>Below 0: it is off.</summary>
    public int PityCount { get; set; }
    public IReadOnlyList<int> SelectedAllyIDs => _selectedAllyIDs;

    public GachaPitySaveSegment(int eggID, int pityID, int pityCount = 0) => (EggID, PityID, PityCount) = (eggID, pityID, pityCount);

    public GachaPitySaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Keeps the order of choice and ignores a friend already listed. Load goes through here as
    /// well, so stored duplicates are dropped.
    /// </summary>
    public void AddSelectedAllyID(int allyID)
    {
        if (!_selectedAllyIDs.Contains(allyID))
            _selectedAllyIDs.Add(allyID);
    }

    public void ClearSelectedAllyIDs() => _selectedAllyIDs.Clear();

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_EGG_ID] = EggID,
            [KEY_PITY_ID] = PityID,
            [KEY_PITY_COUNT] = PityCount,
            [KEY_SELECTED_ALLY_IDS] = new JsonArray([.. _selectedAllyIDs.Select(static id => (JsonNode)id)]),
        };

    public override void Load(JsonNode? node)
    {
        (EggID, PityID, PityCount) = (node.Int(KEY_EGG_ID, -1), node.Int(KEY_PITY_ID, -1), node.Int(KEY_PITY_COUNT));
        _selectedAllyIDs.Clear();
        foreach (var id in node.Array(KEY_SELECTED_ALLY_IDS))
            AddSelectedAllyID(id.AsInt());
    }
}

/// <summary>All promises of one egg.</summary>
public sealed class GachaEggSaveSegment : SaveSegment
{
    private const string KEY_EGG_ID = "ei";
    private const string KEY_PITY_SAVE_SEGMENT_SET = "pss";
    private const string BACKWARD_COMPATIBLE_KEY_COUNT_OF_PITY = "tgv_s_sppi_cop";

    /// <summary>Once the shop counted by itself.</summary>
    private static readonly (int ShopPityID, int EggID, int GachaPityID)[] BACKWARD_COMPATIBLE_PITY_ID_MAP = [(2, 5, 10010), (3, 6, 10021)];

    private readonly OrderedDictionary<int, GachaPitySaveSegment> _pitySaveSegmentSet = [];

    public int EggID { get; private set; }

    /// <summary>
    /// A new egg also asks for old counts, since the player may have one in Preferences before any
    /// segment for this egg was saved.
    /// </summary>
    public GachaEggSaveSegment(int eggID)
    {
        EggID = eggID;
        LoadBackwardCompatible();
    }

    public GachaEggSaveSegment(JsonNode? node) => Load(node);

    /// <summary>
    /// Even a mere look at an unseen promise adds a segment with count 0, which is then saved with
    /// the others.
    /// </summary>
    public GachaPitySaveSegment GetPity(int pityID)
    {
        if (!_pitySaveSegmentSet.TryGetValue(pityID, out var pity))
            _pitySaveSegmentSet[pityID] = pity = new GachaPitySaveSegment(EggID, pityID);
        return pity;
    }

    public override JsonNode Save() =>
        new JsonObject { [KEY_PITY_SAVE_SEGMENT_SET] = SaveSegment.SaveAll(_pitySaveSegmentSet.Values), [KEY_EGG_ID] = EggID };

    public override void Load(JsonNode? node)
    {
        // Has to be set before LoadBackwardCompatible runs, which compares it with the map.
        EggID = node.Int(KEY_EGG_ID, -1);
        _pitySaveSegmentSet.Clear();
        foreach (var element in node.Array(KEY_PITY_SAVE_SEGMENT_SET).OfType<JsonObject>())
            if (new GachaPitySaveSegment(element) is var pity)
                _pitySaveSegmentSet[pity.PityID] = pity;
        // Comes after the stored promises, so that a saved count wins over an old one.
        LoadBackwardCompatible();
    }

    /// <summary>
    /// Moves an old count into its promise: for egg 5, a 7 under tgv_s_sppi_cop_2 becomes PityCount
    /// 7 of promise 10010. The key is deleted once its count is taken over; if the promise already
    /// exists, the key is left alone.
    /// </summary>
    private void LoadBackwardCompatible()
    {
        foreach (var (shopPityID, eggID, pityID) in BACKWARD_COMPATIBLE_PITY_ID_MAP)
        {
            var key = string.Create(CultureInfo.InvariantCulture, $"{BACKWARD_COMPATIBLE_KEY_COUNT_OF_PITY}_{shopPityID}");
            if (eggID != EggID || _pitySaveSegmentSet.ContainsKey(pityID) || !Preferences.Has(key))
                continue;
            _pitySaveSegmentSet[pityID] = new GachaPitySaveSegment(EggID, pityID, Preferences.GetInt(key));
            Preferences.Delete(key);
        }
    }
}

/// <summary>What eggs owe the player, and how many bonuses were taken today.</summary>
public sealed class GachaEggSaveData : SaveDataBase
{
    private const string KEY_LAST_OBTAINED_BONUS_REWARD_DATE = "lobrd";
    private const string KEY_BONUS_REWARD_OBTAIN_COUNT = "broc";
    private const string KEY_EGG_SAVE_SEGMENT_SET = "ess";
    private const string OLD_FILE_NAME = "gacha";
    private const int DATE_VALUE_MULTIPLIER = 1000;

    private readonly OrderedDictionary<int, GachaEggSaveSegment> _eggSaveSegmentSet = [];
    private int _lastObtainedBonusRewardDate = -1;
    private int _bonusRewardObtainCount;

    public override string Filename => "gacha_egg";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    /// <summary>
    /// Packs a date into one number: 1 February 2024 is 2024 * 1000 + 32 = 2024032. A day of the
    /// year has at most three digits, so it cannot run into the year.
    /// </summary>
    public static int CalculateDateValue(DateTime date) => date.Year * DATE_VALUE_MULTIPLIER + date.DayOfYear;

    /// <summary>
    /// Undoes CalculateDateValue: 2024032 gives year 2024 and day 32, so 31 days are added to 1
    /// January. The clamp keeps the year within what DateTime accepts. Values below 1000 have to be
    /// sorted out beforehand, as IsNewDayForBonusReward does.
    /// </summary>
    private static DateTime ToDate(int value) =>
        new DateTime(Math.Clamp(value / DATE_VALUE_MULTIPLIER, 1, 9000), 1, 1).AddDays(value % DATE_VALUE_MULTIPLIER - 1);

    /// <summary>
    /// Below 1000 the number holds no year, as with the initial -1, so it counts as a new day
    /// without being turned into a date.
    /// </summary>
    public bool IsNewDayForBonusReward =>
        _lastObtainedBonusRewardDate < DATE_VALUE_MULTIPLIER || GameClock.IsNewDay(ToDate(_lastObtainedBonusRewardDate));
    public int BonusRewardObtainCount => IsNewDayForBonusReward ? 0 : _bonusRewardObtainCount;

    /// <summary>
    /// Both values are worked out before either field is set, so the old count is still judged by
    /// the old date. After 3 bonuses yesterday, the first one today stores 1 and the second 2.
    /// </summary>
    public void AddObtainedBonusRewardCount() =>
        (_bonusRewardObtainCount, _lastObtainedBonusRewardDate) = (BonusRewardObtainCount + 1, CalculateDateValue(GameClock.Today));

    public int GetPityCount(int eggID, int pityID) => GetPity(eggID, pityID).PityCount;

    public void SetPityCount(int eggID, int pityID, int count) => GetPity(eggID, pityID).PityCount = count;

    public IReadOnlyList<int> GetSelectedAllyIDs(int eggID, int pityID) => GetPity(eggID, pityID).SelectedAllyIDs;

    public void AddSelectedAllyID(int eggID, int pityID, int allyID) => GetPity(eggID, pityID).AddSelectedAllyID(allyID);

    public void ClearSelectedAllyID(int eggID, int pityID) => GetPity(eggID, pityID).ClearSelectedAllyIDs();

    private GachaPitySaveSegment GetPity(int eggID, int pityID) =>
        _eggSaveSegmentSet.GetOrAdd(eggID, static key => new GachaEggSaveSegment(key)).GetPity(pityID);

    protected override void OnSave(JsonObject node)
    {
        node[KEY_LAST_OBTAINED_BONUS_REWARD_DATE] = _lastObtainedBonusRewardDate;
        node[KEY_BONUS_REWARD_OBTAIN_COUNT] = _bonusRewardObtainCount;
        node[KEY_EGG_SAVE_SEGMENT_SET] = SaveSegment.SaveAll(_eggSaveSegmentSet.Values);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _eggSaveSegmentSet.Clear();
        _lastObtainedBonusRewardDate = node.Int(KEY_LAST_OBTAINED_BONUS_REWARD_DATE, -1);
        _bonusRewardObtainCount = node.Int(KEY_BONUS_REWARD_OBTAIN_COUNT);
        if (node is null)
            LoadFromOldData();
        foreach (var element in node.Array(KEY_EGG_SAVE_SEGMENT_SET).OfType<JsonObject>())
            if (new GachaEggSaveSegment(element) is var egg)
                _eggSaveSegmentSet[egg.EggID] = egg;
    }

    /// <summary>The old file goes when this document lies on the disk.</summary>
    private void LoadFromOldData()
    {
        // Without an old file or a readable date, the fields stay as OnLoad has just set them.
        if (
            SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, $"{nameof(GachaEggSaveData)} - {nameof(LoadFromOldData)}") is not { } node
            || !DateTime.TryParse(node.Text("daily_date"), CultureInfo.InvariantCulture, out var date)
        )
            return;
        (_lastObtainedBonusRewardDate, _bonusRewardObtainCount) = (CalculateDateValue(date), node.Int("daily_watch_count"));
        ReserveSave(onSave: static () => FileSaveUtil.Delete(OLD_FILE_NAME));
    }
}
