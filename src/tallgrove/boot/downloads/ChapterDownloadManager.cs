namespace Tallgrove.Boot;

/// <summary>Offers, loads and knows the content of later chapters.</summary>
public sealed class ChapterDownloadManager : ManagerBase<ChapterDownloadManager>
{
    public static bool IsDownloaded => false;

    /// <summary>For players who were in chapter 2 already.</summary>
    public static System.Collections.IEnumerator OfferAtStart()
    {
        yield break;
    }
}
