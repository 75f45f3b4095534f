/*
 * Turns the number that comes with a global event into text, where the event type decides what the
 * number means: a row id, an enum value or just a number. GetParamAsDescStr gives a localized
 * description, and GetParamAsPathIdStr a name built from enum members and data names without
 * localizing. The private helpers do the lookups; a missing row comes back as null, which the
 * description turns into an empty text without logging. The two switches do not cover the same
 * events, so a new event type has to be considered in both.
 */
namespace Tallgrove.Progress;

/// <summary>What the parameter of an event stands for: in the player's words, and as a name for reports that stays the same.</summary>
public static class EventTypeExtension
{
    /// <summary>Empty when there is nothing to say.</summary>
    public static string GetParamAsDescStr(this EGlobalEventType globalEventType, int param) =>
        globalEventType switch
        {
            EGlobalEventType.Move_to_Building or EGlobalEventType.Build => Building(param)?.name_locale.Locale() ?? "",
            EGlobalEventType.Kill_SpecificEnemy => Enemy(param)?.name_locale.Locale() ?? "",
            EGlobalEventType.Upgrade_SpecificAbility => Ability(param)?.title_locale.Locale() ?? "",
            EGlobalEventType.FindNPC => NpcName(param).Locale(),
            EGlobalEventType.EnterZone or EGlobalEventType.Kill_EnemyInZone => DataBase.Get<ZoneData>(param)?.name_locale.Locale() ?? "",
            EGlobalEventType.Kill_RareOrHigher => EnemyRarity(param).Locale(),
            EGlobalEventType.Ally_UnlockSlotSpecific or EGlobalEventType.Ally_FirstAchieveLevel => param.ToString(),
            EGlobalEventType.Ally_Equip or EGlobalEventType.Ally_GetSpecific or EGlobalEventType.Ally_UpgradeSpecific =>
                AllyManagementManager.GetAlly(param)?.LocalizedName ?? "",
            EGlobalEventType.Ally_GetGrade => AllyHelper.GetRarityText((EAllyRarityType)param),
            EGlobalEventType.Farm_UpgradeAnyBySpecificFarm => CurrencyName(DataBase.Get<FarmData>(param)?.currency_type ?? -1),
            EGlobalEventType.Collect or EGlobalEventType.Spend_SpecificCurrency or EGlobalEventType.Collect_SpecificCurrency =>
                CurrencyName(param),
            _ => "",
        };

    /// <summary>A member without a name is its number.</summary>
    public static string GetParamAsPathIdStr(this EGlobalEventType globalEventType, int param)
    {
        switch (globalEventType)
        {
            // The name of the enum member itself is reported, so renaming a member changes the
            // reported text.
            case EGlobalEventType.Collect:
                return ((ECurrencyType)param).ToString();
            case EGlobalEventType.Kill_SpecificEnemy:
                return ((EEnemyType)param).ToString();
            // Several numbers share one name here: 201 and 500 both give Power, 202 and 501 both
            // give HP. A number that AbilityPath does not list is read as an EAbilityType.
            case EGlobalEventType.Upgrade_SpecificAbility:
                return AbilityPath(param);
            // The bare number, since NpcName leads to a text that is localized.
            case EGlobalEventType.FindNPC:
                return param.ToString();
            case EGlobalEventType.Ally_GetGrade:
                return ((EAllyRarityType)param).ToString();
            case EGlobalEventType.Farm_UpgradeAnyBySpecificFarm:
                return Building(param)?.name ?? "";
            case EGlobalEventType.Move_to_Building or EGlobalEventType.Build:
                // Buildings with Nest anywhere in their name are reported as one: Nest2 becomes
                // Nest, while nest2 stays as it is because case counts.
                if (Building(param) is { } building)
                    return building.name.Contains("Nest", StringComparison.Ordinal) ? "Nest" : building.name;
                // A missing building is logged here, unlike in the description.
                Log.Error($"BuildingData not found for id. Param : {param}");
                return "";
            // Events that are not listed, such as EnterZone, give an empty name.
            default:
                return "";
        }
    }

    /// <summary>The later lines of abilities are reported as the basic ones.</summary>
    private static string AbilityPath(int param) =>
        param switch
        {
            200 => nameof(EAbilityType.Speed),
            201 or 500 => nameof(EAbilityType.Power),
            202 or 501 => nameof(EAbilityType.HP),
            203 => nameof(EAbilityType.Capacity),
            400 => "Radiation_Adaptation",
            _ => ((EAbilityType)param).ToString(),
        };

    /// <summary>
    /// The key numbers do not follow the NPC numbers, so the key cannot be computed: 23 leads to
    /// NAME5, 27 to NAME3, and 8 and 9 to NAME8_1 and NAME8_2.
    /// </summary>
    private static string NpcName(int npc) =>
        npc switch
        {
            1 => LocaleKey.NPC_CP1_NAME1,
            2 => LocaleKey.NPC_CP1_NAME2,
            3 => LocaleKey.NPC_CP1_NAME3,
            4 => LocaleKey.NPC_CP1_NAME4,
            5 => LocaleKey.NPC_CP1_NAME5,
            6 => LocaleKey.NPC_CP1_NAME6,
            7 => LocaleKey.NPC_CP1_NAME7,
            8 => LocaleKey.NPC_CP1_NAME8_1,
            9 => LocaleKey.NPC_CP1_NAME8_2,
            21 => LocaleKey.NPC_CP2_NAME1,
            22 => LocaleKey.NPC_CP2_NAME2,
            23 => LocaleKey.NPC_CP2_NAME5,
            24 => LocaleKey.NPC_CP2_NAME4,
            25 => LocaleKey.NPC_CP2_NAME6,
            26 => LocaleKey.NPC_CP2_NAME7,
            27 => LocaleKey.NPC_CP2_NAME3,
            28 => LocaleKey.NPC_CP2_NAME8,
            29 => LocaleKey.NPC_CP2_NAME9,
            _ => "",
        };

    /// <summary>
    /// Gives a key and not a text; the caller still has to pass it through Locale.
    /// </summary>
    private static string EnemyRarity(int rarity) =>
        rarity switch
        {
            1 => LocaleKey.ENEMY_RARITY_NORMAL,
            2 => LocaleKey.ENEMY_RARITY_ELITE,
            3 => LocaleKey.ENEMY_RARITY_CHAMPION,
            _ => "",
        };

    /// <summary>
    /// Also gets -1, when GetParamAsDescStr finds no farm for its number. The cast itself accepts a
    /// number that has no member.
    /// </summary>
    private static string CurrencyName(int currency) => ((ECurrencyType)currency).ConvertToLocalizedName();

    private static BuildingData? Building(int id) => DataBase.Get<BuildingData>(id);

    /// <summary>
    /// Matches on the type column and not on the row id, as Building does. It scans the table from
    /// the start at each call and takes the first match, or null.
    /// </summary>
    private static EnemyUnitData? Enemy(int type) => Array.Find(DataBase.GetValues<EnemyUnitData>(), row => row.type == type);

    /// <summary>
    /// When several rows share an ability_type, the first one gives the title.
    /// </summary>
    private static AbilityData? Ability(int type) => Array.Find(DataBase.GetValues<AbilityData>(), row => row.ability_type == type);
}
