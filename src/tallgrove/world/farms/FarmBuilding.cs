/*
 * Ties farm buildings in the world to the farms that FarmManager runs. When a building becomes
 * active it registers its model under the farm's id, and OnRelease takes it off again. The model
 * passes stored amount, capacity and fill on to its panel and sets the height of the crop.
 * Building_Farm serves one farm under its own id, while Building_CombinedFarm does the same for a
 * list of farms, whose models it finds by id in a CombinedFarmBuildingModel.
 */
namespace Tallgrove.World;

/// <summary>The crop grows with what lies in the barn.</summary>
public sealed class FarmBuildingModel : BuildingModel
{
    private static readonly int ANIM_HASH = Animator.Hash("Progress");

    [Set]
    private Animator? _progressAnim = null;

    [Set]
    private WorldView? _worldView = null;

    /// <summary>
    /// Kept from the last SetProgress, so that OnEnable can set the crop again without new data.
    /// </summary>
    private float _fill;

    private FarmWorldView? Panel => _worldView.Alive()?.View as FarmWorldView;

    public void SetTitle(string title) => Panel.Alive()?.SetTitle(title);

    public void SetCurrency(ECurrencyType currency) => Panel.Alive()?.SetCurrency(currency);

    public void SetProgress(double stored, int capacity, float fill)
    {
        Panel.Alive()?.SetProgress(stored, capacity, fill);
        _fill = fill;
        ShowCrop();
    }

    /// <summary>Its land was hidden: the animator begins anew, and a full barn has no news.</summary>
    protected override void OnEnable() => ShowCrop();

    private void ShowCrop()
    {
        // Four steps, each bound belonging to the lower one: a fill of 0.6 gives 2/3, exactly 0.75
        // still gives 2/3, and 0.25 gives 0.
        var height = _fill switch
        {
            > 0.75f => 1,
            > 0.5f => 2 / 3f,
            > 0.25f => 1 / 3f,
            _ => 0,
        };
        (_progressAnim.Alive() ?? Anim).Alive()?.SetFloat(ANIM_HASH, height);
    }
}

/// <summary>A building that is a farm: both have the same id.</summary>
public sealed class Building_Farm : PageBuilding
{
    private FarmBuildingModel? _farmModel;

    public override bool HasNotification => _isActive && FarmManager.HasNotification(Id);

    protected override void OnSetActive()
    {
        _farmModel = _model as FarmBuildingModel;
        // A model of another kind has no farm panel, so nothing is registered and OnRelease has
        // nothing to take off.
        if (!_farmModel.Exists())
            return;
        _farmModel.SetTitle(LocaleName);
        FarmManager.RegistBuildingModel(Id, _farmModel);
    }

    protected override void OnRelease()
    {
        if (_farmModel.Exists())
            FarmManager.UnregistBuildingModel(Id, _farmModel);
        _farmModel = null;
    }

    /// <summary>
    /// Buying the building is what creates the farm, under the id they share.
    /// </summary>
    protected override void OnPurchaseSuccess() => FarmManager.AddNewFarm(Id);

    protected override void ShowPage() => FarmManager.ShowPopUpView(Id);
}

/// <summary>All farms once more, in the other chapter.</summary>
public sealed class CombinedFarmModel
{
    [Set]
    public int farmID = 0;

    [Set]
    public FarmBuildingModel? farmModel = null;
}

public sealed class CombinedFarmBuildingModel : BuildingModel
{
    [Set]
    private List<CombinedFarmModel> _combinedFarmModels = [];

    /// <summary>
    /// Null when no entry has the id, or when its model is not set or no longer alive.
    /// </summary>
    public FarmBuildingModel? GetFarmModel(int farmID) => _combinedFarmModels.Find(one => one.farmID == farmID)?.farmModel.Alive();
}

/// <summary>One door to all farms. Whoever has not built them yet gets them with it.</summary>
public sealed class Building_CombinedFarm : PageBuilding
{
    /// <summary>The quests that ask for the single farms.</summary>
    private static readonly int[] s_quests = [1005, 1006, 1007];

    [Set]
    private List<int> _farmIds = [];

    /// <summary>
    /// One farm with news is enough to mark the door.
    /// </summary>
    public override bool HasNotification => _isActive && _farmIds.Exists(FarmManager.HasNotification);

    protected override void OnSetActive()
    {
        var isFound = false;
        foreach (var farmID in _farmIds)
        {
            // A farm without a table row or without a model here is passed over; the others still
            // get theirs.
            if (
                StaticsFarm.Get(farmID) is not { } def
                || _model is not CombinedFarmBuildingModel combined
                || !combined.GetFarmModel(farmID).Exists(out var model)
            )
                continue;
            // Opens the farm's own building if the player never did, before its model is
            // registered. A BuildingID of 0 or less names no building.
            if (def.BuildingID > 0 && !BuildingManager.IsBuildingActive(def.BuildingID))
                BuildingManager.ForcedActiveBuilding(def.BuildingID);
            model.SetTitle(StaticsBuilding.Get(def.BuildingID)?.NameLocaleKey.Locale() ?? "");
            FarmManager.RegistBuildingModel(farmID, model);
            isFound = true;
        }
        // Runs even when no farm was found, because these quests ask for single farms that this
        // building stands in for.
        ForceCompleteAllFarms();
        // The door can be entered only if at least one farm got its model.
        _triggerReceiver.Alive()?.Object.SetActive(isFound);
    }

    protected override void OnRelease()
    {
        // Looks the models up by id again, since OnSetActive keeps no list of those it registered.
        foreach (var farmID in _farmIds)
            if (_model is CombinedFarmBuildingModel combined && combined.GetFarmModel(farmID).Exists(out var model))
                FarmManager.UnregistBuildingModel(farmID, model);
    }

    protected override void ShowPage()
    {
        // The order of the list matters: its first farm is the page that opens.
        if (_farmIds.Count > 0)
            FarmManager.ShowPopUpView(_farmIds[0]);
        else
            Log.Error("PopupViewFarmIDs가 존재하지 않습니다.");
    }

    private static void ForceCompleteAllFarms()
    {
        foreach (var quest in s_quests)
            QuestManager.ForcedComplete(quest);
    }
}
