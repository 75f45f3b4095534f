/*
 * Runs the offer of a trial from its opening to its outcome. ShowOffer stores the callbacks and
 * opens the popup; a click asks for a video, and its success prepares _afterClosed and hides the
 * popup. Hiding leads to FinishOffer, which resets the state and then runs what was prepared, so
 * the trial starts after the popup is gone. A version number, raised at each opening and finish,
 * tells late video results from current ones.
 */
using System.Globalization;

namespace Tallgrove.World;

/// <summary>Offers helpers for a while, for a video.</summary>
public sealed class BotTrialPopup
    : PopupBase<
        BotTrialPopup.PopupContext,
        BotTrialPopupView,
        PopupViewEmptyContext,
        BotTrialPopupView.EEventType,
        BotTrialPopup.PopupData
    >,
        IAutoPlayable
{
    private Action? _onClosed;
    /// <summary>
    /// Set after a successful video, and run by FinishOffer in place of the plain closing callback.
    /// </summary>
    private Action? _afterClosed;
    private Action<bool>? _onRewardedResult;
    private bool _isOfferActive;
    /// <summary>
    /// While true, OnEvent ignores every button, the closing one included.
    /// </summary>
    private bool _isRequestingAd;

    /// <summary>A video that was begun for an earlier offer starts nothing.</summary>
    private int _offerVersion;

    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public AdSupplyEtcDef? RVDef { get; set; }
        public int ChapterId { get; set; }
        public ERewardedPlacement RewardedPlacement { get; set; } = ERewardedPlacement.AdSupplyBotRV;

        public void Clear() => (RVDef, ChapterId, RewardedPlacement) = (null, 0, ERewardedPlacement.AdSupplyBotRV);
    }

    protected override string ViewPrefabPath => "Shop/BotTrialPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <param name="onClosed">Not called when helpers come.</param>
    /// <param name="onRewardedResult">After a video: whether they do.</param>
    /// <returns>False: there is nothing to offer, or it is offered already.</returns>
    public bool ShowOffer(
        AdSupplyEtcDef? rvDef,
        int chapterId,
        ERewardedPlacement rewardedPlacement,
        Action? onClosed = null,
        Action<bool>? onRewardedResult = null,
        string showSource = AnalyticsHelper.BotTrial.SHOW_SRC_QUICK
    )
    {
        // A missing definition, a duration of 0 and a trial with no bots are all refused before
        // any state changes.
        if (_isOfferActive || IsShowing || rvDef is not { BotTrialDurationSeconds: > 0 } || StaticsAdSupplyEtc.BotTrialCount < 1)
            return false;
        (_isOfferActive, _onClosed, _onRewardedResult) = (true, onClosed, onRewardedResult);
        // The first offer is version 1, finishing it makes 2, and the next offer is 3. A video
        // begun under 1 then matches nothing.
        _offerVersion++;
        (Data.RVDef, Data.ChapterId, Data.RewardedPlacement) = (rvDef, chapterId, rewardedPlacement);
        // Data has to be complete by now, since TryRefresh draws from it.
        Show(onHide: FinishOffer);
        AnalyticsHelper.BotTrial.SendEvent_BotTrialShow(
            showSource,
            chapterId,
            rvDef.UniqueID,
            BotManager.GetRemainingDailyTrialCount(chapterId),
            BotManager.GetDailyTrialLimit()
        );
        return true;
    }

    protected override void OnInit() => DayChangeNotifier.Subscribe(OnChangedDay);

    protected override void OnRelease()
    {
        DayChangeNotifier.Unsubscribe(OnChangedDay);
        // Dropped before FinishOffer runs, so that tearing the popup down does not start a trial.
        _afterClosed = null;
        FinishOffer();
    }

    /// <summary>
    /// Without a definition there is nothing to draw, and it reports false.
    /// </summary>
    public override bool TryRefresh()
    {
        if (Data.RVDef is not { } def)
            return false;
        View.SetOfferData(Data.ChapterId, def.BotTrialDurationSeconds, Data.RewardedPlacement.ToString());
        View.SetRewardedAvailability(
            BotManager.GetRemainingDailyTrialCount(Data.ChapterId),
            BotManager.GetDailyTrialLimit(),
            BotManager.CanUseTrial(Data.ChapterId)
        );
        return true;
    }

    protected override void OnEvent(BotTrialPopupView.EEventType eventType, object? param)
    {
        if (_isRequestingAd)
            return;
        if (eventType == BotTrialPopupView.EEventType.Click_RewardedTrial)
            RequestRewardedTrial();
        else
            Hide();
    }

    private void RequestRewardedTrial()
    {
        if (!_isOfferActive || Data is not { RVDef: { } def, ChapterId: var chapter } || !BotManager.CanUseTrial(chapter))
            return;
        // Captured by both callbacks below, to be compared with the version in force when they
        // run.
        var version = _offerVersion;
        _isRequestingAd = true;
        AdsHelper.RewardedVideo.Offer(
            Data.RewardedPlacement,
            result =>
            {
                // Leaves before touching the flag, which by now may belong to a newer offer.
                if (version != _offerVersion)
                    return;
                _isRequestingAd = false;
                // Asked a second time, because the answer may have changed while the video ran.
                if (!BotManager.CanUseTrial(chapter))
                    return;
                // The cast cuts off the fraction: 90.5 seconds are recorded as 90.
                result.RecordBenefit("Buff", null, (long)def.BotTrialDurationSeconds);
                var (onClosed, onResult) = (_onClosed, _onRewardedResult);
                // Taken out of the field so that FinishOffer does not call it. StartTrial holds it
                // now, and calls it if the trial fails to start.
                _onClosed = null;
                // The callbacks travel as local copies, since FinishOffer empties the fields
                // before it runs this.
                _afterClosed = () => StartTrial(def, chapter, result.OperationId, onClosed, onResult);
                Hide();
            },
            () => _isRequestingAd &= version != _offerVersion,
            waits: true
        );
    }

    /// <summary>
    /// Tells the result first in either case. The closing callback follows only on failure, since
    /// after a success helpers have come.
    /// </summary>
    private static void StartTrial(AdSupplyEtcDef def, int chapter, string? operationId, Action? onClosed, Action<bool>? onResult)
    {
        var isStarted = BotManager.TryStartTrial(def, chapter, operationId);
        if (!isStarted)
            Log.Warning("[BotTrialPopup] 광고 완료 후 체험 시작 실패: 챕터 로딩·시트 참조·체험 중 여부를 확인하세요.");
        Guard.TellAll(onResult, isStarted);
        if (!isStarted)
            Guard.TellAll(onClosed);
    }

    private void FinishOffer()
    {
        // Copied and reset before anyone is told, so a callback may open the next offer without
        // its state being wiped afterwards.
        var (afterClosed, onClosed) = (_afterClosed, _onClosed);
        (_afterClosed, _onClosed, _onRewardedResult, _isOfferActive, _isRequestingAd) = (null, null, null, false, false);
        _offerVersion++;
        Guard.TellAll(afterClosed);
        Guard.TellAll(onClosed);
    }

    private void OnChangedDay()
    {
        // The remaining count belongs to a day, so an open offer is redrawn when the day changes.
        if (_isOfferActive && IsShowing && HasHierarchy)
            TryRefresh();
    }
}

