/*
 * Builds the Radiation cheat group: a readout, controls that clear, set or freeze the exposure,
 * and a control for each listed mutant ability. The exposure controls read and write
 * RadiationManager directly, so no copy of its numbers is kept here. The ability controls come
 * from a local table whose rows are handed to RegistAbility.
 */
using System.Globalization;
using static Corvane.Statics.EAbilityType;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_Radiation(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Radiation);
        menu.Label(
            "현재 방사능 상태",
            "현재 방사능 피폭 수치와 레벨을 확인할 수 있습니다.",
            static () => $"피폭량: {RadiationManager.DEV_GetRadiationExposure():F1} | 레벨: {RadiationManager.DEV_GetExposureLevel()}"
        );
        menu.Button(
            "피폭 수치 초기화",
            "플레이어의 방사능 피폭 수치를 0으로 초기화하고 모든 디버프를 해제합니다.",
            RadiationManager.DEV_ClearAllRadiation
        );
        // NaN and infinity are replaced by 0 before they reach the manager, and 0 means full
        // recovery. The second lambda shows the present exposure beside its maximum, such as 12.5
        // / 100.0, with a point as the decimal sign in any culture.
        menu.Field(
            "피폭 수치 설정",
            "입력한 값으로 방사능 피폭 수치를 설정합니다. 0 입력 시 완전 회복됩니다.",
            static text =>
                RadiationManager.DEV_SetRadiationExposure(text.FloatValue() is var exposure && float.IsFinite(exposure) ? exposure : 0),
            static () =>
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{RadiationManager.DEV_GetRadiationExposure():F1} / {RadiationManager.DEV_GetMaxRadiationExposure():F1}"
                )
        );
        menu.CheckBox(
            "피폭 수치 고정",
            "방사능 피폭 수치 변화를 중단합니다. 체크 시 피폭량이 증가하거나 감소하지 않습니다.",
            static isOn => RadiationManager.DEV_NoRadiationChange = isOn
        );
        // Another mutant ability needs just a row here: the type picks what is set and appears in
        // the description, and the text forms the label after "Set ".
        ReadOnlySpan<(EAbilityType, string)> abilities =
        [
            (Mutant_Radiation_Adaptation, "Radiation Adaptation"),
            (Mutant_Radiation_Immunity, "Radiation Immunity"),
            (Mutant_Enhanced_Digestion, "Enhanced Digestion"),
            (Mutant_Evolve_Power, "Mutant Evolve Power"),
            (Mutant_Evolve_Capacity, "Mutant Evolve Capacity"),
            (Mutant_Evolve_Health, "Mutant Evolve Health"),
            (Mutant_Evolve_Skin, "Mutant Evolve Skin"),
            (Mutant_Growth_Accelerator, "Mutant Growth Accelerator"),
        ];
        foreach (var (type, name) in abilities)
            RegistAbility(menu, EAbilityCategory.Mutant, type, "Set " + name, $"Mutant - {type} 레벨을 설정합니다.");
    }
}
