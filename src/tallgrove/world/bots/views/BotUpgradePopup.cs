/*
 * Shows the upgrades on sale, grouped by helper category, and passes clicks to the caller.
 * TryRefresh hands the purchase function and the abilities to the view, each category picks and
 * orders its own rows, and a cell draws one ability. A click runs the purchase function, whose
 * answer decides sound and effect. Refresh then redraws the same rows from their data objects,
 * while ShowUpgradeResult counts from the current value to the next and so belongs before the
 * level changes.
 */
namespace Tallgrove.World;

/// <summary>The helper shop.</summary>
public sealed class BotUpgradePopup
    : PopupBase<
        BotUpgradePopup.PopupContext,
        BotUpgradePopupView,
        PopupViewEmptyContext,
        BotUpgradePopupView.EEventType,
        BotUpgradePopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public Func<EBotAbilityType, bool>? OnClickUpgrade { get; set; }
        public IReadOnlyCollection<IBotAbilityViewData> Abilities { get; set; } = [];

        public void Clear() => (OnClickUpgrade, Abilities) = (null, []);
    }

    protected override string ViewPrefabPath => "Bot/Prefabs/BotUpgradePopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// Without a purchase function the popup has not been given its data, so nothing is drawn.
    /// </summary>
    public override bool TryRefresh()
    {
        if (Data.OnClickUpgrade is not { } upgrade)
            return false;
        View.SetView(upgrade, Data.Abilities);
        return true;
    }

    protected override void OnShow(bool skipAnim) => EventCollector.AddEventCount(EGlobalEventType.Bot_UpgradePopup_Show);

    /// <summary>
    /// Closing is the one event the view has, so the type is not looked at.
    /// </summary>
    protected override void OnEvent(BotUpgradePopupView.EEventType eventType, object? param) => Hide();

    public void Refresh() => Draw(static view => view.Refresh());

    /// <summary>Before the level rises.</summary>
    public void ShowUpgradeResult(IBotAbilityViewData ability) => Draw(view => view.ShowUpgradeResult(ability));

    public void ScrollAbilityCellToTop(EBotAbilityType type) => Draw(view => view.ScrollAbilityCellToTop(type));

    public OnboardingInfo? GetOnboardingInfo(EBotAbilityType type) => IsShowing ? View.Alive()?.GetOnboardingInfo(type) : null;

    /// <summary>
    /// Calls that come while the popup is hidden or its view is gone are quietly ignored.
    /// </summary>
    private void Draw(Action<BotUpgradePopupView> draw)
    {
        if (IsShowing && View.Exists())
            draw(View);
    }
}

public sealed partial class BotUpgradePopupView : ScalingPopupView<PopupViewEmptyContext, BotUpgradePopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
    }

    private const float SCROLL_TIME = 0.3f;
    private const float LEAF_DELAY = 0.15f;

    private static readonly Curve s_scroll = EaseUtil.ToAnimationCurve(EaseType.QuadOut, 5);

    [Set]
    private List<BotAbilityCategoryView> _abilityCategoryViews = [];

    [Set]
    private BotUpgradeResultView _botUpgradeResultView = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    private Routine? _coScroll;

    protected override void OnInit(PopupViewEmptyContext viewContext) => LocaleHelper.Localize(TMP_Title, LocaleKey.BOT_SHOP);

    public override System.Collections.IEnumerator Co_Appear()
    {
        // Started before the base animation, because the code after that yield would wait until it
        // has ended.
        LeafDecoAni.ShowAll(_leafDecoAnis, SHOW_PLAY_TIME + LEAF_DELAY);
        yield return base.Co_Appear();
    }

    /// <summary>
    /// Each category gets the full list and filters it by itself.
    /// </summary>
    public void SetView(Func<EBotAbilityType, bool> onClickUpgrade, IReadOnlyCollection<IBotAbilityViewData> abilities)
    {
        foreach (var category in _abilityCategoryViews)
            category.SetView(onClickUpgrade, abilities);
    }

    public void Refresh()
    {
        foreach (var category in _abilityCategoryViews)
            category.Refresh();
    }

    public void ShowUpgradeResult(IBotAbilityViewData ability) => _botUpgradeResultView.Show(ability);

    /// <summary>As far as the list goes.</summary>
    public void ScrollAbilityCellToTop(EBotAbilityType type)
    {
        // The part of the content that does not fit into the viewport, and so the distance the
        // list can scroll.
        var hidden = RTF_ScrollContent.Height - SR_ScrollRect.Viewport!.Height;
        // Leaves when everything fits, which also keeps the division below from a zero. The
        // category found here is sure to hold the cell, as TopOf needs it.
        if (hidden <= 0 || !_abilityCategoryViews.Find(view => view.Find(type).Exists()).Exists(out var category))
            return;
        var start = SR_ScrollRect.NormalisedPosition;
        // Position 1 is the top and 0 the bottom. With 400 hidden, a row 100 below the top gives 1
        // - 0.25 = 0.75; one 700 below is capped at 1 and gives 0, the end of the list.
        var end = 1 - Math.Min((RTF_ScrollContent.Bounds.Top - category.TopOf(type)) / hidden, 1);
        // The routine is kept in _coScroll, where GetOnboardingInfo sees whether it still runs.
        // Only Y moves; X stays as it was.
        this.SwapCoroutine(
            ref _coScroll,
            ViewUtil.Run(
                SCROLL_TIME,
                share => SR_ScrollRect.NormalisedPosition = start with { Y = float.Lerp(start.Y, end, share) },
                s_scroll
            )
        );
    }

    /// <summary>None while the list glides.</summary>
    public OnboardingInfo? GetOnboardingInfo(EBotAbilityType type)
    {
        // The button is still moving, so a pointer to it would miss; the caller has to ask again.
        if (_coScroll is { IsOver: false })
            return null;
        var cells = _abilityCategoryViews.Select(category => category.Find(type));
        return cells.FirstOrDefault(static cell => cell.Exists()).Alive()?.GetOnboardingInfo();
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEventType.Click_Close);
}

