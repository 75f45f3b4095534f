using Rows = Tallgrove.Progress.Statics;

namespace Tallgrove.Progress;

/// <summary>A price of a grade.</summary>
public readonly record struct GradeCostDef(int Group, int CostValue, ECurrencyType CostType);

/// <summary>What a grade of the player's dinosaur adds to its stats. Each grade's list is complete in itself.</summary>
public sealed class GradeUpStatDef(GradeUpStatDef.StatEntry[]? stats)
{
    public readonly record struct StatEntry(EStatType StatType, float Value);

    public IReadOnlyList<StatEntry>? Stats => stats;

    public float GetValue(EStatType statType)
    {
        if (stats is not null)
            foreach (var entry in stats)
                if (entry.StatType == statType)
                    return entry.Value;
        return 0;
    }
}

/// <summary>A tree of upgrades that the dinosaur's grade opens bit by bit.</summary>
public interface IAbilityGradeSystem
{
    AbilityGradeModel? GradeModel { get; }

    /// <summary>-1: there is none.</summary>
    int GetGradeLevel();
    bool CanGradeUp();
    bool IsFullyUpgraded();

    /// <summary>Pays for the next grade. False: the player has been told what is missing.</summary>
    bool TryBuyGrade();

    /// <summary>The path of the new look.</summary>
    event Action<string>? OnResourcePathChanged;
    string GetCurrentResourcePath();
}

/// <summary>
/// Each grade opens abilities and lets all that are open rise by so many levels. When they have, the next grade can be
/// bought: it brings a new look and a bonus.
/// </summary>
public sealed class AbilityGradeModel(IGradeSaveData saveData, EAbilityCategory category)
{
    /// <param name="Opens">The abilities that it brings.</param>
    /// <param name="Excluded">Those it does not wait for once they are at their end.</param>
    private sealed record GradeStep(Rows.GradeDef Def, List<EAbilityType> Opens, List<EAbilityType> Excluded, GradeUpStatDef Stats);

    private readonly LogClassPrinter _logger = new($"AbilityGradeModel({category})", "32a852");
    private readonly OrderedDictionary<int, GradeStep> _gradeDataDict = [];
    private readonly Dictionary<int, List<GradeCostDef>> _gradeCostDataDict = [];
    private bool _isInitialized;
    private int _highest = int.MaxValue;

    public event Action<string>? OnChangeEquipment;

    public void Init()
    {
        if (_isInitialized)
            return;
        foreach (var cost in Rows.StaticsGradeCost.GetAll())
            _gradeCostDataDict.AddTo(cost.GroupID, new GradeCostDef(cost.GroupID, cost.CostValue, (ECurrencyType)cost.CostType));
        var stats = Rows
            .StaticsGradeUpStat.GetAll()
            .ToLookup(static row => row.GroupID, static row => new GradeUpStatDef.StatEntry((EStatType)row.StatTypeValue, row.Value));
        foreach (var def in Rows.StaticsGrade.GetAll())
            if (def.Category == (int)category)
                _gradeDataDict[def.Level] = new GradeStep(
                    def,
                    ToTypes(def.UseAbilityIdsRaw),
                    ToTypes(def.ExcludedAbilityRaw),
                    new GradeUpStatDef(stats.Contains(def.UpStatGroupID) ? [.. stats[def.UpStatGroupID]] : null)
                );
        _highest = _gradeDataDict.Keys.DefaultIfEmpty(1).Max();
        _isInitialized = true;

        static List<EAbilityType> ToTypes(string cell) => cell.ToIntList().ConvertAll(static id => (EAbilityType)id);
    }

    public void Release()
    {
        _gradeDataDict.Clear();
        _gradeCostDataDict.Clear();
        _isInitialized = false;
    }

    // ---- where the dinosaur is

    /// <summary>The highest that is known, if a newer version has saved a higher one.</summary>
    public int GetCurrentLevel() => Math.Min(saveData.GradeLevel, _highest);

    public bool ExistLevel(int level) => _gradeDataDict.ContainsKey(level);

    public string GetLocalizedDescription(int level) => GetGradeData(level)?.Def.DescLocaleKey.Locale() ?? "";

    public Rows.GradeResourceDef? GetEquipmentDefByLevel(int level) =>
        GetGradeData(level) is { } step ? Rows.StaticsGradeResource.Get(step.Def.EquipmentID) : null;

    public string GetCurrentEquipmentPath() => GetEquipmentDefByLevel(GetCurrentLevel())?.EquipmentPath ?? "";

    public GradeUpStatDef? GetUpStatData(int gradeLevel) => _gradeDataDict.GetValueOrDefault(gradeLevel)?.Stats;

    public GradeUpStatDef? GetCurrentUpStatData() => GetUpStatData(GetCurrentLevel());

    public float GetStatValue(EStatType statType) => GetCurrentUpStatData()?.GetValue(statType) ?? 0;

    // ---- what it opens

    public bool IsEnableAbilityByCurrLevel(EAbilityType type) =>
        GetGradeLevelByAbilityType(type) is > 0 and var level && level <= GetCurrentLevel();

    public bool IsExclusiveAbility(EAbilityType type) =>
        _gradeDataDict.GetValueOrDefault(GetCurrentLevel())?.Excluded.Contains(type) ?? false;

