namespace Tallgrove.Combat;

public sealed class EnemyResourceDef(EnemyResourceData rawData) : DefBase<EnemyResourceData>(rawData)
{
    public EEnemyType EnemyType { get; } = EnumExtension.Parse(rawData.type, EEnemyType.Unknown);
    public string PrefabPath => _rawData.prefab_path;
    public string ThumbnailPath => _rawData.thumbnail_path;
}

/// <summary>Where the templates of those enemies lie that come and go.</summary>
public sealed class StaticsEnemyResource : StaticsBase<StaticsEnemyResource, EnemyResourceDef, EnemyResourceData>
{
    public static EnemyResourceDef? GetDataByType(EEnemyType type) => GetAll().FirstOrDefault(def => def.EnemyType == type);

    protected override EnemyResourceDef GenerateDef(EnemyResourceData rawData) => new(rawData);
}

/// <summary>What the whole field shares.</summary>
public sealed class WorldConfig
{
    [Set]
    private Material? _enemyDieMat = null;

    public static WorldConfig? _Instance => Assets.Load<WorldConfig>(nameof(WorldConfig));

    /// <summary>Over whoever has just been beaten.</summary>
    public static Material? GetEnemyDieMat() => _Instance?._enemyDieMat;
}
