namespace Tallgrove.Game;

public sealed partial class ZoneManager
{
    /// <summary>Puts the enemies into the zones of the scene, before the zones are registered.</summary>
    public static void LoadEnemyPlacement()
    {
        if (ResourceLoader.Load<EnemyPlacementCatalog>(EnemyPlacementCatalog.RESOURCE_PATH) is not { } catalog)
            return;
        foreach (var zone in SceneObject.FindAll<Zone>())
            if (catalog.TryGetPrefabPath(zone.ID, out var path))
                zone.LoadEnemyPlacement(path);
    }
}
