/*
 * Shows one station and turns the player's presses into calls on GeneratorQuestManager. The
 * manager puts the building into Data before it shows the popup; TryRefresh hands it to the view,
 * which keeps it and draws collections, reward, prices and buttons from it. Presses come back as
 * EEvent values to OnEvent, which asks the manager and redraws when a refine or skip succeeded.
 * Between redraws the view's OnUpdate follows the brew and touches the page when the shown second
 * changes.
 */
namespace Tallgrove.World;

/// <summary>The page of a station: what it wants, its capsule, and the brew.</summary>
public sealed class GeneratorQuestPopup
    : PopupBase<
        GeneratorQuestPopup.PopupContext,
        GeneratorQuestPopupView,
        PopupViewEmptyContext,
        GeneratorQuestPopupView.EEvent,
        GeneratorQuestPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>
        /// Given by the manager in CreateScreens, and called when the glasses are pressed.
        /// </summary>
        public Action? OnFocusQuestTarget { get; init; }
    }

    public sealed class PopupData : IPopupData
    {
        public GeneratorBuildingInfo? GeneratorBuildingInfo { get; set; }

        /// <summary>
        /// Without a building, events and refreshes do nothing until the manager sets the next one.
        /// </summary>
        public void Clear() => GeneratorBuildingInfo = null;
    }

    protected override string ViewPrefabPath => "GeneratorQuest/Prefabs/GeneratorQuestPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        if (Data.GeneratorBuildingInfo is not { } building)
            return false;
        View.Alive()?.SetViewInfo(building);
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim) => View.Open();

    protected override void OnEvent(GeneratorQuestPopupView.EEvent eventType, object? param)
    {
        if (Data.GeneratorBuildingInfo is not { } building)
            return;
        switch (eventType)
        {
            case GeneratorQuestPopupView.EEvent.Click_Close:
                Hide();
                break;
            // The guard does the work: the manager is asked while the case is being matched. When
            // it refuses, no case fits and the page stays as it was.
            case GeneratorQuestPopupView.EEvent.Click_Refine when GeneratorQuestManager.TryRefine(building):
                View.Refresh();
                break;
            case GeneratorQuestPopupView.EEvent.Click_Skip when GeneratorQuestManager.TrySkipRefine(building):
                View.Refresh();
                View.PlayMaxLiquidAnim();
                break;
            case GeneratorQuestPopupView.EEvent.Click_Claim:
                // No redraw follows, because a successful claim ends with the manager hiding this
                // page.
                GeneratorQuestManager.TryClaimRefineReward(building);
                break;
            case GeneratorQuestPopupView.EEvent.Click_ClaimQuest:
                // The row that was pressed sends its quest along as the parameter.
                GeneratorQuestManager.TryClaimCollectionReward(param as GeneratorCollectionQuestInfo);
                break;
            case GeneratorQuestPopupView.EEvent.Click_Glasses:
                // The page is told to go before the camera is sent off. The focus calls StartQuest
                // itself, so it does not depend on the popup's hide callback having run.
                Hide();
                Guard.TellAll(Context.OnFocusQuestTarget);
                break;
        }
    }
}

/// <summary>Which glass stands on the page of which creature.</summary>
public sealed class CapsuleView
{
    [Set]
    public EGeneratorEnemyType Type = EGeneratorEnemyType.Unknown;

    [Set]
    public GeneratorQuestPopupCapsule? Capsule = null;
}

