/*
 * Offers remote settings from a JSON file that is read anew at each Fetch. The mood decides only
 * the result and when it comes: done gets the file's values with a Failure too.
 */
using System.Text.Json;

namespace Tallgrove.Desktop.StandIns;

/// <summary>A file in the data folder, {"KEY": "value", ...}, laid over the table's values.</summary>
internal sealed class LocalRemoteConfig(Mood mood) : IRemoteConfigService
{
    private static string FilePath => Path.Combine(Files.DataFolder, "remote-config.json");

    public void Fetch(IReadOnlyDictionary<string, string> defaults, Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done)
    {
        var values = Read();
        LocalService.Answer(mood, result => done(result, values), RemoteConfigResult.Success, RemoteConfigResult.Failure);
    }

    private static Dictionary<string, string> Read()
    {
        if (!File.Exists(FilePath))
            return [];
        try
        {
            using var file = JsonDocument.Parse(File.ReadAllBytes(FilePath));
            // Values become text whatever their kind, so 5 gives "5". A root that is no object, or
            // a key that stands twice, throws here, and the whole file is then passed over.
            return file.RootElement.EnumerateObject().ToDictionary(value => value.Name, value => value.Value.ToString());
        }
        catch (Exception error) when (error is JsonException or IOException or InvalidOperationException or ArgumentException)
        {
            Log.Error($"{FilePath} cannot be read, the table's values count: {error.Message}");
            return [];
        }
    }
}
