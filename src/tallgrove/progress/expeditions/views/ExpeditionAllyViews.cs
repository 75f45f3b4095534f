/*
 * Shows an ally in two forms: as a card to choose from and as a seat in the team. Neither view
 * decides anything: its owner calls Init with a callback and then fills it, and a press reports
 * the ally id or the seat index back. Both are filled again at a refresh, so their setters switch
 * parts off as well as on.
 */
namespace Tallgrove.Progress;

/// <summary>A friend who could go, and how strong it is.</summary>
public sealed partial class ExpeditionAllyCardView : UIBase
{
    /// <summary>Why it cannot be chosen. Selected ones can be sent back.</summary>
    public enum EAllyCardDimmedState
    {
        /// <summary>
        /// The order counts: SetDimmedState takes each value above Selected for a busy ally and
        /// gives it the dark cover with a reason.
        /// </summary>
        None = 0,
        Selected = 1,
        Dispatch = 2,
        Equiped = 3,
        Tagging = 4,
    }

    [Set]
    private CharacterCard _characterCard = null!;

    [Set]
    private SceneObject _selectedDimmed = null!;

    [Set]
    private SceneObject _dimmed = null!;

    [Set]
    private Label _dimmedText = null!;

    [Set]
    private Label _combatPowerText = null!;

    private Action<int>? _onClickCard;
    private int _allyId;

    /// <summary>
    /// Replaces the callback instead of adding to it, so a card that is set up again at each
    /// refresh still reports a press once.
    /// </summary>
    public void Init(Action<int> onClickCard) => _onClickCard = onClickCard;

    public void SetCard(int allyID, EAllyRarityType rarity, Sprite? thumbnail, int combatPower)
    {
        _allyId = allyID;
        _characterCard.SetCard(rarity, thumbnail);
        _combatPowerText.Text = combatPower.ToStringWithUnit();
    }

    public void SetDimmedState(EAllyCardDimmedState state)
    {
        _selectedDimmed.SetActive(state == EAllyCardDimmedState.Selected);
        // Selected has its own cover; Dispatch, Equiped and Tagging share this one. With None both
        // are off.
        _dimmed.SetActive(state > EAllyCardDimmedState.Selected);
        if (state <= EAllyCardDimmedState.Selected)
            return;
        // None and Selected have already left, so the last case stands for Tagging.
        var reason = state switch
        {
            EAllyCardDimmedState.Dispatch => LocaleKey.EXPEDITION_IN_PROGRESS,
            EAllyCardDimmedState.Equiped => LocaleKey.EXPEDITION_IN_EQUIP,
            _ => LocaleKey.EXPEDITION_IN_TAGGING,
        };
        _dimmedText.Text = reason.Locale();
    }

    public override void OnButtonEvent(Button button) => _onClickCard?.Invoke(_allyId);
}

/// <summary>A seat in the team.</summary>
public sealed partial class ExpeditionAllySlotView : UIBase
{
    /// <summary>How a friend of one rarity is framed.</summary>
    public sealed class ExpeditionAllySlotViewData
    {
        [Set]
        private EAllyRarityType _rarityType = EAllyRarityType.Unknown;

        [Set]
        private Sprite? _frameSprite = null;

        [Set]
        private Sprite? _backgroundSprite = null;

        public EAllyRarityType RarityType => _rarityType;
        public Sprite? FrameSprite => _frameSprite;
        public Sprite? BackgroundSprite => _backgroundSprite;
    }

    [Set]
    private List<ExpeditionAllySlotViewData> _allySlotViewDatas = [];

    private Action<int>? _onClickSlot;
    /// <summary>
    /// -1 until Init has given the seat its number.
    /// </summary>
    private int _slotIndex = -1;

    public void Init(int slotIndex, Action<int> onClickSlot) => (_slotIndex, _onClickSlot) = (slotIndex, onClickSlot);

    /// <param name="allyID">Below 1: the seat is free.</param>
    public void SetAlly(int allyID)
    {
        // Ids below 1 are not looked up. An id without a definition is shown as a free seat too.
        var def = allyID < 1 ? null : StaticsAlly.GetDef(allyID);
        BTN_AllySlot.Object.SetActive(def is not null);
        GO_EmptySlot.SetActive(def is null);
        if (def is null)
            return;
        IMG_Zuvi.Sprite = AllyHelper.LoadBtnThumbnail(def);
        // The first entry with the ally's rarity gives frame and background.
        if (_allySlotViewDatas.Find(data => data.RarityType == def.Rarity) is { } look)
            (IMG_Frame.Sprite, IMG_Back.Sprite) = (look.FrameSprite, look.BackgroundSprite);
    }

    public override void OnButtonEvent(Button button) => _onClickSlot?.Invoke(_slotIndex);
}
