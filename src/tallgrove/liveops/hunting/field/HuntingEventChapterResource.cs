/*
 * Joins the things placed in a chapter with a running hunt. Init hands each area the stage def for
 * its StageID and builds the gold spawner; from then on OnUpdate has to be called for either of
 * them to bring animals. The spawn points of the areas serve three users: the areas themselves,
 * the gold spawner through GetSpawnPointsForGoldEnemy, and the rush, whose path joins one of them
 * with the place's pivot. The house is made apart from this by RefreshBuilding, which needs the
 * resource group that Init stores.
 */
using System.Numerics;
using SpawnPoint = Tallgrove.World.SpawnPoint;

namespace Tallgrove.LiveOps;

/// <summary>What a hunt puts into one chapter: its animals' places, its house, and the place of the rush.</summary>
public sealed class HuntingEventChapterResource : BehaviourBase
{
    private const int LEVELS = 3;

    [Set]
    private List<HuntingEventEnemyArea> _areas = [];

    [Set]
    private SceneObject? _buildingParent = null;

    [Set]
    private HuntingFieldRushWorldPlace? _fieldRushPlace = null;

    [Set]
    private SpawnPoint? _goldBossSpawnPoint = null;

    /// <summary>
    /// Scratch list, refilled by each GetRandomRushPathEnd; its content means nothing between two
    /// calls.
    /// </summary>
    private readonly List<SceneObject> _rushPathAnchors = [];
    private LiveOpsResourceGroup? _resourceGroup;
    private HuntingGoldEnemySpawner? _goldEnemySpawner;
    private HuntingEventBuilding? _building;
    private Action? _onBonusWorldButtonClick;
    private ECurrencyType _eventCurrency;

    public HuntingFieldRushWorldPlace? FieldRushPlace => _fieldRushPlace.Alive();
    public BonusTimeButtonView? BonusButton => _building.Alive()?.GetBonusButton;

    /// <param name="onBonusWorldButtonClick">None: nothing is doubled.</param>
    public void Init(HuntingEventDef def, LiveOpsResourceGroup resourceGroup, HuntingSpawner spawner, Action? onBonusWorldButtonClick)
    {
        (_resourceGroup, _onBonusWorldButtonClick, _eventCurrency) = (resourceGroup, onBonusWorldButtonClick, def.CurrencyType);
        // An area without a row for its StageID is passed over. As long as it has no stage def its
        // UpdateArea returns at once, so it stays empty.
        foreach (var area in _areas)
            if (def.EnemyStageGroup?[area.StageID] is { } stage)
                area.Init(stage, spawner);
        // The method itself is handed over, not a list, so the points are looked up anew at each
        // attempt to spawn.
        _goldEnemySpawner = new HuntingGoldEnemySpawner(def, spawner, GetSpawnPointsForGoldEnemy);
    }

    public void OnUpdate(float deltaTime)
    {
        foreach (var area in _areas)
            area.UpdateArea();
        _goldEnemySpawner?.Tick(deltaTime);
    }

    public void Release()
    {
        // Without the spawner the gold countdowns stop; OnUpdate and the DEV call both accept null
        // here.
        _goldEnemySpawner = null;
        _fieldRushPlace.Alive()?.Release();
        ReleaseBuilding();
        foreach (var area in _areas)
            area.Alive()?.Release();
    }

    public void DEV_ResetGoldEnemySpawnCooltime() => _goldEnemySpawner?.DEV_ResetSpawnCooltime();

    // ---- places

    /// <summary>The boss has one of its own. The others come where every player has been.</summary>
    private IReadOnlyList<SpawnPoint> GetSpawnPointsForGoldEnemy(EHuntingEnemyType enemyType) =>
        enemyType == EHuntingEnemyType.GoldBoss && _goldBossSpawnPoint is { } boss
            ? [boss]
            : _areas.MinBy(static area => area.StageID).Alive()?.SpawnPoints ?? [];

    /// <summary>Out of the place of the rush, to where other animals live, and back.</summary>
    public bool TryGetFieldRushSpawn(out Vector3 worldPos, out PathHelper.Path? path)
    {
        (worldPos, path) = (default, null);
        // Needs a living place and at least one usable anchor in an open area.
        if (!_fieldRushPlace.Exists(out var place) || GetRandomRushPathEnd() is not { } end)
            return false;
        worldPos = place.SpawnPivot.Position;
        path = PathHelper.Path.CreateRuntimeTwoPoint(0, end, place.SpawnPivot);
        // If no path could be made the result is false although worldPos is already set, so only
        // the return value tells whether the two may be used.
        return path is not null;
    }

