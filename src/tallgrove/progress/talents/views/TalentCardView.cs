/*
 * Draws the pieces of the talent board: cards with their gauges, level emblems with dotted lines,
 * the gauge of what was bought and the ring of light. A card gets its talent in Init, redraws
 * itself from that talent's live state in Refresh, and reports clicks through a callback instead
 * of buying. Movement runs in routines, where share grows from 0 to 1. Cards and the ring put
 * themselves in order when disabled, because a routine may be cut off halfway.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A talent on the board. It turns over when it is bought.</summary>
public sealed partial class TalentCardView : UIBase
{
    private const float FLIP_TIME = 0.28f;
    private const float RETURN_BASE_TIME = 0.12f;
    private const float FLIP_ROT_Y = 78;
    private const float MID_COLOR_A = 0.8f;
    private const float SMALL = 0.8f;
    private const float LARGE = 1.2f;

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private TalentGauge _gauge = null!;

    [Set]
    private Colour _cardColor = Colour.White;

    private Action<TalentCardView>? _onClickButton;
    private Routine? _coAnimatePurchased;

    /// <summary>
    /// Null until Init has run, so Refresh must not be called earlier.
    /// </summary>
    public ITalentInst Inst { get; private set; } = null!;

    /// <summary>To whom the board scrolls when this one is bought.</summary>
    public TalentCardView? NextCard { get; private set; }

    /// <summary>That of its grade.</summary>
    public Colour CardColor => _cardColor;
    public Vector2 Place => _RTF_Self.AnchoredPosition;
    public float Height => _RTF_Self.Height;
    public float GaugeHeight => _gauge.Height;
    public RectTransform CardRect => RTF_Content;

    /// <summary>
    /// Sets the gauge without movement, so talents bought earlier appear finished when the board
    /// opens.
    /// </summary>
    public void Init(Vector2 position, float gaugeHeight, ITalentInst inst, Action<TalentCardView> onClickButton)
    {
        (Inst, _onClickButton) = (inst, onClickButton);
        _RTF_Self.AnchoredPosition = position;
        _gauge.Init(gaugeHeight);
        _gauge.SetProgress(inst.IsOpen ? 1 : 0, immediately: true);
        IMG_Icon.Sprite = inst.Icon;
        // Rounds to three places before the cast cuts off the rest. A float of 0.29 times 100 is
        // 28.9999992, which the cast alone would turn into 28; rounded first it gives 29. A share
        // of 0.125 shows as 12%.
        TMP_Value.Text = inst.UnitType == ETalentUnit.Percent ? $"+{(int)Math.Round(Math.Abs(inst.Value) * 100d, 3)}%" : $"+{inst.Value}";
        Refresh();
    }

    public void SetNextCard(TalentCardView card) => NextCard = card;

    /// <summary>
    /// Three states come out of this. An open talent shows the buy face undimmed, an accessible one
    /// shows it dimmed, with an arrow if it can be paid, and any other shows the lock, dimmed.
    /// </summary>
    public void Refresh()
    {
        var (isOpen, isAccessible) = (Inst.IsOpen, Inst.IsAccessible);
        BTN_Buy.Object.SetActive(isOpen || isAccessible);
        BTN_Dimd.Object.SetActive(!isOpen);
        BTN_Lock.Object.SetActive(!isOpen && !isAccessible);
        GO_Arrow.SetActive(!isOpen && isAccessible && Inst.IsCostable);
        var face = (isOpen || isAccessible ? BTN_Buy : BTN_Lock).Object; // what is on it must be seen
        IMG_Icon.Object.SetParent(face, keepPlace: false);
        TMP_Value.Object.SetParent(face, keepPlace: false);
    }

    /// <summary>
    /// Does not look at which button was pressed; the receiver gets the card and decides from its
    /// talent.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onClickButton?.Invoke(this);

    // ---- bought

    public void AnimatePuchased()
    {
        Refresh();
        _gauge.SetProgress(1, immediately: false);
        AudioHelper.PlaySFX(SoundData.Heal_3);
        _coAnimatePurchased?.Stop();
        _coAnimatePurchased = StartRoutine(Co_AnimatePurchased());
    }

    /// <summary>
    /// Turns to 78 degrees in 0.14, drops the dimming while the card is nearly edge-on, and turns
    /// back in another 0.14 as it grows from 0.8 to 1.2 and begins to shine. The last 0.12 brings
    /// size and shine back to rest.
    /// </summary>
    private IEnumerator Co_AnimatePurchased()
    {
        BTN_Dimd.Object.SetActive(true); // as before, until nobody sees its face
        yield return ViewUtil.Run(FLIP_TIME / 2, share => Show(share * FLIP_ROT_Y, float.Lerp(1, SMALL, share), 0));
        BTN_Dimd.Object.SetActive(false);
        yield return ViewUtil.Run(
            FLIP_TIME / 2,
            share => Show((1 - share) * FLIP_ROT_Y, float.Lerp(SMALL, LARGE, share), share * MID_COLOR_A)
        );
        yield return ViewUtil.Run(RETURN_BASE_TIME, share => Show(0, float.Lerp(LARGE, 1, share), (1 - share) * MID_COLOR_A));
        _coAnimatePurchased = null;
    }

    private void Show(float turn, float scale, float shine)
    {
        RTF_Content.Object.LocalTurn = new Vector3(0, turn, 0);
        RTF_Content.Object.LocalScale = new Vector3(scale, scale, 1);
        IMG_Shine.Colour = IMG_Shine.Colour.WithAlpha(shine);
    }

    /// <summary>
    /// Only a flip cut off halfway needs repair: the card gets its resting pose back, and Refresh
    /// removes the dimming that the flip had put on again.
    /// </summary>
    protected override void OnDisable()
    {
        if (_coAnimatePurchased is null)
            return;
        _coAnimatePurchased.Stop();
        _coAnimatePurchased = null;
        Show(0, 1, 0);
        Refresh();
    }

    /// <summary>For those that play by themselves. They buy with meat and amber only.</summary>
    public static bool IsAutoPlayPurchasable(ITalentInst? inst) =>
        inst is { IsOpen: false, IsAccessible: true, IsCostable: true, CostType: ETalentCost.Meat or ETalentCost.Amber };

    /// <summary>
    /// Null before Init too, because the check accepts a missing talent.
    /// </summary>
    public Button? AutoPlaySelectButton => IsAutoPlayPurchasable(Inst) && AutoPlayButtonUtil.IsReady(BTN_Buy) ? BTN_Buy : null;
}

/// <summary>From the card below to its own.</summary>
public sealed partial class TalentGauge : UIBase
{
    private const float PROGRESS_TIME = 0.16f;

    [Set]
    private RectTransform _RTF_Self = null!;

    public float Height => _RTF_Self.Height;

    public void Init(float height) => _RTF_Self.Height = height;

    /// <summary>
    /// The animated way fills from 0 and not from the present amount, which suits a gauge that was
    /// empty until now.
    /// </summary>
    public void SetProgress(float progress, bool immediately)
    {
        if (immediately)
            IMG_GaugeFilled.FillAmount = progress;
        else
            StartRoutine(ViewUtil.Run(PROGRESS_TIME, share => IMG_GaugeFilled.FillAmount = share * progress));
    }
}

/// <summary>Rises beside the cards as high as the player has come.</summary>
public sealed partial class TalentBoughtGauge : UIBase
{
    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private float _changeTime = 0.16f;

    private Routine? _coChange;

    /// <summary>Where it goes; it may still be on its way.</summary>
    public float Height { get; private set; }

    /// <summary>
    /// Starts from the height reached so far, so a change in mid-movement does not jump. If it is
    /// stopped at 200 on the way from 100 to 300 and sent to 500, it goes on from 200. Height holds
    /// 500 at once.
    /// </summary>
    public void ChangeHeight(float height, bool immediately)
    {
        _coChange?.Stop();
        var start = _RTF_Self.Height;
        Height = height;
        if (immediately)
            _RTF_Self.Height = height;
        else
            _coChange = StartRoutine(ViewUtil.Run(_changeTime, share => _RTF_Self.Height = float.Lerp(start, height, share)));
    }
}

/// <summary>Dots from one level down to the next.</summary>
public sealed partial class TalentDotLine : UIBase
{
    private const float START_FIXED_Y = -30;

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private TalentDot _dot = null!;

    [Set]
    private float _spacing = 50;

    private Rows<TalentDot>? _dots;

    public void SetHeight(float height)
    {
        _RTF_Self.Height = height;
        // The rows are made at the first call and used again when the height changes.
        _dots ??= new Rows<TalentDot>(_dot, RTF_Contents.Object);
        // Only whole spacings get a dot. A height of 230 with a spacing of 50 gives 4 dots, at
        // -30, -80, -130 and -180. A negative height gives none.
        _dots.Show(
            Enumerable.Range(0, Math.Max((int)(height / _spacing), 0)),
            (dot, place) => dot.SetPostionY(START_FIXED_Y - place * _spacing)
        );
    }
}

public sealed partial class TalentDot : UIBase
{
    [Set]
    private RectTransform _RTF_Self = null!;

    public void SetPostionY(float y) => _RTF_Self.AnchoredPosition = new Vector2(0, y);
}

/// <summary>A level, beside its first talent.</summary>
public sealed partial class LevelEmblemView : UIBase
{
    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private TalentDotLine _dotLine = null!;

    private int _level;

    /// <param name="height">Down to the level before.</param>
    public void Init(int level, float height, float y)
    {
        _level = level;
        _RTF_Self.AnchoredPosition = new Vector2(0, y);
        TMP_Level.Text = $"{level}";
        _dotLine.SetHeight(height);
    }

    /// <summary>
    /// Exactly one line shows. The green one includes the level itself: at level 5 the emblem for 5
    /// is green and the one for 6 is red.
    /// </summary>
    public void Refresh()
    {
        GO_GreenLine.SetActive(UserManager.Level >= _level);
        GO_RedLine.SetActive(UserManager.Level < _level);
    }
}

/// <summary>A ring of light where a talent was bought.</summary>
public sealed partial class TalentPurchaseEffect : UIBase
{
    private const float ANIM_CIRLCE_TIME = 0.6f;
    private const float START_SCALE = 0.6f;
    private const float END_SCALE = 1.5f;

    [Set]
    private RectTransform _RTF_Self = null!;

    [Set]
    private CanvasGroup _CVG_Self = null!;

    private Routine? _coPlay;

    /// <summary>
    /// The ring stays invisible through the delay. Playing again stops the earlier run, and its
    /// done is then not called.
    /// </summary>
    public void Play(Vector2 position, float delay, Action? done)
    {
        _coPlay?.Stop();
        _RTF_Self.AnchoredPosition = position;
        _CVG_Self.Alpha = 0;
        _coPlay = StartRoutine(Co_Play(delay, done));
    }

    private IEnumerator Co_Play(float delay, Action? done)
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(delay);
        // The ring grows from 0.6 to 1.5 as it fades. Halfway it has a scale of 1.05 and an alpha
        // of 0.5.
        yield return ViewUtil.Run(
            ANIM_CIRLCE_TIME,
            share =>
            {
                _CVG_Self.Alpha = 1 - share;
                var scale = float.Lerp(START_SCALE, END_SCALE, share);
                IMG_Circle.Object.LocalScale = new Vector3(scale, scale, 1);
            }
        );
        done?.Invoke();
    }

    /// <summary>
    /// A ring cut off here must not stay visible at the next enabling. Its done is not called, so
    /// nothing vital should hang on it.
    /// </summary>
    protected override void OnDisable()
    {
        _coPlay?.Stop();
        _CVG_Self.Alpha = 0;
    }
}
