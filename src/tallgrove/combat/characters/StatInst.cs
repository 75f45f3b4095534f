/*
 * Keeps the contributions to one stat and works out its final value. Each contribution is stored
 * under a hash, and running sums per unit, and per source and unit, are adjusted by the difference
 * whenever one is added, replaced or removed. The final value is then formed from those sums, by a
 * rule that depends on the character type and, for the player, on the stat, and listeners are
 * told. Init must come before the first Add or Remove, and after Release both are refused.
 */
namespace Tallgrove.Combat;

/// <summary>All that adds to one stat of one character, summed by unit and by source.</summary>
public sealed class StatInst
{
    private static readonly LogClassPrinter _logger = new("CharacterStat", "ac510f");

    private readonly Dictionary<int, StatElement> _statSetByHash = [];
    private readonly Dictionary<EValueUnit, float> _statSetByUnit = [];
    /// <summary>
    /// Filled only by contributions that arrive as StatData; those added by bare hash are missing
    /// here.
    /// </summary>
    private readonly Dictionary<EStatCategory, Dictionary<EValueUnit, float>> _statSetByCategory = [];
    private Action<StatInfo>? _onChangedStat;
    private ECharacterType _characterType;
    private EStatType _statType;
    private float _stat_final;
    private bool _isInitialized;
    private bool _isReleased;

    public float Stat_Final => _stat_final;

    public void Init(ECharacterType charcaterType, EStatType statType)
    {
        // Only the first call counts; later ones are ignored without a message.
        if (!_isInitialized)
            (_characterType, _statType, _isInitialized) = (charcaterType, statType, true);
    }

    public void Release()
    {
        // Final for this instance, as Init does not lift the released flag. The last final value
        // can still be read.
        _statSetByHash.Clear();
        (_onChangedStat, _isReleased) = (null, true);
    }

    public void RegistChangedStat(Action<StatInfo> listener) => _onChangedStat += listener;

    public void UnregistChangedStat(Action<StatInfo> listener) => _onChangedStat -= listener;

    public bool IsAddedStatByHash(int hash) => _statSetByHash.ContainsKey(hash);

    public float GetStatByUnit(EValueUnit unit)
    {
        // A unit whose parts were all removed keeps its entry and is answered without an error;
        // only one that was never added is logged.
        if (_statSetByUnit.TryGetValue(unit, out var sum))
            return sum;
        _logger.Error(nameof(GetStatByUnit), "error");
        return 0;
    }

    /// <summary>What came under the same hash before gives way.</summary>
    public void Add(int hash, EValueUnit unit, float value, bool isShow)
    {
        if (!IsReady(nameof(Add)))
            return;
        var change = Put(hash, unit, value, _statSetByUnit);
        // The plain unit rule is used here for each character type, so a bot's value changes too,
        // and the player's formula by source is not applied.
        Change(ByUnit(_statSetByUnit), change, unit, isShow);
    }

    public void Add(StatData? data)
    {
        if (data is null)
        {
            _logger.Error(nameof(Add), "추가하려는 스탯 데이터가 null입니다.");
            return;
        }
        if (!IsReady(nameof(Add)))
            return;
        // The entry stays even when its parts are removed later, and BySource tests for the
        // presence of one.
        if (!_statSetByCategory.TryGetValue(data.StatCategory, out var sums))
            _statSetByCategory[data.StatCategory] = sums = [];
        var change = Put(data.Hash, data.ValueUnit, data.Value, _statSetByUnit, sums);
        Change(Recalculated(), change, data.ValueUnit, data.IsShowView);
    }

    public void Remove(int hash, bool isShow) => Remove(hash, isShow, null);

    /// <summary>
    /// The category has to be the one the part was added under, because its sums are reduced along
    /// with the totals.
    /// </summary>
    public void Remove(EStatCategory category, int hash, bool isShow)
    {
        if (_statSetByCategory.TryGetValue(category, out var sums))
            Remove(hash, isShow, sums);
        else
            _logger.Error(nameof(Remove), $"요구하는 타입의 스탯은 추가되어있지 않습니다. category : {category}");
    }

    private void Remove(int hash, bool isShow, Dictionary<EValueUnit, float>? sumsOfCategory)
    {
        if (!IsReady(nameof(Remove)) || !_statSetByHash.TryGetValue(hash, out var element))
            return;
        // Both sums are checked before either is touched, so a refused removal changes nothing.
        if (!_statSetByUnit.ContainsKey(element.Unit) || sumsOfCategory?.ContainsKey(element.Unit) == false)
        {
            _logger.Error(nameof(Remove), $"요구하는 타입의 스탯은 추가되어있지 않습니다. unit : {element.Unit}");
            return;
        }
        _statSetByUnit[element.Unit] -= element.Value;
        if (sumsOfCategory is not null)
            sumsOfCategory[element.Unit] -= element.Value;
        _statSetByHash.Remove(hash);
        Change(Recalculated(), -element.Value, element.Unit, isShow);
    }

