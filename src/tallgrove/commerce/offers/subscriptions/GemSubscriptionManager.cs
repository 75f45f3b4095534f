/*
 * Sells the monthly cards, brings their goods, and counts the buffs of those that run.
 * HandOverPaid turns paid orders into goods through Begin and then finishes them with the store;
 * TakeInRestored calls Begin for running cards that have no order. NoteEnded records which cards
 * have run out, by which Begin tells a new card from a renewal. The three must run in that order:
 * a card bought again already runs, so NoteEnded would clear its mark before its goods were paid.
 * Whether a card runs is asked of PurchaseHelper, and _buffs is only a count taken from that.
 */
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>
/// Two monthly cards. Each brings something at once, a present every day, and a buff for as long as the store says that it runs.
/// </summary>
public sealed partial class GemSubscriptionManager : ManagerBase<GemSubscriptionManager>
{
    private const string RESOURCE_FOLDER_NAME = "Subscription";
    private const float TOAST_SECONDS = 2;

    private static readonly Vector3 s_cinematicStartScale = new(2, 2, 1);

    /// <summary>
    /// Rate for each stat, summed over the running cards. CountBuffs rebuilds it, so a change in
    /// the store shows only after the next count.
    /// </summary>
    private readonly Dictionary<EStatType, float> _buffs = [];
    private IReadOnlyList<SubscriptionProduct> _products = [];
    private GemSubscriptionSaveData _saveData = null!;
    private GemSubscriptionPurchasePopup? _purchasePopup;
    private GemSubscriptionEnterBtnView? _enterButtonView;

    /// <summary>Somebody has tried to buy a card, and knows how it went.</summary>
    public static event Action? OnSucessSubscription;

    /// <summary>
    /// A static event outlives the manager, so its listeners are dropped at a restart.
    /// </summary>
    static GemSubscriptionManager() => Restart.Register(static () => OnSucessSubscription = null);

    internal static IReadOnlyList<SubscriptionProduct> Products => Instance?._products ?? [];

    internal static bool Sells(string storeProductID) => Products.Any(product => product.IsSoldAs(storeProductID));

    public static bool HasSubscribedAnyProduct => IsInited && Instance!._products.Any(IsSubscribedInTier);

    /// <summary>It runs, under any of its names.</summary>
    public static bool IsSubscribedInTier(SubscriptionProduct product) => FindRunning(product) is not null;

    private static EProductName? FindRunning(SubscriptionProduct product)
    {
        // The first owned name in the order of TierNames wins; it is also the analytics detail of
        // a restored card.
        foreach (var name in product.TierNames)
            if (PurchaseHelper.IsPurchasedItemAfterRestored(EProductCategory.Subscription, name))
                return name;
        return null;
    }

