/*
 * Shows the price of a building and runs the gauge that opens free and ad-paid ones. PurchasePlace
 * calls Init, then SetFill for what was paid before, and UpdateUI for each amount that lands.
 * While Init has a currency set, the view listens to its balance and colours the price by whether
 * the player can pay the rest. SetProgress and ReduceProgress only choose a direction; OnUpdate
 * moves the gauge and tells OnFillAmountFull at the top. Release ends the listening.
 */
namespace Tallgrove.World;

/// <summary>What lies on the ground where something can be built: what it is, what is still to pay, and how full it is.</summary>
public sealed partial class PurchasePlaceView : UIBase
{
    private const float FILL_TIME = 1.5f;

    [Set]
    private SceneObject? _panel_Cost = null;

    [Set]
    private SceneObject? _panel_Free = null;

    [Set]
    private Colour _enoughCostColor = new(0, 1, 0);

    [Set]
    private Colour _defaultCostColor = Colour.White;

    [Set]
    private string _prefix = "";

    private ECurrencyType _currencyType = ECurrencyType.Unknown;
    private int _remainCost;
    private int _ownedAmount;

    /// <summary>Where the gauge is going: 1 up, -1 down, 0 nowhere.</summary>
    private int _way;

    public event Action? OnFillAmountFull;

    public void Init(string iconPath, EBuildingCostType costType, int costParam, int costAmount)
    {
        // Drops the listener of an earlier Init, which would otherwise stay registered beside the
        // new one.
        Release();
        if (iconPath.Length > 0 && Assets.Load<Sprite>(iconPath) is { } icon)
            IMG_Icon_Building.Sprite = icon;
        _panel_Cost.Alive()?.SetActive(costType == EBuildingCostType.Currency);
        _panel_Free.Alive()?.SetActive(costType == EBuildingCostType.Free);
        // The currency stays Unknown after the Release above, so the next Release has no listener
        // to take off.
        if (costType != EBuildingCostType.Currency)
            return;
        (_currencyType, _remainCost) = ((ECurrencyType)costParam, costAmount);
        IMG_Icon_Currency.Sprite = CurrencyHelper.LoadThumbnail(_currencyType);
        CurrencyManager.AddOnChangeListener(_currencyType, OnChangeBalance);
        // Called once by hand, so that the colour is right before the balance first changes.
        OnChangeBalance(_currencyType, CurrencyManager.GetCurrencyAmount(_currencyType));
    }

    public void Release()
    {
        if (_currencyType != ECurrencyType.Unknown)
            CurrencyManager.RemoveOnChangeListener(_currencyType, OnChangeBalance);
        (_currencyType, _way) = (ECurrencyType.Unknown, 0);
    }

    /// <summary>What an earlier game left of the price.</summary>
    public void SetFill(int remainingCost, int costAmount)
    {
        // With 40 left of 100, UpdateUI gets 60 and the gauge stands at 0.6. With nothing left the
        // view stays as it is.
        if (costAmount <= 0)
            IMG_Fill.FillAmount = 0;
        else if (remainingCost > costAmount)
            Log.Warning("[PurchasePlaceView - SetFill] 필요한 재화가 총 수량보다 많습니다.");
        else if (remainingCost > 0)
            UpdateUI(costAmount - remainingCost, costAmount);
    }

    public void UpdateUI(int paid, int costAmount)
    {
        IMG_Fill.FillAmount = costAmount > 0 ? Math.Clamp((float)paid / costAmount, 0, 1) : 0;
        _remainCost = Math.Max(costAmount - paid, 0);
        TMP_CostAmount.Text = _prefix + _remainCost.ToStringWithUnit();
        // The balance is the same but the rest to pay is smaller, so the colour may have to
        // change.
        OnChangeBalance(_currencyType, _ownedAmount);
    }

    /// <summary>Somebody stands there.</summary>
    public void SetProgress() => _way = 1;

    /// <summary>Nobody does any more.</summary>
    public void ReduceProgress() => _way = -1;

    protected override void OnDestroy() => Release();

    protected override void OnUpdate()
    {
        if (_way == 0)
            return;
        // A full run from 0 to 1 takes FILL_TIME seconds; from 0.5 upward it takes half of that.
        IMG_Fill.FillAmount = Math.Clamp(IMG_Fill.FillAmount + _way * Time.Delta / FILL_TIME, 0, 1);
        if (IMG_Fill.FillAmount is > 0 and < 1)
            return;
        var isFull = _way > 0;
        // Cleared before the listeners are told, so the gauge tells them once per run.
        _way = 0;
        if (isFull)
            Guard.TellAll(OnFillAmountFull);
    }

    private void OnChangeBalance(ECurrencyType type, int balance)
    {
        _ownedAmount = balance;
        // A balance equal to the rest is enough.
        TMP_CostAmount.Colour = balance < _remainCost ? _defaultCostColor : _enoughCostColor;
    }
}
