/*
 * Looks up the tag definition of an ally for the A/B test group the player is in. OnInit sorts the
 * loaded definitions by group and then by ally ID, and GetByAllyID reads that index through the
 * shared Instance. OnGenerateFields empties it, so it must run before OnInit fills it.
 */
namespace Tallgrove.Allies;

/// <summary>What the player gains as one friend, and for how long.</summary>
public sealed class AllyTagDef(AllyTagData rawData) : DefBase<AllyTagData>(rawData)
{
    public int AbTestGroup => _rawData.ab_test_group;
    public int AllyID => _rawData.ally_id;

    /// <summary>In seconds, as the cooltime.</summary>
    public int TagDuration => _rawData.tag_duration;
    public int TagCooltime => _rawData.tag_cooltime;
    public float TagCooltimeReduceRatioPerLevel => _rawData.tag_cooltime_reduce_ratio_per_level;
    public float AtkDmgBuffValue => _rawData.atk_dmg_buff_value;
    public float AtkBuffPerLevel => _rawData.atk_buff_per_level;
    public float AtkSpdBuffValue => _rawData.atk_spd_buff_value;
    public float AtkSpdBuffPerLevel => _rawData.atk_spd_buff_per_level;
    public float MoveSpdBuffValue => _rawData.move_spd_buff_value;
    public float AttackDistance => _rawData.attack_distance;

    /// <summary>How much of the friend's resistance the player takes over.</summary>
    public float StatusEffectResistValue => _rawData.status_effect_resist_value;
}

public sealed class StaticsAllyTag : StaticsBase<StaticsAllyTag, AllyTagDef, AllyTagData>
{
    /// <summary>
    /// Outer key: A/B test group. Inner key: ally ID.
    /// </summary>
    private readonly Dictionary<int, Dictionary<int, AllyTagDef>> _byAbTestGroup = [];

    /// <summary>
    /// Without an A/B test definition the group is 0. There is no second try: if group 2 has no row
    /// for ally 7, the result is null even when group 0 has one.
    /// </summary>
    public static AllyTagDef? GetByAllyID(int allyID) =>
        Instance._byAbTestGroup.TryGetValue(StaticsABTestHelper.GetABTestDef()?.AllyTagGroup ?? 0, out var defs)
            ? defs.GetValueOrDefault(allyID)
            : null;

    protected override AllyTagDef GenerateDef(AllyTagData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byAbTestGroup.Clear();

    protected override bool OnInit()
    {
        foreach (var def in OnGetAll(DataBase.TYPE_BY.ID))
        {
            var defs = _byAbTestGroup.GetOrAdd(def.AbTestGroup, static _ => []);
            // The first definition wins: of two rows for group 0 and ally 7, the later one is
            // dropped silently.
            defs.TryAdd(def.AllyID, def);
        }
        return true;
    }
}
