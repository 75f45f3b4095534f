using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class PageTests : ChapterFixture
{
    private static readonly Action[] s_all =
    [
        static () => AllyManagementManager.ShowView(),
        static () => AllyStatueGradeManager.ShowStatueView(),
        static () => AllyTagManager.ShowView(),
        static () => PlayerStatsManager.TryShowStatsView(),
        static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal),
        TalentManager.ShowView,
        CodexManager.ShowCodexView,
        WorldMapManager.ShowWorldMap,
    ];

    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void FromEachPageThereIsAWayBack(int pressesAnywhere)
    {
        var random = new Random(1);
        foreach (var open in s_all)
        {
            open();
            Stage.Play(1);
            for (var i = 0; i < pressesAnywhere; i++)
            {
                Stage.Tap(new Vector2(random.NextSingle(), random.NextSingle()) * Interface.Size);
                Stage.Play(random.NextDouble() / 2);
            }
            Settle();
        }
        Assert.Empty(Stage.Errors);
    }

    /// <summary>Until the player has taken it. The shop opens where it lies.</summary>
    [Fact]
    public void TheShopCallsForItsFreeEgg()
    {
        UserManager.DEV_SetLevel(4);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.Shop);
        Settle();
        var shop = SceneObject.Find<BottomUIView>()!.GetButtonRectTransform(EIngameButtonType.Shop)!.Object.Get<IngameButtonMono>()!;
        Assert.True(shop.GuideHand!.ActiveSelf);
        var egg = ShopManager.GetFilteredProducts(EShopCategory.Egg_1)[0];
        ShopManager.TryBuyByProduct(egg, egg.Costs.First(static cost => cost.CurrencyTypeEnum == ECurrencyType.Free), EShopPurchaseLocation.Shop, static _ => { });
        Settle();
        SceneObject.Find<BottomUIView>()!.Refresh();
        Assert.Equal((false, ShopManager.IsValuePickTabOpen), (ShopManager.IsFreePlatinumEgg, shop.GuideHand.ActiveSelf));
    }
}
