/*
 * Gives five ability trees their page and view types; only the normal tree adds behaviour of its
 * own here. Its page runs the first-visit onboarding: OnShow registers the tasks if needed and
 * completes the opening step, and a walk then leads over the first upgrades to the close button.
 * Its view redraws the chapter items together with the rows.
 */
namespace Tallgrove.Progress;

/// <summary>What meat buys. The first visit leads to the first two upgrades, and out again.</summary>
public sealed class AbilityPopup : AbilityPage<AbilityPopupView>, IAutoPlayable
{
    private const int ABILITY_ONB_ID = 1003;
    private const int OPENED = 1;
    private const int BUYS = 2;

    /// <summary>
    /// The order here is the order in which the walk visits them.
    /// </summary>
    private static readonly EAbilityType[] s_first = [EAbilityType.Power, EAbilityType.Capacity];

    private OnboardingRunTimeTask_Walk? _walk;
    private OnboardingRunTimeTask_ActionComplete? _opened;

    /// <summary>
    /// While the onboarding plays, the page counts as inactive. IsReady is then false, too, so auto
    /// play is not offered this page.
    /// </summary>
    public override bool IsActive => base.IsActive && !RenewOnboardingManager.IsPlaying(ABILITY_ONB_ID);

    protected override void OnShow(bool skipAnim)
    {
        base.OnShow(skipAnim);
        if (RenewOnboardingManager.IsComplete(ABILITY_ONB_ID))
            return;
        // Opening the page again keeps tasks that are still registered. Both fields are set
        // together, so _opened exists whenever _walk does.
        if (_walk is not { IsRegistered: true })
            RegistOnboardingTask();
        _opened!.CompleteForced();
    }

    private void RegistOnboardingTask()
    {
        var money = new OnboardingTaskData(ABILITY_ONB_ID, BUYS);
        // Only abilities still at level 0 are counted. With prices of 10 and 15 the sum is 25, or
        // 15 once the first has been bought; missing view data adds 0.
        money.SetCurrencyInfo(
            ECurrencyType.Meat,
            s_first.Where(IsNew).Sum(type => Context.ElementContext?.GetViewData?.Invoke(type)?.MainCostAmount ?? 0)
        );
        RenewOnboardingManager.RegistTask(new OnboardingRunTimeTask_AddCurrency(), money);
        // Each press brings a function for its target, looked up when needed, and one for its end:
        // the ability has left level 0, or the page is no longer showing.
        _walk = new OnboardingRunTimeTask_Walk([
            .. s_first.Select(type => new GuidedPress(() => GetOnboardinginfo(type), () => !IsNew(type)) { HandEulerZ = 0, Rest = 0.6f }),
            new GuidedPress(() => Tabs?.Onboarding_CloseButton, () => !IsShowing) { HandEulerZ = GuidedPress.CLOSE_HAND_EULER_Z },
        ])
        {
            IsOnlyOnce = true,
        };
        RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(ABILITY_ONB_ID, BUYS));
        // Registered before OnShow forces its completion, and after the tasks of the buying step,
        // which are then already in place.
        _opened = new OnboardingRunTimeTask_ActionComplete();
        RenewOnboardingManager.RegistTask(_opened, new OnboardingTaskData(ABILITY_ONB_ID, OPENED));
    }

    /// <summary>
    /// Without GetLevel the comparison is null == 0, which is false, so nothing counts as new.
    /// </summary>
    private bool IsNew(EAbilityType type) => Context.GetLevel?.Invoke(type) == 0;
}

/// <summary>What amber buys.</summary>
public sealed class SpecialAbilityPopup : GradedAbilityPage<SpecialAbilityPopupView>, IAutoPlayable;

/// <summary>What violet amber buys.</summary>
public sealed class PurpleAmberAbilityPopup : AbilityPage<PurpleAmberAbilityPopupView>, IAutoPlayable;

/// <summary>What glowing meat buys.</summary>
public sealed class MutantAbilityPopup : AbilityPage<MutantAbilityPopupView>, IAutoPlayable;

/// <summary>What lapis buys.</summary>
public sealed class AncientAbilityPopup : GradedAbilityPage<AncientAbilityPopupView>, IAutoPlayable;

/// <summary>Below the list lie the runes or essences of the chapter, lit when they have been found.</summary>
public sealed partial class AbilityPopupView : AbilityPageView
{
    [Set]
    private Colour _enableChapterItemColor = Colour.White;

    [Set]
    private Colour _disableChapterItemColor = default;

    [Set]
    private SceneObject _RuneStone_Frame = null!;

    [Set]
    private SceneObject _Essence_Frame = null!;

    [Set]
    private RewardTooltip _tooltip = null!;

    public override void Refresh()
    {
        base.Refresh();
        // In chapters other than 1 and 2 both frames are hidden. The colours below are set for
        // both lists in any case.
        _RuneStone_Frame.SetActive(Chapter.CurrentChapter == 1);
        _Essence_Frame.SetActive(Chapter.CurrentChapter == 2);
        Light(EChapterItemType.Runestone, LIST_IMG_Stone);
        Light(EChapterItemType.Essence, LIST_IMG_Essence);
    }

    public void OnClickChapterItems()
    {
        if (Chapter.CurrentChapter == 1)
            _tooltip.Show(LocaleKey.ITEM_RUNESTONE_1, LocaleKey.ITEM_RUNESTONE_1_DESC);
        else
            _tooltip.Show(LocaleKey.ESSENCE_TITLE, LocaleKey.ESSENCE_DESC);
    }

    /// <summary>
    /// Keeps the tooltip from being open still when the view is enabled again.
    /// </summary>
    protected override void OnDisable() => _tooltip.Hide();

    /// <summary>
    /// An image's place in the list is the item's index, so the order of the images must match that
    /// of ChapterItemManager.
    /// </summary>
    private void Light(EChapterItemType type, IReadOnlyList<Image> images)
    {
        for (var i = 0; i < images.Count; i++)
            images[i].Colour = ChapterItemManager.IsActivated(type, i) ? _enableChapterItemColor : _disableChapterItemColor;
    }
}

public sealed partial class SpecialAbilityPopupView : GradedAbilityPageView;

public sealed partial class PurpleAmberAbilityPopupView : AbilityPageView;

public sealed partial class MutantAbilityPopupView : AbilityPageView;

public sealed partial class AncientAbilityPopupView : GradedAbilityPageView;