    private bool IsReady(string caller)
    {
        if (_isInitialized && !_isReleased)
            return true;
        _logger.Error(caller, _isInitialized ? "스탯 데이터 컨테이너가 null입니다." : "초기화가 진행되지 않았습니다.");
        return false;
    }

    /// <summary>How much more there is than before.</summary>
    private float Put(int hash, EValueUnit unit, float value, params ReadOnlySpan<Dictionary<EValueUnit, float>> sums)
    {
        if (!_statSetByHash.TryGetValue(hash, out var element))
            _statSetByHash[hash] = element = new StatElement(hash, _statType, unit);
        // A new element starts at 0, so its whole value counts. If a hash held 5 and now brings 8,
        // the sums rise by 3. This relies on a hash keeping its unit and category.
        var change = value - element.Value;
        foreach (var sum in sums)
            sum[unit] = sum.GetValueOrDefault(unit) + change;
        element.ChangeValue(value);
        return change;
    }

    private void Change(float final, float change, EValueUnit unit, bool isShow)
    {
        var before = _stat_final;
        // Stored before the listeners are told, so one that reads Stat_Final gets the new value.
        // They are told even if the value stayed the same.
        _stat_final = final;
        Guard.TellAll(_onChangedStat, new StatInfo(_statType, before, final, change, unit, isShow));
    }

    private float Recalculated() =>
        _characterType switch
        {
            ECharacterType.Bot => _stat_final,
            ECharacterType.Player => ForPlayer(),
            _ => ByUnit(_statSetByUnit),
        };

    /// <summary>
    /// A value of 10 with 0.2 percent gives 10 * 1.2 = 12. With no plain value the percentage
    /// itself is the result, 0.2, as for stats that are made of percentages only.
    /// </summary>
    private static float ByUnit(Dictionary<EValueUnit, float> sums)
    {
        var value = sums.GetValueOrDefault(EValueUnit.Value);
        if (!sums.TryGetValue(EValueUnit.Percent, out var percent))
            return value;
        return value == 0 ? percent : value * (1 + percent);
    }

    /// <summary>
    /// Stats named in neither group keep their present value.
    /// </summary>
    private float ForPlayer() =>
        _statType switch
        {
            EStatType.MaxHP
            or EStatType.Damage
            or EStatType.HP_Regen
            or EStatType.Critical_Damage
            or EStatType.Capacity
            or EStatType.Attack_Count
            or EStatType.Gun_Damage => BySource(),
            EStatType.Move_Speed
            or EStatType.Range
            or EStatType.Critical_Chance
            or EStatType.Attack_Speed
            or EStatType.Damage_Reduction
            or EStatType.Meat_Acquisition_Up
            or EStatType.Exp_Up
            or EStatType.Gun_Speed
            or EStatType.Exp => ByUnit(_statSetByUnit),
            _ => _stat_final,
        };

    /// <summary>
    /// Without LiveOps, a base of 100, 20 from levels, 30 from the main ability and 10 from talent
    /// make 160; an RVBUff of 0.5 then gives 160 * 1.5 = 240.
    /// </summary>
    private float BySource()
    {
        var sum = Of(EStatCategory.Base) + Of(EStatCategory.LevelUp);
        var liveOps = Of(EStatCategory.LiveOps);
        // Presence decides, not size: once the source has an entry, the constant factor and the
        // rounding apply even if its sum is 0.
        if (_statSetByCategory.ContainsKey(EStatCategory.LiveOps))
            sum = MathF.Round(sum * (liveOps + 1) * DefineHelper.GetDefineFloat(StaticDefine.PLAYER_STAT_FACTOR_A));
        var main = Of(EStatCategory.MainAbility);
        sum +=
            Of(EStatCategory.Talent)
            + main
            + Of(EStatCategory.SpecialAbility)
            + Of(EStatCategory.PurpleAmberAbility)
            + Of(EStatCategory.AllyBuff)
            + Of(EStatCategory.AllyStatue)
            + MathF.Max(liveOps, 0) * main * DefineHelper.GetDefineFloat(StaticDefine.PLAYER_STAT_FACTOR_B);
        var factor = 1 + Of(EStatCategory.RVBUff) + Of(EStatCategory.SubscriptionBuff) + Of(EStatCategory.AllyTag);
        // A factor of 1 or less is ignored and the sum is returned without this last rounding.
        return factor > 1 ? MathF.Round(sum * factor) : sum;
    }

    private float Of(EStatCategory source) => _statSetByCategory.TryGetValue(source, out var sums) ? ByUnit(sums) : 0;
}
