/*
 * Holds the parts of the bot save: ability levels, the offer, the cargo of the bots and the trial
 * state of a chapter. Save turns a segment into JSON, and Load replaces what is in memory with
 * what the node holds. BotWorldSaveSegment owns one cargo segment for each pair of category and
 * index. The setters change memory only and leave the writing of the save to their callers. The
 * keys and the stored enum numbers and names are the saved format, so changing them cuts off older
 * saves.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.World;

/// <summary>
/// Levels by ability type; a type that was never set reads as level 0.
/// </summary>
public sealed class BotAbilitySegment : SaveSegment
{
    private const string KEY_ABILITIES = "abs";
    private const string KEY_TYPE = "t";
    private const string KEY_LEVEL = "l";

    private static readonly LogClassPrinter _log = new("BotAbilitySegment", "#FF0000");

    private readonly Dictionary<EBotAbilityType, int> _botAbilityLevelByType = [];

    public int GetBotAbilityLevel(EBotAbilityType type) => _botAbilityLevelByType.GetValueOrDefault(type);

    public void SetBotAbilityLevel(EBotAbilityType type, int level)
    {
        // Has to be asked before the assignment, after which the key is there in either case and
        // the log could not tell a change from an addition.
        var change = _botAbilityLevelByType.ContainsKey(type) ? "변경" : "추가";
        _botAbilityLevelByType[type] = level;
        _log.Log(nameof(SetBotAbilityLevel), $"botAbilityType={type}, level={level} {change}");
    }

    /// <summary>
    /// Types are stored as numbers, so renumbering the enum would hand saved levels to other
    /// abilities.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_ABILITIES] = new JsonArray([
                .. _botAbilityLevelByType.Select(static pair => new JsonObject { [KEY_TYPE] = (int)pair.Key, [KEY_LEVEL] = pair.Value }),
            ]),
        };

    public override void Load(JsonNode? node)
    {
        _botAbilityLevelByType.Clear();
        foreach (var element in node.Array(KEY_ABILITIES))
        {
            // A number the enum does not know is logged and dropped. Of two entries for one type,
            // with levels 3 and 5, the first stays and the level is 3.
            var type = (EBotAbilityType)element.Int(KEY_TYPE);
            if (!Enum.IsDefined(type))
                _log.Error(nameof(Load), $"Invalid bot ability type: {type}");
            else if (!_botAbilityLevelByType.TryAdd(type, element.Int(KEY_LEVEL)))
                _log.Error(nameof(Load), $"중복된 botAbilityType이 있습니다. type={type}");
        }
    }
}

/// <summary>Which product of the chain is next, and when it was or is on offer, by <see cref="GameClock.Now"/>.</summary>
public sealed class BotOfferSegment : SaveSegment
{
    private const string KEY_END_TIME = "et";
    private const string KEY_LAST_SHOWN_TIME = "lst";
    private const string KEY_OFFER_INDEX = "idx";

    /// <summary>The earliest date while none has been on offer.</summary>
    public DateTime EndTime { get; private set; }
    public DateTime LastShownTime { get; private set; }
    public int OfferIndex { get; private set; }

    /// <summary>
    /// Sets the two times only; the place in the chain moves through AddOfferIndex alone.
    /// </summary>
    public void Start(DateTime now, DateTime endTime) => (LastShownTime, EndTime) = (now, endTime);

    public void AddOfferIndex() => OfferIndex++;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_END_TIME] = EndTime.ToDocumentText(),
            [KEY_LAST_SHOWN_TIME] = LastShownTime.ToDocumentText(),
            [KEY_OFFER_INDEX] = OfferIndex,
        };

    public override void Load(JsonNode? node) =>
        (EndTime, LastShownTime, OfferIndex) = (node.Date(KEY_END_TIME), node.Date(KEY_LAST_SHOWN_TIME), node.Int(KEY_OFFER_INDEX));
}

/// <summary>What every helper in the world carries.</summary>
public sealed class BotWorldSaveSegment : SaveSegment
{
    private const string KEY_HUNT_BOTS = "hb";
    private const string KEY_CARGO_BOTS = "cb";

    /// <summary>
    /// The category is part of the key because a hunter and a carrier may have the same index.
    /// </summary>
    private readonly Dictionary<(EBotAbilityCategory Category, int Index), BotCargoSaveSegment> _bots = [];

    /// <summary>
    /// A lazy query over the live dictionary: adding a bot while it is being enumerated throws, so
    /// copy the result first if the loop may create entries.
    /// </summary>
    public IEnumerable<int> GetBotIndices(EBotAbilityCategory category) =>
        _bots.Keys.Where(key => key.Category == category).Select(static key => key.Index);

    /// <summary>
    /// Even a plain look at the cargo comes through here, so reading an unknown bot adds an empty
    /// entry, which is then saved too.
    /// </summary>
    public BotCargoSaveSegment GetOrCreate(EBotAbilityCategory category, int botIndex)
    {
        if (!_bots.TryGetValue((category, botIndex), out var bot))
            _bots[(category, botIndex)] = bot = new BotCargoSaveSegment(botIndex);
        return bot;
    }

    /// <summary>
    /// Writes these two categories only; a bot filed under another one would be gone after the next
    /// load.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject { [KEY_HUNT_BOTS] = Save(EBotAbilityCategory.HunterBot), [KEY_CARGO_BOTS] = Save(EBotAbilityCategory.CargoBot) };

    public override void Load(JsonNode? node)
    {
        _bots.Clear();
        Load(EBotAbilityCategory.HunterBot, node.Array(KEY_HUNT_BOTS));
        Load(EBotAbilityCategory.CargoBot, node.Array(KEY_CARGO_BOTS));
    }

    private JsonArray Save(EBotAbilityCategory category) =>
        [.. _bots.Where(pair => pair.Key.Category == category).Select(static pair => pair.Value.Save())];

    /// <summary>
    /// The elements do not name their category; it follows from the array they stood in. An entry
    /// without a cargo array is skipped, and of two with the same index the first stays.
    /// </summary>
    private void Load(EBotAbilityCategory category, JsonArray elements)
    {
        foreach (var element in elements)
        {
            var bot = new BotCargoSaveSegment(0);
            bot.Load(element);
            if (bot.IsValid)
                _bots.TryAdd((category, bot.BotIndex), bot);
        }
    }
}

/// <summary>What one helper carries.</summary>
public sealed class BotCargoSaveSegment(int botIndex) : SaveSegment
{
    private const string KEY_BOT_INDEX = "bi";
    private const string KEY_CARGO_SET = "bcs";
    private const string KEY_CURRENCY = "ct";
    private const string KEY_AMOUNT = "ca";

    public int BotIndex { get; private set; } = botIndex;
    /// <summary>
    /// True for a bot made in play; Load alone can turn it false, when the cargo array is missing.
    /// </summary>
    public bool IsValid { get; private set; } = true;
    public Dictionary<ECurrencyType, int> CargoSet { get; } = [];

    /// <summary>
    /// Added up anew on each call, over all currencies: 6 of one and 4 of another give 10.
    /// </summary>
    public int Total
    {
        get
        {
            var sum = 0;
            foreach (var amount in CargoSet.Values)
                sum = MathUtil.Sum(sum, amount);
            return sum;
        }
    }

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_BOT_INDEX] = BotIndex,
            [KEY_CARGO_SET] = new JsonArray([
                .. CargoSet.Select(static pair => new JsonObject { [KEY_CURRENCY] = (int)pair.Key, [KEY_AMOUNT] = pair.Value }),
            ]),
        };

    public override void Load(JsonNode? node)
    {
        CargoSet.Clear();
        (BotIndex, IsValid) = (node.Int(KEY_BOT_INDEX), node.Member(KEY_CARGO_SET) is JsonArray);
        // An entry without a currency key is passed over, and a repeated currency keeps its first
        // amount.
        foreach (var element in node.Array(KEY_CARGO_SET))
            if (element.Has(KEY_CURRENCY))
                CargoSet.TryAdd((ECurrencyType)element.Int(KEY_CURRENCY), element.Int(KEY_AMOUNT));
    }
}

/// <summary>How often helpers came on trial in a chapter today, and the trial that is running there.</summary>
public sealed class BotTrialSaveSegment(int chapterID) : SaveSegment
{
    private const string KEY_CHAPTER = "chapter";
    private const string KEY_PARAMS = "params";
    private const string KEY_REMAIN = "remain";
    private const string KEY_DAILY_COUNT = "dailyCount";
    private const string KEY_DATE = "date";
    private const string KEY_OFFER = "offer";

    /// <summary>
    /// The abilities whose values come with the trial offer and so must be remembered. Counts and
    /// speeds are not here, because the controller takes them from the static data each time it
    /// equips the bots.
    /// </summary>
    public static readonly IReadOnlyList<EBotAbilityType> SAVED_ABILITY_TYPES =
    [
        EBotAbilityType.HunterBot_Capacity,
        EBotAbilityType.HunterBot_Power,
        EBotAbilityType.CargoBot_Capacity,
    ];

    private readonly Dictionary<EBotAbilityType, int> _abilities = [];

    public int ChapterId { get; private set; } = chapterID;
    public int DailyRewardedCount { get; private set; }
    public DateTime DateUtc { get; private set; }

    /// <summary>Above 0 while a trial runs, also when the game is closed meanwhile.</summary>
    public float RemainingSeconds { get; private set; }

    /// <summary>A trial is over, and the next one has not been offered yet.</summary>
    public bool IsEndOfferPending { get; private set; }

    public int GetAbility(EBotAbilityType type) => _abilities.GetValueOrDefault(type);

    /// <summary>
    /// Writes a value for each saved type, 0 where the given set has none or is null, so nothing of
    /// the last trial stays. The daily count is not touched.
    /// </summary>
    public void Start(IReadOnlyDictionary<EBotAbilityType, int>? abilities, float remainingSeconds)
    {
        _abilities.Clear();
        foreach (var type in SAVED_ABILITY_TYPES)
            _abilities[type] = abilities?.GetValueOrDefault(type) ?? 0;
        SetRemainingSeconds(remainingSeconds);
        IsEndOfferPending = false;
    }

    /// <summary>
    /// Turns NaN, infinity and negative values into 0, which means that no trial runs. With 0.01 s
    /// left and a frame of 0.016 s the result is 0, not -0.006.
    /// </summary>
    public void SetRemainingSeconds(float seconds) => RemainingSeconds = float.IsFinite(seconds) && seconds > 0 ? seconds : 0;

    /// <summary>
    /// Both change together, so a save shows either a running trial or a pending offer. The
    /// abilities stay, because the goodbye may need them after a restart.
    /// </summary>
    public void Finish() => (RemainingSeconds, IsEndOfferPending) = (0, true);

    public void CompleteEndOffer() => IsEndOfferPending = false;

    /// <summary>
    /// Moves the date along with the count, so the change of day is reported once and not again on
    /// each call.
    /// </summary>
    public bool ResetDailyCountIfDateChanged()
    {
        if (!GameClock.IsNewDay(DateUtc))
            return false;
        (DateUtc, DailyRewardedCount) = (GameClock.Today, 0);
        return true;
    }

    /// <summary>
    /// Rolls the day over first: 3 trials from yesterday become 0 and then 1, not 4.
    /// </summary>
    public void AddDailyRewardedCount()
    {
        ResetDailyCountIfDateChanged();
        DailyRewardedCount++;
    }

    /// <summary>
    /// Abilities are stored by name here, so renaming a member of the enum makes its saved value
    /// unreadable.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_CHAPTER] = ChapterId,
            [KEY_PARAMS] = new JsonObject(
                _abilities.Select(static pair => KeyValuePair.Create(pair.Key.ToString(), (JsonNode?)pair.Value))
            ),
            [KEY_REMAIN] = RemainingSeconds,
            [KEY_DAILY_COUNT] = DailyRewardedCount,
            [KEY_DATE] = DateUtc.Ticks,
            [KEY_OFFER] = IsEndOfferPending,
        };

    public override void Load(JsonNode? node)
    {
        _abilities.Clear();
        (ChapterId, DailyRewardedCount, DateUtc) = (node.Int(KEY_CHAPTER), node.Int(KEY_DAILY_COUNT), node.Ticks(KEY_DATE));
        IsEndOfferPending = node.Bool(KEY_OFFER);
        // Goes through the setter, so a broken number in the save cannot start a trial without a
        // proper end.
        SetRemainingSeconds(node.Float(KEY_REMAIN));
        var saved = node.Member(KEY_PARAMS);
        // A type missing from the node stays out of the dictionary, and GetAbility then gives 0.
        foreach (var type in SAVED_ABILITY_TYPES)
            if (saved.Has(type.ToString()))
                _abilities[type] = saved.Int(type.ToString());
    }
}
