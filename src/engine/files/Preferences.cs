/*
 * Keeps texts by key in memory and mirrors them as JSON in the data folder. Callers reach them
 * through Values, which loads the file on first use and again whenever Files.DataFolder has
 * changed. Changes only set s_isChanged; EndFrame, called once a frame, turns that into a write,
 * while DeleteAll and a restart save at once. Numbers are stored as invariant text, so the file
 * reads the same under any system language.
 */
using System.Globalization;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>Small values that stay on this machine. One file, written at most once a second and when the program ends.</summary>
public static class Preferences
{
    private const string FileName = "preferences.json";
    private const double WritesEvery = 1;

    private static readonly Dictionary<string, string> s_values = [];
    private static string? s_folder;
    private static bool s_isChanged;
    private static bool s_hasFailed;
    private static double s_lastWrite;

    static Preferences() =>
        Restart.Register(() =>
        {
            Save();
            (s_folder, s_lastWrite, s_isChanged, s_hasFailed) = (null, 0, false, false);
        });

    public static bool Has(string key) => Values.ContainsKey(key);

    public static string GetText(string key, string otherwise = "") => Values.GetValueOrDefault(key, otherwise);

    /// <summary>
    /// A missing key gives "", which does not parse, so it ends in otherwise just as "1.5" or "abc"
    /// does.
    /// </summary>
    public static int GetInt(string key, int otherwise = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        if (Values.TryGetValue(key, out var old) && old == value)
            return;
        // Values has just been asked above, so s_values already belongs to the current folder.
        s_values[key] = value;
        s_isChanged = true;
    }

    public static void Delete(string key) => s_isChanged |= Values.Remove(key);

    public static void DeleteAll()
    {
        Values.Clear();
        s_isChanged = true;
        Save();
    }

    public static void Save()
    {
        if (!s_isChanged || s_folder is null)
            return;
        try
        {
            Files.WriteWhole(Path.Combine(s_folder, FileName), JsonSerializer.SerializeToUtf8Bytes(s_values));
            (s_isChanged, s_hasFailed) = (false, false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!s_hasFailed)
                Log.Error($"Preferences are not kept: {error.Message}");
            // s_isChanged stays true, so EndFrame tries again a second later; the log hears only
            // of the first failure in a row.
            s_hasFailed = true;
        }
    }

    internal static void EndFrame()
    {
        if (!s_isChanged || !Application.IsQuitting && Time.Real < s_lastWrite + WritesEvery)
            return;
        // Set before the attempt, so that a failing disk is not asked in each frame either.
        s_lastWrite = Time.Real;
        Save();
    }

    private static Dictionary<string, string> Values
    {
        get
        {
            if (s_folder != Files.DataFolder)
                Read(Files.DataFolder);
            return s_values;
        }
    }

    private static void Read(string folder)
    {
        // What is unsaved belongs to the old folder, so it must go there before s_folder changes
        // and s_values is cleared.
        Save();
        (s_folder, s_isChanged) = (folder, false);
        s_values.Clear();
        var path = Path.Combine(folder, FileName);
        if (!File.Exists(path))
            return;
        try
        {
            // A file that holds only the word null gives no dictionary and counts as empty.
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path)) ?? [])
                s_values[key] = value;
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences cannot be read and begin anew; the old ones are kept as {FileName}.damaged: {error.Message}");
            SetAside(path);
        }
    }

    private static void SetAside(string path)
    {
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} stays where it is: {error.Message}");
        }
    }
}
