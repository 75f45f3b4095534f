namespace Tallgrove.World;

/// <summary>Knows the buildings of the chapter, and keeps how far each of them is.</summary>
public sealed class BuildingManager : ManagerBase<BuildingManager>
{
    private const float RESERVE_SAVE_SEC = 0.3f;

    private readonly List<BuildingBase> _buildings = [];
    private readonly Dictionary<int, BuildingBase> _buildingSetByID = [];
    private BuildingSaveData? _saveData;

    public static void SetupScene()
    {
        Instance?._buildings.Clear();
        Instance?._buildingSetByID.Clear();
    }

    public static void AddBuilding(BuildingBase building) => Instance?.OnAddBuilding(building);

    public static void RemoveBuilding(BuildingBase building)
    {
        if (IsInited && Instance!._buildings.Remove(building))
            Instance._buildingSetByID.Remove(building.Id);
    }

    /// <summary>The player is with one of them.</summary>
    public static bool HasInteractingBuilding() =>
        Instance is { } manager && manager._buildings.Exists(static building => building is { IsDestroyed: false, IsInteracting: true });

    /// <summary>The first of its kind that stands in this chapter.</summary>
    public static BuildingBase? GetBuilding(EBuilding type)
    {
        foreach (var building in Instance?._buildings ?? [])
            if (building is { IsDestroyed: false, IsActive: true } && building.BuildingType == type)
                return building;
        return null;
    }

    /// <summary>Where it is or will be.</summary>
    public static SceneObject? GetBuildingTF(int id) => Find(id).Alive()?.Object;

    public static SceneObject? GetBuildingTF(EBuilding type) => GetBuilding(type).Alive()?.Object;

    /// <summary>It stands, in whichever chapter.</summary>
    public static bool IsBuildingActive(int id) => Instance?._saveData?.GetSegment(id)?.IsActive ?? false;

    /// <summary>Builds it without a price. In another chapter it stands when the player comes there.</summary>
    public static bool ForcedActiveBuilding(int id)
    {
        if (Find(id) is { } building)
            return building.ForcedActiveBuilding();
        Instance?.SetIsActive(id, true);
        return true;
    }

    /// <summary>Films show the field without them.</summary>
    public static void SetModelActiveAll(bool isActive)
    {
        foreach (var building in Instance?._buildings ?? [])
            building.Alive()?.SetModelActiveAll(isActive);
    }

    public static void DEV_Unlock(int id)
    {
        if (Find(id) is { } building)
            building.DEV_Unlock();
        else
            Log.Error($"DEV_Unlock - 건물을 찾을 수 없습니다. id : {id}");
    }

    public static void DEV_Active(int id)
    {
        if (Find(id) is { } building)
            building.DEV_Active();
        else
            Log.Error($"DEV_Active - 건물을 찾을 수 없습니다. id : {id}");
    }

    public static void DEV_UnlockAll() => Instance?._buildings.ForEach(static building => building.DEV_Unlock());

    public static void DEV_ActiveAll() => Instance?._buildings.ForEach(static building => building.DEV_Active());

    protected override bool OnPreInit()
    {
        _saveData = SaveDataManager.GetData<BuildingSaveData>();
        if (_saveData is null)
            Logger.Error("LoadSaveData", "[BuildingSaveData] 데이터가 없습니다.");
        foreach (var def in StaticsBuilding.GetAll())
            if (_saveData?.IsContains(def.ID) == false)
                _saveData.AddSegment(def.ID, isUnlocked: false, isActive: false, def.CostAmount);
        return true;
    }

    protected override void OnRelease()
    {
        _buildings.Clear();
        _buildingSetByID.Clear();
        _saveData = null;
    }

    private static BuildingBase? Find(int id) => Instance?._buildingSetByID.GetValueOrDefault(id).Alive();

    private void OnAddBuilding(BuildingBase building)
    {
        if (_buildingSetByID.ContainsKey(building.Id))
            Log.Error($"이미 존재하는 빌딩 아이디입니다. id : {building.Id} name : {building.Name}");
        else if (StaticsBuilding.Get(building.Id) is not { } def)
            Log.Warning($"id에 해당하는 def가 없습니다. id : {building.Id}");
        else if (_saveData?.GetSegment(building.Id) is { } saved)
        {
            _buildings.Add(building); // first: what it opens may ask for it
            _buildingSetByID.Add(building.Id, building);
            building.Init(def, saved.IsActive, saved.IsUnlocked, saved.RemainingCost, SetIsActive, SetIsUnlocked, SetRemainingCost);
        }
    }

    private void SetIsUnlocked(int id, bool isUnlocked)
    {
        _saveData?.SetIsUnlocked(id, isUnlocked);
        _saveData?.ReserveSave(RESERVE_SAVE_SEC);
    }

    private void SetIsActive(int id, bool isActive)
    {
        _saveData?.SetIsActive(id, isActive);
        _saveData?.ReserveSave(RESERVE_SAVE_SEC);
    }

    private void SetRemainingCost(int id, int remainingCost)
    {
        _saveData?.SetRemainingCost(id, remainingCost);
        _saveData?.ReserveSave(RESERVE_SAVE_SEC);
    }
}

/// <summary>All places for buildings below it.</summary>
public sealed class BuildingContainer : BehaviourBase
{
    private List<BuildingBase> _buildings = [];
    private bool _isInit;

    public void Init()
    {
        if (_isInit)
            return;
        _isInit = true;
        _buildings = Object.GetAllInChildren<BuildingBase>(includeInactive: true);
        _buildings.ForEach(BuildingManager.AddBuilding);
    }

    public void Release()
    {
        _isInit = false;
        foreach (var building in _buildings)
        {
            BuildingManager.RemoveBuilding(building);
            building.Release();
        }
        _buildings.Clear();
    }
}
