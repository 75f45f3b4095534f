/*
 * Ties together the views along the top of the screen and passes calls on to them. Init prepares
 * most of them, while SetupHpBar separately starts the health bar and lays out the combat info to
 * match. Until the health bar is revealed the combat info borrows its height; when the bar's
 * cinematic nears its end it calls MoveCombatInfoDown, which slides the combat info to its own
 * place. The menu button's picture follows the open state of the side menu, also when that closes
 * by itself.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The strip at the upper edge: who the player is, and what he owns.</summary>
public sealed partial class TopUIView : UIBase
{
    private const float CombatInfoMoveDuration = 0.16f;

    [Set]
    private CanvasGroup _group = null!;

    [Set]
    private ExpHUD _expHUD = null!;

    [Set]
    private HPInfoView _hpInfoView = null!;

    [Set]
    private SideMenuView _sideMenuView = null!;

    [Set]
    private CurrencyInventoryView _currencyInventoryView = null!;

    [Set]
    private IngameButtonMono _currencyInventoryButton = null!;

    [Set]
    private CombatInfoView _combatInfoView = null!;

    [Set]
    private CurrencyHUD _gainTextCurrencyHUD = null!;

    [Set]
    private Image _HamburgerButton = null!;

    [Set]
    private Sprite? _hamburgerDefaultSprite = null;

    [Set]
    private Sprite? _hamburgerActiveSprite = null;

    private Action? _onClickOptionBtnEvent;
    private Routine? _coMoveCombatInfo;
    /// <summary>
    /// The combat info's own place, taken at the first layout and kept, since its current position
    /// may later be the borrowed one.
    /// </summary>
    private Vector2? _combatInfoPosition;

    public SideMenuView SideMenuView => _sideMenuView;
    public RectTransform HamburgerButtonRTF => BTN_Hamburger.Object.Rect!;

    /// <param name="hudStartPos">Where experience flies from.</param>
    /// <param name="onClickOptionBtn">None: there is nothing to set, and no button for it.</param>
    public void Init(Vector3 hudStartPos, Action? onClickOptionBtn, Action<bool>? onClickCurrencyInventory)
    {
        _expHUD.Init(hudStartPos);
        _currencyInventoryView.Init(onClickCurrencyInventory);
        _currencyInventoryButton.Init(new IngameButtonMono.IngameButtonContext(null, null, null, null));
        // Must be set before SetHamburgerMode below, which shows the settings button only if there
        // is an action for it.
        _onClickOptionBtnEvent = onClickOptionBtn;
        _sideMenuView.Hide();
        // The view calls UpdateHamburgerImage when it closes on a trigger, so the picture is right
        // without a press on the button.
        _sideMenuView.SetupCloseTriggers(HamburgerButtonRTF, UpdateHamburgerImage);
        _combatInfoView.Init();
        _gainTextCurrencyHUD.SetCanShowGainText(true);
        SetHamburgerMode(false);
    }

    public void SetupHpBar(bool isRevealed, Action? onRevealComplete, Action? onRevealCancelled, Action? onDamageVignette)
    {
        // MoveCombatInfoDown goes in as the approach listener, which the bar also calls when a
        // reveal is cut short or cannot be animated.
        _hpInfoView.Init(isRevealed, MoveCombatInfoDown, onRevealComplete, onRevealCancelled, onDamageVignette);
        LayoutCombatInfo(isRevealed);
    }

    public void UpdateHpBar(HPData hpData) => _hpInfoView.UpdateHP(hpData);

    /// <summary>
    /// UpdateHpBar has to pass on the loss first: the cinematic counts from startHP down to the
    /// health last received, and the damage shown is the difference.
    /// </summary>
    public void PlayHpBarRevealCinematic(int startHP) => _hpInfoView.PlayRevealCinematic(startHP);

    public void OnHideHpBar() => _hpInfoView.OnHide();

    public void Show() => _group.Show(true, true);

    public void Hide() => _group.Hide(false, false);

    /// <summary>One button that opens the side menu, or the one for the settings.</summary>
    public void SetHamburgerMode(bool useHamburger)
    {
        BTN_Option.Object.SetActive(!useHamburger && _onClickOptionBtnEvent is not null);
        BTN_Hamburger.Object.SetActive(useHamburger);
    }

    public void SetSideButtonClickEnabled(bool isEnabled)
    {
        // One flag covers the settings, the menu and the player stats buttons.
        BTN_Option.Interactable = BTN_Hamburger.Interactable = _combatInfoView.BTN_PlayerStats.Interactable = isEnabled;
        // With its button disabled the player could not close an open list there, so it is closed
        // here, and the picture follows through the close listener.
        if (!isEnabled)
            _sideMenuView.CloseByTrigger();
    }

    public void ShowCurrencyInventory(List<CurrencyInventoryViewDef> datas) => _currencyInventoryView.Show(datas);

    /// <summary>Without it the buttons beside it move up.</summary>
    public void RefreshCurrencyButton(bool isShow, Vector3 spreadPoint)
    {
        // The button and the inventory view each keep a state of their own, so both have to hear
        // the same flag.
        _currencyInventoryButton.SetManagedActive(isShow);
        _currencyInventoryView.SetCurrencyButtonState(isShow, spreadPoint);
    }

    public void PlayCurrencyEffect(ECurrencyType currencyType, int count) =>
        _currencyInventoryView.PlayCurrencyBtnEffect(currencyType, count);

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Option)
            Guard.TellAll(_onClickOptionBtnEvent);
        if (button != BTN_Hamburger)
            return;
        _sideMenuView.Toggle();
        // Must follow Toggle, because the picture is chosen from the new open state; Toggle itself
        // does not report a change.
        UpdateHamburgerImage();
    }

    public void Release()
    {
        _coMoveCombatInfo?.Stop();
        _sideMenuView.ReleaseCloseTriggers();
        _hpInfoView.Release();
        _currencyInventoryView.Release();
        _combatInfoView.Release();
        _currencyInventoryButton.Release();
        _onClickOptionBtnEvent = null;
    }

    private void UpdateHamburgerImage() =>
        _HamburgerButton.Sprite = _sideMenuView.IsOpen ? _hamburgerActiveSprite : _hamburgerDefaultSprite;

    /// <summary>The power stands where the health will be, until that comes.</summary>
    private void LayoutCombatInfo(bool isHpRevealed)
    {
        var rect = _combatInfoView.Object.Rect!;
        var own = _combatInfoPosition ??= rect.AnchoredPosition;
        // Only the height is borrowed, and it is the centres that are aligned: with the health
        // centre at -40 and this rect's centre 10 below its pivot, the pivot goes to -30.
        rect.AnchoredPosition = isHpRevealed ? own : own with { Y = _hpInfoView.HUDCenter.Y - rect.Rect.Centre.Y };
    }

    private void MoveCombatInfoDown()
    {
        // Before the first layout no place is known and nothing moves.
        if (_combatInfoPosition is not { } own)
            return;
        var rect = _combatInfoView.Object.Rect!;
        // Two slides at once would both write the position in each frame.
        _coMoveCombatInfo?.Stop();
        // An inactive view cannot run the slide, so the combat info jumps straight to its end
        // position.
        if (IsActiveAndEnabled)
            _coMoveCombatInfo = StartRoutine(Slide(rect, own));
        else
            rect.AnchoredPosition = own;
    }

    private static IEnumerator Slide(RectTransform rect, Vector2 to)
    {
        // There is no yield here, so this runs as soon as Slide is called and the start is
        // wherever the combat info stands then, even halfway through a stopped slide.
        var from = rect.AnchoredPosition;
        return ViewUtil.Run(CombatInfoMoveDuration, share => rect.AnchoredPosition = Vector2.Lerp(from, to, share), isScaled: true);
    }
}
