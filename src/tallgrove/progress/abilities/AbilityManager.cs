/*
 * Gives the rest of the game static access to the levels, values, locks and grades of the ability
 * trees. Calls reach a tree through Of, which looks it up in the running instance, and reach its
 * grades through GradesOf, which also needs the tree to implement IAbilityGradeSystem. When either
 * finds nothing, callers get a neutral answer such as -1, 0, false, an empty string or null.
 * OnPreInit loads the save data and builds the trees, OnPostInit links the normal tree to the
 * others, and OnRelease empties the dictionary, so useful answers exist between the first and the
 * last of these.
 */
using Tallgrove.Progress.Statics;

namespace Tallgrove.Progress;

/// <summary>What the player has made of the dinosaur: five trees of upgrades, and the grades of two of them.</summary>
public sealed class AbilityManager : ManagerBase<AbilityManager>
{
    /// <summary>In the order in which they are asked.</summary>
    public static readonly EAbilityCategory[] ABILITY_CATEGORIES = [.. AbilityCategoryKind.All.Keys];

    /// <summary>
    /// Filled in OnPreInit and emptied in OnRelease; outside that span Of finds no tree.
    /// </summary>
    private readonly OrderedDictionary<EAbilityCategory, AbilityUpgraderBase> _upgraders = [];
    /// <summary>
    /// Shared with the upgraders, which receive this same object in Init, so a level set here by a
    /// cheat is set in the data they were given.
    /// </summary>
    private AbilitySaveData? _saveData;

    public override string LoggerColorHex => "77aaff";

    // ---- levels and values

    /// <summary>-1: there is no such ability.</summary>
    public static int GetLevel(EAbilityType abilityType) =>
        StaticsAbility.GetDef(abilityType) is { } def ? Of(def.Category)?.GetLevel(abilityType) ?? -1 : -1;

    /// <summary>
    /// Without a tree the answer is false, so a grade model that asks counts the ability as
    /// unfinished.
    /// </summary>
    public static bool IsMax(EAbilityCategory category, EAbilityType abilityType) => Of(category)?.IsMax(abilityType) ?? false;

    public static float GetValue(EAbilityCategory category, EAbilityType abilityType) => Of(category)?.GetValue(abilityType) ?? 0;

    public static int GetLevelByCategory(EAbilityCategory category) => Of(category)?.GetTotalLevel() ?? 0;

    /// <summary>
    /// IsInited is tested first, so an early call returns false before the ability tables are
    /// touched. The ability must also be defined under this very category, not just somewhere.
    /// </summary>
    public static bool IsAbilityUnlocked(EAbilityCategory category, EAbilityType type) =>
        IsInited
        && StaticsAbility.GetDef(category, type) is { } def
        && Of(category) is { } upgrader
        && !upgrader.GetElementLockViewState(def).IsLocked;

    /// <summary>Of all abilities of a tree, in the order of their numbers.</summary>
    public static bool TryGetLevels(EAbilityCategory category, out int[]? levels, bool zeroIfLocked)
    {
        // An empty group gives null just as a missing tree does. GetLevel's -1 is raised to 0, and
        // with zeroIfLocked a locked ability counts as 0 whatever level it has: levels 3 and 5
        // with the second one locked give 3 and 0.
        levels = Of(category)?.AbilityGroup is { Count: > 0 } group
            ?
            [
                .. group.Select(def =>
                    zeroIfLocked && Of(category)!.GetElementLockViewState(def).IsLocked ? 0 : Math.Max(GetLevel(def.AbilityType), 0)
                ),
            ]
            : null;
        return levels is not null;
    }

    /// <summary>
    /// Levels come straight from GetLevel, so unlike in TryGetLevels a -1 is not raised to 0 and
    /// locks play no part.
    /// </summary>
    public static Dictionary<EAbilityType, int>? GetAbilityTypeLevelList(EAbilityCategory category) =>
        Of(category)?.AbilityGroup?.Keys.ToDictionary(static type => type, GetLevel);

    // ---- what they add to the player's figures

    public static float GetStat(EAbilityCategory category, EStatType statType) =>
        ConvertStatTypeToAbilityType(category, statType) is var type && type == EAbilityType.Unknown ? 0 : GetValue(category, type);

    /// <summary>
    /// Unknown stands for both a missing tree and a stat the tree does not serve; GetStat turns it
    /// into 0.
    /// </summary>
    public static EAbilityType ConvertStatTypeToAbilityType(EAbilityCategory category, EStatType statType) =>
        Of(category)?.ConvertStatTypeToAbilityType(statType) ?? EAbilityType.Unknown;

    /// <summary>Of the first tree that knows the stat.</summary>
    public static EAbilityType ConvertStatTypeToAbilityType(EStatType statType)
    {
        // If two trees served the same stat, the order of ABILITY_CATEGORIES would decide, so
        // changing that order can change the result.
        foreach (var category in ABILITY_CATEGORIES)
            if (ConvertStatTypeToAbilityType(category, statType) is var type && type != EAbilityType.Unknown)
                return type;
        return EAbilityType.Unknown;
    }