    /// <summary>The grade that opens it; -1: none does.</summary>
    public int GetGradeLevelByAbilityType(EAbilityType type)
    {
        for (var i = 0; i < _gradeDataDict.Count; i++)
            if (_gradeDataDict.GetAt(i).Value.Opens.Contains(type))
                return _gradeDataDict.GetAt(i).Key;
        return -1;
    }

    // ---- how far it is

    /// <summary>How many levels each ability may gain in this grade.</summary>
    public int GetMaxLevelPerAbilityByCurrLevel()
    {
        var level = GetCurrentLevel();
        var allowance = GetGradeData(level)?.Def.MaxLevelPerAbility ?? 0;
        return allowance == -1 ? GetGradeData(level - 1)?.Def.MaxLevelPerAbility ?? 0 : allowance;
    }

    /// <summary>The levels of an ability that earlier grades have given.</summary>
    public int GetUpgradedLevel(EAbilityType type)
    {
        var sum = 0;
        for (var (level, opened) = (GetCurrentLevel() - 1, GetGradeLevelByAbilityType(type)); level >= Math.Max(opened, 1); level--)
            sum += _gradeDataDict.GetValueOrDefault(level)?.Def.MaxLevelPerAbility ?? 0;
        return Math.Max(sum, 0);
    }

    /// <summary>All levels that this grade asks for.</summary>
    public int GetTotalMaxLevelByCurrLevel() => GetMaxLevelPerAbilityByCurrLevel() * CountedAbilities().Count();

    /// <summary>Those of them that the player has.</summary>
    public int GetCurrentUpgradedLevel() => CountedAbilities().Sum(type => AbilityManager.GetLevel(type) - GetUpgradedLevel(type));

    private IEnumerable<EAbilityType> CountedAbilities() =>
        _gradeDataDict
            .Values.Where(step => step.Def.Level <= GetCurrentLevel())
            .SelectMany(static step => step.Opens)
            .Where(type => !IsExclusiveAbility(type) || !AbilityManager.IsMax(category, type));

    /// <summary>There is nothing left to buy.</summary>
    public bool IsFullyUpgraded()
    {
        var level = GetCurrentLevel();
        return _gradeDataDict.Keys.All(other => other <= level)
            && _gradeDataDict.Values.All(step => step.Opens.TrueForAll(type => AbilityManager.IsMax(category, type)));
    }

    // ---- the next grade

    /// <summary>None: this is the last grade.</summary>
    public IReadOnlyList<GradeCostDef>? GetCostDatasByCurrLevel()
    {
        if (GetGradeData(GetCurrentLevel())?.Def.CostDataGroupID is not { } group || group == -1)
            return null;
        if (_gradeCostDataDict.TryGetValue(group, out var costs))
            return costs;
        _logger.Error(nameof(GetCostDatasByCurrLevel), $"{group}에 해당하는 GradeCostData List가 없습니다.");
        return null;
    }

    public bool CanLevelUp() => GetCurrentUpgradedLevel() >= GetTotalMaxLevelByCurrLevel() && CanLevelUpByCurrency();

    public bool CanLevelUpByCurrency() =>
        GetCostDatasByCurrLevel() is { } costs && CurrencyManager.CanAffordCost(ToCostInfos(costs), out _);

    /// <summary>All is paid at once, and only then does the grade rise.</summary>
    public bool TryLevelUp()
    {
        if (!CanLevelUp())
        {
            _logger.Log(nameof(TryLevelUp), "등급 레벨업을 할 수 없습니다.");
            return false;
        }
        var (opId, previous) = (AnalyticsHelper.Ids.New(), GetCurrentLevel());
        var source = new UseSource(AbilityCategoryKind.All[category].SpendLocation, "tier_upgrade", opId);
        if (CurrencyManager.Use(ToCostInfos(GetCostDatasByCurrLevel()!), source, isSaveImmediately: false) is not { Success: true } paid)
        {
            _logger.Error(nameof(TryLevelUp), "등급 레벨업을 위한 자원 계산에 실패했습니다.");
            return false;
        }
        saveData.GradeUp();
        saveData.SaveGrade();
        TellEquipment();
        if (category == EAbilityCategory.Special)
            AnalyticsHelper.Growth.SendEvent_PlayerTierUp(opId, previous, paid.CostTypeCount);
        return true;
    }

    public void DEV_SetLevel(int level)
    {
        saveData.DEV_SetLevel(level);
        saveData.SaveGrade();
    }

    /// <summary>As if the player had bought all that the grades before ask for, and no more.</summary>
    public void DEV_GradeUpForced(int targetLevel)
    {
        DEV_SetLevel(Math.Min(targetLevel, _highest));
        foreach (var type in _gradeDataDict.Values.SelectMany(static step => step.Opens))
            AbilityManager.DEV_SetLevel(category, type, IsEnableAbilityByCurrLevel(type) ? GetUpgradedLevel(type) : 0);
        TellEquipment();
    }

    private void TellEquipment() => Guard.TellAll(OnChangeEquipment, GetCurrentEquipmentPath());

    private static IEnumerable<CostInfo> ToCostInfos(IReadOnlyList<GradeCostDef> costs) =>
        costs.Select(static cost => new CostInfo(cost.CostType, cost.CostValue));

    private GradeStep? GetGradeData(int level)
    {
        if (_gradeDataDict.TryGetValue(level, out var step))
            return step;
        _logger.Error(nameof(GetGradeData), $"{level}에 해당하는 GradeData가 없습니다.");
        return null;
    }
}
