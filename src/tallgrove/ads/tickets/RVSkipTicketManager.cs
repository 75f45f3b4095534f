/*
 * Runs the pass that brings skip tickets: its sale, its end, its return, and the button and popup
 * that show it. OnPreInit loads the save data and the mode, then OnPostInit subscribes to
 * purchases and day changes and calls Review, which these events and the end timer call again.
 * Review compares the time left with what the save data say has been done, and from that takes
 * tickets, gives them back, and makes or releases the views. The tickets themselves are an
 * ordinary currency, while RefillCurrencyManager tracks those that belong to the pass.
 */
using System.Numerics;

namespace Tallgrove.Ads;

/// <summary>Tickets that pay for a video, so that the player need not watch it, and the pass that brings new ones each day.</summary>
public sealed class RVSkipTicketManager : ManagerBase<RVSkipTicketManager>
{
    /// <summary>What is there instead of watching. Without tickets those who own a pass keep it until it ends.</summary>
    private enum EMode
    {
        InterstitialOnly,
        TicketOnly,
        Both,
    }

    private const int DEFAULT_DURATION_DAYS = 30;

    private static readonly Vector3 s_cinematicStartScale = new(2.5f, 2.5f, 1);

    private RVSkipTicketSaveData _saveData = null!;
    private EMode _mode;
    private RVSkipTicketButtonView? _button;
    private RVSkipTicketPopup? _popup;
    private TimerToken? _end;
    /// <summary>
    /// The offer scheduled after a video; while it is valid no second one is scheduled.
    /// </summary>
    private ScheduleTicket? _offer;

    /// <summary>Tickets can be used, and the pass is for sale.</summary>
    public static bool IsFeatureEnabled => IsInited && Instance!.IsEnabled;

    /// <summary>Adverts may come between.</summary>
    public static bool IsInterstitialEnabled => !IsInited || Instance!._mode != EMode.TicketOnly;

    /// <summary>The next video need not be watched.</summary>
    public static bool HasTicket => IsFeatureEnabled && RVCostViewProvider.GetCurrentAmount() > 0;

    /// <summary>The pass runs.</summary>
    public static bool IsActive => IsInited && Instance!.IsRunning;

    /// <summary>The shop has it from the day on which the main screen does.</summary>
    public static bool IsCardShown => IsActive || IsFeatureEnabled && IngameButtonManager.IsUnlock(EIngameButtonType.RVSkipTicket);

    public static DateTime GetEndDateTimeUtc() => IsActive ? Instance!.End : default;

    /// <summary>
    /// A remote value of 0 or less gives the default of 30. The length is not saved with the
    /// purchase, so another value also moves the end of a pass that is already running.
    /// </summary>
    public static int DurationDays => RemoteConfig.AB_RVSK_DY.RemoteConfigToDays() is > 0 and var days ? days : DEFAULT_DURATION_DAYS;
    public static IShopProduct? Product => ShopManager.GetProduct(ProductId);

    private static int ProductId => DefineHelper.GetDefineInt(StaticDefine.RV_SKIP_TICKET_PRODUCT_ID);
    private bool IsRunning => _saveData.GetTimeLeft(DurationDays) > TimeSpan.Zero;
    private DateTime End => DateTimeHelper.UtcNow + _saveData.GetTimeLeft(DurationDays);
    /// <summary>
    /// Also asked again when a scheduled offer comes due, as the pass may have been bought by then.
    /// </summary>
    private bool IsOfferWanted => !IsRunning && Product is not null;
    private bool IsEnabled => _mode != EMode.InterstitialOnly || IsRunning;

    /// <summary>
    /// Returns false without a ticket, and payment is then only the default value, so look at the
    /// result first.
    /// </summary>
    public static bool TryConsumeTicket(UseSource source, out CurrencyChange payment)
    {
        payment = default;
        if (!HasTicket)
            return false;
        payment = CurrencyManager.Use(RVCostViewProvider.CurrencyType, 1, source, isSaveImmediately: false);
        // The refill side has to hear of it too: TakeTickets later asks it how many of the pass's
        // tickets are unspent.
        RefillCurrencyManager.Spend(RVCostViewProvider.DefId, 1);
        Instance!._saveData.RecordConsumedTicket();
        Instance._saveData.Save();
        return true;
    }

