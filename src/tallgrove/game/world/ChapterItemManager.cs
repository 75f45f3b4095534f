namespace Tallgrove.Game.World;

/// <summary>The runes and other finds of a chapter. There is no place for them yet.</summary>
public static class ChapterItemManager
{
    public static void ReceiveItem(int chapterItemID) { }
}
