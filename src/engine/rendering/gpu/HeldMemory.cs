using System.Runtime.InteropServices;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Drawing in software takes megabytes for each frame and gives them back. Where the system hands them out slowly, that
/// takes longer than the drawing, so the process holds on to them.
/// </summary>
internal static class HeldMemory
{
    // as the C library numbers them
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int Largest = 1 << 25;
    private const int MostKept = 1 << 27;
    private const int Piece = 20 << 20;

    /// <summary>In pieces: for what the interface shows from the start, and then for the field, too.</summary>
    public const int ForInterface = 2;
    public const int ForAll = 5;

    [Lasting]
    private static int s_fetched;

    [DllImport("libc")]
    private static extern int mallopt(int option, int value);

    public static void Hold()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = mallopt(MapThreshold, Largest);
            _ = mallopt(TrimThreshold, MostKept);
        }
        catch (EntryPointNotFoundException)
        {
            // another C library, which goes its own way
        }
    }

    /// <summary>
    /// Fetches in the background what the next pictures will need. Else the first of them would take a tenth of a second.
    /// </summary>
    /// <param name="upTo">How many pieces, with those that have been fetched before.</param>
    public static unsafe void Fetch(int upTo)
    {
        if (s_fetched >= upTo || Graphics.HasCard)
            return; // a graphics card has memory of its own
        var pieces = new nint[upTo - s_fetched];
        s_fetched = upTo;
        foreach (ref var piece in pieces.AsSpan())
            piece = (nint)NativeMemory.Alloc(Piece); // here, as each thread has memory of its own
        Task.Run(() =>
        {
            foreach (var piece in pieces)
            {
                NativeMemory.Clear((void*)piece, Piece);
                NativeMemory.Free((void*)piece);
            }
        });
    }
}
