namespace Corvane.Engine;

/// <summary>The game's one source of chance. Seeded alike, it gives the same row of numbers.</summary>
public static class Dice
{
    /// <summary>All there is to know about the row, to go on from there later.</summary>
    public static ulong State { get; set; } = (ulong)Environment.TickCount64;

    static Dice() => Restart.Register(() => State = (ulong)Environment.TickCount64);

    public static void Seed(int seed) => State = (ulong)seed;

    /// <summary>At least <paramref name="from"/> and less than <paramref name="to"/>.</summary>
    public static int Range(int from, int to) => to <= from ? from : from + (int)(Next() % (ulong)((long)to - from));

    /// <summary>Both ends can come.</summary>
    public static float Range(float from, float to) => from + (to - from) * Share;

    /// <summary>0 to 1, both included.</summary>
    public static float Share => (Next() >> 40) / (float)((1 << 24) - 1);

    private static ulong Next()
    {
        var z = State += 0x9E3779B97F4A7C15;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return z ^ z >> 31;
    }
}
