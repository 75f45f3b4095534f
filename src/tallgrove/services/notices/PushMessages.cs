/*
 * Describes the kinds of phone message in one table and hands out their texts in turn. PushMsgKind
 * holds the table, which gives a type its category, priority, text keys and lifetime.
 * PushMsgContainerByType builds one PushMsgContainer for each row, and its PopMessage finds the
 * container of the type, which then moves its own turn on by one. PushMsgData carries only keys,
 * so words are looked up when Title or Desc is read. PushTypeHelper answers from the same table,
 * so a type without a row has neither a category nor texts.
 */
namespace Tallgrove.Services;

/// <summary>What a message of the phone is about. The numbers are kept.</summary>
public enum EPushMsgType
{
    None = 0,
    ElapsedTime = 10,
    FreeGacha_Platinum = 20,
    FreeGacha_Diamond = 21,
    Hatch = 30,
    Farm_Meat = 40,
    Farm_Amber = 41,
    Farm_EvoStone = 42,
    Farm_MutantMeat = 43,
    HuntingEvent_Goat = 50,
    HuntingEvent_Ptero = 51,
    EggCollectEvent_Common_Start = 60,
    EggCollectEvent_Common_Progress = 61,
    EggCollectEvent_Common_WeekEnd = 62,
    EggCollectEvent_Common_End = 63,
    EggCollectEvent_Easter_Start = 70,
    EggCollectEvent_Easter_Progress = 71,
    EggCollectEvent_Easter_WeekEnd = 72,
    EggCollectEvent_Easter_End = 73,
    EggCollectEvent_Halloween_Start = 80,
    EggCollectEvent_Halloween_Progress = 81,
    EggCollectEvent_Halloween_WeekEnd = 82,
    EggCollectEvent_Halloween_End = 83,
    EggCollectEvent_Christmas_Start = 90,
    EggCollectEvent_Christmas_Progress = 91,
    EggCollectEvent_Christmas_WeekEnd = 92,
    EggCollectEvent_Christmas_End = 93,
    BlackFridayEvent_Start = 100,
    BlackFridayEvent_Progress = 101,
    BlackFridayEvent_EndDay = 102,
    BlackFridayEvent_EndTime = 103,
    /// <summary>
    /// Shares the text keys of BlackFridayEvent_Progress, but uses only the second of them.
    /// </summary>
    BlackFridayEvent_ModestProgress = 104,
    Dispatch_Finish = 110,
}

/// <summary>Messages of one category share a limit.</summary>
public enum EPushType
{
    /// <summary>
    /// ConvertToCategory answers this for a type without a row. No row of the table uses it.
    /// </summary>
    None = 0,
    ElapsedTime = 10,
    FreeGacha = 20,
    Hatch = 30,
    Farm = 40,
    HuntingEvent = 50,
    EggCollectEvent = 60,
    /// <summary>
    /// The number does not follow from that of the message type: Black Friday messages start at 100
    /// there and belong to 70 here, as Dispatch_Finish goes from 110 to 80. Take the category from
    /// the table and do not round the type down.
    /// </summary>
    SaleEvent = 70,
    Dispatch = 80,
}

