/*
 * Sets up the views of the main screen in Init, connects them with the static helpers through
 * which other code reaches them, and lets go of them in Release. In between it mostly passes calls
 * on to the top, middle and bottom views and to the stick. Init hands its own methods to the
 * helpers as callbacks, so the same methods must be given back in Release, or the helpers would go
 * on calling a destroyed screen. The first loss of health takes a path of its own:
 * HPBarRevealPolicy decides in OnChangedHP whether the bar is revealed, and Show_DamageView stays
 * silent until that is done.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The main screen. It stays at the edges: the field belongs to the dinosaur.</summary>
public sealed partial class UIManager : UIBase
{
    [Set]
    private PanelJoypad _panelJoypad = null!;

    [Set]
    private TopUIView _topUIView = null!;

    [Set]
    private MiddleUIView _middleUIView = null!;

    [Set]
    private BottomUIView _bottomUIView = null!;

    [Set]
    private TextView _textView = null!;

    [Set]
    private DamageView _damageView = null!;

    [Set]
    private SpeechBubbleCanvas _speechBubbleCanvas = null!;

    [Set]
    private TreasureBoxIndicatorView _treasureBoxIndicatorView = null!;

    [Set]
    private IngameButtonMono _worldMapButton = null!;

    [Set]
    private Label _tmp_version = null!;

    /// <summary>
    /// Doubles as the sign that Init has run: null before it and again after Release.
    /// </summary>
    private HPBarRevealPolicy? _hpBarRevealPolicy;

    public MiddleUIView MiddleUIView => _middleUIView;
    public BottomUIView BottomUIView => _bottomUIView;
    public TextView TextView => _textView;
    public PanelJoypad Joypad => _panelJoypad;
    public TreasureBoxIndicatorView TreasureBoxIndicatorView => _treasureBoxIndicatorView;
    public SpeechBubbleCanvas SpeechBubbleCanvas => _speechBubbleCanvas;
    public SideMenuView SideMenuView => _topUIView.SideMenuView;

    /// <summary>Where earned things fly from.</summary>
    public Vector3 CurrencySpreadPoint => _middleUIView.SilderPos;

    /// <param name="onClickCurrencyInventory">Hears whether the list of currencies is open.</param>
    public void Init(
        IJoypadInputContext? context,
        Action? onClickOptionBtn = null,
        Action<bool>? onClickCurrencyInventory = null,
        Action? onClickCargoRVBtn = null
    )
    {
        CinematiceUIBridge.RegistActiveUIListener(SetActiveView);
        StageHelper.RegisterSetParentToTopUIView(SetParentToTopUIView);
        StageHelper.RegisterTopUIViewTF(_topUIView.Object);
        // SetActiveView is registered with two helpers, here and with CinematiceUIBridge above,
        // and has to be taken back from both.
        StageHelper.RegistSetVisibleMiddleUIView(SetActiveView);
        StageHelper.RegistSetVisibleIngameView(SetVisibleIngameView);
        StageHelper.RegistSetVisibleResourcesInfoView(SetVisibleResourcesInfoView);

        _panelJoypad.Init();
        _panelJoypad.TargetContext = context;
        _middleUIView.Init(onClickCargoRVBtn);
        // The spread point is a value read from the middle view at this moment; if the slider
        // moves later, the top view does not hear of it from here.
        _topUIView.Init(CurrencySpreadPoint, onClickOptionBtn, onClickCurrencyInventory);
        // Must exist before SetupHpBar, which is given its methods. A new policy comes with each
        // Init, and the bar's callbacks belong to that one.
        _hpBarRevealPolicy = new HPBarRevealPolicy();
        _topUIView.SetupHpBar(
            _hpBarRevealPolicy.IsRevealed,
            _hpBarRevealPolicy.MarkRevealed,
            _hpBarRevealPolicy.CancelRevealPending,
            OnRevealDamageVignette
        );
        _bottomUIView.Init();
        _speechBubbleCanvas.Init();
        _worldMapButton.Init(new IngameButtonMono.IngameButtonContext(WorldMapManager.ShowWorldMap, null, null, null));
        SpeechBubbleManager.SetCanvas(_speechBubbleCanvas);
        SideMenuManager.SetInitialSettings(SetHamburgerMode, SideMenuView);
        CurrencyHUD.OverrideDefaultSpreadPoint(CurrencySpreadPoint);
        CurrencyHUD.SetDefaultSpreadPoint();
        // The button's transform is looked up once, now, while the two lambdas ask the bottom view
        // each time they are called. An unlock that comes later is therefore noticed.
        TabViewManager.RegisterTabViewCinematic(
            EIngameButtonType.Cave,
            _bottomUIView.GetButtonRectTransform(EIngameButtonType.Cave),
            () => _bottomUIView.GetButtonIsUnlock(EIngameButtonType.Cave),
            () => _bottomUIView.PlayPressedAnimation(EIngameButtonType.Cave)
        );
        _tmp_version.Text = Application.Version;
    }

    /// <summary>
    /// Does nothing where no developer tools are running.
    /// </summary>
    public static void ShowCheatView() => DeveloperTools.Running?.ShowMenu();

    public void Release()
    {
        // OnDestroy calls this as well, so a second run, or one without Init, has to end here
        // before anything is released twice.
        if (_hpBarRevealPolicy is null)
            return;
        // Cleared before the rest, so that a call coming back into Release during the teardown
        // returns at once.
        _hpBarRevealPolicy = null;
        CinematiceUIBridge.UnregistActiveUIListener(SetActiveView);
        StageHelper.UnregistSetVisibleMiddleUIView(SetActiveView);
        StageHelper.UnregistSetVisibleIngameView(SetVisibleIngameView);
        StageHelper.UnregistSetVisibleResourcesInfoView(SetVisibleResourcesInfoView);
        TabViewManager.UnregisterTabViewCinematic(EIngameButtonType.Cave);
        SideMenuManager.ForgetView();
        SpeechBubbleManager.SetCanvas(null);
        _panelJoypad.Release();
        _topUIView.Release();
        _middleUIView.Release();
        _bottomUIView.Release();
        // The button may already be gone when the whole screen is being destroyed, hence Alive.
        _worldMapButton.Alive()?.Release();
        _speechBubbleCanvas.Release();
    }

    // ---- what is seen

    public void Show_InGameView()
    {
        Show_TopView();
        Show_MiddleUIView();
        Show_BottomUIView();
    }

    public void Hide_InGameView()
    {
        Hide_TopView();
        Hide_MiddleUIView();
        Hide_BottomUIView();
    }

    public void Show_TopView() => _topUIView.Show();

    public void Hide_TopView()
    {
        // The bar of health hears of it before the strip that holds it is hidden.
        _topUIView.OnHideHpBar();
        _topUIView.Hide();
    }

    public void Show_MiddleUIView() => _middleUIView.Show();

    public void Hide_MiddleUIView() => _middleUIView.Hide();

    public void Show_BottomUIView() => _bottomUIView.Show();

    public void Hide_BottomUIView() => _bottomUIView.Hide();

    /// <summary>All but the upper strip, whose buttons rest meanwhile.</summary>
    public void SetActiveView(bool isActive)
    {
        // The strip stays in sight here, so its buttons have to be switched off separately, and on
        // again with the same call.
        SetSideButtonClickEnabled(isActive);
        if (isActive)
        {
            Show_MiddleUIView();
            Show_BottomUIView();
            return;
        }
        Hide_MiddleUIView();
        Hide_BottomUIView();
    }

    /// <summary>
    /// Unlike SetActiveView this takes the upper strip along, and it does not call
    /// SetSideButtonClickEnabled.
    /// </summary>
    public void SetVisibleIngameView(bool isVisible)
    {
        if (isVisible)
            Show_InGameView();
        else
            Hide_InGameView();
    }

    public void SetVisibleResourcesInfoView(bool isVisible) => _middleUIView.SetResourcesInfoVisible(isVisible);

    public void RefreshBottomUIView() => _bottomUIView.Refresh();

    // ---- the stick

    public void SubscribeInputChanged(Action<bool> listener) => _panelJoypad.OnInputStateChanged += listener;

    /// <summary>
    /// Needs the very method that was subscribed; a lambda written anew would not match, and the
    /// old one would stay.
    /// </summary>
    public void UnsubscribeInputChanged(Action<bool> listener) => _panelJoypad.OnInputStateChanged -= listener;

    /// <summary>
    /// Taking it away during a hold ends the hold in the stick's next update, not in this call.
    /// </summary>
    public void EnableJoypad(bool isEnable) => _panelJoypad.Interactable = isEnable;

    /// <summary>
    /// Ends the hold at once but leaves the stick enabled, so the next touch steers again.
    /// </summary>
    public void CancelJoypadInput() => _panelJoypad.CancelInput();

    public void SetAutoHuntBadgeVisible(bool isVisible) => _middleUIView.ResourcesInfoView.AutoHuntBadge.SetVisible(isVisible);

    // ---- the upper strip

    public void OnChangedHP(HPData hpData)
    {
        _topUIView.UpdateHpBar(hpData);
        // The bar gets its new numbers first, and the cinematic then starts from startHP. Compared
        // with true because without a policy the result is null, and then nothing is revealed.
        if (_hpBarRevealPolicy?.TryReveal(hpData, out var startHP) == true)
            _topUIView.PlayHpBarRevealCinematic(startHP);
    }

    /// <summary>A bite that hurts. The very first one is told by the bar of health.</summary>
    public void Show_DamageView()
    {
        // Before the reveal the vignette comes from OnRevealDamageVignette, which Init gave to the
        // bar; showing it here too would play it twice for one bite. Without a policy the pattern
        // fails as well.
        if (_hpBarRevealPolicy is { IsRevealed: true })
            OnRevealDamageVignette();
    }

    public void ShowCurrencyInventory(List<CurrencyInventoryViewDef> datas) => _topUIView.ShowCurrencyInventory(datas);

    public void SetHamburgerMode(bool useHamburger) => _topUIView.SetHamburgerMode(useHamburger);

    public RectTransform GetHamburgerButtonRTF() => _topUIView.HamburgerButtonRTF;

    public void RefreshCurrencyButton(bool isShow, Vector3 spreadPoint) => _topUIView.RefreshCurrencyButton(isShow, spreadPoint);

    public void PlayCurrencyEffect(ECurrencyType currencyType, int count) => _topUIView.PlayCurrencyEffect(currencyType, count);

    public void SetSideButtonClickEnabled(bool isEnabled) => _topUIView.SetSideButtonClickEnabled(isEnabled);

    /// <summary>Behind all that is there.</summary>
    public void SetParentToTopUIView(SceneObject element)
    {
        element.SetParent(_topUIView.Object, keepPlace: false);
        element.SetAsFirstSibling();
    }

    protected override void OnDestroy() => Release();

    private void OnRevealDamageVignette()
    {
        // Both ways to the vignette end here, so this one check keeps it out of films.
        if (!StageHelper.DEV_IsFilmUiHideActive)
            _damageView.Show();
    }
}
