/*
 * Connects the game to an offerwall through an adapter and guards the calls that need a
 * connection. Initialize has to succeed first: it makes the adapter once, connects it and sets
 * _isInitialized, and until then the other requests log a warning and end without calling back.
 * The manager lives on a scene object of its own that outlasts scene changes, and it tells the
 * adapter when that object is switched on or off. The dummy adapter answers at once, with success
 * and a balance of zero.
 */
namespace Tallgrove.Ads;

/// <summary>A wall of offers of others, which pay in a currency of its own. Only its door stands.</summary>
public sealed class OfferwallManager : SceneComponent
{
    private static OfferwallManager? _instance;

    private IOfferwallAdapter? _adapter;
    private bool _isInitialized;

    public static OfferwallManager Instance
    {
        get
        {
            // Exists is asked instead of a plain null test because the field may still refer to a
            // scene object that has been destroyed; then a new one is made.
            if (_instance.Exists())
                return _instance;
            _instance = new SceneObject(nameof(OfferwallManager)).Add<OfferwallManager>();
            _instance.Object.KeepWhenScenesChange();
            return _instance;
        }
    }

    public bool IsConnected => _adapter?.IsConnected ?? false;
    public bool IsShowing => _adapter?.IsShowing ?? false;

    /// <summary>
    /// Forgets the reference without destroying the object; the next use of Instance makes another.
    /// </summary>
    static OfferwallManager() => Restart.Register(() => _instance = null);

    public static IOfferwallAdapter CreateAdapter() => new OfferwallAdapter.DummyAdapter();

    /// <param name="onConnectFailed">A number and what it means.</param>
    public void Initialize(Action? onConnectSuccess, Action<int, string>? onConnectFailed)
    {
        // A second call keeps the adapter and just connects again, with the callbacks of that
        // call.
        if (_adapter is null)
        {
            _adapter = CreateAdapter();
            // OnEnable does nothing while there is no adapter, so a new one is told here that it
            // is active. It is switched off first so that it starts from a known state.
            _adapter.OnDeactivate();
            _adapter.OnActivate();
        }
        _adapter.Initialize(
            () =>
            {
                // Set before the caller hears of it, so that onConnectSuccess may open the wall or
                // ask for the balance straight away.
                _isInitialized = true;
                onConnectSuccess?.Invoke();
            },
            onConnectFailed
        );
    }

    public void ShowOfferwall(string placementName, Action? onDismiss)
    {
        // When not ready, onDismiss is not called either; a caller that waits for it has to
        // connect first.
        if (IsReady())
            _adapter!.ShowOfferwall(placementName, () => onDismiss?.Invoke());
    }

    public void SetUserID(string userID, Action? onSuccess, Action<int, string>? onFailed)
    {
        if (IsReady())
            _adapter!.SetUserID(userID, onSuccess, onFailed);
    }

    /// <summary>Takes all that the player has earned there.</summary>
    /// <param name="onBalance">The currency and how much there was.</param>
    /// <param name="onSpendSuccess">What is left.</param>
    public void GetCurrencyBalance(Action<string, int>? onBalance, Action<string, int>? onSpendSuccess, Action<string>? onFailed)
    {
        // Two steps: ask for the balance, then spend the whole of it. onFailed serves both, so it
        // can also come after onBalance has already reported an amount.
        if (IsReady())
            _adapter!.GetCurrencyBalance(
                (name, balance) =>
                {
                    onBalance?.Invoke(name, balance);
                    // Nothing to spend at 0 or below, so success is reported straight away with
                    // that balance. With 25, onBalance gets 25, SpendCurrency is asked for 25, and
                    // onSpendSuccess then gets what the adapter reports.
                    if (balance < 1)
                        onSpendSuccess?.Invoke(name, balance);
                    else
                        _adapter.SpendCurrency(balance, onSpendSuccess, onFailed);
                },
                onFailed
            );
    }

    /// <summary>
    /// Reads the flag and not IsConnected, so a connection lost later does not close this gate.
    /// </summary>
    private bool IsReady()
    {
        if (!_isInitialized)
            Log.Warning("[OfferwallManager] Not initialized.");
        return _isInitialized;
    }

    /// <summary>
    /// The adapter is null until Initialize has run, hence the null test here and in OnDisable.
    /// </summary>
    protected override void OnEnable() => _adapter?.OnActivate();

    protected override void OnDisable() => _adapter?.OnDeactivate();
}

public interface IOfferwallAdapter
{
    bool IsConnected { get; }
    bool IsShowing { get; }
    void Initialize(Action? onConnectSuccess, Action<int, string>? onConnectFailed);
    void OnActivate();
    void OnDeactivate();
    void SetUserID(string userID, Action? onSuccess, Action<int, string>? onFailed);
    void ShowOfferwall(string placementName, Action? onDismiss);
    void GetCurrencyBalance(Action<string, int>? onSuccess, Action<string>? onFailed);
    void SpendCurrency(int amount, Action<string, int>? onSuccess, Action<string>? onFailed);
}

public static class OfferwallAdapter
{
    public sealed class DummyAdapter : IOfferwallAdapter
    {
        private const string CURRENCY = "DummyCurrency";

        public bool IsConnected { get; private set; }
        public bool IsShowing { get; private set; }

        /// <summary>
        /// Calls back before it returns, so the manager is ready as soon as its own Initialize
        /// ends.
        /// </summary>
        public void Initialize(Action? onConnectSuccess, Action<int, string>? onConnectFailed)
        {
            Log.Info("[DummyAdapter] Initialize");
            IsConnected = true;
            onConnectSuccess?.Invoke();
        }

        public void OnActivate() { }

        public void OnDeactivate() { }

        public void SetUserID(string userID, Action? onSuccess, Action<int, string>? onFailed)
        {
            Log.Info("[DummyAdapter] SetUserID");
            onSuccess?.Invoke();
        }

        public void ShowOfferwall(string placementName, Action? onDismiss)
        {
            Log.Info($"[DummyAdapter] ShowOfferwall : {placementName}");
            IsShowing = false;
            onDismiss?.Invoke();
        }

        public void GetCurrencyBalance(Action<string, int>? onSuccess, Action<string>? onFailed)
        {
            Log.Info("[DummyAdapter] GetCurrencyBalance");
            // A balance of 0 makes the manager report success itself, so through it SpendCurrency
            // is not reached with this adapter.
            onSuccess?.Invoke(CURRENCY, 0);
        }

        public void SpendCurrency(int amount, Action<string, int>? onSuccess, Action<string>? onFailed)
        {
            Log.Info($"[DummyAdapter] SpendCurrency amount:{amount}");
            onSuccess?.Invoke(CURRENCY, 0);
        }
    }
}
