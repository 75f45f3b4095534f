/*
 * Names the stats and their sources, and holds the small types that carry contributions and
 * changes between those who give, sum and show them. CharacterStat is the common frame for asking
 * a character for a figure: Init runs OnInit once, GetFinalStat answers, and Release makes a new
 * Init possible. PlayerStat keeps no figures of its own and asks StatCalculator each time.
 */
namespace Tallgrove.Combat;

/// <summary>
/// The numbers matter as well as the names, since PlayerStat hands them to StatCalculator as int.
/// No member is 0, which leaves 0 free to mean "none" in StatConvertHelper.
/// </summary>
public enum EStatType
{
    Unknown = -1,
    MaxHP = 100,
    Damage = 101,
    Move_Speed = 102,
    Range = 103,
    HP_Regen = 104,
    Critical_Chance = 105,
    Critical_Damage = 106,
    Radius = 107,
    Attack_Speed = 108,
    DefensePenetration = 110,
    Capacity = 200,
    Attack_Count = 201,
    Damage_Reduction = 202,
    Meat_Acquisition_Up = 203,
    Exp_Up = 204,
    Gun_Damage = 205,
    Gun_Speed = 206,
    Purple_Lava_Resistance = 210,
    Purple_Instant_Consumption = 211,
    Purple_Red_Dragon_Damage = 212,
    Purple_Red_Dragon_Health = 213,
    Mutant_Radiation_Adaptation = 220,
    Mutant_Radiation_Immunity = 221,
    Mutant_MutantMeat_Acquisition_Up = 222,
    Ancient_AreaDamage = 230,
    Ancient_AreaRadius = 231,
    Damage_Min = 300,
    Detect_Range = 301,
    Attack_Delay = 302,
    Exp = 303,
    Regen_Delay = 304,
    Hp_RegenRatio = 305,
    Damage_Max = 306,
    Ally_Damage = 400,
    Ally_Attack_Speed = 401,
}

/// <summary>Where a part of a stat comes from.</summary>
public enum EStatCategory
{
    /// <summary>
    /// These numbers go into the hashes of StatHashHelper, so two sources must not share one.
    /// </summary>
    Unknown = -1,
    Base = 1,
    LevelUp = 10,
    MainAbility = 11,
    Talent = 12,
    SpecialAbility = 13,
    PurpleAmberAbility = 14,
    MutantAbility = 15,
    AllyBuff = 20,
    Skill = 21,
    AllyTag = 22,
    RVBUff = 30,
    SubscriptionBuff = 31,
    SanctuaryBuff = 32,
    AllyStat = 100,
    AllyStatue = 110,
    LiveOps = 200,
}

public readonly record struct StatInitData(EStatType Type, EValueUnit Unit, float Value);

/// <summary>One change of a stat, for those who show it.</summary>
public readonly record struct StatInfo(EStatType Type, float Stat_Prev, float Stat_Final, float Stat_Change, EValueUnit Unit, bool IsShow);

/// <summary>A part of a stat and who gave it.</summary>
public sealed record StatData(EStatType StatType, EStatCategory StatCategory, EValueUnit ValueUnit, int Hash, float Value, bool IsShowView)
{
    /// <summary>
    /// Names a part by kind, source and hash only. Passed to StatInst.Add, its -1 would be booked
    /// under the unit Unknown, which the final value does not read.
    /// </summary>
    public StatData(EStatType statType, EStatCategory statCategory, int hash, bool isShowView)
        : this(statType, statCategory, EValueUnit.Unknown, hash, -1, isShowView) { }
}

/// <summary>
/// The value starts at 0 and is the only thing that can change, so a replaced contribution keeps
/// its hash, type and unit.
/// </summary>
public sealed class StatElement(int hash, EStatType type, EValueUnit unit)
{
    private float _value;

    public int Hash => hash;
    public EStatType Type => type;
    public EValueUnit Unit => unit;
    public float Value => _value;

    public void ChangeValue(float value) => _value = value;
}

public static class StatHashHelper
{
    /// <summary>
    /// Room for the ids of one source: id 1 gives 1100001 for MainAbility and 1200001 for Talent.
    /// Ids must stay from 0 to 99999, as MainAbility with 100001 would also give 1200001.
    /// </summary>
    private const int CATEGORY_HASH = 100000;

    /// <summary>One number for what two sources may both call 1.</summary>
    public static int GetHash(EStatCategory category, int id) => id + (int)category * CATEGORY_HASH;
}

/// <summary>Where a character's numbers come from.</summary>
public abstract class CharacterStat
{
    protected ECharacterType _characterType;
    private bool _isInitialized;

    protected abstract void OnInit();

    protected virtual void OnRelease() { }

    public abstract float GetFinalStat(EStatType type);

    public void Init(ECharacterType characterType)
    {
        if (_isInitialized)
            return;
        // Set before OnInit, so that a subclass can already read it there.
        _characterType = characterType;
        OnInit();
        // Set last: if OnInit throws, Init can be called again.
        _isInitialized = true;
    }

    public void Release()
    {
        // Runs even if Init was never called, so an override has to cope with having nothing to
        // release.
        OnRelease();
        _isInitialized = false;
    }
}

public sealed class PlayerStat : CharacterStat
{
    /// <summary>
    /// The unit in which a stat's total is read and printed, whatever the unit of a single
    /// contribution to it.
    /// </summary>
    private static readonly Dictionary<EStatType, EValueUnit> s_units = new()
    {
        [EStatType.Critical_Chance] = EValueUnit.Percent,
        [EStatType.Critical_Damage] = EValueUnit.Percent,
        [EStatType.Attack_Speed] = EValueUnit.Percent,
        [EStatType.HP_Regen] = EValueUnit.Percent,
        [EStatType.Attack_Count] = EValueUnit.Value,
        [EStatType.Meat_Acquisition_Up] = EValueUnit.Percent,
        [EStatType.Exp_Up] = EValueUnit.Percent,
        [EStatType.Gun_Damage] = EValueUnit.Value,
        [EStatType.Gun_Speed] = EValueUnit.Percent,
        [EStatType.Purple_Lava_Resistance] = EValueUnit.Percent,
        [EStatType.Purple_Instant_Consumption] = EValueUnit.Percent,
        [EStatType.Purple_Red_Dragon_Damage] = EValueUnit.Percent,
        [EStatType.Purple_Red_Dragon_Health] = EValueUnit.Percent,
        [EStatType.Mutant_Radiation_Adaptation] = EValueUnit.Value,
        [EStatType.Mutant_Radiation_Immunity] = EValueUnit.Percent,
        [EStatType.Mutant_MutantMeat_Acquisition_Up] = EValueUnit.Percent,
        [EStatType.Capacity] = EValueUnit.Value,
        [EStatType.MaxHP] = EValueUnit.Value,
        [EStatType.Move_Speed] = EValueUnit.Value,
        [EStatType.Damage] = EValueUnit.Value,
    };

    protected override void OnInit() { }

    public override float GetFinalStat(EStatType type) =>
        StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);

    /// <summary>
    /// A stat without an entry, such as Range, gives Unknown and no error.
    /// </summary>
    public static EValueUnit GetStatUnit(EStatType type) => s_units.GetValueOrDefault(type, EValueUnit.Unknown);
}
