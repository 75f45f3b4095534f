namespace Corvane.Engine;

/// <summary>The data folder of this player on this machine, and files that are either whole or not there.</summary>
public static class Files
{
    public static string DefaultDataFolder { get; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tallgrove");

    /// <summary>The program or the stage chooses it; a game that starts anew stays in it.</summary>
    [Lasting] public static string DataFolder { get; set; } = DefaultDataFolder;

    /// <summary>Written beside and renamed: a kill at any moment leaves the old file or the new one. Throws what the system throws.</summary>
    public static void WriteWhole(string path, ReadOnlySpan<byte> content)
    {
        var beside = path + ".new";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            file.Write(content);
        File.Move(beside, path, overwrite: true);
    }

    public static void WriteWhole(string path, string text) => WriteWhole(path, System.Text.Encoding.UTF8.GetBytes(text));
}
