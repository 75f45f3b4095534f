/*
 * Replays cutscenes and prepares a fresh start in a chosen cutscene group. RegistCheat_Cutscene
 * offers the films in a dropdown, whose choice stays in _selectedCutsceneDef until PlayCutscene
 * reads it. RegistCheat_CutsceneGroupPreset fills whichever menu group it is given, and its
 * buttons end in ApplyCutsceneGroupPreset, which resets the data, overrides CUTSCENE_GROUP and
 * restarts.
 */
namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const string OPENING = "Opening_";
    private const int FirstCutsceneGroup = 101;

    private CutsceneDef? _selectedCutsceneDef;

    private void RegistCheat_Cutscene(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Cutscene);
        // Keyed by the text of the option, so a choice leads straight back to its film; the order
        // of insertion is kept for the dropdown.
        var films = new OrderedDictionary<string, CutsceneDef>();
        foreach (var def in StaticsCutscene.GetAll())
            films[$"{def.CutsceneId} (group {def.Group}): {def.CutscenePath}"] = def;
        if (films.Count == 0)
        {
            menu.Label("No Cutscenes", "컷신 데이터가 없습니다.", static () => "N/A");
            return;
        }
        // Matches the dropdown's first option, so the play button works before anything is chosen.
        _selectedCutsceneDef = films.GetAt(0).Value;
        menu.Dropdown(
            "Select Cutscene",
            "재생할 컷신을 선택합니다. 선택한 행(그룹)을 그대로 재생합니다.",
            [.. films.Keys],
            option => _selectedCutsceneDef = films[option],
            isRestored: false
        );
        menu.Button("Play Cutscene", "선택한 컷신을 재생합니다.", PlayCutscene);
    }

    private void PlayCutscene()
    {
        Hide();
        if (_selectedCutsceneDef is not { } def)
            return;
        // The callback holds the local def, so its log names the film that was started, even if
        // another is selected meanwhile.
        var result = CutsceneManager.TryPlayCutscene(
            def,
            () => Log.Info($"[Cheat] 컷신 재생 완료. cutscene_id: {def.CutsceneId}, group: {def.Group}")
        );
        Log.Info($"[Cheat] 컷신 재생 요청. cutscene_id: {def.CutsceneId}, group: {def.Group}, Result: {result}");
    }

    /// <summary>One button for each group of players who see an opening of their own.</summary>
    private void RegistCheat_CutsceneGroupPreset(CheatManager<ECheatGroup> cheats, ECheatGroup cheatGroup)
    {
        var menu = new CheatGroup(cheats, cheatGroup);
        foreach (var group in StaticsCutscene.GetGroups())
        {
            CutsceneDef[] films = [.. StaticsCutscene.GetAll().Where(def => def.Group == group)];
            var opening = films
                .Select(static def => Path.GetFileName(def.CutscenePath))
                .FirstOrDefault(static name => name.StartsWith(OPENING, StringComparison.Ordinal));
            // Group 101 has a fixed name. Otherwise "Opening_Red_Moon" becomes "Red Moon", and a
            // group with no film of that prefix falls back to its number.
            var name = group == FirstCutsceneGroup ? "디폴트" : opening?[OPENING.Length..].Replace('_', ' ') ?? $"그룹 {group}";
            menu.Button(
                (cheatGroup == ECheatGroup.Preset ? "v62 오프닝 연출 - " : "AB 오프닝 - ") + name,
                $"CUTSCENE_GROUP={group} 오버라이드 후 세이브 리셋합니다. 재실행하면 신규 유저로 이 그룹의 컷신이 재생됩니다. "
                    + $"({string.Join(", ", films.Select(static def => $"{def.CutsceneId}:{def.CutscenePath}"))}) 에디터에서는 재시작, "
                    + "디바이스에서는 앱을 종료합니다.",
                () => ApplyCutsceneGroupPreset(group)
            );
        }
    }

    private void ApplyCutsceneGroupPreset(int group)
    {
        // The override follows the reset, so the reset cannot undo it, and the restart comes last,
        // when both are done.
        CheatResetData();
        RemoteConfigOverrideManager.ApplyOverride("CUTSCENE_GROUP", $"{group}");
        Log.Info($"[Cheat] 컷씬 그룹 프리셋 적용: CUTSCENE_GROUP={group}, 세이브 리셋");
        InvokeCheatResetRestart(quitOnDevice: true);
    }
}
