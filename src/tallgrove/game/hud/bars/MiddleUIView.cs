/*
 * Shows what the player carries and hands the sanctuary and radiation views to their managers.
 * MiddleUIView.Init connects everything and Release takes the connections down. ResourcesInfoView
 * listens to UserManager.OnChangedCargos, and each change runs through SetSubCargos, which splits
 * the cargo into a row of currencies and one total for the cheeks, and on to ShowCheeks, which
 * draws the bar. The buff mode and the video button also change that view, and LeaveRoom fits the
 * currency row to the button.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What the player carries, and what the place where he stands does to him.</summary>
public sealed partial class MiddleUIView : UIBase
{
    [Set]
    private CanvasGroup _group = null!;

    [Set]
    private ResourcesInfoView _resourcesInfoView = null!;

    [Set]
    private SanctuaryUpgradeView _sanctuaryUpgradeView = null!;

    [Set]
    private SanctuaryBuffHudView _sanctuaryBuffHudView = null!;

    [Set]
    private RadiationView _radiationView = null!;

    public ResourcesInfoView ResourcesInfoView => _resourcesInfoView;

    /// <summary>Where earned things fly from.</summary>
    public Vector3 SilderPos => _resourcesInfoView.RTF_Slider.Object.Position;

    public void Init(Action? onClickCargoRVBtn)
    {
        _resourcesInfoView.Init(onClickCargoRVBtn);
        // The sanctuary manager gets the context that the upgrade view's Init returns, not the
        // view; Release unregisters both this and the buff view.
        SanctuaryManager.RegisterViewContext(_sanctuaryUpgradeView.Init());
        SanctuaryManager.RegisterBuffHudView(_sanctuaryBuffHudView);
        RadiationManager.SetRadiationUI(_radiationView);
    }

    public void SetResourcesInfoVisible(bool visible) => _resourcesInfoView.Object.SetActive(visible);

    public void Show() => _group.Show(true, true);

    public void Hide() => _group.Hide(false, false);

    public void Release()
    {
        SanctuaryManager.UnregisterViewContext();
        SanctuaryManager.UnregisterBuffHudView();
        // The radiation view may already be destroyed by the time of release, hence the check.
        _radiationView.Alive()?.Release();
        _resourcesInfoView.Release();
    }
}

/// <summary>The cheeks: how full they are, and what else is carried.</summary>
public sealed partial class ResourcesInfoView : UIBase
{
    private static readonly int ANIM_FULL = Animator.Hash("Full");
    private static readonly int ANIM_SHOW = Animator.Hash("show");
    private static readonly Colour COLOR_GREEN = new(0.074f, 0.8f, 0.32f, 1);
    private static readonly Colour COLOR_RED = new(1, 0.31f, 0.22f, 1);

    [Set]
    private Animator AMT_Text = null!;

    [Set]
    private Animator _cargoRVBtnAnimation = null!;

    [Set]
    private ProgressView _meatProgressView = null!;

    [Set]
    private CurrencyViewGroup _currencyViewGroup = null!;

    [Set]
    private AutoHuntBadgeView _autoHuntBadgeView = null!;

    [Set]
    private Image _buffBarImg = null!;

    [Set]
    private float _animDelay = 2;

    /// <summary>What the video's button hides of the row below the cheeks.</summary>
    private const float UNDER_BUTTON = 76;

    /// <summary>
    /// Reused for each refresh to spare a new list; its content is only good until the next
    /// SetSubCargos.
    /// </summary>
    private readonly List<CurrencyValue> _tempCurrencyValues = [];
    /// <summary>
    /// The lowest value lets the first full animation pass the delay check whatever the clock says.
    /// </summary>
    private double _lastAnimTime = double.MinValue;
    private int _lastMeatAmount;
    /// <summary>
    /// The widest row seen so far. LeaveRoom subtracts from this and not from the current width, so
    /// repeated calls do not shrink the row further.
    /// </summary>
    private float _rowWidth;
    private Action? _onClickCargoRVBtn;

    public bool IsInBuffMode => GO_BuffMode.ActiveSelf;
    public Button Btn_CargoRV => BTN_RV;
    public AutoHuntBadgeView AutoHuntBadge => _autoHuntBadgeView;
    public RectTransform RTF_Slider => _meatProgressView.rectTransform;

    public void Init(Action? onClickCargoRVBtn)
    {
        _onClickCargoRVBtn = onClickCargoRVBtn;
        // Removing before adding leaves a single subscription when Init runs twice.
        UserManager.OnChangedCargos -= OnChangedCargos;
        UserManager.OnChangedCargos += OnChangedCargos;
        // Draws the present cargo at once, without waiting for the first change.
        OnChangedCargos();
    }

    public void SetSubCargos(IReadOnlyList<ISubCargo>? subCargos)
    {
        var meat = 0;
        _tempCurrencyValues.Clear();
        // With a null list the comparison is false, so the loop is skipped and the view shows an
        // empty load.
        for (var i = 0; i < subCargos?.Count; i++)
        {
            var cargo = subCargos[i];
            // The cheeks add up all kinds that are marked as in the cheeks, while the row below
            // lists each kind with an amount above zero. A kind can count in both.
            if (CurrencyKind.Of(cargo.CurrencyType).IsInCheeks)
                meat += cargo.Amount;
            if (cargo.Amount > 0)
                _tempCurrencyValues.Add(new CurrencyValue(cargo.CurrencyType, cargo.Amount));
        }
        _currencyViewGroup.SetValues(_tempCurrencyValues);
        ShowCheeks(meat, UserManager.GetCargoCapacity(ECurrencyType.Meat));
    }

    public void ShowBuffMode()
    {
        GO_BuffMode.SetActive(true);
        _meatProgressView.HideNormalMode();
        BTN_RV.Object.SetActive(false);
        // The button has just been hidden, so the row gets its full width back.
        LeaveRoom(0);
    }

    /// <summary>
    /// Leaves the video button hidden; ShowCargoRVButtonAnimation is what brings it back.
    /// </summary>
    public void HideBuffMode()
    {
        GO_BuffMode.SetActive(false);
        _meatProgressView.ShowNormalMode();
    }

    public void ShowCargoRVButtonAnimation()
    {
        BTN_RV.Object.SetActive(true);
        BTN_RV.Interactable = true;
        _cargoRVBtnAnimation.SetBool(ANIM_SHOW, true);
        LeaveRoom(UNDER_BUTTON);
    }

    public void HideCargoRVButtonAnimation()
    {
        BTN_RV.Interactable = false; // only its face shrinks
        _cargoRVBtnAnimation.SetBool(ANIM_SHOW, false);
        LeaveRoom(0);
    }

    /// <summary>What is carried stands beside the button.</summary>
    private void LeaveRoom(float right)
    {
        var row = _currencyViewGroup.Object.Rect!;
        // The width is in the row's own units and the shift in its parent's, hence the division by
        // scale. With a width of 400, a scale of 0.5 and 76 to leave, the width becomes 248 and X
        // becomes -38; with a centred pivot the left edge stays put and the right one retreats by
        // 76.
        _rowWidth = MathF.Max(_rowWidth, row.Width);
        (row.Width, row.AnchoredPosition) = (_rowWidth - right / row.Object.LocalScale.X, row.AnchoredPosition with { X = -right / 2 });
    }

    /// <summary>
    /// Fractions are cut off, so 125.9 seconds reads 02:05. Minutes do not roll over into hours:
    /// 3600 reads 60:00.
    /// </summary>
    public void SetBuffRemainTime(float remainTime) => TMP_RVTimer.Text = $"{(int)remainTime / 60:D2}:{(int)remainTime % 60:D2}";

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_RV)
            Guard.TellAll(_onClickCargoRVBtn);
    }

    public void Release()
    {
        UserManager.OnChangedCargos -= OnChangedCargos;
        _onClickCargoRVBtn = null;
    }

    /// <summary>
    /// The event belongs to UserManager and would otherwise go on calling a destroyed view.
    /// </summary>
    protected override void OnDestroy() => Release();

    private void OnChangedCargos() => SetSubCargos(UserManager.GetSubCargos());

    private void ShowCheeks(int meat, int capacity)
    {
        // A capacity of zero or less never counts as full and draws an empty bar, which also
        // avoids the division by zero.
        var isFull = capacity > 0 && meat >= capacity;
        _meatProgressView.Progress = _buffBarImg.FillAmount = capacity > 0 ? (float)meat / capacity : 0;
        if (isFull)
            _meatProgressView.Text = LocaleKey.CARGO_FULL.Locale();
        else
            _meatProgressView.Label.Alive()?.Write($"{LocaleKey.CARGO.Locale()} ({meat.WithUnit()}/{capacity.WithUnit()})");
        _meatProgressView.BarColor = isFull ? COLOR_RED : COLOR_GREEN;
        // Other cargo changes also lead here, so the animation is asked for only when the amount
        // in the cheeks differs from the last one drawn.
        if (isFull && meat != _lastMeatAmount)
            Anim_CargoFullTxt();
        _lastMeatAmount = meat;
    }

    private void Anim_CargoFullTxt()
    {
        // A request within the delay is dropped, not postponed.
        if (Time.Now - _lastAnimTime < _animDelay)
            return;
        _lastAnimTime = Time.Now;
        AMT_Text.SetTrigger(ANIM_FULL);
    }
}
