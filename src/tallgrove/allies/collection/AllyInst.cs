/*
 * Joins a friend's save record with its table rows and works out level, needs, strength and skills
 * from them at each read. The constructor links the tables and decides IsValid; the callbacks it
 * is given answer whether the friend is equipped, can be equipped and can be paid for. TryLevelUp,
 * Collect and AddExp write to the save segment, so later reads see the change at once. With parts
 * missing the properties return fallbacks instead of throwing.
 */
namespace Tallgrove.Allies;

/// <summary>A friend as its record, its tables and the cave make it. What the tables no longer know counts as their last level.</summary>
public sealed class AllyInst : IAllyInst
{
    private static readonly LogClassPrinter _logger = new("AllyInst", "13af32");

    private readonly AllySaveSegment? _saveSegment;
    private readonly AllyDef? _def;
    private readonly AllyAttackDamageGroup? _atkDmgGroup;
    private readonly AllyUpgradeGroup? _upgradeGroup;
    private readonly AllySkillGroup? _skillGroup;
    /// <summary>
    /// Number of levels in the damage table, 0 when there is none. Level still never drops below 1.
    /// </summary>
    private readonly int _maxLevel;
    /// <summary>
    /// The three callbacks may be null, and the answer is then false.
    /// </summary>
    private readonly Func<int, bool>? _evtIsEquipped;
    private readonly Func<int, bool>? _evtIsEquippable;
    private readonly Func<ECurrencyType, int, bool>? _evtIsSatisfyCurrency;
    /// <summary>
    /// Lives only in this object and is not written to the save segment.
    /// </summary>
    private bool _isNew;

    /// <summary>
    /// Needs record, def, damage group and upgrade group. A missing skill group is logged but does
    /// not make the friend invalid.
    /// </summary>
    public bool IsValid { get; }

    public AllyInst(
        AllySaveSegment? saveSegment,
        AllyDef? def,
        Func<int, bool>? isEquipped,
        Func<int, bool>? isEquippable,
        Func<ECurrencyType, int, bool>? isSatisfyCurrency
    )
    {
        _saveSegment = saveSegment;
        _def = def;
        _evtIsEquipped = isEquipped;
        _evtIsEquippable = isEquippable;
        _evtIsSatisfyCurrency = isSatisfyCurrency;
        // Leaves the groups null and IsValid false; the object can still be read, with -1 as ID if
        // the record is missing.
        if (saveSegment is null || def is null)
        {
            _logger.Error("Init", saveSegment is null ? "saveSegment가 null입니다." : "def가 null입니다.");
            return;
        }
        (_skillGroup, _atkDmgGroup, _upgradeGroup) = (def.SkillGroup, def.AttackDamageGroup, def.UpgradeGroup);
        _maxLevel = _atkDmgGroup?.Count ?? 0;
        if (_skillGroup is null)
            _logger.Error("Init", $"skillGroup 이 null입니다. group({def.SkillGroupID})");
        if (_atkDmgGroup is null)
            _logger.Error("Init", $"AllyAttackDamage 에 group({def.AttackDamageGroupID})이 유효하지 않습니다.");
        else if (_upgradeGroup is null)
            _logger.Error("Init", $"AllyUpgrade 에 group({def.UpgradeGroupID})이 유효하지 않습니다.");
        IsValid = _atkDmgGroup is not null && _upgradeGroup is not null;
    }

    // ---- who it is

    public int ID => _saveSegment?.AllyID ?? -1;
    public string Name => _def?.Name ?? "";
    public string LocalizedName => _def?.NameLocale.Locale() ?? "";
    public Sprite? Thumbnail =>
        (_def is null ? null : ResourceLoader.Load<Sprite>(_def.ThumbnailPath)) ?? AllyHelper.GetDefaultAllyThumbnail();
    public EAllyRarityType RarityType => _def?.Rarity ?? EAllyRarityType.Unknown;
    public string RarityText => AllyHelper.GetRarityText(RarityType);
    public bool IsThumbnailLoadable => _def is not null && Assets.Has(_def.ThumbnailPath);
    public bool IsModelLoadable => _def is not null && Assets.Has(_def.ModelPath);

    // ---- how far it is

