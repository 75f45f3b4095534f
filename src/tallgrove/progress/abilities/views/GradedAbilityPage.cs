/*
 * Draws and runs the part of an ability page that deals with grades. The page turns a
 * Click_BuyGrade event into TryBuyGrade and a refresh. The view's Refresh then reads the grade
 * model from Context and hands it down: thumbnails for this grade and the next, and a progress
 * view that is either a bar or an offer with prices. A click travels the other way, through the
 * callback given in OnInit, so Init has to run before the upgrade button can do anything.
 */
namespace Tallgrove.Progress;

/// <summary>A tree that the dinosaur's grade opens. Above the list stand this grade and the next.</summary>
public abstract class GradedAbilityPage<TView> : AbilityPage<TView>
    where TView : GradedAbilityPageView
{
    protected override void OnEvent(EAbilityPageEvent eventType, object? param)
    {
        base.OnEvent(eventType, param);
        if (eventType != EAbilityPageEvent.Click_BuyGrade)
            return;
        // The result of the purchase is not looked at. The page is drawn again whether or not it
        // went through, so the view follows the model and not the click.
        Context.Grades?.TryBuyGrade();
        TryRefresh();
    }
}

public abstract class GradedAbilityPageView : AbilityPageView
{
    [Set]
    private Image IMG_Arrow = null!;

    [Set]
    private Label TMP_TierDescription = null!;

    /// <summary>Now, next, and the last one alone.</summary>
    [Set]
    private EquipmentThumbnailView _currEquipView = null!;

    [Set]
    private EquipmentThumbnailView _nextEquipView = null!;

    [Set]
    private EquipmentThumbnailView _maxTierEquipView = null!;

    [Set]
    private GradeProgressView _progressView = null!;

    protected override void OnInit(AbilityPageContext viewContext)
    {
        base.OnInit(viewContext);
        _progressView.Init(() => DoEvent(EAbilityPageEvent.Click_BuyGrade));
    }

    public override void Refresh()
    {
        base.Refresh();
        // Without a grade model the tier widgets are left exactly as they were; the base refresh
        // has already been done by then.
        if (Context.Grades?.GradeModel is { } model)
            RefreshTierView(model, Context.Grades);
    }

    private void RefreshTierView(AbilityGradeModel model, IAbilityGradeSystem grades)
    {
        // The top grade is found by asking whether the next one exists. At grade 3 with a grade 4,
        // the current and next thumbnails show 3 and 4 with the arrow between. If ExistLevel(4) is
        // false, those three go dark and the single max-tier thumbnail shows grade 3.
        var (grade, hasNext) = (model.GetCurrentLevel(), model.ExistLevel(model.GetCurrentLevel() + 1));
        _progressView.SetProgress(model);
        _currEquipView.Object.SetActive(hasNext);
        _nextEquipView.Object.SetActive(hasNext);
        IMG_Arrow.Object.SetActive(hasNext);
        _maxTierEquipView.Object.SetActive(!hasNext);
        (hasNext ? _currEquipView : _maxTierEquipView).SetThumbnailInfo(Context.Category, grade, isUpgrade: false);
        if (hasNext)
            _nextEquipView.SetThumbnailInfo(Context.Category, grade + 1, grades.CanGradeUp());
        TMP_TierDescription.Text = model.GetLocalizedDescription(grade);
    }

    /// <summary>
    /// The base page's button goes first. The grade button is offered to auto play if there is no
    /// such button and the model says that the currency suffices.
    /// </summary>
    public override Button? FindAutoPlayUpgradeButton() =>
        base.FindAutoPlayUpgradeButton().Alive()
        ?? (Context.Grades?.GradeModel?.CanLevelUpByCurrency() == true ? AutoPlayButtonUtil.FindReady(_progressView, "BTN_Upgrade") : null);
}

/// <summary>How many levels are left until the next grade. Full, the bar becomes a button with the grade's price.</summary>
public sealed partial class GradeProgressView : UIBase
{
    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private Animator _AMT_TierUpBTN = null!;

    [Set]
    private Sprite _normalFillSprtie = null!;

    [Set]
    private Sprite _upgradeFillSprtie = null!;

    [Set]
    private Sprite _enableUpgradeSprite = null!;

    [Set]
    private Sprite _disableUpgradeSprite = null!;

    /// <summary>
    /// Null until Init has run; a click before that does nothing.
    /// </summary>
    private Action? _onClickUpgrade;

    public void Init(Action onClickUpgrade) => _onClickUpgrade = onClickUpgrade;

