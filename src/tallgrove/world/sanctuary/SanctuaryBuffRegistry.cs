/*
 * Pairs each static blessing row with its live level, and keeps the pairs by building for lookup
 * and for counting progress. A SanctuaryBuffInfo holds no level itself; it asks getLevel on each
 * read, so a level raised in the save data shows at once. The level picks the upgrade row that
 * gives value, price and duration.
 */
namespace Tallgrove.World;

/// <summary>The blessing of one sanctuary, as far as it has been raised.</summary>
public sealed class SanctuaryBuffInfo(SanctuaryBuffDef buffDef, Func<int, int> getLevel)
{
    private const float DEFAULT_DURATION = 300;

    public int ID => buffDef.ID;
    public int BuildingID => buffDef.BuildingID;
    public ESanctuaryBuffType BuffType => buffDef.BuffType;
    public string NameLocale => buffDef.NameLocaleKey;
    public string DescriptionLocale => buffDef.DescriptionLocaleKey;

    /// <summary>From 0 on; the player reads one more.</summary>
    public int Level => getLevel(buffDef.BuildingID);
    public bool IsMaxLevel => Level >= GetMaxLevel();

    /// <summary>
    /// Levels are indexes into UpgradeGroup: five rows give 4. A missing or empty group gives 0, so
    /// level 0 then already counts as highest.
    /// </summary>
    public int GetMaxLevel() => Math.Max((buffDef.UpgradeGroup?.Count ?? 0) - 1, 0);

    public SanctuaryBuffUpgradeDef? GetBuffUpgradeInfoAtLevel(int level) => buffDef.UpgradeGroup?[Math.Max(level, 0)];

    public SanctuaryBuffUpgradeDef? GetCurrentBuffUpgradeInfo() => GetBuffUpgradeInfoAtLevel(Level);

    /// <summary>None at the highest level.</summary>
    public SanctuaryBuffUpgradeDef? GetNextBuffUpgradeInfo() => GetBuffUpgradeInfoAtLevel(Level + 1);

    /// <summary>
    /// A missing row, or one whose Duration is 0 or less, lasts 300.
    /// </summary>
    public float GetDurationAtLevel(int level) =>
        GetBuffUpgradeInfoAtLevel(level) is { Duration: > 0 } row ? row.Duration : DEFAULT_DURATION;

    public Sprite? LoadThumbnail() => buffDef.LoadThumbnail();
}

/// <summary>All blessings, by the building that gives them. Of two for one building the first counts.</summary>
public sealed class SanctuaryBuffRegistry
{
    private readonly OrderedDictionary<int, SanctuaryBuffInfo> _buffInfos = [];

    public SanctuaryBuffRegistry(Func<int, int> getLevel)
    {
        foreach (var def in StaticsSanctuaryBuff.GetAll())
            if (!_buffInfos.TryAdd(def.BuildingID, new SanctuaryBuffInfo(def, getLevel)))
                Log.Error($"[SanctuaryBuffRegistry] buildingID : {def.BuildingID} has two rows in SanctuaryBuffData: {def.ID} is left out");
    }

    /// <summary>
    /// True as well when there are no blessings, while HasAnyUpgraded is then false.
    /// </summary>
    public bool IsAllMaxLevel => _buffInfos.Values.All(static info => info.IsMaxLevel);
    public bool HasAnyUpgraded => _buffInfos.Values.Any(static info => info.Level > 0);

    /// <summary>
    /// A new list each time, in the order of the static rows.
    /// </summary>
    public List<SanctuaryBuffInfo> GetAll() => [.. _buffInfos.Values];

    public SanctuaryBuffInfo? GetInfoOrNull(int buildingID)
    {
        if (_buffInfos.TryGetValue(buildingID, out var info))
            return info;
        Log.Error($"[SanctuaryBuffRegistry - TryGetInfo] buildingID : {buildingID} 에 대한 버프 정보가 없습니다.");
        return null;
    }
}
