/*
 * Builds the tab that maps one product string onto another through remote configuration values.
 * Registration first loads the saved mappings into the remote cache, lays out the fixed controls,
 * then calls Rebuild, which has QuillonManager build its cache and redraws the list. Later edits
 * take the same path: QuillonMappings changes the mappings, then Rebuild follows, because the rows
 * are drawn from QuillonManager.Mappings. The list of dynamic ids links one redraw to the next, so
 * that old rows can be removed.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.Developer;

/// <summary>Tries out products that take the place of others, before the remote configuration says so.</summary>
public sealed partial class CheatInitializer
{
    /// <summary>
    /// These three limits count characters, the ellipsis included: for a row's title, its preview
    /// and its description.
    /// </summary>
    private const int QuillonTitleMax = 30;
    private const int QuillonSkuPreviewMax = 34;
    private const int QuillonSkuDescMax = 96;
    private const string QuillonT3aBulkDocsRelativePath = "Corvane/Game/Shop/Docs/cheat_quillon_t3a_bulk.txt";
    private const string QuillonT3aBulkResourcesPath = "layouts/Developer/Quillon/cheat_quillon_t3a_bulk.txt";
    private const string QUILLON = "[Cheat][Quillon] ";

    /// <summary>
    /// Ids of the rows made by the last refresh, the total row included. The fixed controls are not
    /// in it, so a refresh leaves them in place.
    /// </summary>
    private readonly List<int> _quillonCheatDynamicIds = [];

    private void RegistCheat_Quillon(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.Quillon);
        cheats.RegisterGroupDescription(
            ECheatGroup.Quillon,
            "매핑은 DataBase.AddRemoteConfig 로 들어가며, 성공한 항은 저장 파일에도 누적됩니다. 게임 시작 후 이 탭이 열릴 때 저장 목록이 먼저 리모트 캐시에 다시 올라갑니다."
        );
        menu.Label(
            "저장 파일 경로",
            "치트로 추가한 Quillon 리모트 매핑 목록이 저장되는 위치입니다.",
            static () => QuillonMappings.SavedPath
        );
        // Must run before the Rebuild at the end of this method, so that the first BuildCache
        // finds the saved mappings. A failure is only logged and the tab is still built; a count
        // of zero logs nothing.
        if (!QuillonMappings.LoadSavedToRemote(out var count, out var fault))
            Log.Warning($"{QUILLON}저장 목록 로드 실패: {fault}");
        else if (count > 0)
            Log.Info($"{QUILLON}저장 목록 {count}건을 리모트 캐시에 반영했습니다.");

        menu.Button(
            "저장 목록 다시 적용",
            "저장 파일을 읽어 리모트 캐시에 다시 넣은 뒤 BuildCache 와 이 탭 동적 목록을 갱신합니다.",
            () =>
            {
                // This count and fault belong to the lambda and hide the outer pair, so each click
                // reports its own result.
                if (QuillonMappings.LoadSavedToRemote(out var count, out var fault))
                    Rebuild(menu, $"저장 목록 재적용 {count}건을 리모트 캐시에 반영했습니다.");
                else
                    Log.Warning($"{QUILLON}저장 목록 재적용 실패: {fault}");
            }
        );
        menu.Button(
            "치트 매핑 전체 삭제",
            "치트로 추가한 Quillon 매핑을 모두 지웁니다. 저장 파일에 있던 리모트 키를 DataBase 리모트 캐시에서 제거한 뒤 저장 파일을 삭제하고, BuildCache 와 목록을 갱신합니다.",
            () =>
            {
                // message serves both outcomes: the line to log after a rebuild, or the reason for
                // the failure.
                if (QuillonMappings.ClearSavedAndRemote(out var message))
                    Rebuild(menu, message);
                else
                    Log.Warning($"{QUILLON}치트 매핑 삭제 실패: {message}");
            }
        );
        menu.Field(
            "리모트 키에 매핑 추가 (여러 줄)",
            "한 줄 또는 여러 줄 입력. 형식: 리모트키|기존상품문자열|변경상품문자열 (구분자 |). 줄마다 한 매핑. 같은 리모트키로 여러 줄 입력 시 value 배열에 쌍이 누적됩니다. 리모트키는 QUILLON_ 로 "
                + "시작하고 이후는 대문자·숫자·밑줄만 허용됩니다. 변경 생략 시 리모트키|기존만 입력합니다.",
            text => ApplyQuillonBulkInput(text, menu),
            hasManyLines: true
        );
        menu.Button(
            "T3A 일괄 적용",
            "cheat_quillon_t3a_bulk.txt 의 QUILLON_T3A 매핑 전체를 한 번에 적용합니다.",
            () =>
            {
                if (TryLoadQuillonT3aBulkText(out var text, out var fault))
                    ApplyQuillonBulkInput(text, menu);
                else
                    Log.Warning($"{QUILLON}T3A 일괄 텍스트 로드 실패: {fault}");
            }
        );
        menu.Button(
            "BuildCache 다시 실행",
            "DataBase.remote_config_cache 에서 QUILLON_ 키를 다시 읽어 캐시를 채운 뒤, 이 탭의 동적 항목을 다시 만듭니다.",
            () => Rebuild(menu, null)
        );
        // Unlike the button above, this calls no BuildCache: it only redraws the rows from what
        // the manager gives now.
        menu.Button(
            "목록 새로고침",
            "리플렉션으로 _mappingByProcessedOld 를 다시 읽어 치트 항목을 다시 만듭니다.",
            () => RefreshQuillonList(menu)
        );
        Rebuild(menu, null);
    }

    /// <summary>
    /// done is the line to log, or null when there is nothing to report. BuildCache must come
    /// before the refresh, or the rows would be drawn from the mappings as they were before the
    /// change.
    /// </summary>
    private void Rebuild(CheatGroup menu, string? done)
    {
        if (done is not null)
            Log.Info(QUILLON + done);
        QuillonManager.BuildCache();
        RefreshQuillonList(menu);
    }

    /// <summary>A row for each product that is replaced.</summary>
    private void RefreshQuillonList(CheatGroup menu)
    {
        // Old rows go before new ones are made, and their ids with them. Otherwise rows would pile
        // up with each refresh, and the next one would unregister ids that are already gone.
        _quillonCheatDynamicIds.ForEach(menu.Menu.UnRegister);
        _quillonCheatDynamicIds.Clear();
        // Ordinal order keeps the rows in the same places under any culture. ToList takes a
        // snapshot that the total's label reads too, so the number matches the rows until the next
        // refresh.
        var mappings = QuillonManager.Mappings.OrderBy(static mapping => mapping.ProcessedKey, StringComparer.Ordinal).ToList();
        _quillonCheatDynamicIds.Add(
            menu.Label("총 개수", "비공개 필드 _mappingByProcessedOld 의 항목 수입니다.", () => $"{mappings.Count}건")
        );
        foreach (var (oldSku, sku, key) in mappings)
        {
            // A mapping may have no new product. The text stands in for null because the
            // abbreviation reads the string's length.
            var newSku = sku ?? "(null)";
            var description =
                $"기존 전체 상품 문자열\n{AbbreviateForSmallCheatField(oldSku, QuillonSkuDescMax)}\n\n"
                + $"변경 전체 상품 문자열\n{AbbreviateForSmallCheatField(newSku, QuillonSkuDescMax)}";
            string Preview() =>
                $"기존={AbbreviateForSmallCheatField(oldSku, QuillonSkuPreviewMax)}\n"
                + $"변경={AbbreviateForSmallCheatField(newSku, QuillonSkuPreviewMax)}";
            _quillonCheatDynamicIds.Add(menu.Label(AbbreviateForSmallCheatField(key, QuillonTitleMax), description, Preview));
        }
        menu.Menu.Refresh(menu.Group);
    }

    /// <summary>
    /// Takes the lines one by one, so a bad line is logged and counted while the others still
    /// apply. The rebuild runs once, after the loop, and only if something was applied: with 5 good
    /// lines and 2 bad ones, the 5 stay and the log gives both counts and the last fault.
    /// </summary>
    private void ApplyQuillonBulkInput(string input, CheatGroup menu)
    {
        if (string.IsNullOrWhiteSpace(input))
        {
            Log.Warning(QUILLON + "입력이 비어 있습니다.");
            return;
        }
        var (good, bad, lastFault) = (0, 0, "처리할 유효한 줄이 없습니다.");
        // Splitting at both characters leaves an empty piece inside each \r\n, which is dropped;
        // thanks to the trimming, lines of blanks are dropped as well.
        foreach (var line in input.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            if (QuillonMappings.TryApply(line, out var fault))
                good++;
            else
            {
                (bad, lastFault) = (bad + 1, fault);
                Log.Warning(QUILLON + fault);
            }
        if (good > 0)
            Rebuild(menu, bad == 0 ? $"일괄 적용 완료 성공={good}건" : $"일괄 적용 완료 성공={good} 실패={bad} 마지막 오류={lastFault}");
        else
            Log.Warning($"{QUILLON}일괄 적용 실패: {lastFault}");
    }

    /// <summary>A tester's own list first.</summary>
    private static bool TryLoadQuillonT3aBulkText([NotNullWhen(true)] out string? text, out string fault)
    {
        text = null;
        // Set before the search, so that it already fits when neither path exists. A read or
        // access error replaces it with its own message.
        fault = "T3A 일괄 텍스트를 찾지 못했습니다. Docs 파일 또는 Resources/Quillon/cheat_quillon_t3a_bulk.txt 를 확인하세요.";
        // Order is priority: the first path that exists is read alone, so a file in the data
        // folder hides the one beside the program and the two are not merged.
        string[] paths =
        [
            Path.Combine(Files.DataFolder, QuillonT3aBulkDocsRelativePath),
            Path.Combine(AppContext.BaseDirectory, QuillonT3aBulkResourcesPath),
        ];
        try
        {
            if (paths.FirstOrDefault(File.Exists) is { } path)
                text = File.ReadAllText(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            fault = error.Message;
        }
        return text is { Length: > 0 };
    }

    /// <summary>Its beginning and its end.</summary>
    internal static string AbbreviateForSmallCheatField(string text, int maximumLength)
    {
        if (text.Length <= maximumLength)
            return text;
        // One character is set aside for the ellipsis, and the end gets the odd one of the rest.
        // With a limit of 30, kept is 29: 14 from the start, 15 from the end, 30 in all. Math.Max
        // stops the slices from going negative; a limit of 0 gives the ellipsis alone.
        var kept = Math.Max(maximumLength - 1, 0);
        return $"{text[..(kept / 2)]}…{text[^(kept - kept / 2)..]}";
    }
}
