/*
 * Shows the friends to choose from and the one who is chosen. AllyTagCard draws a single friend;
 * the collection places and the slot wrap it and pass presses on through callbacks, without
 * changing the choice themselves. The scroll view reads the ally set at each Refresh, sorts it and
 * fills the grid up with empty places. Its Init must come before Refresh, since that creates the
 * rows.
 */
namespace Tallgrove.Allies;

/// <summary>A friend to turn into.</summary>
public sealed partial class AllyTagCard : UIBase
{
    /// <summary>
    /// The numbers go to the animator as iState, so they have to agree with the values that its
    /// states expect.
    /// </summary>
    public enum EState
    {
        Uncollected = 1,
        Unequipped = 2,
        Equipped = 3,
        Dispatching = 4,
    }

    private static readonly int HASH_STATE = Animator.Hash("iState");

    [Set]
    private CharacterCard _characterCard = null!;

    public void Refresh(IAllyInst ally, bool isDispatching)
    {
        // The order decides when several apply: a friend who is equipped and also dispatched shows
        // as Dispatching.
        var state =
            !ally.IsCollected ? EState.Uncollected
            : isDispatching ? EState.Dispatching
            : ally.IsEquipped ? EState.Equipped
            : EState.Unequipped;
        AMT_Animator.SetInt(HASH_STATE, (int)state);
        _characterCard.SetCard(ally.RarityType, ally.Thumbnail);
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{ally.Level}";
    }
}

public sealed partial class AllyTagCollectionCardView : UIBase
{
    [Set]
    private AllyTagCard _card = null!;
    private Action<IAllyInst>? _evtPress;

    public IAllyInst? Ally { get; private set; }

    public OnboardingInfo Onboarding_GetInfo() => new(RTF_Onboarding_Button, BTN_Button.Press);

    /// <param name="ally">None: an empty place.</param>
    public void Refresh(IAllyInst? ally, bool isDispatching, Action<IAllyInst>? evtPress)
    {
        (Ally, _evtPress) = (ally, evtPress);
        // Just one of the two objects is visible. The hidden card keeps its last friend, but Ally
        // is null then and a press does nothing.
        GO_AllyEmptyCard.SetActive(ally is null);
        _card.Object.SetActive(ally is not null);
        if (ally is not null)
            _card.Refresh(ally, isDispatching);
    }

    public override void OnButtonEvent(Button button)
    {
        if (Ally is not null)
            _evtPress?.Invoke(Ally);
    }
}

/// <summary>All friends whom one has met, the rarest last.</summary>
public sealed partial class AllyTagCollectionScrollView : UIBase
{
    private const float ROOM_BELOW = 100;

    [Set]
    private AllyTagCollectionCardView _origin = null!;

    [Set]
    private SceneObject _root = null!;

    /// <summary>
    /// Must be above 0, as Refresh divides by it, and should equal the columns of the layout for
    /// the last row to fill up.
    /// </summary>
    [Set]
    private int _columnCount = 4;

    /// <summary>
    /// The caller's own dictionary, read anew at each Refresh, so a friend collected since then
    /// turns up.
    /// </summary>
    private IReadOnlyDictionary<int, IAllyInst> _allySet = null!;
    private Action<IAllyInst>? _evtPressCard;
    private Func<int, bool>? _isAllyDispatching;
    private Rows<AllyTagCollectionCardView> _cards = null!;

    public void Init(IReadOnlyDictionary<int, IAllyInst> allySet, Action<IAllyInst> evtPressCard, Func<int, bool> isAllyDispatching) =>
        (_allySet, _evtPressCard, _isAllyDispatching, _cards) = (allySet, evtPressCard, isAllyDispatching, new(_origin, _root));

    public void Refresh()
    {
        var friends = _allySet.Values.Where(static ally => ally.IsCollected);
        // The ID breaks ties within a rarity and keeps the places the same from one Refresh to the
        // next.
        List<IAllyInst?> places = [.. friends.OrderBy(static ally => ally.RarityType).ThenBy(static ally => ally.ID)];
        // Six friends in 4 columns get 2 empty places. A full last row gets a whole empty row: 8
        // friends, or none, give 4.
        for (var empty = _columnCount - places.Count % _columnCount; empty > 0; empty--)
            places.Add(null);
        _cards.Show(
            places,
            (card, ally) => card.Refresh(ally, ally is not null && _isAllyDispatching?.Invoke(ally.ID) == true, _evtPressCard)
        );
        // The layout has to be rebuilt first, because the height read below would otherwise still
        // be that of the previous cards.
        Interface.RebuildNow(SR_ScrollView.Content!);
        SR_ScrollView.Content!.SizeDelta = SR_ScrollView.Content.SizeDelta with { Y = GLG_LayoutGroup.Object.Rect!.Height + ROOM_BELOW };
    }

    /// <summary>
    /// Null when no shown card holds this friend. Empty places have no Ally and match no id.
    /// </summary>
    public OnboardingInfo? Onboarding_CollectionCardView(int allyID) =>
        _cards.Shown.FirstOrDefault(card => card.Ally?.ID == allyID).Alive()?.Onboarding_GetInfo();
}

/// <summary>Who is chosen. A press sends it away.</summary>
public sealed partial class AllyTagSlotView : UIBase
{
    public enum EState
    {
        Locked = 1,
        Unequipped = 2,
        Equipped = 3,
    }

    private static readonly int HASH_STATE = Animator.Hash("iState");

    [Set]
    private AllyTagCard _allyCard = null!;
    private Action? _onPressSlot;

    public void Init(Action onPressSlot) => _onPressSlot = onPressSlot;

    public void ShowAlly(IAllyInst? ally)
    {
        // Without a friend only the animator changes; the card keeps what it showed last.
        AMT_Animator.SetInt(HASH_STATE, (int)(ally is null ? EState.Unequipped : EState.Equipped));
        if (ally is not null)
            _allyCard.Refresh(ally, isDispatching: false);
    }

    /// <summary>
    /// Also reported when the slot is empty; what that means is up to the receiver.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onPressSlot?.Invoke();
}
