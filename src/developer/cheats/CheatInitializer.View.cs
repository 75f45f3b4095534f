/*
 * Adds readouts of the camera distances and two fields that set the hit flash colours from hex
 * text. The labels ask CamContainer for the controller inside their lambdas, so no controller is
 * held here. Both fields go through SetFlash, which differs only in the name it logs and the
 * setter it calls.
 */
using System.Globalization;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_View(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.View);
        menu.Label(
            "Default Cam Distance",
            "현재 적용된 기본 카메라 거리 값",
            static () => Tell(CamContainer.GetCamController().Alive()?.DEV_Distances.Standing)
        );
        menu.Label(
            "Moving Cam Distance",
            "현재 적용된 이동 시 카메라 거리 값",
            static () => Tell(CamContainer.GetCamController().Alive()?.DEV_Distances.Moving)
        );
        menu.Field(
            "HitFlash HIGH\n(HEX)",
            "작은 몬스터 히트 플래시 색상 HEX코드 (# 제외)",
            static text => SetFlash("HIGH", text, HitFlashEffect.DEV_SetFlashColorHigh),
            static () => "최대밝기"
        );
        menu.Field(
            "HitFlash LOW\n(HEX)",
            "큰 몬스터 히트 플래시 색상 HEX코드 (# 제외)",
            static text => SetFlash("LOW", text, HitFlashEffect.DEV_SetFlashColorLow),
            static () => "최소밝기"
        );

        // Null, from a missing controller, fails the pattern just as zero and negative distances
        // do, so all of them read OFF.
        static string Tell(float? distance) => distance is > 0 ? distance.Value.ToString("F1", CultureInfo.InvariantCulture) : "OFF";
    }

    private static void SetFlash(string which, string text, Action<Colour> set)
    {
        // Short forms have each digit doubled: F80 becomes FF8800. Other lengths go to TryParse
        // unchanged; if it refuses the text, the setter isn't called.
        var digits = text.Length is 3 or 4 ? string.Concat(text.Select(static digit => new string(digit, 2))) : text;
        if (!Colour.TryParse("#" + digits, out var colour))
        {
            Log.Warning($"[Cheat] HEX 파싱 실패 - {which}: #{text}");
            return;
        }
        set(colour);
        Log.Info($"[Cheat] HitFlash {which} 적용: #{text}");
    }
}
