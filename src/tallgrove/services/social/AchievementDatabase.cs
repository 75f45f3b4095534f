/*
 * Turns the medal table from its JSON file into a sorted list of entries. The Load without
 * arguments fetches the raw file and hands its text to the other Load, which gives up with an
 * empty list when the text cannot be parsed or the gameId differs. Rows with a key then go through
 * Read, and Clean evens out their text fields.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Services;

/// <param name="Steps">None: it is earned at once.</param>
public sealed record AchievementEntry(string Key, string GoogleId, int? Steps, IReadOnlyList<string> Platforms)
{
    public string Name => $"{Key}_NAME".Locale();
    public string Desc => $"{Key}_DESC".Locale();
}

/// <summary>All medals, as the games service knows them: content/achievements.json.</summary>
internal static class AchievementDatabase
{
    private const string RESOURCE_NAME = "achievements";
    private const int SUPPORTED_VERSION = 3;

    /// <returns>Those with the fewest steps first. None, and a line in the log, when the table is missing, broken or another
    /// game's.</returns>
    public static List<AchievementEntry> Load(string text)
    {
        if (SaveDataJsonReader.Parse(text, out var fault) is not { } root || root["achievements"] is not JsonArray rows)
        {
            Log.Error($"[AchievementService] {RESOURCE_NAME}.json cannot be read, there are no medals: {fault}");
            return [];
        }
        if (root.Text("gameId") is var game && game != BuildSetting.GAME_ID)
        {
            Log.Error($"[AchievementService] gameId mismatch: json={game}, app={BuildSetting.GAME_ID} - achievements disabled");
            return [];
        }
        if (root.Int("version") is > SUPPORTED_VERSION and var version)
            Log.Warning($"[AchievementService] Unknown data version {version} (supported: {SUPPORTED_VERSION}) - best-effort parsing");
        // An entry without steps counts as 0 and comes first. AchievementService.ReportProgress
        // needs this order: it stops at the first medal of a group that is not reached, so with
        // steps 10 and 50 a value of 20 reaches the first and stops at the second.
        return [.. rows.Where(static row => Clean(row, "key").Length > 0).Select(Read).OrderBy(static entry => entry.Steps ?? 0)];
    }

    public static List<AchievementEntry> Load()
    {
        if (Assets.Load<RawFile>(RESOURCE_NAME) is { } file)
            return Load(file.Text);
        Log.Warning($"[AchievementService] {RESOURCE_NAME}.json not found - achievements disabled");
        return [];
    }

    private static AchievementEntry Read(JsonNode? row)
    {
        var steps = Clean(row, "steps").IntValue();
        // A list of names or an object of flags will do, where a flag counts only if its text is
        // "true". Any other shape gives no platforms, and AchievementService then passes the medal
        // over.
        IReadOnlyList<string> platforms = row.Member("platforms") switch
        {
            JsonArray names => [.. names.Select(static name => name.AsText())],
            JsonObject flags => [.. flags.Where(static flag => flag.Value.AsText() == "true").Select(static flag => flag.Key)],
            _ => [],
        };
        return new AchievementEntry(Clean(row, "key"), Clean(row, "googleId"), steps > 0 ? steps : null, platforms);
    }

    /// <summary>
    /// The text "null" counts as empty, so a row with such a key is dropped in Load.
    /// </summary>
    private static string Clean(JsonNode? row, string name) => row.Text(name) is var text && text != "null" ? text : "";
}
