/*
 * Shows a list of friends and reports the one that the player confirms. TryRefresh passes
 * PopupData to the view, and the view sends Confirm, Glasses or Cancel to OnEvent, which calls the
 * context. While the player chooses, the current choice lives in the view's _selectedAllyID and
 * leaves with the event, not through PopupData.
 */
namespace Tallgrove.Eggs;

/// <summary>Lets the player choose the friend whom an egg promises.</summary>
public sealed class GachaEggPickupPopup
    : PopupBase<
        GachaEggPickupPopup.PopupContext,
        GachaEggPickupPopupView,
        PopupViewEmptyContext,
        GachaEggPickupPopupView.EEvent,
        GachaEggPickupPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>The choice is made.</summary>
        public Action<int>? SelectAlly { get; set; }

        /// <summary>Shows somebody alive.</summary>
        public Action<int>? ShowGlasses { get; set; }
    }

    public sealed class PopupData : IPopupData
    {
        public IReadOnlyList<int> AllyIDs { get; set; } = [];

        /// <summary>-1: nobody yet.</summary>
        public int SelectedAllyID { get; set; } = -1;

        public void Clear() => (AllyIDs, SelectedAllyID) = ([], -1);
    }

    // spelled as the file is
    protected override string ViewPrefabPath => "GachaEgg/GachaEggPickupPopupVIew";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // The order counts: SetAllyIDs creates the rows that SetSelectedAllyID then walks through.
        // An empty list makes the refresh report failure.
        View.SetAllyIDs(Data.AllyIDs);
        View.SetSelectedAllyID(Data.SelectedAllyID);
        return Data.AllyIDs.Count > 0;
    }

    protected override void OnEvent(GachaEggPickupPopupView.EEvent eventType, object? param)
    {
        // Looking at a friend leaves the popup open, so the player can go on choosing; Confirm and
        // Cancel both end in Hide.
        if (eventType == GachaEggPickupPopupView.EEvent.Glasses)
        {
            Context.ShowGlasses?.Invoke((int)param!);
            return;
        }
        if (eventType == GachaEggPickupPopupView.EEvent.Confirm)
            Context.SelectAlly?.Invoke((int)param!);
        Hide();
    }
}

public sealed partial class GachaEggPickupPopupView : ScalingPopupView<PopupViewEmptyContext, GachaEggPickupPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Confirm = 1,
        Glasses = 2,
        Cancel = 4,
    }

    [Set]
    private Toggle _toggleFilter = null!;

    [Set]
    private ShopAllyCard _selectedCard = null!;

    [Set]
    private ShopAllyCard _card = null!;

    private Rows<ShopAllyCard>? _cards;
    private IReadOnlyList<int> _allyIDs = [];
    private int _selectedAllyID = -1;

    protected override void OnInit(PopupViewEmptyContext viewContext) => _selectedCard.Init(new ShopAllyCard.Context(UseAnim: true));

    public void SetAllyIDs(IReadOnlyList<int> allyIDs)
    {
        _allyIDs = allyIDs;
        ShowCards();
    }

    /// <summary>
    /// Also the click handler of the cards in the list. A negative ID swaps the confirm button for
    /// GO_Confirm_Off, so nothing can be confirmed before a friend is chosen.
    /// </summary>
    public void SetSelectedAllyID(int allyID)
    {
        _selectedAllyID = allyID;
        _selectedCard.Object.SetActive(allyID >= 0);
        _selectedCard.SetAllyID(allyID);
        GO_UnselectCard.SetActive(allyID < 0);
        BTN_Confirm.Object.SetActive(allyID >= 0);
        GO_Confirm_Off.SetActive(allyID < 0);
        foreach (var card in _cards!.Shown)
            card.SetIsSelected(card.AllyID == allyID);
    }

    public override void OnToggleEvent(Toggle toggle) => ShowCards();

    /// <summary>
    /// Any button other than BTN_Confirm cancels; the ID goes along then too, but OnEvent does not
    /// read it.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Confirm ? EEvent.Confirm : EEvent.Cancel, _selectedAllyID);

    /// <summary>Those whom the player does not have, if he asks for them. When he has all, they stay.</summary>
    private void ShowCards()
    {
        // For IDs 3, 7, 7, 9 with 3 collected, the filter leaves 7 and 9; without it 3, 7 and 9
        // are shown. The choice itself is not touched, so a friend stays chosen even when the
        // filter hides his card.
        var missing = _allyIDs.Where(static id => !AllyManagementManager.IsCollected(id)).ToList();
        var context = new ShopAllyCard.Context(SetSelectedAllyID, allyID => DoEvent(EEvent.Glasses, allyID));
        (_cards ??= new Rows<ShopAllyCard>(_card)).Show(
            (_toggleFilter.IsOn && missing.Count > 0 ? missing : _allyIDs).Distinct(),
            (card, allyID) =>
            {
                card.Init(context);
                card.SetAllyID(allyID);
                card.SetIsSelected(allyID == _selectedAllyID);
            }
        );
    }
}
