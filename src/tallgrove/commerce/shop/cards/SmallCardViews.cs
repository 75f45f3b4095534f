/*
 * These are three small pieces of the shop: a price in a game currency, a first-purchase bonus and
 * a category title. The first two only draw what their Refresh is given, by switching on the one
 * icon that fits and writing a text. The title also keeps time: Set stores the category, and a
 * countdown then runs for as long as the title is enabled, starting over when it ends.
 */
namespace Tallgrove.Commerce;

/// <summary>What something costs in a currency of the game, a key, a video or nothing.</summary>
public sealed partial class ShopProductCurrencyView : UIBase
{
    private sealed class IconInfo
    {
        [Set]
        public ECurrencyType CurrencyTypeEnum;

        [Set]
        public Image IconImage = null!;
    }

    [Set]
    private readonly HorizontalLayout? _layoutGroup = null;

    [Set]
    private readonly List<IconInfo> _iconInfos = [];

    /// <summary>
    /// Only keys show what the player holds against what is asked: with 2 held and a price of 5 the
    /// text is "2/5". Other currencies show the bare price.
    /// </summary>
    public void Refresh(IShopCostData cost) =>
        Refresh(
            cost.CurrencyTypeEnum,
            cost.CurrencyTypeEnum switch
            {
                ECurrencyType.Free => LocaleKey.SHOP_PRICE_FREE.Locale(),
                ECurrencyType.Key_Diamond or ECurrencyType.Key_Platinum or ECurrencyType.Key_Legendary or ECurrencyType.Key_Cosmic =>
                    $"{CurrencyManager.GetCurrencyAmount(cost.CurrencyTypeEnum)}/{cost.CurrencyValue}",
                _ => $"{cost.CurrencyValue}",
            }
        );

    public void Refresh(ECurrencyType currency, string price)
    {
        // A currency without an entry in the list leaves all icons off.
        foreach (var icon in _iconInfos)
            icon.IconImage.Object.SetActive(icon.CurrencyTypeEnum == currency);
        GO_IconBox.SetActive(currency != ECurrencyType.Free);
        TMP_Price.Text = price;
    }

    public void SetSpacing(float spacing) => _layoutGroup.Alive()?.Spacing = spacing;
}

/// <summary>What comes on top the first time.</summary>
public sealed partial class ShopFirstPurchaseView : UIBase
{
    private sealed class IconInfo
    {
        [Set]
        public EShopFirstPurchaseCategory FirstPurchaseTypeEnum;

        [Set]
        public Image IconImage = null!;

        /// <summary>
        /// May be absent, and then the icon shows without an amount.
        /// </summary>
        [Set]
        public Label? TMP_Amount = null;
    }

    [Set]
    private readonly List<IconInfo> _iconInfos = [];

    public void Refresh(EShopFirstPurchaseCategory category, int amount)
    {
        foreach (var icon in _iconInfos)
        {
            icon.IconImage.Object.SetActive(icon.FirstPurchaseTypeEnum == category);
            icon.TMP_Amount.Alive()?.Text = $"+{amount}";
        }
    }
}

/// <summary>The title above some products. Those of the week and month say how long they stay.</summary>
public sealed partial class ShopProductCategoryNameView : UIBase
{
    [Set]
    private readonly RectTransform _rtfSelf = null!;

    [Set]
    private readonly Animator? _titleAnimator = null;

    /// <summary>
    /// Kept because OnEnable restarts the countdown without being told the category again.
    /// </summary>
    private EShopCategory _category;
    private TimerToken? _countdown;

    public float ViewHeight => _rtfSelf.Height;

    public void Set(ShopProductCategoryDef category)
    {
        // Must come before CountDown, which reads it to choose the end.
        _category = category.Category;
        LocaleHelper.Localize(TMP_CategoryName, category.NameLocaleKey);
        CountDown();
    }

    /// <summary>Called by the clip that shows it.</summary>
    public void OnEndBubbleIntro() => _titleAnimator.Alive()?.Enabled = false;

    protected override void OnEnable() => CountDown();

    protected override void OnDisable() => GlobalTimer.Unsubscribe(_countdown);

    /// <summary>
    /// It is also its own end callback: when a week runs out, it reads the clock again and counts
    /// to the next one. Set and OnEnable both lead here, so the old subscription goes first, or two
    /// would write the same text.
    /// </summary>
    private void CountDown()
    {
        GlobalTimer.Unsubscribe(_countdown);
        // While disabled nothing is subscribed; OnEnable makes up for it.
        if (!IsActiveAndEnabled || !TMP_RemainTime.Exists(out var text))
            return;
        var now = DateTimeHelper.UtcNow;
        if (_category is EShopCategory.IAP_Weekly_Offer or EShopCategory.IAP_Monthly_Offer)
            _countdown = GlobalTimer.Subscribe(
                _category == EShopCategory.IAP_Weekly_Offer ? ShopPeriod.GetNextWeek(now) : ShopPeriod.GetNextMonth(now),
                left => text.Text = left.GetFormattedTime(),
                CountDown
            );
    }
}
