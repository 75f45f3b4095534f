/*
 * Carries out an accepted offer, from the first check to the payout. StartDownload shows the
 * progress cover and starts Co_Download, which waits for the entrance, loads the bundles, pays the
 * rewards, closes the cover and calls Finish. A download that cannot start or does not succeed
 * ends in Fail instead, and nothing is paid. _coDownload lets one download run at a time;
 * FindUnpaidGroups decides both what the cover promises and what Pay hands out.
 */
using System.Collections;
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Boot;

public sealed partial class ChapterDownloadManager
{
    /// <summary>
    /// These numbers key the reward data and the marks of who has been paid, so renumbering them
    /// could mix up rewards or pay some players twice.
    /// </summary>
    internal const int CHAPTER2_REWARD_GROUP = 0;
    internal const int AWAKENING_EVENT_REWARD_GROUP = 1;

    private const float FAIL_TOAST_DURATION = 2;
    private const float NETWORK_ERROR_WAIT_TIME = 3;

    private Routine? _coDownload;

    private void StartDownload(DownloadOffer offer)
    {
        // Offline, busy with another download, or no cover to show. The cover is made last, so the
        // first two cases create nothing.
        if (!Web.IsReachable || _coDownload is { IsOver: false } || GetOrCreateDownloadingView(offer.ContentType) is not { } view)
        {
            Fail(offer);
            return;
        }
        _ingameView.Alive()?.Hide();
        var bundles = offer.FindMissing();
        // Groups are merged by currency: 100 and 50 of the same one appear as a single 150.
        view.SetRewards([
            .. FindUnpaidGroups(offer)
                .SelectMany(StaticsAssetDownloadReward.GetGroup)
                .GroupBy(
                    static def => def.CurrencyType,
                    static (currency, defs) => new RewardInfo(ERewardType.Currency, (int)currency, defs.Sum(static def => def.Value))
                ),
        ]);
        view.Show(isImmediate: false, AssetBundleManager.Instance.GetDownloadTotalSize(bundles));
        App.SwapCoroutine(ref _coDownload, Co_Download(offer, bundles, view));
    }

    private IEnumerator Co_Download(DownloadOffer offer, List<string> bundles, AssetDownloadProgressPopup view)
    {
        yield return CoroutineUtil.WaitWhile(() => view.IsShowing);
        bool? result = null;
        AssetBundleManager.Instance.TryDownloadAssetBundles(
            bundles,
            (progress, _, _) => view.Alive()?.Refresh(progress),
            (isHere, _, _) => result = isHere
        );
        yield return CoroutineUtil.WaitWhile(() => result is null);
        if (result == false)
        {
            view.Hide(isImmediate: true);
            Fail(offer);
            yield break;
        }
        SaveDataManager.SaveTogether(() => FindUnpaidGroups(offer).ForEach(Pay)); // at once: nothing would offer it again after a kill
        var isOver = false;
        view.OnCompleteDownload(() => isOver = true);
        yield return CoroutineUtil.WaitUntil(() => isOver);
        view.Hide(isImmediate: false);
        Finish(offer);
    }

    private void Finish(DownloadOffer offer)
    {
        // StartDownload hid the button. If it belongs to a chapter that is still missing, it comes
        // back; otherwise its offer is done with.
        if (!offer.IsChapter && _ingameOffer is { IsChapter: true } && !IsDownloaded)
            _ingameView.Alive()?.Show(isNewChapter: true);
        else
            ReleaseIngameView();
        if (offer.IsChapter)
        {
            AccountManager.TryUpdateDataToServerImmediate();
            AnalyticsHelper.DownloadMeaningful.SendDownloadCompleteStat(
                UserManager.DownloadPopupShowingCount,
                EventCollector.GetEventCount(EGlobalEventType.Click_Download_Yes),
                EventCollector.GetEventCount(EGlobalEventType.Click_Download_No),
                UserManager.Level,
                UserManager.GetCalendarDayFromInstall()
            );
        }
        // A chapter that was loaded without the wish to move there is announced like extra
        // content.
        if (offer is { IsChapter: true, MovesToChapter2: true })
            Guard.TellAll(OnFinishDownload, EScene.Chapter2);
        else
            Guard.TellAll(OnFinishExtraDownload);
    }

    private void Fail(DownloadOffer offer)
    {
        if (offer.Mode == EDownloadPopupMode.AppStart)
        {
            // OnFailed waits for the player's confirmation here; in other modes the button is the
            // way back.
            ShowNetworkErrorPopup(offer.OnFailed);
            return;
        }
        IngameToastMessage.Show(LocaleKey.TOAST_FAIL_DOWNLOAD.Locale(), FAIL_TOAST_DURATION);
        ShowIngameView(offer);
    }

    /// <summary>Each group is paid once in a player's life.</summary>
    private static List<int> FindUnpaidGroups(DownloadOffer offer)
    {
        // A chapter offer loads everything, so it also pays the awakening group unless that was
        // paid before.
        int[] groups =
            offer.IsChapter ? [CHAPTER2_REWARD_GROUP, AWAKENING_EVENT_REWARD_GROUP]
            : offer.ContentType == EDownloadContentType.AwakeningEvent ? [AWAKENING_EVENT_REWARD_GROUP]
            : [];
        return [.. groups.Where(static group => !EventCollector.HasEventCountWithParam(EGlobalEventType.ReceiveDownloadReward, group))];
    }

    private static void Pay(int group)
    {
        // Marked before the empty check, so a group without entries counts as paid too.
        EventCollector.AddEventCount(EGlobalEventType.ReceiveDownloadReward, 1, group);
        var detail = group == CHAPTER2_REWARD_GROUP ? "chapter2" : "awakening_event";
        List<RewardInfo> rewards =
        [
            .. StaticsAssetDownloadReward
                .GetGroup(group)
                .Select(static def => new RewardInfo(ERewardType.Currency, (int)def.CurrencyType, def.Value)),
        ];
        if (rewards.Count == 0)
            return;
        RewardManager.Receive(rewards, EEarnLocationType.download, detail, showAllyPopup: true, $"download_{group}");
    }
}
