/*
 * Runs one zone of the field: its grounds, trigger objects, gate, lock signs, border, camera areas
 * and enemies. Init brings them into the state that fits the player's level and the lock, and
 * later calls move them on from there: SetLock and then Unlock for the opening, TryUpdateExpose
 * and SetActiveZone for showing and hiding. _isLock and _def are shared by these paths and decide
 * what may be seen. Release hands the parts back and lets Init run again.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>A part of a chapter that opens with a level of the player, with all that stands in it.</summary>
public sealed class Zone : BehaviourBase, IPrepared
{
    private const float WAIT_UNLOCK_TIME = 2;

    /// <summary>
    /// Open is triggered by Unlock, while the player watches; Opened is for a gate that was open
    /// before, at Init or when the zone is shown again.
    /// </summary>
    private static readonly int KEY_ANIM_OPEN = Animator.Hash("Open");
    private static readonly int KEY_ANIM_OPENED = Animator.Hash("Opened");

    [Set]
    private int _id = -1;

    [Set]
    private List<ZoneTriggerObject> _zoneObjs = [];

    [Set]
    private List<ZoneShowObject> _zoneShowObjs = [];

    [Set]
    private SceneObject? _unlockCamTf = null;

    [Set]
    private Zone_Ground? _normalGround = null;

    [Set]
    private Zone_Ground? _hiddenGround = null;

    [Set]
    private List<Animator> _doorAnims = [];

    [Set]
    private List<SceneObject> _lockShowingObjs = [];

    [Set]
    private List<SceneObject> _doorAnimObjs = [];

    [Set]
    private List<SceneObject> _cutsceneHideObjs = [];

    [Set]
    private string _audioName = "";

    [Set]
    private List<ZoneLockIndicator> _lockIndicators = [];

    [Set]
    private List<GuideText> _guideTexts = [];

    [Set]
    private List<CameraZoomArea> _zoomAreas = [];

    [Set]
    private List<EntranceToggleGroup> _entranceToggleGroups = [];

    /// <summary>Stops who is too young for the zone.</summary>
    [Set]
    private LockZone? _border = null;

    /// <summary>Only where newcomers are welcomed.</summary>
    [Set]
    private FirstZoneOnboardingEnvironment? _onboardingEnvironment = null;

    /// <summary>
    /// Filled by Init from _zoneObjs; lookups by type and Release work on this, not on the list.
    /// </summary>
    private readonly Dictionary<EZoneObjectType, ZoneTriggerObject> _objDict = [];
    private bool _isInitialized;
    private bool _isLock = true;
    private ZoneDef? _def;
    private SceneObject? _enemyPlacementInst;
    private Action? _onUnlocked;

    public int ID => _id;
    /// <summary>
    /// -1 until Init has set the definition. No level from 0 up is below that, so SetActiveShowObj
    /// then leaves the border off.
    /// </summary>
    public int UnlockLevel => _def?.UnlockLevel ?? -1;
    public int Chapter => _def?.Chapter ?? -1;
    public FirstZoneOnboardingEnvironment? OnboardingEnvironment => _onboardingEnvironment.Alive();
    public SceneObject? UnlockCamTf => _unlockCamTf.Alive();

    public void Init(int level, bool isLock, ZoneDef def, Action<CameraZoomInfo, bool>? onChangeZoomArea)
    {
        if (_isInitialized)
            return;
        (_isInitialized, _def, _isLock) = (true, def, isLock);
        // _def and _isLock are already set at this point, because UnlockLevel and SetActiveShowObj
        // read them further down.
        _normalGround.Alive()?.Init(isLock, _id, EZoneType.Normal);
        _hiddenGround.Alive()?.Init(isLock, _id, EZoneType.Hidden);
        // The first object of a type wins. A second one is neither initialised here nor released
        // later, as Release walks the dictionary.
        foreach (var one in _zoneObjs)
            if (_objDict.TryAdd(one.Type, one))
                one.Init();
        foreach (var indicator in _lockIndicators)
            indicator.SetUnlockLevelText(UnlockLevel);
        SetActiveLockIndicator(isLock);
        SetActiveShowObj(level);
        if (!isLock)
            OpenDoors(KEY_ANIM_OPENED);
        _guideTexts.ForEach(static text => text.Init());
        _zoomAreas.ForEach(area => area.Init(onChangeZoomArea));
        _entranceToggleGroups.ForEach(static group => group.Init());
    }

    /// <summary>Clouds drift off, colours return and the gate opens. The lock is off already.</summary>
    /// <param name="doneCallback">Once, however it ends.</param>
    public void Unlock(int level, bool immediate, Action? doneCallback)
    {
        // Reads the field, so SetLock(false) has to come before Unlock. With the lock still on,
        // the signs would be shown again, and the border would stay for a level below UnlockLevel.
        SetActiveLockIndicator(_isLock);
        OpenDoors(KEY_ANIM_OPEN);
        SetActiveShowObj(level);
        // With a ground, the callback is handed to its colour change and this class keeps no hold
        // of it; without one, the zone waits the same time itself.
        if (_normalGround.Exists())
            _normalGround.StartLerpColor(WAIT_UNLOCK_TIME, immediate, doneCallback);
        else
        {
            // Added to, not replaced: a second Unlock during the wait keeps the callback of the
            // first.
            _onUnlocked += doneCallback;
            // An inactive zone starts no routine, so the callback is told at once and the caller
            // is not left waiting.
            if (IsActiveAndEnabled)
                StartRoutine(Co_WaitForUnlock());
            else
                Guard.TellOnce(ref _onUnlocked);
        }
    }

    public void SetLock(bool isLock) => _isLock = isLock;

    /// <summary>Whether it may be drawn. A closed zone is shown or hidden by this.</summary>
    public bool TryUpdateExpose(int level)
    {
        if (_def is null)
            return false;
        // An open zone is allowed at any level, but its object is not switched here; the caller
        // does that with SetActiveZone.
        if (!_isLock)
            return true;
        // Reaching the level is enough: with ExposeLevel 5 a closed zone is hidden at 4 and shown
        // at 5.
        var isExposed = level >= _def.ExposeLevel;
        Object.SetActive(isExposed);
        return isExposed;
    }

    public void SetActiveZone(bool isActive)
    {
        // Read before the switch, as the doors are to be set to opened only on a change from
        // hidden to shown, not at each call for a zone already in view.
        var wasActive = Object.ActiveSelf;
        Object.SetActive(isActive);
        if (isActive && !wasActive && !_isLock)
            OpenDoors(KEY_ANIM_OPENED);
    }

    /// <summary>The border goes with the level that opens the zone, also at the next start. Where a chapter begins there is none.</summary>
    public void SetActiveShowObj(int level)
    {
        foreach (var one in _zoneShowObjs)
            one.SetActiveByType(level);
        // Both must hold. With UnlockLevel 10 a locked zone has its border at level 9 and loses it
        // at 10, even while _isLock is still true.
        _border.Alive()?.Object.SetActive(_isLock && level < UnlockLevel);
    }

    public void SetActiveLockIndicator(bool isActive) => _lockIndicators.ForEach(indicator => indicator.IsActive = isActive);

    public void SetActiveCutsceneHideObjs(bool isActive) => _cutsceneHideObjs.ForEach(one => one.SetActive(isActive));

    public void ResetEntranceToggleGroups() => _entranceToggleGroups.ForEach(static group => group.ResetToggleObject());

    /// <summary>Ten times a second.</summary>
    public void UpdateZone()
    {
        foreach (var area in _zoomAreas)
            area.UpdateArea();
    }

    /// <summary>
    /// Asks just for an entry, whereas GetObject also gives null when the entry's object has been
    /// destroyed.
    /// </summary>
    public bool HasObject(EZoneObjectType type) => _objDict.ContainsKey(type);

    public ZoneTriggerObject? GetObject(EZoneObjectType type) => _objDict.GetValueOrDefault(type).Alive();

    public SceneObject? GetObjectTf(EZoneObjectType type) => GetObject(type).Alive()?.Object;

    public SceneObject? GetObjCamTf(EZoneObjectType type) => GetObject(type).Alive()?.CamTf;

    public void SetActiveObjectTrigger(EZoneObjectType type, bool isActive) => GetObject(type).Alive()?.SetAcitveTrigger(isActive);

    void IPrepared.Prepare()
    {
        if (EnemyPlacementCatalog.PathOf(_id) is not "" and var path)
            Assets.Load<SceneObject>(path);
    }

    /// <summary>Puts the zone's enemies into it, once.</summary>
    public void LoadEnemyPlacement(string path)
    {
        if (_enemyPlacementInst.Exists())
            return;
        if (path == "")
            Log.Error($"[{nameof(Zone)}] prefabPath가 비어 있습니다. zoneId={_id}");
        else if (ResourceLoader.Load<SceneObject>(path) is { } placement)
        {
            _enemyPlacementInst = ObjectUtil.Instantiate(placement, Object)!;
            // These areas join the zone's own, so UpdateZone and Release cover them too. Init
            // hands the listener to the areas listed at that time, so the enemies have to be
            // placed before it.
            _zoomAreas.AddRange(_enemyPlacementInst.GetAllInChildren<CameraZoomArea>(includeInactive: true));
        }
    }

    public void Release()
    {
        _enemyPlacementInst.Alive()?.Destroy();
        _normalGround.Alive()?.Release();
        _hiddenGround.Alive()?.Release();
        _guideTexts.ForEach(static text => text.Release());
        _zoomAreas.ForEach(static area => area.Release());
        _entranceToggleGroups.ForEach(static group => group.Release());
        foreach (var one in _objDict.Values)
            one.Release();
        _objDict.Clear();
        (_enemyPlacementInst, _isInitialized) = (null, false);
    }

    /// <summary>The gate's clip calls these two.</summary>
    public void OnTriggerPlaySound()
    {
        // A zone without a sound name opens silently.
        if (_audioName != "")
            AudioHelper.PlaySFX(_audioName);
    }

    public void OnTriggerDoorAnimDone()
    {
        // Left to the end of the clip, since hiding the gate's parts sooner would cut its movement
        // short.
        _lockShowingObjs.ForEach(static one => one.SetActive(false));
        _doorAnimObjs.ForEach(static one => one.SetActive(false));
    }

    /// <summary>
    /// Switched off during the wait, the zone tells the pending callback here, so that whoever
    /// waits for the unlock can go on.
    /// </summary>
    protected override void OnDisable() => Guard.TellOnce(ref _onUnlocked);

    private void OpenDoors(int trigger) => _doorAnims.ForEach(door => door.SetTrigger(trigger));

    private IEnumerator Co_WaitForUnlock()
    {
        yield return CoroutineUtil.WaitForSeconds(WAIT_UNLOCK_TIME);
        Guard.TellOnce(ref _onUnlocked);
    }
}
