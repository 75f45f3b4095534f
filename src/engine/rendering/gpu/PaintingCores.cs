using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Where there is no graphics card, the library prepares each triangle on this thread, and the other cores paint them when
/// the picture is complete. Handed over in pieces, both work at the same time: a fight is drawn in three quarters of the time.
/// </summary>
internal static unsafe class PaintingCores
{
    private const int Piece = 25_000; // corners: a millisecond or two

    [Lasting]
    private static delegate* unmanaged<void> s_handOver;

    [Lasting]
    private static int s_corners;

    /// <summary>Once the window stands.</summary>
    public static void Find()
    {
        if (
            !Graphics.HasCard
            && NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, null, out var library)
            && NativeLibrary.TryGetExport(library, "glad_glFlush", out var place)
        )
            s_handOver = *(delegate* unmanaged<void>*)place;
    }

    public static void Take(int corners)
    {
        if (s_handOver == null || (s_corners += corners) < Piece)
            return;
        s_corners = 0;
        s_handOver();
    }
}
