/*
 * Runs rounds of chained gifts: a round stands for ActiveDays, then pauses for GapDays, as long as
 * the remote window is open. GetRoundState derives the state from configuration, clocks and saved
 * segment; Watch compares it with the last one, and RefreshRoundLifecycle tears down and rebuilds
 * when it differs. TryStartRound and RestoreActiveRound both use TryActivateOffer, which creates
 * the chain and its views. A claim goes from OnClaimOffer through the shop to OnPurchaseDone,
 * which moves the saved step on.
 */
namespace Tallgrove.Commerce;

/// <summary>When chains stand, as remote configuration wants it.</summary>
public readonly record struct ChainOfferRemoteConfig(
    bool IsEnable,
    DateTime StartDateUTC,
    DateTime EndDateUTC,
    int GroupId,
    int ActiveDays,
    int GapDays
)
{
    /// <summary>
    /// Also rejects the default value that Load returns after a failed parse, so CanActivate stays
    /// false for it. GapDays isn't tested: with 0 the next round follows directly.
    /// </summary>
    public bool IsValid => StartDateUTC != default && StartDateUTC < EndDateUTC && GroupId > 0 && ActiveDays > 0;

    /// <summary>
    /// The start belongs to the window, the end doesn't. It is asked with DateTimeHelper.UtcNow,
    /// whereas the times of a round are compared with GameClock.Now.
    /// </summary>
    public bool CanActivate(DateTime nowUTC) => IsValid && IsEnable && StartDateUTC <= nowUTC && nowUTC < EndDateUTC;

    public static ChainOfferRemoteConfig Load()
    {
        var (start, end) = (RemoteConfig.CO_START_DAY.GetRemoteConfigValue(), RemoteConfig.CO_END_DAY.GetRemoteConfigValue());
        if (!DateTimeHelper.TryParseUtcDateTime(start, out var startUtc) || !DateTimeHelper.TryParseUtcDateTime(end, out var endUtc))
        {
            Log.Error($"[{nameof(ChainOfferManager)}] RemoteConfig date parse failed. start:{start}, end:{end}");
            return default;
        }
        var config = new ChainOfferRemoteConfig(
            RemoteConfigCacher.GetInt(RemoteConfig.CO_ON, 0) == 1,
            startUtc,
            endUtc,
            RemoteConfigCacher.GetInt(RemoteConfig.CO_GROUP, StaticsChainOffer.DEFAULT_GROUP_ID),
            RemoteConfig.CO_ACTIVE_DAYS.RemoteConfigToDays(),
            RemoteConfig.CO_GAP_DAYS.RemoteConfigToDays()
        );
        if (!config.IsValid)
            Log.Error($"[{nameof(ChainOfferManager)}] RemoteConfig is invalid.");
        return config;
    }
}

/// <summary>
/// Gifts on a chain: whoever takes one may have the next. A chain stands for some days, then there is none for some days.
/// </summary>
public sealed class ChainOfferManager : ManagerBase<ChainOfferManager>
{
    private enum ERoundState
    {
        Unknown = -1,
        InvalidSegment = 0,
        Off = 1,
        ReadyToStart = 2,
        Active = 3,
        Gap = 4,
    }

    private const double WATCH_INTERVAL = 1;

    private ChainOfferSaveData _saveData = null!;
    private ChainOfferRemoteConfig _remoteConfig;
    private ERoundState _state = ERoundState.Unknown;
    private ChainOfferInst? _chainOfferInst;
    private ChainOfferViewController? _viewController;
    private ScheduleTicket? _autoPopupTicket;
    private Routine? _coWatch;
    /// <summary>
    /// True from the call to the shop until its answer. It blocks a second claim, holds Watch back
    /// and tells OnPurchaseDone who starts the animation.
    /// </summary>
    private bool _isClaimProcessing;

    private bool CanOpen =>
        _chainOfferInst is { IsExpired: false } offer
        && offer.GetClaimableProductInst() is not null
        && _remoteConfig.CanActivate(DateTimeHelper.UtcNow);

    /// <summary>The player is in the field: the page opens once a day.</summary>
    public static void CheckFirstAccessChainOffer() => Instance?.TryScheduleAutoPopup();

