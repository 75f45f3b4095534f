/*
 * Answers for one category of abilities how far each is, what it gives and whether it can be
 * raised, from the player's save and the ability, value and price tables. Init must come first: it
 * fetches the group and makes the page, and Release takes both away. Most questions start at
 * GetDef and GetLevel, and an ability that is missing gives null, -1 or false instead of an
 * exception. ShowView starts a visit, and derived classes supply the page and may narrow what is
 * open or upgradable.
 */
namespace Tallgrove.Progress;

/// <summary>One tree of upgrades: how far each ability is, what it gives, and whether the player may buy more of it.</summary>
public abstract partial class AbilityUpgraderBase
{
    private AbilitySaveData? _abilitySave;
    private AbilityGroup? _abilityGroup;
    private AbilityListElementContext? _listElementContext;
    private Func<ETabContentType, bool>? _onCheckActiveTabCategory;

    public abstract EAbilityCategory Category { get; }
    public AbilityGroup? AbilityGroup => _abilityGroup;

    protected AbilityCategoryKind Kind => AbilityCategoryKind.All[Category];
    /// <summary>
    /// Null before Init and after Release, despite the type; CreatePopup may use it because Init
    /// makes it first.
    /// </summary>
    protected AbilityListElementContext ListElementContext => _listElementContext!;

    public virtual void Init(AbilitySaveData? abilitySave, Func<ETabContentType, bool> onCheckActiveTabCategory)
    {
        (_abilitySave, _onCheckActiveTabCategory) = (abilitySave, onCheckActiveTabCategory);
        // Group, save and row context have to be in place before CreatePopup, which hands them on
        // to the page. OnInit comes last and finds all of it ready.
        _abilityGroup = StaticsAbility.GetGroup(Category);
        _listElementContext = new AbilityListElementContext(BuyUpgrade, GetElementViewData, WatchAds, OnShowRewardVideoButton);
        CreatePopup();
        RefreshIngameRVStatus();
        OnInit();
    }

    public virtual void Release()
    {
        // The page goes while save and group are still there, so that DestroyPopup and OnRelease
        // can use them. A video that ends later finds the save null and reports failure.
        DestroyPopup();
        OnRelease();
        _listElementContext?.Release();
        _elementViewDataCache.Clear();
        (_abilitySave, _abilityGroup, _listElementContext, _onCheckActiveTabCategory) = (null, null, null, null);
    }

    // ---- what a tree adds

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected abstract void CreatePopup();
    protected abstract void DestroyPopup();
    protected abstract void OnShowView(Action? onShowDone, bool skipAnim);
    protected abstract void OnShowGuide(EAbilityType abilityType);
    protected abstract void OnHideAllGuides();

    /// <summary>
    /// Called after each level gained, once the save holds the new level.
    /// </summary>
    protected abstract void ShowStronger();

    /// <summary>The grade of the dinosaur has come to it.</summary>
    public virtual bool IsOpenedByGrade(EAbilityType abilityType) => true;

    /// <summary>There is a next level, whatever it costs.</summary>
    public virtual bool IsUpgradable(EAbilityType abilityType) =>
        GetDef(abilityType) is { } def && GetLevel(abilityType) is >= 0 and var level && level < def.MaxLevel;

    /// <summary>
    /// One ability that can be bought now is enough; without a group the answer is false.
    /// </summary>
    public virtual bool IsUpgradableInCategory() => _abilityGroup?.Keys.Any(IsUpgradAndPurchaseable) ?? false;

    public EAbilityType ConvertStatTypeToAbilityType(EStatType statType) => Kind.Stats.GetValueOrDefault(statType, EAbilityType.Unknown);

    public string PlayerStatDetailLocale => Kind.StatLocale.Locale();

    protected bool CheckActiveTab() => _onCheckActiveTabCategory?.Invoke(Kind.Tab) ?? false;

    // ---- levels and values

    public AbilityDef? GetDef(EAbilityType abilityType) => _abilityGroup?[abilityType];

    /// <summary>-1: there is no such ability here. A newer version may have saved more than there is.</summary>
    public int GetLevel(EAbilityType abilityType) =>
        _abilitySave is not null && GetDef(abilityType) is { } def ? Math.Min(_abilitySave.GetLevel(abilityType), def.MaxLevel) : -1;

    /// <summary>
    /// The floor of 0 keeps a level of -1 from counting as the last one, even if the table has a
    /// negative maximum.
    /// </summary>
    public bool IsMax(EAbilityType abilityType) => GetDef(abilityType) is { } def && GetLevel(abilityType) >= Math.Max(def.MaxLevel, 0);

