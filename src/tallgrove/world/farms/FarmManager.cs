/*
 * Keeps one FarmInstance for each farm ID and drives them all. OnPreInit loads the save data, adds
 * the saved farms and starts the frame caller, whose OnUpdateFarm ticks them; OnPostInit then
 * builds the popup. Other code asks through static methods, which go by way of Find and give a
 * neutral answer when the manager or the farm is missing. AddFarm is the way in for a new farm,
 * from the save, a paid building or a building model, and it also books the message for a full
 * barn.
 */
namespace Tallgrove.World;

/// <summary>The player's farms: they fill by themselves, are harvested, and grow.</summary>
public sealed partial class FarmManager : ManagerBase<FarmManager>
{
    private const string MONO_NAME = "FARM_MANAGER";
    private const float RESERVE_SAVE_SEC = 0.3f;

    private readonly Dictionary<int, FarmInstance> _farmInstDict = [];
    /// <summary>
    /// The message booked for each farm ID, or -1 when none is booked.
    /// </summary>
    private readonly Dictionary<int, int> _pushMsgKeys = [];
    private FarmSaveData _saveData = null!;
    private FrameCaller? _mono;

    /// <summary>Its building has been paid.</summary>
    public static void AddNewFarm(int farmID) => Instance?.AddFarm(farmID);

    /// <summary>The model shows how full the farm is. Told twice it still listens once.</summary>
    public static void RegistBuildingModel(int farmID, FarmBuildingModel model)
    {
        // AddFarm returns the known farm or makes it, so a model may register before anyone else
        // has added its farm.
        if (Instance?.AddFarm(farmID) is not { } farm)
            return;
        // Removing a handler that is not there does nothing, so this is harmless the first time
        // and prevents a double subscription the next.
        farm.OnUpdate -= model.SetProgress;
        farm.OnUpdate += model.SetProgress;
        model.SetCurrency(farm.CurrencyType);
        // Shows the present state now rather than at the farm's next update.
        model.SetProgress(farm.LastUpdateValue, farm.MaxValue, farm.Fill);
    }

    public static void UnregistBuildingModel(int farmID, FarmBuildingModel model)
    {
        if (Find(farmID) is { } farm)
            farm.OnUpdate -= model.SetProgress;
    }

    /// <summary>The barn is full, or the player can afford something there.</summary>
    public static bool HasNotification(int farmID) =>
        Find(farmID) is { } farm && (farm.LastUpdateValue >= farm.MaxValue || CanUpgrade(farm) || CanLevelUp(farm));

    public static bool HasFarmInst(int farmID) => Find(farmID) is not null;

    public static int GetFarmLevel(int farmID) => Find(farmID)?.Level ?? 0;

    public static int GetFarmUpgradeLevel(int farmID, EFarmUpgradeType type) => Find(farmID)?.GetUpgradeLevel(type) ?? 0;

    public static float GetFarmUpgradeStat(int farmID, EFarmUpgradeType type) => Find(farmID)?.GetUpgradeStat(type) ?? 0;

    public static PlayerStatDetailInfo GetFarmUpgradeStatDetailInfo(int farmID, EFarmUpgradeType type)
    {
        if (Find(farmID) is not { } farm)
            return default;
        var (category, name) = farm.CurrencyType switch
        {
            ECurrencyType.Meat => (EPlayerStatCalculateCategory.Farm_Meat, LocaleKey.BUILDING_NAME13),
            ECurrencyType.Amber => (EPlayerStatCalculateCategory.Farm_Amber, LocaleKey.BUILDING_NAME14),
            ECurrencyType.EvolutionStone => (EPlayerStatCalculateCategory.Farm_Evo, LocaleKey.BUILDING_NAME23),
            _ => (EPlayerStatCalculateCategory.Unknown, ""),
        };
        return new PlayerStatDetailInfo(category, (int)type, name.Locale(), EValueUnit.Value, farm.GetUpgradeStat(type));
    }

    /// <summary>For who plays by himself.</summary>
    public static bool IsAutoPlayFarmCurrency(ECurrencyType currency) =>
        currency is ECurrencyType.Meat or ECurrencyType.Amber or ECurrencyType.MutantMeat or ECurrencyType.EvolutionStone;

    protected override bool OnPreInit()
    {
        // Comes first because AddFarm reads _saveData. On failure neither farms nor the frame
        // caller exist.
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // The keys are copied because AddFarm calls GetOrGenerateSegment, and a change to the set
        // during the loop would break the enumeration.
        foreach (var farmID in _saveData.SegmentSet.Keys.ToArray())
            AddFarm(farmID);
        _mono = FrameCaller.Create(MONO_NAME, OnUpdateFarm);
        return true;
    }

