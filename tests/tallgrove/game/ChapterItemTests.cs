/*
 * Activates a rune, saves it, and expects a freshly loaded ChapterItemSaveData to know it, either
 * from the local file or after the list kept in the cloud values has been fetched.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Game;

public sealed class ChapterItemTests : GameFixture
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RunesAreKeptHereAndSharedWithEarlierVersions(bool isEarlierVersion)
    {
        var sent = new List<int>();
        var document = Load();
        (CloudValues.IsOpen, CloudValues.Keeper) = (true, (category, value) => sent = category == "ci" ? (List<int>)value : sent);
        document.Activate(103);
        Assert.True(document.Save());
        Assert.Equal([103], sent);
        if (isEarlierVersion)
        {
            // The document is registered before Fetch hands out the shared list. Then the first
            // save file is deleted, so the rune cannot come from there.
            SaveDataManager.TryRegistData(document);
            CloudValues.Fetch("ci", sent);
            FileSaveUtil.Delete(document.GetSavePath(isSecond: false));
        }
        Assert.True(Load().IsActivated(103));
    }

    private static ChapterItemSaveData Load()
    {
        var document = new ChapterItemSaveData();
        document.Load();
        return document;
    }
}