    /// <summary>
    /// True for an empty or missing group, as nothing is left to buy.
    /// </summary>
    public bool IsMaxAll() => _abilityGroup?.Keys.All(IsMax) ?? true;

    /// <summary>
    /// Adds up limited levels: a saved 12 with a maximum of 10 counts as 10.
    /// </summary>
    public int GetTotalLevel() => _abilityGroup?.Keys.Sum(GetLevel) ?? 0;

    public float GetValue(EAbilityType abilityType) => GetValueAt(abilityType, GetLevel(abilityType)) ?? 0;

    /// <summary>-1: there is no next level.</summary>
    public float GetNextValue(EAbilityType abilityType) =>
        GetLevel(abilityType) is >= 0 and var level ? GetValueAt(abilityType, level + 1) ?? -1 : -1;

    /// <summary>
    /// Null means no such ability, or no row for the level; only the missing row is logged.
    /// GetValue turns null into 0 and GetNextValue into -1.
    /// </summary>
    private float? GetValueAt(EAbilityType abilityType, int level)
    {
        if (level < 0 || GetDef(abilityType) is not { } def)
            return null;
        var value = StaticsAbilityValue.GetData(def.ValueGroup, level)?.Value;
        if (value is null)
            Log.Error(
                $"AbilityValueData 시트상에서, 그룹({def.ValueGroup})중 Level이 ({level})인 데이터가 존재하지 않습니다. (Category({Category}, {(int)Category}), Type({abilityType}, {(int)abilityType}))"
            );
        return value;
    }

    // ---- prices

    /// <summary>Of the next level. None: it is not for sale.</summary>
    private IReadOnlyList<AbilityCostDef>? GetCosts(EAbilityType abilityType) =>
        GetDef(abilityType) is { } def && GetLevel(abilityType) is >= 0 and var level && level < def.MaxLevel
            ? StaticsAbilityCost.GetLevelGroup(def.CostGroup, level)
            : null;

    /// <summary>
    /// 0 also stands for a currency in which there is no price, so it does not prove that the level
    /// is free. At level 3 the price comes from row 3 and pays for the step to 4.
    /// </summary>
    public int GetCost(EAbilityType abilityType, ECurrencyType currencyType)
    {
        if (GetCosts(abilityType) is { } costs)
            foreach (var cost in costs)
                if (cost.CurrencyType == currencyType)
                    return cost.Cost;
        return 0;
    }

    public bool CanPurchase(EAbilityType abilityType)
    {
        // No price means not for sale, not free. Unlock level and grade are not looked at here;
        // IsUpgradAndPurchaseable adds them.
        if (GetCosts(abilityType) is not { } costs)
            return false;
        // Prices can be checked one by one because a level holds only one in each currency.
        foreach (var cost in costs)
            if (!CurrencyManager.CanAffordCost(cost.CurrencyType, cost.Cost))
                return false;
        return true;
    }

    /// <summary>The player may press the button now, and gets something for it.</summary>
    public bool IsUpgradAndPurchaseable(EAbilityType abilityType) =>
        GetDef(abilityType) is { } def
        && UserManager.Level >= def.UnlockLevel
        && IsOpenedByGrade(abilityType)
        && IsUpgradable(abilityType)
        && CanPurchase(abilityType);

    // ---- the page

    public void ShowView(QuestAbilityPolicy? questAbilityPolicy = null, Action? onDone = null, bool skipAnim = false)
    {
        if (_abilitySave is null)
        {
            Log.Error($"[AbilityUpgraderBase] {nameof(ShowView)} : {nameof(_abilitySave)}가 null입니다. Category({Category})");
            return;
        }
        // Visit and old hands are cleared before anything new is shown, or a hand from an earlier
        // quest would remain.
        ForgetVisit();
        OnHideAllGuides();
        ShowGuide(questAbilityPolicy);
        // Comes before OnShowView, so that the rows find the renewed count when they ask about
        // videos.
        _abilitySave.RefreshAdsCount(Category);
        OnShowView(onDone, skipAnim);
    }

    /// <summary>A hand on what quests ask for.</summary>
    public void ShowGuide(QuestAbilityPolicy? questAbilityPolicy)
    {
        // Without a policy there is nothing to point at. Abilities that cannot be bought right now
        // get no hand, even if a quest asks for them.
        foreach (var type in questAbilityPolicy?.GetAbilityTypesByActiveGuideQuests() ?? [])
            if (IsUpgradAndPurchaseable(type))
                OnShowGuide(type);
    }

    public void HideAllGuides() => OnHideAllGuides();
}
