/*
 * Ties an ability tree to a grade that is bought separately and decides which abilities are open
 * and how many levels each may gain. OnInit builds the grade model from save data and the other
 * methods ask that model; without it they answer with closed defaults such as -1, false or an
 * empty path. A bought grade goes from payment through the model into the save, and only then to
 * analytics, stats, popup and sound.
 */
namespace Tallgrove.Progress;

/// <summary>A tree that grows with the grade of the dinosaur.</summary>
/// <param name="gradeUpShopButtonId">Under this number the shop knows the grade's button.</param>
public abstract class GradedAbilityUpgrader<TPopup, TSaveData>(int gradeUpShopButtonId, EShopPurchaseLocation gradeLocation)
    : AbilityPopupUpgraderBase<TPopup>,
        IAbilityGradeSystem
    where TPopup : class, IAbilityPopup, new()
    where TSaveData : GradeSaveData
{
    private TSaveData? _gradeSaveData;

    public AbilityGradeModel? GradeModel { get; private set; }
    public event Action<string>? OnResourcePathChanged;

    protected override IAbilityGradeSystem Grades => this;

    protected override void OnInit()
    {
        _gradeSaveData = SaveDataManager.GetData<TSaveData>();
        // Without save data no model is built, so IsOpenedByGrade stays false for each ability and
        // the tree is locked.
        if (_gradeSaveData is null)
            return;
        GradeModel = new AbilityGradeModel(_gradeSaveData, Category);
        // Subscribed before Init, so that a path announced during Init already reaches the
        // listeners.
        GradeModel.OnChangeEquipment += OnEquipmentChanged;
        GradeModel.Init();
    }

    protected override void OnRelease()
    {
        GradeModel?.OnChangeEquipment -= OnEquipmentChanged;
        GradeModel?.Release();
        (GradeModel, _gradeSaveData, OnResourcePathChanged) = (null, null, null);
    }

    private void OnEquipmentChanged(string path) => Guard.TellAll(OnResourcePathChanged, path);

    public int GetGradeLevel() => GradeModel?.GetCurrentLevel() ?? -1;

    public bool CanGradeUp() => GradeModel?.CanLevelUp() ?? false;

    public bool IsFullyUpgraded() => GradeModel?.IsFullyUpgraded() ?? false;

    public string GetCurrentResourcePath() => GradeModel?.GetCurrentEquipmentPath() ?? "";

    public bool TryBuyGrade()
    {
        // Read before the grade rises, because the model answers for the current level. The same
        // costs go to analytics below.
        var costs = GradeModel?.GetCostDatasByCurrLevel();
        // Checked from left to right: without costs nothing is spent, and the grade rises only
        // after the payment went through.
        if (costs is null || !TrySpendCurrency(costs, gradeUpShopButtonId, gradeLocation) || !GradeModel!.TryLevelUp())
            return false;
        _gradeSaveData!.Save();
        SendGradeSpendAnalytics(costs);
        PlayerStatManager.NotifyChanged();
        ShowStronger();
        AudioHelper.PlaySFX(SoundData.Heal_3);
        TellGradeBought();
        return true;
    }

    // ---- what the grade allows

    public override bool IsOpenedByGrade(EAbilityType abilityType) => GradeModel?.IsEnableAbilityByCurrLevel(abilityType) ?? false;

    /// <summary>
    /// Levels gained in earlier grades are taken off first. With level 25, an upgraded level of 20
    /// and a maximum of 10, 5 &lt; 10 allows more; at level 30, 10 &lt; 10 ends it until the next
    /// grade.
    /// </summary>
    public override bool IsUpgradable(EAbilityType abilityType) =>
        base.IsUpgradable(abilityType)
        && IsOpenedByGrade(abilityType)
        && GetLevel(abilityType) - GradeModel!.GetUpgradedLevel(abilityType) < GradeModel.GetMaxLevelPerAbilityByCurrLevel();

    /// <summary>
    /// The default value means unlocked. Max turns a missing or negative grade into 0 stars.
    /// </summary>
    public override AbilityLock GetElementLockViewState(AbilityDef def) =>
        IsOpenedByGrade(def.AbilityType)
            ? default
            : new AbilityLock(true, Stars: Math.Max(GradeModel?.GetGradeLevelByAbilityType(def.AbilityType) ?? 0, 0));

    /// <summary>Of those that this grade allows, as its bar counts.</summary>
    protected override string BuildLevelText(AbilityDef def, int level, bool isMax)
    {
        if (!IsOpenedByGrade(def.AbilityType))
            return "";
        // An exclusive ability at its end shows the word for maximum. Others show their progress
        // within the grade, such as 5 of 10 for level 25 above 20.
        return isMax && GradeModel!.IsExclusiveAbility(def.AbilityType)
            ? $"{LocaleKey.ABILITY_LEVEL.Locale()} {LocaleKey.LEVEL_MAX.Locale()}"
            : ToLevelText(level - GradeModel!.GetUpgradedLevel(def.AbilityType), GradeModel.GetMaxLevelPerAbilityByCurrLevel());
    }
}

/// <summary>What amber buys. Its grade changes the dinosaur's body.</summary>
public sealed class SpecialAbilityUpgrader()
    : GradedAbilityUpgrader<SpecialAbilityPopup, TierSaveData>(1000000, EShopPurchaseLocation.TierUp)
{
    public override EAbilityCategory Category => EAbilityCategory.Special;

    /// <summary>
    /// The tree also counts as upgradable when only its next grade can be had, provided that such a
    /// level exists.
    /// </summary>
    public override bool IsUpgradableInCategory() =>
        base.IsUpgradableInCategory() || GradeModel is { } model && model.ExistLevel(model.GetCurrentLevel() + 1) && model.CanLevelUp();
}

/// <summary>What lapis buys. Its grade lays a ring of fire around the dinosaur.</summary>
public sealed class AncientAbilityUpgrader()
    : GradedAbilityUpgrader<AncientAbilityPopup, TranscendSaveData>(2000000, EShopPurchaseLocation.Ancient)
{
    public override EAbilityCategory Category => EAbilityCategory.Ancient;
}
