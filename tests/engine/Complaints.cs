namespace Corvane.Engine.Tests;

/// <summary>Whoever has to mend it sees each complaint whole, one a line.</summary>
internal static class Complaints
{
    public static void None(IEnumerable<string> complaints)
    {
        var all = string.Join('\n', complaints);
        Assert.True(all.Length == 0, all);
    }
}
