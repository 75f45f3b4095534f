namespace Tallgrove.Game;

public enum EChapterItemType { Runestone = 1 }

/// <summary>The runes and other finds of a chapter. There is no place for them yet.</summary>
public static class ChapterItemManager
{
    public static void ReceiveItem(int chapterItemID) { }
    public static bool IsCompletedItems(int chapter, EChapterItemType type) => false;
}
