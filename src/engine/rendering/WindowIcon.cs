/*
 * Reads the directory at the start of an .ico file, decodes the PNG of each entry with raylib and
 * gives them all to the window as its icons.
 */
using System.Buffers.Binary;
using Raylib_cs;
using Picture = Raylib_cs.Image;

namespace Corvane.Engine.Rendering;

/// <summary>The picture in the title bar and on the taskbar, from an .ico file that holds a PNG for each size.</summary>
internal static unsafe class WindowIcon
{
    private const int CountAt = 4;
    private const int FirstEntry = 6;
    private const int EntryLength = 16;
    private const int SizeAt = 8;
    private const int PlaceAt = 12;

    public static void Show(Stream file)
    {
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        int Number(int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at));

        var pictures = new Picture[BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(CountAt))];
        for (var i = 0; i < pictures.Length; i++)
        {
            // For i = 1 the entry starts at 6 + 16 = 22, so its size is read at 30 and its place
            // at 34.
            var entry = FirstEntry + i * EntryLength;
            pictures[i] = Raylib.LoadImageFromMemory(".png", bytes.AsSpan(Number(entry + PlaceAt), Number(entry + SizeAt)).ToArray());
        }
        fixed (Picture* first = pictures)
            Raylib.SetWindowIcons(first, pictures.Length);
        // The decoded pixels lie in unmanaged memory, which the garbage collector does not free.
        Array.ForEach(pictures, Raylib.UnloadImage);
    }
}