    public static float GetStat(EStatType statType) => IsInited ? Instance!._buffs.GetValueOrDefault(statType) : 0;

    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) =>
        new(statType, LocaleKey.PLAYER_STAT_TYPE_GEM_SUBSCRIPITON, EValueUnit.Buff, GetStat(statType));

    /// <summary>The store has said what the player owns.</summary>
    public static void Sync() => Instance?.OnSync();

    public static void ShowPurchaseView() => Instance?.OnShowPurchaseView();

    // ---- beginning and end

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // The purchase popup takes the cards by position, so the normal one has to stay first and
        // the super one second.
        _products =
        [
            new SubscriptionProduct(
                "normal",
                [EProductName.fnamnormal, EProductName.monthnormal, EProductName.monthnm_t3a, EProductName.fnamnm_t3a],
                StaticDefine.NORMAL_COST_ID,
                StaticDefine.NORMAL_IMMEDIATE_REWARD_GROUP,
                StaticDefine.NORMAL_DAILY_REWARD_GROUP
            ),
            new SubscriptionProduct(
                "super",
                [EProductName.fnamsuper, EProductName.monthsuper, EProductName.monthsp_t3a, EProductName.fnamsp_t3a],
                StaticDefine.SUPER_COST_ID,
                StaticDefine.SUPER_IMMEDIATE_REWARD_GROUP,
                StaticDefine.SUPER_DAILY_REWARD_GROUP
            ),
        ];
        CountBuffs();
        return true;
    }

    protected override bool OnPostInit()
    {
        PurchaseHelper.OnPaid += HandOverPaid;
        if (RVSkipTicketManager.IsInterstitialEnabled)
            MakeButton();
        return true;
    }

    private void MakeButton()
    {
        const string PATH = $"{RESOURCE_FOLDER_NAME}/{nameof(GemSubscriptionEnterBtnView)}";
        if (!Assets.Load<GemSubscriptionEnterBtnView>(PATH).Exists(out var template))
            return;
        var button = _enterButtonView = Templates.Copy(template);
        button.Init(new GemSubscriptionEnterBtnView.IngameButtonContext(ShowPurchaseView));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.MonthlyCard,
            onSetActiveButton: null,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
    }

    protected override void OnRelease()
    {
        PurchaseHelper.OnPaid -= HandOverPaid;
        _dailyTicket?.Cancel();
        _claimView.Alive()?.Object.Destroy();
        PopupManager.DestroyPopup(ref _purchasePopup);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.MonthlyCard);
        _enterButtonView.Alive()?.Release();
    }

    private void OnSync()
    {
        // Orders go first. Otherwise a new card with an open order would be booked as restored and
        // start from yesterday instead of its day of purchase, and the order would then pass for a
        // renewal.
        HandOverPaid();
        TakeInRestored();
        // Before the purchases are restored, a running card could look ended, and its next renewal
        // would pay the immediate goods again.
        if (PurchaseHelper.IsRestored)
            NoteEnded();
        if (HasSubscribedAnyProduct)
            User.NoAds = true;
        RefreshBuffs();
        ShowDailyRewards();
    }

    // ---- buying

    private void OnShowPurchaseView()
    {
        if (
            !RVSkipTicketManager.IsInterstitialEnabled
            || _purchasePopup is null
                && !PopupManager.TryCreatePopup(
                    new GemSubscriptionPurchasePopup.PopupContext { Products = _products, OnTrySubscribe = TrySubscribe },
                    out _purchasePopup
                )
        )
            return;
        // Begin leaves today's present open, so a card bought here can show its first one when the
        // popup closes.
        if (!_purchasePopup.IsShowing)
            _purchasePopup.Show(onHide: ShowDailyRewards);
    }

    /// <summary>
    /// Every branch has to answer through done, since the card view keeps its button locked until
    /// then. A running card or a closed save is turned away before the store is asked, so that
    /// nobody pays for goods that cannot be kept.
    /// </summary>
    private void TrySubscribe(SubscriptionProduct product, Action<EBuyResult> done)
    {
        if (IsSubscribedInTier(product))
        {
            IngameToastMessage.Show(LocaleKey.TOAST_ALREADY_SUBSCRIBED.Locale(), TOAST_SECONDS);
            done(EBuyResult.AlreadyHas);
        }
        else if (!CanKeepGoods)
        {
            IngameToastMessage.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale(), TOAST_SECONDS);
            done(EBuyResult.Fail);
        }
        else if (ShopHelper.TryResolveQuillonIap(product.CostId, useHold: false, out var sold, out _))
        {
            // Marks the card as ended while it does not run yet; otherwise Begin could take this
            // purchase for a renewal and pay no goods.
            NoteEnded();
            PurchaseHelper.TryBuy(
                sold!.ProductCategoryEnum,
                sold.ProductNameEnum,
                result =>
                {
                    // Success hands over nothing here, as HandOverPaid listens to OnPaid.
                    if (result != EBuyResult.Success)
                    {
                        HandOverPaid(); // its answer may be late
                        TakeInRestored();
                        NoteEnded();
                        RefreshBuffs();
                    }
                    Guard.TellAll(OnSucessSubscription);
                    done(result);
                }
            );
        }
        else
        {
            Logger.Error(nameof(TrySubscribe), $"Failed to resolve subscription product. costId: {product.CostId}");
            done(EBuyResult.Fail);
        }
    }

    /// <returns>None while the store does not know it.</returns>
    internal static string? GetSubscribePriceText(SubscriptionProduct product) =>
        ShopHelper.TryResolveQuillonIap(product.CostId, useHold: false, out var sold, out _)
        && PurchaseHelper.TryGetLocalPrice(sold!.ProductCategoryEnum, sold.ProductNameEnum, out var price)
            ? price
            : null;

    /// <summary>
    /// Goods touch two saves, the dates here and the currency there. If either is closed nothing is
    /// handed over, and orders stay unfinished for a later call.
    /// </summary>
    private bool CanKeepGoods => !_saveData.IsClosed && !SaveDataManager.IsClosed(typeof(CurrencySaveData));

    /// <summary>Also what was paid for in an earlier run that was killed. Each order brings its goods once.</summary>
    private void HandOverPaid()
    {
        if (!CanKeepGoods)
            return;
        // Copied first, because finishing an order may change the list during the loop. Orders for
        // other products are left alone.
        foreach (var order in Phone.Purchases.PaidOrders.ToArray())
            if (_products.FirstOrDefault(product => product.IsSoldAs(order.ProductId)) is { } product)
            {
                // Finished only when Begin reports it as kept; otherwise the order stays open for
                // a later call. If the game dies between the save and Finish, AddOrder knows the
                // id and the goods are not paid twice.
                if (Begin(product, EEarnLocationType.subscription, order))
                    PurchaseHelper.Finish(order);
                RefreshBuffs();
            }
    }

    /// <summary>Cards that were bought on another device, or before a new installation.</summary>
    private void TakeInRestored()
    {
        if (!CanKeepGoods)
            return;
        // Begin gives the card a date, so Contains holds from then on and the card is not taken in
        // again.
        foreach (var product in _products)
            if (IsSubscribedInTier(product) && !_saveData.Contains(product))
                Begin(product, EEarnLocationType.restore, null);
    }

    /// <summary>
    /// On the disk before the store is asked: the game may be killed before it hears that the player has paid. A card whose goods still
    /// wait has not begun, though the store says that it runs.
    /// </summary>
    private void NoteEnded()
    {
        // Count visits every card, where Any would stop at the first change and leave the other
        // unnoted. SetEnded is true only for a real change, so an unchanged state is not written.
        if (CanKeepGoods && _products.Count(product => _saveData.SetEnded(product, !IsSubscribedInTier(product))) > 0)
            _saveData.Save();
    }

    /// <summary>
    /// A new card owes the presents since it was bought, and not those of days on which none ran. One that renews itself goes on as it was.
    /// </summary>
    /// <param name="order">None: it was paid for elsewhere.</param>
    /// <returns>Whether it is on the disk.</returns>
    private bool Begin(SubscriptionProduct product, EEarnLocationType location, PaidOrder? order)
    {
        var detail = order is null ? $"{FindRunning(product)}" : product.Detail;
        var (receipt, isNew) = (AnalyticsHelper.RewardReceipt.ForSource($"{location}", detail, null, null), false);
        var isKept = SaveDataManager.SaveTogether(() =>
        {
            // Without an order there is no id to compare, so the card counts as new. A known order
            // changes nothing more, yet the result of the save is still returned, so that
            // HandOverPaid can finish it.
            isNew = order is not { Id: var id } || _saveData.AddOrder(id);
            if (isNew)
                _saveData.ReserveSave();
            // A new order for a card that has not ended is a renewal: its id is kept, but the
            // dates stay and no goods are paid.
            if (!isNew || !_saveData.HasEnded(product))
                return;
            // The day before the card began, at the latest yesterday. A card last paid on 3 May,
            // bought again on 18 May and noticed on 20 May moves to 17 May: it owes 18, 19 and 20
            // May, but not the gap. A later date stays, so buying again on the day of the last
            // present does not pay that day twice.
            var eve = order is { ProductId: var sold } ? GetDayBefore(sold) : Yesterday;
            if (_saveData.GetLastRewardedDate(product) < eve)
                _saveData.SetLastRewardedDate(product, eve);
            _saveData.SetEnded(product, false);
            foreach (var reward in product.ImmediateRewards)
                Pay(reward, detail, location, receipt);
        });
        if (isNew && order is { } sale)
            PaymentManager.TellSale(sale);
        receipt.SendEvent_RewardClaim();
        return isKept;
    }

    /// <summary>A card may have been paid for days ago, and the game killed before it heard of it.</summary>
    private static DateTime GetDayBefore(string soldAs) =>
        Phone.Purchases.GetSubscription(soldAs) is { PurchaseDate: var bought }
        && bought.ToLocalTime().Date.AddDays(-1) is var eve
        && eve < Yesterday
            ? eve
            : Yesterday;

    /// <summary>Buffs are no goods: they stand while the card runs.</summary>
    private void Pay(SubscriptionRewardDef reward, string detail, EEarnLocationType location, AnalyticsHelper.RewardReceipt receipt)
    {
        // A buff passes through without effect: CountBuffs counts the immediate ones, and
        // ClaimDailyReward activates a daily one.
        if (reward.Currency is { } currency)
        {
            var goods = new RewardInfo(ERewardType.Currency, (int)currency.CurrencyTypeEnum, reward.Amount);
            CurrencyHUD.SetDefaultSpreadPoint();
            CurrencyHUD.EnableUseAbsorbFx(true);
            RewardManager.Apply(goods, location, detail, receipt, showAllyPopup: false);
            AnalyticsHelper.ResourcesMeaningful.SendEarnAnalytics(location, detail, [goods]);
        }
        else if (reward.RewardType == ESubscriptionRewardType.GameCurrency)
            Logger.Error(nameof(Pay), $"currency def is null reward value : {reward.Value}");
        else if (reward.RewardType == ESubscriptionRewardType.NoAds)
        {
            User.NoAds = true;
            User.Save();
        }
    }

    // ---- buffs

    private void RefreshBuffs()
    {
        // Read before CountBuffs empties the table. The sign of the difference picks the toast,
        // and without a difference nobody is told.
        var before = _buffs.Values.Sum();
        CountBuffs();
        var change = _buffs.Values.Sum() - before;
        if (change == 0)
            return;
        PlayerStatManager.NotifyChanged();
        UserManager.RefreshCargoAll();
        CombatStatToastViewManager.TryShow(change > 0 ? EPlayerScreenState.BuffOn : EPlayerScreenState.BuffOff);
    }

    private void CountBuffs()
    {
        _buffs.Clear();
        foreach (var product in _products.Where(IsSubscribedInTier))
        {
            // Rates for the same stat add up: 0.1 from one card and 0.25 from the other give 0.35.
            foreach (var reward in product.ImmediateRewards)
                if (reward.Buff is { } buff && FindStat(buff.BuffType) is { } stat)
                    _buffs[stat] = _buffs.GetValueOrDefault(stat) + buff.RateValue;
        }
    }

    private static EStatType? FindStat(ERewardBuffType type) =>
        type switch
        {
            ERewardBuffType.MeatAmount => EStatType.Meat_Acquisition_Up,
            ERewardBuffType.AttackDamage => EStatType.Damage,
            ERewardBuffType.Exp => EStatType.Exp_Up,
            ERewardBuffType.CargoCapacity => EStatType.Capacity,
            _ => null,
        };
}
