namespace Tallgrove.Game;

/// <summary>How far the player has come. So far nobody leaves the first chapter.</summary>
public static class StageHelper
{
    public static int GetMaxChapter() => 1;
    public static bool IsAtLeastChapter(int chapter) => chapter <= GetMaxChapter();
}