/// <param name="Priority">The smallest is planned first, and keeps others at a distance.</param>
/// <param name="Texts">Its texts are PUSH_[Texts]_TITLE_1 and _DESC_1 and so on; a single one has no number.</param>
/// <param name="First">The number of the first.</param>
/// <param name="Hours">For so long it is true. 0: it calls whoever is away, and means nothing to who is there.</param>
internal sealed record PushMsgKind(
    EPushMsgType Type,
    EPushType Category,
    int Priority,
    string Texts,
    int Count,
    int First = 1,
    double Hours = double.PositiveInfinity
)
{
    /// <summary>
    /// A type can be sent only if it has a row here. ToDictionary throws on a type that is listed
    /// twice, and as this is a static field, the first use of PushMsgKind would then fail. A row
    /// without Hours stays true for ever, as the default is infinity.
    /// </summary>
    private static readonly Dictionary<EPushMsgType, PushMsgKind> s_all = new PushMsgKind[]
    {
        new(EPushMsgType.ElapsedTime, EPushType.ElapsedTime, 4, "TIME", 12, Hours: 0),
        new(EPushMsgType.FreeGacha_Platinum, EPushType.FreeGacha, 1, "GACHA_PL", 3),
        new(EPushMsgType.FreeGacha_Diamond, EPushType.FreeGacha, 1, "GACHA_DIA", 3),
        new(EPushMsgType.Hatch, EPushType.Hatch, 2, "HATCH", 5),
        new(EPushMsgType.Farm_Meat, EPushType.Farm, 3, "FARM_MEAT", 5),
        new(EPushMsgType.Farm_Amber, EPushType.Farm, 3, "FARM_AMBER", 5),
        new(EPushMsgType.Farm_EvoStone, EPushType.Farm, 3, "FARM_EVO_STONE", 5),
        new(EPushMsgType.Farm_MutantMeat, EPushType.Farm, 3, "FARM_MUTANT_MEAT", 5),
        new(EPushMsgType.HuntingEvent_Goat, EPushType.HuntingEvent, 3, "HUNTING_EVENT_GOAT", 2, Hours: 1),
        new(EPushMsgType.HuntingEvent_Ptero, EPushType.HuntingEvent, 3, "HUNTING_EVENT_PTERO", 2, Hours: 1),
        new(EPushMsgType.EggCollectEvent_Common_Start, EPushType.EggCollectEvent, 1, "EVENT_EC_START", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Common_Progress, EPushType.EggCollectEvent, 1, "EVENT_EC", 3, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Common_WeekEnd, EPushType.EggCollectEvent, 1, "EVENT_EC_WEEK_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Common_End, EPushType.EggCollectEvent, 1, "EVENT_EC_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Easter_Start, EPushType.EggCollectEvent, 1, "EVENT_EC_EASTER_START", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Easter_Progress, EPushType.EggCollectEvent, 1, "EVENT_EC_EASTER", 3, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Easter_WeekEnd, EPushType.EggCollectEvent, 1, "EVENT_EC_EASTER_WEEK_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Easter_End, EPushType.EggCollectEvent, 1, "EVENT_EC_EASTER_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Halloween_Start, EPushType.EggCollectEvent, 1, "EVENT_EC_HALLOWEEN_START", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Halloween_Progress, EPushType.EggCollectEvent, 1, "EVENT_EC_HALLOWEEN", 3, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Halloween_WeekEnd, EPushType.EggCollectEvent, 1, "EVENT_EC_HALLOWEEN_WEEK_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Halloween_End, EPushType.EggCollectEvent, 1, "EVENT_EC_HALLOWEEN_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Christmas_Start, EPushType.EggCollectEvent, 1, "EVENT_EC_CHRISTMAS_START", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Christmas_Progress, EPushType.EggCollectEvent, 1, "EVENT_EC_CHRISTMAS", 3, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Christmas_WeekEnd, EPushType.EggCollectEvent, 1, "EVENT_EC_CHRISTMAS_WEEK_END", 1, Hours: 24),
        new(EPushMsgType.EggCollectEvent_Christmas_End, EPushType.EggCollectEvent, 1, "EVENT_EC_CHRISTMAS_END", 1, Hours: 24),
        new(EPushMsgType.BlackFridayEvent_Start, EPushType.SaleEvent, 1, "EVENT_BLACK_FRIDAY_START", 1, Hours: 24),
        new(EPushMsgType.BlackFridayEvent_Progress, EPushType.SaleEvent, 1, "EVENT_BLACK_FRIDAY", 2, Hours: 24),
        new(EPushMsgType.BlackFridayEvent_ModestProgress, EPushType.SaleEvent, 1, "EVENT_BLACK_FRIDAY", 1, First: 2, Hours: 24),
        new(EPushMsgType.BlackFridayEvent_EndDay, EPushType.SaleEvent, 1, "EVENT_BLACK_FRIDAY_END_DAY", 1, Hours: 12),
        new(EPushMsgType.BlackFridayEvent_EndTime, EPushType.SaleEvent, 1, "EVENT_BLACK_FRIDAY_END_TIME", 1, Hours: 3),
        new(EPushMsgType.Dispatch_Finish, EPushType.Dispatch, 3, "DISPATCH_FINISH", 3),
    }.ToDictionary(static kind => kind.Type);

    public static IReadOnlyCollection<PushMsgKind> All => s_all.Values;

    /// <summary>None for a type that nobody may send.</summary>
    public static PushMsgKind? Of(EPushMsgType type) => s_all.GetValueOrDefault(type);

    /// <summary>
    /// Makes a new container on each call, with its own turn. The places run from First for Count
    /// steps, so HATCH with 5 gets _1 to _5.
    /// </summary>
    public PushMsgContainer CreateContainer() =>
        new(
            Enumerable
                .Range(First, Count)
                .Select(place =>
                {
                    // Only First 1 with Count 1 adds up to 2 and goes without a number, as in
                    // PUSH_EVENT_EC_START_TITLE. First 1 with Count 2 gives 3, hence _1 and _2.
                    // First 2 with Count 1 gives 3 as well, so the modest Black Friday message
                    // keeps its _2 although it is a single text.
                    var number = First + Count > 2 ? $"_{place}" : "";
                    return new PushMsgData($"PUSH_{Texts}_TITLE{number}", $"PUSH_{Texts}_DESC{number}");
                })
        );
}

