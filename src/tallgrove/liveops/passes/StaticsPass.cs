/*
 * Turns raw table rows into typed definitions and gathers the presents of a pass into one group.
 * StaticsPass makes a PassDef from a row, GroupOf names its group, and GenerateGroup builds a
 * PassGroup from the rows that share the id. PassABGroupDef then tells which group id each
 * permanent pass uses. Rows with a wrong type are logged but stay in.
 */
namespace Tallgrove.LiveOps;

public enum EPassType
{
    Unknown = 0,
    Battle = 1,
    Evolution = 2,
    Amber = 3,
    Egg = 101,
    Easter = 102,
    Meteor = 103,
    Halloween = 104,
    Christmas = 105,
    Awakening = 111,
}

/// <summary>A present of a pass: its step and stage, and whether it lies in the free row.</summary>
public sealed class PassDef : DefBase<PassData>
{
    public EPassType PassTypeEnum { get; }
    public int GroupID => _rawData.group_id;
    public int Step => _rawData.step;
    public int UnlockLevel => _rawData.unlock_level;
    public int RewardIconSubinfo => _rawData.reward_icon_subinfo;
    public int SlotColor => _rawData.slot_color;

    /// <summary>Opens the second row of the step.</summary>
    public int ProductId => _rawData.product_id;
    public bool Paid => _rawData.paid;
    public RewardInfo RewardInfo => _rawData.RewardInfo;

    public PassDef(PassData rawData)
        : base(rawData)
    {
        // A value that fits no member becomes Unknown; the row is kept and only a warning is
        // written.
        PassTypeEnum = EnumExtension.Find(rawData.pass_type, EPassType.Unknown);
        if (PassTypeEnum == EPassType.Unknown)
            Log.Warning($"잘못된 패스 타입 값({rawData.pass_type})입니다. id={rawData.id}");
    }
}

/// <summary>All presents of one pass.</summary>
public sealed class PassGroup : DefGroup<PassDef>
{
    public int GroupID { get; }
    public EPassType PassTypeEnum { get; }
    public int MaxUnlockLevel { get; }

    public PassGroup(int groupID, IEnumerable<PassDef> defs)
        : base(defs)
    {
        GroupID = groupID;
        // The first row decides the type for the group. An empty group gets Unknown, and its
        // MaxUnlockLevel stays 0.
        PassTypeEnum = this[0]?.PassTypeEnum ?? EPassType.Unknown;
        foreach (var def in this)
        {
            // Rows need not be sorted: levels 5, 20 and 10 give 20.
            MaxUnlockLevel = Math.Max(MaxUnlockLevel, def.UnlockLevel);
            // A row of another type still counts in the group and in MaxUnlockLevel.
            if (def.PassTypeEnum != PassTypeEnum)
                Log.Error(
                    $"[PassGroup] group_id({groupID})에 pass_type이 섞여 있습니다. {PassTypeEnum} vs {def.PassTypeEnum} (id={def.ID})"
                );
        }
    }
}

public sealed class StaticsPass : StaticsBaseWithGroups<StaticsPass, PassDef, PassData, PassGroup>
{
    protected override PassDef GenerateDef(PassData rawData) => new(rawData);

    protected override int GroupOf(PassDef def) => def.GroupID;

    protected override PassGroup GenerateGroup(int groupID, IEnumerable<PassDef> defs) => new(groupID, defs);
}

/// <summary>Which presents the three permanent passes hold.</summary>
public sealed class PassABGroupDef(PassABGroupData rawData) : DefBase<PassABGroupData>(rawData)
{
    public int BattlePassGroupID => _rawData.battle_pass_group;
    public int EvolutionPassGroupID => _rawData.evolution_pass_group;
    public int AmberPassGroupID => _rawData.amber_pass_group;
}

public sealed class StaticsPassABGroup : StaticsBase<StaticsPassABGroup, PassABGroupDef, PassABGroupData>
{
    protected override PassABGroupDef GenerateDef(PassABGroupData rawData) => new(rawData);
}
