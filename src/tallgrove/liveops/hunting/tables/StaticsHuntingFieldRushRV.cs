/*
 * Reads the parts of a rush from their table, gathers them by group_id and puts each group in
 * order of phase.
 */
namespace Tallgrove.LiveOps;

/// <summary>A part of a rush, in which one animal comes every so many seconds.</summary>
public sealed class HuntingFieldRushRVDef(HuntingFieldRushRVData rawData) : DefBase<HuntingFieldRushRVData>(rawData)
{
    public int GroupId => _rawData.group_id;
    public int Phase => _rawData.phase;
    public int SpawnAmount => _rawData.spawn_amount;
    public float SpawnDuration => _rawData.spawn_duration;
    public float SpawnInterval => _rawData.spawn_interval;
}

/// <summary>
/// Equal phases fall back to ID, which keeps the order the same at each load. Phases 2, 1 and 2
/// with IDs 7, 8 and 5 come out as 8, 5, 7.
/// </summary>
public sealed class HuntingFieldRushRVGroup(IEnumerable<HuntingFieldRushRVDef> defs)
    : DefGroup<HuntingFieldRushRVDef>(defs.OrderBy(static def => def.Phase).ThenBy(static def => def.ID));

public sealed class StaticsHuntingFieldRushRV
    : StaticsBaseWithGroups<StaticsHuntingFieldRushRV, HuntingFieldRushRVDef, HuntingFieldRushRVData, HuntingFieldRushRVGroup>
{
    protected override HuntingFieldRushRVDef GenerateDef(HuntingFieldRushRVData rawData) => new(rawData);

    protected override int GroupOf(HuntingFieldRushRVDef def) => def.GroupId;

    protected override HuntingFieldRushRVGroup GenerateGroup(int groupID, IEnumerable<HuntingFieldRushRVDef> defs) => new(defs);
}
