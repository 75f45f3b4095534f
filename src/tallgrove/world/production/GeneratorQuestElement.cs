/*
 * Draws the parts of a station's quest view: one element for a wanted collection, and the glass
 * that fills as collections are completed. GeneratorQuestElement.Set writes a quest's title,
 * reward and cost, keeps two callbacks and shows one state object; OnButtonEvent later picks
 * between those callbacks. GeneratorQuestPopupCapsule turns a count into heights for a normal and
 * a glowing picture, which have to move together.
 */
namespace Tallgrove.World;

/// <summary>One thing that a station wants.</summary>
public sealed partial class GeneratorQuestElement : UIBase
{
    [Set]
    private List<SceneObject> _stateGOs = [];

    [Set]
    private RewardView _rewardView = null!;

    private Action? _onClickGlasses;
    private Action? _onClickClaim;

    public void Set(GeneratorCollectionQuestInfo quest, Action onClickGlasses, Action onClickClaim)
    {
        (_onClickGlasses, _onClickClaim) = (onClickGlasses, onClickClaim);
        var isSpino = quest.Def.TargetEnemyDef?.EnemyTypeEnum.IsSpino() == true;
        LocaleHelper.Localize(TMP_Title, isSpino ? LocaleKey.POPUP_AIR_UNIT_QUEST_VIVEDODO : LocaleKey.POPUP_AIR_UNIT_QUEST_DRAGONFLY);
        _rewardView.Set(quest.RewardInfo);
        CLS_QuestCost.IMG_Icon.Sprite = CurrencyHelper.LoadThumbnail(quest.ConditionCollectionType);
        CLS_QuestCost.TMP_Amount.Text = $"{quest.CollectedAmount}/{quest.ConditionCollectionAmount}";
        // The block is tested first because IsRewardable does not ask whether the quest is open.
        var state = quest switch
        {
            { IsActivated: false } => GO_Block,
            { IsRewardable: true } => CLS_ButtonState.GO_CanClaim,
            { IsRewarded: true } => CLS_ButtonState.GO_Rewarded,
            _ => CLS_ButtonState.GO_Ongoing,
        };
        // Only objects in _stateGOs are switched, so the four states above must be in that list to
        // appear and to vanish.
        foreach (var one in _stateGOs)
            one.SetActive(one == state);
    }

    /// <summary>
    /// A button other than BTN_Claim counts as the glasses.
    /// </summary>
    public override void OnButtonEvent(Button button) => (button == CLS_ButtonState.BTN_Claim ? _onClickClaim : _onClickGlasses)?.Invoke();
}

/// <summary>A glass whose picture takes its colours back as the juice rises.</summary>
public sealed partial class GeneratorQuestPopupCapsule : UIBase
{
    private const float HEIGHT_FIRST_FILL = 27;
    private const float HEIGHT_FULL_FILL = 170;
    private const float POS_Y_OFFSET_FILL_TOP = -132;
    private const float HEIGHT_FIRST_FILL_SHINE = 25;
    private const float HEIGHT_FULL_FILL_SHINE = 175;
    private const float POS_Y_FIRST_FILL_TOP_SHINE = -112;
    private const float HEIGHT_FIRST_DRAGONFLY = 150;
    private const float GLOW_VOLUME = 0.5f;

    private static readonly int ANIM_HASH_COMPLETE_REFINE = Animator.Hash("CompleteRefine");

    [Set]
    private Animator? _anim = null;

    public void SetTwinkle(bool isOn) => CVG_Twincle.Object.SetActive(isOn);

    public void SetLiquidHeight(int completed, int max)
    {
        // The first completed one gives the lowest level, hence the minus one. With max 5,
        // completed 1 gives 0, 3 gives 0.5 and 5 gives 1. The test of max also prevents a division
        // by zero.
        var progress = completed <= 1 || max <= 1 ? 0 : Math.Clamp((completed - 1f) / (max - 1), 0, 1);
        var dragonfly = HEIGHT_FIRST_DRAGONFLY * (1 - progress);
        Fill(CLS_NormalFill.RTF_Fill, CLS_NormalFill.RTF_Fill_Top, HEIGHT_FIRST_FILL, HEIGHT_FULL_FILL, POS_Y_OFFSET_FILL_TOP);
        Fill(CLS_GlowFill.RTF_Fill, CLS_GlowFill.RTF_Fill_Top, HEIGHT_FIRST_FILL_SHINE, HEIGHT_FULL_FILL_SHINE, POS_Y_FIRST_FILL_TOP_SHINE);
        CLS_NormalFill.RTF_Rect_Dragonfly.Height = CLS_GlowFill.RTF_Rect_Dragonfly.Height = dragonfly;

        void Fill(RectTransform fill, RectTransform top, float first, float full, float offset)
        {
            // Progress is 0 for none and for one completed, so completed tells the empty glass
            // from the first fill. At progress 0.5 the normal fill is 98.5 high and its top lies
            // at 98.5 - 132 = -33.5.
            fill.Height = completed == 0 ? 0 : float.Lerp(first, full, progress);
            // An empty glass has no surface, and a full one hides it too.
            top.Object.SetActive(completed > 0 && progress < 1);
            top.AnchoredPosition = top.AnchoredPosition with { Y = fill.Height + offset };
        }
    }

    public void PlayMaxAnim()
    {
        _anim.Alive()?.Play(ANIM_HASH_COMPLETE_REFINE);
        AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell_Glow, GLOW_VOLUME);
    }
}
