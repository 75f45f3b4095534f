/*
 * Decides what the sanctuary bubble shows and passes it to the view through a context of
 * callbacks, so that neither knows the other. Show builds a full state for one building and
 * remembers it in VisibleBuildingID; RefreshVisible rebuilds that state, RefreshVisibleTimer
 * replaces only the timer text, and both do nothing while no building is visible. Clicks travel
 * the other way, through the context to the bound handlers. A context must be registered before
 * Show can succeed, and it stops passing calls once it has expired.
 */
using System.Globalization;

namespace Tallgrove.World;

/// <summary>What the bubble over a sanctuary shows.</summary>
public sealed record SanctuaryUpgradeBubbleState
{
    public required string Title { get; init; }
    public required string Description { get; init; }
    public Sprite? Thumbnail { get; init; }
    public required string CurrentValueText { get; init; }
    public required string NextValueText { get; init; }
    public required string LevelText { get; init; }
    public bool ShowGuideHand { get; init; }

    /// <summary>There is nothing more to buy.</summary>
    public bool IsMaxLevel { get; init; }
    public bool IsBuyable { get; init; }
    public required IReadOnlyList<CostInfo> Costs { get; init; }

    /// <summary>Empty while it does not bless.</summary>
    public required string TimerText { get; init; }
    public bool PlayShowAnimation { get; init; }
}

/// <summary>Joins the bubble on the screen to who fills it. Once expired it lets nothing through.</summary>
public sealed class SanctuaryUpgradeViewContext(
    Action<SceneObject, SanctuaryUpgradeBubbleState> show,
    Action<SanctuaryUpgradeBubbleState> apply,
    Action hide,
    Action<string> applyTimer
)
{
    private Action? _onUpgradeClicked;
    private Action? _onActivateClicked;

    /// <summary>
    /// Goes false in Expire and never back, so a new view needs a new context.
    /// </summary>
    public bool IsValid { get; private set; } = true;

    public void BindInputHandlers(Action? onUpgradeClicked, Action? onActivateClicked) =>
        (_onUpgradeClicked, _onActivateClicked) = (onUpgradeClicked, onActivateClicked);

    public void Expire() => IsValid = false;

    public void Show(SceneObject followingTf, SanctuaryUpgradeBubbleState state)
    {
        if (IsValid)
            show(followingTf, state);
    }

    public void Apply(SanctuaryUpgradeBubbleState state)
    {
        if (IsValid)
            apply(state);
    }

    public void ApplyTimer(string text)
    {
        if (IsValid)
            applyTimer(text);
    }

    public void Hide()
    {
        if (IsValid)
            hide();
    }

    public void NotifyUpgradeClicked()
    {
        if (IsValid)
            _onUpgradeClicked?.Invoke();
    }

    public void NotifyActivateClicked()
    {
        if (IsValid)
            _onActivateClicked?.Invoke();
    }
}

