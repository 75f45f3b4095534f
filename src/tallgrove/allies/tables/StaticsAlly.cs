/*
 * Wraps each row of the ally table in an AllyDef and joins it with the skill, upgrade and attack
 * damage tables. The constructor reads only the row's own fields, and ExcutePostProcessing looks
 * up the rest by ID afterwards, so those tables have to be filled before it runs.
 */
namespace Tallgrove.Allies;

public sealed class AllyDef(AllyData rawData) : DefBase<AllyData>(rawData)
{
    private AllySkillGroupSet? _skillGroupSet;
    private AllyUpgradeGroupSet? _upgradeGroupSet;
    private AllyAttackDamageGroupSet? _attackDamageGroupSet;

    public string Name => _rawData.name;
    public string NameLocale => _rawData.name_locale;
    public string ModelPath => _rawData.model_path;
    public string ThumbnailPath => _rawData.thumbnail_path;
    public string BtnThumbnailPath => _rawData.btn_thumbnail_path;
    public string GachaDirectSetPath => _rawData.gacha_direct_set_path;
    public float MoveSpeed => _rawData.move_speed;
    public float AttackDistance => _rawData.attack_distance;
    public int SkillGroupID => _rawData.skill_group;
    public int UpgradeGroupID => _rawData.upgrade_group;
    public int AttackDamageGroupID => _rawData.attack_damage_group;
    public int StatusEffectResistID => _rawData.status_effect_resist_id;
    /// <summary>
    /// Parsed once, with Unknown as the fallback for text that matches no value.
    /// </summary>
    public EAllyRarityType Rarity { get; } = EnumExtension.Find(rawData.rarity, EAllyRarityType.Unknown);

    public EAttackParticleType AttackParticleType { get; } = EnumExtension.Find(rawData.attack_particle_type, EAttackParticleType.Unknown);

    public StatusEffectResistDef? StatusEffectResistDef { get; private set; }
    /// <summary>
    /// Asks the set at each read, so it follows whichever group is Current then. Null before
    /// ExcutePostProcessing has run or when no set was found; the two below work alike.
    /// </summary>
    public AllySkillGroup? SkillGroup => _skillGroupSet?.Current;
    public AllyUpgradeGroup? UpgradeGroup => _upgradeGroupSet?.Current;
    public AllyAttackDamageGroup? AttackDamageGroup => _attackDamageGroupSet?.Current;

    public override void ExcutePostProcessing()
    {
        // An ID of 0 or less means no resistance entry, and the definition stays null.
        if (StatusEffectResistID > 0)
            StatusEffectResistDef = StaticsStatusEffectResist.Get(StatusEffectResistID);
        _skillGroupSet = StaticsAllySkill.GetGroupSet(SkillGroupID);
        _upgradeGroupSet = StaticsAllyUpgrade.GetGroupSet(UpgradeGroupID);
        _attackDamageGroupSet = StaticsAllyAttackDamage.GetGroupSet(AttackDamageGroupID);
    }
}

public sealed class StaticsAlly : StaticsBase<StaticsAlly, AllyDef, AllyData>
{
    public static AllyDef? GetDef(int id) => Get(id);

    protected override AllyDef GenerateDef(AllyData rawData) => new(rawData);
}
