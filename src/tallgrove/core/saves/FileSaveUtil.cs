using System.Buffers;
using System.Buffers.Text;
using System.Runtime.InteropServices;
using System.Text;

namespace Corvane.Core;

/// <summary>The player's files: whole, by name, and never an exception for who asks.</summary>
public static class FileSaveUtil
{
    public const bool DEFAULT_ENCODE_OPTION = true;

    private const int MOST_READS = 3;
    private static readonly TimeSpan SECONDS_BETWEEN_READS = TimeSpan.FromMilliseconds(50);

    /// <summary>What Linux and Windows answer when there is no room.</summary>
    private static readonly int[] s_full = [28, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    private static bool s_isOut;

    internal const string FOLDER = "saves";

    static FileSaveUtil() => Restart.Register(() => (s_isOut, Refused, IsFull, IsClosed, FolderName) = (false, null, false, false, FOLDER));

    /// <summary>Another one while a whole game is being written.</summary>
    internal static string FolderName { get; set; } = FOLDER;

    /// <summary>How often the disk has refused so far.</summary>
    [Lasting]
    internal static int Refusals { get; private set; }

    /// <summary>Which file was the last.</summary>
    internal static string? Refused { get; private set; }

    /// <summary>The last time it was because there is no room, and not because another program held the file for a moment.</summary>
    internal static bool IsFull { get; private set; }

    /// <summary>Nothing gets to the disk meanwhile: it refuses whatever comes.</summary>
    internal static bool IsClosed { get; set; }

    /// <summary>Apart from preferences and downloads, which outlive a wipe of the player's data.</summary>
    public static string Folder => Path.Combine(Files.DataFolder, FolderName);

    public static string GetFullPath(string fileName, bool useEncodeFileName) =>
        Path.Combine(Folder, useEncodeFileName ? fileName.EncodeToBase64() : fileName);

    public static bool Save(
        string? fileName,
        string? data,
        bool useEncodeFileName = DEFAULT_ENCODE_OPTION,
        bool useEncodeData = DEFAULT_ENCODE_OPTION
    )
    {
        if (IsUnnamed(fileName, nameof(Save)))
            return false;
        if (string.IsNullOrEmpty(data))
            Log.Warning("[Corvane.Core.FileSaveUtil.Save] 저장할 정보가 비어있습니다.");
        if (!useEncodeData)
            return Write(fileName!, Encoding.UTF8.GetBytes(data ?? ""), useEncodeFileName);

        // as EncodeToBase64, without the long texts in between
        var letters = MemoryMarshal.AsBytes(data.AsSpan());
        var buffer = ArrayPool<byte>.Shared.Rent(Base64.GetMaxEncodedToUtf8Length(letters.Length));
        Base64.EncodeToUtf8(letters, buffer, out _, out var length);
        var isSaved = Write(fileName!, buffer.AsSpan(0, length), useEncodeFileName);
        ArrayPool<byte>.Shared.Return(buffer);
        return isSaved;
    }

    public static bool SaveBytes(string? fileName, byte[]? data, bool useEncodeFileName = DEFAULT_ENCODE_OPTION)
    {
        if (IsUnnamed(fileName, nameof(Save)))
            return false;
        if (data is null)
        {
            Log.Warning("[Corvane.Core.FileSaveUtil.Save] 저장할 정보가 비어있습니다.");
            return false;
        }
        return Write(fileName!, data, useEncodeFileName);
    }

    /// <summary>The empty text when it is missing or cannot be read.</summary>
    public static string Load(string? fileName, bool useEncodeFileName = DEFAULT_ENCODE_OPTION, bool useEncodeData = DEFAULT_ENCODE_OPTION)
    {
        if (IsUnnamed(fileName, nameof(Load)))
            return "";
        try
        {
            var path = GetFullPath(fileName!, useEncodeFileName);
            if (!File.Exists(path))
                return "";
            var text = Files.ReadText(path);
            return useEncodeData ? text.DecodeFromBase64() : text;
        }
        catch (Exception error)
        {
            Log.Error($"[FileSaveUtil - Load] {fileName} cannot be read: {error.Message}");
            return "";
        }
    }

    /// <summary>
    /// Tells a file that somebody holds for a moment from one that is missing or damaged: whoever takes the first for the
    /// second writes over what the player has.
    /// </summary>
    /// <param name="text">Empty when the file is missing or makes no sense.</param>
    internal static bool TryRead(string fileName, out string text)
    {
        text = "";
        var path = GetFullPath(fileName, useEncodeFileName: true);
        for (var tries = MOST_READS; File.Exists(path); Thread.Sleep(SECONDS_BETWEEN_READS))
            try
            {
                text = Files.ReadText(path).DecodeFromBase64();
                return true;
            }
            catch (FormatException)
            {
                return true;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (--tries > 0)
                    continue;
                Log.Error($"{fileName} is left as it is, and nothing is written over it until the game starts again: {error.Message}");
                return false;
            }
        return true;
    }

    public static byte[]? LoadBytes(string? fileName, bool useEncodeFileName = DEFAULT_ENCODE_OPTION)
    {
        if (IsUnnamed(fileName, nameof(Load)))
            return null;
        try
        {
            var path = GetFullPath(fileName!, useEncodeFileName);
            return File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception error)
        {
            Log.Error($"[FileSaveUtil - Load] {fileName} cannot be read: {error.Message}");
            return null;
        }
    }

    public static bool Exists(string? fileName, bool useEncodeFileName = DEFAULT_ENCODE_OPTION) =>
        !IsUnnamed(fileName, nameof(Exists)) && File.Exists(GetFullPath(fileName!, useEncodeFileName));

    public static void Delete(string? fileName, bool useEncodeFileName = DEFAULT_ENCODE_OPTION)
    {
        if (IsUnnamed(fileName, nameof(Delete)))
            return;
        try
        {
            var path = GetFullPath(fileName!, useEncodeFileName);
            if (File.Exists(path))
                File.Delete(path);
        }
        catch (Exception error)
        {
            Log.Error($"[FileSaveUtil - Delete] {error.Message}");
        }
    }

    /// <summary>Keeps a file that nobody can read, beside where it lay.</summary>
    /// <param name="isKept">It stays where it lies, too.</param>
    internal static void SetAside(string fileName, bool isKept = false)
    {
        var path = GetFullPath(fileName, useEncodeFileName: true);
        try
        {
            if (isKept)
                File.Copy(path, path + ".damaged", overwrite: true);
            else
                File.Move(path, path + ".damaged", overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[FileSaveUtil - SetAside] {error.Message}");
        }
    }

    private static bool Write(string fileName, ReadOnlySpan<byte> data, bool useEncodeFileName)
    {
        if (IsClosed)
            return false;
        try
        {
            Files.WriteWhole(GetFullPath(fileName, useEncodeFileName), data);
            s_isOut = false;
            return true;
        }
        catch (Exception error)
        {
            if (!s_isOut) // a full disk fails every document, again and again
                Log.Error($"[FileSaveUtil - Save] {error.Message}");
            (s_isOut, Refused, IsFull) = (true, fileName, s_full.Contains(error.HResult));
            Refusals++;
            return false;
        }
    }

    private static bool IsUnnamed(string? fileName, string function)
    {
        if (!string.IsNullOrEmpty(fileName))
            return false;
        Log.Error($"[Corvane.Core.FileSaveUtil.{function}] 파일명이 비어있습니다.");
        return true;
    }
}
