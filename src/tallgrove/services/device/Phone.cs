namespace Tallgrove.Services;

public enum EConsentStatus
{
    Unknown = 0,
    NotRequired = 1,
    Required = 2,
    Obtained = 3,
}

/// <summary>A question that is ready to be asked.</summary>
/// <param name="dismissed">Once the player has answered: what went wrong, if anything did.</param>
public delegate void ConsentForm(Action<string?> dismissed);

/// <summary>Knows where players have to be asked what may be done with their data, and what they said.</summary>
public interface IConsentService
{
    EConsentStatus Status { get; }
    bool HasAgreed { get; }

    /// <summary>Forgets the answer.</summary>
    void Reset();

    /// <param name="isDeveloper">As if the player had to be asked.</param>
    /// <param name="done">What went wrong, if anything did.</param>
    void Update(bool isDeveloper, Action<string?> done);

    /// <param name="done">The question, or what went wrong.</param>
    void LoadForm(Action<ConsentForm?, string?> done);
}

/// <summary>Who this device and this player are. Empty: there is no answer.</summary>
public interface IIdentityService
{
    void CheckDependencies(Action<bool> done);
    void GetInstallationId(Action<string> done);
    void GetInstanceId(Action<string> done);
    void LogIn(Action<string> done);
    void GetAdvertisingId(Action<string> done) => done("");
}

public enum RemoteConfigResult
{
    Success,
    Failure,
    Throttled,
}

/// <summary>Values that the makers can change without a new build.</summary>
public interface IRemoteConfigService
{
    void Fetch(IReadOnlyDictionary<string, string> defaults, Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done);
}

/// <summary>
/// Takes what the game says about itself: properties of the player, lines for the crash log, events. A service that adds an id of its own
/// has to ask <see cref="IConsentService"/> first.
/// </summary>
public interface IReportService
{
    void SetProperty(string name, string value);
    void Write(string line);

    /// <summary>Reads the values before it comes back, and sends them when it can.</summary>
    void Send(string eventName, AnalyticsParamSet values) { }
}

/// <summary>A service that only has to come up.</summary>
public interface IPhoneService
{
    void Start(Action<bool> done);
}

public interface IAdvertService : IPhoneService
{
    bool IsInterstitialReady { get; }
    bool IsRewardedReady => false;

    /// <summary>Whether adverts may go by what is known about the player.</summary>
    void SetConsent(bool isGiven) { }

    /// <param name="done">On the main thread: whether the video was seen to its end.</param>
    void ShowRewarded(string placement, Action<bool> done) => done(false);

    /// <param name="done">On the main thread, when the player is back: whether one was shown.</param>
    void ShowInterstitial(string placement, Action<bool> done) => done(false);
}

/// <summary>Something that has been paid for.</summary>
/// <param name="Receipt">The store's proof. It never enters the log.</param>
public readonly record struct PaidOrder(string Id, string ProductId, string Receipt = "");

public enum EStoreProductType
{
    Consumable,
    Nonconsumable,
    Subscription,
}

/// <summary>What the store says of something that it sells.</summary>
/// <param name="CurrencyCode">Such as USD.</param>
/// <param name="PriceText">As the store writes it.</param>
/// <param name="Receipt">The player owns it, or is about to. What can be used up has none once it has been handed over.</param>
public sealed record StoreProduct(string Id, decimal Price, string CurrencyCode, string PriceText, string? Receipt = null);

/// <summary>A subscription as the store knows it. Times are UTC.</summary>
public sealed record StoreSubscriptionRecord(string ProductId, DateTime PurchaseDate, DateTime ExpireDate, bool IsExpired);

/// <summary>Sells for money.</summary>
public interface IPurchaseService : IPhoneService
{
    /// <summary>What the player has paid for and does not have yet, also from earlier runs.</summary>
    IReadOnlyList<PaidOrder> PaidOrders => [];

    /// <summary>All that the game sells, before it starts.</summary>
    void Register(IEnumerable<(string ProductId, EStoreProductType Type)> products) { }

    /// <summary>None: it does not sell that, or not now.</summary>
    StoreProduct? GetProduct(string productId) => null;

    /// <summary>None: the player has never had it.</summary>
    StoreSubscriptionRecord? GetSubscription(string productId) => null;

    /// <summary>Looks again what the player owns.</summary>
    /// <param name="done">On the main thread. Most stores know anyway, and say false.</param>
    void Restore(Action<bool> done) => done(false);

