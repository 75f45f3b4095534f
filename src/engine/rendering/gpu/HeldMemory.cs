using System.Runtime.InteropServices;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Drawing in software takes megabytes for each frame and gives them back. Where the system hands them out slowly, that
/// takes longer than the drawing, so the process holds on to them.
/// </summary>
internal static class HeldMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // as the C library numbers them
    private const int Largest = 1 << 25, MostKept = 1 << 27;
    private const int Pieces = 3, Piece = 20 << 20;

    [Lasting] private static bool s_hasFetched;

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

    /// <summary>Fetches in the background what the first full picture will need. Else that picture would take a tenth of a second.</summary>
    public static unsafe void Fetch()
    {
        if (s_hasFetched || Graphics.HasCard)
            return; // a graphics card has memory of its own
        s_hasFetched = true;
        var pieces = new nint[Pieces];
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
