/*
 * Runs the talent board: it opens the details over a pressed card, passes a purchase to the
 * popup's callback and plays what follows a success. OnInit lays out the cards and hooks up the
 * purchase view and the drag event, which OnRelease unhooks. Animated scrolling is one routine in
 * _coScroll, which a new scroll, a drag or a click beside the cards stops. _focusCard is where the
 * board moves by itself, and _isAutoScrollPending tells whether it still may after a purchase.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>A tree of cards that grows upwards. The rare ones stand at its side.</summary>
public sealed partial class TalentPopupView : PopupViewBase<TalentPopup.PopupContext, TalentPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close = 0,
        Click_Viewport = 1,
    }

    /// <summary>How a card of a grade looks.</summary>
    public sealed class TalentCardData
    {
        [Set]
        public ETalentGrade Grade { get; set; } = ETalentGrade.Unknown;

        [Set]
        public TalentCardView Card { get; set; } = null!;
    }

    private const float SCROLL_TIME = 0.2f;
    private const float ANIMATE_DONE_CARD_CO_DELAY = 0.16f;
    private const float PURCHASE_EFFECT_PLAY_DEALY = 0.14f;
    private const float Y_ANCHOR_OFFSET = 600;
    private const float TOP_FROM = 200;
    private const float LEAVES_AFTER = 0.75f;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private List<CanvasGroup> _canvasGroups = [];

    [Set]
    private Curve _curveShowDirecting = ViewUtil.ShowCurve;

    [Set]
    private float _showDirectingDuration = 0.25f;

    [Set]
    private List<TalentCardData> _cards = [];

    [Set]
    private TalentPurchaseView _purchaseView = null!;

    [Set]
    private TalentPurchaseEffect _purchaseEffect = null!;

    [Set]
    private CombatInfoView _combatInfoView = null!;

    [Set]
    private ScrollRectDragProxy _scrollRectDragProxy = null!;

    private TalentPopup.PopupContext _context = null!;
    private ScrollView _scrollRect = null!;
    /// <summary>
    /// Null when no talent is left to open, or after the last card of a chain was bought.
    /// ScrollToCard then does nothing, and FindAutoPlayButton goes through all cards.
    /// </summary>
    private TalentCardView? _focusCard;
    private Routine? _coScroll;

    /// <summary>Somebody has bought a card and not touched the board since.</summary>
    private bool _isAutoScrollPending;

    protected override ITransitionAnim? TransitionAnim => null;

    protected override void OnInit(TalentPopup.PopupContext viewContext)
    {
        _context = viewContext;
        LayOut(viewContext.InstSet);
        _purchaseView.Init(OnTryPurchase);
        _purchaseView.Hide();
        _combatInfoView.Init();
        _scrollRect = _scrollRectDragProxy.Get<ScrollView>()!;
        _scrollRectDragProxy.OnBeginDragEvent += OnDrag;
    }

    protected override void OnRelease()
    {
        _combatInfoView.Release();
        _scrollRectDragProxy.OnBeginDragEvent -= OnDrag;
    }

    public void Refresh(bool scrollToFocus)
    {
        foreach (var card in _cardsByID)
            card.Refresh();
        foreach (var emblem in _levelEmblems)
            emblem.Refresh();
        _purchaseView.Refresh();
        // The focus stays as it was too, not just the position.
        if (!scrollToFocus)
            return;
        // Descending order puts true before false, so a payable card of level 12 comes before an
        // unaffordable one of level 3. Level and then height decide only among equals.
        UpdateFocusCard();
        ScrollToCard(_focusCard, immediately: true);
    }

    // ---- which card matters

    /// <summary>The lowest that can be had now; if none can, the lowest that is left.</summary>
    private void UpdateFocusCard() =>
        _focusCard = _cardsByID
            .Where(static card => !card.Inst.IsOpen)
            .OrderByDescending(static card => card.Inst is { IsAccessible: true, IsCostable: true })
            .ThenBy(static card => card.Inst.NeedLevel)
            .ThenBy(static card => card.Place.Y)
            .FirstOrDefault();

    private void ScrollToCard(TalentCardView? card, bool immediately)
    {
        if (!card.Exists())
            return;
        // Whatever still moves the content is stopped before its position is read as the start.
        _coScroll?.Stop();
        _scrollRect.Stop();
        var start = RTF_Content.AnchoredPosition;
        // The higher the card, the smaller the value. With a content of 3000 and a viewport of
        // 1500, a card at 2000 gives 1000 + 600 = 1600; one at 250 gives 3350, cut to 3000, and
        // one at 2500 gives 1100, raised to 1500. Math.Clamp throws if its lower bound exceeds the
        // upper, so the content must be at least as high as the viewport.
        var y = RTF_Content.Height - card.Place.Y + Y_ANCHOR_OFFSET;
        var target = start with { Y = Math.Clamp(y, _scrollRect.Viewport!.Height, RTF_Content.Height) };
        if (immediately)
            RTF_Content.AnchoredPosition = target;
        else
            _coScroll = StartRoutine(ViewUtil.Run(SCROLL_TIME, share => RTF_Content.AnchoredPosition = Vector2.Lerp(start, target, share)));
    }

    private void OnDrag(Pointer pointer) => StopScroll();

    private void StopScroll()
    {
        // Stopping the routine alone would not be enough: after a purchase Co_ScrollOn may still
        // be waiting to start a new scroll.
        _isAutoScrollPending = false;
        _coScroll?.Stop();
    }

    // ---- buying

    private void OnClickCard(TalentCardView card)
    {
        // Otherwise the delayed scroll after a purchase would pull the board away from the card
        // just pressed.
        _isAutoScrollPending = false;
        // The details stand at the card's upper edge: for a card at 550 that is 200 high, at 750.
        _purchaseView.Show(card.Inst, PlaceOf(card) + new Vector2(0, card.Height), card.CardColor);
        ScrollToCard(card, immediately: false);
    }

    /// <summary>On the board.</summary>
    private Vector2 PlaceOf(TalentCardView card) =>
        card.Place + new Vector2((card.Inst.GradeType == ETalentGrade.Normal ? RTF_NormalCards : RTF_SpecialCards).AnchoredPosition.X, 0);

    private void OnTryPurchase(int id, Action<ETalentOpenResult> onDone) =>
        _context.OnTryOpen?.Invoke(
            id,
            result =>
            {
                // The answer may come when the view is gone; the board is then left alone, but
                // onDone still hears the result. On success the board is brought up to date first,
                // before onDone hides the details.
                if (!IsDestroyed && result == ETalentOpenResult.Success)
                    OnPurchaseSuccess(id);
                onDone(result);
            }
        );

    private void OnPurchaseSuccess(int id)
    {
        // Without a card for this id there is nothing to animate, so just the focus is chosen
        // anew.
        if (!_cardsByID.Find(card => card.Inst.ID == id).Exists(out var bought))
        {
            UpdateFocusCard();
            return;
        }
        foreach (var card in _cardsByID)
            card.Refresh();
        bought.AnimatePuchased();
        // The gauge measures the normal column, so a special card does not raise it.
        if (bought.Inst.GradeType == ETalentGrade.Normal)
            ChangeBoughtGauge(bought, immediately: false);
        (_focusCard, _isAutoScrollPending) = (bought.NextCard, true);
        // The board moves on when the effect calls back, not at once. Its aim is the next card of
        // the chain, whether or not that one can be paid for.
        _purchaseEffect.Play(
            PlaceOf(bought) + new Vector2(0, bought.Height / 2),
            PURCHASE_EFFECT_PLAY_DEALY,
            () => StartRoutine(Co_ScrollOn())
        );
    }

    private IEnumerator Co_ScrollOn()
    {
        // Unscaled time passes even while the game's time scale is 0. The flag is read after the
        // wait, because a drag or a press in the meantime clears it.
        yield return CoroutineUtil.WaitForSecondsUnscaled(ANIMATE_DONE_CARD_CO_DELAY);
        if (_isAutoScrollPending)
            ScrollToCard(_focusCard, immediately: false);
        _isAutoScrollPending = false;
    }

    // ---- coming and going

    public override IEnumerator Co_Appear()
    {
        SetAppeared(0);
        yield return null;
        // With the preset duration this passes 0.25 * 0.75 = 0.1875 seconds.
        LeafDecoAni.ShowAll(_leafDecoAnis, _showDirectingDuration * LEAVES_AFTER);
        yield return ViewUtil.Run(_showDirectingDuration, SetAppeared);
    }

    public override void AppearWithSkip() => SetAppeared(1);

    private void SetAppeared(float share)
    {
        // A curve value of 0.25 puts the top at 150. The clamp keeps a curve that overshoots from
        // carrying it past either end, and at a share of 1 the curve is not asked, so the top ends
        // at exactly 0.
        RTF_Top.AnchoredPosition = new Vector2(0, float.Lerp(TOP_FROM, 0, share < 1 ? Math.Clamp(_curveShowDirecting.At(share), 0, 1) : 1));
        foreach (var group in _canvasGroups)
            group.Alpha = share;
    }

    public void OnClickClose()
    {
        StopScroll();
        _purchaseView.Hide();
        DoEvent(EEvent.Click_Close);
    }

    /// <summary>Beside all cards.</summary>
    public void OnClickViewport()
    {
        StopScroll();
        _purchaseView.Hide();
    }

    public Button? FindAutoPlayButton()
    {
        // Open details come first, or the auto player would go on selecting cards without buying.
        // Then come the focus card, the first selectable card by ID, and last the close button.
        if (_purchaseView.AutoPlayBuyButton.Exists(out var buy))
            return buy;
        if (_focusCard.Alive()?.AutoPlaySelectButton.Alive() is { } focused)
            return focused;
        foreach (var card in _cardsByID)
            if (card.AutoPlaySelectButton.Exists(out var select))
                return select;
        return AutoPlayButtonUtil.IsReady(BTN_Close) ? BTN_Close : null;
    }
}
