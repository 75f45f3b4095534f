/*
 * Builds a chapter's field, drives it frame by frame and takes it apart. Co_Init wires the world,
 * checks that player, camera and start exist, wires the fighters a frame later and the features a
 * frame after that, and then puts the player on the field. OnUpdate drives the camera, the zone
 * detector and the managers while the camera exists. Release undoes the wiring: events and
 * managers here are partly static and outlive this object, so a hook added during wiring needs its
 * counterpart there. OnDiePlayer and OnRevivePlayer bring a fallen player back, the first at the
 * start, the second on the spot.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>The root of a chapter's world: wires the field once, lets it work in each frame, and takes it down.</summary>
public sealed partial class Chapter : BehaviourBase
{
    /// <summary>The chapter, and in it the zone, where every player begins.</summary>
    private const int FIRST = 1;

    /// <summary>
    /// Decides the music, whether the newcomer is welcomed, and under which number the visit is
    /// counted.
    /// </summary>
    [Set]
    private int _number = FIRST;

    [Set]
    private PlayableCharacter? _player = null;

    [Set]
    private CamController? _cam = null;

    [Set]
    private SceneObject? _startTf = null;

    /// <summary>
    /// May stay unset: a first visit then begins at _startTf like any other.
    /// </summary>
    [Set]
    private SceneObject? _openingTf = null;

    [Set]
    private Rock? _rock = null;

    [Set]
    private Portal? _portal = null;

    private readonly ZoneDetector _zoneDetector = new();
    /// <summary>
    /// Null until WireFighters has run and again after Release. The public methods that pass calls
    /// on to it, or to _allyUnitManager, do nothing in the meantime.
    /// </summary>
    private EnemyManager? _enemyManager;
    private BuildingContainer? _buildingContainer;
    private AllyUnitManager? _allyUnitManager;
    private IEggCollectBehaviourHandler? _eggCollectHandler;
    private RVEggNestController? _rvEggNests;
    /// <summary>
    /// Made in the first chapter alone, so it stays null in the others.
    /// </summary>
    private FirstZoneOnboardingController? _firstZoneOnboarding;

    /// <summary>The number of the chapter that was wired last; -1 before the first.</summary>
    public static int CurrentChapter { get; set; } = -1;

    /// <summary>
    /// A static number would otherwise keep the last chapter's value through a restart. The
    /// constructor runs once, before the type is first used.
    /// </summary>
    static Chapter() => Restart.Register(static () => CurrentChapter = -1);

    public int Number => _number;
    public PlayableCharacter? Player => _player.Alive();
    public CamController? Cam => _cam.Alive();

    public IJoypadInputContext? CreateJoypadInputContext() => _player.Alive()?.CreateJoypadInputContext();

    public EggHatcher? FindAvailableHatcher() => FindEggHatcherHelper.FindAvailableHatcher();

    public void ChangeAllyModelScale(float scaleFactor) => _allyUnitManager?.ChangeModelScale(scaleFactor);

    public void StopAllyUpdateTarget() => _allyUnitManager?.StopUpdateTarget();

    public void SetActiveAlly(int allyID, bool isActive) => _allyUnitManager?.SetActiveAlly(allyID, isActive);

    public void EnableEnemiesInZone(int zoneID) => _enemyManager?.EnableEnemiesInZone(zoneID);

    public void DisableEnemiesInZone(int zoneID) => _enemyManager?.DisableEnemiesInZone(zoneID);

    public void EnableAllFieldEnemies() => _enemyManager?.EnableAllFieldEnemies();

    public void DisableAllFieldEnemies() => _enemyManager?.DisableAllFieldEnemies();

    /// <summary>In three frames, for the sake of the loading bar.</summary>
    /// <param name="onShowExp">Experience was gained there.</param>
    public IEnumerator Co_Init(Action<SceneObject, int> onShowExp, Action<HPData> onChangeHP)
    {
        Guard.Try(WireWorld);
        // The check comes after WireWorld, so an incomplete chapter has already set CurrentChapter
        // and wired its world, but gets no fighters, no features and no spawn. The locals carry
        // the checked references past the yields.
        if (!_player.Exists(out var player) || !_cam.Exists(out var cam) || !_startTf.Exists())
        {
            Log.Error($"{this}: _player, _cam and _startTf must be set");
            yield break;
        }
        Guard.Try(ZoneManager.LoadEnemyPlacement);
        Guard.Try(() => ZoneManager.ExcutePostProcessing(OnChangeZoomArea));
        yield return null;
        Guard.Try(() => WireFighters(player, cam, onShowExp, onChangeHP));
        yield return null;
        // Needs no guard around it, because it guards its steps one at a time.
        WireFeatures();
        cam.ChangeTrackImmdiately(true);
        // Comes after WireFighters, which has called Init on the player that is warped here.
        EnterField();
        // The place is passed as a function, so the navigator can ask for Home again instead of
        // keeping today's position.
        GlobalNavigator.Play(ENavigator.Home, player.Object, () => player.Home);
    }

    private void WireWorld()
    {
        // Set before the rest, because StaticsChapterPlayerView.GetCurrentDef and ChapterClearView
        // look up their rows and texts by this number.
        CurrentChapter = _number;
        FindEggHatcherHelper.SetChapter(this);
        BGMManager.Play(_number == FIRST ? EBGMType.Stage_1 : EBGMType.Stage_2); // until the zone is entered
        ChapterItemManager.SetupScene(_cam);
        BuildingManager.SetupScene();
        _buildingContainer = Get<BuildingContainer>();
        _buildingContainer.Alive()?.Init();
        if (_rock.Exists())
        {
            _rock.Init();
            // The event is static and would hold on to the rock, so Release takes the same method
            // off again before it lets go of _rock.
            ChapterItemPlace.OnCompleteItem += _rock.TryUnlock;
        }
    }

    private void WireFighters(PlayableCharacter player, CamController cam, Action<SceneObject, int> onShowExp, Action<HPData> onChangeHP)
    {
        _enemyManager = new EnemyManager();
        _enemyManager.Init(onShowExp);
        // The enemy manager must exist by now: the welcome switches the enemies of zone 1 through
        // it, and such a call is lost while _enemyManager is null.
        if (_number == FIRST)
            WelcomeNewcomer();
        cam.Init(player.Object);
        player.Init();
        // The detector is given the main camera's object, not the player's, so zones are switched
        // on by where the camera is.
        _zoneDetector.Init(CamContainer.GetMainCamera().Alive()?.Object, static zone => ZoneManager.EnableNearZone(zone.zoneId, true));
        StencilMaskingManager.RegisterTarget(CamContainer.GetMainCamera(), player.Object);
        _portal.Alive()?.Init();
        _allyUnitManager = new AllyUnitManager();
        // The stats are passed as a function, so the allies can read the player's speed as it is
        // when they ask.
        _allyUnitManager.Init(player.Formations, player, GetAllyUnitStat);
        player.OnChangedHPEvent += onChangeHP;
        // These handlers are bound to the manager that stands in the field now, so it has to be
        // created before the player's events are hooked up.
        player.OnMoveChangedEvent += _allyUnitManager.UpdateDestination;
        player.OnTargetEnabledEvent += _allyUnitManager.UpdateTarget;
        player.OnTargetDisabledEvent += _allyUnitManager.StopUpdateTarget;
    }

    /// <summary>One that fails must not keep the player at the gate.</summary>
    private void WireFeatures()
    {
        Action[] features =
        [
            HidePlacesOfBoxes,
            GeneratorQuestManager.LoadBehaviour,
            NestManager.ExcutePostProcessing,
            EggHatcherManager.ExcutePostProcessing,
            BotManager.LoadBehaviour,
            () => BotManager.TryLoadViews(),
            WireGoldenEggs,
            WireEggCollector,
            WireLiveOps,
        ];
        // With a guard around each step, a failure in the third of the nine still leaves the other
        // six to run.
        foreach (var wire in features)
            Guard.Try(wire);
    }

    private void HidePlacesOfBoxes()
    {
        foreach (var places in Object.GetAllInChildren<TreasureBoxPosParents>(includeInactive: true))
            places.Init();
    }

    private void WireGoldenEggs()
    {
        _rvEggNests = Get<RVEggNestController>();
        _rvEggNests.Alive()?.Init();
    }

    private void WireEggCollector()
    {
        UserManager.OnChangedLevelData += OnCheckEggCollectCond;
        // The level may have sufficed before the chapter was wired, and then no change would
        // announce it, so the condition is checked once by hand.
        OnCheckEggCollectCond(UserManager.LevelData);
    }

    /// <summary>
    /// The references are checked before use, so this also works when Co_Init stopped halfway and
    /// part of the field was never made.
    /// </summary>
    public void Release()
    {
        GlobalNavigator.Stop(ENavigator.Home);
        _firstZoneOnboarding?.Release();
        _enemyManager?.Release(); // while its enemies stand: they go with their zones
        _zoneDetector.Release();
        FindEggHatcherHelper.Release();
        // Unhooked before the collector is unloaded and cleared, since a level change after that
        // would load a new one into a chapter that is going.
        UserManager.OnChangedLevelData -= OnCheckEggCollectCond;
        ReleaseLiveOps();
        _eggCollectHandler.Alive()?.UnloadBehaviour();
        _rvEggNests.Alive()?.Release();
        (_eggCollectHandler, _rvEggNests) = (null, null);
        BotManager.UnloadBehaviour();
        EggHatcherManager.UnloadEggHatcher();
        NestManager.UnloadNest();
        StencilMaskingManager.UnregisterTarget();
        ChapterItemManager.SetupScene(null);
        ZoneManager.ClearRegisteredZones();
        _buildingContainer.Alive()?.Release();
        GeneratorQuestManager.UnloadBehaviour();
        // The rock is needed to take its handler off the static event, so this stands before the
        // references are cleared.
        if (_rock.Exists())
        {
            ChapterItemPlace.OnCompleteItem -= _rock.TryUnlock;
            _rock.Release();
        }
        _portal.Alive()?.Release();
        _player.Alive()?.Release();
        _allyUnitManager?.Release();
        _cam.Alive()?.Release();
        (_enemyManager, _player, _allyUnitManager, _cam, _portal, _rock) = (null, null, null, null, null, null);
    }

    /// <summary>
    /// Looked up anew at each use, so the welcome holds no environment of its own; null when zone 1
    /// or its environment is missing.
    /// </summary>
    private static FirstZoneOnboardingEnvironment? Welcome => ZoneManager.GetZone(FIRST).Alive()?.OnboardingEnvironment;

    private void WelcomeNewcomer()
    {
        _firstZoneOnboarding = new FirstZoneOnboardingController();
        _firstZoneOnboarding.Init(
            static isActive => Welcome.Alive()?.SetActive(isActive),
            static () => Welcome.Alive()?.PlayComplete(),
            isActive =>
            {
                // The onboarding controller decides when this is called; the lambda merely turns
                // its answer into a call for zone 1.
                if (isActive)
                    EnableEnemiesInZone(FIRST);
                else
                    DisableEnemiesInZone(FIRST);
            }
        );
    }

    /// <summary>The player has given up, and begins again at the start.</summary>
    public void OnDiePlayer()
    {
        _cam.Alive()?.SetMovingPlayer(false);
        _cam.Alive()?.ClearZoomInfos();
        // Back to the ordinary start even if the chapter was entered at the opening place. The
        // player is moved first and set alive after.
        Warp(_startTf, "리스폰");
        _player.Alive()?.SetAlive();
        RadiationManager.ClearRadiationExposure();
        _enemyManager?.RestoreAllEnemys();
        _allyUnitManager?.ResetFormation();
        ZoneManager.EnableFirstZone("Respawn");
        ZoneManager.ResetAllEntranceToggleGroups();
    }

    /// <summary>The player stands up where it fell.</summary>
    public void OnRevivePlayer()
    {
        _player.Alive()?.SetAlive();
        _allyUnitManager?.ResetFormation();
        // Enemies are not restored here, as they are after a death; they and the two managers
        // below are told that their target is up again.
        _enemyManager?.NotifyPlayerRevived(_player);
        GeneratorQuestManager.NotifyPlayerRevived(_player);
        SuddenEnemyManager.NotifyPlayerRevived(_player);
    }

    protected override void OnUpdate()
    {
        // Release clears _cam, so from then on a frame does nothing here.
        if (!_cam.Exists())
            return;
        UpdateLiveOpsHandlers();
        // Told before UpdateCon, so that the camera works with this frame's movement and not the
        // last one's.
        if (_player.Exists())
            _cam.SetMovingPlayer(_player.IsMoving);
        _cam.UpdateCon();
        _zoneDetector.UpdateCon();
        NestManager.UpdateNests();
        EggHatcherManager.UpdateEggHatchers();
        BotManager.UpdateBehaviour();
        _rvEggNests.Alive()?.UpdateCon();
        LiveOpsEventManager.UpdateEvents();
    }

    /// <summary>The egg collector comes with a level.</summary>
    private void OnCheckEggCollectCond(LevelData level)
    {
        // The level itself is not read: its change is the occasion to ask whether the product is
        // exposed. Once a handler exists, later changes are ignored, so there is no second
        // collector.
        if (_eggCollectHandler.Exists() || !EggCollectManager.IsProductExposed())
            return;
        EggCollectManager.LoadBehaviourHandler(handler => _eggCollectHandler = handler);
        _eggCollectHandler.Alive()?.LoadBehaviour();
    }

    private void EnterField()
    {
        // Counted separately for each chapter number. With a count of 0 the player starts at the
        // opening place and the count becomes 1; the next entry finds 1 and uses _startTf. It must
        // be read before it is raised below.
        var isFirstVisit = EventCollector.GetEventCountWithParam(EGlobalEventType.Open_Chapter, _number) < 1;
        Warp(isFirstVisit && _openingTf.Exists() ? _openingTf : _startTf, "스폰");
        if (isFirstVisit)
            EventCollector.AddEventCount(EGlobalEventType.Open_Chapter, 1, _number);
    }

    private void Warp(SceneObject? place, string occasion)
    {
        // A missing place or player is passed over in silence; a warp that was tried and refused
        // is logged, with the occasion in the text.
        if (place.Exists() && _player.Exists() && !_player.TryWarp(place.Position))
            Log.Warning($"[Chapter] 플레이어 {occasion} TryWarp 실패. chapter={_number}, spawn={place.Name}, position={place.Position}");
    }

    /// <summary>
    /// Handed to ZoneManager in Co_Init. It looks for the camera at each call, so a zone that
    /// reports after Release changes nothing.
    /// </summary>
    private void OnChangeZoomArea(CameraZoomInfo info, bool isActive)
    {
        if (isActive)
            _cam.Alive()?.RegisterZoomInfo(info);
        else
            _cam.Alive()?.UnregisterZoomInfo(info);
    }

    /// <summary>
    /// Allies move at the player's own final speed, which lets them keep up. Damage and attack
    /// speed come from the Ancient abilities, and a stat not named here counts as 0, as does the
    /// speed when there is no player.
    /// </summary>
    private float GetAllyUnitStat(EStatType stat) =>
        stat switch
        {
            EStatType.Move_Speed => _player.Alive()?.GetFinalStat(EStatType.Move_Speed) ?? 0,
            EStatType.Ally_Damage or EStatType.Ally_Attack_Speed => AbilityManager.GetStat(EAbilityCategory.Ancient, stat),
            _ => 0,
        };
}
