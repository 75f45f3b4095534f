/*
 * Keeps the team's buffs by type and then by friend, and tells others when one comes or goes.
 * AddBuff starts a routine on first use; about once a second it collects the buffs that have run
 * out and passes them to RemoveBuff. Adding and removing raise an event and then notify
 * PlayerStatManager, so that numbers made from GetBuffValuesByUnit can be worked out anew. Release
 * stops the routine and forgets listeners and buffs.
 */
using System.Collections;

namespace Tallgrove.Combat;

/// <summary>What friends' skills do for the whole team for a while. One buff of each type for each friend who grants it.</summary>
public static class AllyBuffManagementDataModel
{
    private const double BUFF_UPDATE_INTERVAL = 1;

    private static readonly LogClassPrinter _logger = new("AllyBuffManagementDataModel", "7568F6");
    private static readonly Dictionary<EBuffType, Dictionary<int, BuffValueData>> _buffValueDict = Restart.Emptied(
        new Dictionary<EBuffType, Dictionary<int, BuffValueData>>()
    );
    private static readonly List<(EBuffType Type, int AllyID)> _expiredBuffs = Restart.Emptied(new List<(EBuffType, int)>());
    private static Routine? _coUpdateBuffDuration;

    /// <summary>The type, the friend's hash, and how much.</summary>
    public static event Action<EBuffType, int, EValueUnit, float>? OnAddBuff;
    public static event Action<EBuffType, int>? OnRemoveBuff;

    /// <summary>
    /// Init starts a routine only while the handle is null, so the reset has to clear it for the
    /// loop to begin again.
    /// </summary>
    static AllyBuffManagementDataModel() => Restart.Register(() => (_coUpdateBuffDuration, OnAddBuff, OnRemoveBuff) = (null, null, null));

    public static void Init() => _coUpdateBuffDuration ??= App.Coroutine(Co_UpdateBuffDuration());

    /// <summary>The first one stays as it is until it ends.</summary>
    /// <param name="duration">In seconds; 0 for ever.</param>
    public static void AddBuff(EBuffType type, int allyID, EValueUnit unit, float value, float duration)
    {
        if (type == EBuffType.Unknown)
            return;
        Init();
        var buffs = _buffValueDict.GetOrAdd(type, static _ => []);
        // A second buff of the same type from the same friend changes nothing: no new value, no
        // longer time, no event.
        if (!buffs.TryAdd(allyID, new BuffValueData(unit, value, duration)))
        {
            _logger.Log(nameof(AddBuff), $"이미 버프가 추가되어 있습니다. Ally ID : {allyID}");
            return;
        }
        OnAddBuff?.Invoke(type, HashOf(allyID), unit, value);
        PlayerStatManager.NotifyChanged();
        CombatStatToastViewManager.FollowQuietly();
    }

    public static void RemoveBuff(EBuffType type, int allyID)
    {
        if (type == EBuffType.Unknown)
            return;
        // A type without an entry gives null and a missing friend gives false; both end in the
        // warning, and listeners are not told.
        if (GetBuffDict(type)?.Remove(allyID) != true)
        {
            _logger.Warning(nameof(RemoveBuff), $"제거하려는 버프의 Ally ID가 존재하지 않습니다. buffType : {type}, Ally ID : {allyID}");
            return;
        }
        Guard.TellAll(OnRemoveBuff, type, HashOf(allyID));
        PlayerStatManager.NotifyChanged();
        CombatStatToastViewManager.FollowQuietly();
    }

    public static Dictionary<int, BuffValueData>? GetBuffDict(EBuffType type) => _buffValueDict.GetValueOrDefault(type);

    /// <summary>
    /// Flat and percent parts are summed apart, because callers add the one and multiply by the
    /// other. Buffs of 5 Value, 0.1 Percent and 0.2 Percent give (5, 0.3); a type without buffs
    /// gives (0, 0).
    /// </summary>
    public static (float Value, float Percent) GetBuffValuesByUnit(EBuffType type)
    {
        var (value, percent) = (0f, 0f);
        if (_buffValueDict.TryGetValue(type, out var buffs))
            foreach (var buff in buffs.Values)
            {
                value += buff.Unit == EValueUnit.Value ? buff.Value : 0;
                percent += buff.Unit == EValueUnit.Percent ? buff.Value : 0;
            }
        return (value, percent);
    }

    /// <summary>
    /// OnRemoveBuff is not raised for the buffs dropped here, so listeners have to clear up for
    /// themselves.
    /// </summary>
    public static void Release()
    {
        App.CancelCoroutine(_coUpdateBuffDuration);
        (_coUpdateBuffDuration, OnAddBuff, OnRemoveBuff) = (null, null, null);
        _buffValueDict.Clear();
    }

    private static int HashOf(int allyID) => StatHashHelper.GetHash(EStatCategory.AllyBuff, allyID);

    private static IEnumerator Co_UpdateBuffDuration()
    {
        // The deadline moves by whole steps, not from the current time, so a late frame does not
        // delay later checks. After a long stall the missed checks run one after another without
        // waiting.
        for (var next = Time.Now + BUFF_UPDATE_INTERVAL; ; next += BUFF_UPDATE_INTERVAL)
        {
            while (Time.Now < next)
                yield return null;
            // The expired ones are gathered first, because RemoveBuff calls listeners, and one
            // that adds a buff would break the enumeration.
            _expiredBuffs.Clear();
            foreach (var (type, buffs) in _buffValueDict)
            {
                foreach (var (allyID, buff) in buffs)
                    if (buff.IsExpired)
                        _expiredBuffs.Add((type, allyID));
            }
            foreach (var (type, allyID) in _expiredBuffs)
                RemoveBuff(type, allyID);
        }
    }
}