public sealed partial class GeneratorQuestPopupView : PopupViewBase<PopupViewEmptyContext, GeneratorQuestPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_Refine = 2,
        Click_Skip = 3,
        Click_Claim = 4,
        Click_ClaimQuest = 5,
        Click_Glasses = 6,
    }

    private const string PATH_QUEST_ELEMENT = "GeneratorQuest/Prefabs/GeneratorQuestElement";

    [Set]
    private List<CapsuleView> _capsules = [];

    /// <summary>
    /// Just the objects in this list are switched by SetBtnState, so each state it can choose has
    /// to be listed here.
    /// </summary>
    [Set]
    private List<SceneObject> _stateGOs = [];

    [Set]
    private List<CurrencyHUD> _huds = [];

    [Set]
    private ShowHideDirector? _director = null;

    [Set]
    private RewardView _rewardView = null!;

    [Set]
    private Colour _colorCostNotEnough = Colour.White;

    private GeneratorBuildingInfo? _info;
    private Rows<GeneratorQuestElement>? _elements;
    private GeneratorQuestPopupCapsule? _capsule;
    /// <summary>
    /// The second that the countdown last drew. -1 stands for none, so the next OnUpdate draws
    /// again.
    /// </summary>
    private int _shownSeconds = -1;

    public void Open() => _director.Alive()?.Show();

    public void SetViewInfo(GeneratorBuildingInfo info)
    {
        _info = info;
        foreach (var counter in _huds)
            counter.EnablePlusBtn(false);
        foreach (var capsule in _capsules)
            capsule.Capsule.Alive()?.Object.SetActive(capsule.Type == info.Def.ViewTypeEnum);
        // Null when no glass is listed for this creature. The liquid and the twinkle are then
        // skipped, and the rest of the page still works.
        _capsule = _capsules.Find(capsule => capsule.Type == info.Def.ViewTypeEnum)?.Capsule;
        Refresh();
    }

    public void Refresh()
    {
        if (_info is not { } info)
            return;
        // Forgets the drawn second, so that time and skip price are written anew even if the
        // second is the same, as when another station is shown.
        _shownSeconds = -1;
        SetElementView(info);
        var done = info.CollectionInfos.Count(static quest => quest.IsRewarded);
        // Two of three collections read 2/3, and three of three read as the MAX text. A station
        // without collections also counts as full, since 0 is not less than 0.
        CLS_Refine.TMP_QuestProgress.Text =
            done >= info.CollectionInfos.Count ? LocaleKey.MAX.Locale() : $"{done}/{info.CollectionInfos.Count}";
        _rewardView.Set(GeneratorQuestManager.RefineRewardOf(info));
        RefreshRefineCost(info);
        SetBtnState(info);
        _capsule.Alive()?.SetLiquidHeight(done, info.CollectionInfos.Count);
    }

    public void PlayMaxLiquidAnim() => _capsule.Alive()?.PlayMaxAnim();

    /// <summary>
    /// Any button not named here counts as a claim, so a new one on this page needs a branch of its
    /// own. The rows of collections do not come this way; they raise their events through the
    /// callbacks given in SetElementView.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        DoEvent(
            button == BTN_Close ? EEvent.Click_Close
            : button == CLS_Refine.BTN_Refine ? EEvent.Click_Refine
            : button == CLS_Refine.BTN_Skip ? EEvent.Click_Skip
            : EEvent.Click_Claim
        );

    protected override void OnUpdate()
    {
        // Goes on after the time is over until the reward is taken, so that the change to 0 is
        // still seen and the skip button gives way to the claim.
        if (_info is not { IsStartedRefine: true, IsRewarded: false } info)
            return;
        // Rounding up keeps the last moment apart from the end: 59.2 seconds show as 60 and 0.4 as
        // 1. Cut off instead, 0.4 would already be 0, and the real end would bring no change of
        // second and no new button.
        var seconds = (int)Math.Ceiling(info.RemainRefineTime.TotalSeconds); // 0 only when it is over
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        SetBtnState(info);
        CLS_Refine.TMP_SkipTime.Text = DateTimeHelper.GetFormattedTime_3Infos(info.RemainRefineTime);
        // The price falls with the remaining time, so it is worked out again with each new second.
        if (GeneratorQuestManager.TryGetSkipRefineCost(info, out var cost))
            CLS_Refine.TMP_SkipCostAmount.Text = CurrencyHelper.ToPriceText(cost.Type, cost.Amount);
    }

    private void SetElementView(GeneratorBuildingInfo info)
    {
        // The rows are made once and used again for later stations. If the template does not load,
        // the list stays empty and the next refresh tries again.
        if (_elements is null && Assets.Load<GeneratorQuestElement>(PATH_QUEST_ELEMENT).Exists(out var template))
            _elements = new Rows<GeneratorQuestElement>(template, CLS_Quests.RTF_ScrollContent.Object);
        _elements?.Show(
            info.CollectionInfos,
            (element, quest) => element.Set(quest, () => DoEvent(EEvent.Click_Glasses), () => DoEvent(EEvent.Click_ClaimQuest, quest))
        );
    }

    /// <summary>The first price stands last.</summary>
    private void RefreshRefineCost(GeneratorBuildingInfo info)
    {
        var (slots, costs) = (CLS_Refine.LIST_CLS_RefineCost, info.Def.RefineCostInfos);
        for (var i = 0; i < slots.Count; i++)
        {
            // Filled from the end: with three slots and two prices, the first price goes to slot
            // 2, the second to slot 1, and slot 0 is hidden.
            var slot = slots[^(i + 1)];
            slot.GO_Self.SetActive(i < costs.Count);
            if (i >= costs.Count)
                continue;
            slot.IMG_RefineCostIcon.Sprite = CurrencyHelper.LoadThumbnail(costs[i].Type);
            slot.TMP_RefineCostAmount.Text = CurrencyHelper.ToPriceText(costs[i].Type, costs[i].Amount);
            slot.TMP_RefineCostAmount.Colour = CurrencyManager.CanAffordCost(costs[i].Type, costs[i].Amount)
                ? Colour.White
                : _colorCostNotEnough;
        }
    }

    /// <summary>Nothing is left to press once the reward was taken.</summary>
    private void SetBtnState(GeneratorBuildingInfo info)
    {
        // Can be false during a brew when no skip time is configured. The skip part is then still
        // shown, but its button cannot be pressed.
        var canSkip = GeneratorQuestManager.TryGetSkipRefineCost(info, out var cost);
        // The first match wins, so a taken reward outranks the other states. Its null equals none
        // of the listed objects, which switches them all off; a station that fits no state gets
        // the block.
        var state = info switch
        {
            { IsRewarded: true } => null,
            { IsRewardable: true } => CLS_Refine.GO_Claim,
            { IsRefining: true } => CLS_Refine.GO_Skip,
            { IsRefinable: true } => CLS_Refine.GO_Refine,
            _ => CLS_Refine.GO_Block,
        };
        foreach (var one in _stateGOs)
            one.SetActive(one == state);
        _capsule.Alive()?.SetTwinkle(!info.IsRefining);
        CLS_Refine.BTN_Skip.Interactable = canSkip;
        if (canSkip)
            CLS_Refine.IMG_SkipIcon.Sprite = CurrencyHelper.LoadThumbnail(cost.Type);
    }
}
