/*
 * Holds the chapter rows and an index by order, through which ChapterLoader finds the prefab to
 * load.
 */
namespace Tallgrove.Game;

public sealed class ChapterDef(ChapterData rawData) : DefBase<ChapterData>(rawData)
{
    public int Order => _rawData.order;
    public int OpeningCutsceneId => _rawData.opening_cutscene_id;
    public string WorldPrefabPath => _rawData.world_prefab_path;
}

public sealed class StaticsChapter : StaticsBase<StaticsChapter, ChapterDef, ChapterData>
{
    private readonly Dictionary<int, ChapterDef> _dictByOrder = [];

    /// <summary>
    /// Null when no row has this order; the caller has to check.
    /// </summary>
    public static ChapterDef? GetByOrder(int order) => Instance._dictByOrder.GetValueOrDefault(order);

    protected override ChapterDef GenerateDef(ChapterData rawData) => new(rawData);

    protected override void OnGenerateFields() => _dictByOrder.Clear();

    protected override bool OnInit()
    {
        // The first row keeps its order. A later one with the same order is logged and left out of
        // the index, and loading still succeeds.
        foreach (var chapter in OnGetAll(DataBase.TYPE_BY.ID))
            if (!_dictByOrder.TryAdd(chapter.Order, chapter))
                Log.Error($"ChapterData {chapter.ID}: another row has order {chapter.Order} too");
        return true;
    }
}