    public static PlayerStatDetailInfo GetStatDetailInfo(EAbilityCategory category, EStatType statType)
    {
        // Both early exits return default, so a caller has to expect an unfilled result for a stat
        // that this tree does not offer.
        if (Of(category) is not { } upgrader)
            return default;
        var type = upgrader.ConvertStatTypeToAbilityType(statType);
        if (upgrader.GetDef(type) is not { } def)
            return default;
        var (name, value) = (upgrader.PlayerStatDetailLocale, upgrader.GetValue(type));
        return new PlayerStatDetailInfo(EPlayerStatCalculateCategory.Player, (int)statType, name, def.UnitType, value);
    }

    // ---- pages

    /// <summary>The page opens, unless it is open.</summary>
    public static void ShowAbilityPopup(EAbilityCategory category) => Of(category)?.ShowView();

    /// <summary>Whether the player has a building for the tree. False for the one that needs none.</summary>
    public static bool IsCategoryContentActive(EAbilityCategory category) =>
        AbilityCategoryKind.All.GetValueOrDefault(category) is { Building: > 0 } kind
        && (CheckActiveTabCategory(kind.Tab) || BuildingManager.IsBuildingActive(kind.Building));

    public static bool IsUpgradableInCategory(EAbilityCategory category) => Of(category)?.IsUpgradableInCategory() ?? false;

    /// <summary>Something can be bought in a tree that the player has opened before.</summary>
    public static bool CanUpgradeInActiveCategories()
    {
        // The check for an opened tab comes first, so trees the player has never opened are not
        // asked for upgrades and cannot cause a hint. OnPostInit hands this method to the normal
        // tree.
        foreach (var (category, kind) in AbilityCategoryKind.All)
            if (CheckActiveTabCategory(kind.Tab) && IsUpgradableInCategory(category))
                return true;
        return false;
    }

    private static bool CheckActiveTabCategory(ETabContentType tab)
    {
        // The first kind with this tab settles the answer, and later kinds that share the tab are
        // not looked at.
        foreach (var kind in AbilityCategoryKind.All.Values)
        {
            if (kind.Tab != tab)
                continue;
            // A negative Building marks a kind without a building. Its opening is counted under
            // the button event with Normal as parameter, while the others are counted under the
            // building event with the building's number.
            var (opening, param) =
                kind.Building < 0
                    ? (EGlobalEventType.Ability_Noraml_Button_Interaction, (int)EAbilityCategory.Normal)
                    : (EGlobalEventType.Building_Interaction, kind.Building);
            return EventCollector.GetEventCountWithParam(opening, param) > 0;
        }
        // Reached when no kind uses the tab.
        return false;
    }

    // ---- grades

    /// <summary>-1 for what has no grades.</summary>
    public static int GetGradeLevel(EAbilityCategory category) => GradesOf(category)?.GetGradeLevel() ?? -1;

    /// <summary>
    /// The level is the caller's choice and need not be the current one. A level without a grade
    /// makes the model log an error and return null.
    /// </summary>
    public static GradeResourceDef? GetGradeEquipmentDef(EAbilityCategory category, int level) =>
        GradesOf(category)?.GradeModel?.GetEquipmentDefByLevel(level);

    /// <summary>
    /// A level without a grade gives null here with no error logged, so it can be used to probe
    /// beyond the last grade.
    /// </summary>
    public static GradeUpStatDef? GetUpStatData(EAbilityCategory category, int level) =>
        GradesOf(category)?.GradeModel?.GetUpStatData(level);

    /// <summary>As a factor; guns count it as it is. 0 for what has no grades.</summary>
    public static float GetGradeStatValue(EAbilityCategory category, EStatType statType) =>
        GradesOf(category) is null ? 0 : GetGradeStatRaw(category, statType) + (statType == EStatType.Gun_Damage ? 0 : 1);

    /// <summary>
    /// A stat that the current grade does not list gives 0, which GetGradeStatValue turns into a
    /// neutral factor of 1. A raw 0.25 becomes 1.25 there, but stays 0.25 for Gun_Damage.
    /// </summary>
    public static float GetGradeStatRaw(EAbilityCategory category, EStatType statType) =>
        GradesOf(category)?.GradeModel?.GetStatValue(statType) ?? 0;

    /// <summary>The dinosaur's body.</summary>
    public static string GetTierModelPath() => GradesOf(EAbilityCategory.Special)?.GetCurrentResourcePath() ?? "";

    /// <summary>
    /// The handler is attached to the tree itself, so the trees must exist by then: before
    /// OnPreInit has run there is nothing to attach to and the call does nothing.
    /// </summary>
    public static void RegisterOnTierModelChanged(Action<string> handler) =>
        GradesOf(EAbilityCategory.Special)?.OnResourcePathChanged += handler;

