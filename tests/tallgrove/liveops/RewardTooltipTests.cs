/*
 * Shows a reward tooltip for products placed at the left, middle and right of a page and checks
 * its text, height, sideways limits and arrow, or that it stays hidden when the product has no
 * name to tell.
 */
using System.Numerics;

namespace Tallgrove.Tests.LiveOps;

public sealed class RewardTooltipTests() : GameFixture(Load)
{
    private sealed record Item(EShopProductItemType ItemTypeEnum, int ItemId) : IShopProductItem
    {
        public int Id => 0;
        public int GroupId => 0;
        public int Amount => 1;
        public int Order => 0;
    }

    /// <summary>The bubble stands above the thing and within its page, and its tip points at the thing.</summary>
    [Theory]
    [InlineData(EShopProductItemType.Currency, (int)ECurrencyType.Gem, 10, LocaleKey.CURRENCY_GEM)]
    [InlineData(EShopProductItemType.Card_Ally, 101, 360, "ALLY_NAME_101")]
    [InlineData(EShopProductItemType.NoAds, 0, 710, LocaleKey.SHOP_NOADS)]
    [InlineData(EShopProductItemType.BattlePass, 1, 360, null)]
    public void AProductTellsWhatItHolds(EShopProductItemType type, int id, float x, string? name)
    {
        var page = new SceneObject("Page");
        page.Add<Canvas>();
        var thing = new SceneObject("Thing", page).Add<RectTransform>();
        (thing.SizeDelta, thing.Position) = (new Vector2(100, 80), new Vector2(x, 500));
        var tooltip = Templates.Copy(Assets.Load<RewardTooltip>("UI/RewardTooltip")!, page);
        tooltip.Hide();

        tooltip.Show(new Item(type, id), thing, page.Rect!);
        Assert.Equal(name is not null, tooltip.Object.ActiveSelf);
        if (name is null)
            return;
        Assert.Equal(name.Locale(), tooltip.TMP_DescBubbleItemName.Text);
        var bubble = tooltip.RTF_Self.Bounds;
        // The thing is 80 high and stands at 500, so its top edge lies at 500 + 40 = 540, where
        // the bubble begins.
        Assert.Equal(540, bubble.Y, 0.1);
        // With the thing at x 10 or 710 a centred bubble would leave the 720 wide page, so it is
        // pushed inward to keep about 10 free, while the arrow stays over the thing.
        Assert.InRange(bubble.X, 9.9, 720 - 9.9 - bubble.Width);
        Assert.Equal(x, tooltip.RTF_Arrow.Position.X, 0.1);
    }
}
