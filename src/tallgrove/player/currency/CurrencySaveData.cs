/*
 * Holds the balances by currency and turns them into JSON and back. OnSave writes the valid
 * segments, and OnLoad rebuilds the dictionary from them, or from the old file when there is no
 * document of version 1 or later. The account gets types and amounts as two lists matched by
 * position. What comes back from it is written to the old file and not to the dictionary, so it
 * reaches the balances only when LoadBackwardCompatibleData reads that file.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Player;

/// <summary>One balance: never below zero, and never beyond the largest number.</summary>
public sealed class CurrencySaveSegment : SaveSegment
{
    internal const string KEY_CURRENCY_TYPE = "ct";
    internal const string KEY_CURRENCY_AMOUNT = "ca";

    public ECurrencyType CurrencyTypeEnum { get; private set; } = ECurrencyType.Unknown;
    public int Amount { get; private set; }
    public bool IsValid => CurrencyTypeEnum != ECurrencyType.Unknown;

    public CurrencySaveSegment(ECurrencyType type, int amount)
    {
        // An Unknown type leaves the segment invalid with an amount of 0, and Valid then keeps it
        // out of saves and account lists.
        if (type == ECurrencyType.Unknown)
        {
            Log.Error("올바른 타입을 매개변수로 전달하지 않았습니다.");
            return;
        }
        CurrencyTypeEnum = type;
        SetAmount(amount);
    }

    public CurrencySaveSegment(JsonNode? node) => Load(node);

    public void SetAmount(int amount) => Amount = Math.Max(amount, 0);

    /// <summary>
    /// A negative amount spends: 30 with -50 added gives -20, which SetAmount raises to 0.
    /// </summary>
    public void AddAmount(int amount) => SetAmount(MathUtil.Sum(Amount, amount));

    public override JsonNode Save() => new JsonObject { [KEY_CURRENCY_TYPE] = (int)CurrencyTypeEnum, [KEY_CURRENCY_AMOUNT] = Amount };

    public override void Load(JsonNode? node)
    {
        if (node is null)
            return;
        // Without a type key the segment stays Unknown, its amount is not read, and OnLoad drops
        // it.
        CurrencyTypeEnum = (ECurrencyType)node.Int(KEY_CURRENCY_TYPE, (int)ECurrencyType.Unknown);
        if (IsValid)
            Amount = node.Int(KEY_CURRENCY_AMOUNT);
    }
}

/// <summary>All balances. The player's account gets them as two lists, which come back through the file of earlier versions.</summary>
public sealed class CurrencySaveData : SaveDataBase
{
    private const string KEY_SEGMENTS = "cs";
    private const string ACC_CURRENCY_TYPES = "cm_t";
    private const string ACC_CURRENCY_AMOUNTS = "cm_a";
    private const string OLD_FILE_NAME = "tgv_c_cm";

    private readonly Dictionary<ECurrencyType, CurrencySaveSegment> _segments = [];

    public override string Filename => "currency";
    public override int Version => 1;
    public override bool UseAutoSyncForAccount => true;
    public IEnumerable<ECurrencyType> SegmentKeys => _segments.Keys;

    /// <summary>
    /// Reading creates no segment, so asking for a currency never held does not add it to
    /// SegmentKeys. Adding or setting an amount does.
    /// </summary>
    public int GetCurrencyAmount(ECurrencyType type) => _segments.TryGetValue(type, out var segment) ? segment.Amount : 0;

    public void AddCurrencyAmount(ECurrencyType type, int amount) => Segment(type).AddAmount(amount);

    public void SetCurrencyAmount(ECurrencyType type, int amount) => Segment(type).SetAmount(amount);

    public override void RegistAccountListener()
    {
        HearAccount<List<int>>(ACC_CURRENCY_TYPES, Acc_FetchCurrencyTypes);
        HearAccount<List<int>>(ACC_CURRENCY_AMOUNTS, Acc_FetchCurrencyValues);
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Both lists must come from the same sequence with no change in between, because the entry
        // at one position in the first belongs to the same position in the second.
        CloudValues.Update(ACC_CURRENCY_TYPES, (List<int>)[.. Valid.Select(static segment => (int)segment.CurrencyTypeEnum)]);
        CloudValues.Update(ACC_CURRENCY_AMOUNTS, (List<int>)[.. Valid.Select(static segment => segment.Amount)]);
    }

    protected override void OnSave(JsonObject node) => node[KEY_SEGMENTS] = SaveSegment.SaveAll(Valid);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Loading replaces the balances and does not merge, so whatever was in memory is gone even
        // if the document turns out empty.
        _segments.Clear();
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatibleData();
            return;
        }
        // When a currency stands twice in the document, the later entry wins.
        foreach (var element in node.Array(KEY_SEGMENTS).OfType<JsonObject>())
            if (new CurrencySaveSegment(element) is { IsValid: true } segment)
                _segments[segment.CurrencyTypeEnum] = segment;
    }

    private IEnumerable<CurrencySaveSegment> Valid => _segments.Values.Where(static segment => segment.IsValid);

    private CurrencySaveSegment Segment(ECurrencyType type) => _segments.GetOrAdd(type, static key => new CurrencySaveSegment(key, 0));

    private void LoadBackwardCompatibleData()
    {
        foreach (var element in ReadOldFile(nameof(LoadBackwardCompatibleData)).OfType<JsonObject>())
        {
            var typeInt = element.Int(CurrencySaveSegment.KEY_CURRENCY_TYPE);
            var type = (ECurrencyType)typeInt;
            // Numbers outside the enum are logged and skipped. Of two entries for one currency the
            // first is kept, because TryAdd does not overwrite.
            if (!Enum.IsDefined(type))
                Log.Error($"지원하지 않는 재화 타입 발견. typeInt: {typeInt}");
            else if (type != ECurrencyType.Unknown)
                _segments.TryAdd(type, new CurrencySaveSegment(type, element.Int(CurrencySaveSegment.KEY_CURRENCY_AMOUNT)));
        }
    }

    private void Acc_FetchCurrencyTypes(List<int> types) => Acc_WriteListToLocal(CurrencySaveSegment.KEY_CURRENCY_TYPE, types);

    private void Acc_FetchCurrencyValues(List<int> amounts) => Acc_WriteListToLocal(CurrencySaveSegment.KEY_CURRENCY_AMOUNT, amounts);

    /// <summary>Both lists fill the same objects, whichever comes first.</summary>
    private static void Acc_WriteListToLocal(string key, List<int> values)
    {
        var root = ReadOldFile(nameof(Acc_WriteListToLocal));
        for (var i = 0; i < values.Count; i++)
        {
            // The array grows by one whenever the index reaches its end: with 1 element and 3
            // values, the first is filled in and two are appended. Elements beyond the last value
            // stay as they are. The cast chooses Add for a JsonNode over the generic one.
            if (i == root.Count)
                root.Add((JsonNode)new JsonObject());
            // An entry that is no object cannot take a key, so an empty object replaces it.
            if (root[i] is not JsonObject element)
                root[i] = element = [];
            element[key] = values[i];
        }
        // Saved after each list, so that the callback for the other list finds these keys in the
        // file and adds its own beside them.
        FileSaveUtil.Save(OLD_FILE_NAME, root.ToJsonString());
    }

    private static JsonArray ReadOldFile(string function) =>
        SaveDataJsonReader.ReadOldList(OLD_FILE_NAME, $"{nameof(CurrencySaveData)} - {function}");
}
