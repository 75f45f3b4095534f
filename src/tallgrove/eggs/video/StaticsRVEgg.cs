namespace Tallgrove.Eggs;

/// <summary>How often a golden egg comes in one chapter, how long it stays, and which row of eggs it follows.</summary>
public sealed class RVEggDef(RVEggData rawData) : DefBase<RVEggData>(rawData)
{
    public int GroupID => _rawData.ab_group;
    public int Chapter => _rawData.chapter;

    /// <summary>Seconds from the end of one to the beginning of the next.</summary>
    public int SpawnInterval => _rawData.spawn_interval;
    public int SpawnRepeatIndex => _rawData.spawn_repeat_index;

    /// <summary>Seconds of play.</summary>
    public int EggExpireTime => _rawData.egg_expire_time;
    public RVEggSpawnGroup? SpawnGroup { get; private set; }

    public override void ExcutePostProcessing() => SpawnGroup = StaticsRVEggSpawn.GetGroup(_rawData.spawn_group_id);
}

/// <summary>The chapters' eggs as long as nothing else is going on, or during one event.</summary>
public sealed class RVEggGroup(int groupID, IEnumerable<RVEggDef> defs)
{
    private readonly List<RVEggDef> _list = [.. defs.OrderBy(static def => def.Chapter).ThenBy(static def => def.ID)];

    public int GroupID => groupID;
    public int Count => _list.Count;

    public RVEggDef? GetFromChapter(int chapter) => _list.Find(def => def.Chapter == chapter);
}

public sealed class StaticsRVEgg : StaticsBaseWithGroups<StaticsRVEgg, RVEggDef, RVEggData, RVEggGroup>
{
    protected override RVEggDef GenerateDef(RVEggData rawData) => new(rawData);

    protected override int GroupOf(RVEggDef def) => def.GroupID;

    protected override RVEggGroup GenerateGroup(int groupID, IEnumerable<RVEggDef> defs) => new(groupID, defs);
}

public sealed class RVEggSpawnDef(RVEggSpawnData rawData) : DefBase<RVEggSpawnData>(rawData)
{
    public int GroupID => _rawData.spawn_group;
    public GachaEggDef? EggDef { get; private set; }

    public override void ExcutePostProcessing() => EggDef = StaticsGachaEgg.Get(_rawData.egg_id);
}

/// <summary>Eggs that come one after another.</summary>
public sealed class RVEggSpawnGroup(int groupID, IEnumerable<RVEggSpawnDef> defs)
{
    private readonly List<RVEggSpawnDef> _list = [.. defs.OrderBy(static def => def.ID)];

    public int GroupID => groupID;
    public int Count => _list.Count;
    public RVEggSpawnDef? this[int index] => index >= 0 && index < _list.Count ? _list[index] : null;
}

public sealed class StaticsRVEggSpawn : StaticsBaseWithGroups<StaticsRVEggSpawn, RVEggSpawnDef, RVEggSpawnData, RVEggSpawnGroup>
{
    protected override RVEggSpawnDef GenerateDef(RVEggSpawnData rawData) => new(rawData);

    protected override int GroupOf(RVEggSpawnDef def) => def.GroupID;

    protected override RVEggSpawnGroup GenerateGroup(int groupID, IEnumerable<RVEggSpawnDef> defs) => new(groupID, defs);
}
