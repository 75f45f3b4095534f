/*
 * Shows the allies in two groups, collected and not, and swaps them for a single card while one
 * ally waits for a slot. The outer view hands calls on to the scroll view and the selection view
 * and plays the change between them. In the scroll view, Init builds the rows and must come before
 * Refresh, which sorts, splits and fills them. RefreshActiveCards only refills the cards already
 * shown. The sort direction is static and so shared by all scroll views.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A friend in the collection, or the empty place at the end of a row.</summary>
public sealed partial class AllyManagementCollectionCardView : UIBase
{
    [Set]
    private AllyManagementCard _card = null!;

    private Action<IAllyInst>? _evtPress;
    private IAllyInst? _ally;
    private bool _isDispatching;

    public IAllyInst? Ally => _ally;

    public void Init(Action<IAllyInst> evtPress) => _evtPress = evtPress;

    /// <param name="ally">None: an empty place.</param>
    public void Refresh(IAllyInst? ally, bool isDispatching)
    {
        (_ally, _isDispatching) = (ally, isDispatching);
        GO_AllyEmptyCard.SetActive(ally is null);
        // For an empty place the inner card is only hidden, not refreshed; it keeps its old
        // contents unseen.
        _card.Object.SetActive(ally is not null);
        if (ally is not null)
            _card.Refresh(ally, showsBed: true, isDispatching);
    }

    public OnboardingInfo Onboarding_GetInfo() => new(RTF_Onboarding_Button, BTN_Button.Press);

    public override void OnButtonEvent(Button button)
    {
        // The dispatch check comes first, so a dispatched ally gives a message instead of its
        // press. Fill passes false for an empty place, which therefore does nothing.
        if (_isDispatching)
            IngameToastMessage.Show(LocaleKey.THIS_ALLY_IS_DISPATCHING.Locale());
        else if (_ally is not null)
            _evtPress?.Invoke(_ally);
    }
}

/// <summary>Everybody: those who have joined, and those who may.</summary>
public sealed partial class AllyManagementCollectionScrollView : UIBase, IAnimateView<AllyManagementCollectionScrollView.EAnimationType>
{
    public enum EAnimationType
    {
        Default = 0,
        Show = 1,
        Hide = 2,
    }

    /// <summary>
    /// Outlives the single view. Restart is given a callback that puts it back to descending.
    /// </summary>
    private static bool s_isGradeAscending;

    [Set]
    private int _columnCount = 5;

    [Set]
    private SceneObject _ownedRoot = null!;

    [Set]
    private SceneObject _unownedRoot = null!;

    [Set]
    private SceneObject _sortArrow = null!;

    [Set]
    private Label _ownedCountText = null!;

    [Set]
    private Label _unownedCountText = null!;

    [Set]
    private AllyOwnershipBonusView _ownershipBonusView = null!;

    [Set]
    private AllyManagementCollectionCardView _origin = null!;

    private IReadOnlyDictionary<int, IAllyInst> _allySet = null!;
    private Action<IAllyInst> _evtPressCollectionCard = null!;
    private Func<int, bool>? _isAllyDispatching;
    private Rows<AllyManagementCollectionCardView> _owned = null!;
    private Rows<AllyManagementCollectionCardView> _unowned = null!;
    private Routine? _coAnimate;

    public ClipPlayer? ViewAnimation => ANI_Animation;

    static AllyManagementCollectionScrollView() => Restart.Register(() => s_isGradeAscending = false);

    public void SwapCoroutine(IEnumerator? routine) => this.SwapCoroutine(ref _coAnimate, routine);

    /// <summary>Wherever its clip has taken it.</summary>
    public void ShowAtOnce()
    {
        // The running routine ends before the clip is set to its end, so that a half-played Hide
        // does not carry on.
        SwapCoroutine(null);
        Object.SetActive(true);
        // The clip is found by the enum member's name, here "Show"; renaming the member asks for
        // another clip.
        ANI_Animation.ShowEnd($"{EAnimationType.Show}");
    }

    public void Init(
        IReadOnlyDictionary<int, IAllyInst> allySet,
        Action<IAllyInst> evtPressCollectionCard,
        Func<EStatType, OwnershipEffectValue>? getOwnershipStat,
        Func<int, bool>? isAllyDispatching,
        Action? evtPressOwnershipInfo
    )
    {
        (_allySet, _evtPressCollectionCard, _isAllyDispatching) = (allySet, evtPressCollectionCard, isAllyDispatching);
        _ownershipBonusView.Init(getOwnershipStat, evtPressOwnershipInfo);
        (_owned, _unowned) = (new(_origin, _ownedRoot), new(_origin, _unownedRoot));
        // The static order may already be ascending from an earlier view, so the arrow is turned
        // to match it.
        TurnSortArrow();
    }

    public void Release() => _ownershipBonusView.Release();

    public void Refresh()
    {
        _ownershipBonusView.Refresh();
        // Sorting comes before the split because ToLookup keeps the order inside each group. A
        // group without members gives an empty sequence, not an error.
        var allies = _allySet.Values.Order(Comparer<IAllyInst>.Create(CompareGrade)).ToLookup(static ally => ally.IsCollected);
        Show(_owned, [.. allies[true]], _ownedCountText);
        Show(_unowned, [.. allies[false]], _unownedCountText);
    }

    /// <summary>The same cards, with new figures.</summary>
    public void RefreshAfterLevelUp()
    {
        _ownershipBonusView.Refresh();
        RefreshActiveCards();
    }

    public void RefreshActiveCards()
    {
        // Each card is filled again with the ally it already holds. Nobody changes group or place
        // here; an ally collected since then moves over only with a full Refresh.
        foreach (var card in _owned.Shown.Concat(_unowned.Shown))
            Fill(card, card.Ally);
    }

    public void OnClickGradeSortButton()
    {
        s_isGradeAscending = !s_isGradeAscending;
        TurnSortArrow();
        Refresh();
    }

    /// <summary>Scrolls to it, so that a guide can point at it.</summary>
    public OnboardingInfo? Onboarding_CollectionCardView(IAllyInst ally)
    {
        // Only cards now shown are searched. The answer is null when none of them holds this ally.
        if (_owned.Shown.Concat(_unowned.Shown).FirstOrDefault(card => card.Ally == ally) is not { } card)
            return null;
        ScrollTo(card);
        return card.Onboarding_GetInfo();
    }

    /// <summary>The red dot has called the player for him, and he may stand last of all.</summary>
    public void ScrollToFirstUpgradable()
    {
        // The first in the displayed order wins, so the sort direction decides between several.
        if (_owned.Shown.FirstOrDefault(IsUpgradable) is { } card)
            ScrollTo(card);
    }

    /// <summary>
    /// Without a dispatch function the comparison gives null != true, so the ally counts as free.
    /// </summary>
    private bool IsUpgradable(AllyManagementCollectionCardView card) =>
        card.Ally is { IsMaxLevel: false, IsUpgradable: true } ally && _isAllyDispatching?.Invoke(ally.ID) != true;

    private void ScrollTo(AllyManagementCollectionCardView card)
    {
        // Scrolling is stopped so that it does not carry the content on, and the layout is rebuilt
        // at once, because the bounds read next must fit the cards as just filled.
        SR_ScrollView.Stop();
        Interface.RebuildNow(SR_ScrollView.Content!);
        var (window, place) = (SR_ScrollView.Viewport!.Bounds, card.Object.Rect!.Bounds);
        // Moves just far enough. With a window from 0 to 100, a card from -30 to 20 gives +30, one
        // from 90 to 140 gives -40, and one wholly inside gives 0.
        SR_ScrollView.Content!.AnchoredPosition += new Vector2(0, Math.Max(0, window.Y - place.Y) + Math.Min(0, window.Top - place.Top));
    }

    private void Show(Rows<AllyManagementCollectionCardView> rows, List<IAllyInst> allies, Label count)
    {
        // The second number is the whole set and not this group, as in "7/12".
        count.Text = string.Create(CultureInfo.InvariantCulture, $"{allies.Count}/{_allySet.Count}");
        // Rounds up to full rows: 7 allies in 5 columns give (7 + 4) / 5 = 2 rows, so 10 places, 3
        // of them empty. No allies give no places. The column count must not be zero.
        var places = (allies.Count + _columnCount - 1) / _columnCount * _columnCount;
        rows.Show(allies.Concat(Enumerable.Repeat<IAllyInst?>(null, places - allies.Count)), Fill);
    }

    private void Fill(AllyManagementCollectionCardView card, IAllyInst? ally)
    {
        // The handler is set on every fill, so a newly made card has one before it can be pressed.
        card.Init(_evtPressCollectionCard);
        card.Refresh(ally, ally is not null && _isAllyDispatching?.Invoke(ally.ID) == true);
    }

    private void TurnSortArrow() => _sortArrow.LocalTurn = new Vector3(0, 0, s_isGradeAscending ? 90 : -90);

    private static int CompareGrade(IAllyInst a, IAllyInst b)
    {
        // The ID settles equal rarity, so the order does not depend on the dictionary. Turning the
        // sign turns the IDs too: of 3 and 8, ascending puts 3 first and descending 8.
        var order = a.RarityType != b.RarityType ? a.RarityType.CompareTo(b.RarityType) : a.ID.CompareTo(b.ID);
        return s_isGradeAscending ? order : -order;
    }
}

/// <summary>Everybody, or the one who waits for a bed.</summary>
public sealed partial class AllyManagementCollectionView : UIBase
{
    [Set]
    private AllyManagementCollectionScrollView _scrollView = null!;

    [Set]
    private AllyManagementSelectionView _selectionView = null!;

    public void Init(
        IReadOnlyDictionary<int, IAllyInst> allySet,
        Action<IAllyInst> evtPressCollectionCard,
        Action evtPressSelectionCard,
        Func<EStatType, OwnershipEffectValue>? getOwnershipStat,
        Func<int, bool>? isAllyDispatching,
        Action? evtPressOwnershipInfo
    )
    {
        _scrollView.Init(allySet, evtPressCollectionCard, getOwnershipStat, isAllyDispatching, evtPressOwnershipInfo);
        _selectionView.Init(evtPressSelectionCard);
    }

    public void Release() => _scrollView.Release();

    public void Refresh() => _scrollView.Refresh();

    public void RefreshAfterLevelUp() => _scrollView.RefreshAfterLevelUp();

    public void ScrollToFirstUpgradable() => _scrollView.ScrollToFirstUpgradable();

    public OnboardingInfo? Onboarding_CollectionCardView(IAllyInst ally) => _scrollView.Onboarding_CollectionCardView(ally);

    public void ShowScrollView() => _scrollView.Animate(AllyManagementCollectionScrollView.EAnimationType.Show);

    public void ShowSelectionView(IAllyInst ally)
    {
        // The object is switched off in the callback and not here, so that the Hide clip can still
        // be seen.
        _scrollView.Animate(AllyManagementCollectionScrollView.EAnimationType.Hide, () => _scrollView.Object.SetActive(false));
        _selectionView.Object.SetActive(true);
        // Also undoes the scale and fade that the last equip animation left on the card.
        _selectionView.Refresh(ally);
        _selectionView.Animate(AllyManagementSelectionView.EAnimationType.Show);
    }

    /// <summary>The collection comes back.</summary>
    public void HideSelectionView()
    {
        // Callers end a selection even when nobody waits. Without this check the collection would
        // play its Show clip each time.
        if (!_selectionView.Object.ActiveSelf)
            return;
        _selectionView.Hide();
        _selectionView.Animate(AllyManagementSelectionView.EAnimationType.Hide, () => _selectionView.Object.SetActive(false));
        _scrollView.Object.SetActive(true);
        ShowScrollView();
    }

    /// <summary>At once, as the whole screen goes.</summary>
    public void HideView()
    {
        // No clips here: the selection goes off directly and the collection is left as shown,
        // ready for the next opening.
        _selectionView.Hide();
        _selectionView.Object.SetActive(false);
        _scrollView.ShowAtOnce();
    }

    public void PlaySlotEquipAnimation() => _selectionView.PlaySlotEquipAnimation();
}
