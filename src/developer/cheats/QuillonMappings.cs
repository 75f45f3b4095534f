/*
 * Keeps product replacements typed by testers in a JSON file and passes them to the remote
 * configuration. TryApply checks a line, changes the configuration and then rewrites the file;
 * LoadSavedToRemote plays the file back, and ClearSavedAndRemote takes the keys out and deletes
 * it. The file is the only state, read anew on each call. Failures come back as false with a text
 * for the tester, and file and JSON errors are turned into such texts by Try.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Developer;

/// <summary>
/// Replacements of products that testers have typed. They are kept in a file, and given to the remote configuration at each start.
/// </summary>
internal static class QuillonMappings
{
    private const string QuillonSavedFileName = "cheat_quillon_saved_mappings.json";
    private const string QuillonSaveRemoteKey = "remoteKey";
    private const string QuillonSaveOldSku = "oldSku";
    private const string QuillonSaveNewSku = "newSku";

    /// <summary>
    /// RemoteKey and Old together identify an entry; New may be empty.
    /// </summary>
    private readonly record struct Entry(string RemoteKey, string Old, string New);

    public static string SavedPath => Path.Combine(Files.DataFolder, QuillonSavedFileName);

    /// <summary>"QUILLON_KEY|old product|new product", the last may be missing.</summary>
    /// <param name="fault">Also when it holds, but only for this run.</param>
    public static bool TryApply(string line, out string fault)
    {
        if (!TryParse(line, out var entry, out fault))
            return false;
        // The result is not looked at: the merge gets whatever known holds after the attempt.
        QuillonManager.TryReadRemoteConfigJson(entry.RemoteKey, out var known);
        DataBase.AddRemoteConfig(entry.RemoteKey, QuillonManager.MergeWrappedJson(known, entry.Old, entry.New));
        Log.Info($"추가 완료 remoteKey={entry.RemoteKey} oldSku={entry.Old} newSku={(entry.New.Length == 0 ? "(비움)" : entry.New)}");
        // The configuration has changed by now, so a failure from here on returns false although
        // the replacement holds for this run.
        if (TryRead(out var entries, out fault))
        {
            // The same key and old product replace the earlier entry: K|a|b followed by K|a|c
            // leaves only a to c, at the end of the list.
            entries.RemoveAll(old => old.RemoteKey == entry.RemoteKey && old.Old == entry.Old);
            entries.Add(entry);
            if (Try(() => Write(entries), out fault))
                return true;
        }
        fault = $"리모트 반영은 됐으나 저장 파일 실패: {fault}";
        return false;
    }

    /// <summary>
    /// A missing or blank file is a success with a count of 0. The count is of pairs, not keys:
    /// three entries under two keys give two calls to AddRemoteConfig and a count of 3.
    /// </summary>
    public static bool LoadSavedToRemote(out int count, out string fault)
    {
        count = 0;
        if (!TryRead(out var entries, out fault))
            return false;
        // Grouped because the JSON of a key carries all its pairs at once. The file can be edited
        // by hand, so entries are checked again here.
        var groups = entries
            .Where(static entry => QuillonKeys.IsQuillonRemoteConfigKey(entry.RemoteKey) && entry.Old.Length > 0)
            .GroupBy(static entry => entry.RemoteKey);
        foreach (var pairs in groups)
        {
            (string?, string?)[] list = [.. pairs.Select(static entry => (entry.Old, entry.New))];
            DataBase.AddRemoteConfig(pairs.Key, QuillonManager.ToWrappedJson(list));
            count += list.Length;
        }
        return true;
    }

    public static bool ClearSavedAndRemote(out string message)
    {
        if (!File.Exists(SavedPath))
        {
            message = "저장 파일이 없어서 할 작업이 없습니다.";
            return true;
        }
        // Read before the file is deleted, since only its entries tell which keys to take out.
        if (!TryRead(out var entries, out message))
            return false;
        // Count is used for its side effect too: the removal runs once per entry, and those that
        // answer true are counted.
        var removed = entries.Count(static entry => DataBase.RemoveRemoteConfig(entry.RemoteKey));
        var isDeleted = Try(static () => File.Delete(SavedPath), out var fault);
        message = isDeleted
            ? $"저장 항목 {entries.Count}건 중 리모트 캐시에서 제거된 키 {removed}건, 저장 파일을 삭제했습니다."
            : $"리모트 캐시에서 제거한 키는 {removed}건이나 저장 파일 삭제에 실패했습니다: {fault}";
        return isDeleted;
    }

    private static bool TryParse(string line, out Entry entry, out string fault)
    {
        // At most three parts, so a further bar stays in the last one: K|a|b|c gives "b|c" as the
        // new product.
        var parts = line.Split('|', 3, StringSplitOptions.TrimEntries);
        entry = new Entry(parts[0], parts.ElementAtOrDefault(1) ?? "", parts.ElementAtOrDefault(2) ?? "");
        // The first fault that applies is told. The order matters: the key's form is checked only
        // once it is known not to be empty.
        fault =
            string.IsNullOrWhiteSpace(line) ? "입력이 비어 있습니다."
            : parts.Length < 2 ? "구분자 | 가 없거나 항목이 부족합니다. 예: QUILLON_SAMPLE|기존풀문자열|변경풀문자열"
            : entry.RemoteKey.Length == 0 ? "리모트 키가 비어 있습니다."
            : !QuillonKeys.IsQuillonRemoteConfigKey(entry.RemoteKey)
                ? $"리모트 키 형식이 Quillon 규칙에 맞지 않습니다. remoteKey={entry.RemoteKey}"
            : entry.Old.Length == 0 ? "기존 상품 문자열이 비어 있습니다."
            : "";
        return fault.Length == 0;
    }

    // ---- the file

    private static bool TryRead(out List<Entry> entries, out string fault)
    {
        List<Entry> read = [];
        // Set first, so a caller gets an empty list rather than null when reading fails.
        entries = read;
        var text = "";
        fault = "";
        // A missing file leaves the text empty, which counts as no entries and not as a fault.
        if (File.Exists(SavedPath) && !Try(() => text = File.ReadAllText(SavedPath), out fault))
            return false;
        if (string.IsNullOrWhiteSpace(text))
            return true;
        JsonNode? root = null;
        if (!Try(() => root = JsonNode.Parse(text), out fault))
            return false;
        // The JSON text "null" parses without an error but gives a null node, hence a message of
        // its own.
        fault =
            root is null ? "저장 파일 JSON 파싱 결과가 null 입니다."
            : root is not JsonArray ? "저장 파일 루트는 JSON 배열이어야 합니다."
            : "";
        foreach (var node in (root as JsonArray ?? []).OfType<JsonObject>())
            read.Add(new Entry(node.Text(QuillonSaveRemoteKey).Trim(), node.Text(QuillonSaveOldSku), node.Text(QuillonSaveNewSku)));
        return fault.Length == 0;
    }

    /// <summary>
    /// Writes the whole list each time, under the same property names that TryRead looks for.
    /// </summary>
    private static void Write(List<Entry> entries) =>
        Files.WriteWhole(
            SavedPath,
            new JsonArray([
                .. entries.Select(static entry => new JsonObject
                {
                    [QuillonSaveRemoteKey] = entry.RemoteKey,
                    [QuillonSaveOldSku] = entry.Old,
                    [QuillonSaveNewSku] = entry.New,
                }),
            ]).ToJsonString()
        );

    /// <summary>
    /// Only file, access and JSON errors become a message; others go on to the caller.
    /// </summary>
    private static bool Try(Action action, out string fault)
    {
        fault = "";
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            fault = error.Message;
            return false;
        }
    }
}
