using System.Globalization;
using System.Text.Json.Serialization;

namespace Tallgrove.Developer;

/// <summary>Describes one copy of a saved game that a maker keeps beside others.</summary>
public sealed class SaveDataSnapshotData
{
    private const string ROUND_TRIP = "O";

    [JsonInclude, JsonPropertyName("_name")]
    public string Name { get; set; } = "";

    [JsonInclude, JsonPropertyName("_folderName")]
    public string FolderName { get; set; } = "";

    [JsonInclude, JsonPropertyName("_createdDate")]
    private string _createdDate = "";

    [JsonInclude, JsonPropertyName("_fileCount")]
    public int FileCount { get; set; }

    [JsonInclude, JsonPropertyName("_companyName")]
    public string CompanyName { get; set; } = "";

    [JsonInclude, JsonPropertyName("_projectName")]
    public string ProjectName { get; set; } = "";

    [JsonInclude, JsonPropertyName("_projectVersion")]
    public string ProjectVersion { get; set; } = "";

    [JsonInclude, JsonPropertyName("_platform")]
    public string Platform { get; set; } = "";

    [JsonInclude, JsonPropertyName("_hasPlayerPrefs")]
    public bool HasPlayerPrefs { get; set; }

    [JsonInclude, JsonPropertyName("_uniqueId")]
    public string UniqueId { get; set; } = "";

    /// <summary>Where it lies now.</summary>
    [JsonIgnore]
    public string Path { get; set; } = "";

    /// <summary>The earliest of all dates when nobody can read it.</summary>
    [JsonIgnore]
    public DateTime CreatedDate
    {
        get =>
            DateTime.TryParse(_createdDate, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date)
                ? date
                : DateTime.MinValue;
        set => _createdDate = value.ToString(ROUND_TRIP, CultureInfo.InvariantCulture);
    }

    public SaveDataSnapshotData() { }

    public SaveDataSnapshotData(string name, string folderName)
    {
        (Name, FolderName, CreatedDate, UniqueId) = (name, folderName, Time.LocalNow, $"{Guid.NewGuid()}");
        CompanyName = "Corvane";
        ProjectName = "Tallgrove";
        ProjectVersion = Application.Version;
        Platform = $"{Environment.OSVersion.Platform}";
    }
}
