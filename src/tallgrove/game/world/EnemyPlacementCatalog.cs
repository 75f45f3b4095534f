/*
 * Maps zone ids to prefab paths in a catalog loaded as a resource, with PathOf as the static way
 * in that loads it and asks TryGetPrefabPath.
 */
namespace Tallgrove.Game;

/// <summary>Which template holds the enemies of each zone.</summary>
public sealed class EnemyPlacementCatalog
{
    public const string RESOURCE_PATH = "World/EnemyPlacement/EnemyPlacementCatalog";

    public sealed class ZoneEntry
    {
        [Set]
        private int _zoneId = 0;

        [Set(IsPath = true)]
        private string _prefabPath = "";

        public int ZoneId => _zoneId;
        public string PrefabPath => _prefabPath;
    }

    [Set]
    private List<ZoneEntry> _zones = [];

    /// <summary>Empty for a zone without enemies.</summary>
    public static string PathOf(int zoneId) =>
        ResourceLoader.Load<EnemyPlacementCatalog>(RESOURCE_PATH) is { } catalog && catalog.TryGetPrefabPath(zoneId, out var path)
            ? path
            : "";

    public bool HasZone => _zones.Count > 0;

    public bool TryGetPrefabPath(int zoneId, out string path)
    {
        // The first entry with the id wins. A missing entry and one with an empty path both end as
        // "" and false, so callers need not tell them apart.
        path = _zones.Find(zone => zone.ZoneId == zoneId)?.PrefabPath ?? "";
        return path != "";
    }
}
