/*
 * Checks that replacing a saved game leaves either the old one or the new one, whole. One test
 * lays out the folders that a kill can leave and lets SavedGame.Finish settle them, the other
 * calls Replace with a failing and a working action. Both claim the data folder first.
 */
namespace Tallgrove.Tests.Core;

public sealed class SavedGameTests : GameFixture
{
    /// <summary>Which game stands after a kill, by the folders that it has left behind.</summary>
    [Theory]
    [InlineData("saves=old saves.part=new", "old")]
    [InlineData("saves=old saves.next=new", "new")]
    [InlineData("saves.old=old saves.next=new", "new")]
    [InlineData("saves.old=older saves=old saves.next=new", "new")]
    [InlineData("saves=new saves.old=old", "new")]
    [InlineData("saves.old=old", "old")]
    [InlineData("saves=old saves.next", "old")] // which no game leaves like that
    public void AKillLeavesTheOldGameOrTheNewOne(string folders, string expected)
    {
        Assert.Equal(FolderClaim.Ours, Files.ClaimDataFolder());
        foreach (var folder in folders.Split(' ').Select(static folder => folder.Split('=')))
        {
            var path = Directory.CreateDirectory(Path.Combine(Files.DataFolder, folder[0])).FullName;
            if (folder.Length > 1)
                File.WriteAllText(Path.Combine(path, "game"), folder[1]);
        }

        SavedGame.Finish();

        Assert.Equal(expected, File.ReadAllText(Path.Combine(Files.DataFolder, "saves", "game")));
        Assert.False(
            Directory.Exists(Path.Combine(Files.DataFolder, "saves.next")) || Directory.Exists(Path.Combine(Files.DataFolder, "saves.old"))
        );
    }

    [Fact]
    public void AnotherGameComesWholeOrNotAtAll()
    {
        Assert.Equal(FolderClaim.Ours, Files.ClaimDataFolder());
        Corvane.Core.FileSaveUtil.Save("a", "old");
        Assert.False(
            SavedGame.Replace(static () =>
            {
                Corvane.Core.FileSaveUtil.Save("a", "new");
                Directory.CreateDirectory(Corvane.Core.FileSaveUtil.GetFullPath("b", true) + ".new"); // the disk refuses it
                // The action returns nothing, so Replace itself has to notice the refused write
                // and discard the "a" already written.
                Corvane.Core.FileSaveUtil.Save("b", "new");
            })
        );
        Assert.Equal("old", Corvane.Core.FileSaveUtil.Load("a"));
        Assert.True(SavedGame.Replace(static () => Corvane.Core.FileSaveUtil.Save("b", "new")));
        // The new game takes the old one's place and isn't merged into it, so "a" is gone.
        Assert.Equal(("", "new"), (Corvane.Core.FileSaveUtil.Load("a"), Corvane.Core.FileSaveUtil.Load("b")));
    }
}