/// <summary>One kind of helper, and all that can be bought for it.</summary>
public sealed partial class BotAbilityCategoryView : UIBase
{
    [Set]
    private EBotAbilityCategory _category = EBotAbilityCategory.Unknown;

    [Set]
    private string _titleKey = "";

    [Set]
    private Sprite _portrait = null!;

    [Set]
    private BotAbilityCellView _cell = null!;

    private Rows<BotAbilityCellView> _abilityCellViews = null!;

    protected override void OnCreate()
    {
        // Has to exist before SetView, Refresh or Find, which all go through these rows.
        _abilityCellViews = new Rows<BotAbilityCellView>(_cell, Object);
        IMG_Portrait.Sprite = _portrait;
        LocaleHelper.Localize(TMP_Title, _titleKey);
    }

    /// <summary>
    /// Keeps the abilities of this category and sorts them by Order, so the caller's order does not
    /// matter.
    /// </summary>
    public void SetView(Func<EBotAbilityType, bool> onClickUpgrade, IReadOnlyCollection<IBotAbilityViewData> abilities) =>
        _abilityCellViews.Show(
            abilities.Where(ability => ability.CategoryType == _category).OrderBy(static ability => ability.Order),
            (cell, ability) => cell.SetView(onClickUpgrade, ability)
        );

    public void Refresh()
    {
        foreach (var cell in _abilityCellViews.Shown)
            cell.Refresh();
    }

    /// <summary>
    /// Looks among the rows now shown; null when this category does not have the type.
    /// </summary>
    public BotAbilityCellView? Find(EBotAbilityType type) => _abilityCellViews.Shown.FirstOrDefault(cell => cell.Type == type);

    /// <summary>The title belongs to the first row.</summary>
    public float TopOf(EBotAbilityType type) =>
        (_abilityCellViews.Shown[0].Type == type ? this : (UIBase)Find(type)!).Object.Rect!.Bounds.Top;
}

/// <summary>What an upgrade gives now and next, and what it costs.</summary>
public sealed partial class BotAbilityCellView : UpgradeRow
{
    private static readonly Colour s_enough = Colour.Parse("#30261F");
    private static readonly Colour s_tooLittle = Colour.Parse("#EE4648");

    [Set]
    private CurrencyView _subCostCurrencyView = null!;

    private Func<EBotAbilityType, bool>? _onClickUpgrade;
    private IBotAbilityViewData? _data;

    /// <summary>
    /// Unknown until SetView has given the cell its data.
    /// </summary>
    public EBotAbilityType Type => _data?.Type ?? EBotAbilityType.Unknown;

    /// <summary>
    /// The button itself stays silent, because OnButtonEvent picks the sound by the outcome.
    /// </summary>
    protected override void OnCreate() => BTN_Buy.Sound = AudioHelper.SILENT_BUTTON;

