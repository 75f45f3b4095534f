namespace Corvane.Engine.Tests;

public sealed class DataFolderTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>Nobody shall play for an hour and find nothing of it the next day.</summary>
    [Fact]
    public void WhereNothingCanBeWrittenNoGameIsKept()
    {
        var file = Path.Combine(Files.DataFolder, "file");
        File.WriteAllText(file, "");
        Files.DataFolder = Path.Combine(file, "saves");
        Assert.Equal(FolderClaim.NotWritable, Files.ClaimDataFolder());
    }
}
