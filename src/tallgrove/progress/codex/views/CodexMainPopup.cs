/*
 * Shows codex entries as cards, by type and chapter, with a chest that fills as the codex
 * progresses. The popup only passes things on: its data brings entries and progress, its context
 * brings the callbacks, and OnEvent leads each event of the view to a callback or closes the
 * popup. TryRefresh builds tabs and categories through SetEntries, and Refresh and ScrollTo then
 * walk through the categories that are shown. A tap on a tab comes back to the view itself and
 * builds the categories anew, while cards, buttons and chest report through DoEvent.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The book: a card for everybody, place by place, and a chest for whoever reads it.</summary>
public sealed class CodexMainPopup
    : PopupBase<CodexMainPopup.PopupContext, CodexMainView, PopupViewEmptyContext, CodexMainView.EEvent, CodexMainPopup.PopupData>,
        IAutoPlayable
{
    /// <summary>
    /// Each callback may be left unset. The popup then ignores the event, and without CanClaimAll
    /// the claim-all button stays hidden.
    /// </summary>
    public sealed class PopupContext : PopupContextBase
    {
        public Action<CodexEntry>? ShowEntry { get; set; }
        public Action? ClaimAll { get; set; }
        public Action? ClaimBox { get; set; }
        public Func<bool>? CanClaimAll { get; set; }
    }

    public sealed class PopupData : IPopupData
    {
        public IReadOnlyList<CodexEntry> Entries { get; set; } = [];
        public CodexProgress? Progress { get; set; }

        public void Clear() => (Entries, Progress) = ([], null);
    }

    protected override string ViewPrefabPath => "Codex/Prefabs/CodexMainView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// While the onboarding plays, the popup counts as inactive even if it is on screen.
    /// </summary>
    public override bool IsActive => base.IsActive && !CodexOnboardingController.IsPlaying;

    public override bool TryRefresh()
    {
        // The view is left untouched when there is nothing to show. The count matters for more
        // than looks: SetEntries opens the tab of entries[0] and would throw on an empty list.
        if (Data.Progress is not { } progress || Data.Entries.Count == 0)
            return false;
        // This comes before Refresh, which goes through the category rows that are built here.
        View.SetEntries(Data.Entries);
        View.Refresh(progress, CanClaimAll, immediately: true);
        return true;
    }

    /// <summary>Somebody's page was closed, or presents were looked at.</summary>
    /// <param name="isNextChest">Its gauge begins anew, and does not run back.</param>
    public void RefreshView(bool isNextChest)
    {
        // Tabs and categories are not built anew, so the open tab and the scroll position stay,
        // unlike in TryRefresh. False for the flag lets the gauge run on from its present width.
        if (IsShowing && Data.Progress is { } progress)
            View.Refresh(progress, CanClaimAll, immediately: isNextChest);
    }

    /// <summary>Once it has come, and until it goes.</summary>
    internal CodexMainView? ShownView => HasHierarchy && IsShowing ? View : null;

    private bool CanClaimAll => Context.CanClaimAll?.Invoke() ?? false;

    protected override void OnPrepareAppear(bool skipAnim) => View.ShowLeaves();

    /// <summary>
    /// Takes the first claimable entry in list order. With none, ScrollTo gets null and does
    /// nothing. Only the categories of the open tab are searched.
    /// </summary>
    protected override void OnShow(bool skipAnim) => View.ScrollTo(Data.Entries.FirstOrDefault(static entry => entry.CanClaimReward));

    protected override void OnEvent(CodexMainView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case CodexMainView.EEvent.Click_Entry:
                // The cast holds because OnInit raises Click_Entry with the entry as its param.
                Context.ShowEntry?.Invoke((CodexEntry)param!);
                break;
            case CodexMainView.EEvent.Click_ClaimAll:
                Context.ClaimAll?.Invoke();
                break;
            case CodexMainView.EEvent.Box_Opened:
                Context.ClaimBox?.Invoke();
                break;
            case CodexMainView.EEvent.Click_Close:
                Hide();
                break;
        }
    }
}

public sealed partial class CodexMainView : ScalingPopupView<PopupViewEmptyContext, CodexMainView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
        Click_ClaimAll,
        Click_Entry,
        Box_Opened,
    }

    private const float SCROLL_TIME = 0.35f;
    /// <summary>
    /// Room left between the upper edge of the viewport and the card that is scrolled to.
    /// </summary>
    private const float ABOVE_ENTRY = 22;

    [Set]
    private CodexTabView _tabView = null!;

    [Set]
    private CodexProgressView _progressView = null!;

    [Set]
    private EnemyCodexCategoryView _categoryView = null!;

    [Set]
    private CodexEntryView _entryView = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    private Rows<CodexTabView>? _tabViews;
    private Rows<EnemyCodexCategoryView>? _categoryViews;
    private IReadOnlyList<CodexEntry> _entries = [];
    private CodexEntryGridEnv? _gridEnv;
    private Routine? _coScroll;

    /// <summary>
    /// Has to run before SetEntries, Refresh and ScrollTo, which use the rows and the grid
    /// environment without a null check.
    /// </summary>
    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _progressView.Init(() => DoEvent(EEvent.Box_Opened));
        _tabViews = new Rows<CodexTabView>(_tabView);
        _categoryViews = new Rows<EnemyCodexCategoryView>(_categoryView);
        // Card copies for the pool are made under this switched-off object, and stay unseen as
        // long as it is their parent.
        var waiting = new SceneObject("Waiting", Object);
        waiting.Add<RectTransform>();
        waiting.SetActive(false);
        _gridEnv = new CodexEntryGridEnv(
            new SectionViewPool(waiting, () => Templates.Copy(_entryView, waiting)),
            SR_ScrollRect.Viewport!,
            entry => DoEvent(EEvent.Click_Entry, entry)
        );
    }

    /// <summary>A tab for each type, with the first one open.</summary>
    public void SetEntries(IReadOnlyList<CodexEntry> entries)
    {
        // Kept because each tap on a tab filters this same list again.
        _entries = entries;
        _tabViews!.Show(entries.Select(static entry => entry.CodexType).Distinct(), (tab, type) => tab.SetView(type, OnTabClicked));
        // Goes past the tab's own button handler, so the first type opens even if its tab would
        // only answer with the coming-soon message.
        OnTabClicked(entries[0].CodexType);
    }

    /// <summary>By chapter, in the order in which they come.</summary>
    private void OnTabClicked(ECodexType type)
    {
        foreach (var tab in _tabViews!.Shown)
            tab.OnClicked(tab.CodexType == type);
        // Entries without a zone go to chapter 0. Groups stand in the order of their first entry
        // and are not sorted: chapters 2, 1, 2 give the rows 2 and 1.
        _categoryViews!.Show(
            _entries.Where(entry => entry.CodexType == type).GroupBy(static entry => entry.Zone?.Chapter ?? 0),
            (category, chapter) => category.Show(chapter.Key, chapter, _gridEnv!)
        );
        // Done at once rather than left for later in the frame, since the culling that follows is
        // to work on finished positions.
        Interface.RebuildNow(SR_ScrollRect.Content!);
        foreach (var category in _categoryViews.Shown)
            category.ApplyCullAfterLayoutForStages();
        SR_ScrollRect.NormalisedPosition = Vector2.One;
    }

    public void Refresh(CodexProgress progress, bool canClaimAll, bool immediately)
    {
        GO_ClaimAll.SetActive(canClaimAll);
        // Only the open tab has rows here. Those of another type are built when its tab is tapped.
        foreach (var category in _categoryViews!.Shown)
            category.Refresh();
        _progressView.Refresh(progress, immediately);
    }

    public void ShowLeaves() => LeafDecoAni.ShowAll(_leafDecoAnis, 0);

    public void ScrollTo(CodexEntry? entry)
    {
        if (entry is null)
            return;
        // Select is lazy, so categories are asked one after the other and the search ends at the
        // first that has the place.
        var places = _categoryViews!.Shown.Select(category => category.FindPlace(entry.UnitID));
        if (places.FirstOrDefault(static place => place.Exists()) is not { } shell)
            return;
        var content = SR_ScrollRect.Content!;
        var start = content.AnchoredPosition;
        // How far down the card's upper edge lies, less the gap. With the content's top at 0, a
        // card centre at -500 and a height of 200, that is 0 + 500 - 100 - 22 = 378.
        var top = content.Rect.Top - content.ToLocal(shell.Centre).Y - shell.Height / 2 - ABOVE_ENTRY;
        // Keeps the list from being pulled beyond its ends. Content of 1000 in a viewport of 800
        // can move by 200 at most, so 378 becomes 200. The inner Max matters for short content:
        // Math.Clamp throws when its upper bound lies below the lower one.
        var end = start with { Y = Math.Clamp(top, 0, Math.Max(0, content.Height - SR_ScrollRect.Viewport!.Height)) };
        // Two routines at once would both write the content's position.
        _coScroll?.Stop();
        _coScroll = StartRoutine(ViewUtil.Co_SetAnchoredPosition(content, start, end, SCROLL_TIME, ViewUtil.GetCurve(EaseType.QuadOut, 8)));
    }

    /// <summary>Brings somebody's card into view. None until it is there.</summary>
    public Button? FocusEntry(CodexEntry entry)
    {
        // Can be asked again and again. A scroll starts only if the card is missing, the view is
        // active and no scroll is running, so repeated calls do not restart it. The answer is null
        // while it runs, and afterwards the button of the card, if one was found.
        var card = Object.GetAllInChildren<CodexEntryView>().Find(card => card.ItemId == entry.UnitID);
        if (!card.Exists() && IsActiveAndEnabled && _coScroll is not { IsOver: false })
            ScrollTo(entry);
        return _coScroll is { IsOver: false } ? null : card.Alive()?.BTN_Self;
    }

    public override void OnButtonEvent(Button button)
    {
        if (_progressView.IsBoxOpening)
            return; // else nobody would see what is in the chest
        AudioHelper.PlaySFX(SoundData.Button_Click);
        // Set before the event goes out, so that the point is in place when the claim is handled.
        if (button == BTN_ClaimAll)
            CurrencyHUD.SetSpreadPoint(button.Object.Position);
        // Any button but claim-all counts as close here.
        DoEvent(button == BTN_ClaimAll ? EEvent.Click_ClaimAll : EEvent.Click_Close);
    }
}

/// <summary>Opens all cards of its type. One that this build does not know is still to come.</summary>
public sealed partial class CodexTabView : UIBase
{
    private Action<ECodexType>? _onClicked;

    public ECodexType CodexType { get; private set; }

    public void SetView(ECodexType codexType, Action<ECodexType> onClicked)
    {
        (CodexType, _onClicked) = (codexType, onClicked);
        // Enemy is the one type that can be opened by a tap. OnButtonEvent makes the same
        // distinction, so both must change together.
        GO_UnLocked.SetActive(codexType == ECodexType.Enemy);
        GO_Locked.SetActive(codexType != ECodexType.Enemy);
    }

    /// <summary>
    /// The mark is also the tab's memory: OnButtonEvent reads it to ignore a tap on the open tab,
    /// which would otherwise build the list anew and lose its scroll position.
    /// </summary>
    public void OnClicked(bool isSelected) => GO_Selected.SetActive(isSelected);

    public override void OnButtonEvent(Button button)
    {
        if (CodexType != ECodexType.Enemy)
            IngameToastMessage.Show(LocaleKey.COMING_SOON.Locale());
        else if (!GO_Selected.ActiveSelf)
            _onClicked?.Invoke(CodexType);
    }
}
