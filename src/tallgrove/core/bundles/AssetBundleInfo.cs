using System.Security.Cryptography;
using System.Text.Json;

namespace Tallgrove.Core;

/// <summary>A part of the content that is loaded later, as the list that came with the game describes it.</summary>
/// <param name="BundleHash">The SHA-256 of its file: its version, and the proof that it has arrived whole.</param>
public sealed record AssetBundleInfo(string BundleName, string BundleHash, long Size)
{
    private const string OS_TYPE = "android";

    private static string LocalPath => Path.Combine(Files.DataFolder, "AssetBundle");

    /// <summary>Holds a folder for each version.</summary>
    public string NameFolderPath => Path.Combine(LocalPath, BundleName);
    public string HashFolderPath => Path.Combine(NameFolderPath, BundleHash);
    public string FullFilePath => Path.Combine(HashFolderPath, OS_TYPE);

    /// <summary>Below the host's address.</summary>
    public string DownloadPath => $"{BundleName}/{BundleHash}/{OS_TYPE}";

    /// <summary>Its file only gets this name once it has been checked.</summary>
    public bool IsDownloaded => new FileInfo(FullFilePath) is { Exists: true } file && file.Length == Size;

    public bool IsWhole(string path)
    {
        using var file = File.OpenRead(path);
        return file.Length == Size && Convert.ToHexStringLower(SHA256.HashData(file)) == BundleHash;
    }

    /// <summary>
    /// None for a line that says nothing useful. Names and hashes become folders, so they must be nothing more than that.
    /// </summary>
    public static AssetBundleInfo? Parse(string line)
    {
        try
        {
            using var row = JsonDocument.Parse(line);
            var (name, hash) = (Text("bundleName"), Text("bundleHash"));
            return
                IsMadeOf(name, static letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter is '_' or '-')
                && hash.Length == 64
                && IsMadeOf(hash, char.IsAsciiHexDigitLower)
                && Text("androidSize").LongValue() is > 0 and var size
                ? new AssetBundleInfo(name, hash, size)
                : null;

            string Text(string member) => row.RootElement.TryGetProperty(member, out var value) ? value.ToString() : "";
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    private static bool IsMadeOf(string text, Func<char, bool> isAllowed) => text.Length > 0 && text.All(isAllowed);
}
