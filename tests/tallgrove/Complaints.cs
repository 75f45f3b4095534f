namespace Tallgrove.Tests;

/// <summary>For tests that read content: whoever wrote it has to see each complaint whole, one a line.</summary>
internal static class Complaints
{
    public static void None(IEnumerable<string> complaints)
    {
        var all = string.Join('\n', complaints);
        Assert.True(all.Length == 0, all);
    }
}
