/*
 * Checks that what was paid for arrives once, whichever device and game the player goes on with.
 * The one TrialStore in _store outlives the starts, so it carries orders and owned products from
 * the phone to the tablet. Both tests begin with LinkPhone, quit, and let the tablet take the game
 * over with TakeOverOnTablet. They then compare gems, or the whole string from Has, after Restore
 * and again after a further start.
 */
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Services;

namespace Tallgrove.Tests.Commerce;

/// <summary>One player, one store, two devices.</summary>
public sealed class PaidOnSeveralDevicesTests : AccountFixture
{
    private const string HundredGems = "io.corvane.tallgrove.con.usd.gem100_1.99";

    private static readonly int[] s_bought = [501, 1201, 1202, 401, 131, 113, 411, 441, 200001, 16401]; // the first five last

    private readonly TrialStore _store = new();

    protected override void Prepare() => Phone.Purchases = _store;

    private static void Restore() => ShopManager.TryRestoreIAPProducts(force: true, GemSubscriptionManager.Sync);

    /// <summary>
    /// Ends by waiting for the upload, since the tablet can take over just what has reached the
    /// account by then.
    /// </summary>
    private void LinkPhone()
    {
        Start("phone");
        UserManager.DEV_SetLevel(12);
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        WaitForUpload();
    }

    private void TakeOverOnTablet()
    {
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
    }

    /// <summary>As a start with the chapter does.</summary>
    private void Answer(Func<LoadAccountView, Button> answer)
    {
        // Set if the answer calls for a reboot. Start then has to come before Restore, so that the
        // order goes to the game that goes on.
        var isRebooted = false;
        AccountSignPolicy.AskWhichGame(() => isRebooted = true);
        GlobalScheduler.SetEnable(true);
        Press(answer);
        Until(static () => AccountManager.IsLoggedIn);
        if (isRebooted)
            Start("phone");
        Restore();
    }

    /// <summary>
    /// Paid on the phone, which was killed before it had the goods. The tablet has played on since, and has 500 gems more.
    /// </summary>
    [Theory]
    [InlineData("load", 600)]
    [InlineData("keep", 100)]
    [InlineData("be killed and load", 600)]
    [InlineData("be offline, then load", 600)]
    public void WhatWasPaidForReachesTheGameThatGoesOn(string story, int more)
    {
        LinkPhone();
        var gems = Gems;
        Quit();
        Start("tablet");
        TakeOverOnTablet();
        Gems += 500;
        Quit();

        // The order is placed while no game runs. Loading brings the tablet's 500 gems and the 100
        // paid for, hence 600; keeping the phone's game brings the 100.
        _store.Order(HundredGems);
        // The longer stories start the phone once more, working or offline, and leave the question
        // unanswered. That run must not use up the order.
        if (story != "load" && story != "keep")
        {
            Start("phone", story.Contains("offline") ? Mood.Failing : Mood.Working);
            Restore();
            Stage.Play(2);
        }
        Start("phone");
        Restore();
        Stage.Play(2);
        Assert.True(AccountManager.IsOvertaken);
        Answer(story == "keep" ? static view => view.BTN_Cancel : static view => view.BTN_LoadData);
        Assert.Equal(gems + more, Gems);
        Until(() => _store.PaidOrders.Count == 0);
        Start("phone");
        Restore();
        Assert.Equal(gems + more, Gems);
    }

    /// <summary>
    /// Buys at the product's first cost. A nonconsumable enters the store's Owned before Pay, so
    /// that a later Restore finds it on the tablet too. The answer must have come by the time Pay
    /// returns.
    /// </summary>
    private void Buy(int id)
    {
        var (product, isBought) = (ShopManager.GetRegisteredProduct(id)!, false);
        ShopManager.TryBuyByProduct(product, product.GetCostGroupData(0), EShopPurchaseLocation.Shop, done => isBought = done);
        if (product.GetCostGroupData(0)!.IapProduct is { ProductCategoryEnum: EProductCategory.Nonconsumable } lasting)
            _store.Owned[lasting.Item!.ProductId] = DateTime.MaxValue;
        _store.Pay();
        Assert.True(isBought, $"{id}");
    }

    /// <summary>
    /// Joins balances, rights and purchase counts into one string, so that a single comparison
    /// covers them and a failure shows which part differs.
    /// </summary>
    private static string Has() =>
        string.Join(
            ", ",
            Gems,
            EggCollectManager.IsEggCollectorActiveInField(1),
            User.NoAds,
            RVNoAdsManager.IsSkipAllAds,
            RVSkipTicketManager.IsActive,
            RVCostViewProvider.GetCurrentAmount(),
            SaveDataManager.GetData<BattlePassSaveData>()!.IsPurchased(0),
            CurrencyManager.GetCurrencyAmount(ECurrencyType.Key_Platinum),
            string.Join("/", s_bought.Select(static id => ShopManager.GetRegisteredProduct(id)!.NumberOfPurchased))
        );

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AllThatWasPaidForIsOnTheOtherDeviceOnce(bool isRestoredFirst)
    {
        LinkPhone();
        foreach (var id in s_bought)
            Buy(id);
        Restore();
        Stage.Play(1);
        var has = Has();
        Quit();

        Start("tablet");
        if (isRestoredFirst)
            Restore();
        TakeOverOnTablet();
        // The first pass checks the game just taken over, the second the same game after another
        // start, where a repeated Restore may add nothing.
        for (var start = 0; start < 2; start++)
        {
            Restore();
            Stage.Play(1);
            Assert.Equal(has, Has());
            Start("tablet");
        }
    }
}
