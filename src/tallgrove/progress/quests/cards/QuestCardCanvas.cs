/*
 * Lays quest cards under one another in a scroll view, sizes the window around them and fades what
 * lies beyond its edges. AddCard, ShowCompleteCard, TakeOut and the callbacks given to the cards
 * change the lists and then ask Refresh for a new layout. A frame later Co_RefreshCardOrder sorts,
 * places and measures the cards, and Co_RefreshRootSize moves the window to its new height and
 * renews the mask. A claimed card leaves _cards first, and _cardSetByID when its fade-out is done.
 * Init has to run before a card is added, since it sets up the pool and the callbacks.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The column of quest cards. It shows some two of them, or five when it is unfolded, and can be scrolled.</summary>
public sealed partial class QuestCardCanvas : UIBase
{
    private const float CARD_PADDING = 5;
    private const float START_PADDING = 16;
    private const float END_PADDING = 20;
    /// <summary>
    /// ShownHeight loops while i &lt; count, so 2.8 lets in three cards, and the third counts for
    /// half its height because 2.8 - 2 is below 1. The fraction only makes that test true; it is
    /// not the share that is seen.
    /// </summary>
    private const float SHOW_FOLD_CARD_COUNT = 2.8f;
    private const float SHOW_STRETCHED_CARD_COUNT = 4.8f;
    private const float FIXED_CARD_X_POS = -110;
    private const float V2_CARD_X_POS = -18.9f;
    private const float ROOT_SIZE_REFRESH_TIME = 0.1f;
    private const float SCROLL_TO_TOP_TIME = 0.5f;
    private const float SCROLL_THRESHOLD = 10;
    private const float MASK_PADDING_TOP = 20;
    private const float MASK_PADDING_BOTTOM = -10;
    private const float MASK_VALUE_TOP = 0.85f;
    private const float MASK_VALUE_BOTTOM = 0.15f;
    private const float MASK_FADE = 56;
    private const int MIN_CARD_COUNT_FOR_FOLD = 3;
    /// <summary>
    /// Priorities below this count as main quests, and Co_RefreshCardOrder unfolds one of those.
    /// </summary>
    private const int MAIN_QUEST_PRIORITY_LIMIT = 90000;

    private enum FoldState
    {
        Folded = 0,
        Stretched = 1,
    }

    [Set]
    private Clip? _mask = null;

    [Set]
    private QuestCardPool _questCardPool = null!;

    [Set]
    private float _receiveMaskTopExpansion = 40;

    private readonly List<QuestCard> _cards = []; // as they are shown
    private readonly Dictionary<int, QuestCard> _cardSetByID = []; // also those that still fade out
    /// <summary>
    /// Breaks ties between equal priorities, since List.Sort does not keep equal elements in their
    /// order.
    /// </summary>
    private readonly Dictionary<int, int> _cardAddOrders = [];
    /// <summary>
    /// Holds an ID from OnReceiveStarted until OnFadeOutDone; RefreshMask opens the top edge while
    /// the first card is among them.
    /// </summary>
    private readonly HashSet<int> _receivingCardIds = [];
    private QuestCardCallbacks _callbacks = null!;
    private FoldState _foldState;
    private Vector4 _sidePadding;
    private int _nextCardAddOrder;
    private bool _isUIV2;
    private Routine? _coRefreshRootSize;
    private Routine? _coRefreshCardOrder;
    private Routine? _coScrollToTop;

    private float CardX => _isUIV2 ? V2_CARD_X_POS : FIXED_CARD_X_POS;

    public bool IsScrolling => MathF.Abs(SR_CardScroll.Velocity.Y) > SCROLL_THRESHOLD;

    /// <param name="onClickPopup">None: the narrow cards, on which every tap leads to the place.</param>
    public void Init(
        Action<int> onClickActive,
        Action<int>? onClickPopup,
        Action<int> onComplete,
        Action<int> onCompleteQuestDEV,
        Action<int> onShowCompleteDone
    )
    {
        // The popup callback decides the look: it picks the prefab in the pool and the x position
        // in CardX.
        _isUIV2 = onClickPopup is not null;
        _callbacks = new QuestCardCallbacks(
            onClickActive,
            onClickPopup,
            OnFadeOutDone,
            id =>
            {
                // Taken out before onComplete, so whatever that call does to the list finds this
                // card gone from the order, though GetCard still returns it until its fade-out is
                // done.
                TakeOut(id);
                onComplete(id);
            },
            OnSlideInDone,
            onCompleteQuestDEV,
            onShowCompleteDone,
            OnReceiveStarted
        );
        if (_isUIV2)
            _questCardPool.InitV2();
        else
            _questCardPool.Init();
        // Read before the scroll handler is added, because RefreshMask overwrites Y and W and
        // takes only X and Z from here.
        _sidePadding = _mask.Alive()?.Padding ?? default;
        SR_CardScroll.Changed.Add(OnChangeScrollValue);
        TakenPlaces.Add(RTF_Cards);
        TakenPlaces.Add(CLS_FoldButton.BTN_Fold.Object.Rect!);
        Refresh();
    }

    public void Release()
    {
        foreach (var card in _cards)
            card.Release();
        _questCardPool.Release();
        Object.Destroy();
    }

    public void SetVisibility(bool isVisible)
    {
        if (isVisible)
            CVG_Self.Show(true, true);
        else
            CVG_Self.Hide(false, false);
    }

    /// <summary>Lets something else be read in their place for a moment.</summary>
    public void Fade(float alpha) => (CVG_Cards.Alpha, CVG_Cards.BlocksInput) = (alpha, alpha > 0);

    // ---- the cards

    public QuestCard? GetCard(int questID) => _cardSetByID.GetValueOrDefault(questID);

    /// <summary>
    /// A copy, so the caller may add or remove cards while walking it.
    /// </summary>
    public List<int> GetAllCardIDs() => [.. _cardSetByID.Keys];

    public void AddCard(IQuestViewInst quest)
    {
        // The ID is tested first, so a duplicate takes nothing from the pool. A quest whose old
        // card still fades out counts as a duplicate.
        if (_cardSetByID.ContainsKey(quest.UniqueID) || !_questCardPool.Get().Exists(out var card))
            return;
        card.Object.SetParent(RTF_Content.Object, keepPlace: false);
        card.Init(quest, _callbacks);
        // A main quest that enters an empty list is unfolded at once and need not wait for the
        // layout a frame later.
        if (_cards.Count == 0 && card.BasePriority < MAIN_QUEST_PRIORITY_LIMIT)
            card.SetExpandedImmediate();
        _cards.Add(card);
        _cardSetByID[quest.UniqueID] = card;
        _cardAddOrders[quest.UniqueID] = _nextCardAddOrder++;
        card.SlideIn(new Vector2(CardX, -START_PADDING));
        Refresh();
        ScrollToTop();
        RegistCardOnboarding(quest.UniqueID);
    }

    public void ShowCompleteCard(int questID)
    {
        if (!GetCard(questID).Exists(out var card) || card.IsClaimable)
            return; // it goes on counting: the list must not jump at each bite
        ScrollToTop();
        card.ShowComplete();
        Refresh();
    }

    public void RefreshCard(int questID) => GetCard(questID).Alive()?.RefreshProgress();

    public void RemoveCardImmediate(int questID)
    {
        if (!GetCard(questID).Exists())
            return;
        // Both halves of a removal in one go: out of the order, then back to the pool without
        // waiting for a fade.
        TakeOut(questID);
        OnFadeOutDone(questID);
    }

    /// <summary>Cards that wait for it are pressed with the guide's hand.</summary>
    private void RegistCardOnboarding(int questID)
    {
        if (
            StaticsOnboardingCondition.GetByConditionAndParam(EGlobalEventType.Achieve_Quest, questID) is { } step
            && !RenewOnboardingManager.IsComplete(step.ID)
            && GetCard(questID).Exists(out var card)
        )
            OnboardingRunTimeTask_GuideBtn.RegistFirst(step.ID, card.GetOnboardingInfo());
    }

    /// <summary>
    /// Compare keeps a sliding card on top; once it has arrived, the new layout moves it to the
    /// place its priority gives it.
    /// </summary>
    private void OnSlideInDone(int questID) => Refresh();

    private void OnReceiveStarted(int questID)
    {
        _receivingCardIds.Add(questID);
        RefreshMask();
    }

    /// <summary>The others close up while it still goes.</summary>
    private void TakeOut(int questID)
    {
        // _cardSetByID keeps the card, so that OnFadeOutDone can still find it and return it to
        // the pool.
        _cards.RemoveAll(card => card.UniqueID == questID);
        _cardAddOrders.Remove(questID);
        Refresh();
    }

    private void OnFadeOutDone(int questID)
    {
        _receivingCardIds.Remove(questID);
        // Remove hands the card over once, so a second call for the same ID returns nothing to the
        // pool.
        if (_cardSetByID.Remove(questID, out var card))
            _questCardPool.Return(card);
        RefreshMask();
    }

    // ---- their order

    public void SortCardsByPriority() => Refresh();

    /// <summary>
    /// Cards that fade out are missing here, as they have left _cards. The test is whether a card
    /// is active, not whether it lies inside the scroll window.
    /// </summary>
    public bool TryCollectVisibleCards(List<QuestCard> buffer)
    {
        buffer.Clear();
        foreach (var card in _cards)
            if (card.IsValid && card.IsActiveAndEnabled)
                buffer.Add(card);
        return buffer.Count > 0;
    }

    public int DEV_GetFirstQuestID() => _cards.Count > 0 ? _cards[0].UniqueID : -1;

    public int DEV_GetLastQuestID() => _cards.Count > 0 ? _cards[^1].UniqueID : -1;

    /// <summary>Once a frame, however much has changed.</summary>
    private void Refresh()
    {
        _coRefreshCardOrder ??= StartRoutine(Co_RefreshCardOrder());
        BTN_FoldRefresh();
    }

    private void BTN_FoldRefresh()
    {
        CLS_FoldButton.GO_Self.SetActive(_cards.Count >= MIN_CARD_COUNT_FOR_FOLD);
        CLS_FoldButton.GO_Close.SetActive(_foldState == FoldState.Stretched);
        CLS_FoldButton.GO_Open.SetActive(_foldState == FoldState.Folded);
    }

    private IEnumerator Co_RefreshCardOrder()
    {
        yield return null;
        // Cleared before the work, so a Refresh asked for from here on gets a frame of its own and
        // is not swallowed.
        _coRefreshCardOrder = null;
        _cards.Sort(Compare);
        // At most one card is unfolded: a claimable main quest before the others, then the lowest
        // priority number, then the oldest. Without a main quest MinBy gives null and all cards
        // are folded.
        var main = _cards
            .Where(static card => card.BasePriority < MAIN_QUEST_PRIORITY_LIMIT)
            .MinBy(card => (!card.IsClaimable, card.BasePriority, AddOrderOf(card)));
        // Runs downwards and is therefore negative. Three cards of height 100 lie at -16, -121 and
        // -226; y ends at -331, and the content becomes 331 - 5 = 326 high.
        var y = -START_PADDING;
        foreach (var card in _cards)
        {
            card.SetExpanded(card == main);
            card.MoveTo(new Vector2(CardX, y));
            y -= HeightOf(card) + CARD_PADDING;
        }
        RTF_Content.Height = -y - CARD_PADDING;
        this.SwapCoroutine(ref _coRefreshRootSize, Co_RefreshRootSize());
    }

    /// <summary>
    /// False sorts before true, hence the negations: sliding cards first, then claimable ones, then
    /// lower priority numbers, then older cards.
    /// </summary>
    private int Compare(QuestCard a, QuestCard b) =>
        (!a.IsSlidingIn, !a.IsClaimable, a.BasePriority, AddOrderOf(a)).CompareTo(
            (!b.IsSlidingIn, !b.IsClaimable, b.BasePriority, AddOrderOf(b))
        );

    private int AddOrderOf(QuestCard card) => _cardAddOrders.GetValueOrDefault(card.UniqueID);

    private static float HeightOf(QuestCard card) => card.IsClaimable ? card.CompleteHeight : card.ActiveHeight;

    // ---- how much of them is seen

    public override void OnButtonEvent(Button button)
    {
        // A tap during the resize is dropped, so the fold state cannot flip again before the
        // window has reached its height.
        if (_coRefreshRootSize is { IsOver: false })
            return;
        _foldState = _foldState == FoldState.Folded ? FoldState.Stretched : FoldState.Folded;
        BTN_FoldRefresh();
        this.SwapCoroutine(ref _coRefreshRootSize, Co_RefreshRootSize());
    }

    /// <summary>Whoever has scrolled to the last card goes on seeing it.</summary>
    private IEnumerator Co_RefreshRootSize()
    {
        // There is no yield in this method, so these values are read at the moment of the call.
        // The content height has to be set before it.
        var start = RTF_Self.Height;
        var end = ShownHeight(_foldState == FoldState.Folded ? SHOW_FOLD_CARD_COUNT : SHOW_STRETCHED_CARD_COUNT);
        var (scroll, endScroll) = (RTF_Content.AnchoredPosition.Y, RTF_Content.Height - end);
        // Five cards of height 100 make a content of 536. Folded, the window is 296 high, so the
        // end lies at scroll 240, and 239 already counts as the bottom. Unfolded to 506 it leaves
        // 30 to scroll, so the position glides from 240 to 30.
        var isAtBottom = RTF_Content.Height > start && scroll >= RTF_Content.Height - start - 1 && endScroll > 0;
        return ViewUtil.Run(
            ROOT_SIZE_REFRESH_TIME,
            share =>
            {
                RTF_Self.Height = float.Lerp(start, end, share);
                // Steps back while a scroll to the top runs, since both would write the same
                // position.
                if (isAtBottom && _coScrollToTop is not { IsOver: false })
                    RTF_Content.AnchoredPosition = RTF_Content.AnchoredPosition with { Y = float.Lerp(scroll, endScroll, share) };
                RefreshMask();
            }
        );
    }

    /// <summary>The last one shows that there are more.</summary>
    private float ShownHeight(float count)
    {
        // The loop adds a gap after each card, the last one too, so one gap is taken off
        // beforehand. Three cards of height 100, folded: 31 + 105 + 105 + 55 = 296.
        var height = START_PADDING + END_PADDING - CARD_PADDING;
        for (var i = 0; i < _cards.Count && i < count; i++)
            height += HeightOf(_cards[i]) * (count - i < 1 ? 0.5f : 1) + CARD_PADDING;
        return height;
    }

    private void ScrollToTop()
    {
        // Speed left from a swipe would pull against the glide to the top.
        SR_CardScroll.Stop();
        var start = RTF_Content.AnchoredPosition;
        if (start.Y != 0)
            this.SwapCoroutine(
                ref _coScrollToTop,
                ViewUtil.Run(SCROLL_TO_TOP_TIME, share => RTF_Content.AnchoredPosition = start with { Y = start.Y * (1 - share) })
            );
    }

    public void OnChangeScrollValue(Vector2 position) => RefreshMask();

    /// <summary>What is above and below the list fades behind its edges; who flies up at a claim does not.</summary>
    private void RefreshMask()
    {
        if (!_mask.Exists())
            return;
        // Zero or less when all cards fit; both paddings then start from 0.
        var hidden = RTF_Content.Height - RTF_Self.Height;
        var (top, bottom) = (0f, 0f);
        if (hidden > 0)
        {
            // 1 at the top of the list and 0 at its end. The top padding grows to 20 over the
            // first 15% of the way, the bottom one to -10 over the last 15%. At 7.5% the share is
            // 0.925 and top is 20 * (1 - 0.5) = 10; halfway, top is 20 and bottom 0.
            var share = 1 - Math.Clamp(RTF_Content.AnchoredPosition.Y / hidden, 0, 1);
            top = MASK_PADDING_TOP * (1 - Math.Clamp((share - MASK_VALUE_TOP) / (1 - MASK_VALUE_TOP), 0, 1));
            bottom = MASK_PADDING_BOTTOM * Math.Clamp((MASK_VALUE_BOTTOM - share) / MASK_VALUE_BOTTOM, 0, 1);
        }
        // A negative padding moves the edge outwards. The smaller value wins, so this holds at any
        // scroll position.
        if (_cards.Count > 0 && _receivingCardIds.Contains(_cards[0].UniqueID))
            top = MathF.Min(top, -_receiveMaskTopExpansion);
        _mask.Padding = _sidePadding with { Y = top, W = bottom };
        // Each fade is as deep as what is hidden on its side, up to 56: scrolled by 20, the upper
        // one is 20, and at the very end the lower one is 0.
        var above = Math.Clamp(RTF_Content.AnchoredPosition.Y, 0, MASK_FADE);
        _mask.Fade = new Vector2(above, Math.Clamp(hidden - RTF_Content.AnchoredPosition.Y, 0, MASK_FADE));
    }
}
