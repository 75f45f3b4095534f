/*
 * Fills and animates the card of one friend. OnInit must run first, as it stores the context and
 * creates the skill rows; SetAllyInfo then sets _ally and _shownLevel, from which the other
 * methods draw level, attack, skills, price and buttons. Presses close the skill bubble and go out
 * through the context's callbacks, or as an event for closing. The stage with the model is reached
 * through World, which may be null at any time. During a level-up the refresh methods hold back,
 * and the animation ends with a full SetAllyInfo.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>One friend, alive and large: how strong, what tricks, and what makes it grow.</summary>
public sealed partial class AllyDetailPopupView : PopupViewBase<AllyDetailPopupView.PopupContext, AllyDetailPopupView.EEvent>, IClickable
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
    }

    public sealed class PopupContext : IPopupViewContext
    {
        public Action<IAllyInst>? EvtPressEquip { get; init; }
        public Action<IAllyInst>? EvtPressUpgrade { get; init; }
        public Action<IAllyInst>? EvtPressObtainAlly { get; init; }
        public Func<IAllyInst, bool>? CanGuideToObtainAlly { get; init; }

        /// <summary>The stage where the friend stands.</summary>
        public Func<AllyDetailPopupWorld?>? GetWorld { get; init; }

        public void Release() { }
    }

    /// <summary>
    /// Screen ratios are width divided by height, so the taller screen has the smaller number.
    /// </summary>
    private const float SCREEN_RATIO_9_16 = 9f / 16;
    private const float SCREEN_RATIO_9_21 = 9f / 21;
    private const float POPUP_HEIGHT_9_16 = 920;
    private const float POPUP_HEIGHT_9_21 = 1100;
    private const float SCROLL_VIEW_ORIGINAL_BOTTOM = 285;
    private const float SCROLL_VIEW_INFO_ONLY_BOTTOM = 215;
    private const float PAPER_ORIGINAL_BOTTOM = 35;
    private const float PAPER_INFO_ONLY_BOTTOM = 150;
    private const float BUTTON_ORIGINAL_POS_Y = -20;
    private const float BUTTON_INFO_ONLY_POS_Y = 70;
    private const float ROAR_DELAY = 0.4f;

    [Set]
    private CurrencyHUD _meatHUD = null!;

    [Set]
    private CurrencyHUD _evolutionStoneHUD = null!;

    [Set]
    private CurrencyHUD _amberHUD = null!;

    [Set]
    private RarityLabel _rarityLabel = null!;

    [Set]
    private AllyExpProgressBar _progressBar = null!;

    [Set]
    private StatView _statView = null!;

    [Set]
    private AllyEquipButton _equipBtn = null!;

    [Set]
    private AllyUpgradeButton _upgradeBtn = null!;

    [Set]
    private SkillDescBubble _skillDescBubble = null!;

    [Set]
    private List<SkillIcon> _icons = [];

    [Set]
    private SkillInfoView _skillInfoViewPrefab = null!;

    [Set]
    private SceneObject _expProgressBar = null!;

    [Set]
    private RectTransform _scrollView = null!;

    [Set]
    private RectTransform _paper = null!;

    [Set]
    private RectTransform _closeButton = null!;

    [Set]
    private Image _allyCardIconBack = null!;

    [Set]
    private Image _allyCardIcon = null!;

    [Set]
    private Image _allyCardIconThumbnail = null!;

    [Set]
    private Image _paperBottomDeco = null!;

    private PopupContext _context = null!;
    private Rows<SkillInfoView> _skillInfos = null!;
    private IAllyInst? _ally;
    /// <summary>
    /// The level that the card displays. It differs from the friend's own when a target level is
    /// given, and during a level-up until the Stat step.
    /// </summary>
    private int _shownLevel;
    private bool _isInfoOnly;

    public AllyEquipButton EquipButton => _equipBtn;
    public AllyUpgradeButton UpgradeButton => _upgradeBtn;
    public OnboardingInfo Onboarding_CloseButton => new(RTF_Onboarding_Close, BTN_Close.Press);
    public OnboardingInfo Onboarding_Popup => new(RTF_OnboardingPopupRect, static () => { });
    public OnboardingInfo Onboarding_TabToContinue => new(RTF_TabToContinue, static () => { });

    private AllyDetailPopupWorld? World => _context.GetWorld.Alive()?.Invoke();

    protected override void OnInit(PopupContext viewContext)
    {
        _context = viewContext;
        _meatHUD.SetCurrencyType(ECurrencyType.Meat);
        _amberHUD.SetCurrencyType(ECurrencyType.Amber);
        _evolutionStoneHUD.SetCurrencyType(ECurrencyType.EvolutionStone);
        _skillInfos = new Rows<SkillInfoView>(_skillInfoViewPrefab, RTF_Content.Object);
        foreach (var icon in _icons)
            icon.Init(ToggleSkillDescBubble);
        // Both buttons go through Press, so the bubble closes before the owner acts.
        _equipBtn.Init(ally => Press(viewContext.EvtPressEquip, ally));
        _upgradeBtn.Init(ally => Press(viewContext.EvtPressUpgrade, ally));
        _skillDescBubble.Hide();
    }

    // ---- coming and going

    public override IEnumerator Co_Appear()
    {
        ANI_Animation.Play("Show");
        // The roar starts 0.4 seconds into the opening animation, and the stage is looked up only
        // then, as it may have gone in the meantime.
        yield return CoroutineUtil.WaitForSecondsUnscaled(ROAR_DELAY);
        World.Alive()?.Animate(PreviewAllyModel.EAnimationType.Roar);
        yield return CoroutineUtil.WaitWhile(() => ANI_Animation.IsPlaying);
    }

    public override IEnumerator Co_Disappear()
    {
        ANI_Animation.Play("Hide");
        yield return CoroutineUtil.WaitWhile(() => ANI_Animation.IsPlaying);
        // Ends in the same clean-up as a skipped closing, so both ways leave the card in the same
        // state for its next showing.
        DisappearWithSkip();
    }

    public override void AppearWithSkip() => ANI_Animation.ShowEnd("Show");

    public override void DisappearWithSkip()
    {
        EndLevelUp();
        OnEndEvoStoneOnboarding();
        _skillDescBubble.Hide();
        _upgradeBtn.SetButtonShining(false);
    }

    public void AdjustPopupHeightForScreenRatio()
    {
        var ratio = Interface.Size.X / Interface.Size.Y;
        // Share is 0 at 9:16 and 1 at 9:21, and the clamp keeps wider or taller screens at those
        // ends. At 9:18 the ratio is 0.5, so (0.5 - 0.5625) / (0.4286 - 0.5625) gives about 0.467
        // and a height of about 1004.
        var share = Math.Clamp((ratio - SCREEN_RATIO_9_16) / (SCREEN_RATIO_9_21 - SCREEN_RATIO_9_16), 0, 1);
        RTF_PopupView.Height = float.Lerp(POPUP_HEIGHT_9_16, POPUP_HEIGHT_9_21, share);
    }

    // ---- what it shows

    /// <param name="targetLevel">Below 1: the level that the friend has.</param>
    public void SetAllyInfo(IAllyInst ally, int targetLevel)
    {
        // Compared before _ally is replaced. The model is changed for another friend only, so a
        // plain refresh leaves the one on the stage alone.
        if (_ally != ally)
            World.Alive()?.ChangeModel(ally);
        _ally = ally;
        // Needs _ally, set just above, and sets _shownLevel, which the attack and the skills below
        // read. Moving it down would show them for the previous level.
        ShowLevel(targetLevel < 1 ? ally.Level : targetLevel);
        _rarityLabel.AllyNameText.Text = ally.LocalizedName;
        ShowAttack(ally, _shownLevel);
        RefreshSkill();
        _equipBtn.Refresh(ally, ally.IsEquippable);
        RefreshUpgradeCostInfo();
        RefreshActionButtonVisibility();
        _allyCardIconBack.Sprite = _allyCardIcon.Sprite = AllyHelper.GetAllyCardSprite(ally.RarityType);
        _allyCardIconThumbnail.Sprite = ally.Thumbnail;
    }

    private void ShowAttack(IAllyInst ally, int level) => _statView.Set(ally.GetAtkDmg(level), ally.GetAddedAtkDmg(level));

    public void RefreshAllyInfo()
    {
        // Nothing is lost by ignoring a call during a level-up, because the animation finishes
        // with SetAllyInfo itself. The -1 stands for the friend's own level.
        if (_ally is not null && !IsLevelingUp)
            SetAllyInfo(_ally, -1);
    }

    public void SetInfoOnlyMode(bool isInfoOnly)
    {
        _isInfoOnly = isInfoOnly;
        foreach (var counter in (ReadOnlySpan<CurrencyHUD>)[_meatHUD, _amberHUD, _evolutionStoneHUD])
            counter.Object.SetActive(!isInfoOnly);
        _paperBottomDeco.Object.SetActive(!isInfoOnly);
        _closeButton.AnchoredPosition = _closeButton.AnchoredPosition with
        {
            Y = isInfoOnly ? BUTTON_INFO_ONLY_POS_Y : BUTTON_ORIGINAL_POS_Y,
        };
        // Only the lower edge moves; the horizontal part of the offset is kept. For info-only the
        // paper ends higher, at 150 instead of 35, while the scroll view reaches lower, at 215
        // instead of 285.
        _paper.OffsetMin = _paper.OffsetMin with { Y = isInfoOnly ? PAPER_INFO_ONLY_BOTTOM : PAPER_ORIGINAL_BOTTOM };
        _scrollView.OffsetMin = _scrollView.OffsetMin with { Y = isInfoOnly ? SCROLL_VIEW_INFO_ONLY_BOTTOM : SCROLL_VIEW_ORIGINAL_BOTTOM };
        // The visibility of the buttons depends on _isInfoOnly, so it is worked out again after
        // the change.
        RefreshActionButtonVisibility();
    }

    /// <summary>The player has more or less of what a level costs.</summary>
    public void RefreshUpgradeCostInfo()
    {
        // The currencies may change before a friend has been set; there is nothing to refresh
        // then.
        if (_ally is null)
            return;
        _upgradeBtn.Refresh(_ally);
        // The price may change at any moment, but the shine and the bar belong to the running
        // animation, and setting them here would break into it.
        if (IsLevelingUp)
            return;
        RefreshButtonShining();
        SetProgress(immediately: true);
    }

    private void RefreshButtonShining() => _upgradeBtn.SetButtonShining(_ally is { IsMaxLevel: false, IsUpgradable: true });

    private void ShowLevel(int level)
    {
        _shownLevel = level;
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{level}";
        // Combat power is calculated for the displayed level, not for the friend's own, so it
        // matches the number above. _ally must be set before this is called.
        _rarityLabel.Refresh(_ally!.RarityType, StatCalculator.CalculateAllyCombatPower(_ally.ID, level));
    }

    private void SetProgress(bool immediately) =>
        _progressBar.SetProgress(_ally!.Exp, _ally.NeedUpgradeExp, _ally.IsUpgradable, _ally.IsMaxLevel, immediately);

    private void RefreshActionButtonVisibility()
    {
        var isCollected = _ally is { IsCollected: true };
        // A missing callback counts as "cannot be obtained". The callback is asked only about a
        // friend that is not collected.
        var canObtain = _ally is not null && !isCollected && _context.CanGuideToObtainAlly?.Invoke(_ally) == true;
        // In info-only mode all five objects are off. Otherwise a collected friend has upgrade,
        // equip and bar; an uncollected one that can be obtained has obtain, equip and bar; any
        // other has just the notice that it cannot be obtained.
        _upgradeBtn.Object.SetActive(!_isInfoOnly && isCollected);
        GO_ObtainButton.SetActive(!_isInfoOnly && canObtain);
        GO_CannotObtain.SetActive(!_isInfoOnly && !isCollected && !canObtain);
        TMP_CannotObtain.Text = (
            _ally is { RarityType: EAllyRarityType.Mythic } ? LocaleKey.ALLY_IN_COSMIC_EGG : LocaleKey.ALLY_CANNOT_OBTAIN
        ).Locale();
        _equipBtn.Object.SetActive(!_isInfoOnly && (isCollected || canObtain));
        _expProgressBar.SetActive(!_isInfoOnly && (isCollected || canObtain));
        TMP_Obtain.Text = LocaleKey.GET_ALLY.Locale();
    }

    // ---- its tricks

    private void RefreshSkill()
    {
        // A friend without skills gets an empty group, so that the icons of the previous friend
        // are cleared too.
        var skills = _ally!.SkillGroup ?? new AllySkillGroup([]);
        RefreshIcons(skills);
        _skillInfos.Show(
            skills,
            (row, skill) =>
            {
                row.Init(OnSkillLinkClicked);
                // Locked or not is judged by the displayed level, so a target level previews its
                // skills.
                row.Refresh(skill, _shownLevel >= skill.RequireLevel);
            }
        );
    }

    /// <summary>One icon for each trick that has one. It tells of the last stage reached.</summary>
    private void RefreshIcons(AllySkillGroup skills)
    {
        // Counts the icons filled so far. Take one skill key with stages at levels 1, 5 and 10,
        // shown at level 6: stage 1 takes an icon, stage 5 replaces it there, and stage 10 is
        // passed over. This relies on the group listing the stages in rising order. If even the
        // first stage is locked, it is shown as locked.
        var count = 0;
        foreach (var skill in skills)
        {
            if (skill.SkillDef?.IconThumbnail is null)
                continue;
            var isUnlocked = _shownLevel >= skill.RequireLevel;
            // Only the first count icons are searched, since the later ones may still hold skills
            // from the previous fill.
            var place = _icons.FindIndex(0, count, icon => icon.CurrentSkillData?.SkillKey == skill.SkillKey);
            if (place >= 0 && isUnlocked)
                _icons[place].Refresh(skill, isUnlocked);
            else if (place < 0 && count < _icons.Count)
                _icons[count++].Refresh(skill, isUnlocked);
        }
        // Empties the icons left over, which might otherwise show skills of the previous friend.
        for (; count < _icons.Count; count++)
            _icons[count].Refresh(null, isUnlocked: false);
    }

    private void ToggleSkillDescBubble(SkillDef skill, Vector2 position)
    {
        // A press while the bubble is open closes it, even if it came from another skill; a second
        // press is needed to see that one.
        if (_skillDescBubble.IsShowing)
            _skillDescBubble.Hide();
        else
            _skillDescBubble.Show(skill, position);
    }

    private void OnSkillLinkClicked(int skillKey)
    {
        // The link opens the bubble at the icon with the same key. A skill that has no icon on the
        // card does not react.
        if (_icons.Find(icon => icon.CurrentSkillData?.SkillKey == skillKey) is { CurrentSkillData.SkillDef: { } skill } icon)
            ToggleSkillDescBubble(skill, icon.TipPosition);
    }

    // ---- presses

    /// <summary>Beside the card.</summary>
    public void OnClickBeside() => _skillDescBubble.Hide();

    public void OnClickClose()
    {
        _skillDescBubble.Hide();
        // The view does not close itself; the popup receives this event and calls Hide.
        DoEvent(EEvent.Click_Close);
    }

    public void OnClickObtainAlly() => Press(_context.EvtPressObtainAlly, _ally!);

    void IClickable.OnClick(Pointer pointer) => _skillDescBubble.Hide();

    private void Press(Action<IAllyInst>? act, IAllyInst ally)
    {
        // Hidden first, so the bubble is gone even if the callback is missing or opens something
        // else.
        _skillDescBubble.Hide();
        act?.Invoke(ally);
    }
}
