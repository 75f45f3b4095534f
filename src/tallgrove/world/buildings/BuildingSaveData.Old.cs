using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.World;

/// <summary>Older versions had a small file for each building. The account still speaks of them by those names.</summary>
public sealed partial class BuildingSaveData
{
    private const string CATEGORY_NAMES = "building_name";
    private const string CATEGORY_UNLOCKED = "building_is_un";
    private const string CATEGORY_ACTIVE = "building_is_ac";
    private const string OLD_KEY_UNLOCKED = "is_unlocked";
    private const string OLD_KEY_ACTIVE = "is_active";
    private const string OLD_KEY_REMAINING_COST = "remain_cost";

    /// <summary>By the unlock group of its building. All others have its number.</summary>
    private static readonly OrderedDictionary<int, string> _backwardCompatibleSaveDataDict = new()
    {
        [1] = "Building_Nest_01",
        [2] = "Building_Nest_02",
        [3] = "Building_Nest_03",
        [4] = "Building_Nest_04",
        [5] = "Building_Nest_05",
        [6] = "Building_Nest_06",
        [10] = "Building_Talent",
        [11] = "Building_Statue",
        [12] = "Building_AllyTag",
        [13] = "Building_Cave",
        [14] = "Building_PurpleAmberRefinery",
        [15] = "Building_MutantMarket",
        [16] = "Building_AncientTemple",
        [20] = "Building_Farm_Meat",
        [21] = "Building_Farm_Amber",
        [22] = "Building_Farm_EvoStone",
        [24] = "Building_CombinedFarm",
        [30] = "Building_Station_1_1",
        [31] = "Building_Station_1_2",
        [32] = "Building_Station_1_3",
        [33] = "Building_GeneratorShip",
        [40] = "Building_AncientStone",
        [41] = "Building_EvolutionChamber",
        [42] = "Building_EssencePlace",
        [60] = "Building_BotShop_1",
        [61] = "Building_BotHanger",
        [62] = "Building_BotShop_2",
        [70] = "Building_Sanctuary_1",
        [71] = "Building_Sanctuary_2",
        [72] = "Building_Sanctuary_3",
        [73] = "Building_Sanctuary_4",
        [74] = "Building_Sanctuary_5",
        [75] = "Building_Sanctuary_6",
        [76] = "Building_Sanctuary_7",
        [77] = "Building_Sanctuary_8",
        [1001] = "Building_EasterHatcher_1",
        [1002] = "Building_EasterHatcher_2",
        [1011] = "Building_EventHatcher_1011",
        [1012] = "Building_EventHatcher_1012",
        [1021] = "Building_EventHatcher_1021",
        [1022] = "Building_EventHatcher_1022",
        [2000] = "Building_MythTemple",
    };

    private static string NameOf(int unlockGroup) =>
        _backwardCompatibleSaveDataDict.GetValueOrDefault(unlockGroup, $"Building_{unlockGroup}");

    private static IEnumerable<int> UnlockGroups =>
        _backwardCompatibleSaveDataDict.Keys.Union(DataBase.GetValues<BuildingData>().Select(static row => row.unlock_cond_group));

    private static List<string>? _acc_NameList;
    private static List<bool>? _acc_IsUnlockedList;
    private static List<bool>? _acc_IsActiveList;

    static BuildingSaveData() => Restart.Register(ForgetFetched);

    public override void RegistAccountListener()
    {
        HearAccount<List<string>>(CATEGORY_NAMES, FetchNames);
        HearAccount<List<bool>>(CATEGORY_UNLOCKED, FetchUnlocked);
        HearAccount<List<bool>>(CATEGORY_ACTIVE, FetchActive);
    }

    protected override void UpdateDataForAccount(string json)
    {
        var (names, unlocked, active) = (new List<string>(), new List<bool>(), new List<bool>());
        foreach (var segment in _segmentSet.Values)
        {
            if (StaticsBuilding.Get(segment.ID) is not { } def)
                continue;
            names.Add(NameOf(def.UnlockGroupID));
            unlocked.Add(segment.IsUnlocked);
            active.Add(segment.IsActive);
        }
        CloudValues.Update(CATEGORY_NAMES, names);
        CloudValues.Update(CATEGORY_UNLOCKED, unlocked);
        CloudValues.Update(CATEGORY_ACTIVE, active);
    }

    private void LoadBackwardCompatible()
    {
        foreach (var group in UnlockGroups)
        {
            if (SaveDataJsonReader.ReadOldFile(NameOf(group), "BuildingSaveData - LoadBackwardCompatible") is not { } old)
                continue;
            if (BuildingData.GetDataByUnlockGroup(group) is not { } row) // documents are read before the tables stand
                Log.Warning($"data.StaticDataGroup({group})에 해당하는 데이터가 없습니다.");
            else
                Add(
                    new BuildingSaveSegment(row.id, old.Bool(OLD_KEY_UNLOCKED), old.Bool(OLD_KEY_ACTIVE), RemainingCost(old)),
                    nameof(LoadBackwardCompatible)
                );
        }
    }

    /// <summary>Those files said 0 also for what had never been paid for.</summary>
    private static int RemainingCost(JsonObject old) => old.Int(OLD_KEY_REMAINING_COST) is > 0 and var cost ? cost : -1;

    /// <summary>Another device's buildings become files here. Only names that this game has ever given to a file count.</summary>
    public static bool TryAcc_WriteBuildingDataToLocal()
    {
        var (names, unlocked, active) = (_acc_NameList, _acc_IsUnlockedList, _acc_IsActiveList);
        if (names is null || unlocked is null || active is null)
        {
            Log.Error(
                $"[BuildingSaveData - TryAcc_WriteBuildingDataToLocal] - 계정에서 가져온 리스트에 null 이 있습니다. {names is null}, {unlocked is null}, {active is null}"
            );
            return false;
        }
        if (names.Count != unlocked.Count || names.Count != active.Count)
        {
            Log.Error(
                $"[BuildingSaveData - TryAcc_WriteBuildingDataToLocal] - 계정에서 가져온 리스트 길이가 다릅니다. {names.Count}, {unlocked.Count}, {active.Count}"
            );
            return false;
        }
        var known = UnlockGroups.Select(NameOf).ToHashSet();
        for (var i = 0; i < names.Count; i++)
            if (known.Contains(names[i]))
                WriteOldFile(names[i], unlocked[i], active[i]);
        ForgetFetched();
        return true;
    }

    private static void WriteOldFile(string name, bool isUnlocked, bool isActive)
    {
        var root = SaveDataJsonReader.ReadOldFile(name, "BuildingManager - Acc_WriteBuildingDataToLocal") ?? new JsonObject();
        (root[OLD_KEY_UNLOCKED], root[OLD_KEY_ACTIVE]) = (isUnlocked, isActive);
        FileSaveUtil.Save(name, SaveDataJsonWriter.ToSaveJson(root));
    }

    private static void FetchNames(List<string> names) => Fetch(ref _acc_NameList, names);

    private static void FetchUnlocked(List<bool> unlocked) => Fetch(ref _acc_IsUnlockedList, unlocked);

    private static void FetchActive(List<bool> active) => Fetch(ref _acc_IsActiveList, active);

    private static void Fetch<T>(ref List<T>? list, List<T> fetched)
    {
        list = fetched;
        if (_acc_NameList is not null && _acc_IsUnlockedList is not null && _acc_IsActiveList is not null)
            TryAcc_WriteBuildingDataToLocal();
    }

    private static void ForgetFetched() => (_acc_NameList, _acc_IsUnlockedList, _acc_IsActiveList) = (null, null, null);
}
