using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>
/// Another game takes the place of the player's, as a whole or not at all; only what belongs to the device stays. It is written into a
/// folder of its own; once that is complete, its name says so, and whatever a kill then interrupts is finished by the next start.
/// </summary>
public static class SavedGame
{
    private const string SAVES = FileSaveUtil.FOLDER;
    private const string UNFINISHED = "saves.part";
    private const string NEXT = "saves.next";
    private const string PREVIOUS = "saves.old";

    /// <param name="write">All that the other game consists of. Nothing: the player begins anew.</param>
    /// <returns>False: the disk has refused, and nothing has changed.</returns>
    public static bool Replace(Action write)
    {
        if (Directory.Exists(PathOf(UNFINISHED)) && !Files.Delete(UNFINISHED))
            return false;
        var refusals = FileSaveUtil.Refusals;
        try
        {
            Directory.CreateDirectory(PathOf(UNFINISHED));
            FileSaveUtil.FolderName = UNFINISHED;
            write();
            SaveDataManager.TakeAlong();
            if (FileSaveUtil.Refusals != refusals)
                return false;
            Files.FlushAll(PathOf(UNFINISHED));
            Directory.Move(PathOf(UNFINISHED), PathOf(NEXT));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The other game cannot be written, the present one stays", error);
            return false;
        }
        finally
        {
            FileSaveUtil.FolderName = SAVES;
        }
        if (TryFinish())
            return true;
        Files.Delete(NEXT);
        return false;
    }

    /// <summary>Before anything that is saved is read.</summary>
    public static void Finish()
    {
        Guard.Try(static () =>
        {
            if (Directory.Exists(PathOf(NEXT)) && !Directory.EnumerateFiles(PathOf(NEXT)).Any())
                Files.Delete(NEXT); // not ours: a tool that keeps folders the same may have left it
        });
        TryFinish();
    }

    private static bool TryFinish()
    {
        try
        {
            if (Directory.Exists(PathOf(NEXT)))
            {
                if (Directory.Exists(PathOf(SAVES)))
                {
                    if (Directory.Exists(PathOf(PREVIOUS)))
                        Files.Delete(PREVIOUS);
                    Directory.Move(PathOf(SAVES), PathOf(PREVIOUS));
                }
                Directory.Move(PathOf(NEXT), PathOf(SAVES));
            }
            PutBack();
            if (Directory.Exists(PathOf(PREVIOUS)))
                Files.Delete(PREVIOUS);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The other game does not get into its place yet", error);
            Guard.Try(PutBack);
            return false;
        }
    }

    private static void PutBack()
    {
        if (!Directory.Exists(PathOf(SAVES)) && Directory.Exists(PathOf(PREVIOUS)))
            Directory.Move(PathOf(PREVIOUS), PathOf(SAVES));
    }

    private static string PathOf(string name) => Path.Combine(Files.DataFolder, name);
}
