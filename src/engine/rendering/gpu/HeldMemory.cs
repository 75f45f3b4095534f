using System.Runtime.InteropServices;

namespace Corvane.Engine.Rendering;

/// <summary>
/// Drawing in software takes megabytes for each frame and gives them back. Where the system hands them out slowly, that
/// takes longer than the drawing, so the process holds on to them.
/// </summary>
internal static class HeldMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // as the C library numbers them
    private const int Largest = 1 << 25, MostKept = 1 << 26;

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
}
