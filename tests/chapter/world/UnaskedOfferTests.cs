using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class UnaskedOfferTests : ChapterFixture
{
    /// <summary>Its land opens once in a life, so it waits for another moment if something else has just been shown, also when the game is closed meanwhile.</summary>
    [Theory]
    [InlineData(7, true)]
    [InlineData(8, false)] // he has gone on
    public void ThePackOfANewLandComesALittleLaterAndOnce(int level, bool comes)
    {
        CharacterBase.DisableDamage();
        UnaskedGate.CountShown();
        UserManager.DEV_SetLevel(6);
        Settle(static () => EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, 4));
        Assert.False(IsOpen<ChapterPackOfferPopupView>());
        UserManager.DEV_SetLevel(level);
        SaveDataManager.FlushAllDatas();
        Again();
        Assert.Equal(comes, Opens<ChapterPackOfferPopupView>(5));
        if (!comes)
            return;
        Settle();
        Assert.False(Opens<ChapterPackOfferPopupView>(20));
    }

    [Fact]
    public void TheChainOfGiftsOpensOnceADay()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(14);
        UnaskedGate.CountShown();
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.ChainOffer);
        Assert.True(Opens<ChainOfferPopupView>(60));
        Stage.Play(1);
        Again();
        Assert.False(Opens<ChainOfferPopupView>(20));
    }

    /// <summary>A friend comes once in a life, too.</summary>
    [Fact]
    public void TheFriendsPackComesALittleLaterAndOnce()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(14);
        UnaskedGate.CountShown();
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, 401, 1)], EEarnLocationType.free, null, showAllyPopup: false);
        Settle();
        Assert.False(IsOpen<AllyPackOfferPopupView>());
        Assert.True(Opens<AllyPackOfferPopupView>(40));
        Settle();
        RewardManager.Receive([new RewardInfo(ERewardType.Ally, 501, 1)], EEarnLocationType.free, null, showAllyPopup: false); // nobody wants to be sold something for each on the same day
        Assert.False(Opens<AllyPackOfferPopupView>(20));
        UserManager.AddPlayDay(2);
        SaveDataManager.FlushAllDatas();
        Again();
        CharacterBase.DisableDamage();
        Assert.True(Opens<AllyPackOfferPopupView>(20));
    }

    [Fact]
    public void ThePackOfTheNewestLandOpensOnceAfterAnUpgrade()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(15);
        Settle(static () => ZoneManager.GetUnlockSpecificZone(6) && !UnaskedGate.IsEnough);
        for (var i = 0; i < 2; i++)
        {
            EventCollector.AddEventCount(EGlobalEventType.ClosePopupAfterUpgrade);
            Assert.Equal(i == 0, Opens<ChapterPackOfferPopupView>(1));
            Settle();
            Forget();
        }
    }

    /// <summary>Newcomers are left alone, and so is whoever has bought something.</summary>
    [Theory]
    [InlineData(10, false, false)]
    [InlineData(11, true, false)]
    [InlineData(11, false, true)]
    public void WhoLeavesTheShopWithEmptyPawsMayHaveSomethingForAVideo(int level, bool buys, bool comes)
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(level);
        Settle();
        Forget();
        ShopManager.ShowShop(null, EShopCategory.Unknown, "test");
        Stage.Play(1);
        if (buys)
            ShopManager.TryBuyByProduct(ShopManager.GetProduct(201), ShopManager.GetProduct(201)!.GetCostGroupData(0), EShopPurchaseLocation.Shop, static _ => { });
        ShopManager.HideShop();
        Stage.Play(3);
        Assert.Equal(comes, IsOpen<ShopCloseRVPopupView>());
        if (!comes)
            return;
        var meat = ECurrencyType.Meat.GetCurrency();
        SceneObject.Find<ShopCloseRVPopupView>()!.Object.GetAllInChildren<RVCostView>().First().Object.GetAllInChildren<Button>().First().Press();
        Stage.Play(1);
        video.End!(true);
        Stage.Play(2);
        Assert.True(ECurrencyType.Meat.GetCurrency() > meat);
    }

    private static bool IsOpen<TView>() where TView : SceneComponent => SceneObject.Find<TView>() is { IsActiveAndEnabled: true };

    private bool Opens<TView>(double minutes) where TView : SceneComponent
    {
        for (var end = Time.Real + minutes * 60; Time.Real < end; Taps.GoOn())
        {
            Stage.Frame(0.3f);
            if (IsOpen<TView>())
                return true;
        }
        return false;
    }
}
