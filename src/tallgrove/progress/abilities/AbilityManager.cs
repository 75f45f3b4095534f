namespace Tallgrove.Progress;

/// <summary>What a grade of the player's dinosaur adds to its stats.</summary>
public sealed class GradeUpStatDef
{
    public float GetValue(EStatType statType) => 0;
}

/// <summary>What the player has made of the dinosaur. Nothing is for sale yet: all stands where everybody begins.</summary>
public static class AbilityManager
{
    private const int FIRST_TIER_EQUIPMENT = 201;

    private static readonly GradeUpStatDef s_none = new();

    public static float GetStat(EAbilityCategory category, EStatType statType) => 0;
    public static float GetValue(EAbilityCategory category, EAbilityType abilityType) => 0;
    public static int GetLevel(EAbilityType abilityType) => 0;
    public static int GetLevelByCategory(EAbilityCategory category) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EAbilityCategory category, EStatType statType) => default;
    public static EAbilityType ConvertStatTypeToAbilityType(EAbilityCategory category, EStatType statType) => (EAbilityType)(-1);
    public static bool IsCategoryContentActive(EAbilityCategory category) => false;

    /// <summary>-1 for what has no grades.</summary>
    public static int GetGradeLevel(EAbilityCategory category) => category is EAbilityCategory.Special or EAbilityCategory.Ancient ? 1 : -1;
    public static float GetGradeStatRaw(EAbilityCategory category, EStatType statType) => 0;
    public static float GetGradeStatValue(EAbilityCategory category, EStatType statType) => GetGradeLevel(category) > 0 && statType != EStatType.Gun_Damage ? 1 : 0;
    public static GradeUpStatDef? GetUpStatData(EAbilityCategory category, int level) => s_none;

    public static string GetTierModelPath() => DataBase.Get<GradeResourceData>(FIRST_TIER_EQUIPMENT)?.equipment_path ?? "";
    public static string GetTranscendEffectPath() => "";
    public static void RegisterOnTierModelChanged(Action<string> handler) { }
    public static void UnregisterOnTierModelChanged(Action<string> handler) { }
    public static void RegisterOnTranscendEffectChanged(Action<string> handler) { }
    public static void UnregisterOnTranscendEffectChanged(Action<string> handler) { }
}
