/*
 * Opens and closes a panel with one counter per currency, and lets gains fly to its button while
 * the panel is closed. A press on the button flips the open flag and tells the listener given to
 * Init, which has to call Show with the currencies to fill the panel. Show lays out the rows and
 * sizes the panel, which scrolls from seven rows on. OnUpdate watches for presses elsewhere,
 * closes the panel and tells the listener too. The latest view to be initialised is kept in a
 * static field, so that SetVisibility can reach it.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>
/// A button that opens the list of all other currencies; a press anywhere else closes it, for it covers the quests. What is gained while it
/// is closed flies to the button.
/// </summary>
public sealed partial class CurrencyInventoryView : UIBase
{
    private const int SCROLL_THRESHOLD = 7;
    private const float TOP_PADDING = 29;
    private const float BOTTOM_PADDING = 20;
    private const float LEFT_PADDING = 15;
    private const float RIGHT_PADDING = 15;
    private const float VIEWPORT_HEIGHT_OFFSET = 25;
    private const float ROOT_HEIGHT_OFFSET = 15;
    private const float EFFECT_ICON_RATIO = 3;

    private static CurrencyInventoryView? _instance;

    [Set]
    private RectTransform _rootRect = null!;

    [Set]
    private ScrollView _scrollRect = null!;

    [Set]
    private CurrencyHUD _currencyView = null!;

    [Set]
    private RectTransform _rtfContent = null!;

    [Set]
    private RectTransform _rtfViewport = null!;

    [Set]
    private float _viewPaddingY = 8;

    [Set]
    private float _viewPaddingX = 15;

    [Set]
    private int _minFxMaxCountPerObtain = 1;

    [Set]
    private int _maxFxMaxCountPerObtain = 30;

    [Set]
    private CurrencyEffector? _currencyEffector;

    [Set]
    private ClipPlayer? _iconAnim;

    /// <summary>Lies over all pages while something flies in, as that of a counter.</summary>
    [Set]
    private Canvas? _layer;

    private Rows<CurrencyHUD>? _rows;
    private Action<bool>? _onClickEvent;
    /// <summary>
    /// Says that the list counts as open, not that it is visible: SetVisibility can take the panel
    /// away without changing this.
    /// </summary>
    private bool _isShow;
    /// <summary>
    /// Show turns this off for good, so icons that arrive after the first opening no longer bounce
    /// the button or make a sound.
    /// </summary>
    private bool _useAbsorbEffect = true;
    private PressElsewhere _press;

    static CurrencyInventoryView() => Restart.Register(() => _instance = null);

    /// <summary>Takes an open list away for a while, or brings it back.</summary>
    public static void SetVisibility(bool isVisible)
    {
        if (_instance.Exists(out var panel) && panel._isShow)
            panel._rootRect.Object.SetActive(isVisible);
    }

    /// <param name="onClick">Hears whether the list is open now, and shows it then.</param>
    public void Init(Action<bool>? onClick)
    {
        (_instance, _onClickEvent) = (this, onClick);
        if (_currencyEffector.Exists())
            _currencyEffector.OnAbsorbParticle += OnAbsorbParticle;
        // Starts closed without telling the listener.
        Hide();
    }

    public void Release()
    {
        // A newer view may have taken the place already; releasing the older one must not remove
        // it.
        if (_instance == this)
            _instance = null;
        _onClickEvent = null;
        if (_currencyEffector.Exists())
            _currencyEffector.OnAbsorbParticle -= OnAbsorbParticle;
    }

    /// <param name="datas">In their order.</param>
    public void Show(List<CurrencyInventoryViewDef> datas)
    {
        (_isShow, _useAbsorbEffect) = (true, false);
        _rootRect.Object.SetActive(true);
        var row = _currencyView.SelfRTF.Size;
        _rows ??= new Rows<CurrencyHUD>(_currencyView, _rtfContent.Object);
        _rows.Show(
            datas.Index(),
            (view, data) =>
            {
                // Rows go downwards, so offsets are negative: with rows 40 high and padding 8, the
                // third stands at -29 - 2 * 48 = -125.
                view.SelfRTF.AnchoredPosition = new Vector2(_viewPaddingX, -TOP_PADDING - data.Index * (row.Y + _viewPaddingY));
                view.SetCurrencyType(data.Item.CurrencyTypeValue);
                view.EnablePlusBtn(data.Item.EnablePlusBtn);
            }
        );

        // Padding lies only between rows, so three rows of 40 take 120 + 16 = 136. The Max keeps
        // an empty list at 0 instead of a negative height.
        var rows = datas.Count * row.Y + Math.Max(datas.Count - 1, 0) * _viewPaddingY;
        var width = row.X + LEFT_PADDING + RIGHT_PADDING;
        var scrolls = datas.Count >= SCROLL_THRESHOLD;
        // With rows of 40, six give 280 + 49 = 329 and the panel still grows with the list; from
        // seven on it stays at 280 + 64 = 344.
        var height = scrolls
            ? SCROLL_THRESHOLD * row.Y + TOP_PADDING + BOTTOM_PADDING + ROOT_HEIGHT_OFFSET
            : rows + TOP_PADDING + BOTTOM_PADDING;
        // The content keeps its full height when the panel is capped, and the difference is what
        // can be scrolled. Seven rows of 40 make 328 + 29 = 357, against a viewport of 344 - 25 =
        // 319.
        _rtfContent.SizeDelta = new Vector2(width, rows + TOP_PADDING);
        _rootRect.SizeDelta = new Vector2(width, height);
        _rtfViewport.SizeDelta = new Vector2(width, scrolls ? height - VIEWPORT_HEIGHT_OFFSET : height);
        _scrollRect.Vertical = scrolls;
    }

    public void Hide()
    {
        _isShow = false;
        _rootRect.Object.SetActive(false);
    }

    public void SetCurrencyButtonState(bool isShown, Vector3 spreadPoint)
    {
        BTN_Currencies.Object.SetActive(isShown);
        _currencyEffector.Alive()?.SetSpreadPoint_FromUI(spreadPoint);
    }

    public void PlayCurrencyBtnEffect(ECurrencyType currency, int count)
    {
        // Nothing flies while the list is open, nor for a loss or zero, nor when the button is
        // hidden or there is no effector or picture.
        if (
            _isShow
            || count <= 0
            || !BTN_Currencies.Object.ActiveSelf
            || !_currencyEffector.Exists()
            || CurrencyHelper.LoadThumbnail(currency) is not { } thumbnail
        )
            return;
        // The number of icons follows the amount only within limits: with the default bounds, a
        // gain of 500 sends 30.
        _currencyEffector.Play(
            thumbnail,
            thumbnail.Size / EFFECT_ICON_RATIO,
            Math.Clamp(count, _minFxMaxCountPerObtain, _maxFxMaxCountPerObtain)
        );
    }

    public override void OnButtonEvent(Button button)
    {
        if (button != BTN_Currencies)
            return;
        if (_isShow)
            Hide();
        else
            _isShow = true;
        // On opening only the flag is set so far; the panel appears when the listener calls Show.
        _onClickEvent?.Invoke(_isShow);
    }

    protected override void OnUpdate()
    {
        // Lifts the layer only while icons fly and drops it again in the first frame after.
        _layer.Alive()?.OverridesOrder = _currencyEffector is { IsPlaying: true };
        // Begins stands first so that it is called in each frame, also while the list is closed.
        // The button's own area is passed too: if a press there closed the list here,
        // OnButtonEvent would open it again.
        if (!_press.Begins(_rootRect, BTN_Currencies.Object.Rect) || !_isShow)
            return;
        Hide();
        _onClickEvent?.Invoke(false);
    }

    /// <summary>The button calls attention to itself until the player has found the list.</summary>
    private void OnAbsorbParticle()
    {
        if (!_useAbsorbEffect)
            return;
        _iconAnim.Bounce();
        AudioHelper.PlaySFX("Absorb_Item");
    }
}