    protected override bool OnPostInit()
    {
        CreateFarmPopUpView();
        return true;
    }

    protected override void OnRelease()
    {
        // Screens go first: the popup's view listens to a farm and lets go of it when destroyed.
        // The frame caller goes before the farms, so no released farm is ticked.
        ReleaseScreens();
        _mono.Alive()?.Release();
        foreach (var farm in _farmInstDict.Values)
            farm.Release();
        _farmInstDict.Clear();
        foreach (var key in _pushMsgKeys.Values)
            LocalPushManager.UnregistPushMsg(key);
    }

    private static FarmInstance? Find(int farmID) => Instance?._farmInstDict.GetValueOrDefault(farmID);

    private static bool CanUpgrade(FarmInstance farm) =>
        CanUpgrade(farm, EFarmUpgradeType.IncreaseValuePerSec) || CanUpgrade(farm, EFarmUpgradeType.MaxValue);

    private static bool CanUpgrade(FarmInstance farm, EFarmUpgradeType type) =>
        farm.HasNextUpgrade(type) && CanAfford(farm.NextUpgradeCost(type));

    /// <summary>
    /// Money alone is not enough: the farm must have made the number of upgrades its level asks
    /// for. With 10 asked and 9 made the answer is false, however rich the player. Both prices must
    /// be payable. The popup's autoplay uses the same test.
    /// </summary>
    internal static bool CanLevelUp(FarmInstance farm) =>
        farm.HasNextLevel
        && farm.TotalUpgradeCNTInLV >= StaticsFarmUpgrade.GetUpgradeCNTByLevel(farm.ID, farm.Level)
        && CanAfford(farm.NextLevelUpCost)
        && CanAfford(farm.NextLevelUpSubCost);

    private static bool CanAfford(CostInfo cost) => CurrencyManager.CanAffordCost(cost.Type, cost.Amount);

    /// <summary>A farm that tables no longer know stays in the document, and rests.</summary>
    private FarmInstance? AddFarm(int farmID)
    {
        if (_farmInstDict.TryGetValue(farmID, out var known))
            return known;
        // Checked before GetOrGenerateSegment, so an unknown ID gets no new segment in the save.
        if (StaticsFarm.Get(farmID) is not { } def)
        {
            Logger.Warning(nameof(AddFarm), $"There no matching FarmData. Farm Id: {farmID}");
            return null;
        }
        var farm = _farmInstDict[farmID] = new FarmInstance(_saveData.GetOrGenerateSegment(farmID), def);
        farm.OnTryTriggerIntervalAd += isLarge => _isTryTriggerIntervalAd = isLarge;
        _saveData.ReserveSave(RESERVE_SAVE_SEC);
        PlayerStatManager.NotifyChanged();
        RegistPushMsg(farm);
        return farm;
    }

    /// <summary>Whoever is away hears when the barn is full.</summary>
    private void RegistPushMsg(FarmInstance farm)
    {
        // The old message is dropped before a new one is booked, so a farm has one at most. A farm
        // that needs 600 seconds gets a message ten minutes from now; after an upgrade or a
        // harvest this runs again with the new time. Without a type or a time the key becomes -1.
        LocalPushManager.UnregistPushMsg(_pushMsgKeys.GetValueOrDefault(farm.ID, -1));
        var type = farm.CurrencyType switch
        {
            ECurrencyType.Meat => EPushMsgType.Farm_Meat,
            ECurrencyType.Amber => EPushMsgType.Farm_Amber,
            ECurrencyType.EvolutionStone => EPushMsgType.Farm_EvoStone,
            ECurrencyType.MutantMeat => EPushMsgType.Farm_MutantMeat,
            _ => EPushMsgType.None,
        };
        _pushMsgKeys[farm.ID] =
            type != EPushMsgType.None && farm.SecondsUntilFull is { } seconds
                ? LocalPushManager.RegistPushMsg(type, DateTimeHelper.Now.AddSeconds(seconds))
                : -1;
    }

    private void OnUpdateFarm()
    {
        // Nothing that Tick sets off may add a farm, since a new entry in the dictionary ends this
        // loop with an exception.
        foreach (var farm in _farmInstDict.Values)
            if (farm.Tick())
                RefreshRedDots();
    }
}
