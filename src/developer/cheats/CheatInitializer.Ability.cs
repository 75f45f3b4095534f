/*
 * Fills the Ability group: popups by category, experience, the player's level, the levels of the
 * normal abilities and the special tier. Typed values are brought into range before they reach a
 * manager. A level goes through SetLevel, which reports by isLevelUp whether the running game can
 * go on or the caller must restart it; TrySetLevel guards the same path for callers that may only
 * raise the level.
 */
using static Corvane.Statics.EAbilityType;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const float EXP_SHARE = 0.2f;
    private const int SpecialMaxTierLevel = 5;

    private void RegistCheat_Ability(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Ability);
        menu.Button(
            "Show Special Ability Popup",
            "특수 어벌리티 팝업을 표시합니다.",
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Special)
        );
        menu.Button(
            "Show Purple Amber Ability Popup",
            "퍼플 앰버 어벌리티 팝업을 표시합니다.",
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.PurpleAmber)
        );
        menu.Button(
            "Show Mutant Ability Popup",
            "돌연변이 어벌리티 팝업을 표시합니다.",
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Mutant)
        );
        menu.Button(
            "Show Ancient Ability Popup",
            "고대 어벌리티 팝업을 표시합니다.",
            static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Ancient)
        );
        // The product is cut to a whole number before it is added: a MaxExp of 1,234 gives 246.
        menu.Button(
            "+ Exp 20%",
            "현재 레벨에 필요한 경험치의 20%를 획득합니다",
            static () => UserManager.Exp = MathUtil.Sum(UserManager.Exp, (int)(UserManager.LevelData.MaxExp * EXP_SHARE))
        );
        menu.Number(
            "Set Level",
            "해당 레벨로 강제 변경합니다.",
            level =>
            {
                SetLevel(level, out var isLevelUp);
                // Typing the present level restarts as well, because isLevelUp is true only for a
                // real rise.
                if (!isLevelUp)
                    HideAndRestart();
            },
            static () => $"{UserManager.Level}/{UserManager.LevelData.MaxLevel}"
        );
        foreach (var type in (ReadOnlySpan<EAbilityType>)[Power, Capacity, Attack_Speed, HP, Speed, Critical_Chance, Attack_Count])
            RegistAbility(menu, EAbilityCategory.Normal, type, $"Set {type}", $"{EAbilityCategory.Normal} - {type}");
        // Clamped on both sides: 0 or text that is no number gives tier 1, and 9 gives tier 5.
        menu.Number(
            "Set Tier\n(1 ~ 5)",
            "Tier를 강제로 변경합니다.",
            static tier => AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, Math.Clamp(tier, 1, SpecialMaxTierLevel)),
            static () => $"{AbilityManager.GetGradeLevel(EAbilityCategory.Special)}/{SpecialMaxTierLevel}"
        );
    }

    /// <summary>
    /// A negative level becomes 0, while no upper bound is set here. The placeholder is worked out
    /// when the menu asks for it and shows "0/0" where the category has no such ability.
    /// </summary>
    private static void RegistAbility(CheatGroup menu, EAbilityCategory category, EAbilityType type, string name, string description) =>
        menu.Number(
            name,
            description,
            level => AbilityManager.DEV_SetLevel(category, type, Math.Max(level, 0)),
            () => StaticsAbility.GetDef(category, type) is { } def ? $"{AbilityManager.GetLevel(type)}/{def.MaxLevel}" : "0/0"
        );

    /// <param name="isLevelUp">False: a lower level needs a restart.</param>
    private static void SetLevel(int target, out bool isLevelUp)
    {
        // Read before the level is changed, as both the loop and isLevelUp compare against it.
        var old = UserManager.Level;
        target = Math.Clamp(target, 1, UserManager.LevelData.MaxLevel);
        UserManager.DEV_SetLevel(target);
        // From level 3 to 6 this runs for 4 and 5, and not at all when the level rises by one or
        // falls.
        for (var i = old + 1; i < target; i++)
            EventCollector.AddEventCount(EGlobalEventType.LevelUp);
        isLevelUp = old < target;
        if (!isLevelUp)
            return;
        ReadOnlySpan<EIngameButtonType> buttons = [EIngameButtonType.NormalUpgrade, EIngameButtonType.Cave, EIngameButtonType.Shop];
        foreach (var button in buttons)
            IngameButtonManager.DEV_UnlockForced(button);
        RenewOnboardingManager.CompleteTutorialOnboarding();
    }

    /// <summary>Only ever up.</summary>
    private static bool TrySetLevel(int target, out bool isLevelUp)
    {
        // True means that SetLevel ran, not that the level rose: at the maximum level a higher
        // target passes the guard, is clamped back and leaves isLevelUp false.
        isLevelUp = false;
        if (UserManager.Level >= target)
            return false;
        SetLevel(target, out isLevelUp);
        return true;
    }
}
