/*
 * Keeps buffs in two separate stores. CharacterBuff serves one character: after Init it makes a
 * StatInst for a buff type at the first AddBuff, hands it the entries, and passes its change
 * reports on to registered listeners. BuffManagementDataModel is static and shared: it keeps bare
 * values by type and hash, sums them on request, and notifies PlayerStatManager when a single
 * entry is added or removed. In both, the hash names an entry within its type, and removal needs
 * the same pair.
 */
namespace Tallgrove.Combat;

public enum EBuffType
{
    Unknown = -1,
    Damage = 0,
    AttackSpeed = 1,
    HP = 2,
    MoveSpeed = 3,
    Meat_Acquisition_Up = 4,
    Capacity = 5,
}

public readonly record struct BuffValueData
{
    public EValueUnit Unit { get; }
    public float Value { get; }

    /// <summary>In seconds of play; 0 for ever.</summary>
    public double ExpireTime { get; }
    public bool IsExpired => ExpireTime > 0 && Time.Now >= ExpireTime;

    /// <summary>
    /// A duration of 5 given at time 100 expires at 105, that moment included; zero or a negative
    /// duration stores 0, which IsExpired does not count as over.
    /// </summary>
    public BuffValueData(EValueUnit unit, float value, float duration) =>
        (Unit, Value, ExpireTime) = (unit, value, duration > 0 ? Time.Now + duration : 0);
}

/// <summary>What strengthens one character for a while.</summary>
public class CharacterBuff
{
    private static readonly LogClassPrinter _logger = new("CharacterBuff", "ac510f");

    private readonly Dictionary<EBuffType, StatInst> _buffInstSet = [];
    private Action<StatInfo>? _onChangedBuff;
    private ECharacterType _characterType;
    private bool _isInitialized;

    /// <summary>
    /// Later calls change nothing until ReleaseBuffSet, so the first character type holds for the
    /// instances made meanwhile.
    /// </summary>
    public void Init(ECharacterType characterType)
    {
        if (!_isInitialized)
            (_characterType, _isInitialized) = (characterType, true);
    }

    public void AddBuff(EBuffType type, EValueUnit unit, int hash, float value)
    {
        if (!IsReady(nameof(AddBuff)))
            return;
        if (!_buffInstSet.TryGetValue(type, out var inst))
        {
            _buffInstSet[type] = inst = new StatInst();
            EStatType stat = type switch
            {
                EBuffType.Meat_Acquisition_Up => EStatType.Meat_Acquisition_Up,
                EBuffType.Capacity => 0,
                _ => StatConvertHelper.ConvertBuffType(type),
            };
            inst.Init(_characterType, stat);
            // Subscribed before the first Add, so that a change reported during that very call
            // already reaches the listeners.
            inst.RegistChangedStat(TellChange);
        }
        inst.Add(hash, unit, value, isShow: false);
    }

    public void RemoveBuff(EBuffType type, int hash)
    {
        if (IsReady(nameof(RemoveBuff)) && _buffInstSet.TryGetValue(type, out var inst))
            inst.Remove(hash, isShow: true);
    }

    /// <summary>
    /// Answers -1 before Init and for a type not added since; after RemoveBuff the instance stays,
    /// so its own figure comes back instead.
    /// </summary>
    public float GetFinalBuff(EBuffType type)
    {
        if (!IsReady(nameof(GetFinalBuff)))
            return -1;
        if (_buffInstSet.TryGetValue(type, out var inst))
            return inst.Stat_Final;
        _logger.Error(nameof(GetFinalBuff), $"요구하는 타입의 스탯은 추가되어있지 않습니다. type : {type}");
        return -1;
    }

    public float GetBuffByUnit(EBuffType type, EValueUnit unit)
    {
        if (!IsReady(nameof(GetBuffByUnit)))
            return -1;
        if (_buffInstSet.TryGetValue(type, out var inst))
            return inst.GetStatByUnit(unit);
        _logger.Error(nameof(GetBuffByUnit), $"요구하는 타입의 버프는 추가되어있지 않습니다. type : {type}");
        return -1;
    }

    /// <summary>
    /// Listeners outlast ReleaseBuffSet and hear of buffs added after a new Init, until they are
    /// unregistered.
    /// </summary>
    public void RegistChangedStat(Action<StatInfo> listener) => _onChangedBuff += listener;

    public void UnregistChangedStat(Action<StatInfo> listener) => _onChangedBuff -= listener;

    public void ReleaseBuffSet()
    {
        foreach (var inst in _buffInstSet.Values)
            inst.Release();
        _buffInstSet.Clear();
        // Opens the way for Init with another character type; until then adding, removing and
        // reading only log an error.
        _isInitialized = false;
    }

    public void Release()
    {
        ReleaseBuffSet();
        OnRelease();
    }

    protected virtual void OnRelease() { }

    private void TellChange(StatInfo info) => Guard.TellAll(_onChangedBuff, info);

    private bool IsReady(string caller)
    {
        if (!_isInitialized)
            _logger.Error(caller, "초기화가 진행되지 않았습니다.");
        return _isInitialized;
    }
}

/// <summary>
/// Bonuses of the player that somebody has switched on, such as what friends always have. It only remembers them: figures are worked out
/// from the friends themselves.
/// </summary>
public static class BuffManagementDataModel
{
    private static readonly LogClassPrinter _logger = new("BuffManagementDataModel", "7568F6");
    private static readonly Dictionary<EBuffType, Dictionary<int, float>> _buffValueDict = Restart.Emptied(
        new Dictionary<EBuffType, Dictionary<int, float>>()
    );

    /// <summary>The first value under a hash stays.</summary>
    public static void AddBuff(EStatCategory category, EBuffType type, EValueUnit statUnit, int hash, float value, bool isShow)
    {
        if (_buffValueDict.TryGetValue(type, out var values))
            _logger.Log("GetBuffDict", $"버프가 추가되어있습니다. buffType : {type}");
        else
            _buffValueDict[type] = values = [];
        // Just a new entry is announced: hash 7 added with 2 and then with 3 keeps 2, so a new
        // value needs RemoveBuff first.
        if (values.TryAdd(hash, value))
            PlayerStatManager.NotifyChanged();
        else
            _logger.Log(nameof(AddBuff), $"이미 버프가 추가되어 있습니다. Ally ID : {hash}");
    }

    /// <summary>
    /// The inner dictionary stays even when its last entry goes, so GetBuffValues then sums to 0
    /// without logging.
    /// </summary>
    public static void RemoveBuff(EStatCategory category, EBuffType type, int hash)
    {
        if (!_buffValueDict.TryGetValue(type, out var values))
        {
            _logger.Log("GetBuffDict", $"버프가 추가되어 있지 않습니다. buffType : {type}");
            _logger.Error(nameof(RemoveBuff), "_buffValueDict이/가 null입니다.");
        }
        else if (values.Remove(hash))
            PlayerStatManager.NotifyChanged();
        else
            _logger.Warning(nameof(RemoveBuff), $"제거하려는 버프의 Ally ID가 존재하지 않습니다. buffType : {type}, Ally ID : {hash}");
    }

    public static float GetBuffValues(EBuffType type)
    {
        if (_buffValueDict.TryGetValue(type, out var values))
            return values.Values.Sum();
        _logger.Log(nameof(GetBuffValues), $"버프가 없습니다. buffType : {type}");
        return 0;
    }

    /// <summary>
    /// Drops the entries of all types at once, without calling NotifyChanged.
    /// </summary>
    public static void Release() => _buffValueDict.Clear();
}