    /// <param name="done">On the main thread: whether it has been paid for. Then it is among the orders.</param>
    void Buy(string productId, Action<bool> done) => done(false);

    /// <summary>The player has it, and it is on the disk.</summary>
    void Finish(string orderId) { }
}

/// <summary>What the phone says while the game is closed.</summary>
public interface INotificationService : IPhoneService
{
    bool IsGranted => true;
    void RequestPermission() { }

    /// <param name="hours">For so long it is true. 0: it calls whoever is away, and means nothing to who is there.</param>
    /// <returns>Its id; less than 0 when it will not be shown.</returns>
    int Send(string title, string text, DateTime localTime, double hours = double.PositiveInfinity) => -1;

    void Cancel(int id) { }
    void CancelAll() { }
}

public enum GamesSignInResult
{
    Success,
    Canceled,
    Failed,
}

/// <summary>Knows the player in all games of the phone, and keeps the medals.</summary>
public interface IGamesService
{
    bool IsAuthenticated => false;
    string UserId => "";
    string UserName => "";

    /// <param name="isSilent">Without a question.</param>
    /// <param name="done">On the main thread, as all answers of the service.</param>
    void SignIn(bool isSilent, Action<GamesSignInResult> done) => done(GamesSignInResult.Failed);

    void UnlockAchievement(string id, Action<bool> done) => done(false);

    /// <summary>Never fewer than before.</summary>
    void SetStepsAtLeast(string id, int steps, Action<bool> done) => done(false);

    void ShowAchievements(Action done) => done();

    /// <param name="properties">Flags, numbers and texts.</param>
    void RecordEvent(string name, IReadOnlyDictionary<string, object> properties) { }
    void UploadEvents() { }
}

/// <summary>The store asks how the game is. It decides by itself whether it really does.</summary>
public interface IReviewService
{
    void Ask() { }
}

/// <summary>The services of the phone. Where nobody has put any, they answer at once and do nothing.</summary>
public static class Phone
{
    private sealed class NoService
        : IConsentService,
            IIdentityService,
            IRemoteConfigService,
            IReportService,
            IPurchaseService,
            IAdvertService,
            INotificationService,
            IGamesService,
            IReviewService,
            IAccountService,
            IDocumentService
    {
        public bool IsInterstitialReady => false;

        public EConsentStatus Status => EConsentStatus.NotRequired;
        public bool HasAgreed => true;

        public void Reset() { }

        public void Update(bool isDeveloper, Action<string?> done) => done(null);

        public void LoadForm(Action<ConsentForm?, string?> done) => done(null, "there is none");

        public void CheckDependencies(Action<bool> done) => done(true);

        public void GetInstallationId(Action<string> done) => done("");

        public void GetInstanceId(Action<string> done) => done("");

        public void LogIn(Action<string> done) => done("");

        public void Fetch(
            IReadOnlyDictionary<string, string> defaults,
            Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done
        ) => done(RemoteConfigResult.Success, new Dictionary<string, string>());

        public void SetProperty(string name, string value) { }

        public void Write(string line) { }

        public void Start(Action<bool> done) => done(true);
    }

    private static readonly NoService s_none = new();

    public static IConsentService Consent { get; set; } = s_none;
    public static IIdentityService Identity { get; set; } = s_none;
    public static IRemoteConfigService RemoteConfig { get; set; } = s_none;
    public static IReportService Reports { get; set; } = s_none;
    public static IPurchaseService Purchases { get; set; } = s_none;
    public static IAdvertService Adverts { get; set; } = s_none;
    public static INotificationService Notifications { get; set; } = s_none;
    public static IGamesService GameServices { get; set; } = s_none;
    public static IReviewService Reviews { get; set; } = s_none;
    public static IAccountService Account { get; set; } = s_none;
    public static IDocumentService Documents { get; set; } = s_none;

    /// <summary>A panel of the phone waits for the player: nothing else may run out of time meanwhile.</summary>
    public static bool IsAskingPlayer { get; set; }

    static Phone() =>
        Restart.Register(() =>
        {
            (Consent, Identity, RemoteConfig, Reports) = (s_none, s_none, s_none, s_none);
            (Purchases, Adverts, Notifications, GameServices, Reviews) = (s_none, s_none, s_none, s_none, s_none);
            (Account, Documents) = (s_none, s_none);
            IsAskingPlayer = false;
        });
}
