namespace Tallgrove.World;

/// <summary>Whoever has no helper yet, and could do with one, is offered some on trial. When, AdSupplyEtcData says.</summary>
public sealed partial class BotManager
{
    private double _nextInvitationAt;
    private ScheduleTicket? _invitation;
    private IReadOnlyList<EGlobalEventType> _awaitedEvents = [];

    private bool HasOwnHelpers => _botWorldInstsByCategory.Values.Any(static inst => inst.Count > 0);

    private void WatchForInvitation()
    {
        _awaitedEvents = HasOwnHelpers ? [] : StaticsAdSupplyEtc.GetAwaitedEvents(ERewardType.BotTrial);
        foreach (var type in _awaitedEvents)
            EventCollector.RegistListener(type, OnHappened);
    }

    private void StopWatching()
    {
        foreach (var type in _awaitedEvents)
            EventCollector.UnregistListener(type, OnHappened);
    }

    private void OnHappened(IEventInfo info)
    {
        if (Time.Real >= _nextInvitationAt && !HasOwnHelpers && StaticsAdSupplyEtc.FindWelcome(ERewardType.BotTrial, info) is { } def)
            Invite(def, AnalyticsHelper.BotTrial.SHOW_SRC_QUICK);
    }

    /// <summary>If there is a moment for it.</summary>
    internal static void Invite(AdSupplyEtcDef def, string showSource)
    {
        if (StaticsAdSupplyEtc.IsOn && CanUseTrial(Chapter.CurrentChapter) && AdsHelper.RewardedVideo.IsAdReady && Instance is { _invitation: not { IsValid: true } } manager)
            manager._invitation = GlobalScheduler.ScheduleUnasked(static () => CanUseTrial(Chapter.CurrentChapter) && AdsHelper.RewardedVideo.IsAdReady, () =>
            {
                manager._nextInvitationAt = Time.Real + RemoteConfigCacher.GetInt(RemoteConfig.ADSP_ETC_WAIT_DURATION, 0);
                if (IngameRVManager.ShowBotTrialOffer(def, Chapter.CurrentChapter, showSource))
                    manager._trialController?.CompleteEndOffer();
            }, static () => PopupManager.Take<BotTrialPopup, BotTrialPopup.PopupContext>() is not { IsShowing: true });
    }
}
