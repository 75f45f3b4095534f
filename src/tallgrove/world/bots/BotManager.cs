/*
 * Builds the player's own bot abilities from static definitions and saved levels, and groups them
 * by category for the bots in the world. OnPreInit reads the save, makes the category holders,
 * fills them with abilities and then makes the context that reads them. OnPostInit hooks the daily
 * reset, and OnRelease undoes it and unloads the chapter's bots. The static getters go through
 * Find and fall back to 0 or a default when there is no ability.
 */
namespace Tallgrove.World;

/// <summary>The helpers who hunt and carry for the player: what they can do, what they carry, and when new ones are on offer.</summary>
public sealed partial class BotManager : ManagerBase<BotManager>
{
    private const float RESERVE_SAVE_SEC = 0.3f;

    private static readonly EBotAbilityCategory[] s_categories = [EBotAbilityCategory.HunterBot, EBotAbilityCategory.CargoBot];

    /// <summary>
    /// Each ability object stands both here, for lookup by type, and in the holder of its category.
    /// </summary>
    private readonly Dictionary<EBotAbilityType, BotAbilityInst> _abilityInstsByType = [];
    private readonly Dictionary<EBotAbilityCategory, BotWorldInst> _botWorldInstsByCategory = [];
    private BotSaveData _saveData = null!;

    public override string LoggerColorHex => "#FF0000";

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "BotSaveData를 불러올 수 없습니다.");
            return false;
        }
        // The holders must exist first, because AddAbility indexes this dictionary and would throw
        // on a missing category.
        foreach (var category in s_categories)
            _botWorldInstsByCategory[category] = new BotWorldInst(category);
        foreach (var type in Enum.GetValues<EBotAbilityType>())
            if (type != EBotAbilityType.Unknown)
                AddAbility(type);
        _context = new BotSharedContext(_saveData, category => _botWorldInstsByCategory[category], isTrial: false);
        _offerViews = OfferViewController.Of<BotOfferPopup>("Bot/Prefabs/BotOfferButtonView", () => Terms, OnPurchaseOfferProduct);
        return true;
    }

    protected override bool OnPostInit()
    {
        // The day may have changed while the game was closed, so one reset runs now and the
        // notifier covers later changes.
        ResetTrialDailyCounts();
        DayChangeNotifier.Subscribe(ResetTrialDailyCounts);
        return true;
    }

    protected override void OnRelease()
    {
        DayChangeNotifier.Unsubscribe(ResetTrialDailyCounts);
        EndUpgrades();
        _upgradeViewController.Release();
        _offerViews.DestroyViews();
        OnUnloadBehaviour();
    }

    private void AddAbility(EBotAbilityType type)
    {
        // A type without a definition is left out and the rest still load; asking for it later
        // logs an error in Find and reads as 0.
        if (StaticsBotAbility.GetDef(type) is not { } def)
        {
            Logger.Error(nameof(AddAbility), $"가져올 수 있는 BotAbilityDef가 없습니다. type={type}");
            return;
        }
        // The level is read once here, while GetIsUpgradedOnce is handed over as a delegate that
        // reads the save when it is called.
        var ability = _abilityInstsByType[type] = new BotAbilityInst(def, _saveData.GetBotAbilityLevel(type), GetIsUpgradedOnce);
        _botWorldInstsByCategory[def.BotAbilityCategory].AddBotWorldObjectData(ability);
    }

    // ---- what they can do

    /// <summary>Their shop stands, and nobody blocks its door.</summary>
    public static bool IsBotContentUnlocked => BuildingManager.GetBuilding(EBuilding.BotShop) is Building_BotShop { IsProbEnemyDie: true };

    public static float GetBotAbilityStat(EBotAbilityType type) => Find(type)?.CurValue ?? 0;

    public static int GetBotAbilityLevel(EBotAbilityType type) => Find(type)?.CurLevel ?? 0;

    public static PlayerStatDetailInfo GetBotAbilityStatDetailInfo(EBotAbilityType type)
    {
        if (Find(type) is not { } ability)
            return default;
        var name = LocaleKey.BUILDING_NAME24.Locale();
        return new PlayerStatDetailInfo(EPlayerStatCalculateCategory.Bot, (int)type, name, ability.ValueUnit, ability.CurValue);
    }

    public bool GetIsUpgradedOnce(EBotAbilityType type) => _saveData.GetBotAbilityLevel(type) > 0;

    /// <summary>
    /// Gives null both without a manager and for a type that was never added; only the second case
    /// is logged.
    /// </summary>
    private static BotAbilityInst? Find(EBotAbilityType type)
    {
        if (Instance is not { } manager)
            return null;
        if (!manager._abilityInstsByType.TryGetValue(type, out var ability))
            manager.Logger.Error(nameof(Find), $"Invalid bot ability type. Bot ability type: ({type})");
        return ability;
    }
}
