/*
 * Takes payment for one building and tells OnPurchased when it is complete. Init sets the price
 * and registers the pad under its collider, so that Identify and FindNear can find it. Each Push
 * books its amount in _reservePayCost and starts a flight; OnUpdate moves the flights, and Land
 * shifts the amount to _paiedCost. A currency price completes once enough has landed, while free
 * and ad pads complete when the gauge of PurchasePlaceView runs full. Both ways end in Complete.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>The pad on which the player pays for a building. What is taken counts at once, and shows when it has landed.</summary>
public sealed class PurchasePlace : BehaviourBase
{
    private const float LANDING_DEPTH = 0.5f;
    private const float PUSH_ASIDE = 2;
    private const float SMALLEST_SCALE = 0.7f;
    private const float LANDING_VOLUME = 1.5f;

    private struct Flight
    {
        public Item? Item;
        public int Amount;
        public float Elapsed;
        public Vector3 Start;
        public Vector3 Control;
        public Vector3 End;
        public Vector3 StartScale;
        public Quaternion StartTurn;
    }

    /// <summary>
    /// Init enters a pad and only OnDestroy takes it out. A released pad therefore still stands
    /// here, which is why FindNear also asks for _isInit.
    /// </summary>
    private static readonly Dictionary<Collider, PurchasePlace> _identifierDict = Restart.Emptied(
        new Dictionary<Collider, PurchasePlace>()
    );

    [Set]
    private WorldView? _view = null;

    [Set]
    private Collider? _col = null;

    /// <summary>Pieces fly beside the pad, not under it.</summary>
    [Set]
    private bool _anotherPushType = false;

    [Set]
    private float _consumeBezierHeightOffset = 2;

    [Set]
    private float _consumeTimeLength = 0.4f;

    [Set]
    private bool _useRandomBezierOffset = true;

    [Set]
    private Vector3 _randomBezierOffset_Min = default;

    [Set]
    private Vector3 _randomBezierOffset_Max = default;

    [Set]
    private Curve _consumeCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private readonly List<Flight> _flights = [];
    private string _iconPath = "";
    private int _costParam;
    private int _costAmount;
    /// <summary>
    /// What has landed. Only this decides whether a currency price is met.
    /// </summary>
    private int _paiedCost;
    /// <summary>
    /// What is still in the air. Landing moves an amount from here to _paiedCost, so their sum
    /// changes with a push and not with a landing.
    /// </summary>
    private int _reservePayCost;
    private bool _isInit;
    private bool _isPurchased;

    public event Action? OnPurchased;

    /// <summary>With what is still to pay.</summary>
    public event Action<int>? OnChangePaiedCost;

    public EBuildingCostType CostType { get; private set; } = EBuildingCostType.Unknown;
    /// <summary>
    /// _costParam is read as a currency only when the cost type is Currency; otherwise the answer
    /// is Unknown.
    /// </summary>
    public ECurrencyType CurrencyType => CostType == EBuildingCostType.Currency ? (ECurrencyType)_costParam : ECurrencyType.Unknown;

    /// <summary>What has not left the player's purse.</summary>
    public int RemainingCost => Math.Max(_costAmount - FinalPaiedCost, 0);
    /// <summary>
    /// With a price of 100, 30 landed and 20 flying this is 50, and RemainingCost is 50 too, though
    /// the view shows 70 to pay until the 20 land.
    /// </summary>
    public int FinalPaiedCost => _paiedCost + _reservePayCost;

    private PurchasePlaceView? View => _view.Alive()?.View as PurchasePlaceView;

    public static PurchasePlace? Identify(Collider? col) => col.Exists() ? _identifierDict.GetValueOrDefault(col).Alive() : null;

    /// <summary>One that is still to be paid.</summary>
    public static PurchasePlace? FindNear(Vector3 place, float distance)
    {
        // The first pad that fits is returned, not the closest. Squared lengths are compared,
        // which spares the root, and a pad at exactly the given distance is left out.
        foreach (var pad in _identifierDict.Values)
            if (
                pad is { IsDestroyed: false, _isInit: true }
                && Vector3.DistanceSquared(pad.Object.Position, place) < distance * distance
                && pad.Object.ActiveInHierarchy
            )
                return pad;
        return null;
    }

    /// <summary>
    /// Comes before SetCost, which reckons from the price set here and whose result this would put
    /// back to 0.
    /// </summary>
    public void Init(string iconPath, EBuildingCostType costType, int costParam, int costAmount)
    {
        if (_col.Exists())
            _identifierDict[_col] = this;
        (_iconPath, CostType, _costParam, _costAmount) = (iconPath, costType, costParam, costAmount);
        (_isInit, _isPurchased, _paiedCost) = (true, false, 0);
        Dress();
    }

    /// <summary>So much was still to pay when the game was closed.</summary>
    public void SetCost(int remainingCost)
    {
        // With a price of 100 and 40 still to pay, 60 count as landed.
        _paiedCost = _costAmount - remainingCost;
        View.Alive()?.SetFill(remainingCost, _costAmount);
    }

    public void Release()
    {
        // Stops the completion check in OnUpdate and the dressing in OnEnable. Flights already on
        // their way still land.
        _isInit = false;
        View.Alive()?.Release();
    }

    public void FillProgress() => View.Alive()?.SetProgress();

    public void ReduceProgress()
    {
        // Only here is the gauge a timer that may run back. For any other currency it shows what
        // has been paid.
        if (CostType == EBuildingCostType.Free || CurrencyType == ECurrencyType.Ads)
            View.Alive()?.ReduceProgress();
    }

    /// <param name="item">What flies. None: this currency has no shape, and is paid all the same.</param>
    public void Push(Item? item, int amount)
    {
        // A piece of the wrong kind goes back before anything is booked, so it pays nothing.
        if (item.Exists() && item.ItemType != CurrencyType.ConvertToAbsorbItemType())
        {
            Log.Warning($"[PurchasePlace - Push] Item({item.ItemType}) is invalid !");
            item.Return();
            return;
        }
        // Booked before the listeners are told, so that the remaining cost they get already leaves
        // this amount out.
        _reservePayCost += amount;
        Guard.TellAll(OnChangePaiedCost, RemainingCost);
        // Without an item the flight only waits its time, then counts like the others.
        _flights.Add(item.Exists() ? Throw(item, amount) : new Flight { Amount = amount });
    }

    /// <summary>Its zone was hidden, and comes again.</summary>
    protected override void OnEnable()
    {
        if (_isInit)
            Dress();
    }

    protected override void OnUpdate()
    {
        // Runs backwards, because removing a landed flight shifts only those behind it, which have
        // had their turn.
        for (var i = _flights.Count - 1; i >= 0; i--)
        {
            var flight = _flights[i];
            flight.Elapsed += Time.Delta;
            // Flight is a struct, so the list keeps the old time unless the changed copy is
            // written back.
            _flights[i] = flight;
            if (flight.Elapsed < _consumeTimeLength)
                Move(flight);
            else
            {
                _flights.RemoveAt(i);
                Land(flight);
            }
        }
        // Asks for landed money, not FinalPaiedCost, so the building does not open while the last
        // pieces are in the air. A price of 0 is met at the first update.
        if (_isInit && CostType == EBuildingCostType.Currency && CurrencyType != ECurrencyType.Ads && _paiedCost >= _costAmount)
            Complete();
    }

    /// <summary>Nobody sees them land.</summary>
    protected override void OnDisable()
    {
        // Settles every flight at once, so that no amount stays reserved while the pad is hidden.
        while (_flights.Count > 0)
        {
            var flight = _flights[^1];
            _flights.RemoveAt(_flights.Count - 1);
            Land(flight, isSeen: false);
        }
    }

    protected override void OnDestroy()
    {
        // Removes the entry only if it still leads to this pad; another one may have been
        // registered under the same collider since.
        if (_col is { } key && _identifierDict.GetValueOrDefault(key) == this)
            _identifierDict.Remove(key);
    }

    private void Dress()
    {
        if (!View.Exists(out var view))
            return;
        // Taken off before it is added, because Dress runs at Init and at each later enabling, and
        // one handler must remain.
        view.OnFillAmountFull -= Complete;
        view.OnFillAmountFull += Complete;
        view.Init(_iconPath, CostType, _costParam, _costAmount);
        // Follows view.Init, which starts again from the full price; this puts back what has been
        // paid.
        view.SetFill(RemainingCost, _costAmount);
    }

    private Flight Throw(Item item, int amount)
    {
        item.Get<LooseBody>()?.Stop();
        var thing = item.Object;
        thing.Rotation = Angles.ToRotation(new Vector3(Dice.Range(-180f, 180f), Dice.Range(-180f, 180f), Dice.Range(-180f, 180f)));
        thing.LocalScale = new Vector3(Dice.Range(SMALLEST_SCALE, 1f));
        var start = thing.Position;
        var end = _anotherPushType ? Object.Position + Vector3.UnitX * PUSH_ASIDE : Object.Position - Vector3.UnitY * LANDING_DEPTH;
        // The bend lies over the middle of the way, above the higher end: with heights 1 and -0.5
        // and an offset of 2 it is at height 3.
        var control = ((start + end) / 2) with { Y = MathF.Max(start.Y, end.Y) + _consumeBezierHeightOffset };
        if (_useRandomBezierOffset)
            control += RandomOffset(end - start);
        // Scale and turn are read after the random ones were set, so Move blends from what is seen
        // at the throw.
        return new Flight
        {
            Item = item,
            Amount = amount,
            Start = start,
            End = end,
            Control = control,
            StartScale = thing.LocalScale,
            StartTurn = thing.Rotation,
        };
    }

    /// <summary>To the side, up and along the way.</summary>
    private Vector3 RandomOffset(Vector3 way)
    {
        var along = way with { Y = 0 };
        // A way straight up or down has no direction on the ground, and normalizing it would
        // divide by almost zero. Only the upward part of the offset is then left.
        along = along.Length() < 1e-5f ? default : Vector3.Normalize(along);
        var (min, max) = (_randomBezierOffset_Min, _randomBezierOffset_Max);
        // The first term is the way turned a quarter: for a way along (1, 0, 0) the side is (0, 0,
        // -1).
        return new Vector3(along.Z, 0, -along.X) * Dice.Range(min.X, max.X)
            + Vector3.UnitY * Dice.Range(min.Y, max.Y)
            + along * Dice.Range(min.Z, max.Z);
    }

    private void Move(in Flight flight)
    {
        // A piece that is gone has nothing to move, but its flight runs on and its amount still
        // lands.
        if (!flight.Item.Exists())
            return;
        // Move is called only while Elapsed is below the length, so the length is above 0 here.
        // The curve may leave 0 to 1: position follows it there, scale is held within.
        var share = _consumeCurve.At(flight.Elapsed / _consumeTimeLength);
        var thing = flight.Item.Object;
        thing.Position = VectorExtensions.CalcBezier(flight.Start, flight.Control, flight.End, share);
        thing.Rotation = Quaternion.Slerp(flight.StartTurn, Object.Rotation, share);
        thing.LocalScale = Vector3.Lerp(flight.StartScale, Vector3.One, Math.Clamp(share, 0, 1));
    }

    private void Land(in Flight flight, bool isSeen = true)
    {
        if (isSeen)
        {
            HapticHelper.PlayOneshot(HapticPreset.LightImpact);
            AudioHelper.PlaySFX(SoundData.Absorb_Item, LANDING_VOLUME);
        }
        flight.Item.Alive()?.Return();
        _paiedCost += flight.Amount;
        _reservePayCost -= flight.Amount;
        View.Alive()?.UpdateUI(_paiedCost, _costAmount);
    }

    private void Complete()
    {
        // Landed money and the full gauge both lead here, and the flag lets a purchase be told
        // once until the next Init. View and object are put away before the listeners run.
        if (_isPurchased)
            return;
        _isPurchased = true;
        Release();
        Object.SetActive(false);
        Guard.TellAll(OnPurchased);
    }
}
