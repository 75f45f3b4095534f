/*
 * Turns raw rows about sudden enemies, their stats and their drops into definitions that refer to
 * one another. Simple values are read straight from the row and type names are parsed during
 * construction, while links to other tables are looked up by ID in ExcutePostProcessing, which
 * needs those tables to be filled already. The enemies are then gathered by group, and a
 * SuddenEnemyGroup draws a random one for a given stage.
 */
namespace Tallgrove.Combat;

public sealed class SuddenEnemyStatDef(SuddenEnemyStatData rawData) : DefBase<SuddenEnemyStatData>(rawData)
{
    /// <summary>
    /// Null until ExcutePostProcessing has run.
    /// </summary>
    public StatusEffectResistDef? ResistDef { get; private set; }
    public float Radius => _rawData.radius;
    public int Hp => _rawData.hp;
    public float DetectRange => _rawData.detect_range;
    public float AttackRange => _rawData.range;
    public float MoveSpeed => _rawData.move_speed;
    public int MinDamage => _rawData.min_damage;
    public int MaxDamage => _rawData.max_damage;
    public float AttackDelay => _rawData.attack_dealy;
    public int Exp => _rawData.exp;
    public float HpRegenSec => _rawData.hp_regen_sec;
    public float HpRegenRatio => _rawData.hp_regen_ratio;

    public override void ExcutePostProcessing() => ResistDef = StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);
}

public sealed class StaticsSuddenEnemyStat : StaticsBase<StaticsSuddenEnemyStat, SuddenEnemyStatDef, SuddenEnemyStatData>
{
    protected override SuddenEnemyStatDef GenerateDef(SuddenEnemyStatData rawData) => new(rawData);
}

public sealed class SuddenEnemyDropItemDef : DefBase<SuddenEnemyDropItemData>
{
    public int GroupId => _rawData.group_id;
    public int TotalItemValue => _rawData.total_item_value;
    public EDropItemType ItemType { get; }
    public DropItemInfo DropItemInfo { get; }

    public SuddenEnemyDropItemDef(SuddenEnemyDropItemData rawData)
        : base(rawData)
    {
        // Has to be set before DropItemInfo, which is made from it.
        ItemType = EnumExtension.Parse(rawData.type, EDropItemType.None);
        DropItemInfo = DropItemInfo.Of(
            ItemType,
            TotalItemValue,
            rawData.amount_s,
            rawData.amount_m,
            rawData.amount_l,
            rawData.amount_xl,
            rawData.amount_xxl,
            rawData.amount_xxxl
        );
    }
}

public sealed class StaticsSuddenEnemyDropItem
    : StaticsBaseWithGroups<StaticsSuddenEnemyDropItem, SuddenEnemyDropItemDef, SuddenEnemyDropItemData, DropItemInfoGroup>
{
    protected override SuddenEnemyDropItemDef GenerateDef(SuddenEnemyDropItemData rawData) => new(rawData);

    protected override int GroupOf(SuddenEnemyDropItemDef def) => def.GroupId;

    /// <summary>
    /// Only the DropItemInfo of each row goes into the group; the definitions themselves stay in
    /// the table.
    /// </summary>
    protected override DropItemInfoGroup GenerateGroup(int groupID, IEnumerable<SuddenEnemyDropItemDef> defs) =>
        new(groupID, defs.Select(static def => def.DropItemInfo));
}

public sealed class SuddenEnemyDef(SuddenEnemyData rawData) : DefBase<SuddenEnemyData>(rawData)
{
    public int DropItemGroupId => _rawData.drop_item_group_id;
    public int GroupId => _rawData.group_id;

    /// <summary>The zone up to which the player has come, exactly.</summary>
    public int MaxStage => _rawData.max_stage;
    /// <summary>
    /// Uses the constructor parameter because initializers run before the base constructor, when
    /// _rawData is not yet set.
    /// </summary>
    public EEnemyType TypeEnum { get; } = EnumExtension.Parse(rawData.type, EEnemyType.Unknown);
    public SuddenEnemyStatDef? StatDef { get; private set; }
    public DropItemInfoGroup? DropItemGroup { get; private set; }

    /// <summary>
    /// Both links stay null until this runs, so StatDef and DropItemGroup are of no use during
    /// construction.
    /// </summary>
    public override void ExcutePostProcessing() =>
        (StatDef, DropItemGroup) = (StaticsSuddenEnemyStat.Get(_rawData.stat_id), StaticsSuddenEnemyDropItem.GetGroup(DropItemGroupId));
}

/// <summary>Who may come, by how far the player is.</summary>
public sealed class SuddenEnemyGroup(int groupID, IEnumerable<SuddenEnemyDef> defs)
{
    /// <summary>
    /// Enemies with stages 3, 3 and 5 give two lists, one of two and one of one. GroupBy makes no
    /// empty groups, so a list found here has at least one entry to draw.
    /// </summary>
    private readonly Dictionary<int, List<SuddenEnemyDef>> _dict = defs.GroupBy(static def => def.MaxStage)
        .ToDictionary(static stage => stage.Key, static stage => stage.ToList());

    public int GroupID => groupID;
    /// <summary>
    /// Counts the different stages, not the enemies: 2 in the case of 3, 3 and 5.
    /// </summary>
    public int Count => _dict.Count;
    public List<SuddenEnemyDef>? this[int stage] => _dict.GetValueOrDefault(stage);

    /// <summary>
    /// The stage must match exactly, with no falling back to a lower one: where only 3 and 5 exist,
    /// asking for 4 logs an error and gives null, which the caller has to handle.
    /// </summary>
    public SuddenEnemyDef? GetRandomEnemyDef(int maxStage)
    {
        if (this[maxStage] is { } defs)
            return defs[Dice.Range(0, defs.Count)];
        Log.Error($"[SuddenEnemyGroup - GetRandomEnemyDef] StageDefs is null! / maxStage: {maxStage}");
        return null;
    }
}

public sealed class StaticsSuddenEnemy : StaticsBaseWithGroups<StaticsSuddenEnemy, SuddenEnemyDef, SuddenEnemyData, SuddenEnemyGroup>
{
    protected override SuddenEnemyDef GenerateDef(SuddenEnemyData rawData) => new(rawData);

    protected override int GroupOf(SuddenEnemyDef def) => def.GroupId;

    /// <summary>
    /// Receives the definitions that share one GroupId; the group then divides them further by
    /// MaxStage.
    /// </summary>
    protected override SuddenEnemyGroup GenerateGroup(int groupID, IEnumerable<SuddenEnemyDef> defs) => new(groupID, defs);
}
