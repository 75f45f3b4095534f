/*
 * Wraps the table rows of buildings and of the conditions that unlock them. StaticsBuilding and
 * StaticsBuildingUnlock make one definition per row, and the unlock rows are gathered into a
 * BuildingUnlockGroup by their group number. A building knows only that number until
 * ExcutePostProcessing looks the group up. The group merely holds its conditions; whoever asks
 * whether a building is open has to call IsMet on them.
 */
namespace Tallgrove.World;

public sealed class BuildingDef(BuildingData rawData) : DefBase<BuildingData>(rawData)
{
    public bool Enabled => _rawData.enabled;
    /// <summary>
    /// Parsed once when the definition is made, like CostType, while the plain properties read the
    /// row at each call.
    /// </summary>
    public EBuilding BuildingEnum { get; } = EnumExtension.Parse<EBuilding>(rawData.building_type);
    public string Name => _rawData.name;
    public string NameLocaleKey => _rawData.name_locale;
    public string ModelPath => _rawData.model_path;
    public string IconPath => _rawData.icon_path;
    public int UnlockGroupID => _rawData.unlock_cond_group;

    /// <summary>None: nothing that the player does can open it.</summary>
    public BuildingUnlockGroup? UnlockGroup { get; private set; }
    public EBuildingCostType CostType { get; } = EnumExtension.Parse<EBuildingCostType>(rawData.cost_type);
    /// <summary>
    /// Holds an ECurrencyType number when the cost type is Currency.
    /// </summary>
    public int CostParam => _rawData.cost_param;
    public int CostAmount => _rawData.cost_amount;
    public bool UseButtonOnboarding => _rawData.use_button_onboarding;

    /// <summary>Paid with something that the player carries home, and so piece by piece.</summary>
    public bool IsPaidInPieces => CostType == EBuildingCostType.Currency && CostParam != (int)ECurrencyType.Ads && CostAmount > 0;

    /// <summary>
    /// Needs the unlock groups to be there already; before this call UnlockGroup is null.
    /// </summary>
    public override void ExcutePostProcessing() => UnlockGroup = StaticsBuildingUnlock.GetGroup(UnlockGroupID);
}

public sealed class StaticsBuilding : StaticsBase<StaticsBuilding, BuildingDef, BuildingData>
{
    protected override BuildingDef GenerateDef(BuildingData rawData) => new(rawData);
}

/// <summary>Something that must have happened so often.</summary>
public sealed class BuildingUnlockDef(BuildingUnlockData rawData) : DefBase<BuildingUnlockData>(rawData)
{
    public int GroupID => _rawData.group;

    /// <summary>Unknown is always met.</summary>
    public EGlobalEventType ConditionTypeEnum { get; } = EnumExtension.Parse<EGlobalEventType>(rawData.cond);
    public int ConditionParam => _rawData.param;
    /// <summary>
    /// IsMet does not read this by itself: the caller passes the count to be tested.
    /// </summary>
    public int ConditionCount => _rawData.count;

    /// <summary>Without a parameter all events of the type count: old saves have levels under another one.</summary>
    public bool IsMet(int count)
    {
        if (ConditionTypeEnum == EGlobalEventType.Unknown)
            return true;
        // Parameter 0 means "any", so it cannot be used to ask for events whose own parameter is
        // 0.
        var done =
            ConditionParam == 0
                ? EventCollector.GetEventCount(ConditionTypeEnum)
                : EventCollector.GetEventCountWithParam(ConditionTypeEnum, ConditionParam);
        // Reaching the count is enough: three events meet a count of 3.
        return done >= count;
    }
}

/// <summary>What opens a building: all of it.</summary>
public sealed class BuildingUnlockGroup(int groupID, IEnumerable<BuildingUnlockDef> defs)
{
    /// <summary>
    /// Copied into a list, so the given sequence is run through only once.
    /// </summary>
    private readonly List<BuildingUnlockDef> _list = [.. defs];

    public int GroupID => groupID;
    public int Count => _list.Count;
    public IReadOnlyList<BuildingUnlockDef> Self => _list;
    /// <summary>
    /// An index outside the list gives null instead of throwing.
    /// </summary>
    public BuildingUnlockDef? this[int index] => _list.ElementAtOrDefault(index);
}

public sealed class StaticsBuildingUnlock
    : StaticsBaseWithGroups<StaticsBuildingUnlock, BuildingUnlockDef, BuildingUnlockData, BuildingUnlockGroup>
{
    protected override BuildingUnlockDef GenerateDef(BuildingUnlockData rawData) => new(rawData);

    /// <summary>
    /// Decides which rows share a group: all that return the same number here.
    /// </summary>
    protected override int GroupOf(BuildingUnlockDef def) => def.GroupID;

    protected override BuildingUnlockGroup GenerateGroup(int groupID, IEnumerable<BuildingUnlockDef> defs) => new(groupID, defs);
}