    public void SetProgress(AbilityGradeModel model)
    {
        var (done, all, isOver) = (model.GetCurrentUpgradedLevel(), model.GetTotalMaxLevelByCurrLevel(), model.IsFullyUpgraded());
        // Being full is tested before the division below. With done 0 and all 0 the bar is full at
        // once and nothing is divided by zero.
        var isFull = isOver || done >= all;
        // Costs are the switch for the whole offer: null means a plain bar, anything else brings
        // the other fill, the button and the prices. A model that is fully upgraded has no next
        // price, so it is not asked for one.
        var costs = isFull && !isOver ? model.GetCostDatasByCurrLevel() : null;
        // With 7 of 10 the bar stands at 0.7. A negative count is drawn as an empty bar, though
        // the text below still prints the number as it is.
        _progressView.Progress = isFull ? 1 : Math.Max(done, 0) / (float)all;
        _progressView.Bar = costs is null ? _normalFillSprtie : _upgradeFillSprtie;
        TMP_TierUpgreadeProgress.Text = isOver ? LocaleKey.TIER_MAX.Locale() : $"{done} / {all}";
        GO_UpgradeBtn.SetActive(costs is not null);
        GO_Resource_Sub_Block.SetActive(costs is not null);
        if (costs is not null)
            ShowOffer(costs, model.CanLevelUpByCurrency());
    }

    private void ShowOffer(IReadOnlyList<GradeCostDef> costs, bool isAffordable)
    {
        ShowCost(costs, 0, IMG_Resource_Main, TMP_Price_Main);
        ShowCost(costs, 1, IMG_Resource_Sub, TMP_Price_Sub);
        IMG_Upgrade.Sprite = isAffordable ? _enableUpgradeSprite : _disableUpgradeSprite;
        _AMT_TierUpBTN.SetTrigger(isAffordable ? "Upgrade" : "Idle");
    }

    /// <summary>
    /// Fills the cost at one place of the list, or hides its icon and text. With a single cost,
    /// place 0 is shown and place 1 is hidden; the early return keeps the index inside the list.
    /// </summary>
    private static void ShowCost(IReadOnlyList<GradeCostDef> costs, int place, Image icon, Label price)
    {
        var isThere = place < costs.Count;
        icon.Object.SetActive(isThere);
        price.Object.SetActive(isThere);
        if (!isThere)
            return;
        icon.Sprite = CurrencyHelper.LoadThumbnail(costs[place].CostType);
        price.Text = CurrencyHelper.ToPriceText(costs[place].CostType, costs[place].CostValue);
    }

    /// <summary>
    /// Whichever button of this view is pressed, the same callback runs. Whether the price can be
    /// paid is not asked here.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onClickUpgrade?.Invoke();
}

/// <summary>How the dinosaur looks at a grade, with a star for each.</summary>
public sealed partial class EquipmentThumbnailView : UIBase
{
    private static readonly LogClassPrinter _logger = new("EquipmentThumbnailView", "34eb3d");

    [Set]
    private List<EquipmentStarElement> _stars = [];

    private SceneObject? _thumbnail;
    private string _thumbnailPath = "";

    /// <param name="isUpgrade">It can be had now.</param>
    public void SetThumbnailInfo(EAbilityCategory category, int tierLevel, bool isUpgrade)
    {
        // Without a path the call ends here, so the former picture, stars and yellow card all
        // remain.
        if (AbilityManager.GetGradeEquipmentDef(category, tierLevel) is not { ThumbnailPath: { Length: > 0 } path })
        {
            _logger.Error(nameof(SetThumbnailInfo), $"Equipment thumbnail path가 NULL입니다. {category} {tierLevel}");
            return;
        }
        // The path is remembered so that a refresh with the same picture does not copy it again.
        // If loading fails, the old picture and the old path both stay, and the next call tries
        // once more.
        if (path != _thumbnailPath && Assets.Load<SceneObject>(path).Exists(out var template))
        {
            _thumbnail.Alive()?.Destroy();
            (_thumbnail, _thumbnailPath) = (Templates.Copy(template, RTF_Thumbnail.Object), path);
        }
        // The index starts at 0, so grade 3 lights stars 0, 1 and 2 and turns the rest off.
        for (var i = 0; i < _stars.Count; i++)
            _stars[i].SetEnableStar(i < tierLevel);
        IMG_Card_Yellow.Enabled = isUpgrade;
    }
}

public sealed partial class EquipmentStarElement : UIBase
{
    [Set]
    private Sprite? _enableStarSprite = null;

    [Set]
    private Sprite? _disableStarSprite = null;

    /// <summary>Off, it shows its empty picture, or nothing if it has none.</summary>
    public void SetEnableStar(bool isEnable)
    {
        IMG_Star.Sprite = isEnable ? _enableStarSprite : _disableStarSprite;
        Object.SetActive(IMG_Star.Sprite is not null);
    }
}
