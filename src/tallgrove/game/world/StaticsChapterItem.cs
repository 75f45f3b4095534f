/*
 * Indexes the chapter items by type and slot, so one can be found without its id. OnGenerateFields
 * empties the index and OnInit fills it from all definitions, while GetByTypeAndIndex returns null
 * for a pair that is not in it.
 */
namespace Tallgrove.Game;

public enum EChapterItemType
{
    Undefined = -1,
    Runestone = 1,
    Essence = 2,
}

public sealed class ChapterItemDef(ChapterItemData rawData) : DefBase<ChapterItemData>(rawData)
{
    public int Chapter => _rawData.chapter;

    /// <summary>Its slot in the place, from 0 on.</summary>
    public int Index => _rawData.index;
    /// <summary>
    /// The cast accepts any number, so OnInit checks the result before it indexes the item.
    /// </summary>
    public EChapterItemType ItemType => (EChapterItemType)_rawData.type;
}

public sealed class StaticsChapterItem : StaticsBase<StaticsChapterItem, ChapterItemDef, ChapterItemData>
{
    private readonly Dictionary<(EChapterItemType, int), ChapterItemDef> _byTypeAndIndex = [];

    public static ChapterItemDef? GetByTypeAndIndex(EChapterItemType type, int index) =>
        Instance._byTypeAndIndex.GetValueOrDefault((type, index));

    protected override ChapterItemDef GenerateDef(ChapterItemData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byTypeAndIndex.Clear();

    protected override bool OnInit()
    {
        // An undefined type is logged and left out. If two items share a type and index, the first
        // keeps the place and the second is logged.
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
            if (!Enum.IsDefined(def.ItemType))
                Log.Error($"정의되지 않은 챕터 아이템 타입입니다. (ID: {def.ID}, type: {def.RawData.type})");
            else if (!_byTypeAndIndex.TryAdd((def.ItemType, def.Index), def))
                Log.Error($"[StaticsChapterItem] type({def.ItemType}) index({def.Index})가 중복입니다. ID: {def.ID}");
        // Bad rows do not fail the loading; they are only missing from the index.
        return true;
    }
}
