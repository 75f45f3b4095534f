/*
 * Lists the medals with a mark on those already earned and a count at the top. Open puts the
 * earned ids into the popup's data and shows it, TryRefresh hands them with AchievementService.All
 * to the view, and the view fills one row for each medal.
 */
namespace Tallgrove.Services;

public sealed partial class AchievementRow : UIBase
{
    public void Set(AchievementEntry medal, bool isDone)
    {
        (TMP_Name.Text, TMP_Desc.Text) = (medal.Name, medal.Desc);
        GO_Done.SetActive(isDone);
        GO_Locked.SetActive(!isDone);
    }
}

public sealed partial class AchievementsView : ScalingPopupView<PopupViewEmptyContext, AchievementsView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
    }

    [Set]
    private AchievementRow _row = null!;

    private Rows<AchievementRow>? _rows;

    public void Show(IReadOnlyList<AchievementEntry> medals, IReadOnlySet<string> done)
    {
        // Counts medals, not ids: an id in done that belongs to no medal changes nothing.
        TMP_Count.Write($"{medals.Count(medal => done.Contains(medal.GoogleId))}/{medals.Count}");
        // Made at the first Show and used again by later ones.
        _rows ??= new Rows<AchievementRow>(_row);
        _rows.Show(medals, (row, medal) => row.Set(medal, done.Contains(medal.GoogleId)));
    }

    public void OnClickClose() => DoEvent(EEvent.Click_Close);
}

/// <summary>What the player has already managed, and what is still to do.</summary>
public sealed class AchievementsPopup
    : PopupBase<
        AchievementsPopup.PopupContext,
        AchievementsView,
        PopupViewEmptyContext,
        AchievementsView.EEvent,
        AchievementsPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public IReadOnlySet<string> Done { get; set; } = new HashSet<string>();

        /// <summary>
        /// The set came from the caller of Open, so it is let go and not emptied.
        /// </summary>
        public void Clear() => Done = new HashSet<string>();
    }

    protected override string ViewPrefabPath => "UI/AchievementsView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <param name="done">Of which medals, by the service's ids.</param>
    public static void Open(IReadOnlySet<string> done, Action onClosed)
    {
        // No popup to be had, or one already showing: the caller is told at once that it is
        // closed, so that he does not wait for ever.
        if (PopupManager.Take<AchievementsPopup, PopupContext>() is not { IsShowing: false } popup)
        {
            onClosed();
            return;
        }
        popup.Data.Done = done;
        popup.Show(onHide: onClosed);
    }

    public override bool TryRefresh()
    {
        View.Show(AchievementService.All, Data.Done);
        return true;
    }

    /// <summary>
    /// The event is not looked at, so a new member of EEvent would close the popup too.
    /// </summary>
    protected override void OnEvent(AchievementsView.EEvent eventType, object? param) => Hide();
}
