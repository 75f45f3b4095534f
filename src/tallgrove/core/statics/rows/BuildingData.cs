/*
 * Holds one building's table row and indexes it by unlock_cond_group for GetDataByUnlockGroup, so
 * the fields must be filled before ParseJson runs.
 */
namespace Corvane.Statics;

public class BuildingData : Data
{
    public int building_type;
    public int cost_amount;
    public int cost_param;
    public int cost_type;
    public int unlock_cond_group;
    public bool enabled;
    public bool use_button_onboarding;
    public string icon_path = "";
    public string model_path = "";
    public string name = "";
    public string name_locale = "";

    private static readonly Dictionary<int, BuildingData> _setByUnlockGroup = Restart.Emptied(new Dictionary<int, BuildingData>());

    public override void ParseJson()
    {
        // The first row of a group stays in the index; a later one with the same group is only
        // logged.
        if (!_setByUnlockGroup.TryAdd(unlock_cond_group, this))
            Log.Error($"[BuildingData] - [ParseJson] - [{unlock_cond_group}] 조건 그룹에 이미 데이터가 존재합니다. / id : {id}");
    }

    public static BuildingData? GetDataByUnlockGroup(int unlock_cond_group) => _setByUnlockGroup.GetValueOrDefault(unlock_cond_group);
}