    public void SetView(Func<EBotAbilityType, bool> onClickUpgrade, IBotAbilityViewData data)
    {
        (_onClickUpgrade, _data) = (onClickUpgrade, data);
        // An effect still playing from before must not carry over to the new data.
        OffEffect();
        Refresh();
    }

    public void Refresh()
    {
        if (_data is not { } data)
            return;
        // At the top level there is no next value and no price, and the button cannot buy.
        var (hasNext, isActivated) = (data.CurLevel < data.MaxLevel, data.GetIsActivated());
        (TMP_Title.Text, TMP_Desc.Text, IMG_Icon.Sprite) = (data.Title, data.Desc, data.Thumbnail);
        TMP_Level.Text = $"{LocaleKey.ABILITY_LEVEL.Locale()} {data.CurLevel} / {data.MaxLevel}";
        ShowValues(TextOf(data.ValueUnit, data.CurValue), hasNext ? TextOf(data.ValueUnit, data.NextValue) : null);
        // Three cases: no price at the top level, the first cost when it is above 0, and otherwise
        // the word for free.
        if (!hasNext)
            ShowPrice(null, null);
        else if (data.CostAmount_1 > 0)
            ShowPrice(CurrencyHelper.LoadThumbnail(data.CostType_1), CurrencyHelper.ToPriceText(data.CostType_1, data.CostAmount_1));
        else
            ShowPrice(null, LocaleKey.FREE.Locale());
        SetPriceColour(data.IsCurrencyEnough_1 ? Colour.White : s_tooLittle);
        // Both currencies have to suffice, though the main price is coloured by the first alone.
        ShowCanBuy(hasNext && data is { IsCurrencyEnough_1: true, IsCurrencyEnough_2: true });
        BTN_Buy.Object.SetActive(isActivated);
        GO_Locked.SetActive(!isActivated);

        // The second price needs a next level, an activated ability, a known currency and an
        // amount above 0. Otherwise its view is hidden and left unfilled.
        var hasSubCost = hasNext && isActivated && data.CostType_2 != ECurrencyType.Unknown && data.CostAmount_2 > 0;
        _subCostCurrencyView.Object.SetActive(hasSubCost);
        if (!hasSubCost)
            return;
        _subCostCurrencyView.SetPrice(data.CostType_2, data.CostAmount_2);
        _subCostCurrencyView.SetTextColor(data.IsCurrencyEnough_2 ? s_enough : s_tooLittle);
    }

    public OnboardingInfo GetOnboardingInfo() => new(BTN_Buy);

    public override void OnButtonEvent(Button button)
    {
        // Comparing with true makes a missing function count as a refused purchase, which gets the
        // ordinary click sound and no effect.
        var isBetter = _onClickUpgrade?.Invoke(Type) == true;
        AudioHelper.PlaySFX(isBetter ? SoundData.upgrade_0 : SoundData.Button_Click);
        if (isBetter)
            PlayUpgradeEffect();
    }

    /// <summary>
    /// A percent value is a share: 1.25 becomes 125%. Other units are printed as they are, so 2.5
    /// keeps its fraction.
    /// </summary>
    internal static string TextOf(EValueUnit unit, float value) =>
        unit == EValueUnit.Percent ? $"{(int)MathF.Round(value * 100)}%" : $"{value}";
}

/// <summary>Counts an ability up to its new value.</summary>
public sealed partial class BotUpgradeResultView : ChangeBanner
{
    private const float PERCENT = 100;

    private string _unit = "";

    public void Show(IBotAbilityViewData ability)
    {
        // The factor brings shares to whole percents before the count starts: from 1.2 to 1.5 it
        // runs from 120 to 150. Other units are rounded as they stand.
        var (factor, unit) = ability.ValueUnit == EValueUnit.Percent ? (PERCENT, "%") : (1, "");
        (_unit, TMP_AbilityName.Text) = (unit, ability.Title);
        // The unit is set before this, because TextOf appends it to each number shown.
        Play(MathF.Round(ability.CurValue * factor), MathF.Round(ability.NextValue * factor));
    }

    /// <summary>
    /// Values between the two ends are rounded too, so the count shows whole numbers.
    /// </summary>
    protected override string TextOf(float value) => $"{MathF.Round(value)}{_unit}";

    protected override string TextOfChange(float change) => TextOf(change);
}
