/*
 * Shows the rewarded balloon in one of two guises, a currency with its amount or a gift with its
 * name, together with a gauge of its time. SetViewData and SetGift both fill it by way of Dress,
 * and SetProgress drives the gauge. SetActive only flips _isHere; OnUpdate turns that flag into
 * the animator state and switches the object off once it has floated away.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Ads;

/// <summary>The balloon, and how long it stays.</summary>
public sealed partial class AdsupplyButtonView : IngameButtonBase<AdsupplyButtonView.IngameButtonContext>
{
    /// <param name="row">The second one floats below the first.</param>
    public sealed class IngameButtonContext(Action onClick, int row) : IngameButtonContextBase(onClick, null, null)
    {
        public int Row => row;
    }

    private const int HIGHER = 2;
    private const float HURRY = 3;
    private const float LOW = -140;
    private const float HIGH = -62.8f;

    private static readonly int HASH_STATE = Animator.Hash("iState");
    private static readonly int HASH_AWAY = Animator.Hash("Away");

    [Set]
    private SceneObject? _currencyRoot = null;

    [Set]
    private SceneObject? _eventRoot = null;

    [Set]
    private Image? _background = null;

    [Set]
    private Image? _currencyIcon = null;

    [Set]
    private Image? _eventIcon = null;

    [Set]
    private Label? _subText = null;

    [Set]
    private RVCostView? _rvCostView = null;

    [Set]
    private ProgressView? _progressView = null;

    [Set]
    private Sprite? _currencyBackground = null;

    [Set]
    private Sprite? _eventBackground = null;

    [Set]
    private Colour _normalGaugeColor = Colour.White;

    [Set]
    private Colour _redGaugeColor = Colour.White;

    [Set]
    private float _redLimit = 0.3f;

    /// <summary>
    /// -1 is no count of seconds left, so the first SetProgress writes the text even for 0.
    /// </summary>
    private int _shownSeconds = -1;
    private bool _isHere;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.Specific_IngameRV;
    public override int RowIndex => Context?.Row ?? 1;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    /// <summary>
    /// Row 1 keeps the given position; row 2 lands lower by one Height plus PaddingY. Without a
    /// context the row is 1, so nothing shifts.
    /// </summary>
    public override void SetPosition(Vector2 pos) => base.SetPosition(pos - new Vector2(0, (RowIndex - 1) * (Height + PaddingY)));

    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        // Goes through the override above, so the row offset comes on top of either height. Any
        // define value but HIGHER gives LOW.
        SetPosition(new Vector2(0, DefineHelper.GetDefineInt(StaticDefine.AB_INGAMERV_POS) == HIGHER ? HIGH : LOW));
    }

    /// <summary>It floats in, or away.</summary>
    public void SetActive(bool isActive)
    {
        _isHere = isActive;
        if (!isActive)
            _rvCostView.Alive()?.TrackAnalyticsPlacement(null);
    }

    /// <summary>Once its time is up and it is away it gives its place back.</summary>
    protected override void OnUpdate()
    {
        _button.Alive()?.Interactable = _isHere;
        if (_rectTransformSelf.Exists())
            GlobalNavigator.ShineThrough(CVG_Body, _rectTransformSelf.Bounds);
        // Switching off waits for the Away state, or the balloon would vanish without its
        // animation. Until then the state is set on each update, so SetActive(true) in the middle
        // of leaving calls it back.
        if (_isHere || AMT_Animator.Current.ShortName != HASH_AWAY)
            AMT_Animator.SetInt(HASH_STATE, _isHere ? 1 : 2);
        else
            Object.SetActive(false);
    }

    /// <param name="countText">How many are left today. Empty: as many as one likes.</param>
    public void SetViewData(ECurrencyType currency, int amount, string countText, ERewardedPlacement placement)
    {
        Dress(isGift: false, placement);
        _currencyIcon.Alive()?.Sprite = CurrencyHelper.LoadThumbnail(currency);
        TMP_Price.Text = amount.ToStringWithUnit();
        TMP_DailyCount.Text = countText;
        IMG_DailyCount.Object.SetActive(countText.Length > 0);
    }

    /// <summary>Something that is no currency: a press tells more of it.</summary>
    public void SetGift(Sprite? icon, string name, ERewardedPlacement placement)
    {
        Dress(isGift: true, placement);
        _eventIcon.Alive()?.Sprite = icon;
        _subText.Alive()?.Text = name;
        TMP_Price.Text = "";
        IMG_DailyCount.Object.SetActive(false);
    }

    /// <summary>
    /// Sets each part for both guises, because one view may change from one to the other and would
    /// otherwise keep showing the old parts.
    /// </summary>
    private void Dress(bool isGift, ERewardedPlacement placement)
    {
        _background.Alive()?.Sprite = isGift ? _eventBackground : _currencyBackground;
        _currencyRoot.Alive()?.SetActive(!isGift);
        _eventRoot.Alive()?.SetActive(isGift);
        _subText.Alive()?.Object.SetActive(isGift);
        _rvCostView.Alive()?.Object.SetActive(!isGift);
        _rvCostView.Alive()?.TrackAnalyticsPlacement(placement.ToString());
    }

    public void SetProgress(float progress, int secondsLeft)
    {
        if (!_progressView.Exists(out var gauge))
            return;
        gauge.Progress = progress;
        // Strictly above: with a limit of 0.3, a progress of 0.3 keeps the normal colour and speed
        // 1, while 0.31 gives red and speed 3.
        var isInHurry = progress > _redLimit;
        gauge.BarColor = isInHurry ? _redGaugeColor : _normalGaugeColor;
        AMT_Icon.Speed = AMT_EventIcon.Speed = isInHurry ? HURRY : 1;
        // The gauge may move on each call, but the string is built only when the number of seconds
        // differs.
        if (secondsLeft == _shownSeconds)
            return;
        _shownSeconds = secondsLeft;
        gauge.Text = string.Create(CultureInfo.InvariantCulture, $"{secondsLeft}s");
    }
}
