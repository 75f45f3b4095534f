/*
 * Holds the ally units that follow the player and keeps them in step with the slot list of
 * AllyManagementManager. Init stores the player, the formation places and the stat getter,
 * subscribes to buff, stat and management events and builds the first units; Release undoes this.
 * A unit's index in _allyUnits is also its index in _transforms, so RefreshAllyUnitsByEquip places
 * them all again once it has removed and added. The static methods reach the current manager
 * through _instance and do nothing when there is none.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Keeps one friend in the field for each who lives in the cave, and each in its place around the player.</summary>
public sealed class AllyUnitManager
{
    private const int MAX_UNIT_COUNT = 20;

    private static readonly LogClassPrinter _logger = new("AllyUnitGenerator", "7568F6");
    private static AllyUnitManager? _instance;

    private readonly List<AllyUnit> _allyUnits = [];
    /// <summary>
    /// IDs of units that came after Init and still wait for their equip effect. It plays when the
    /// management view hides, and a unit removed before then loses its entry.
    /// </summary>
    private readonly List<int> _pendingAllyEquipIds = [];
    private List<SceneObject>? _transforms;
    private CharacterBase? _player;
    private Func<EStatType, float>? _onGetStat;
    /// <summary>
    /// NaN equals nothing, not even itself, so the first stat change after Init or Release gets
    /// past the comparison in OnPlayerStatChanged, even when the speed is 0.
    /// </summary>
    private float _cachedAncientAtkSpd = float.NaN;
    private bool _isInitialized;

    public int UnitCount => _allyUnits.Count;

    static AllyUnitManager() => Restart.Register(() => _instance = null);

    public static void AddUnit(int allyID) => _instance?.OnAddUnit(allyID);

    public static void RemoveUnit(int allyID) => _instance?.OnRemoveUnit(allyID);

    public void Init(List<SceneObject>? transforms, CharacterBase player, Func<EStatType, float>? onGetStat)
    {
        // A second call without Release would subscribe each handler twice, and buffs would then
        // be added twice.
        if (_isInitialized)
            return;
        (_transforms, _player, _onGetStat) = (transforms, player, onGetStat);
        AllyBuffManagementDataModel.OnAddBuff += AddBuff;
        AllyBuffManagementDataModel.OnRemoveBuff += RemoveBuff;
        PlayerStatManager.RegistOnChanged(OnPlayerStatChanged);
        AllyManagementManager.EvtEquipEnd += RefreshAllyUnitsByEquip;
        AllyManagementManager.EvtUnequipEnd += RefreshAllyUnitsByEquip;
        AllyManagementManager.EvtLevelUpDone += RefreshAllyStatus;
        AllyManagementManager.EvtHideView += FlushPendingAllyEquipEffects;
        _instance ??= this;
        // Needs the fields set above, and runs while _isInitialized is still false: OnAddUnit then
        // leaves these first units out of the pending list, so they get no equip effect.
        RefreshAllyUnitsByEquip();
        _isInitialized = true;
    }

    public void Release()
    {
        AllyBuffManagementDataModel.OnAddBuff -= AddBuff;
        AllyBuffManagementDataModel.OnRemoveBuff -= RemoveBuff;
        PlayerStatManager.UnregistOnChanged(OnPlayerStatChanged);
        AllyManagementManager.EvtEquipEnd -= RefreshAllyUnitsByEquip;
        AllyManagementManager.EvtUnequipEnd -= RefreshAllyUnitsByEquip;
        AllyManagementManager.EvtLevelUpDone -= RefreshAllyStatus;
        AllyManagementManager.EvtHideView -= FlushPendingAllyEquipEffects;
        foreach (var unit in _allyUnits)
            Dismiss(unit);
        _allyUnits.Clear();
        _pendingAllyEquipIds.Clear();
        (_transforms, _player, _onGetStat, _cachedAncientAtkSpd, _isInitialized) = (null, null, null, float.NaN, false);
        // Another manager may hold the place, since Init does not replace one that is there;
        // releasing this one must not clear it.
        if (_instance == this)
            _instance = null;
    }

    // ---- told by the player

    public void UpdateDestination()
    {
        // With _transforms null the comparison with its Count is false, so the loop ends at once.
        // Units beyond the last place keep their old destination.
        for (var i = 0; i < _allyUnits.Count && i < _transforms?.Count; i++)
            _allyUnits[i].UpdateDestination(_transforms[i]);
    }

    public void UpdateTarget(CharacterBase target)
    {
        foreach (var unit in _allyUnits)
            if (unit.Object.ActiveInHierarchy)
                unit.UpdateTarget(target);
    }

    public void StopUpdateTarget()
    {
        foreach (var unit in _allyUnits)
            if (unit.Object.ActiveInHierarchy)
                unit.StopUpdateTarget();
    }

    public void ResetFormation()
    {
        foreach (var unit in _allyUnits)
            unit.ResetFormation();
    }

    public void ChangeModelScale(float scaleFactor)
    {
        foreach (var unit in _allyUnits)
            unit.ChangeModelScale(scaleFactor, immediate: false);
    }

    /// <summary>While the player is a friend, that friend is not beside it.</summary>
    public void SetActiveAlly(int allyID, bool isActive)
    {
        var index = _allyUnits.FindIndex(unit => unit.ID == allyID);
        if (index < 0)
            return;
        var unit = _allyUnits[index];
        // Moved before the effect plays, because PlayEffect takes its position from the unit.
        if (index < _transforms?.Count)
            unit.WarpFormation(_transforms[index]);
        // Compared before SetActive, while the old state can still be read. A call that changes
        // nothing plays no effect.
        if (unit.Object.ActiveSelf != isActive)
            PlayEffect(EEffectType.AllyTag, unit);
        unit.Object.SetActive(isActive);
    }

    public static void PlayBuffEffectOnAllUnits()
    {
        if (_instance is not { } manager)
            return;
        foreach (var unit in manager._allyUnits)
            if (unit.Object.ActiveInHierarchy)
                unit.PlayBuffEffect();
        if (manager._player is PlayableCharacter { IsDestroyed: false } player)
            player.PlayBuffEffect();
    }

    // ---- who comes and goes

    private void RefreshAllyUnitsByEquip()
    {
        var slots = AllyManagementManager.GetSlotList();
        // Backwards, because OnRemoveUnit shortens the list under the loop. With units 3, 4 and
        // slots 3, -1, 5, unit 4 goes, 5 is added below, and the list becomes 3, 5.
        for (var i = _allyUnits.Count - 1; i >= 0; i--)
            if (!slots.Any(slot => slot.AllyID == _allyUnits[i].ID))
                OnRemoveUnit(_allyUnits[i].ID);
        // A slot with -1 gets no unit. The list is searched anew for each slot, so an ID that
        // stands in two slots is added once.
        foreach (var slot in slots)
            if (slot.AllyID != -1 && _allyUnits.TrueForAll(unit => unit.ID != slot.AllyID))
                OnAddUnit(slot.AllyID);
        // A removal moves later units down by one index, so each is put where its new index says.
        for (var i = 0; i < _allyUnits.Count; i++)
            AssignFormation(_allyUnits[i], i);
    }

    /// <summary>
    /// Does not look for a unit with the same ID; RefreshAllyUnitsByEquip does that before it
    /// calls. At 20 units the next one is refused with a log entry.
    /// </summary>
    private void OnAddUnit(int allyID)
    {
        if (_allyUnits.Count >= MAX_UNIT_COUNT)
        {
            _logger.Log(nameof(AddUnit), $"{MAX_UNIT_COUNT}마리 이상 생성할 수 없습니다.");
            return;
        }
        if (!AllyUnitGenerator.Generate(allyID, Vector3.Zero, Vector3.Zero, _onGetStat).Exists(out var unit))
        {
            _logger.Error(nameof(AddUnit), "AllyUnit이 null입니다.");
            return;
        }
        if (_player.Exists())
            unit.SetPlayer(_player);
        _allyUnits.Add(unit);
        AssignFormation(unit, _allyUnits.Count - 1);
        // The player is this ally at the moment. Its unit is hidden but stays in the list, so it
        // keeps its index and SetActiveAlly can find it later.
        if (AllyTagManager.IsTaggingAlly(allyID))
            unit.Object.SetActive(false);
        if (_isInitialized && !_pendingAllyEquipIds.Contains(allyID))
            _pendingAllyEquipIds.Add(allyID);
    }

    private void OnRemoveUnit(int allyID)
    {
        // Done before the search, so the entry goes even when no unit has this ID.
        _pendingAllyEquipIds.Remove(allyID);
        if (_allyUnits.Find(unit => unit.ID == allyID) is not { } unit)
            return;
        _allyUnits.Remove(unit);
        Dismiss(unit);
    }

    private static void Dismiss(AllyUnit unit)
    {
        // The unit's object may be gone already, for instance when the scene went first; then
        // nothing is left to let go.
        if (!unit.Exists())
            return;
        unit.UnregistOnGetStatData();
        unit.Release();
        unit.Object.Destroy();
    }

    /// <summary>
    /// Warps the unit to its place and makes that place its destination. Without a usable place it
    /// logs an error and the unit stays where it is, still in the list.
    /// </summary>
    private void AssignFormation(AllyUnit unit, int index)
    {
        if (_transforms is null)
            _logger.Error(nameof(AssignFormation), "_transforms이 null입니다.");
        else if (index < 0 || index >= _transforms.Count)
            _logger.Error(nameof(AssignFormation), $"포메이션 인덱스가 유효하지 않습니다. index: {index}");
        else if (!_transforms[index].Exists())
            _logger.Error(nameof(AssignFormation), $"포메이션 Transform이 null입니다. index: {index}");
        else
        {
            unit.WarpFormation(_transforms[index]);
            unit.UpdateDestination(_transforms[index]);
        }
    }

    /// <summary>One greets the new friends when one sees the field again.</summary>
    private void FlushPendingAllyEquipEffects()
    {
        foreach (var unit in _allyUnits)
            if (_pendingAllyEquipIds.Contains(unit.ID))
                PlayEffect(EEffectType.AllyEquip, unit);
        _pendingAllyEquipIds.Clear();
    }

    private static void PlayEffect(EEffectType type, AllyUnit unit)
    {
        if (!EffectPool.Get(type).Exists(out var effect))
            return;
        effect.Object.Position = unit.Object.Position;
        // Follows the model scale of the current chapter view, or 1 when there is no definition.
        effect.SetScaleFixedFactor(StaticsChapterPlayerView.GetCurrentDef()?.ModelScaleFactor ?? 1);
        effect.Play();
    }

    // ---- stronger and weaker

    private void AddBuff(EBuffType type, int hash, EValueUnit unit, float value)
    {
        foreach (var ally in _allyUnits)
            ally.AddBuff(type, unit, hash, value);
        // After the loop, so that each unit works out its speed with the new buff already in it.
        // RemoveBuff keeps the same order.
        RefreshAttackSpeed(type);
    }

    private void RemoveBuff(EBuffType type, int hash)
    {
        foreach (var ally in _allyUnits)
            ally.RemoveBuff(type, hash);
        RefreshAttackSpeed(type);
    }

    private void RefreshAttackSpeed(EBuffType type)
    {
        if (type != EBuffType.AttackSpeed)
            return;
        foreach (var ally in _allyUnits)
            ally.RefreshAttackSpeed();
    }

    private void OnPlayerStatChanged()
    {
        // Without a getter the speed counts as 0. This handler hears of stat changes in general,
        // so the cached value spares the units a refresh when the attack speed stayed the same.
        var attackSpeed = _onGetStat?.Invoke(EStatType.Ally_Attack_Speed) ?? 0;
        if (attackSpeed == _cachedAncientAtkSpd)
            return;
        _cachedAncientAtkSpd = attackSpeed;
        RefreshAttackSpeed(EBuffType.AttackSpeed);
    }

    private void RefreshAllyStatus(IAllyInst ally)
    {
        foreach (var unit in _allyUnits)
            if (unit.ID == ally.ID)
                unit.RefreshAlly(ally);
    }
}
