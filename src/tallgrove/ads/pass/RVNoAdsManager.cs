/*
 * Decides whether the pass against videos is running, whether it can be bought, and when its
 * button and popup appear. The state comes from the save document and two definition rows picked
 * by defines; the static properties work it out anew at each call, so nothing has to be kept in
 * step. Refresh is the one place that sets up the button and the two timers, and it is called
 * after a grant, a change of day, a video or the end of a timer. Offer runs apart from that: it
 * checks level, product and limits, counts the offer, and has the popup scheduled after a short
 * delay.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>
/// The pass that stands for every video, for some days. Its button comes with a certain level; after a video the player hears of it now and
/// then.
/// </summary>
public sealed class RVNoAdsManager : ManagerBase<RVNoAdsManager>
{
    private const float DELAY_TIME = 1.5f;

    /// <summary>
    /// Filled by OnPreInit, which reports failure when the document is missing.
    /// </summary>
    private RVNoAdsSaveData _saveData = null!;
    private SkipAllAdsPopupDef? _offers;
    private SkipAllAdsProductDef? _pass;
    private RVNoAdsIconView? _button;
    private RVNoAdsPopup? _popup;
    private TimerToken? _sale;
    private TimerToken? _end;
    private ScheduleTicket? _unasked;
    private Routine? _coOffer;

    /// <summary>Every video counts as seen at once, and none comes between scenes.</summary>
    public static bool IsSkipAllAds => IsInited && Instance!.IsRunning;

    /// <summary>At its lower price for as long as that stands. None: nobody sells it to this player now.</summary>
    public static IShopProduct? Product =>
        Instance is not { _pass: { } pass, CanBuy: true }
            ? null
            : ShopManager.GetProduct(
                ShopManager.CheckSaleProduct(EShopCategory.IAP_RV_NoAds) ? pass.ProductAfterSale : pass.ProductBeforeSale
            );

    /// <summary>The same for the main screen and the shop, which have it from a certain level on.</summary>
    public static IShopProduct? ShownProduct =>
        Instance?._pass is { } pass && UserManager.LevelData.HasReached(pass.ProductLevel, pass.ProductExp) ? Product : null;

    /// <summary>Its page is open.</summary>
    public static bool IsShowing => Existing?._popup is { IsShowing: true };

    /// <summary>
    /// A running pass cannot be bought again, so Product turns null on purchase, and the button and
    /// the offers go with it.
    /// </summary>
    private bool CanBuy => _pass is not null && _offers is not null && !IsOver && !IsRunning;
    /// <summary>
    /// Needs just the product row, not the offers. Once the end date for everybody has passed, even
    /// a pass with days left stops counting.
    /// </summary>
    private bool IsRunning => _pass is { } pass && _saveData.GetTimeLeft(pass.SkipAdsPeriod) > TimeSpan.Zero && !IsOver;

    /// <summary>The makers have ended it for everybody.</summary>
    private static bool IsOver
    {
        get
        {
            var date = DefineHelper.GetDefineString(StaticDefine.RN_EXPIRE_DATE);
            // Text that is no date never ends the pass. A date without a time means its midnight,
            // so the pass is already over during the whole of the named day.
            return DateTime.TryParse(date, System.Globalization.CultureInfo.InvariantCulture, out var end) && DateTimeHelper.Now >= end;
        }
    }

    /// <summary>Its days count from today. The shop writes it together with the payment.</summary>
    public static void Grant()
    {
        // Throws before anything is written, so that a payment is not taken as delivered without a
        // document to hold it.
        if (SaveDataManager.GetData<RVNoAdsSaveData>() is not { } document)
            throw new InvalidOperationException("There is no document for the pass yet.");
        document.Grant();
        // Without a manager the grant is still saved; there is just no button to bring up to date.
        Instance?.Refresh();
    }

    public static void ShowPopup(Action? onHide = null)
    {
        // The order matters: a popup is created only once there is a product and a manager, and
        // the last test relies on _popup being set by then. In the cases that return here onHide
        // is not called.
        if (
            Product is null
            || Instance is not { } manager
            || manager._popup is null && !PopupManager.TryCreatePopup(new RVNoAdsPopup.PopupContext(), out manager._popup)
            || manager._popup.IsShowing
        )
            return;
        manager._popup.Show(onHide: onHide);
    }

    protected override bool OnPreInit()
    {
        // The defines name the rows, so players can be given different offers and prices. An
        // unknown row gives null.
        _offers = StaticsSkipAllAdsPopup.Get(DefineHelper.GetDefineInt(StaticDefine.RN_POP_AB_VAL));
        _pass = StaticsSkipAllAdsProduct.Get(DefineHelper.GetDefineInt(StaticDefine.RN_PRD_AB_VAL));
        return SaveDataManager.TryGetData(ref _saveData!);
    }

    protected override bool OnPostInit()
    {
        // Without both rows nothing is subscribed, which is why the handlers below may use _pass
        // and _offers without a null test.
        if (_pass is null || _offers is null)
            return true;
        UserManager.OnChangedLevelData += OnChangedLevel;
        DayChangeNotifier.Subscribe(Refresh);
        EventCollector.RegistListener(EGlobalEventType.GameStart, OnGameStart);
        EventCollector.RegistListener(EGlobalEventType.RewardVideo, OnSeenVideo);
        Refresh();
        return true;
    }

    protected override void OnRelease()
    {
        // The events and timers belong to shared classes and would go on calling this manager
        // after its release, so whatever OnPostInit and Refresh subscribed is taken back here.
        UserManager.OnChangedLevelData -= OnChangedLevel;
        DayChangeNotifier.Unsubscribe(Refresh);
        EventCollector.UnregistListener(EGlobalEventType.GameStart, OnGameStart);
        EventCollector.UnregistListener(EGlobalEventType.RewardVideo, OnSeenVideo);
        GlobalTimer.Unsubscribe(_sale);
        GlobalTimer.Unsubscribe(_end);
        App.ReleaseCoroutine(ref _coOffer);
        _unasked?.Cancel();
        PopupManager.DestroyPopup(ref _popup);
        _button.Alive()?.Release();
    }

    // ---- its button

    private void OnChangedLevel(LevelData level)
    {
        // A change of level matters for the first appearance of the button; once it exists, the
        // other triggers keep it current.
        if (!_button.Exists())
            Refresh();
    }

    private void Refresh()
    {
        // Both old timers go first, so repeated calls leave at most one of each kind.
        GlobalTimer.Unsubscribe(_sale);
        GlobalTimer.Unsubscribe(_end);
        // A pass for good has a period of -1 and a time left of TimeSpan.MaxValue; adding that to
        // the present would overflow, and it needs no end timer anyway. For other periods Refresh
        // runs at the end, and the button can come back.
        if (IsRunning && _pass!.SkipAdsPeriod > 0)
            _end = GlobalTimer.Subscribe(DateTimeHelper.UtcNow + _saveData.GetTimeLeft(_pass.SkipAdsPeriod), static _ => { }, Refresh);
        var product = ShownProduct;
        if (product is not null && !_button.Exists())
            MakeButton();
        // Still none when the product is not shown yet or the template could not be loaded.
        if (!_button.Exists(out var button))
            return;
        // The button is hidden and not released, so it can return when the product does.
        button.Object.SetActive(product is not null);
        // DateTime.MaxValue stands for no end, whether the product, its cost or its end is
        // missing; the clock is then hidden and no timer starts.
        var end = product?.GetCostGroupData(0) is { } cost ? ShopExposure.GetEnd(product, cost) ?? DateTime.MaxValue : DateTime.MaxValue;
        button.SetTimed(end < DateTime.MaxValue);
        if (end < DateTime.MaxValue)
            _sale = GlobalTimer.Subscribe(end, button.SetRemainTime, Refresh);
    }

    private void MakeButton()
    {
        if (!Assets.Load<RVNoAdsIconView>("Shop/RVNoAdsIconView").Exists(out var template))
            return;
        _button = Templates.Copy(template);
        _button.Init(new RVNoAdsIconView.IngameButtonContext(static () => ShowPopup()));
        // Counted once per player, not each time a button is made.
        if (!EventCollector.HasEventCount(EGlobalEventType.Open_NoAdsProducts))
            EventCollector.AddEventCount(EGlobalEventType.Open_NoAdsProducts);
    }

    // ---- now and then it is offered

    private void OnGameStart(IEventInfo info)
    {
        if (UserManager.GetPlayDay() >= _pass!.PlaydayForSale)
            Refresh();
        // The define switches offers at the start on with 1; OnSeenVideo has a switch of its own.
        if (DefineHelper.GetDefineInt(StaticDefine.RN_POP_START_AB) == 1)
            Offer(_saveData.AtStart, _offers!.NumberOfShowDailyGamestart, _offers.CooltimeGamestart);
    }

    private void OnSeenVideo(IEventInfo info)
    {
        Refresh();
        if (DefineHelper.GetDefineInt(StaticDefine.RN_POP_RV_AB) == 1)
            Offer(_saveData.AfterVideo, _offers!.NumberOfShowDailyRV, _offers.CooltimeRV);
    }

    /// <summary>
    /// Each trigger brings its own record and limits, so offers at the start do not use up those
    /// after a video.
    /// </summary>
    private void Offer(ShownRecord offered, int mostDaily, float cooltime)
    {
        if (
            !UserManager.LevelData.HasReached(_offers!.PopupLevel, _offers.PopupExp)
            || Product is null
            || !offered.CanShow(mostDaily, cooltime)
        )
            return;
        // Counted when the offer is scheduled, not when the popup opens, so an offer that is
        // dropped later has still used its turn.
        offered.CountShown();
        _saveData.ReserveSave();
        EventCollector.AddEventCount(EGlobalEventType.Open_NoAdsPopup);
        App.SwapCoroutine(ref _coOffer, Co_Offer());
    }

    private IEnumerator Co_Offer()
    {
        yield return CoroutineUtil.WaitForSeconds(DELAY_TIME);
        // A ticket that is still valid is left to do its work, so offers in quick succession do
        // not pile up. The product is checked again through the ticket because the pass may be
        // bought during the wait.
        if (_unasked is not { IsValid: true })
            _unasked = GlobalScheduler.ScheduleUnasked(
                static () => Product is not null,
                static () => ShowPopup(),
                () => _popup is not { IsShowing: true }
            );
    }
}
