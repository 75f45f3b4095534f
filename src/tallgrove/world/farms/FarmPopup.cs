/*
 * Shows one farm and turns the player's presses into calls by farm ID. FarmManager sets PopupData
 * before showing; TryRefresh hands the farm to FarmPopupView, which listens to its OnUpdate until
 * Forget. A press goes from a part of the view through DoEvent to OnEvent and on to a context
 * action. The manager answers a successful deed with ChangeOnLevelUp or ChangeOnUpgrade, then
 * RefreshBuyBtns, and these draw only while a farm is showing. For autoplay, ReadyButton names the
 * next button to press.
 */
namespace Tallgrove.World;

/// <summary>One farm: its stars, what lies in the barn, and what makes it grow faster.</summary>
public sealed class FarmPopup
    : PopupBase<FarmPopup.PopupContext, FarmPopupView, PopupViewEmptyContext, FarmPopupView.EEvent, FarmPopup.PopupData>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action<int>? OnLevelUp { get; set; }
        public Action<int>? OnCollect { get; set; }
        public Action<int, EFarmUpgradeType>? OnUpgrade { get; set; }
        public Action? OnShowTabView { get; set; }
    }

    public sealed class PopupData : IPopupData
    {
        /// <summary>
        /// Has to be set before the popup is shown or refreshed. While it is null, TryRefresh
        /// returns false and events are dropped.
        /// </summary>
        public FarmInstance? FarmInstance { get; set; }

        public void Clear() => FarmInstance = null;
    }

    /// <summary>A good farm has more in a moment: whoever plays by himself would never leave.</summary>
    private bool _hasCollected;

    protected override string ViewPrefabPath => "Farm/FarmPopupView";
    /// <summary>
    /// When the page has nothing more to press, autoplay gets the close button of the tab strip,
    /// and so leaves.
    /// </summary>
    protected override Button? ReadyButton =>
        View.Exists() && View.FindAutoPlayButton(mayCollect: !_hasCollected).Exists(out var button)
            ? button
            : FarmManager.FindAutoPlayCloseButton();

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.FarmInstance is not { } farm)
            return false;
        View.SetView(farm);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim)
    {
        _hasCollected = false;
        // Leads to FarmManager.ShowTabView, which needs Data.FarmInstance to be set already.
        Guard.TellAll(Context.OnShowTabView);
    }

    protected override void OnHide(bool skipAnim)
    {
        // The farm lives on after the popup hides, so the view must stop listening or it would go
        // on drawing unseen.
        View.Forget();
        base.OnHide(skipAnim);
    }

    public void RefreshBuyBtns() => Draw(static view => view.RefreshBuyBtns());

    public void ChangeOnLevelUp() => Draw(static view => view.ChangeOnLevelUp());

    public void ChangeOnUpgrade(EFarmUpgradeType type) => Draw(view => view.ChangeOnUpgrade(type));

    public int GetSortingOrder() => View.SortingOrder;

    protected override void OnEvent(FarmPopupView.EEvent eventType, object? param)
    {
        if (Data.FarmInstance is not { } farm)
            return;
        switch (eventType)
        {
            case FarmPopupView.EEvent.Click_Close:
                Hide();
                break;
            case FarmPopupView.EEvent.Touch_TearUp:
                Context.OnLevelUp?.Invoke(farm.ID);
                break;
            case FarmPopupView.EEvent.Touch_Collect:
                // Noted before the harvest is tried, so autoplay does not press again even if the
                // farm refuses.
                _hasCollected = true;
                Context.OnCollect?.Invoke(farm.ID);
                break;
            case FarmPopupView.EEvent.Touch_IncreaseValueUpgrade:
                Context.OnUpgrade?.Invoke(farm.ID, EFarmUpgradeType.IncreaseValuePerSec);
                break;
            case FarmPopupView.EEvent.Touch_MaxValueUpgrade:
                Context.OnUpgrade?.Invoke(farm.ID, EFarmUpgradeType.MaxValue);
                break;
        }
    }

    /// <summary>
    /// The manager calls these methods without asking whether the page is open, so the check stands
    /// here.
    /// </summary>
    private void Draw(Action<FarmPopupView> draw)
    {
        if (IsShowing && View.Exists() && Data.FarmInstance is not null)
            draw(View);
    }
}

