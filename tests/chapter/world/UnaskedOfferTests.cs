/*
 * Plays the chapter forward and checks which offer popups open by themselves and whether they come
 * a second time. A test first turns off damage and sets the player's level, then waits with Opens,
 * which steps frames until the wanted popup is active or the given minutes have run out. IsOpen
 * looks at the present moment alone. Player progress carries over between the steps of a test, so
 * their order matters.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class UnaskedOfferTests : ChapterFixture
{
    [Fact]
    public void ThePackOfANewLandOpensWithItAndOnce()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(6);
        Assert.True(Opens<ChapterPackOfferPopupView>(5));
        Settle();
        Assert.False(Opens<ChapterPackOfferPopupView>(20));
    }

    [Fact]
    public void TheChainOfGiftsOpensOnceADay()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(14);
        Assert.True(Opens<ChainOfferPopupView>(60));
        Stage.Play(1);
        Again();
        Assert.False(Opens<ChainOfferPopupView>(20));
    }

    /// <summary>Not over the page from which he comes.</summary>
    [Fact]
    public void TheFriendsPackOpensWhenHeComesAndOnce()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(14);
        Settle();
        // The friend is received twice by the same steps; the second round must stay quiet for the
        // whole minute that Opens waits.
        for (var i = 0; i < 2; i++)
        {
            ShopManager.ShowShop(null, EShopCategory.Unknown, "test");
            Stage.Play(1);
            RewardManager.Receive([new RewardInfo(ERewardType.Ally, 401, 1)], EEarnLocationType.free, null, showAllyPopup: false);
            Stage.Play(3);
            Assert.False(IsOpen<AllyPackOfferPopupView>());
            ShopManager.HideShop();
            Assert.Equal(i == 0, Opens<AllyPackOfferPopupView>(1));
            Settle();
        }
    }

    [Fact]
    public void ThePackOfTheNewestLandOpensWithAFurtherLevelAndOnce()
    {
        CharacterBase.DisableDamage();
        // One player climbs through three levels: 14 stays without an offer, 15 brings it, and 16
        // shows that it does not return.
        foreach (var (level, isOffered) in ((int, bool)[])[(14, false), (15, true), (16, false)])
        {
            UserManager.DEV_SetLevel(level);
            Assert.Equal(isOffered, Opens<ChapterPackOfferPopupView>(20));
            Settle();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoLeavesTheShopWithEmptyPawsMayHaveSomethingForAVideo(bool buys)
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(5);
        Settle();
        ShopManager.ShowShop(null, EShopCategory.Unknown, "test");
        Stage.Play(1);
        if (buys)
            ShopManager.TryBuyByProduct(
                ShopManager.GetProduct(201),
                ShopManager.GetProduct(201)!.GetCostGroupData(0),
                EShopPurchaseLocation.Shop,
                static _ => { }
            );
        ShopManager.HideShop();
        Stage.Play(3);
        Assert.Equal(!buys, IsOpen<ShopCloseRVPopupView>());
        if (buys)
            return;
        var meat = ECurrencyType.Meat.GetCurrency();
        SceneObject
            .Find<ShopCloseRVPopupView>()!
            .Object.GetAllInChildren<RVCostView>()
            .First()
            .Object.GetAllInChildren<Button>()
            .First()
            .Press();
        Stage.Play(1);
        // The test decides when the video ends. Meat was read before the press, so the gain
        // checked below covers the whole way from button to reward.
        video.End!(true);
        Stage.Play(2);
        Assert.True(ECurrencyType.Meat.GetCurrency() > meat);
    }

    private static bool IsOpen<TView>()
        where TView : SceneComponent => SceneObject.Find<TView>() is { IsActiveAndEnabled: true };

    private bool Opens<TView>(double minutes)
        where TView : SceneComponent
    {
        // Taps.GoOn runs after the check has failed, so a popup that has just opened is returned
        // before a tap could close it. For 20 minutes the end lies 1200 beyond the present
        // Time.Real.
        for (var end = Time.Real + minutes * 60; Time.Real < end; Taps.GoOn())
        {
            Stage.Frame(0.3f);
            if (IsOpen<TView>())
                return true;
        }
        return false;
    }
}
