/*
 * Turns the rows of two hunting tables, the animals' stats and the number of animals in a zone,
 * into defs that are found by group and then by stage. Each table class wraps a raw row in a def,
 * tells which group it belongs to, and hands the defs of one group to a group object. That object
 * files them by stage through HuntingStageRows, which both group classes share. A caller first
 * takes a group from a table by its id and then indexes it with a stage number, and has to be
 * ready for null.
 */
namespace Tallgrove.LiveOps;

public enum EHuntingEnemyType
{
    Normal = 1,
    GoldNormal = 2,
    GoldBoss = 3,
}

/// <summary>An animal as it is for a player who has come so far.</summary>
public sealed class HuntingEnemyStatDef(HuntingEnemyStatData rawData) : DefBase<HuntingEnemyStatData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int StageID => _rawData.max_stage_id;
    /// <summary>
    /// Settled once when the def is built, with Normal as the fallback handed to Find.
    /// </summary>
    public EHuntingEnemyType EnemyType { get; } = EnumExtension.Find(rawData.enemy_type, EHuntingEnemyType.Normal);

    /// <summary>Which share of all health one blow takes: drawn anew each time.</summary>
    public float DamagePercentByPlayer => Dice.Range(_rawData.min_damage_percent_by_player, _rawData.max_damage_percent_by_player);
    /// <summary>
    /// Rolls again at each read, so keep the value in a local when the same blow is used twice.
    /// </summary>
    public float DamagePercentByAlly => Dice.Range(_rawData.min_damage_percent_by_ally, _rawData.max_damage_percent_by_ally);
    public float BasicSpeed => _rawData.basic_speed;
    public float MaxSpeed => _rawData.max_speed;

    /// <summary>From so little health on it goes at <see cref="MaxSpeed"/>.</summary>
    public float HpPercentAtMaxSpeed => _rawData.hp_percent_at_max_speed;
    public int EventCurrencyAmount => _rawData.event_currency_amount;
    public int EvenyCurrencyPieceCount => _rawData.event_currency_piece_count;
    public int MeatAmount => _rawData.meat_amount;
    public int MeatPieceCount => _rawData.meat_piece_count;
    public int Exp => _rawData.exp;
    public float HpRegenRatio => _rawData.hp_regen_ratio;
    public float HpRegenSec => _rawData.hp_regen_sec;
    /// <summary>
    /// Looked up at the first read and then kept. A null is not kept, so a row without a resist def
    /// asks the table again each time.
    /// </summary>
    public StatusEffectResistDef? ResistDef => field ??= StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);

    /// <param name="eventItem">None: only meat.</param>
    public List<DropItemInfo> CreateDropItemInfos(EDropItemType eventItem)
    {
        var drops = new List<DropItemInfo> { DropItemInfo.Of(EDropItemType.Meat, MeatAmount, MeatPieceCount) };
        // With 30 meat in 3 pieces and 10 of the event's item in 2, the list holds meat (30, 3)
        // first and the item (10, 2) second.
        if (eventItem != EDropItemType.None)
            drops.Add(DropItemInfo.Of(eventItem, EventCurrencyAmount, EvenyCurrencyPieceCount));
        return drops;
    }
}

/// <summary>How many animals live in a zone, and how soon another comes.</summary>
public sealed class HuntingEnemyStageDef(HuntingEnemyStageData rawData) : DefBase<HuntingEnemyStageData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int StageID => _rawData.stage_id;
    public int AmountInStage => _rawData.amount_in_stage;
    public int RegenCoolTime => _rawData.regen_cooltime;
}

/// <summary>Rows by the zone that they are for.</summary>
public abstract class HuntingStageRows<T>
    where T : class
{
    private readonly Dictionary<int, T> _stageDict = [];

    /// <summary>
    /// The first row for a stage wins. A later one for the same stage is logged and dropped, so the
    /// order of the defs decides which is kept.
    /// </summary>
    protected HuntingStageRows(IEnumerable<T> defs, Func<T, int> stageOf)
    {
        foreach (var def in defs)
            if (!_stageDict.TryAdd(stageOf(def), def))
                Log.Error($"중복된 스테이지 ID({stageOf(def)})의 이벤트 적 데이터가 삽입되어 있습니다.");
    }

    /// <summary>
    /// Counts the stages that were kept, not the rows given: rows for stages 1, 2 and 2 make 2.
    /// </summary>
    public int Count => _stageDict.Count;

    /// <summary>Nothing and a line in the log when there is no row.</summary>
    public T? this[int stageID]
    {
        get
        {
            // Only the exact stage counts; there is no search for the nearest one.
            if (_stageDict.TryGetValue(stageID, out var def))
                return def;
            Log.Error($"요청한 스테이지 ID({stageID})는 데이터로 존재하지 않습니다.");
            return null;
        }
    }
}

/// <summary>
/// The key here is the stat row's max_stage_id, while the stage group below uses stage_id.
/// </summary>
public sealed class HuntingEnemyGroup(IEnumerable<HuntingEnemyStatDef> defs)
    : HuntingStageRows<HuntingEnemyStatDef>(defs, static def => def.StageID);

public sealed class HuntingEnemyStageGroup(IEnumerable<HuntingEnemyStageDef> defs)
    : HuntingStageRows<HuntingEnemyStageDef>(defs, static def => def.StageID);

/// <summary>
/// The ordinary, gold and gold boss animals of an event all come from this one table, told apart by
/// the group ids in the event's row.
/// </summary>
public sealed class StaticsHuntingStatEnemy
    : StaticsBaseWithGroups<StaticsHuntingStatEnemy, HuntingEnemyStatDef, HuntingEnemyStatData, HuntingEnemyGroup>
{
    protected override HuntingEnemyStatDef GenerateDef(HuntingEnemyStatData rawData) => new(rawData);

    protected override int GroupOf(HuntingEnemyStatDef def) => def.GroupID;

    protected override HuntingEnemyGroup GenerateGroup(int groupID, IEnumerable<HuntingEnemyStatDef> defs) => new(defs);
}

public sealed class StaticsHuntingEnemyStage
    : StaticsBaseWithGroups<StaticsHuntingEnemyStage, HuntingEnemyStageDef, HuntingEnemyStageData, HuntingEnemyStageGroup>
{
    protected override HuntingEnemyStageDef GenerateDef(HuntingEnemyStageData rawData) => new(rawData);

    protected override int GroupOf(HuntingEnemyStageDef def) => def.GroupID;

    protected override HuntingEnemyStageGroup GenerateGroup(int groupID, IEnumerable<HuntingEnemyStageDef> defs) => new(defs);
}
