/*
 * Waits until the program is loaded and then copies the prefab of the chapter with this order into
 * the scene, unless a Chapter is there already. Its own object goes once a chapter stands; after a
 * failure it stays.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>Brings the chapter's world into a scene that has none.</summary>
public sealed class ChapterLoader : BehaviourBase
{
    [Set]
    private int _order = 1;

    protected override void OnStart() => StartRoutine(Co_Load());

    private IEnumerator Co_Load()
    {
        while (!ProgramLoader.IsLoaded)
            yield return null;
        if (SceneObject.Find<Chapter>().Exists() || TryMake())
            Object.Destroy();
    }

    private bool TryMake()
    {
        // Row, path and template are checked in turn, so the log names the first that is missing.
        if (StaticsChapter.GetByOrder(_order) is not { } chapterDef)
            Log.Error($"[ChapterLoader] ChapterDef is null! / id: {_order}");
        else if (chapterDef.WorldPrefabPath == "")
            Log.Error($"[ChapterLoader] WorldPrefabPath is null! / id: {_order}");
        else if (Assets.Load<SceneObject>(chapterDef.WorldPrefabPath) is not { } template)
            Log.Error($"[ChapterLoader] Prefab is null! / path: {chapterDef.WorldPrefabPath}");
        else
        {
            template.Copy();
            return true;
        }
        return false;
    }
}
