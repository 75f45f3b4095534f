using System.Collections;
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Boot;

/// <summary>A player who has been across the sea needs the content again: after an update, or on a new device.</summary>
internal static class AppStartDownload
{
    private const int CHAPTER_THRESHOLD_FOR_APP_START_DOWNLOAD = 2;

    private static bool IsNeeded =>
        !ChapterDownloadManager.IsDownloaded
        && (
            EventCollector.HasEventCountWithParam(EGlobalEventType.ReceiveDownloadReward, ChapterDownloadManager.CHAPTER2_REWARD_GROUP)
            || StageHelper.IsAtLeastChapter(CHAPTER_THRESHOLD_FOR_APP_START_DOWNLOAD)
        );

    /// <summary>Asks again after each failure, until it has worked or the player has had enough.</summary>
    public static IEnumerator Co_Offer()
    {
        for (var isWanted = IsNeeded; isWanted; )
        {
            bool? hasFailed = null;
            void Succeed(EScene scene) => hasFailed = false;
            ChapterDownloadManager.OnFinishDownload += Succeed;
            ChapterDownloadManager.ShowPopUpView(
                onAccept: null,
                onReject: () => hasFailed = false,
                onFailed: () => hasFailed = true,
                EDownloadPopupMode.AppStart,
                EDownloadContentType.Default,
                useScheduler: false,
                moveToChapter2OnFinish: true
            );
            yield return CoroutineUtil.WaitWhile(() => hasFailed is null);
            ChapterDownloadManager.OnFinishDownload -= Succeed;
            isWanted = hasFailed == true;
        }
    }
}
