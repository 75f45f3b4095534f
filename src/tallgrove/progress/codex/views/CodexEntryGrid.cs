/*
 * Draws the cards of the book, nested as chapter, stage and card. A category groups its entries by
 * zone and gives each group to a stage view, whose VirtualizedGridSection binds pooled cards to
 * entries through the handlers. Cards are reused, so they hold an entry only between SetView and
 * Release; Refresh redraws the current state without binding anew. Show has to run before the
 * category's other methods, since it creates the stage rows they go through.
 */
using System.Globalization;

namespace Tallgrove.Progress;

/// <summary>What all grids of the book share: cards exist only where they are seen.</summary>
public sealed record CodexEntryGridEnv(SectionViewPool Pool, RectTransform Viewport, Action<CodexEntry> OnEntryClicked);

/// <summary>A chapter: its name, then place by place.</summary>
public sealed partial class EnemyCodexCategoryView : UIBase
{
    [Set]
    private EnemyCodexStageView _stageView = null!;

    private Rows<EnemyCodexStageView>? _stageViews;

    /// <param name="chapter">0: those who come and go.</param>
    public void Show(int chapter, IEnumerable<CodexEntry> entries, CodexEntryGridEnv env)
    {
        // Entries without a zone share the null key in the grouping below, so visitors end up
        // together in one stage.
        TMP_Chapter.Text = chapter < 1 ? LocaleKey.CODEX_EVENT_ENEMY_TITLE.Locale() : LocaleKey.CHAPTER.Locale(chapter);
        (_stageViews ??= new Rows<EnemyCodexStageView>(_stageView)).Show(
            entries.GroupBy(static entry => entry.Zone),
            (stage, place) => stage.SetView([.. place], env)
        );
    }

    public void ApplyCullAfterLayoutForStages()
    {
        // Goes only through the stages now shown, as rows are kept for reuse and some may be
        // spare.
        foreach (var stage in _stageViews!.Shown)
            stage.GridSection!.ApplyCullAfterLayout();
    }

    public void Refresh()
    {
        foreach (var stage in _stageViews!.Shown)
            stage.GridSection!.Refresh();
    }

    /// <summary>Of somebody's card, seen or not.</summary>
    public RectTransform? FindPlace(int unitID) =>
        _stageViews!
            .Shown.Select(stage => stage.GridSection!.FindShellByItemId(unitID)?.Rect)
            .FirstOrDefault(static place => place.Exists());
}

public sealed partial class EnemyCodexStageView : UIBase
{
    [Set]
    private GridLayout _gridLayoutGroup = null!;

    private readonly VirtualizedGridBindHandlers _bindHandlers = new();
    /// <summary>
    /// The handlers read this field when they are called, so after SetView a reused stage serves
    /// the new list.
    /// </summary>
    private List<CodexEntry> _stageEntries = [];

    public VirtualizedGridSection? GridSection { get; private set; }

    public void SetView(List<CodexEntry> entries, CodexEntryGridEnv env)
    {
        _stageEntries = entries;
        // Needs at least one entry. A group made by GroupBy has one, and all its entries share the
        // zone, so the first can name the stage.
        TMP_Stage.Text = entries[0].StageName;
        // An index outside the list answers -1, the same number an unbound card gives as its
        // ItemId.
        _bindHandlers.ResolveItemIdByIndex = index => index >= 0 && index < _stageEntries.Count ? _stageEntries[index].UnitID : -1;
        _bindHandlers.OnBindItem = (card, index) => ((CodexEntryView)card).SetView(_stageEntries[index], env.OnEntryClicked);
        _bindHandlers.OnRefreshItem = static (card, _) => ((CodexEntryView)card).Refresh();
        // Built on the first call only; later calls give the same section a new count.
        GridSection ??= new VirtualizedGridSection(_gridLayoutGroup, null, env.Pool, env.Viewport);
        GridSection.SetItemSlotCount(entries.Count, _bindHandlers);
    }
}

