namespace Tallgrove.World;

/// <summary>The helpers of one chapter.</summary>
public sealed class BotChapterResource : BehaviourBase
{
    [Set] private int _chapterID = 1;
    [Set] private BotHUDPool? _botHUDPool = null;
    [Set] private BotHUDCanvas? _botHUDCanvas = null;

    public int ChapterID => _chapterID;

    public void Release()
    {
        _botHUDCanvas.Alive()?.Release();
        _botHUDPool.Alive()?.Release();
    }
}
