/*
 * Shows the sales, the piggy bank and the tabs that events share, each as a show of its own.
 * PlaySale and PlayPiggy run in the real chapter and set dates and purses so that the event is on
 * today. PlayTabs needs no chapter: it loads the tables, fills the mission and shop tabs with
 * made-up Mission and Goods records, and places them in a window through Add. Purchases in the
 * latter two go to TicketShow.Store.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>What comes and goes with the calendar.</summary>
internal static class EventShow
{
    /// <summary>From the page that opens by itself to the shop.</summary>
    public static IEnumerator PlaySale(Studio studio)
    {
        yield return ChapterShow.Enter(level: 12);
        // One date two days back and one five days ahead, so that today lies between them: on 10
        // May they read 8 May and 15 May. Only the day is written, without hours.
        foreach (var (key, value) in new[] { ("SD", -2), ("ED", 5) })
            DataBase.Get<RemoteConfig>($"AB_SE2_{key}")!.value = $"{Time.UtcNow.AddDays(value):yyyy-MM-dd}";
        // The cache is emptied after the dates are written and before Init, or Init could still
        // see old values.
        RemoteConfigCacher.Clear();
        App.MarkRemoteConfigDone("success");
        var sales = LiveOpsEventManager.GetEvent<SaleEventManager>()!;
        sales.Init();
        EventCollector.AddEventCount(EGlobalEventType.IngameSceneLoad);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Shop);
        yield return ChapterShow.Settle();
        // Sent a second time, now that the shop's button is unlocked and the first round of
        // announcements is over.
        EventCollector.AddEventCount(EGlobalEventType.IngameSceneLoad);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot("sale-label", 1);
        sales.Release(); // there is only one such page, and it has opened by itself
        sales.Init();
        foreach (var sale in StaticsSaleEvent.GetAll())
        {
            var pages = new SaleEventViewController();
            var info = new SaleEventInfo(1, sale, Time.UtcNow, Time.UtcNow.AddDays(5));
            // The second callback leads to the shop at this sale's category; the press on
            // BTN_Receive below sets it off.
            pages.ShowStartPopup(info, static () => { }, () => ShopManager.ShowShop(null, sale.ShopCategory, "SaleEvent"));
            yield return CoroutineUtil.WaitForSeconds(0.7);
            yield return studio.Shoot($"sale-{sale.ID}-comes", 1);
            yield return CoroutineUtil.WaitForSeconds(3);
            yield return studio.Shoot($"sale-{sale.ID}", 1);
            yield return studio.Press(SceneObject.Find<SaleEventStartPopupView>()!.BTN_Receive.Object.Rect!);
            yield return CoroutineUtil.WaitForSeconds(2);
            yield return studio.Shoot($"sale-{sale.ID}-shop", 1);
            PopupManager.HideAllPopup();
            yield return ChapterShow.Settle(); // nothing was bought: there is something for a video
            pages.Release();
        }
    }

    /// <summary>The first time for free, the second for money.</summary>
    public static IEnumerator PlayPiggy(Studio studio)
    {
        yield return ChapterShow.Enter(level: 9);
        // Set before anything is bought, so that the purchases below are answered by this store.
        Phone.Purchases = new TicketShow.Store();
        Give(ECurrencyType.GoatBell, 60);
        // Runs from today's midnight in UTC to six days later, so the event has already begun
        // whatever the hour.
        PiggyBankManager.ReserveEvent(100, 10, Time.UtcNow.Date, Time.UtcNow.Date.AddDays(6));
        var piggy = LiveOpsEventManager.GetEvent<PiggyBankManager>()!;
        piggy.StartEvent(static () => { });
        piggy.ShowViewsIfNeeded(static () => { });
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("piggy-button", 1);
        SceneObject.Find<PiggyBankPopupBtnView>()!.Button!.Press();
        yield return CoroutineUtil.WaitForSeconds(4);
        yield return studio.Shoot("piggy-lesson", 1);
        // Goes through at most four steps of the lesson and stops earlier if it is over. The limit
        // keeps a lesson that doesn't end from holding up the show.
        for (var i = 0; i < 4 && CommonGuideManager.IsShowingStepTutorialPopup; i++)
        {
            PopupManager.GetShowingAutoPlayables().OfType<StepTutorialPopup>().FirstOrDefault()?.AutoPlay(null);
            yield return CoroutineUtil.WaitForSeconds(1);
        }
        // Five pictures, a second apart, because the page moves by itself after the lesson.
        for (var i = 1; i <= 5; i++)
        {
            yield return studio.Shoot($"piggy-free-{i}", 1);
            yield return CoroutineUtil.WaitForSeconds(1);
        }
        yield return Buy(studio, "piggy-free");

        foreach (var (name, bells) in new[] { ("little", 40), ("enough", 60), ("full", 200) })
        {
            // Clears what the round before left behind, such as the result of a purchase, before
            // the page opens again.
            yield return ChapterShow.Settle();
            Give(ECurrencyType.GoatBell, bells);
            piggy.ShowPopup();
            yield return CoroutineUtil.WaitForSeconds(1.2);
            yield return studio.Shoot($"piggy-{name}-eats", 1);
            yield return CoroutineUtil.WaitForSeconds(6);
            yield return studio.Shoot($"piggy-{name}", 1);
            // Only the full one is paid for; the other two are just looked at and closed.
            if (name == "full")
                yield return Buy(studio, "piggy-paid");
            else
                PopupManager.HideAllPopup();
            yield return CoroutineUtil.WaitForSeconds(1);
        }
    }

    /// <summary>
    /// Needs the piggy bank's page to be open, since it looks up the button there. The tap near the
    /// edge afterwards closes the result, and the second picture shows what is left.
    /// </summary>
    private static IEnumerator Buy(Studio studio, string name)
    {
        yield return studio.Press(SceneObject.Find<PiggyBankPopupBottomView>()!.CLS_BuyBtn.BTN_Self.Object.Rect!);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot($"{name}-result", 1);
        yield return studio.Tap(new(0.5f, 0.1f));
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot($"{name}-after", 1);
    }

    private static void Give(ECurrencyType currency, int amount) => CurrencyManager.Get(currency, amount, default, isSaveImmediately: true);

    // ---- the tabs that events share

    private sealed record Mission(
        int GroupID,
        EEventMissionType MissionType,
        EGlobalEventType CompletionCondType,
        int CurProgressionCount,
        int CurTargetCount
    ) : ILiveOpsMissionCellViewData
    {
        /// <summary>
        /// False even where the count has reached the target. A mission that is done and one that
        /// is paid differ here by HasRewarded.
        /// </summary>
        public bool IsFinished => false;
        public bool HasRewarded { get; init; }
        public IReadOnlyList<RewardInfo> RewardInfos =>
            [new(ERewardType.Currency, (int)ECurrencyType.Gem, 20), new(ERewardType.Currency, (int)ECurrencyType.EasterCandy, 50)];
        public int CompletionCondParam => 0;
        /// <summary>
        /// The same number serves for videos watched, so mission 2 stands at 1 of 3 in both counts.
        /// </summary>
        public int CurAdsWatchCount => CurProgressionCount;
        public int Order => GroupID;
        public bool IsAccumulated => false;
    }

    private sealed record Goods(int ID, EEventShopCategory Category, ECurrencyType CurrencyType, IShopProduct? ShopProduct)
        : ILiveOpsShopViewData
    {
        /// <summary>
        /// Follows from the category, so a product needs only one of them stated: Exchange falls to
        /// the last case and is never reset.
        /// </summary>
        public EEventShopPurchaseResetType ResetType =>
            Category switch
            {
                EEventShopCategory.Daily => EEventShopPurchaseResetType.Daily,
                EEventShopCategory.Weekly => EEventShopPurchaseResetType.Weekly,
                _ => EEventShopPurchaseResetType.Non_Reset,
            };
        /// <summary>
        /// The price text comes from the product whatever the currency is, and is empty without a
        /// product.
        /// </summary>
        public string Price => ShopProduct?.LocalPrice ?? "";
        public string reward_thumbnail_first => "Icons/Currency/EasterCandy";
        public string reward_thumbnail_second => "Icons/Currency/Gem";
        public int PurchaseCount => 3;
        public int CurPurchaseCount { get; init; }
        public int Order => ID;
        /// <summary>
        /// With a limit of 3, goods created with CurPurchaseCount = 3 are sold out, and those that
        /// leave it at 0 can still be bought.
        /// </summary>
        public bool CanPurchase => CurPurchaseCount < PurchaseCount;
        public bool HasLimit => Category != EEventShopCategory.Exchange;
        /// <summary>
        /// Each category has its own cell template: Daily leads to
        /// LiveOps/Common/LiveOpsShopCellView_Daily. A new category needs a template of that name.
        /// </summary>
        public string ViewPath => $"LiveOps/Common/LiveOpsShopCellView_{Category}";
    }

    public static IEnumerator PlayTabs(Studio studio)
    {
        Tables.Load();
        yield return ProgramLoader.Co_Load();
        Phone.Purchases = new TicketShow.Store();
        // One mission for each state a cell can be in: untouched (0 of 1), under way (12 of 30),
        // paid (4 and 5), and reached but not yet paid (7). The GroupID is the key of the
        // dictionary below, so a repeated one would throw.
        Mission[] missions =
        [
            new(1, EEventMissionType.Daily, EGlobalEventType.Unknown, 0, 1),
            new(2, EEventMissionType.Daily, EGlobalEventType.RewardVideo, 1, 3),
            new(3, EEventMissionType.Daily, EGlobalEventType.Kill, 12, 30),
            new(4, EEventMissionType.Weekly, EGlobalEventType.Kill, 300, 300) { HasRewarded = true },
            new(5, EEventMissionType.Weekly, EGlobalEventType.Unknown, 1, 1) { HasRewarded = true },
            new(6, EEventMissionType.Event, EGlobalEventType.LevelUp, 3, 10),
            new(7, EEventMissionType.Event, EGlobalEventType.Kill, 1000, 1000),
        ];
        var tab = Add<MissionTabView>(studio);
        tab.Init(
            missions.ToDictionary(static mission => mission.GroupID, static mission => (ILiveOpsMissionCellViewData)mission),
            static (_, _, _) => { },
            null,
            static _ => true,
            static _ => ERewardedPlacement.EasterEventMissionRV
        );
        // The times left until the daily and weekly change: five and a half hours, and 3 days, 4
        // hours and 48 minutes.
        tab.RefreshTime(TimeSpan.FromHours(5.5), TimeSpan.FromDays(3.2));
        tab.Show();
        yield return studio.Shoot("event-missions");
        // Mission 7 is the only one that has reached its target without being paid, and it stands
        // last in the list.
        tab.ScrollToCanExchangeCell();
        yield return studio.Shoot("event-missions-found", 40);
        tab.Object.Destroy();

        // Takes a real product so that the cells have contents and a price to show: the first with
        // more than one item and a cost in dollars. First throws if the tables hold none.
        var pack = StaticsShopProduct
            .GetAll()
            .Select(static def => ShopManager.GetProduct(def.ID))
            .First(static product =>
                product is { CountOfItems: > 1 } && product.GetCostGroupData(0)!.CurrencyTypeEnum == ECurrencyType.USD
            );
        // Covers each category, and goods that are free, paid by video, by gems, by money or by
        // event currency; 3 and 5 are sold out.
        Goods[] goods =
        [
            new(1, EEventShopCategory.Daily, ECurrencyType.Free, pack),
            new(2, EEventShopCategory.Daily, ECurrencyType.Ads, pack),
            new(3, EEventShopCategory.Daily, ECurrencyType.Gem, pack) { CurPurchaseCount = 3 },
            new(4, EEventShopCategory.Weekly, ECurrencyType.USD, pack),
            new(5, EEventShopCategory.Weekly, ECurrencyType.USD, pack) { CurPurchaseCount = 3 },
            new(6, EEventShopCategory.Exchange, ECurrencyType.EasterCandy, pack),
            new(7, EEventShopCategory.Exchange, ECurrencyType.Meat, pack),
        ];
        var shop = Add<ShopTabView>(studio);
        shop.Init(
            goods.ToDictionary(static thing => thing.ID, static thing => (ILiveOpsShopViewData)thing),
            static (_, _, _) => { },
            ERewardedPlacement.EasterEventShopRV
        );
        shop.RefreshTime(TimeSpan.FromHours(5.5), TimeSpan.FromDays(3.2));
        shop.Show();
        yield return studio.Shoot("event-shop");
        // Takes the store's products away while the tab is open, for a picture of the shop without
        // them.
        shop.DestroyIapProducts();
        yield return studio.Shoot("event-shop-late");
    }

    /// <summary>In a window as an event's page has it.</summary>
    private static T Add<T>(Studio studio)
        where T : SceneComponent
    {
        // The template is found by the type's name: MissionTabView is loaded from
        // LiveOps/Common/MissionTabView, so renaming the class breaks the lookup.
        var page = studio.Show("UI/PageFrame");
        var tab = Templates.Copy(Assets.Load<T>($"LiveOps/Common/{typeof(T).Name}")!, page);
        // Stretched to the whole page first, then drawn in by 14 at the sides and 130 at top and
        // bottom. The upper offsets are negative because they count from the far corner: a page of
        // 1000 by 2000 leaves 972 by 1740.
        tab.Object.Rect!.Stretch();
        (tab.Object.Rect.OffsetMin, tab.Object.Rect.OffsetMax) = (new(14, 130), new(-14, -130));
        return tab;
    }
}
