/*
 * Tells how large player and allies look, and how far the camera stands, for a chapter and the
 * stage reached in it. OnInit groups the rows by chapter and sorts them by stage, and GetNearDef
 * relies on that order.
 */
namespace Tallgrove.Game;

public sealed class ChapterPlayerViewDef(ChapterPlayerViewData rawData) : DefBase<ChapterPlayerViewData>(rawData)
{
    public int Chapter => _rawData.chapter;
    public int Stage => _rawData.stage;
    public float ModelScaleFactor => _rawData.model_scale_factor;
    public float AllyModelScaleFactor => _rawData.ally_model_scale_factor;
    public float EffectScaleFactor => _rawData.effect_scale_factor;
    public float CamTrakerRadius => _rawData.cam_traker_radius;
    public float CamTrackerRadiusOnMove => _rawData.cam_tracker_radius_on_move;
    public float PlayerScale => ModelScaleFactor * CharacterModel.MODEL_SCALE_FACTOR;
    /// <summary>
    /// An empty path means no material of its own, and gives null.
    /// </summary>
    public Material? ModelMaterial =>
        _rawData.material_path == "" ? null : SimpleResourcePool<Material>.GetResource(_rawData.material_path);
}

/// <summary>How large all look, and from how far one sees them, in each zone.</summary>
public sealed class StaticsChapterPlayerView : StaticsBase<StaticsChapterPlayerView, ChapterPlayerViewDef, ChapterPlayerViewData>
{
    private readonly Dictionary<int, List<ChapterPlayerViewDef>> _byChapter = [];

    public static ChapterPlayerViewDef? GetCurrentDef() => GetNearDef(Game.Chapter.CurrentChapter, StageHelper.GetMaxZoneId());

    /// <summary>The row of that stage, or else the nearest before it.</summary>
    public static ChapterPlayerViewDef? GetNearDef(int chapterID, int maxStage)
    {
        if (Instance._byChapter.TryGetValue(chapterID, out var defs))
        {
            // A group has at least one row, so defs[0] exists. With stages 1, 4 and 7 and a
            // maxStage of 5, the loop passes 1, stops changing at 4 and returns it; with maxStage
            // 0 the first row serves although its stage is later.
            var nearest = defs[0];
            foreach (var def in defs)
                nearest = def.Stage <= maxStage ? def : nearest;
            return nearest;
        }
        Log.Error($"초기화를 수행하지 않았습니다. {chapterID} 시트를 확인해주세요.");
        return null;
    }

    protected override ChapterPlayerViewDef GenerateDef(ChapterPlayerViewData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byChapter.Clear();

    protected override bool OnInit()
    {
        // Of two rows with the same stage the first is kept, without a message.
        foreach (var chapter in OnGetAll(DataBase.TYPE_BY.ID).GroupBy(static def => def.Chapter))
            _byChapter[chapter.Key] = [.. chapter.DistinctBy(static def => def.Stage).OrderBy(static def => def.Stage)];
        return true;
    }
}
