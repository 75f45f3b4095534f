/*
 * Makes the cave from its prefab on demand and passes calls on to it. Before Init succeeds, or
 * after Release, Show and Hide do nothing and the positions are an empty list.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Keeps the cave far away from the chapter.</summary>
public sealed class AllyCaveViewController
{
    private const string CAVE_PREFAB_PATH = "GameManager/AllyCaveController";
    private static readonly Vector3 CAVE_POSITION = new(15000);

    private CaveController? _caveController;

    /// <summary>
    /// Can be called again: a cave that still exists is kept and counts as success.
    /// </summary>
    public bool Init()
    {
        if (_caveController.Exists())
            return true;
        if (!Overlay.Make<CaveController>(CAVE_PREFAB_PATH).Exists(out _caveController))
        {
            Log.Error($"[AllyCaveViewController] Cave prefab을 찾을 수 없습니다. path={CAVE_PREFAB_PATH}");
            return false;
        }
        _caveController.Object.Position = CAVE_POSITION;
        _caveController.Init();
        return true;
    }

    public void Release()
    {
        if (!_caveController.Exists())
            return;
        // Must come before Destroy, since it takes the cave's handlers off the manager's static
        // events.
        _caveController.Release();
        _caveController.Object.Destroy();
    }

    public void Show() => _caveController.Alive()?.Show();

    public void Hide() => _caveController.Alive()?.Hide();

    public List<Vector2> GetSlotViewportPositions() => _caveController.Alive()?.GetSlotViewportPositions() ?? [];
}
