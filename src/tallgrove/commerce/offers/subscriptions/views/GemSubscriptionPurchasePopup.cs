/*
 * Shows the two monthly cards side by side with their prices, and passes a press on to the
 * manager. TryRefresh hands products and purchase callback to the view, which fills both cards,
 * writes the description and fits everything to the safe area. A card view locks itself, calls the
 * callback, and waits for the result before it unlocks and asks again whether the card runs.
 * Clicks on the popup's other buttons travel as events to OnEvent.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Sells the monthly cards.</summary>
public sealed class GemSubscriptionPurchasePopup
    : PopupBase<
        GemSubscriptionPurchasePopup.PopupContext,
        GemSubscriptionPurchasePopupView,
        PopupViewEmptyContext,
        GemSubscriptionPurchasePopupView.EEvent
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>The normal one, and the better one.</summary>
        public required IReadOnlyList<SubscriptionProduct> Products { get; init; }
        public required Action<SubscriptionProduct, Action<EBuyResult>> OnTrySubscribe { get; init; }
    }

    protected override string ViewPrefabPath => "Subscription/GemSubscriptionPurchasePopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        View.SetInfo(Context.Products, Context.OnTrySubscribe);
        return true;
    }

    protected override void OnEvent(GemSubscriptionPurchasePopupView.EEvent eventType, object? param)
    {
        // Anything but the two legal links closes the popup, None included.
        if (eventType == GemSubscriptionPurchasePopupView.EEvent.Click_TermsOfService)
            LegalDocumentHelper.OpenTermsOfService(App.Language);
        else if (eventType == GemSubscriptionPurchasePopupView.EEvent.Click_PrivacyPolicy)
            LegalDocumentHelper.OpenPrivacyPolicy(App.Language);
        else
            Hide();
    }
}

public sealed partial class GemSubscriptionPurchasePopupView : PopupViewBase<PopupViewEmptyContext, GemSubscriptionPurchasePopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_TermsOfService = 2,
        Click_PrivacyPolicy = 3,
    }

    /// <summary>
    /// Days counted into the total of the description; the limit for owed presents is a separate
    /// number in the manager.
    /// </summary>
    private const int MONTH_DAYS = 30;
    private const float MOST_SCALE = 0.9f;
    private const float SIDE = 48;
    private const float GAP = 52;
    private const float CARDS_MIDDLE = 0.595f;
    private const float CARDS_SHARE = 0.81f;
    private const float CARDS_MARGIN = 180;
    private const float WORDS_GAP = 90;
    private const float WORDS_MARGIN = 72 + 40;

    [Set]
    private GemSubscriptionPurchaseCardView _normalView = null!;

    [Set]
    private GemSubscriptionPurchaseCardView _superView = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private List<CanvasGroup> _canvasGroups = [];

    [Set]
    private List<CurrencyHUD> _hudList = [];

    [Set]
    private Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private float _showDirectingDuration = 0.25f;

    [Set]
    private float _maxDescriptionHeight = 300;

    [Set]
    private SimpleSafeArea _safeArea = null!;

    [Set]
    private LayoutElement _cardLayout = null!;

    [Set]
    private LayoutElement _descriptionLayout = null!;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        foreach (var counter in _hudList)
            counter.EnablePlusBtn(false);
        // The layout depends on the size of the safe area, so it is worked out again at each
        // refresh. OnRelease has to take the listener off.
        _safeArea.OnRefresh += RefreshContentLayout;
        PopupNumberFont.Apply(Object, Fonts.Latin);
    }

    protected override void OnRelease() => _safeArea.OnRefresh -= RefreshContentLayout;

    public void SetInfo(IReadOnlyList<SubscriptionProduct> products, Action<SubscriptionProduct, Action<EBuyResult>> onTrySubscribe)
    {
        // Needs at least two products, in the order in which the manager lists them.
        _normalView.Set(products[0], onTrySubscribe);
        _superView.Set(products[1], onTrySubscribe);
        // A card without a price gives null and OfType drops it, so only its own sentence is
        // missing.
        TMP_Desc.Text = string.Join(
            ' ',
            [
                .. new[]
                {
                    Describe(LocaleKey.GEM_SUBSCRIPTION_DESC_NORMAL, products[0]),
                    Describe(LocaleKey.GEM_SUBSCRIPTION_DESC_SUPER, products[1]),
                }.OfType<string>(),
                LocaleKey.GEM_SUBSCRIPTION_DESC_POLISH.Locale(),
            ]
        );
        RefreshContentLayout();
    }

    /// <returns>None while nobody knows the price.</returns>
    private static string? Describe(string key, SubscriptionProduct product)
    {
        if (GemSubscriptionManager.GetSubscribePriceText(product) is not { } price)
            return null;
        // Only the first currency counts. With 500 at once and 100 a day, the total is 500 + 100 *
        // 30 = 3500.
        var atOnce = product.ImmediateRewards.FirstOrDefault(static reward => reward.Currency is not null)?.Amount ?? 0;
        var daily = product.DailyReward?.Amount ?? 0;
        return key.Locale(price, atOnce + daily * MONTH_DAYS, atOnce, daily);
    }

    /// <summary>Both cards beside each other, as large as the window allows, and the words below.</summary>
    private void RefreshContentLayout()
    {
        var (window, card) = (_safeArea.SizeDelta, _normalView.Object.Rect!.Size);
        // The tightest of three limits wins: the fixed most, the width for two cards with their
        // gap, and the share of the height. For a window of 1080 by 1920 and a card of 480 by 900
        // these are 0.9, 1032 / 1012 = 1.02 and 1375.2 / 900 = 1.53, so 0.9 is taken. A window 720
        // wide gives 672 / 1012 = 0.66 instead.
        var scale = Math.Min(
            MOST_SCALE,
            Math.Min((window.X - SIDE) / (2 * card.X + GAP), (CARDS_SHARE * window.Y - CARDS_MARGIN) / card.Y)
        );
        _normalView.Object.LocalScale = _superView.Object.LocalScale = new Vector3(scale, scale, 1);
        var height = scale * card.Y;
        _cardLayout.Least = _cardLayout.Preferred = _cardLayout.Preferred with { Y = height };
        RTF_Words.OffsetMax = new Vector2(-SIDE, -WORDS_GAP - height / 2);
        // What remains below the cards for the words. In the example with scale 0.9 the cards are
        // 810 high, so 1142.4 - 90 - 405 - 112 = 535.4 is left and is cut to the most allowed, 300
        // by default. A negative rest becomes 0.
        var left = CARDS_MIDDLE * window.Y - WORDS_GAP - height / 2 - WORDS_MARGIN;
        _descriptionLayout.Preferred = _descriptionLayout.Preferred with { Y = Math.Clamp(left, 0, _maxDescriptionHeight) };
    }

    public override IEnumerator Co_Appear() =>
        PageEntrance.Co_Appear(RTF_Top, _canvasGroups, _leafDecoAnis, _curveShowDirecting, _showDirectingDuration);

    public override void AppearWithSkip() => PageEntrance.Set(RTF_Top, _canvasGroups, 1, 1);

    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickTermsOfService() => DoEvent(EEvent.Click_TermsOfService);

    public void OnClickPrivacyPolicy() => DoEvent(EEvent.Click_PrivacyPolicy);
}

/// <summary>One of the cards: what it brings, and its price.</summary>
public sealed partial class GemSubscriptionPurchaseCardView : UIBase
{
    [Set]
    private GemSubscriptionPurchaseCardView_BuffText _buffText = null!;

    /// <summary>
    /// Made at the first Set and used again at later ones.
    /// </summary>
    private Rows<GemSubscriptionPurchaseCardView_BuffText>? _buffs;
    private SubscriptionProduct? _product;
    private Action<SubscriptionProduct, Action<EBuyResult>>? _onTrySubscribe;
    /// <summary>
    /// Set from the press until the answer, so that a second press cannot start another purchase.
    /// </summary>
    private bool _lockedButtons;

    public void Set(SubscriptionProduct product, Action<SubscriptionProduct, Action<EBuyResult>> onTrySubscribe)
    {
        (_product, _onTrySubscribe) = (product, onTrySubscribe);
        // Hidden unless the setting is exactly 1; the fallback of 0 hides it too.
        CVG_NoAds.Object.SetActive(RemoteConfigCacher.GetInt(RemoteConfig.IS_ON, 0) == 1);
        (_buffs ??= new Rows<GemSubscriptionPurchaseCardView_BuffText>(_buffText, RTF_BgBuff.Object)).Show(
            product.ImmediateRewards.Select(static reward => reward.Buff).OfType<RewardBuffDef>(),
            static (row, buff) => row.SetText(buff.NameLocaleKey.Locale(), buff.RateValue)
        );
        Show(
            product.ImmediateRewards.FirstOrDefault(static reward => reward.Currency is not null),
            IMG_PurchaseReward,
            TMP_PurchaseRewardAmount
        );
        Show(product.DailyReward, IMG_DailyReward, TMP_DailyRewardAmount);
        TMP_Price.Text = GemSubscriptionManager.GetSubscribePriceText(product) is { } price
            ? $"{price}<size=27>/{LocaleKey.SUBSCRIPTION_MONTH.Locale()}</size>"
            : "-";
        RefreshPurchased();
    }

    private static void Show(SubscriptionRewardDef? reward, Image icon, Label amount)
    {
        // The picture comes from a currency alone. A missing reward leaves it empty and shows x0.
        icon.Sprite = reward?.Currency?.Thumbnail;
        amount.Text = $"x{reward?.Amount ?? 0}";
    }

    private void RefreshPurchased()
    {
        var isPurchased = GemSubscriptionManager.IsSubscribedInTier(_product!);
        GO_Purchased.SetActive(isPurchased);
        BTN_Buy.Object.SetActive(!isPurchased);
    }

    public override void OnButtonEvent(Button button)
    {
        if (_lockedButtons || _product is null)
            return;
        // Locked before the call, because TrySubscribe may answer at once, for example when the
        // card already runs; a lock set afterwards would stay.
        _lockedButtons = true;
        CurrencyHUD.SetSpreadPoint(button.Object.Position);
        SimpleLoading.ShowPartsOfScreen();
        _onTrySubscribe!(
            _product,
            result =>
            {
                _lockedButtons = false;
                SimpleLoading.HidePartsOfScreen();
                AudioHelper.PlaySFX(result == EBuyResult.Success ? SoundData.upgrade_0 : SoundData.Button_Click);
                // The answer may come after the view is gone. Only the card's own buttons are
                // skipped then; the loading screen is hidden in either case.
                if (!IsDestroyed)
                    RefreshPurchased();
            }
        );
    }
}

/// <summary>What grows with a monthly card.</summary>
public sealed partial class GemSubscriptionPurchaseCardView_BuffText : UIBase
{
    public void SetText(string name, float rate)
    {
        TMP_BuffName.Text = name;
        // The small addition keeps a rounding error from costing a whole percent: 28.999998
        // becomes 29.000998 and shows as 29, not 28. Real fractions are still cut, so 0.125 shows
        // as 12.
        TMP_BuffValue.Text = $"+{MathF.Floor(rate * 100 + 0.001f)}%";
    }
}
