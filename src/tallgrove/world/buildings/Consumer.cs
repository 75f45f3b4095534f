namespace Tallgrove.World;

/// <summary>
/// Pays for the player who stands still on a pad: first single pieces, then handfuls, so that any price is paid within
/// seconds.
/// </summary>
public sealed class Consumer : BehaviourBase
{
    private const float PURCHASE_DURATION = 1.5f;
    private const float PURCHASE_WAIT_DURATION = 0.2f;
    private const float PURCHASE_FIRST_INTERVAL = 0.2f;
    private const float PURCHASE_INTERVAL_DECREASE_RATE = 0.03f;
    private const float PURCHASE_MIN_INTERVAL = 0.03f;
    private const float PURCHASE_INTERVAL_AVERAGE_FACTOR = 0.5f;
    private const int PURCHASE_MIN_AMOUNT = 1;

    /// <summary>How many pieces would fly within the duration.</summary>
    private const float PIECES = PURCHASE_DURATION / ((PURCHASE_FIRST_INTERVAL + PURCHASE_MIN_INTERVAL) * PURCHASE_INTERVAL_AVERAGE_FACTOR);

    private static readonly int s_padLayer = Layers.Find("PurchasePlace");

    [Set]
    private SceneObject? _consumePoint = null;

    private PlayableCharacter? _player;
    private PurchasePlace? _currentPurchasePlace;
    private int _costAmount;
    private float _currentInterval;
    private double _lastConsumedItemAt;
    private double _startedAt;
    private double _nextPayAt;

    private ECurrencyType _analyticsCurrencyType = ECurrencyType.Unknown;
    private int _analyticsPreviousBalance;
    private int _analyticsPaidAmount;

    public bool IsPurchasing => _currentPurchasePlace.Exists();

    private bool CanPay => !_player!.IsMoving && FieldAttention.IsFree && InteractionHelper.CanInteract(IsNotConsuming);

    public void Init()
    {
        _player = Get<PlayableCharacter>();
        InteractionHelper.Register(IsNotConsuming);
    }

    public void Release()
    {
        ResetPurchaseState();
        InteractionHelper.Unregister(IsNotConsuming);
        _player = null;
    }

    public bool IsNotConsuming() => !IsPurchasing;

    protected override void OnTriggerStay(Collider own, Collider other)
    {
        if (
            other.Object.Layer != s_padLayer
            || !_player.Exists()
            || Time.Now - _lastConsumedItemAt < PURCHASE_MIN_INTERVAL
            || PurchasePlace.Identify(other) is not { } place
        )
            return;
        if (!InteractionHelper.CanInteract(IsNotConsuming))
            ResetPurchaseState();
        else if (place.CostType == EBuildingCostType.Free || place.CurrencyType == ECurrencyType.Ads)
            place.FillProgress();
        else if (place.CostType == EBuildingCostType.Currency && place != _currentPurchasePlace && CanPay)
            Begin(place);
    }

    protected override void OnTriggerExit(Collider own, Collider other)
    {
        if (other.Object.Layer != s_padLayer || PurchasePlace.Identify(other) is not { } place)
            return;
        if (place == _currentPurchasePlace)
            ResetPurchaseState();
        place.ReduceProgress();
    }

    protected override void OnDisable() => ResetPurchaseState();

    private void Begin(PurchasePlace place)
    {
        ResetPurchaseState();
        if (CurrencyManager.GetCurrencyAmount(place.CurrencyType) < 1 || place.RemainingCost < 1)
            return;
        _currentPurchasePlace = place;
        _costAmount = (int)MathF.Ceiling((place.FinalPaiedCost + place.RemainingCost) / PIECES);
        _currentInterval = PURCHASE_FIRST_INTERVAL;
        _startedAt = _nextPayAt = Time.Now + PURCHASE_WAIT_DURATION;
    }

    protected override void OnUpdate()
    {
        while (_currentPurchasePlace.Exists(out var place)) // several are due in a long frame
            if (place.RemainingCost < 1 || !CanPay)
                ResetPurchaseState();
            else if (Time.Now >= _nextPayAt)
                Pay(place);
            else
                return;
    }

    private void Pay(PurchasePlace place)
    {
        var currency = place.CurrencyType;
        var balance = CurrencyManager.GetCurrencyAmount(currency);
        var amount = Math.Min(Portion(), Math.Min(place.RemainingCost, balance));
        if (amount < 1)
        {
            IntervalToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale());
            ResetPurchaseState();
            return;
        }
        var item = currency.ConvertToIngameObjectType() is not EIngameObjectType.Unknown and var shape
            ? IngameObjectPool.Get<Item>(shape)
            : null;
        if (item.Exists())
        {
            item.Object.Position = (_consumePoint.Alive() ?? Object).Position;
            item.SetIsConsume(true);
        }
        if (_analyticsPaidAmount == 0)
            (_analyticsCurrencyType, _analyticsPreviousBalance) = (currency, balance);
        _analyticsPaidAmount += amount;
        CurrencyManager.UseWithoutEvent(currency, amount, isSaveImmediately: false); // saved together with what it has paid
        place.Push(item, amount);
        _lastConsumedItemAt = Time.Now;
        _currentInterval = MathF.Max(PURCHASE_MIN_INTERVAL, _currentInterval - PURCHASE_INTERVAL_DECREASE_RATE);
        _nextPayAt += _currentInterval;
    }

    private int Portion()
    {
        var share = Math.Clamp((float)(_nextPayAt - _startedAt) / PURCHASE_DURATION, 0, 1);
        return (int)MathF.Round(PURCHASE_MIN_AMOUNT + (_costAmount - PURCHASE_MIN_AMOUNT) * share * share);
    }

    /// <summary>What has left the purse goes on flying, and counts.</summary>
    private void ResetPurchaseState()
    {
        if (_analyticsPaidAmount > 0)
            AnalyticsHelper.Resource.SendEvent_CurUse_Building(_analyticsCurrencyType, _analyticsPreviousBalance, _analyticsPaidAmount);
        (_analyticsCurrencyType, _analyticsPreviousBalance, _analyticsPaidAmount) = (ECurrencyType.Unknown, 0, 0);
        (_currentPurchasePlace, _costAmount, _currentInterval) = (null, 0, 0);
    }
}
