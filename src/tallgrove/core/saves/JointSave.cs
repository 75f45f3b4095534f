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

    static JointSave() => Restart.Register(static () => IsOpen = false);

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
        if (changed.Count < 2)
            return changed.Count == 0 || changed[0].SaveAlone();
        var texts = new JsonObject();
        foreach (var document in changed)
            if (document.NextText() is { } text)
                texts[document.Filename] = text;
        var isKept = FileSaveUtil.Save(FILE_NAME, SaveSeal.Put(SaveDataJsonWriter.ToSaveJson(texts))) && texts.Count == changed.Count;
        var areSaved = changed.Count(static document => document.SaveAlone()) == changed.Count;
        if (areSaved)
            Forget();
        return isKept || areSaved;
    }

    /// <summary>Before any document is loaded.</summary>
    public static void Finish()
    {
        if (!FileSaveUtil.Exists(FILE_NAME) || !FileSaveUtil.TryRead(FILE_NAME, out var text))
            return;
        if (SaveSeal.IsWhole(text) && SaveDataJsonReader.Parse(text, out _) is { } texts)
            foreach (var (name, written) in texts)
                SaveDataBase.WriteIfNewest(name, written.AsText());
        Forget();
    }

    public static void Forget() => FileSaveUtil.Delete(FILE_NAME);
}