public static class PushTypeHelper
{
    public static EPushType ConvertToCategory(EPushMsgType type)
    {
        // A type without a row, such as None, is logged and answered with EPushType.None. Nothing
        // is thrown.
        if (PushMsgKind.Of(type) is { } kind)
            return kind.Category;
        Log.Error("해당 타입의 구현이 되어 있지 않습니다.");
        return EPushType.None;
    }
}

/// <summary>One text, in the language of the moment in which it is read.</summary>
public sealed record PushMsgData(string TitleKey, string DescKey)
{
    public string Title => TitleKey.Locale();
    public string Desc => DescKey.Locale();
}

/// <summary>The texts of one type. One after another is taken, so that none comes twice in a row.</summary>
public sealed class PushMsgContainer(IEnumerable<PushMsgData> msgDatas)
{
    /// <summary>
    /// A list of its own: the keys are made once, here, and Shuffle changes the order of this list
    /// and not that of the caller.
    /// </summary>
    private readonly List<PushMsgData> _msgDatas = [.. msgDatas];
    /// <summary>
    /// The place of the next text. After the last one it equals the count, until the next call sets
    /// it back.
    /// </summary>
    private int _popIdx;

    /// <summary>Whose turn it is stays.</summary>
    public void Shuffle() => _msgDatas.Shuffle();

    /// <summary>
    /// Three texts come as 0, 1, 2 and then 0 again. A container with a single text gives that one
    /// on each call.
    /// </summary>
    public PushMsgData? PopMessage()
    {
        // Must come before the wrap below, which would set the place to 0 and then read from an
        // empty list.
        if (_msgDatas.Count == 0)
        {
            Log.Error("유효하지 않는 메시지 컨테이너입니다.");
            return null;
        }
        if (_popIdx >= _msgDatas.Count)
            _popIdx = 0;
        return _msgDatas[_popIdx++];
    }
}

/// <summary>All texts there are.</summary>
public sealed class PushMsgContainerByType
{
    /// <summary>
    /// Built together with the instance, one container for each row of the table. The turns live in
    /// these containers, so two instances count apart from each other.
    /// </summary>
    private readonly Dictionary<EPushMsgType, PushMsgContainer> _containerSetByType = PushMsgKind.All.ToDictionary(
        static kind => kind.Type,
        static kind => kind.CreateContainer()
    );

    /// <summary>
    /// Mixes texts only within their own type.
    /// </summary>
    public void Shuffle()
    {
        foreach (var container in _containerSetByType.Values)
            container.Shuffle();
    }

    /// <summary>
    /// None for a type without a row, after an error in the log, so callers must be ready for null.
    /// </summary>
    public PushMsgData? PopMessage(EPushMsgType type)
    {
        if (_containerSetByType.TryGetValue(type, out var container))
            return container.PopMessage();
        Log.Error($"유효하지 않는 타입({type})입니다.");
        return null;
    }
}