    /// <summary>
    /// Needs a delegate equal to the registered one, meaning the same method on the same object; a
    /// newly written lambda would not match. After OnRelease this does nothing.
    /// </summary>
    public static void UnregisterOnTierModelChanged(Action<string> handler) =>
        GradesOf(EAbilityCategory.Special)?.OnResourcePathChanged -= handler;

    /// <summary>What burns around it. Empty in the first grade.</summary>
    public static string GetTranscendEffectPath() => GradesOf(EAbilityCategory.Ancient)?.GetCurrentResourcePath() ?? "";

    /// <summary>
    /// As with the tier model, registering has an effect only while the tree exists.
    /// </summary>
    public static void RegisterOnTranscendEffectChanged(Action<string> handler) =>
        GradesOf(EAbilityCategory.Ancient)?.OnResourcePathChanged += handler;

    public static void UnregisterOnTranscendEffectChanged(Action<string> handler) =>
        GradesOf(EAbilityCategory.Ancient)?.OnResourcePathChanged -= handler;

    // ---- for those that play by themselves

    public static bool CanAutoPlayPurchase(EAbilityCategory category, EAbilityType abilityType) =>
        IsInited
        && Of(category) is { } upgrader
        && upgrader.IsUpgradAndPurchaseable(abilityType)
        && upgrader.GetElementViewData(abilityType) is { UseAdsButton: false };

    /// <summary>
    /// One ability that passes CanAutoPlayPurchase is enough. Those whose button currently offers a
    /// video do not pass, and a category without a group gives false.
    /// </summary>
    public static bool HasAutoPlayPurchasableAbility(EAbilityCategory category) =>
        IsInited && (StaticsAbility.GetGroup(category)?.Keys.Any(type => CanAutoPlayPurchase(category, type)) ?? false);

    // ---- cheats

    public static void DEV_SetLevel(EAbilityCategory category, EAbilityType type, int targetLevel)
    {
        if (Instance?._saveData is not { } saveData || StaticsAbility.GetDef(type) is not { } def)
            return;
        // The cap keeps a cheat within the definition: a target of 15 with a MaxLevel of 10 stores
        // 10.
        saveData.DEV_SetLevel(type, Math.Min(targetLevel, def.MaxLevel));
        // Setting the level in the save data raises no event, so the player's figures must be told
        // here or they would keep the old value.
        PlayerStatManager.NotifyChanged();
    }

    /// <summary>
    /// A level of -1 is raised to 0 before adding; otherwise adding 3 would aim at 2.
    /// </summary>
    public static void DEV_AddLevel(EAbilityCategory category, EAbilityType type, int addLevel) =>
        DEV_SetLevel(category, type, Math.Max(GetLevel(type), 0) + addLevel);

    /// <summary>
    /// Besides the grade this rewrites levels: the model sets the abilities its grades open to what
    /// earlier grades allow, and those not yet open to 0.
    /// </summary>
    public static void DEV_GradeUpForced(EAbilityCategory category, int level) => GradesOf(category)?.GradeModel?.DEV_GradeUpForced(level);

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        _saveData = SaveDataManager.GetData<AbilitySaveData>();
        // Missing data is logged but does not stop the start; the trees are still built and
        // receive null.
        if (_saveData is null)
            Logger.Error(nameof(OnPreInit), "어빌리티 저장 데이터가 없습니다.");
        AbilityUpgraderBase[] upgraders =
        [
            new NormalAbilityUpgrader(),
            new SpecialAbilityUpgrader(),
            new PurpleAmberAbilityUpgrader(),
            new MutantAbilityUpgrader(),
            new AncientAbilityUpgrader(),
        ];
        // Every tree is entered before the first Init runs, so the order of the array does not
        // decide which trees are present during an Init.
        foreach (var upgrader in upgraders)
            _upgraders[upgrader.Category] = upgrader;
        // CheckActiveTabCategory is private, so the trees get it as a delegate.
        foreach (var upgrader in upgraders)
            upgrader.Init(_saveData, CheckActiveTabCategory);
        return true;
    }

    /// <summary>Only now can all trees be asked.</summary>
    protected override bool OnPostInit()
    {
        ((NormalAbilityUpgrader)_upgraders[EAbilityCategory.Normal]).SetCanUpgradeInActiveCategories(CanUpgradeInActiveCategories);
        return true;
    }

    protected override void OnRelease()
    {
        // The trees are released while the dictionary still holds them; once it is cleared, they
        // can no longer be reached from here.
        foreach (var upgrader in _upgraders.Values)
            upgrader.Release();
        _upgraders.Clear();
    }

    /// <summary>
    /// Null before the instance exists, after the release, and for a category without a tree.
    /// Callers must handle each case.
    /// </summary>
    internal static AbilityUpgraderBase? Of(EAbilityCategory category) => Instance?._upgraders.GetValueOrDefault(category);

    /// <summary>
    /// Null also for a tree that exists but has no grades, which is why the grade methods need no
    /// list of graded categories.
    /// </summary>
    private static IAbilityGradeSystem? GradesOf(EAbilityCategory category) => Of(category) as IAbilityGradeSystem;
}
