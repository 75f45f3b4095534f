/*
 * Runs the choice after a fall, with _step as its state. OnShow counts the fall and opens the
 * offer, or goes straight to the advice when no revival is left. From then on UpdatePopup runs the
 * countdown and OnEvent handles the buttons; a video or the gem shop moves to Paying, and its
 * callback leads back to Asking. It ends through Revive, which calls OnRevive, or through Fail,
 * whose advice page calls OnDie once it is skipped. Late callbacks and clicks are sorted out by
 * checking _step.
 */
namespace Tallgrove.Game;

/// <summary>The dinosaur has fallen: seven seconds to get up again, or home with good advice.</summary>
public sealed class RevivePopup
    : PopupBase<RevivePopup.PopupContext, RevivePopupView, PopupViewEmptyContext, RevivePopupView.EEvent, RevivePopup.PopupData>,
        IAutoPlayable
{
    public const int REVIVE_CHANCE_COUNT_LIMIT = 3;
    public const int REVIVE_CHANCE_TIME_LIMIT = 7;

    /// <summary>The buttons come under the thumb that was just steering.</summary>
    private const double TIME_TO_LET_GO = 0.5;

    /// <param name="onDie">The player gives up, and the advice has been read.</param>
    /// <param name="onRevive">Whether it counts towards what is allowed in a day.</param>
    public sealed class PopupContext(Action onDie, Action<bool> onRevive) : PopupContextBase
    {
        public Action? OnDie { get; private set; } = onDie;
        public Action<bool>? OnRevive { get; private set; } = onRevive;

        protected override void OnRelease() => (OnDie, OnRevive) = (null, null);
    }

    public sealed class PopupData : IPopupData
    {
        /// <summary>One for each time the player falls.</summary>
        public string DeathId { get; set; } = "";
        public long? EnemyId { get; set; }
        public bool IsFree { get; set; }
        public int GemCost { get; set; }
        public string DeathCauseEnemyName { get; set; } = "";

        /// <summary>"manual", or "idle" when the dinosaur was hunting by itself.</summary>
        public string Playtype { get; set; } = "manual";

        public void Clear() => (DeathId, EnemyId, IsFree, GemCost, DeathCauseEnemyName, Playtype) = ("", null, false, 0, "", "manual");
    }

    /// <summary>Each leads only to the next: what comes late finds the player elsewhere.</summary>
    private enum EStep
    {
        /// <summary>
        /// Stands first and so is the default: a popup not yet shown takes no clicks and counts no
        /// time.
        /// </summary>
        Over,
        Asking,
        Paying,
        Advising,
    }

    private EStep _step;
    private float _timer;
    /// <summary>
    /// Real time, which runs on while the player pays, when _timer stands still. The report and the
    /// first half second go by this one, the timeout by _timer.
    /// </summary>
    private double _askedAt;

    protected override string ViewPrefabPath => "Defeat/RevivePopupView";
    protected override string[] AutoPlayButtons => ["BTN_Skip", "BTN_GiveUp", "BTN_Free"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public bool IsTimerViewShowing => _step is EStep.Asking or EStep.Paying;

    public override bool TryRefresh()
    {
        View.RefreshPopupView(Data.IsFree, Data.GemCost);
        return true;
    }

    protected override void OnShow(bool skipAnim)
    {
        // Comes first, since on a new day it clears the old fail data before the revive count is
        // read.
        CountFall();
        if (UserManager.GetReviveCount() >= REVIVE_CHANCE_COUNT_LIMIT)
        {
            Fail("Unavailable");
            return;
        }
        (_step, _timer, _askedAt) = (EStep.Asking, 0, Time.Real);
        View.SetCount(REVIVE_CHANCE_COUNT_LIMIT - UserManager.GetReviveCount(), REVIVE_CHANCE_COUNT_LIMIT);
        View.SetTime(0, REVIVE_CHANCE_TIME_LIMIT);
        View.ShowReviveView();
        AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.ReviveRV);
        UserManager.AddReviveViewShowingCount();
        AnalyticsHelper.Combat.SendEvent_ReviveShow(
            Data.DeathId,
            ZoneManager.GetCurStage(),
            Data.Playtype,
            REVIVE_CHANCE_COUNT_LIMIT - UserManager.GetReviveCount(),
            Data.GemCost,
            Data.IsFree,
            Data.EnemyId
        );
    }

    /// <summary>
    /// However the popup is closed, a video or shop that answers later no longer finds Paying.
    /// </summary>
    protected override void OnHide(bool skipAnim) => _step = EStep.Over;

    private void CountFall()
    {
        // Compares calendar days, not hours: falls at 23:59 and 00:01 belong to two days. Clearing
        // precedes the counting, so that it cannot take this fall with it.
        if (GameClock.LocalNow.Date != UserManager.GetFailDate().Date)
        {
            UserManager.ClearFailData();
            UserManager.UpdateFailReviveDate(GameClock.LocalNow);
        }
        UserManager.AddFailCount();
        UserManager.AddTotalFailCount();
        AnalyticsHelper.CombatMeaningful.SendDeathCnt(
            UserManager.GetTotalFailCount(),
            Data.DeathCauseEnemyName,
            UserManager.Level,
            UserManager.Exp,
            Data.Playtype
        );
        AnalyticsHelper.Combat.SendEvent_PlayerDeath(Data.DeathId, ZoneManager.GetCurStage(), Data.Playtype, Data.EnemyId);
    }

    /// <summary>In each frame. The time stands still while the player pays.</summary>
    public void UpdatePopup()
    {
        if (_step != EStep.Asking || !View.IsTimerSeen)
            return;
        _timer += Time.UnscaledDelta;
        // Seconds are rounded up: at 0.2 the view gets 7, at 6.5 it gets 1, and at 7 the time is
        // over, so it is never given 0.
        if (_timer < REVIVE_CHANCE_TIME_LIMIT)
            View.SetTime(_timer / REVIVE_CHANCE_TIME_LIMIT, (int)MathF.Ceiling(REVIVE_CHANCE_TIME_LIMIT - _timer));
        else
            Fail("Timeout");
    }

    public void SkipRevive() => OnEvent(RevivePopupView.EEvent.Click_GiveUp, null);

    protected override void OnEvent(RevivePopupView.EEvent eventType, object? param)
    {
        if (eventType == RevivePopupView.EEvent.Click_Skip && _step == EStep.Advising)
        {
            // Set before OnDie, so that a second click finds nothing to do. OnDie runs before
            // Hide, because a released context has lost its callbacks.
            _step = EStep.Over;
            OfferAnalyticsHelper.EndDeathOffer();
            Context.OnDie?.Invoke();
            Hide();
        }
        if (!IsTimerViewShowing || Time.Real - _askedAt < TIME_TO_LET_GO)
            return;
        if (eventType == RevivePopupView.EEvent.Click_GiveUp)
            Fail("GiveUp"); // also while a video plays that never ends
        // A payment starts only from Asking: a click during Paying cannot start another, and after
        // giving up just above the step is Advising.
        if (_step != EStep.Asking)
            return;
        if (eventType == RevivePopupView.EEvent.Click_Free && Data.IsFree)
            Revive(isCounting: false, "Free", AnalyticsHelper.Ids.New(), 0);
        else if (eventType == RevivePopupView.EEvent.Click_RV)
            PlayRV();
        else if (eventType == RevivePopupView.EEvent.Click_Gem)
            PayGems();
    }

    // ---- up again

    private void Revive(bool isCounting, string method, string opId, int costTypeCount)
    {
        // Reported before _step becomes Over, or SendReviveEnd would leave out the seconds.
        SendReviveEnd("Revived", method, opId, costTypeCount);
        _step = EStep.Over;
        Context.OnRevive?.Invoke(isCounting);
        Hide();
    }

    private void PlayRV()
    {
        // Set before the offer is made, since TryAskAgain refuses an answer in any other step.
        _step = EStep.Paying;
        var deathId = Data.DeathId;
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.ReviveRV,
            result =>
            {
                if (!TryAskAgain())
                    return;
                result.RecordBenefit("Revive", null);
                Revive(isCounting: true, result.Method ?? "Rv", result.OperationId, result.CostTypeCount);
            },
            () => TryAskAgain()
        );

        bool TryAskAgain()
        {
            // Someone who gave up during the video is at Advising, so its result brings neither
            // benefit nor revival. The id covers a later fall that is itself at Paying.
            if (_step != EStep.Paying || deathId != Data.DeathId)
                return false; // the player has long been somewhere else
            _step = EStep.Asking;
            return true;
        }
    }

    private void PayGems()
    {
        var (cost, opId) = (Data.GemCost, AnalyticsHelper.Ids.New());
        if (CurrencyManager.CanAffordCost(ECurrencyType.Gem, cost))
        {
            CurrencyManager.Use(
                ECurrencyType.Gem,
                cost,
                new UseSource(ESpendLocationType.unknown, "revive", opId),
                isSaveImmediately: true
            );
            Revive(isCounting: true, "Gem", opId, cost > 0 ? 1 : 0);
            return;
        }
        // Holds the countdown while the shop is open. Buying there does not revive: GoOnAsking
        // returns to the offer, and the gem button has to be pressed again.
        _step = EStep.Paying;
        var isShopShown = ShopManager.TryShowCurrencyPopup(
            (int)RevivePopupView.EEvent.Click_Gem,
            EShopPurchaseLocation.Death,
            [new(ECurrencyType.Gem, cost)],
            GoOnAsking
        );
        if (isShopShown)
            return;
        GoOnAsking();
        IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_RESOURCES.Locale());
    }

    /// <summary>
    /// Leaves other steps alone: closing the shop after the player has given up must not bring the
    /// offer back.
    /// </summary>
    private void GoOnAsking() => _step = _step == EStep.Paying ? EStep.Asking : _step;

    // ---- home

    private void Fail(string reason)
    {
        SendReviveEnd(reason, "None", AnalyticsHelper.Ids.New(), 0);
        _step = EStep.Advising;
        View.ShowFailView(DefeatGuideConditionChecker.GetHighestMatchedCondition());
        EventCollector.AddEventCount(EGlobalEventType.Defeat);
    }

    private void SendReviveEnd(string result, string method, string opId, int costTypeCount)
    {
        // Null when the offer was never opened, as when OnShow fails with no revival left. The
        // cast drops the fraction, so 6.9 gives 6; time spent paying is included, so it can exceed
        // the limit.
        long? seconds = _step == EStep.Over ? null : (long)(Time.Real - _askedAt);
        AnalyticsHelper.Combat.SendEvent_ReviveEnd(opId, Data.DeathId, result, method, costTypeCount, seconds);
    }
}
