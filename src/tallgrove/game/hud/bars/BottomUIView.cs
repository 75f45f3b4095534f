/*
 * Keeps the shop and cave buttons of the main screen up to date and opens what lies behind them.
 * Init subscribes to the shop, the change of day, experience, currencies and the allies'
 * notifications, all of which end in Refresh, where the dots and the guiding hand are set.
 * Experience and currencies go through a ReservationUnit with a delay, the others refresh
 * directly. Release must follow Init, since these static sources would otherwise keep calling this
 * view.
 */
namespace Tallgrove.Game;

/// <summary>The ways into the shop and to the friends' cave. A button comes only when there is something behind it.</summary>
public sealed partial class BottomUIView : UIBase
{
    /// <summary>
    /// In seconds. Experience and currencies can change many times in a row, and the shop need not
    /// be checked for each.
    /// </summary>
    private const float REFRESH_INTERVAL = 0.5f;

    /// <summary>With them something in the shop may be had.</summary>
    private static readonly ECurrencyType[] s_currencies =
    [
        ECurrencyType.Meat,
        ECurrencyType.Amber,
        ECurrencyType.Gem,
        ECurrencyType.Key_Platinum,
        ECurrencyType.Key_Diamond,
        ECurrencyType.Key_Legendary,
        ECurrencyType.Key_Cosmic,
    ];

    [Set]
    private IngameButtonMono _shopButton = null!;

    [Set]
    private IngameButtonMono _caveButton = null!;

    private ReservationUnit? _reservationUnit;

    public void Init()
    {
        // Made before any listener is added, since the listeners for experience and currencies
        // reserve through it.
        _reservationUnit = new ReservationUnit(Refresh);
        Init(_shopButton);
        Init(_caveButton);
        if (_shopButton.Exists())
            ShopManager.RegistShopButtonParent(_shopButton.Object);
        ShopManager.RegistPostRefreshEventProduct(Refresh);
        DayChangeNotifier.Subscribe(Refresh);
        UserManager.OnChangedExp += CheckShopStateByExp;
        foreach (var currency in s_currencies)
            CurrencyManager.AddOnChangeListener(currency, CheckShopStateByCurrency);
        AllyManagementManager.EvtNotificationStateChanged += Refresh;
        // Asked only now: a cave that is unlocked after Init is not registered by this step.
        if (_caveButton.IsUnlock)
            AllyManagementManager.RegistStoneGuide(_caveButton.GetOnboardingInfo());
        // The sources tell only of changes, so the first state has to be fetched.
        Refresh();
    }

    public void Refresh()
    {
        if (_shopButton.Exists())
        {
            _shopButton.SetActiveRedDot(ShopManager.CheckEnableRedDot() || ShopManager.IsFirstShowProduct);
            _shopButton.SetActiveGuideHand(ShopManager.IsFreePlatinumEgg || ShopManager.IsValuePickTabOpen);
        }
        if (_caveButton.Exists())
            _caveButton.SetActiveRedDot(AllyManagementManager.ShouldShowNotification());
    }

    public void Show()
    {
        Object.SetActive(true);
        Refresh();
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>Where guides point.</summary>
    public RectTransform? GetButtonRectTransform(EIngameButtonType buttonType) => ButtonOf(buttonType).Alive()?.RectTransformSelf;

    /// <summary>
    /// False also for a type that has no button here, or whose button is gone.
    /// </summary>
    public bool GetButtonIsUnlock(EIngameButtonType buttonType) => ButtonOf(buttonType).Alive()?.IsUnlock ?? false;

    public void PlayPressedAnimation(EIngameButtonType buttonType) => ButtonOf(buttonType).Alive()?.PlayPressedAnimation();

    public void Release()
    {
        ShopManager.UnregistPostRefreshEventProduct(Refresh);
        DayChangeNotifier.Unsubscribe(Refresh);
        UserManager.OnChangedExp -= CheckShopStateByExp;
        // Walks the same list as Init, so a currency added there is both listened to and let go.
        foreach (var currency in s_currencies)
            CurrencyManager.RemoveOnChangeListener(currency, CheckShopStateByCurrency);
        AllyManagementManager.EvtNotificationStateChanged -= Refresh;
        _reservationUnit?.Release();
        _shopButton.Alive()?.Release();
        _caveButton.Alive()?.Release();
    }

    /// <summary>
    /// Both buttons share one handler, which tells them apart by the type it is given.
    /// </summary>
    private void Init(IngameButtonMono button) => button.Init(new IngameButtonMono.IngameButtonContext(null, null, null, OnButtonEvent));

    private IngameButtonMono? ButtonOf(EIngameButtonType type) =>
        type switch
        {
            EIngameButtonType.Shop => _shopButton,
            EIngameButtonType.Cave => _caveButton,
            _ => null,
        };

    private void OnButtonEvent(EIngameButtonType type)
    {
        // A free platinum egg leads straight to its shelf, Egg_1; otherwise no category is chosen.
        // Any type other than Shop opens the allies' view, so a third button needs a case of its
        // own.
        if (type == EIngameButtonType.Shop)
            ShopManager.ShowShop(null, ShopManager.IsFreePlatinumEgg ? EShopCategory.Egg_1 : EShopCategory.Unknown, "BottomUI");
        else
            AllyManagementManager.ShowView();
    }

    /// <summary>
    /// The amount does not matter, only that it changed: Refresh asks the shop itself.
    /// </summary>
    private void CheckShopStateByExp(int exp) => _reservationUnit?.Reserve(REFRESH_INTERVAL);

    private void CheckShopStateByCurrency(ECurrencyType type, int amount) => _reservationUnit?.Reserve(REFRESH_INTERVAL);
}
