namespace Tallgrove.Combat;

public enum EEnemyRarityType { Unknown = -1, Normal = 1, Elite = 2, Champion = 3 }

public sealed class EnemyUnitDef(EnemyUnitData rawData) : DefBase<EnemyUnitData>(rawData)
{
    public EEnemyType EnemyType { get; } = Enum.IsDefined((EEnemyType)rawData.type) ? (EEnemyType)rawData.type : EEnemyType.Unknown;
    public EEnemyRarityType Rarity { get; } = Enum.IsDefined((EEnemyRarityType)rawData.rarity) ? (EEnemyRarityType)rawData.rarity : EEnemyRarityType.Unknown;
    public StatusEffectResistDef? ResistDef { get; private set; }
    public int ABTestGroupID => _rawData.ab_test_group;
    public int HP => _rawData.hp;
    public float MinDamage => _rawData.min_damage;
    public float MaxDamage => _rawData.max_damage;

    /// <summary>Another one each time.</summary>
    public int FinalDamage => (int)MathF.Round(Dice.Range(MinDamage, MaxDamage));
    public float Defense => _rawData.defense;
    public float AttackDelay => _rawData.attack_delay;
    public float DetectRange => _rawData.detect_range;
    public float MoveSpeed => _rawData.move_speed;
    public float Radius => _rawData.radius;
    public float Range => _rawData.range;
    public int Exp => _rawData.exp;
    public int ZoneID => _rawData.zone_id;
    public float GenDelaySec => _rawData.gen_delay_sec;
    public float HpRegenRatio => _rawData.hp_regen_ratio;
    public float HpRegenSec => _rawData.hp_regen_sec;

    public override void ExcutePostProcessing() => ResistDef = StaticsStatusEffectResist.Get(_rawData.status_effect_resist_id);
}

public sealed class StaticsEnemyUnit : StaticsBase<StaticsEnemyUnit, EnemyUnitDef, EnemyUnitData>
{
    private readonly Dictionary<(int, EEnemyType), EnemyUnitDef> _byType = [];

    public static EnemyUnitDef? GetDataByType(EEnemyType type) =>
        StaticsABTestHelper.GetABTestDef() is { } test ? Instance._byType.GetValueOrDefault((test.EnemyUnitGroup, type)) : null;

    protected override EnemyUnitDef GenerateDef(EnemyUnitData rawData) => new(rawData);
    protected override void OnGenerateFields() => _byType.Clear();

    protected override void AddDef(EnemyUnitDef def)
    {
        base.AddDef(def);
        _byType.TryAdd((def.ABTestGroupID, def.EnemyType), def);
    }
}
