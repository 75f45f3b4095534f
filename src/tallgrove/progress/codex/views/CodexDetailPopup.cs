/*
 * Shows a single enemy's page and lets its reward be claimed. CodexManager puts the entry into
 * Data before showing the popup; TryRefresh passes it to the view, where SetEntry draws what stays
 * the same and Refresh what a step changes. Buttons come back as events, and a claim runs through
 * Context.Claim into the manager, after which the view redraws from the same entry.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>One page of the book: who it is, what it leaves behind, and what the next step brings.</summary>
public sealed class CodexDetailPopup
    : PopupBase<
        CodexDetailPopup.PopupContext,
        CodexDetailPopupView,
        PopupViewEmptyContext,
        CodexDetailPopupView.EEvent,
        CodexDetailPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action<CodexEntry>? Claim { get; set; }
    }

    public sealed class PopupData : IPopupData
    {
        public CodexEntry? Entry { get; set; }

        public void Clear() => Entry = null;
    }

    protected override string ViewPrefabPath => "Codex/Prefabs/CodexDetailPopupView";
    /// <summary>
    /// These are looked up by name, so they have to change along with the buttons in the view.
    /// </summary>
    protected override string[] AutoPlayButtons => ["BTN_ClaimReward", "BTN_Close"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// Reports itself inactive during the guided walk although it is on screen. ShownView leaves
    /// that condition out, so the walk can still find the page.
    /// </summary>
    public override bool IsActive => base.IsActive && !CodexOnboardingController.IsPlaying;

    /// <summary>Once it has come, and until it goes.</summary>
    internal CodexDetailPopupView? ShownView => HasHierarchy && IsShowing ? View : null;

    public override bool TryRefresh()
    {
        // Without an entry there is nothing to draw, and the caller is told so.
        if (Data.Entry is not { } entry)
            return false;
        View.SetEntry(entry);
        return true;
    }

    protected override void OnEvent(CodexDetailPopupView.EEvent eventType, object? param)
    {
        // Whatever is not a close counts as a claim, and passes only while the entry really has
        // something to claim.
        if (eventType == CodexDetailPopupView.EEvent.Click_Close)
            Hide();
        else if (Data.Entry is { CanClaimReward: true } entry)
        {
            // The order matters. The flying point is taken while the reward still stands in its
            // place; Claim then moves the entry's step, and Refresh may hide the reward or swap it
            // for the next one.
            View.PrepareReward();
            Context.Claim?.Invoke(entry);
            View.Refresh(entry);
            // The step just taken is one below the new one: going from 0 to 1 plays the star at 0.
            View.PlayUpgrade(entry.CurStep - 1);
        }
    }
}

public sealed partial class CodexDetailPopupView : ScalingPopupView<PopupViewEmptyContext, CodexDetailPopupView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
        Click_Claim,
    }

    private const string FIXED_LOCKED_DESC = "???";
    private const float PROGRESS_BAR_WIDTH = 504;
    private const float GAUGE_TIME = 0.5f;
    /// <summary>
    /// Up to this many drops are drawn at full scale; beyond it the row shrinks.
    /// </summary>
    private const float DROPS_IN_FULL_SIZE = 4;

    /// <summary>
    /// One tint for each rarity from 1 to 3, in that order.
    /// </summary>
    private static readonly Colour[] s_tints = [Colour.Parse("#DDC17A73"), Colour.Parse("#DDD27A73"), Colour.Parse("#DD7AB373")];

    [Set]
    private List<CodexStepIconView> _stepIconViews = [];

    [Set]
    private CodexDropItemView _dropItemView = null!;

    [Set]
    private RewardView _rewardView = null!;

    private Rows<CodexDropItemView>? _dropItemViews;
    private Routine? _coLerpProgressBar;

    /// <summary>
    /// Called once for an entry. It hides the name, habitat, damage and story of an enemy not yet
    /// beaten and ends with Refresh, which a claim later calls alone.
    /// </summary>
    public void SetEntry(CodexEntry entry)
    {
        var isUnlocked = entry.IsUnlocked;
        TMP_Name.Text = isUnlocked ? entry.Name : FIXED_LOCKED_DESC;
        TMP_Habitat.Text = isUnlocked ? entry.Habitat : FIXED_LOCKED_DESC;
        // The invariant culture keeps the decimal point the same in every language setting.
        TMP_Dmg.Text = isUnlocked ? string.Create(CultureInfo.InvariantCulture, $"{entry.MinDMG}-{entry.MaxDMG}") : FIXED_LOCKED_DESC;
        TMP_Power.Text = entry.Power.ToStringWithUnit();
        TMP_Story.Text = entry.Story;
        IMG_ZuviThumbnail.Sprite = entry.Thumbnail;
        IMG_ZuviThumbnail.IsGrey = !isUnlocked;
        GO_PowerPanel.SetActive(isUnlocked);
        // Takes in every rarity up to Normal, so an enemy ranked lower still gets a panel.
        GO_PowerPanel_Normal.SetActive(entry.Rarity <= EEnemyRarityType.Normal);
        GO_PowerPanel_Elite.SetActive(entry.Rarity == EEnemyRarityType.Elite);
        GO_PowerPanel_Champion.SetActive(entry.Rarity == EEnemyRarityType.Champion);
        GO_StoryUnLocked.SetActive(isUnlocked);
        GO_StoryLocked.SetActive(!isUnlocked);
        GO_ProgressLocked.SetActive(!isUnlocked);
        TMP_CurProgress.Object.SetActive(isUnlocked);
        IMG_TitleFrame.Sprite = Assets.Load<Sprite>($"Codex/Textures/Frame_Collection_Bg_Top_{CodexViewHelper.Number(entry.Rarity)}");
        // Rarity 1 gives index 0 and 3 gives index 2. Values outside are pulled to the nearest
        // end, so the array is never overrun.
        IMG_TitleGradation.Colour = s_tints[Math.Clamp((int)entry.Rarity, 1, s_tints.Length) - 1];
        ShowDrops(entry);
        Refresh(entry);
    }

    /// <summary>The great ones leave more than the page has room for: those stand there smaller.</summary>
    private void ShowDrops(CodexEntry entry)
    {
        // An enemy without a drop group yields an empty list, and the rows show nothing.
        var drops = entry.DropItemInfoGroup?.Self ?? [];
        (_dropItemViews ??= new Rows<CodexDropItemView>(_dropItemView)).Show(
            drops,
            (view, drop) => view.Show(drop, entry.ShowDropItemAmount, !entry.IsUnlocked)
        );
        // Eight drops give 4 / 8 = 0.5, two give 2 and are capped at 1. Counting at least one drop
        // avoids dividing by zero.
        RTF_Drops.Object.LocalScale = new Vector3(MathF.Min(DROPS_IN_FULL_SIZE / Math.Max(drops.Count, 1), 1));
    }

    /// <summary>What changes with each step.</summary>
    public void Refresh(CodexEntry entry)
    {
        // At step 2 the stars at 0 and 1 are lit.
        for (var i = 0; i < _stepIconViews.Count; i++)
            _stepIconViews[i].ActiveIcon(i < entry.CurStep);
        var (count, goal) = (entry.ShownCount, entry.CurGoalCount);
        TMP_DescMission.Text =
            !entry.IsUnlocked ? FIXED_LOCKED_DESC
            : entry.IsComplete ? LocaleKey.CODEX_DETAIL_COMPLETE.Locale()
            : LocaleKey.CODEX_MISSION_DESC.Locale(entry.Name, goal);
        TMP_CurProgress.Text = entry.IsComplete
            ? LocaleKey.QUEST_COMPLETE.Locale()
            : string.Create(CultureInfo.InvariantCulture, $"{count}/{goal}");
        GO_ClaimReward.SetActive(entry.CanClaimReward);
        GO_RewardHalo.SetActive(entry.CanClaimReward);
        GO_Reward.SetActive(!entry.IsComplete);
        // For a finished entry Reward would repeat the last one already paid, so the panel is
        // hidden and not filled.
        if (!entry.IsComplete)
            _rewardView.Set(entry.Reward);
        // Half of the goal gives 504 * 0.5 = 252.
        var width = PROGRESS_BAR_WIDTH * entry.ShownShare;
        // A gauge still running from the last call would go on writing its old width over the new
        // one.
        _coLerpProgressBar?.Stop();
        // Set outright first, so the width is right even when the page is inactive and no routine
        // starts.
        RTF_ProgressMask.Width = width;
        if (Object.ActiveInHierarchy)
            _coLerpProgressBar = StartRoutine(ViewUtil.Run(GAUGE_TIME, share => RTF_ProgressMask.Width = width * share));
    }

    /// <summary>From where it flies into the counter.</summary>
    public void PrepareReward() => CurrencyHUD.SetSpreadPoint(_rewardView.Object.Position);

    public void PlayUpgrade(int step)
    {
        // An entry may have more steps than the view has stars; those simply play nothing.
        if (step >= 0 && step < _stepIconViews.Count)
            _stepIconViews[step].PlayUpgrade();
    }

    /// <summary>
    /// Every button except the claim button closes the page.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_ClaimReward ? EEvent.Click_Claim : EEvent.Click_Close);
}

/// <summary>A star for a step.</summary>
public sealed partial class CodexStepIconView : UIBase
{
    private static readonly int ANIM_HASH_UPGRADE = Animator.Hash("Upgrade");

    [Set]
    private Animator _anim = null!;

    public void ActiveIcon(bool isActive) => GO_Active.SetActive(isActive);

    public void PlayUpgrade() => _anim.Play(ANIM_HASH_UPGRADE);
}

/// <summary>Something that it leaves behind.</summary>
public sealed partial class CodexDropItemView : UIBase
{
    /// <summary>
    /// A locked enemy hides the item behind the lock, yet picture and amount are filled in all the
    /// same. Whether the amount appears depends on the entry's current table row.
    /// </summary>
    public void Show(DropItemInfo drop, bool showAmount, bool isLocked)
    {
        GO_Locked.SetActive(isLocked);
        GO_Item.SetActive(!isLocked);
        IMG_Item.Sprite = Assets.Load<Sprite>($"Icons/{drop.Type}");
        TMP_ItemValueTxt.Object.SetActive(showAmount);
        TMP_ItemValueTxt.Text = drop.TotalValue.ToStringWithUnit();
    }
}