    /// <param name="done">Whether the player owns it now.</param>
    public static void TryBuyProduct(Action<bool> done)
    {
        // No purchase while a pass runs or while the mode sells none; done then gets false before
        // this method returns.
        if (!IsInited || Instance!._mode == EMode.InterstitialOnly || IsActive)
            done(false);
        else if (Product is { } product)
            ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Shop, done);
        else
        {
            Log.Error("[RVSkipTicketService] Failed to resolve product.");
            done(false);
        }
    }

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Log.Error("[RVSkipTicketService] Failed to load save data.");
            return false;
        }
        // Clamped before the cast, so the mode is one of the three: 5 becomes Both and -1 becomes
        // InterstitialOnly.
        _mode = (EMode)Math.Clamp(RemoteConfig.AB_RVSK_ON.GetRemoteConfigValue().IntValue(), 0, (int)EMode.Both);
        return true;
    }

    protected override bool OnPostInit()
    {
        ShopManager.RegistPurchaseDone(OnPurchaseDone);
        DayChangeNotifier.Subscribe(Review);
        // Called once by hand, since the pass may have ended while the game was closed.
        Review();
        return true;
    }

    protected override void OnRelease()
    {
        ShopManager.UnregistPurchaseDone(OnPurchaseDone);
        DayChangeNotifier.Unsubscribe(Review);
        GlobalTimer.Unsubscribe(_end);
        ReleaseViews();
    }

    // ---- the pass

    private void OnPurchaseDone(IShopProduct product)
    {
        // Called for other products as well, which must not start the pass.
        if (product.ProductId != ProductId)
            return;
        // Has to come before Review, which reads the new date and the cleared end mark.
        _saveData.RecordPurchase();
        _saveData.ReserveSave();
        Review();
    }

    /// <summary>At the start, and whenever the day changes: also back, so that a pass which ended too early goes on.</summary>
    private void Review()
    {
        // Review can be called while a timer still runs, after a purchase or a day change, and the
        // old one would go on beside the new one.
        GlobalTimer.Unsubscribe(_end);
        _end = null;
        // Time over but not yet marked as ended: the tickets are taken. Running though marked as
        // ended, or running without a registered refill: the pass goes on. In other cases the
        // tickets stay as they are, so a second Review right after the first neither takes nor
        // gives again.
        if (!IsRunning && _saveData is { HasPurchased: true, HasEnded: false })
            SaveDataManager.SaveTogether(TakeTickets);
        else if (IsRunning && (_saveData.HasEnded || !RefillCurrencyManager.IsRegistered(RVCostViewProvider.DefId)))
            SaveDataManager.SaveTogether(GoOn);
        // In the mode InterstitialOnly a running pass alone keeps the feature enabled, so the
        // button goes when the pass ends.
        if (!IsEnabled)
            ReleaseViews();
        else if (!_button.Exists())
            MakeViews();
        _button.Alive()?.Refresh(IsRunning);
        // When the time is up the timer calls Review, which takes the tickets and turns the button
        // back into the offer or removes it.
        if (IsRunning)
            _end = GlobalTimer.Subscribe(End, left => _button.Alive()?.SetRemainTime(left), Review);
    }

    /// <summary>What is left of its tickets goes with it, and of no others.</summary>
    private void TakeTickets()
    {
        // The smaller number protects both sides: with 2 unspent and 10 held, 2 go and 8 stay;
        // with 5 unspent and 3 held, only 3 can go.
        var left = Math.Min(RefillCurrencyManager.GetUnspent(RVCostViewProvider.DefId), RVCostViewProvider.GetCurrentAmount());
        RefillCurrencyManager.Spend(RVCostViewProvider.DefId, left);
        RefillCurrencyManager.SetPaused(RVCostViewProvider.DefId, true);
        if (left > 0)
            CurrencyManager.Use(
                RVCostViewProvider.CurrencyType,
                left,
                new UseSource(ESpendLocationType.unknown, "rv_skip_ticket_expire"),
                isSaveImmediately: true
            );
        // Needed even when left is 0, because any number from 0 up marks the pass as ended, and
        // without the mark the next Review would come here again.
        _saveData.End(left);
        _saveData.Save();
    }

    private void GoOn()
    {
        // Gives the number stored by End and clears it, so the same tickets come back only once.
        // It is -1 if the pass had not been marked as ended, hence the test for more than 0.
        var tickets = _saveData.GoOn();
        if (tickets > 0)
            CurrencyManager.Get(
                RVCostViewProvider.CurrencyType,
                tickets,
                new GetSource(EEarnLocationType.free, "rv_skip_ticket"),
                isSaveImmediately: true
            );
        RefillCurrencyManager.SetPaused(RVCostViewProvider.DefId, false);
        RefillCurrencyManager.Register(RVCostViewProvider.DefId, null, EEarnLocationType.free, null);
        _saveData.Save();
    }

    // ---- what is seen of it

    private void MakeViews()
    {
        MakeButton();
        // Removed before it is added, because Review comes here again whenever the button could
        // not be made, and a second handler would run the offer twice per video.
        AdsHelper.RewardedVideo.OnDonePlaying -= OnRVDonePlaying;
        AdsHelper.RewardedVideo.OnDonePlaying += OnRVDonePlaying;
    }

    private void MakeButton()
    {
        var path = DefineHelper.GetDefineString(StaticDefine.RV_SKIP_TICKET_BTN_PATH);
        if (!Assets.Load<RVSkipTicketButtonView>(path).Exists(out var template))
        {
            Log.Error($"[RVSkipTicketViewController] Button path is not defined. ({path})");
            return;
        }
        var button = _button = Templates.Copy(template);
        button.Init(new RVSkipTicketButtonView.IngameButtonContext(OnClickButton));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.RVSkipTicket,
            button.Object.SetActive,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
    }

    /// <summary>
    /// Review calls this each time it finds the feature disabled, so every step must also work with
    /// nothing to release. Setting _button to null lets a later Review make a new one.
    /// </summary>
    private void ReleaseViews()
    {
        AdsHelper.RewardedVideo.OnDonePlaying -= OnRVDonePlaying;
        _offer?.Cancel();
        PopupManager.DestroyPopup(ref _popup);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.RVSkipTicket);
        _button.Alive()?.Release();
        _button = null;
    }

    private void OnClickButton()
    {
        // Owners have nothing to buy here, so the button takes them to the shop and others to the
        // offer.
        if (IsActive)
            ShopManager.ShowShop(null, EShopCategory.IAP_Ads_Skip_Lite, "RVSkipTicket");
        else
            ShowPopup();
    }

    private void ShowPopup()
    {
        // Creates the popup only if there is none yet, and leaves one that is already showing
        // alone.
        if (_popup is null && !PopupManager.TryCreatePopup(new RVSkipTicketPopup.PopupContext(), out _popup) || _popup.IsShowing)
            return;
        _popup.Show();
    }

    /// <summary>Whoever has just watched one hears that it need not be so: now and then.</summary>
    private void OnRVDonePlaying(bool isSeen)
    {
        if (!isSeen || !IsOfferWanted || _offer is { IsValid: true })
            return;
        var mostDaily = DefineHelper.GetDefineInt(StaticDefine.RV_SKIP_TICKET_POPUP_MAX_DAILY);
        var cooltime = DefineHelper.GetDefineInt(StaticDefine.RV_SKIP_TICKET_POPUP_COOLTIME);
        if (!_saveData.Offered.CanShow(mostDaily, cooltime))
            return;
        // Counted and saved when the offer is scheduled, not when it appears, so an offer that is
        // cancelled later has still been counted.
        _saveData.Offered.CountShown();
        _saveData.Save();
        _offer = GlobalScheduler.ScheduleUnasked(() => IsOfferWanted, ShowPopup, () => _popup is not { IsShowing: true });
    }
}
