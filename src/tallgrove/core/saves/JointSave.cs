using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>
/// Writes several documents as a whole or not at all: the texts of all go into one file first, and the next start takes
/// from it what a kill has kept from its own file.
/// </summary>
internal static class JointSave
{
    private const string FILE_NAME = "together";

    /// <summary>Whoever saves now has to wait for the others.</summary>
    public static bool IsOpen { get; private set; }

    /// <inheritdoc cref="SaveDataManager.IsRefused"/>
    public static bool IsRefused { get; private set; }

    private static bool s_wasRefused;

    /// <summary>What is on the disk in the file of all only, by document.</summary>
    private static readonly Dictionary<string, string> s_unfinished = Restart.Emptied(new Dictionary<string, string>());

    static JointSave() => Restart.Register(static () => IsOpen = IsRefused = s_wasRefused = false);

    /// <returns>Whether it is on the disk.</returns>
    public static bool Change(Action change, IEnumerable<SaveDataBase> documents)
    {
        if (IsOpen)
        {
            change(); // part of something larger
            return true;
        }
        IsOpen = true;
        try
        {
            change();
        }
        finally
        {
            IsOpen = false;
        }
        return Write([.. documents.Where(static document => document.IsSaveReserved)]);
    }

    /// <returns>Whether they are on the disk.</returns>
    public static bool Write(List<SaveDataBase> changed)
    {
        if (changed.Count == 0)
            return true;
        var refusals = FileSaveUtil.Refusals;
        var isKept = changed.Count == 1 && s_unfinished.Count == 0 ? changed[0].SaveAlone() : WriteAll(changed);
        var isRefused = !isKept && FileSaveUtil.Refusals != refusals;
        IsRefused = isRefused && (s_wasRefused || FileSaveUtil.IsFull);
        s_wasRefused = isRefused;
        return isKept;
    }

    private static bool WriteAll(List<SaveDataBase> changed)
    {
        var texts = new JsonObject();
        foreach (var document in changed)
            if (document.NextText() is { } text)
                texts[document.Filename] = text;
        var isWritten = FileSaveUtil.Save(FILE_NAME, SaveSeal.Put(SaveDataJsonWriter.ToSaveJson(texts)));
        var areSaved = SaveEach(changed, isClosed: !isWritten);
        if (areSaved)
            Forget();
        return areSaved || isWritten && texts.Count == changed.Count;
    }

    /// <param name="isClosed">There is no room for all of them: a payment might find some, and what was bought none. The account hears of
    /// them all the same.</param>
    private static bool SaveEach(List<SaveDataBase> changed, bool isClosed)
    {
        FileSaveUtil.IsClosed = isClosed;
        try
        {
            return changed.Count(static document => document.SaveAlone()) == changed.Count;
        }
        finally
        {
            FileSaveUtil.IsClosed = false;
        }
    }

    /// <summary>Before any document is loaded.</summary>
    public static void Finish()
    {
        s_unfinished.Clear();
        if (!FileSaveUtil.Exists(FILE_NAME) || !FileSaveUtil.TryRead(FILE_NAME, out var text))
            return;
        if (SaveSeal.IsWhole(text) && SaveDataJsonReader.Parse(text, out _) is { } texts)
            foreach (var (name, written) in texts)
                if (!TryFinish(name, written.AsText()))
                    s_unfinished[name] = written.AsText();
        if (s_unfinished.Count == 0)
            Forget();
    }

    /// <summary>The disk is still full: the document begins with this text, and is written as soon as there is room.</summary>
    public static string? GetUnfinished(string filename) => s_unfinished.GetValueOrDefault(filename);

    /// <summary>
    /// On a full disk the document's older file makes room: until all is done, its newer one and the file of all are enough.
    /// </summary>
    private static bool TryFinish(string name, string text)
    {
        if (SaveDataBase.TryWriteIfNewest(name, text))
            return true;
        if (!FileSaveUtil.IsFull)
            return false;
        FileSaveUtil.Delete(FileSaveUtil.Refused);
        return SaveDataBase.TryWriteIfNewest(name, text);
    }

    /// <summary>The account's copy takes the place of this text. The others may still lie nowhere else.</summary>
    public static void Forget(string filename) => s_unfinished.Remove(filename);

    private static void Forget()
    {
        s_unfinished.Clear();
        FileSaveUtil.Delete(FILE_NAME);
    }
}