public sealed partial class FarmPopupView : PopupViewBase<PopupViewEmptyContext, FarmPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Touch_TearUp = 2,
        Touch_Collect = 3,
        Touch_IncreaseValueUpgrade = 4,
        Touch_MaxValueUpgrade = 5,
    }

    /// <summary>What the player pays with there, and gets.</summary>
    private static readonly Dictionary<ECurrencyType, ECurrencyType[]> s_counters = new()
    {
        [ECurrencyType.Meat] = [ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.Gem],
        [ECurrencyType.Amber] = [ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.EvolutionStone],
        [ECurrencyType.EvolutionStone] = [ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.EvolutionStone],
        [ECurrencyType.MutantMeat] = [ECurrencyType.MutantMeat, ECurrencyType.Amber, ECurrencyType.Gem],
    };

    /// <summary>
    /// The order decides between equal prices: OrderBy is stable, so the first one here wins.
    /// </summary>
    private static readonly EFarmUpgradeType[] s_upgrades = [EFarmUpgradeType.IncreaseValuePerSec, EFarmUpgradeType.MaxValue];

    [Set]
    private FarmUpgradeElement _increaseValueElement = null!;

    [Set]
    private FarmUpgradeElement _maxValueElement = null!;

    [Set]
    private FarmTierView _tierView = null!;

    [Set]
    private FarmCollectView _collectView = null!;

    [Set]
    private List<CurrencyHUD> _currencyHUDList = [];

    /// <summary>
    /// Not null exactly while UpdateFarm is subscribed to it. SetView and Forget keep the two
    /// together.
    /// </summary>
    private FarmInstance? _data;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _tierView.Init(() => DoEvent(EEvent.Touch_TearUp));
        _collectView.Init(() => DoEvent(EEvent.Touch_Collect));
        _increaseValueElement.Init(() => DoEvent(EEvent.Touch_IncreaseValueUpgrade));
        _maxValueElement.Init(() => DoEvent(EEvent.Touch_MaxValueUpgrade));
    }

    public void SetView(FarmInstance farm)
    {
        // Lets go of the farm before, which would otherwise keep drawing into this page. It also
        // keeps a second call with the same farm from subscribing twice.
        Forget();
        // Set before the drawing below, since DrawElement and RefreshBuyBtns return at once
        // without it.
        _data = farm;
        farm.OnUpdate += UpdateFarm;
        _tierView.SetView(farm);
        _tierView.Refresh();
        _collectView.SetView(farm);
        DrawElements(playEffect: false);
        RefreshBuyBtns();
        var counters = s_counters.GetValueOrDefault(farm.CurrencyType, []);
        for (var i = 0; i < _currencyHUDList.Count; i++)
        {
            // A currency missing from the table gives an empty list and hides every counter. With
            // three currencies and four counters, the fourth is hidden.
            _currencyHUDList[i].Object.SetActive(i < counters.Length);
            if (i < counters.Length)
                _currencyHUDList[i].SetCurrencyType(counters[i]);
        }
    }

    public void Forget()
    {
        if (_data is not null)
            _data.OnUpdate -= UpdateFarm;
        _data = null;
    }

    public void RefreshBuyBtns()
    {
        if (_data is not { } farm)
            return;
        _tierView.RefreshBuyBtns();
        _increaseValueElement.Refresh(CanBuy(farm, EFarmUpgradeType.IncreaseValuePerSec));
        _maxValueElement.Refresh(CanBuy(farm, EFarmUpgradeType.MaxValue));
    }

    public void ChangeOnLevelUp()
    {
        // Only the bar and prices change now. The stars keep the old level until the clip started
        // below calls PlayStarAnim, so a full Refresh here would give the new star away too soon.
        _tierView.SetUpgradeProgress();
        DrawElements(playEffect: true);
        _tierView.PlayLevelUpAnimation();
    }

    public void ChangeOnUpgrade(EFarmUpgradeType type)
    {
        _tierView.ChangeOnUpgrade();
        DrawElement(type, playEffect: true);
    }

    /// <summary>The harvest first, then the cheaper of two upgrades, then the next star.</summary>
    public Button? FindAutoPlayButton(bool mayCollect)
    {
        if (_data is not { } farm)
            return null;
        if (mayCollect && AutoPlayButtonUtil.FindReady(_collectView, "BTN_Collect").Exists(out var harvest))
            return harvest;
        // Only upgrades that can be paid in a farm currency count, so autoplay spends no gems on
        // them. Amounts are compared as bare numbers, whatever their currency: 50 amber goes
        // before 300 meat. With no candidate the result is None, and the star is tried.
        var cheapest = s_upgrades
            .Where(type => CanBuy(farm, type) && FarmManager.IsAutoPlayFarmCurrency(farm.NextUpgradeCost(type).Type))
            .OrderBy(type => farm.NextUpgradeCost(type).Amount)
            .FirstOrDefault(EFarmUpgradeType.None);
        if (cheapest != EFarmUpgradeType.None)
        {
            var element = cheapest == EFarmUpgradeType.MaxValue ? _maxValueElement : _increaseValueElement;
            // Once an upgrade is chosen its button is the answer, ready or not; the star is not
            // tried in its place.
            return AutoPlayButtonUtil.FindReady(element, "BTN_Buy");
        }
        return FarmManager.CanLevelUp(farm) ? AutoPlayButtonUtil.FindReady(_tierView, "BTN_LevelUp") : null;
    }

    /// <summary>
    /// Covers a view destroyed without having been hidden, which the farm's event would otherwise
    /// still hold.
    /// </summary>
    protected override void OnDestroy() => Forget();

    private void UpdateFarm(double stored, int capacity, float fill)
    {
        _collectView.SetProgress(stored, capacity, fill);
        // Prices are checked again at each report of the farm, since the purse can change while
        // the page is open.
        RefreshBuyBtns();
    }

    private void DrawElements(bool playEffect)
    {
        DrawElement(EFarmUpgradeType.IncreaseValuePerSec, playEffect);
        DrawElement(EFarmUpgradeType.MaxValue, playEffect);
    }

    /// <summary>Harvests are told by the minute. Those of amber and stones are small and need their decimals.</summary>
    private void DrawElement(EFarmUpgradeType type, bool playEffect)
    {
        if (_data is not { } farm)
            return;
        var isIncome = type == EFarmUpgradeType.IncreaseValuePerSec;
        // The two currencies form one pattern, so isIncome applies to both. An amber income of 0.5
        // is written 0.500, while an amber barn of 250 stays 250.
        var format = isIncome && farm.CurrencyType is ECurrencyType.Amber or ECurrencyType.EvolutionStone ? "N3" : "0";
        (isIncome ? _increaseValueElement : _maxValueElement).Set(
            farm,
            type,
            farm.GetUpgradeStat(type),
            farm.NextUpgradeValue(type) * (isIncome ? FloatExtension.MIN : 1),
            format,
            playEffect
        );
    }

    /// <summary>
    /// The var pattern matches any value and serves only to name the cost. HasNextUpgrade stands
    /// first, so no price is asked for a finished upgrade.
    /// </summary>
    private static bool CanBuy(IFarmViewData farm, EFarmUpgradeType type) =>
        farm.HasNextUpgrade(type) && farm.NextUpgradeCost(type) is var cost && CurrencyManager.CanAffordCost(cost.Type, cost.Amount);
}
