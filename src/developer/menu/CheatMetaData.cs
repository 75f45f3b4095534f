/*
 * Stores the menu's memory as one JSON file in the data folder. CreateMetaData loads it or starts
 * empty, and CheatManager then reads and writes through the same object. Each change writes the
 * whole file at once, so there is no separate save to call. Rows are found by a hash of group and
 * name, and those names are not in the file.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tallgrove.Developer;

public sealed class CheatStatusData
{
    [JsonInclude]
    public int GroupCheatHash;

    [JsonInclude]
    public string Status = "";
}

/// <summary>What the menu remembers between runs: the group that was open, and a text for each row.</summary>
public sealed class CheatMetaData
{
    private static readonly LogClassPrinter s_logger = new(nameof(CheatMetaData), "2266bb");
    private static readonly JsonSerializerOptions s_format = new() { WriteIndented = true };

    /// <summary>
    /// JsonInclude makes the serialiser handle this private field. The name in the file is fixed
    /// here, so the field can be renamed without losing saved data.
    /// </summary>
    [JsonInclude, JsonPropertyName("_lastSelectGroupIndex")]
    private int _lastSelectGroupIndex;

    [JsonInclude, JsonPropertyName("_cheatStatusDatas")]
    private List<CheatStatusData> CheatStatusDatas { get; set; } = [];

    private static string FILE_PATH => Path.Combine(Files.DataFolder, "cheat_metafile.json");

    /// <summary>
    /// The field above is already stored. Leaving this property out also keeps its setter, which
    /// writes the file, from running during loading.
    /// </summary>
    [JsonIgnore]
    public int LastSelectGroupIndex
    {
        get => _lastSelectGroupIndex;
        set
        {
            _lastSelectGroupIndex = value;
            SaveMetaData();
        }
    }

    /// <summary>
    /// Does not fail on a missing, unreadable or malformed file: the menu then starts with nothing
    /// remembered. A file holding the JSON value null counts as empty too.
    /// </summary>
    public static CheatMetaData CreateMetaData()
    {
        try
        {
            return File.Exists(FILE_PATH) ? JsonSerializer.Deserialize<CheatMetaData>(File.ReadAllText(FILE_PATH)) ?? new() : new();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            s_logger.Error(nameof(CreateMetaData), "Failed to load CheatMetaData: " + error.Message);
            return new CheatMetaData();
        }
    }

    /// <summary>
    /// Gives an empty text for a row without a status. The lookup adds an entry for it in memory,
    /// which reaches the file with the next save.
    /// </summary>
    public string GetStatus(string groupName, string cheatName) => GetorCreateCheatItemData(groupName, cheatName).Status;

    public void SetStatus(string groupName, string cheatName, string status)
    {
        GetorCreateCheatItemData(groupName, cheatName).Status = status;
        SaveMetaData();
    }

    /// <summary>The same in every run, unlike the hash of a text.</summary>
    internal static int Hash(string text)
    {
        // The products soon exceed an int and have to wrap round. In a checked context they would
        // throw.
        unchecked
        {
            int odd = 5381;
            int even = 5381;
            // Characters at even and odd positions feed two separate sums, and a zero character
            // ends the text. Any change to this arithmetic makes the statuses already saved
            // unreachable.
            for (var i = 0; i < text.Length && text[i] != 0; i++)
                if (i % 2 == 0)
                    odd = odd * 33 ^ text[i];
                else
                    even = even * 33 ^ text[i];
            return odd + even * 1566083941;
        }
    }

    private CheatStatusData GetorCreateCheatItemData(string groupName, string cheatName)
    {
        // For the built-in slider the key is "AppInfo_Canvas Alpha". Renaming a group or a row
        // changes the hash, and its old status is no longer found.
        var hash = Hash($"{groupName}_{cheatName}");
        if (CheatStatusDatas.Find(data => data.GroupCheatHash == hash) is { } known)
            return known;
        var made = new CheatStatusData { GroupCheatHash = hash };
        CheatStatusDatas.Add(made);
        return made;
    }

    private void SaveMetaData()
    {
        try
        {
            Files.WriteWhole(FILE_PATH, JsonSerializer.Serialize(this, s_format));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            s_logger.Error(nameof(SaveMetaData), "Failed to save CheatMetaData: " + error.Message);
        }
    }
}
