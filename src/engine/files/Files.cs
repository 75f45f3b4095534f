namespace Corvane.Engine;

/// <summary>The data folder of this player on this machine, and files that are either whole or not there.</summary>
public static class Files
{
    public static string DataFolder { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Tallgrove");

    /// <summary>Written beside and renamed: a kill at any moment leaves the old file or the new one.</summary>
    public static void WriteWhole(string path, ReadOnlySpan<byte> content) => throw new NotImplementedException();
    public static void WriteWhole(string path, string text) => WriteWhole(path, System.Text.Encoding.UTF8.GetBytes(text));
}

/// <summary>Small values that stay on this machine. One file, written in batches.</summary>
public static class Preferences
{
    public static bool Has(string key) => throw new NotImplementedException();
    public static int GetInt(string key, int otherwise = 0) => throw new NotImplementedException();
    public static float GetFloat(string key, float otherwise = 0) => throw new NotImplementedException();
    public static string GetText(string key, string otherwise = "") => throw new NotImplementedException();
    public static void Set(string key, int value) => throw new NotImplementedException();
    public static void Set(string key, float value) => throw new NotImplementedException();
    public static void Set(string key, string value) => throw new NotImplementedException();
    public static void Delete(string key) => throw new NotImplementedException();
    public static void DeleteAll() => throw new NotImplementedException();
    public static void Save() => throw new NotImplementedException();
}
