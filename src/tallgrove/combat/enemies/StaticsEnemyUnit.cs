/*
 * Holds the balance values of enemies and picks those that fit the player's A/B test variant. Each
 * raw row becomes an EnemyUnitDef, and rows with the same ab_test_group are gathered in an
 * EnemyUnitGroup, keyed by enemy type. GetDataByType goes from the current test to its group and
 * from there to the type. Links to drops and resistances are filled in later, by
 * ExcutePostProcessing.
 */
using System.Collections;

namespace Tallgrove.Combat;

public enum EEnemyRarityType
{
    Unknown = -1,
    Normal = 1,
    Elite = 2,
    Champion = 3,
}

public sealed class EnemyUnitDef(EnemyUnitData rawData) : DefBase<EnemyUnitData>(rawData)
{
    public EEnemyType EnemyType { get; } = EnumExtension.Parse(rawData.type, EEnemyType.Unknown);
    public EEnemyRarityType Rarity { get; } = EnumExtension.Parse(rawData.rarity, EEnemyRarityType.Unknown);
    /// <summary>
    /// Null until ExcutePostProcessing has run, and afterwards too if the lookup finds no group.
    /// </summary>
    public DropItemInfoGroup? DropItemGroup { get; private set; }
    public StatusEffectResistDef? ResistDef { get; private set; }
    public int ABTestGroupID => _rawData.ab_test_group;
    public int HP => _rawData.hp;
    /// <summary>
    /// FinalDamage cuts the fractions off both bounds before it adds 1 to the upper one: 2.9 and
    /// 5.9 lead to Dice.Range(2, 6).
    /// </summary>
    public float MinDamage => _rawData.min_damage;
    public float MaxDamage => _rawData.max_damage;

    /// <summary>Another one each time.</summary>
    public int FinalDamage => Dice.Range((int)MinDamage, (int)MaxDamage + 1);
    public float Defense => _rawData.defense;
    public float AttackDelay => _rawData.attack_delay;
    public float DetectRange => _rawData.detect_range;
    public float MoveSpeed => _rawData.move_speed;
    public float Radius => _rawData.radius;
    public float Range => _rawData.range;
    public float CombatPower => _rawData.combat_power;
    public int Exp => _rawData.exp;
    public int ZoneID => _rawData.zone_id;
    public float GenDelaySec => _rawData.gen_delay_sec;
    public float HpRegenRatio => _rawData.hp_regen_ratio;
    public float HpRegenSec => _rawData.hp_regen_sec;

    /// <summary>Whether it comes back.</summary>
    public bool CanAutoRegen => GenDelaySec > 0;

    /// <summary>Whether it comes back while the game is closed, too.</summary>
    public bool IsOfflineRegen => _rawData.is_offline_regen;
    public bool ShowDelayTime => _rawData.show_delay_time;
    public string Name => _rawData.name;
    public string NameLocale => _rawData.name_locale;
    public string StoryLocale => _rawData.story_locale;

    /// <summary>
    /// Looks into two other tables, so those must be able to answer by the time this runs; the
    /// constructor reads nothing but its own row.
    /// </summary>
    public override void ExcutePostProcessing()
    {
        DropItemGroup = StaticsEnemyDropItem.GetGroup(_rawData.drop_item_key);
        ResistDef = StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);
    }
}

/// <summary>The enemies of one variant of the balance. The first row of a kind counts.</summary>
public sealed class EnemyUnitGroup : IEnumerable<EnemyUnitDef>
{
    private readonly Dictionary<EEnemyType, EnemyUnitDef> _set = [];

    public int GroupID { get; }
    public int Count => _set.Count;
    public EnemyUnitDef? this[EEnemyType enemyType] => _set.GetValueOrDefault(enemyType);

    public EnemyUnitGroup(int groupID, IEnumerable<EnemyUnitDef> list)
    {
        GroupID = groupID;
        // TryAdd leaves an existing entry alone, which makes the order of the rows matter. Rows
        // whose type ended up as Unknown share one key, so only the first of them stays.
        foreach (var def in list)
            _set.TryAdd(def.EnemyType, def);
    }

    public IEnumerator<EnemyUnitDef> GetEnumerator() => _set.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public sealed class StaticsEnemyUnit : StaticsBaseWithGroups<StaticsEnemyUnit, EnemyUnitDef, EnemyUnitData, EnemyUnitGroup>
{
    /// <summary>Of the variant that this player plays.</summary>
    public static EnemyUnitDef? GetDataByType(EEnemyType type)
    {
        // A missing test or group is logged and ends in null. A type that the group lacks also
        // gives null, but without a log entry.
        if (StaticsABTestHelper.GetABTestDef() is not { } test)
            Log.Error("ABTestDef가 null입니다.");
        else if (GetGroup(test.EnemyUnitGroup) is not { } group)
            Log.Error($"EnemyUnitGroup이 null입니다. abTestGroupID={test.EnemyUnitGroup}");
        else
            return group[type];
        return null;
    }

    /// <summary>
    /// Goes by the row's own ID and ignores the variant, unlike GetDataByType.
    /// </summary>
    public static EnemyUnitDef? GetDef(int unitID) => Get(unitID);

    protected override EnemyUnitDef GenerateDef(EnemyUnitData rawData) => new(rawData);

    protected override int GroupOf(EnemyUnitDef def) => def.ABTestGroupID;

    protected override EnemyUnitGroup GenerateGroup(int groupID, IEnumerable<EnemyUnitDef> defs) => new(groupID, defs);
}
