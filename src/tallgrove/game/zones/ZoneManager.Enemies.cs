namespace Tallgrove.Game;

public sealed partial class ZoneManager
{
    /// <summary>One for each zone of the scene that has enemies. Again they do nothing.</summary>
    public static IEnumerable<Action> EnemyPlacements =>
        SceneObject
            .FindAll<Zone>()
            .Where(static zone => EnemyPlacementCatalog.PathOf(zone.ID) != "")
            .Select(static zone => (Action)(() => zone.LoadEnemyPlacement(EnemyPlacementCatalog.PathOf(zone.ID))));

    /// <summary>Puts the enemies into the zones of the scene, before the zones are registered.</summary>
    public static void LoadEnemyPlacement()
    {
        foreach (var place in EnemyPlacements)
            place();
    }
}
