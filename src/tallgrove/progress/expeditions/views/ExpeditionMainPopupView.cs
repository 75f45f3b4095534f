/*
 * Draws the expedition screen: a fixed set of team rows, region rows made from a loaded template,
 * two chapter buttons and one reward tooltip that the rows share. OnInit must run first, as it
 * keeps the context, wires the team rows and builds _regions; the Refresh methods then fill what
 * is there. Chapter and onboarding clicks leave as events through DoEvent, while clicks inside the
 * rows go straight to the actions of ViewContext.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

public sealed partial class ExpeditionMainPopupView : PopupViewBase<ExpeditionMainPopupView.ViewContext, ExpeditionMainPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
        Click_ChapterRadio = 1,
        Click_Onboarding = 2,
    }

    public sealed class ViewContext : IPopupViewContext
    {
        public required Action<ExpeditionRegionInfo> OnClickRegionDispatch { get; init; }
        public required Action<ExpeditionSlotInfo> OnClickReduceTimeByAd { get; init; }
        public required Action<ExpeditionSlotInfo> OnClickReduceTimeByGem { get; init; }
        public required Action<ExpeditionSlotInfo> OnClickCompleteExpedition { get; init; }

        public void Release() { }
    }

    public sealed class ChapterButtonLocaleInfo
    {
        [Set]
        public Label ChapterText = null!;

        [Set]
        public string ChapterIndex = "";
    }

    private const int CHAPTER_1 = 1;
    private const int CHAPTER_2 = 2;
    private const float DESC_BUBBLE_Y_OFFSET = 40;
    private const float REMAIN_SLOTS_X_OFFSET = 80;
    private const string REGION_VIEW_PATH = "Expedition/ExpeditionRegionView";

    [Set]
    private Button ChapterButton_1 = null!;

    [Set]
    private Button ChapterButton_2 = null!;

    [Set]
    private SceneObject ChhapterNormal_1 = null!;

    [Set]
    private SceneObject ChhapterNormal_2 = null!;

    [Set]
    private SceneObject ChhapterPressed_1 = null!;

    [Set]
    private SceneObject ChhapterPressed_2 = null!;

    [Set]
    private ScrollView RegionsScrollRect = null!;

    [Set]
    private RectTransform RegionsContentRTF = null!;

    [Set]
    private RectTransform RemainSlotsRTF = null!;

    [Set]
    private Label RemainSlotsText = null!;

    [Set]
    private Label RemainSlotsDesc = null!;

    [Set]
    private List<ExpeditionSlotView> SlotsViews = [];

    [Set]
    private RewardTooltip _rewardTooltip = null!;

    [Set]
    private List<ChapterButtonLocaleInfo> _chapterTexts = [];

    [Set]
    private RectTransform _onboardingExpeditionSlots = null!;

    private ViewContext _context = null!;
    /// <summary>
    /// Stays null when the template cannot be loaded; RefreshRegions then draws nothing and
    /// ShowRegion finds nothing.
    /// </summary>
    private Rows<ExpeditionRegionView>? _regions;

    public RectTransform OnboardingExpeditionSlotsRect => _onboardingExpeditionSlots;

    protected override void OnInit(ViewContext viewContext)
    {
        _context = viewContext;
        foreach (var chapter in _chapterTexts)
            chapter.ChapterText.Text = LocaleKey.CHAPTER.Locale(chapter.ChapterIndex);
        foreach (var slot in SlotsViews)
            slot.Init(
                viewContext.OnClickReduceTimeByAd,
                viewContext.OnClickReduceTimeByGem,
                viewContext.OnClickCompleteExpedition,
                OnRewardSlotClicked
            );
        if (Assets.Load<ExpeditionRegionView>(REGION_VIEW_PATH).Exists(out var region))
            _regions = new Rows<ExpeditionRegionView>(region, RegionsContentRTF.Object);
    }

    public void RefreshSlots(IReadOnlyList<ExpeditionSlotInfo> slots, Func<ExpeditionSlotInfo, ExpeditionRegionInfo?> getRegion)
    {
        RemainSlotsText.Write($"{slots.Count}/{ExpeditionManager.MAX_EXPEDITION_TEAM_COUNT}");
        // Goes over the rows, not the teams, so a row without a team is cleared rather than left
        // with old contents. With two teams and four rows, rows 0 and 1 are filled and 2 and 3
        // become empty; teams beyond the last row are counted above but not drawn.
        for (var i = 0; i < SlotsViews.Count; i++)
            if (i < slots.Count)
                SlotsViews[i].Refresh(slots[i], getRegion(slots[i]));
            else
                SlotsViews[i].Refresh(null, null);
    }

    public void RefreshRemainTimes()
    {
        foreach (var slot in SlotsViews)
            slot.RefreshRemainTime();
    }

    public void RefreshRegions(IEnumerable<ExpeditionRegionInfo> regions, Func<ExpeditionRegionInfo, ExpeditionSlotInfo?> getTeam) =>
        _regions?.Show(
            regions,
            (row, region) =>
            {
                // Handlers are set before each drawing, so a row that appears for the first time
                // needs no setup of its own.
                row.Init(_context.OnClickRegionDispatch, OnRewardSlotClicked);
                row.Refresh(region, getTeam(region));
            }
        );

    public ExpeditionRegionView? ShowRegion(Func<ExpeditionRegionInfo, bool> isWanted)
    {
        // Only rows on show are searched, so RefreshRegions must have run, and a region of another
        // chapter is not found.
        var region = _regions?.Shown.FirstOrDefault(row => isWanted(row.RegionInfo));
        if (region.Exists())
            RegionsScrollRect.Reveal(region.Object.Rect!);
        return region;
    }

    public void RefreshChapterRadioButton(int chapter)
    {
        // Each button shows either its normal or its pressed look. The chosen one then goes last
        // among its siblings, which draws it over its neighbour.
        ChhapterNormal_1.SetActive(chapter != CHAPTER_1);
        ChhapterPressed_1.SetActive(chapter == CHAPTER_1);
        ChhapterNormal_2.SetActive(chapter != CHAPTER_2);
        ChhapterPressed_2.SetActive(chapter == CHAPTER_2);
        (chapter == CHAPTER_1 ? ChapterButton_1 : ChapterButton_2).Object.SetAsLastSibling();
    }

    public void OnClickOnboardingButton() => DoEvent(EEventType.Click_Onboarding);

    /// <summary>
    /// Any button but ChapterButton_2 stands for chapter 1. The number travels as an int, the type
    /// that the popup's OnEvent tests for.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        DoEvent(EEventType.Click_ChapterRadio, button == ChapterButton_2 ? CHAPTER_2 : CHAPTER_1);

    /// <summary>The same places each time: the list stays where the player has left it.</summary>
    internal override void BeginAtTop() { }

    public override IEnumerator Co_Appear()
    {
        // Waits one frame, so that the description is measured after the layout has had a chance
        // to run; AppearWithSkip measures at once.
        yield return null;
        PlaceRemainSlots();
    }

    public override void AppearWithSkip() => PlaceRemainSlots();

    private void OnRewardSlotClicked(RewardSlot slot) => _rewardTooltip.Show(slot, Object.Rect!, DESC_BUBBLE_Y_OFFSET);

    /// <summary>Behind the words, however long they are.</summary>
    private void PlaceRemainSlots()
    {
        // A tooltip left open from last time would otherwise still be there.
        _rewardTooltip.Hide();
        // A description 200 wide puts the counter at X 280; Y stays as it was.
        RemainSlotsRTF.AnchoredPosition = new Vector2(
            RemainSlotsDesc.PreferredSize.X + REMAIN_SLOTS_X_OFFSET,
            RemainSlotsRTF.AnchoredPosition.Y
        );
    }
}