    public int Level => _saveSegment is null ? 1 : Math.Clamp(_saveSegment.Level, 1, Math.Max(_maxLevel, 1));
    /// <summary>
    /// A negative saved value counts as 0.
    /// </summary>
    public int Exp => Math.Max(_saveSegment?.Exp ?? 0, 0);
    public int MaxLevel => _maxLevel;
    /// <summary>
    /// Also true without a damage table, since Level 1 is then compared with 0.
    /// </summary>
    public bool IsMaxLevel => Level >= MaxLevel;
    public bool IsCollected => _saveSegment is { IsCollected: true };
    public bool IsNew => _isNew;
    public bool IsEquipped => _evtIsEquipped?.Invoke(ID) ?? false;
    public bool IsEquippable => _evtIsEquippable?.Invoke(ID) ?? false;
    public bool IsFillExp => Exp >= NeedUpgradeExp;
    /// <summary>
    /// Needs both the cards and the currency. TryLevelUp checks only the cards and takes no
    /// currency.
    /// </summary>
    public bool IsUpgradable => IsFillExp && _evtIsSatisfyCurrency?.Invoke(UpgradePriceType, UpgradePrice) == true;
    /// <summary>
    /// Read from the row of the current level, so it changes as soon as the level does. 0 without a
    /// row.
    /// </summary>
    public int NeedUpgradeExp => _upgradeGroup?[Level]?.Exp ?? 0;
    public ECurrencyType UpgradePriceType => _upgradeGroup?[Level]?.PriceType ?? ECurrencyType.Unknown;
    public int UpgradePrice => _upgradeGroup?[Level]?.Price ?? 0;
    /// <summary>
    /// The upgrade table's total for the current level plus the cards held now; without a total,
    /// the cards alone.
    /// </summary>
    public int GetTotalExp => (_upgradeGroup?.TryGetTotalExp(Level, out var total) == true ? total : 0) + Exp;

    // ---- how strong it is

    public int AtkDmg => GetAtkDmg(Level);
    public int AddedAtkDmg => GetAddedAtkDmg(Level);
    /// <summary>
    /// At level 1 this asks for level 0 and gives 0 unless the table has such a row.
    /// </summary>
    public int PrevAtkDmg => GetAtkDmg(Level - 1);
    /// <summary>
    /// What the step from the previous level to the current one brought.
    /// </summary>
    public int PrevAddedAtkDmg => GetAddedAtkDmg(Level - 1);
    public float CombatPower => StatCalculator.CalculateAllyCombatPower(ID, -1);

    public int GetAtkDmg(int level) => _atkDmgGroup?.TryGetAttackDamage(level, out var damage) == true ? (int)damage : 0;

    /// <summary>
    /// Both values are cut to whole numbers before subtracting: rows of 10.6 and 12.4 give 12 - 10
    /// = 2.
    /// </summary>
    public int GetAddedAtkDmg(int level) => GetAtkDmg(level + 1) - GetAtkDmg(level);

    // ---- what it can do

    public AllySkillGroup? SkillGroup => _skillGroup;
    /// <summary>
    /// One line per skill, each ending in a line break, including skills whose required level is
    /// not reached yet.
    /// </summary>
    public string LocalizedSkillDesc => string.Concat(_skillGroup?.Select(static skill => $"* {skill.MainDescLocale.Locale()}\n") ?? []);
    public bool HasSkillWithCoolTime =>
        _skillGroup?.Any(static skill => skill.ActiveConditionType == ESkillActiveConditionType.CoolTime) ?? false;

    /// <summary>What the player gains from it while it is in the team.</summary>
    public float GetSkillStat(EStatType statType)
    {
        // Only these three stats can come from a skill; anything else ends as Unknown and gives 0.
        var wanted = statType switch
        {
            EStatType.MaxHP => ESkillEffectType.Buff_HP,
            EStatType.Capacity => ESkillEffectType.Buff_Capacity,
            EStatType.Damage => ESkillEffectType.Buff_AttackDamage,
            _ => ESkillEffectType.Unknown,
        };
        if (wanted == ESkillEffectType.Unknown || _skillGroup is null)
            return 0;
        var sum = 0f;
        // Looks at entry 0 of a skill's effects only. A skill whose level is not reached, or whose
        // def or effects are missing, adds nothing.
        foreach (var skill in _skillGroup)
            if (skill.RequireLevel <= Level && skill.SkillDef?.EffectInfoGroup?[0] is { } effect && effect.EffectType == wanted)
                sum += effect.EffectValue;
        return sum;
    }

    // ---- changes

    /// <summary>Cards beyond the need remain.</summary>
    public bool TryLevelUp()
    {
        if (_saveSegment is null || !IsFillExp)
            return false;
        // Read first because the need depends on the level: the cards must be paid at the old
        // level's price before the new level is stored. Level 3 with 12 cards and a need of 10
        // becomes level 4 with 2.
        var level = Level;
        _saveSegment.SetExp(Exp - NeedUpgradeExp);
        _saveSegment.SetLevel(level + 1);
        return true;
    }

    public void Collect()
    {
        // A friend already collected is left alone, so it is not marked as new a second time.
        if (_saveSegment is null or { IsCollected: true })
            return;
        _saveSegment.SetIsCollected(true);
        _isNew = true;
    }

    public void ConfirmNew() => _isNew = false;

    /// <summary>
    /// Adds to Exp rather than to the raw saved value, so a negative record is counted from 0.
    /// Without a record nothing happens.
    /// </summary>
    public void AddExp(int exp) => _saveSegment?.SetExp(MathUtil.Sum(Exp, exp));
}
