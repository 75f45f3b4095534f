namespace Tallgrove.World;

/// <summary>Whoever has no helper yet, and could do with one, is offered some on trial. When, AdSupplyEtcData says.</summary>
public sealed partial class BotManager
{
    private double _nextInvitationAt;
    private ScheduleTicket? _invitation;

    private bool HasOwnHelpers => _botWorldInstsByCategory.Values.Any(static inst => inst.Count > 0);

    private void WatchForInvitation()
    {
        if (!HasOwnHelpers)
            EventCollector.RegistListener(EGlobalEventType.PlayerCargo_BecameFull, OnCheeksFull);
    }

    private void StopWatching() => EventCollector.UnregistListener(EGlobalEventType.PlayerCargo_BecameFull, OnCheeksFull);

    private void OnCheeksFull(IEventInfo info)
    {
        if (Time.Real < _nextInvitationAt || HasOwnHelpers || StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial) is not { } def || !QuestManager.IsCompleted(def.QuestID)
            || StaticsEventCondition.GetGroup(def.ConditionGroupID)?.IsMatched(info) != true || !CanUseTrial(Chapter.CurrentChapter) || !AdsHelper.RewardedVideo.IsAdReady)
            return;
        Invite(def, AnalyticsHelper.BotTrial.SHOW_SRC_QUICK);
    }

    /// <summary>If there is a moment for it.</summary>
    internal static void Invite(AdSupplyEtcDef def, string showSource)
    {
        if (Instance is { _invitation: not { IsValid: true } } manager)
            manager._invitation = GlobalScheduler.ScheduleUnasked(static () => CanUseTrial(Chapter.CurrentChapter) && AdsHelper.RewardedVideo.IsAdReady, () =>
            {
                manager._nextInvitationAt = Time.Real + RemoteConfigCacher.GetInt(RemoteConfig.ADSP_ETC_WAIT_DURATION, 0);
                IngameRVManager.ShowBotTrialOffer(def, Chapter.CurrentChapter, showSource);
            }, static () => PopupManager.Take<BotTrialPopup, BotTrialPopup.PopupContext>() is not { IsShowing: true });
    }
}
