namespace Corvane.Engine;

/// <summary>The data folder of this player on this machine, and files that are either whole or not there.</summary>
public static class Files
{
    public static string DefaultDataFolder { get; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            Application.Name
        );

    /// <summary>
    /// The program or the stage chooses it; a game that starts anew stays in it. Whoever chooses another one gives up his claim: on Windows
    /// nobody could delete the folder.
    /// </summary>
    [Lasting]
    public static string DataFolder
    {
        get;
        set
        {
            if (field == value)
                return;
            s_claim?.Dispose();
            if (OperatingSystem.IsWindows())
                s_flushing.Wait();
            (field, s_claim) = (value, null);
        }
    } = DefaultDataFolder;

    [Lasting]
    private static readonly Lock s_flushes = new();

    [Lasting]
    private static Task s_flushing = Task.CompletedTask;

    [Lasting]
    private static FileStream? s_claim;

    /// <summary>Hears of each file right before it is replaced: a test that ends the program there.</summary>
    [Lasting]
    public static Action? Replacing { get; set; }

    /// <summary>Two copies of the program would write over what the other has earned.</summary>
    public static FolderClaim ClaimDataFolder()
    {
        try
        {
            Directory.CreateDirectory(DataFolder);
            s_claim?.Dispose();
            s_claim = new FileStream(Path.Combine(DataFolder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return FolderClaim.Ours;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return s_heldElsewhere.Contains(error.HResult) ? FolderClaim.PlayedElsewhere : FolderClaim.NotWritable;
        }
    }

    /// <summary>For a player who begins anew: all that <see cref="Delete"/> may. False: something is left.</summary>
    public static bool EmptyDataFolder()
    {
        if (!IsClaimed)
        {
            Log.Error($"{DataFolder} is not emptied: this program has not claimed it.");
            return false;
        }
        var isEmpty = true;
        foreach (var entry in new DirectoryInfo(DataFolder).GetFileSystemInfos())
            if (entry.FullName != s_claim!.Name)
                isEmpty &= Delete(entry.Name);
        return isEmpty;
    }

    /// <summary>
    /// Deletes a file or a folder with all that is in it, but only in the folder that <see cref="ClaimDataFolder"/> has marked as ours;
    /// links are removed, never followed. False: something is left.
    /// </summary>
    /// <param name="name">Directly in the data folder.</param>
    public static bool Delete(string name)
    {
        var path = Path.GetFullPath(Path.Combine(DataFolder, name));
        if (!IsClaimed || Path.GetDirectoryName(path) != Path.GetDirectoryName(s_claim!.Name))
        {
            Log.Error($"{path} is not deleted: this program has not claimed the folder.");
            return false;
        }
        try
        {
            if (new DirectoryInfo(path) is { Exists: true, LinkTarget: null } folder)
                Insist(() => folder.Delete(recursive: true)); // this, too, removes links and follows none
            else
                File.Delete(path);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{name} stays in the data folder: {error.Message}");
            return false;
        }
    }

    private static bool IsClaimed => s_claim?.Name == Path.GetFullPath(Path.Combine(DataFolder, "running"));

    /// <summary>What Linux, macOS and Windows answer for a file that another program holds.</summary>
    private static readonly int[] s_heldElsewhere = [11, 35, unchecked((int)0x80070020)];

    /// <summary>
    /// Written beside and renamed: a kill at any moment leaves the old file or the new one. Throws what the system throws.
    /// </summary>
    /// <param name="ending">Of the file beside it.</param>
    public static void WriteWhole(string path, ReadOnlySpan<byte> content, string ending = ".new")
    {
        var beside = path + ending;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        try
        {
            using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
                file.Write(content);
            Replacing?.Invoke();
            Insist(() => File.Move(beside, path, overwrite: true));
        }
        // on a full disk half a file takes the room of others
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            File.Delete(beside);
            throw;
        }
        lock (s_flushes)
            s_flushing = s_flushing.ContinueWith(static (_, path) => Flush((string)path!), path, TaskScheduler.Default);
    }

    public static void WriteWhole(string path, string text, string ending = ".new") =>
        WriteWhole(path, System.Text.Encoding.UTF8.GetBytes(text), ending);

    /// <summary>For what <see cref="WriteWhole(string, string, string)"/> may have written a moment ago.</summary>
    public static string ReadText(string path)
    {
        var text = "";
        Insist(() => text = File.ReadAllText(path));
        return text;
    }

    /// <summary>Windows refuses whoever wants to read, replace or delete a file while it is flushed: a moment later he may.</summary>
    private static void Insist(Action touch)
    {
        try
        {
            touch();
        }
        catch (Exception error) when (OperatingSystem.IsWindows() && error is IOException or UnauthorizedAccessException)
        {
            s_flushing.Wait();
            touch();
        }
    }

    /// <summary>For what is about to replace something else: a power cut must not leave names without content.</summary>
    public static void FlushAll(string folder)
    {
        s_flushing.Wait(); // Windows renames no folder in which a file is open
        foreach (var path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            Flush(path);
    }

    /// <summary>Against power cuts. It takes the disk's time, so nobody waits for it.</summary>
    private static void Flush(string path)
    {
        try
        {
            using var file = File.OpenHandle(path, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
            RandomAccess.FlushToDisk(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) // gone again
        { }
    }
}

/// <summary>Whether a game can be kept in the data folder.</summary>
public enum FolderClaim
{
    Ours,
    PlayedElsewhere,
    NotWritable,
}
