/*
 * Answers questions about friends as if none had been gained: most queries return false, zero,
 * default or an empty list, and the methods that show views do nothing. GetAlly is the exception:
 * it looks the ID up in StaticsAlly and wraps the def in a new AllyInst at level 1. That AllyInst
 * asks the manager in turn whether it is collected. AllyHelper turns a rarity into text and loads
 * the default picture and model.
 */
namespace Tallgrove.Allies;

/// <summary>One of the player's friends, or one who may become one.</summary>
public interface IAllyInst
{
    int ID { get; }
    int Level { get; }
    int MaxLevel { get; }
    bool IsCollected { get; }
    int AtkDmg { get; }
    AllySkillGroup? SkillGroup { get; }
    int GetAtkDmg(int level);
    string Name { get; }
    string LocalizedName { get; }
    EAllyRarityType RarityType { get; }
}

/// <summary>A place in the cave, and who lives there.</summary>
public interface IAllySlotInst
{
    /// <summary>-1: nobody.</summary>
    int AllyID { get; }
    bool IsLocked { get; }
    bool IsEquipped { get; }
}

/// <summary>
/// Holds no progress of its own, so two instances for the same def are interchangeable.
/// </summary>
public sealed class AllyInst(AllyDef def) : IAllyInst
{
    public int ID => def.ID;
    public int Level => 1;
    public int MaxLevel => 1;
    public bool IsCollected => AllyManagementManager.IsCollected(def.ID);
    public int AtkDmg => GetAtkDmg(Level);
    public AllySkillGroup? SkillGroup => def.SkillGroup;
    /// <summary>
    /// The fraction is cut off, so 12.9 in the table gives 12. A missing damage group or a level
    /// without a row gives 0.
    /// </summary>
    public int GetAtkDmg(int level) => def.AttackDamageGroup?.TryGetAttackDamage(level, out var damage) == true ? (int)damage : 0;
    public string Name => def.Name;
    public string LocalizedName => def.NameLocaleKey.Locale();
    public EAllyRarityType RarityType => def.Rarity;
}

/// <summary>The player's friends. Nobody has joined yet.</summary>
public static class AllyManagementManager
{
    private static readonly List<IAllySlotInst> s_slots = Restart.Emptied(new List<IAllySlotInst>());

    public static event Action? EvtEquipEnd;
    public static event Action? EvtUnequipEnd;
    public static event Action? EvtHideView;
    public static event Action<IAllyInst>? EvtLevelUpDone;

    /// <summary>
    /// Hands Restart a callback that drops the subscribers of all four events, so that listeners
    /// from before a restart are not called after it. Whoever still wants the events must subscribe
    /// again.
    /// </summary>
    static AllyManagementManager() => Restart.Register(() => (EvtEquipEnd, EvtUnequipEnd, EvtHideView, EvtLevelUpDone) = (null, null, null, null));

    /// <summary>The cave where they live. Until it opens, no button leads there.</summary>
    public static bool IsOpened => false;
    public static void ShowView() { }
    public static bool ShouldShowNotification() => false;
    public static bool IsOnboardingPlaying => false;
    public static IReadOnlyList<IAllySlotInst> GetSlotList() => s_slots;
    public static float GetEquippedAllyStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;

    public static IAllyInst? GetAlly(int allyID)
    {
        // An unknown ID is logged and gives null, so callers must be ready for that.
        if (StaticsAlly.GetDef(allyID) is { } def)
            return new AllyInst(def);
        Log.Error($"AllyID({allyID})에 해당하는 동료는 존재하지 않습니다.");
        return null;
    }

    public static bool IsCollected(int allyID) => false;
    public static bool IsNewAlly(int allyID) => false;
    public static void ShowAllyDetailPopupInfoOnly(IAllyInst ally, int targetLevel) { }
    public static bool HasAllyOfRarity(EAllyRarityType rarity) => false;

    /// <summary>
    /// False whatever is passed in: no exp is stored and the receipt is left untouched, so a caller
    /// must not count the reward as given.
    /// </summary>
    public static bool TryAddAllyExp(int allyID, int addedExp, EEarnLocationType earnLocation, string? earnDetail, int fromEggID, bool autoCollect,
        AnalyticsHelper.RewardReceipt? receipt) => false;
}

public static class AllyHelper
{
    private const string DEFAULT_THUMBNAIL_PATH = "Icons/Rewards/Ally", DEFAULT_ALLY_MODEL_PATH = "Ally/Model/Pebbo";

    /// <summary>
    /// Unknown and any number outside the enum give an empty text instead of throwing.
    /// </summary>
    public static string GetRarityText(EAllyRarityType rarity) => rarity switch
    {
        EAllyRarityType.Common => LocaleKey.ALLY_RARITY_COMMON.Locale(),
        EAllyRarityType.Uncommon => LocaleKey.ALLY_RARITY_UNCOMMON.Locale(),
        EAllyRarityType.Rare => LocaleKey.ALLY_RARITY_RARE.Locale(),
        EAllyRarityType.Epic => LocaleKey.ALLY_RARITY_EPIC.Locale(),
        EAllyRarityType.Legendary => LocaleKey.ALLY_RARITY_LEGENDARY.Locale(),
        EAllyRarityType.Mythic => LocaleKey.ALLY_RARITY_MYTHIC.Locale(),
        _ => "",
    };

    public static Sprite? GetDefaultAllyThumbnail() => SimpleResourcePool<Sprite>.GetResource(DEFAULT_THUMBNAIL_PATH);

    /// <summary>Stands in for a friend who has not been downloaded yet.</summary>
    public static RaptorModel? GetDefaultAllyModel() => Assets.Load<RaptorModel>(DEFAULT_ALLY_MODEL_PATH);
}