    /// <summary>
    /// Puts the living anchors of all open areas into one list and draws once from it, so an area
    /// with more usable points weighs more: with 3 anchors in one area and 1 in another, the first
    /// holds 3 of the 4 entries.
    /// </summary>
    private SceneObject? GetRandomRushPathEnd()
    {
        _rushPathAnchors.Clear();
        foreach (var area in _areas)
        {
            // IsOpen stands in the loop's condition, so a closed area adds nothing. UsablePoints
            // is already capped at the length of the list, which keeps the index in range.
            for (var i = 0; area.IsOpen && i < area.UsablePoints; i++)
                if (area.SpawnPoints[i].point.Exists(out var point))
                    _rushPathAnchors.Add(point);
        }
        if (_rushPathAnchors.Count > 0)
            return _rushPathAnchors[Dice.Range(0, _rushPathAnchors.Count)];
        Log.Error("Field Rush: 활성 Area 스폰 앵커를 Place 피벗과 짝지을 수 없습니다.");
        return null;
    }

    // ---- the house

    /// <summary>It only grows.</summary>
    public void RefreshBuilding(int buildingLevel)
    {
        // A living house of the same or a higher level stays, so repeated calls cost little. The
        // level compared is the one set in the prefab, not the one asked for last time.
        if (_resourceGroup is null || _building.Exists(out var building) && building.Level >= buildingLevel)
            return;
        // From here _building is null until a copy succeeds: a failed lookup or load leaves no
        // house, and the next call tries again.
        ReleaseBuilding();
        if (!_resourceGroup.TryGetResourceDefs(ELiveOpsResourceKey.Hunting_Building, out var stages))
            return;
        // Levels 1 to 3 become index 0 to 2, any other level 0, and the index is then held to the
        // last def. With two defs, level 3 gives min(2, 1) = 1.
        var path = stages[Math.Min(buildingLevel is > 0 and <= LEVELS ? buildingLevel - 1 : 0, stages.Count - 1)].PrefabPath;
        if (!Assets.Load<HuntingEventBuilding>(path).Exists(out var template))
        {
            Log.Error($"경로 {path}에 해당하는 빌딩 프리팹이 없습니다.");
            return;
        }
        _building = Templates.Copy(template, _buildingParent.Alive() ?? Object);
        // The copy must exist before its button, because the button is initialised with the
        // house's own anchor.
        _building.Init(CreateBonusButton(_building));
    }

    private BonusTimeButtonView? CreateBonusButton(HuntingEventBuilding building)
    {
        // Having no button is a normal outcome: without a click handler, a resource entry or a
        // path, the house is initialised with null and switches its trigger object off.
        if (
            _onBonusWorldButtonClick is null
            || _resourceGroup?.Get(ELiveOpsResourceKey.Hunting_Button_BonusTime, 0) is not { PrefabPath: { Length: > 0 } path }
        )
            return null;
        if (!Assets.Load<BonusTimeButtonView>(path).Exists(out var template))
        {
            Log.Error($"경로 {path}에 보너스 월드 버튼을 로드하지 못했습니다.");
            return null;
        }
        var button = Templates.Copy(template); // below an object of the field it is not to be seen
        button.Init(building.GetButtonWorldParent, _eventCurrency, _onBonusWorldButtonClick);
        button.Show();
        return button;
    }

    private void ReleaseBuilding()
    {
        // Release comes before Destroy, so that the house can still let go of its trigger and
        // button. The field is cleared even if the object is already gone.
        if (_building.Exists(out var building))
        {
            building.Release();
            building.Object.Destroy();
        }
        _building = null;
    }
}

/// <summary>The event's house at one of its stages.</summary>
public sealed class HuntingEventBuilding : BehaviourBase
{
    private const int BONUS_BUTTON_CANVAS_SORT_IN_BUILDING = 1;
    private const int BONUS_BUTTON_CANVAS_SORT_DEFAULT = -1;

    /// <summary>
    /// Set in the prefab; RefreshBuilding reads it to decide whether a house must be replaced.
    /// </summary>
    [Set]
    private int _level = 1;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private SceneObject? _buttonWorldParent = null;

    private BonusTimeButtonView? _bonusButton;

    public int Level => _level;
    public SceneObject GetButtonWorldParent => _buttonWorldParent.Alive() ?? Object;
    public BonusTimeButtonView? GetBonusButton => _bonusButton.Alive();

    public void Init(BonusTimeButtonView? bonusButton)
    {
        _bonusButton = bonusButton;
        if (!_triggerReceiver.Exists(out var door))
            return;
        door.OnReceiveTriggerEnter += OnEnter;
        door.OnReceiveTriggerExit += OnLeave;
        // The trigger does nothing but change the button's sort order, so without a living button
        // it is switched off.
        door.Object.SetActive(bonusButton.Exists());
    }

    public void Release()
    {
        _triggerReceiver.Alive()?.Release();
        _bonusButton.Alive()?.Release();
        _bonusButton = null;
    }

    /// <summary>Who stands here sees its button before everything else.</summary>
    private void OnEnter(Collider visitor) => _bonusButton.Alive()?.SetCanvasSortOrder(BONUS_BUTTON_CANVAS_SORT_IN_BUILDING);

    private void OnLeave(Collider visitor) => _bonusButton.Alive()?.SetCanvasSortOrder(BONUS_BUTTON_CANVAS_SORT_DEFAULT);
}