    /// <summary>From the first gift on.</summary>
    public static void DEV_ClearAndStartChainOffer()
    {
        if (Instance is not { } manager)
            return;
        manager._remoteConfig = ChainOfferRemoteConfig.Load();
        // Without a segment, GetRoundState gives ReadyToStart if the configuration allows it, and
        // the new round has number 0 and step 1.
        manager._saveData.ClearSegment();
        manager.RefreshRoundLifecycle();
    }

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // Watch works on this copy; it doesn't read the configuration anew.
        _remoteConfig = ChainOfferRemoteConfig.Load();
        return true;
    }

    protected override bool OnPostInit()
    {
        ShopManager.RegistPurchaseDone(OnPurchaseDone);
        EventCollector.RegistListener(EGlobalEventType.Open_SpecificZone, OnOpenSpecificZone);
        RefreshRoundLifecycle();
        App.SwapCoroutine(ref _coWatch, CoroutineUtil.Every(WATCH_INTERVAL, Watch, isRealtime: true));
        return true;
    }

    protected override void OnRelease()
    {
        App.ReleaseCoroutine(ref _coWatch);
        EventCollector.UnregistListener(EGlobalEventType.Open_SpecificZone, OnOpenSpecificZone);
        ShopManager.UnregistPurchaseDone(OnPurchaseDone);
        ReleaseCurrentOffer();
    }

    // ---- rounds

    /// <summary>Nothing changes under a player who is paying.</summary>
    private void Watch()
    {
        // If the round ended during a payment, a refresh would drop the chain, and OnPurchaseDone
        // would find no step to advance.
        if (_isClaimProcessing)
            return;
        // A start that fails leaves _state at ReadyToStart, so it isn't tried again every second;
        // opening a zone tries it again.
        if (GetRoundState() != _state)
            RefreshRoundLifecycle();
        UpdateRemainTime();
    }

    /// <summary>A chain may begin with this zone.</summary>
    private void OnOpenSpecificZone(IEventInfo eventInfo)
    {
        if (_state == ERoundState.ReadyToStart)
            RefreshRoundLifecycle();
    }

    /// <summary>
    /// The order of the tests counts: a broken segment is reported even while the window is closed,
    /// and a missing one isn't broken. For a round begun on day 0 with 3 active days and a gap of
    /// 2, days 0 to 3 are Active, 3 to 5 Gap, and from day 5 on it is ReadyToStart.
    /// </summary>
    private ERoundState GetRoundState() =>
        _saveData.Segment is { IsValid: false } ? ERoundState.InvalidSegment
        : !_remoteConfig.CanActivate(DateTimeHelper.UtcNow) ? ERoundState.Off
        : _saveData.Segment is not { } segment || GameClock.Now >= segment.NextOpenAt ? ERoundState.ReadyToStart
        : GameClock.Now < segment.RoundEndUtc ? ERoundState.Active
        : ERoundState.Gap;

    private void RefreshRoundLifecycle()
    {
        ReleaseCurrentOffer();
        _state = GetRoundState();
        if (_state == ERoundState.InvalidSegment)
        {
            Logger.Warning(nameof(RefreshRoundLifecycle), "Invalid segment. Clear and stop current refresh.");
            // _state stays InvalidSegment here, so the next Watch sees a difference and refreshes
            // again, this time without a segment.
            _saveData.ClearSegment();
        }
        else if (_state == ERoundState.ReadyToStart)
            TryStartRound();
        else if (_state == ERoundState.Active)
            RestoreActiveRound(_saveData.Segment!);
    }

    private void TryStartRound()
    {
        var previous = _saveData.Segment;
        // Without a previous segment the sum is null and the round is 0; after round 4 comes 5.
        var next = new ChainOfferSegment(
            previous?.Round + 1 ?? 0,
            StageHelper.GetMaxZoneId(),
            GameClock.Now,
            TimeSpan.FromDays(_remoteConfig.ActiveDays),
            TimeSpan.FromDays(_remoteConfig.GapDays)
        );
        // The segment is saved only once the chain is up, so a zone without a chain or a missing
        // product uses up no round number.
        if (FindChain(next) is not { } chain || !TryActivateOffer(chain, next))
            return;
        _saveData.StartRound(next);
        _state = ERoundState.Active;
        // The page is scheduled here for the first round or after a real gap. Rounds that adjoin,
        // with a gap of 0, don't schedule it here.
        if (previous is null || previous.NextOpenAt > previous.RoundEndUtc)
            TryScheduleAutoPopup();
    }

    private void RestoreActiveRound(ChainOfferSegment segment)
    {
        // The lookup uses the zone saved at the start, so a player who has gone further keeps his
        // chain. If the chain exists but can't be activated, the segment is kept.
        if (FindChain(segment) is { } chain)
        {
            TryActivateOffer(chain, segment);
            return;
        }
        Logger.Warning(
            nameof(RestoreActiveRound),
            $"Saved round no longer matches current data. remoteGroupId:{_remoteConfig.GroupId}, zone:{segment.RoundStartMaxZoneId}"
        );
        // With the segment gone, TryStartRound finds no previous round, so counting begins at 0
        // and the player's step is lost.
        _saveData.ClearSegment();
        TryStartRound();
    }

    private ChainOfferDef? FindChain(ChainOfferSegment segment) =>
        StaticsChainOffer.GetByZone(_remoteConfig.GroupId, segment.RoundStartMaxZoneId);

    private bool TryActivateOffer(ChainOfferDef chain, ChainOfferSegment segment)
    {
        var groupID = chain.GetOfferGroupId(segment.Round);
        if (StaticsChainOfferGroup.GetGroup(groupID) is not { IsValid: true } group)
        {
            Logger.Error(nameof(TryActivateOffer), $"Offer group is invalid. groupId:{groupID}");
            return false;
        }
        // The chain comes up whole or not at all: when one product is missing, what was obtained
        // is handed back through TryRemoveQuillonHolds. The products must keep the order of the
        // group, as ChainOfferInst pairs them by place.
        if (!ShopHelper.TryGetProducts([.. group.Select(static step => step.ProductId)], out var products, out var failedProductId))
        {
            Logger.Error(nameof(TryActivateOffer), $"Shop product is missing. groupId:{groupID}, productId:{failedProductId}");
            ShopHelper.TryRemoveQuillonHolds(products);
            return false;
        }
        // Must be set before the button and the time are updated, since both read it.
        _chainOfferInst = new ChainOfferInst(group, products, segment);
        _viewController = new ChainOfferViewController(ShowChainOfferPopup, OnClaimOffer);
        UpdateChainOfferButton();
        UpdateRemainTime();
        return true;
    }

    private void ReleaseCurrentOffer()
    {
        // Cancelled so that a waiting popup doesn't outlive its chain. The holds are removed
        // before the fields are cleared, because the steps are reached through _chainOfferInst.
        // Without a chain these steps do nothing.
        _autoPopupTicket?.Cancel();
        _viewController?.Release();
        foreach (var step in _chainOfferInst?.ProductInsts ?? [])
            ShopHelper.TryRemoveQuillonHold(step.Product);
        (_viewController, _chainOfferInst) = (null, null);
    }

    // ---- what the player sees of it

    private void UpdateChainOfferButton()
    {
        // Null when the whole chain is taken; then the button is told there is nothing to claim,
        // and the red dot is off too.
        var next = _chainOfferInst?.GetClaimableProductInst();
        _viewController?.UpdateButton(
            next is not null,
            isRedDot: next?.CostType == ECurrencyType.Free,
            isGuideHand: !_saveData.OnboardingCompleted
        );
    }

    /// <summary>
    /// GetRemainTime needs a chain, but it is only evaluated when there is a view controller, and
    /// the two are set and cleared together.
    /// </summary>
    private void UpdateRemainTime() => _viewController?.UpdateRemainTime(GetRemainTime());

    private TimeSpan GetRemainTime()
    {
        // Each end is measured by its own clock, and the nearer one counts: a round with 3 days
        // left in a window with 1 day left shows 1 day.
        var (round, all) = (_chainOfferInst!.EndDateUTC - GameClock.Now, _remoteConfig.EndDateUTC - DateTimeHelper.UtcNow);
        return round < all ? round : all;
    }

    private void ShowChainOfferPopup(bool skipAnim)
    {
        // Doesn't ask for a claimable gift as CanOpen does, so the page can still be shown when
        // all are taken.
        if (_chainOfferInst is { IsExpired: false } offer && _remoteConfig.CanActivate(DateTimeHelper.UtcNow))
            _viewController?.ShowPopup(offer, GetRemainTime(), skipAnim);
    }

    private void TryScheduleAutoPopup()
    {
        if (_autoPopupTicket is { IsValid: true } || !CanOpen || !GameClock.IsNewDay(_saveData.LastAccessDate))
            return;
        // The day is noted in the same action that shows the page, so a ticket cancelled before
        // that doesn't use up the day.
        _autoPopupTicket = GlobalScheduler.ScheduleUnasked(
            () => CanOpen,
            () =>
            {
                ShowChainOfferPopup(skipAnim: false);
                _saveData.SetLastAccessDate(GameClock.Today);
            },
            () => _viewController is not { IsPopupShowing: true }
        );
    }

    // ---- taking a gift

    private void OnClaimOffer(int chainOfferDefId, Action<bool> callback)
    {
        // The id must be that of the gift now claimable, so a request from a locked, taken or
        // outdated card is answered with false and doesn't reach the shop.
        if (
            _isClaimProcessing
            || !CanOpen
            || _chainOfferInst!.GetClaimableProductInst() is not { } step
            || step.ChainOfferDefId != chainOfferDefId
        )
        {
            callback(false);
            return;
        }
        _isClaimProcessing = true;
        ShopManager.TryBuyByProduct(
            step.Product,
            step.Product.GetCostGroupData(0),
            EShopPurchaseLocation.ChainOffer,
            isBought =>
            {
                // Reset before the callback, so that what it runs already finds the claim
                // finished.
                _isClaimProcessing = false;
                callback(isBought);
                if (isBought)
                    GoOn();
            }
        );
    }

    /// <summary>Also what was paid for in an earlier run that was killed.</summary>
    private void OnPurchaseDone(IShopProduct product)
    {
        // Purchases of other products end here; only the gift that is next in the chain may move
        // it on.
        if (_chainOfferInst?.GetClaimableProductInst() is not { } step || step.Product.ProductId != product.ProductId)
            return;
        ShopHelper.TryRemoveQuillonHold(step.Product);
        // The chain shares this segment, so the next gift turns to CanClaim without a rebuild. The
        // button must be updated after it to show that gift.
        _saveData.AdvanceStep();
        UpdateChainOfferButton();
        // During a claim the shop's callback calls GoOn; doing it here as well would start the
        // animation twice.
        if (!_isClaimProcessing)
            GoOn(); // the store has answered late
    }

    private void GoOn() => _viewController?.WaitAndPlayClaimAnim(static () => RewardResultView.IsShowing);
}