public sealed partial class BotTrialPopupView : PopupViewBase<PopupViewEmptyContext, BotTrialPopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_RewardedTrial = 1,
    }

    private const float SECONDS_PER_MINUTE = 60;

    [Set]
    private TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private Label _chapterText = null!;

    [Set]
    private Label _benefitsText = null!;

    [Set]
    private Label _trialDescriptionText = null!;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;

    /// <summary>
    /// The video button reports through this listener, not through OnButtonEvent, where any button
    /// means closing.
    /// </summary>
    protected override void OnInit(PopupViewEmptyContext viewContext) =>
        _rvCostView.SetOnClickListener(() => DoEvent(EEventType.Click_RewardedTrial));

    protected override void OnRelease() => _rvCostView.SetOnClickListener(null);

    public void SetOfferData(int chapterId, float durationSeconds, string placement)
    {
        _rvCostView.TrackAnalyticsPlacement(placement);
        LocaleHelper.Localize(_chapterText, LocaleKey.BOT_TRIAL_POPUP_CHAPTER, chapterId);
        LocaleHelper.Localize(_benefitsText, LocaleKey.BOT_TRIAL_POPUP_BENEFITS, chapterId);
        // Seconds become minutes with at most one decimal and always a point: 90 gives 1.5, 600
        // gives 10.
        LocaleHelper.Localize(
            _trialDescriptionText,
            LocaleKey.BOT_TRIAL_POPUP_BTN_DESC,
            (durationSeconds / SECONDS_PER_MINUTE).ToString("0.#", CultureInfo.InvariantCulture)
        );
    }

    public void SetRewardedAvailability(int remainingCount, int dailyLimit, bool canUse)
    {
        _rvCostView.SetRemainCountText($"{remainingCount}/{dailyLimit}");
        _rvCostView.SetInteractable(canUse);
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Click_Close);
}
