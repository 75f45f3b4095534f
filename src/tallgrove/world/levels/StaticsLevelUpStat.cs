/*
 * Indexes the stat rows by level and returns one through GetByLevel. AddDef keeps _highest in step
 * with the index, and OnGenerateFields resets both together: a stale _highest could point to a
 * level that no longer has a row.
 */
namespace Tallgrove.World;

public sealed class LevelUpStatDef(LevelUpStatData rawData) : DefBase<LevelUpStatData>(rawData)
{
    public int Level => _rawData.level;
    public float Hp => _rawData.hp;
    public float Power => _rawData.power;
    public float Speed => _rawData.speed;
    public float Range => _rawData.range;
    public float Capacity => _rawData.capacity;
}

/// <summary>What the player has at level 1, and what each level adds to that.</summary>
public sealed class StaticsLevelUpStat : StaticsBase<StaticsLevelUpStat, LevelUpStatDef, LevelUpStatData>
{
    private readonly Dictionary<int, LevelUpStatDef> _byLevel = [];
    private int _highest;

    /// <summary>The last one for whom a newer version has let rise higher.</summary>
    public static LevelUpStatDef? GetByLevel(int level)
    {
        // With rows for 1 to 50, level 53 is looked up as 50. Only the top is limited: a level
        // below the first row or in a gap logs a warning and gives null.
        if (Instance._byLevel.TryGetValue(Math.Min(level, Instance._highest), out var def))
            return def;
        Log.Warning($"해당 레벨에 데이터가 존재하지 않습니다. level : {level}");
        return null;
    }

    protected override LevelUpStatDef GenerateDef(LevelUpStatData rawData) => new(rawData);

    protected override void OnGenerateFields()
    {
        _byLevel.Clear();
        _highest = 0;
    }

    protected override void AddDef(LevelUpStatDef def)
    {
        base.AddDef(def);
        // Of two rows for the same level the first stays, without a message.
        _byLevel.TryAdd(def.Level, def);
        _highest = Math.Max(_highest, def.Level);
    }
}
