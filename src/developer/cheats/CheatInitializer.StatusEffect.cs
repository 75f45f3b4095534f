/*
 * Lets a tester pick a status effect, its duration and its value, and put it on the player. The
 * dropdown and sliders only store their settings in fields; nothing reaches the player until the
 * button calls ApplyToPlayer. The label and the button both read Duration and Value, so what is
 * shown is what gets applied.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const float STATUS_EFFECT_MAX_DURATION_SEC = 30;
    private const float STATUS_EFFECT_MAX_VALUE = 100;

    private EStatusEffectType _statusEffectType = EStatusEffectType.Poison;
    /// <summary>
    /// Slider positions from 0 to 1, not seconds or points: 0.33 gives 9.9 seconds, and 0.1 in the
    /// next field gives a value of 10.
    /// </summary>
    private float _statusEffectDurationSlider = 0.33f;
    private float _statusEffectValueSlider = 0.1f;

    private void RegistCheat_StatusEffect(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.StatusEffect);
        // The current type is passed as a number beside names that GetNames sorts by value. Number
        // and place in the list agree as long as the enum counts up from 0 without gaps.
        menu.Dropdown(
            "Type",
            "상태이상 타입을 선택합니다.",
            Enum.GetNames<EStatusEffectType>(),
            option => _statusEffectType = Enum.Parse<EStatusEffectType>(option),
            (int)_statusEffectType
        );
        // The clamp keeps the stored position within 0 to 1, and so Duration within 0 to 30
        // seconds.
        menu.Slider(
            "Duration (0~30s)",
            "슬라이더 값(0~1)을 0~30초로 매핑합니다. 적용은 아래 버튼을 누를 때 수행됩니다.",
            value => _statusEffectDurationSlider = Math.Clamp(value, 0, 1)
        );
        menu.Slider(
            "Value (0~100)",
            "슬라이더 값(0~1)을 0~100으로 매핑합니다. (Poison/Burn: tick damage, Knockback: distance 등)",
            value => _statusEffectValueSlider = Math.Clamp(value, 0, 1)
        );
        menu.Label("Current", "현재 설정된 상태이상 파라미터", () => $"{_statusEffectType} | duration={Duration:F2}s | value={Value:F2}");
        menu.Button(
            "Apply To Player",
            "플레이어에게 선택된 상태이상을 강제로 적용합니다.",
            () =>
            {
                // The pattern matches false as well as true, so a refused effect is logged with
                // ok=False. Null is passed over, as ApplyToPlayer has then already logged the
                // reason.
                if (ApplyToPlayer("[Cheat][StatusEffect]", _statusEffectType, Duration, Value) is { } isApplied)
                    Log.Info(
                        $"[Cheat][StatusEffect] Apply to Player. type={_statusEffectType}, duration={Duration:F2}, value={Value:F2}, ok={isApplied}"
                    );
            }
        );
    }

    private float Duration => _statusEffectDurationSlider * STATUS_EFFECT_MAX_DURATION_SEC;
    private float Value => _statusEffectValueSlider * STATUS_EFFECT_MAX_VALUE;

    /// <returns>None: there is no player.</returns>
    private static bool? ApplyToPlayer(string tag, EStatusEffectType type, float duration, float value)
    {
        // The transform is checked before the component is asked of it, and each gap has its own
        // warning. The player is both the target and the last argument of the call.
        if (StageHelper.GetPlayerTF() is not { } place)
            Log.Warning($"{tag} Player transform is null. (StageHelper.GetPlayerTF)");
        else if (place.Get<CharacterBase>() is not { } player)
            Log.Warning($"{tag} Player CharacterBase component not found.");
        else
            return player.TryApplyStatusEffect(type, duration, value, player);
        return null;
    }
}
