namespace Tallgrove.World;

/// <summary>When helpers on trial have gone, they are offered once more. At all other times a balloon brings them.</summary>
public sealed partial class BotManager
{
    private ScheduleTicket? _invitation;

    /// <summary>If there is a moment for it.</summary>
    internal static void Invite(AdSupplyEtcDef def)
    {
        if (StaticsAdSupplyEtc.IsOn && CanUseTrial(Chapter.CurrentChapter) && AdsHelper.RewardedVideo.IsAdReady && Instance is { _invitation: not { IsValid: true } } manager)
            manager._invitation = GlobalScheduler.ScheduleUnasked(static () => CanUseTrial(Chapter.CurrentChapter) && AdsHelper.RewardedVideo.IsAdReady, () =>
            {
                if (IngameRVManager.ShowBotTrialOffer(def, Chapter.CurrentChapter, AnalyticsHelper.BotTrial.SHOW_SRC_END_OFFER))
                    manager._trialController?.CompleteEndOffer();
            }, static () => PopupManager.Take<BotTrialPopup, BotTrialPopup.PopupContext>() is not { IsShowing: true });
    }
}
