namespace Tallgrove.Eggs;

/// <summary>What the chapter does with the egg collector and who offers him.</summary>
public interface IEggCollectBehaviourHandler
{
    bool IsExpired { get; }
    void LoadBehaviour();
    void UnloadBehaviour();
}

/// <summary>Outlives the chapters, and brings each its own egg collector and seller.</summary>
public sealed class EggCollectBehaviour : BehaviourBase, IEggCollectBehaviourHandler
{
    private const string CHAPTER_RESOURCE_PATH = "EggCollect/Chapter{0}_EggCollector";

    /// <summary>None between chapters.</summary>
    public EggCollectChapterResource? ChapterResource { get; private set; }

    public bool IsExpired => IsDestroyed;

    /// <summary>Once or more often.</summary>
    public void LoadBehaviour()
    {
        if (ChapterResource.Exists() || Chapter.CurrentChapter is not (1 or 2))
            return;
        var path = string.Format(System.Globalization.CultureInfo.InvariantCulture, CHAPTER_RESOURCE_PATH, Chapter.CurrentChapter);
        ChapterResource = Assets.Load<EggCollectChapterResource>(path) is { } template ? Templates.Copy(template) : null;
        ChapterResource.Alive()?.Init();
    }

    public void UnloadBehaviour()
    {
        if (!ChapterResource.Exists(out var resource))
            return;
        resource.Release();
        resource.Object.Destroy();
        ChapterResource = null;
    }
}
