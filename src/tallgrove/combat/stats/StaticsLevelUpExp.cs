/*
 * Looks up how much experience a level takes, with the rows split by group. GroupOf names the
 * group of a row, GenerateGroup builds a LevelUpExpGroup from its rows, and the static methods ask
 * that group by level. A missing group or level gives -1, so callers must check for it before
 * using the number as a cost.
 */
namespace Tallgrove.Combat;

public sealed class LevelUpExpDef(LevelUpData_Exp rawData) : DefBase<LevelUpData_Exp>(rawData)
{
    public int GroupID => _rawData.group;
    public int Level => _rawData.level;
    public int RequireExp => _rawData.require_exp;
}

/// <summary>The experience that each level takes, for one group of players.</summary>
public sealed class LevelUpExpGroup
{
    private readonly Dictionary<int, LevelUpExpDef> _defByLevel = [];

    /// <summary>
    /// Stays -1 for a group without rows; gaps between levels do not lower it.
    /// </summary>
    public int MaxLevel { get; private set; } = -1;

    public LevelUpExpGroup(IEnumerable<LevelUpExpDef> defs)
    {
        foreach (var def in defs)
        {
            // The first row of a level wins; a repeated one is logged and dropped.
            if (!_defByLevel.TryAdd(def.Level, def))
                Log.Error(
                    $"[{nameof(StaticsLevelUpExp)} - LevelUpExpGroup] Duplicate level: {def.Level} in group: {def.GroupID} existingDef: {_defByLevel[def.Level].ID} newDef: {def.ID}"
                );
            MaxLevel = Math.Max(MaxLevel, def.Level);
        }
    }

    public int GetRequireExp(int level) => _defByLevel.TryGetValue(level, out var def) ? def.RequireExp : -1;
}

public sealed class StaticsLevelUpExp : StaticsBaseWithGroups<StaticsLevelUpExp, LevelUpExpDef, LevelUpData_Exp, LevelUpExpGroup>
{
    public static int GetMaxLevel(int groupID) => GetGroup(groupID)?.MaxLevel ?? -1;

    public static int GetRequireExp(int groupID, int level) => GetGroup(groupID)?.GetRequireExp(level) ?? -1;

    protected override LevelUpExpDef GenerateDef(LevelUpData_Exp rawData) => new(rawData);

    protected override int GroupOf(LevelUpExpDef def) => def.GroupID;

    protected override LevelUpExpGroup GenerateGroup(int groupID, IEnumerable<LevelUpExpDef> defs) => new(defs);
}