/// <summary>Fills the one bubble, which hangs over the sanctuary where the player stands.</summary>
public sealed class SanctuaryUpgradePresenter(
    Func<int, SanctuaryBuffInfo?> getBuffInfo,
    Func<int, SanctuaryActivationInst?> getActiveSession,
    Func<SanctuaryBuffInfo, bool> needsGuideHand
)
{
    /// <summary>
    /// The value of VisibleBuildingID while the bubble is hidden. The refreshes skip it, so a shown
    /// building needs another ID than 0.
    /// </summary>
    private const int NOBODY = 0;

    private SanctuaryUpgradeViewContext? _viewContext;

    public int VisibleBuildingID { get; private set; } = NOBODY;
    public bool HasVisibleActiveTimer => VisibleBuildingID != NOBODY && getActiveSession(VisibleBuildingID) is not null;

    public void RegisterViewContext(SanctuaryUpgradeViewContext context, Action onUpgradeClicked, Action onActivateClicked)
    {
        _viewContext = context;
        context.BindInputHandlers(onUpgradeClicked, onActivateClicked);
    }

    public void UnregisterViewContext()
    {
        // Hidden through the context while it is still known; once the field is null the view
        // could not be told.
        HideForced();
        _viewContext = null;
    }

    /// <summary>
    /// True only if the bubble is now up, which the manager uses to decide whether to listen for
    /// currency. If no state can be built, a bubble left from another sanctuary is hidden too.
    /// </summary>
    public bool Show(int buildingID, SceneObject followingTf)
    {
        if (_viewContext is not { IsValid: true } context)
            return false;
        if (BuildBubbleState(buildingID, playShowAnimation: true) is not { } state)
        {
            HideForced();
            return false;
        }
        VisibleBuildingID = buildingID;
        context.Show(followingTf, state);
        return true;
    }

    /// <summary>Does nothing to the bubble over another sanctuary.</summary>
    public bool Hide(int buildingID)
    {
        if (buildingID != VisibleBuildingID)
            return false;
        HideForced();
        return true;
    }

    public void HideForced()
    {
        _viewContext?.Hide();
        VisibleBuildingID = NOBODY;
    }

    public void RefreshVisible()
    {
        if (VisibleBuildingID != NOBODY && BuildBubbleState(VisibleBuildingID, playShowAnimation: false) is { } state)
            _viewContext?.Apply(state);
    }

    /// <summary>
    /// Spares rebuilding texts, thumbnail and cost check for a mere countdown. Without a session it
    /// does nothing; the manager's RefreshVisible empties the timer when a blessing ends.
    /// </summary>
    public void RefreshVisibleTimer()
    {
        if (VisibleBuildingID != NOBODY && getActiveSession(VisibleBuildingID) is { } session)
            _viewContext?.ApplyTimer(session.TimerText);
    }

    /// <summary>0.05 is 5 %, and 0.1234 is 12.3 %.</summary>
    internal static string FormatBuffValue(float value, EValueUnit unit) =>
        unit == EValueUnit.Percent
            ? string.Create(CultureInfo.InvariantCulture, $"{MathF.Floor(MathF.Round(MathF.Abs(value) * 1000, 3)) / 10}%")
            : value.ToString(CultureInfo.InvariantCulture);

    private SanctuaryUpgradeBubbleState? BuildBubbleState(int buildingID, bool playShowAnimation)
    {
        // The row of the current level holds both the present value and the price of the next
        // step, the same row TryUpgrade charges.
        if (getBuffInfo(buildingID) is not { } info || info.GetCurrentBuffUpgradeInfo() is not { } row)
            return null;
        var (next, session) = (info.GetNextBuffUpgradeInfo(), getActiveSession(buildingID));
        // At the highest level Costs is empty and IsBuyable false, which the view reads as nothing
        // to sell. Level 0 is shown as 1. An empty TimerText tells the view that no session runs.
        // Percentages lose their sign and are cut, not rounded: 0.1239 becomes 123.9, then 123,
        // then 12.3%.
        return new SanctuaryUpgradeBubbleState
        {
            Title = info.NameLocale.Locale(),
            Description = info.DescriptionLocale.Locale(),
            Thumbnail = info.LoadThumbnail(),
            CurrentValueText = FormatBuffValue(row.BuffValue, row.ValueType),
            NextValueText = next is null ? "" : FormatBuffValue(next.BuffValue, next.ValueType),
            LevelText = $"{LocaleKey.INGAME_LV.Locale()}{info.Level + 1}",
            ShowGuideHand = needsGuideHand(info),
            IsMaxLevel = info.IsMaxLevel,
            IsBuyable = !info.IsMaxLevel && CurrencyManager.CanAffordCost(row.CostInfos, out _),
            Costs = info.IsMaxLevel ? [] : row.CostInfos,
            TimerText = session?.TimerText ?? "",
            PlayShowAnimation = playShowAnimation,
        };
    }
}