/// <summary>Somebody who was bitten, or a shadow of somebody who was not.</summary>
public sealed partial class CodexEntryView : UIBase, IVirtualizedItemView
{
    /// <summary>
    /// Band colours for rarities 1 to 3, chosen in SetView with the same clamping as the tints of
    /// the detail page.
    /// </summary>
    private static readonly Colour[] s_bands = [new(0.36f, 0.33f, 0.23f, 1), new(0.63f, 0.41f, 0.14f, 1), new(0.56f, 0.25f, 0.64f, 1)];

    private CodexEntry? _entry;
    private Action<CodexEntry>? _onClick;

    public int ItemId => _entry?.UnitID ?? -1;
    public RectTransform RectTransform => Object.Rect!;

    /// <summary>
    /// Sets what depends on the enemy alone, then lets Refresh fill in what kills and claims
    /// change. The entry is stored first because Refresh reads it.
    /// </summary>
    public void SetView(CodexEntry entry, Action<CodexEntry> onClick)
    {
        (_entry, _onClick) = (entry, onClick);
        IMG_Icon.Sprite = entry.Thumbnail;
        var rarity = CodexViewHelper.Number(entry.Rarity);
        IMG_Frame.Sprite = Assets.Load<Sprite>($"Codex/Textures/Frame_Collection_{rarity}");
        IMG_Bg.Sprite = Assets.Load<Sprite>($"Codex/Textures/Frame_Base_Collection_{rarity}");
        IMG_BgLeaf.Sprite = Assets.Load<Sprite>($"Codex/Textures/BG_Collection_{rarity}");
        IMG_BottomDimmed.Colour = s_bands[Math.Clamp((int)entry.Rarity, 1, s_bands.Length) - 1];
        TMP_Power.Text = entry.Power.ToStringWithUnit();
        Refresh();
    }

    public void Refresh()
    {
        // A card returned to the pool has no entry and is left as it is.
        if (_entry is not { } entry)
            return;
        GO_Lock.SetActive(!entry.IsUnlocked);
        GO_LockBg.SetActive(!entry.IsUnlocked);
        GO_PowerPanel.SetActive(entry.IsUnlocked);
        IMG_BottomDimmed.Object.SetActive(entry.IsUnlocked);
        // The mark waits for the first kill: a locked entry may be new already, but does not show
        // it.
        GO_New.SetActive(entry.IsNew && entry.IsUnlocked);
        GO_FrameNew.SetActive(entry.IsNew && entry.IsUnlocked);
        // This dot means a reward only; being new has its own mark, while the main screen's dot
        // covers both.
        GO_Reddot.SetActive(entry.CanClaimReward);
        IMG_Icon.Colour = entry.IsUnlocked ? Colour.White : Colour.Black;
        IMG_Gauge_Complete.Object.SetActive(entry.CanClaimReward);
        IMG_Gauge_Ongoing.Object.SetActive(!entry.CanClaimReward);
        // The mask cuts the gauge to its share: 5 of 20 shows a quarter of the full width.
        RTF_GaugeMask.Width = RTF_Gauge.Width * entry.ShownShare;
        TMP_Progress.Text = string.Create(CultureInfo.InvariantCulture, $"{entry.ShownCount}/{entry.CurGoalCount}");
    }

    /// <summary>
    /// Letting go of both means that a pooled card neither draws an old enemy nor answers a press
    /// for it.
    /// </summary>
    public void Release() => (_entry, _onClick) = (null, null);

    public override void OnButtonEvent(Button button)
    {
        if (_entry is not null)
            _onClick?.Invoke(_entry);
    }
}

/// <summary>
/// Builds the number in the texture names, which cards and detail page share: rarity 2 gives "02",
/// while 0 and below give "01".
/// </summary>
public static class CodexViewHelper
{
    /// <summary>Pictures are numbered by rarity, the usual one for whoever has none.</summary>
    public static string Number(EEnemyRarityType rarity) => $"0{Math.Max((int)rarity, 1)}";
}
