namespace Corvane.Engine.Tests;

internal static class Allocations
{
    /// <summary>What it allocates every time. Now and then the runtime adds some bytes of its own to one round.</summary>
    public static long Of(Action action)
    {
        action(); // lists grow, code is compiled
        var least = long.MaxValue;
        for (var round = 0; round < 4 && least > 0; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
