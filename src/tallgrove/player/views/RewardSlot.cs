/*
 * Shows a reward, fixed or as a range, on a coloured slot with an optional arrow, and reports
 * presses. Both Set overloads look up the colour and go on to SetWithSlotColor, which keeps the
 * reward, fills either the ally card or the RewardView, and lets Dress pick the slot and arrow
 * sprites. The two pictures exclude each other: ShowAlly hides the RewardView, and Dress hides the
 * ally card for other kinds. Release drops the press handler along with the reward, so a reused
 * slot needs Init again.
 */
namespace Tallgrove.Player;

public enum ArrowDirection
{
    None = 0,
    Left = 1,
    Right = 2,
    Up = 3,
    Down = 4,
}

/// <summary>A reward on a slot whose colour tells how precious it is; a friend on a card of its own. It can be pressed.</summary>
public sealed partial class RewardSlot : UIBase
{
    [Set]
    private RewardView _rewardView = null!;

    [Set]
    private CharacterCard _allyCard = null!;

    /// <summary>By the number of the colour.</summary>
    [Set]
    private List<Sprite> _slotSprites = [];

    [Set]
    private List<Sprite> _slotArrowSpriteList = [];

    /// <summary>
    /// Has to be a valid index of _slotSprites, since Dress uses it unchecked when a colour is out
    /// of range.
    /// </summary>
    [Set]
    private int _defaultSlotNum;

    private Action<RewardSlot>? _onSlotClick;

    /// <summary>One of the two is set.</summary>
    public RewardInfo RewardInfo { get; private set; }
    public RewardRangeInfo RewardRangeInfo { get; private set; }

    public void Init(Action<RewardSlot>? onSlotClick) => _onSlotClick = onSlotClick;

    public void Release()
    {
        _onSlotClick = null;
        (RewardInfo, RewardRangeInfo) = (default, default);
    }

    public void Set(RewardInfo reward, ArrowDirection arrow = ArrowDirection.None) =>
        SetWithSlotColor(reward, ColourOf(reward.RewardInfoDef), 0, arrow);

    public void Set(RewardRangeInfo reward, ArrowDirection arrow = ArrowDirection.None) =>
        SetWithSlotColor(reward, ColourOf(reward.RewardInfoDef), 0, arrow);

    public void SetWithSlotColor(RewardInfo reward, int slotColor, int subIconNum, ArrowDirection arrow = ArrowDirection.None)
    {
        (RewardInfo, RewardRangeInfo) = (reward, default);
        // The sub-icon number plays no part for an ally.
        if (reward.Type == ERewardType.Ally)
            ShowAlly(reward.Param, reward.Value.ToStringWithUnit());
        else
            _rewardView.Set(reward, subIconNum);
        Dress(reward.Type, slotColor, arrow);
    }

    public void SetWithSlotColor(RewardRangeInfo reward, int slotColor, int subIconNum, ArrowDirection arrow = ArrowDirection.None)
    {
        (RewardInfo, RewardRangeInfo) = (default, reward);
        // The range of an ally is worded by RewardView, the same way as for the other kinds.
        if (reward.Type == ERewardType.Ally)
            ShowAlly(reward.Param, RewardView.GetAmountRangeText(reward.Type, reward.MinValue, reward.MaxValue));
        else
            _rewardView.Set(reward, subIconNum);
        Dress(reward.Type, slotColor, arrow);
    }

    /// <summary>
    /// None matches no image, so all four arrows are switched off; any other direction leaves just
    /// its own on.
    /// </summary>
    public void SetArrowDirection(ArrowDirection arrow)
    {
        IMG_ArrowLeft.Object.SetActive(arrow == ArrowDirection.Left);
        IMG_ArrowRight.Object.SetActive(arrow == ArrowDirection.Right);
        IMG_ArrowUp.Object.SetActive(arrow == ArrowDirection.Up);
        IMG_ArrowDown.Object.SetActive(arrow == ArrowDirection.Down);
    }

    /// <summary>
    /// Hands over the slot itself, so that the handler can read whichever reward is set. Without a
    /// handler the press does nothing.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onSlotClick?.Invoke(this);

    /// <summary>
    /// A reward without a definition takes the default colour.
    /// </summary>
    private int ColourOf(RewardInfoDef? def) => def?.SlotColor ?? _defaultSlotNum;

    private void Dress(ERewardType type, int slotColor, ArrowDirection arrow)
    {
        if (type != ERewardType.Ally)
            GO_AllyView.SetActive(false);
        // With 5 sprites, colour 7 or -1 falls back to the default one.
        IMG_Slot.Sprite = _slotSprites[slotColor >= 0 && slotColor < _slotSprites.Count ? slotColor : _defaultSlotNum];
        // Arrows have no such fallback: a colour outside their list leaves them the sprites they
        // had.
        if (slotColor >= 0 && slotColor < _slotArrowSpriteList.Count)
            foreach (var image in (ReadOnlySpan<Image>)[IMG_ArrowUp, IMG_ArrowDown, IMG_ArrowLeft, IMG_ArrowRight])
                image.Sprite = _slotArrowSpriteList[slotColor];
        SetArrowDirection(arrow);
    }

    private void ShowAlly(int allyID, string amount)
    {
        _rewardView.Hide();
        if (StaticsAlly.GetDef(allyID) is not { } def)
            return;
        GO_AllyView.SetActive(true);
        var thumbnail = ResourceLoader.Load<Sprite>(def.ThumbnailPath);
        if (thumbnail is null)
        {
            Log.Error($"[RewardViewWithSlot] Failed to load thumbnail: {def.ThumbnailPath}");
            thumbnail = AllyHelper.GetDefaultAllyThumbnail();
        }
        if (thumbnail is null)
            return;
        _allyCard.SetCard(def.Rarity, thumbnail);
        TMP_Amount.Text = amount;
    }
}
