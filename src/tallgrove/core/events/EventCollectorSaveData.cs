/*
 * Holds how often each event type has happened, as a total for the type and as an entry for each
 * parameter, and turns both into JSON and back. AddCount raises the two together, but they are
 * saved and loaded as separate arrays, and the total isn't worked out from the entries. OnLoad
 * empties both dictionaries and fills them from the node or, without one, from the old files. Each
 * entry keeps its JSON node between saves, which OnSave has to allow for.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Core;

/// <summary>How often everything has happened, in all and for each parameter.</summary>
public sealed partial class EventCollectorSaveData : SaveDataBase
{
    private const string KEY_EVENT_COUNT_SET = "kecs";
    private const string KEY_EVENT_COUNT_PARAM_SET = "kecps";
    private const string KEY_TYPE = "type";
    private const string KEY_PARAM = "param";
    private const string KEY_COUNT = "count";
    /// <summary>
    /// The old files use these four member names too, so WriteCounted and ReadCounted depend on
    /// them as well as OnSave.
    /// </summary>
    private const string KEY_EVENT_TYPE = "KEY_EVENT_TYPE";
    private const string KEY_EVENT_PARAM = "KEY_EVENT_PARAM";
    private const string KEY_LAST_INCREASED_COUNT = "KEY_LAST_INCREASED_COUNT";
    private const string KEY_ACCUMULATED_COUNT = "KEY_ACCUMULATED_COUNT";

    /// <summary>One parameter's count.</summary>
    internal sealed class Counted(EGlobalEventType type, int param)
    {
        private JsonNode? _node;

        public EGlobalEventType Type => type;
        public int Param => param;
        public int LastIncreased { get; private set; }
        public int Accumulated { get; private set; }

        /// <summary>Kept until it changes: there are thousands, and all are saved every few seconds.</summary>
        public JsonNode Node =>
            _node ??= new JsonObject
            {
                [KEY_EVENT_TYPE] = (int)type,
                [KEY_EVENT_PARAM] = param,
                [KEY_LAST_INCREASED_COUNT] = LastIncreased,
                [KEY_ACCUMULATED_COUNT] = Accumulated,
            };

        /// <summary>
        /// Dropping the node is what brings new numbers into the next save. The setters are
        /// private, so the numbers can't change without it.
        /// </summary>
        public void Set(int lastIncreased, int accumulated) => (LastIncreased, Accumulated, _node) = (lastIncreased, accumulated, null);
    }

    private readonly Dictionary<EGlobalEventType, int> _eventNonParamSet = [];
    private readonly Dictionary<EGlobalEventType, Dictionary<int, Counted>> _eventParamSet = [];
    /// <summary>
    /// The array of the last save, kept so that OnSave can take the nodes out of it again.
    /// </summary>
    private JsonArray _savedCounts = [];

    public override string Filename => "eventCollector";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public void AddCount(EGlobalEventType typeEnum, int param, int count)
    {
        if (IsDamaged(typeEnum, "손상된 이벤트 데이터를 추가 시도하고 있습니다."))
            return;
        var counted = Entry(typeEnum, param);
        // The last increase is replaced while the sum grows: 10 and then 4 leave 4 and 14.
        counted.Set(count, MathUtil.Sum(counted.Accumulated, count));
        _eventNonParamSet[typeEnum] = MathUtil.Sum(_eventNonParamSet.GetValueOrDefault(typeEnum), count);
    }

    public int GetCount(EGlobalEventType typeEnum) =>
        IsDamaged(typeEnum, "손상된 이벤트 데이터를 요청합니다.") ? 0 : _eventNonParamSet.GetValueOrDefault(typeEnum);

    /// <summary>
    /// Looks up without Entry, so that a mere question doesn't create an empty entry that would
    /// then be saved.
    /// </summary>
    public int GetCountWithParam(EGlobalEventType typeEnum, int param) =>
        IsDamaged(typeEnum, "손상된 이벤트 데이터를 요청합니다.") ? 0
        : _eventParamSet.TryGetValue(typeEnum, out var counts) && counts.TryGetValue(param, out var counted) ? counted.Accumulated
        : 0;

    /// <summary>
    /// Null for Unknown and for a type without entries. The values are a live view, so no new
    /// parameter of the type may be added during a walk over them.
    /// </summary>
    internal IEnumerable<Counted>? GetInfoByType(EGlobalEventType typeEnum) =>
        IsDamaged(typeEnum, "손상된 이벤트 데이터를 요청합니다.") ? null : _eventParamSet.GetValueOrDefault(typeEnum)?.Values;

    public void ClearDataByType(EGlobalEventType typeEnum)
    {
        // Sets numbers to 0 but removes no key, so the entries are still saved and the walk below
        // stays valid.
        if (_eventNonParamSet.ContainsKey(typeEnum))
            _eventNonParamSet[typeEnum] = 0;
        foreach (var counted in GetInfoByType(typeEnum) ?? [])
            counted.Set(0, 0);
    }

    protected override void OnSave(JsonObject node)
    {
        var totals = new JsonArray();
        // The parameter of a total is written as -1, but OnLoad reads back only the type and the
        // count.
        foreach (var (type, count) in _eventNonParamSet)
            totals.Add(
                (JsonNode)
                    new JsonObject
                    {
                        [KEY_TYPE] = (int)type,
                        [KEY_PARAM] = -1,
                        [KEY_COUNT] = count,
                    }
            );
        // The kept nodes still have the last array as their parent, and adding them to a new one
        // would throw. This also empties the array inside the JsonObject of the last save, which
        // must have been written out by now.
        _savedCounts.Clear(); // a node belongs to one array
        _savedCounts = [.. AllCounted().Select(static counted => counted.Node)];
        node[KEY_EVENT_COUNT_SET] = totals;
        node[KEY_EVENT_COUNT_PARAM_SET] = _savedCounts;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Emptied first, so that a second load replaces the counts. LoadOldData needs this too,
        // since it adds to what is there.
        _eventNonParamSet.Clear();
        _eventParamSet.Clear();
        if (node is null)
        {
            LoadOldData();
            return;
        }
        foreach (var total in node.Array(KEY_EVENT_COUNT_SET))
        {
            var type = ReadType(total.Int(KEY_TYPE));
            if (type == EGlobalEventType.Unknown)
                Log.Error("손상된 데이터가 있습니다.");
            else
                _eventNonParamSet.TryAdd(type, total.Int(KEY_COUNT));
        }
        ReadCounted(node.Array(KEY_EVENT_COUNT_PARAM_SET));
    }

    /// <summary>Of two alike the first one stays.</summary>
    private void ReadCounted(JsonArray counts)
    {
        foreach (var node in counts)
        {
            var type = ReadType(node.Int(KEY_EVENT_TYPE));
            var param = node.Int(KEY_EVENT_PARAM, -1);
            if (type == EGlobalEventType.Unknown)
            {
                Log.Warning($"손상된 이벤트 데이터가 있습니다. (EventType: {type})");
                continue;
            }
            // Checked before Entry, which would return the known entry and let Set overwrite it.
            if (_eventParamSet.TryGetValue(type, out var known) && known.ContainsKey(param))
            {
                Log.Warning("이미 존재하는 이벤트 정보입니다.");
                continue;
            }
            Entry(type, param).Set(node.Int(KEY_LAST_INCREASED_COUNT), node.Int(KEY_ACCUMULATED_COUNT));
        }
    }

    /// <summary>
    /// Runs anew on each walk, so it gives the entries as they are at that moment.
    /// </summary>
    private IEnumerable<Counted> AllCounted() => _eventParamSet.Values.SelectMany(static counts => counts.Values);

    /// <summary>
    /// Makes the entry, with both numbers at 0, when there is none; meant for callers that go on to
    /// write.
    /// </summary>
    private Counted Entry(EGlobalEventType type, int param)
    {
        var counts = _eventParamSet.GetOrAdd(type, static _ => []);
        if (!counts.TryGetValue(param, out var counted))
            counts[param] = counted = new Counted(type, param);
        return counted;
    }

    /// <summary>
    /// An undefined number is logged but still returned. As the callers turn away only Unknown,
    /// such a count is kept and saved again.
    /// </summary>
    private static EGlobalEventType ReadType(int number)
    {
        var type = (EGlobalEventType)number;
        if (!Enum.IsDefined(type))
            Log.Warning($"손상된 이벤트 데이터가 있습니다. (EventType: {number})");
        return type;
    }

    /// <summary>
    /// Logs as well as tests. On true the caller must change nothing and answer with 0 or null.
    /// </summary>
    private static bool IsDamaged(EGlobalEventType type, string text)
    {
        if (type == EGlobalEventType.Unknown)
            Log.Error($"{text} (EventType: {type})");
        return type == EGlobalEventType.Unknown;
    }
}
