/*
 * Names the kinds of file access and shortens texts for preview; handlers added to the event are
 * not stored, and Notify does nothing.
 */
namespace Corvane.Core;

public enum EFileIOType
{
    SavePending,
    SaveExecuted,
    Load,
    Delete,
    Exists,
}

/// <summary>Where tools can ask to hear of files. Nobody tells them yet.</summary>
public static class FileSaveManager
{
    public const int DATA_PREVIEW_MAX_LENGTH = 512;

    public static event Action<EFileIOType, string, string, int, bool> OnFileIOEvent
    {
        add { }
        remove { }
    }

    public static void Notify(EFileIOType type, string fileName, string data, bool success) { }

    /// <summary>
    /// Null gives the empty text; 512 characters stay whole, and of 513 the last is cut.
    /// </summary>
    public static string TruncatePreview(string? data) =>
        data is { Length: > DATA_PREVIEW_MAX_LENGTH } ? data[..DATA_PREVIEW_MAX_LENGTH] : data ?? "";
}
