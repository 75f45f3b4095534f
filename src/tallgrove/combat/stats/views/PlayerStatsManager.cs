namespace Tallgrove.Combat;

/// <summary>The page with all of the player's figures, and the one that tells where a figure comes from.</summary>
public sealed class PlayerStatsManager : ManagerBase<PlayerStatsManager>
{
    private PlayerStatsPopup? _statspopup;
    private PlayerStatsDetailPopup? _detailStatsPopup;

    /// <param name="onDone">When the page is closed again; at once if it is open already.</param>
    public static bool TryShowStatsView(Action? onDone = null)
    {
        if (Instance?._statspopup is { IsShowing: false } popup)
        {
            popup.Show(onHide: onDone);
            return true;
        }
        onDone?.Invoke();
        return false;
    }

    public static bool TryShowStatsDetailView(string title, IReadOnlyList<PlayerStatDetailInfo> statInfos, Action? onDone = null)
    {
        if (Instance?._detailStatsPopup is { IsShowing: false } popup)
        {
            (popup.Data.Title, popup.Data.StatInfos) = (title, statInfos);
            popup.Show(onHide: onDone);
            return true;
        }
        onDone?.Invoke();
        return false;
    }

    public static List<PlayerStatDetailGroup> GetStatsGroups() => StatCalculator.GetPlayerStatDetailGroup();

    protected override bool OnPreInit() =>
        PopupManager.TryCreatePopup(new PlayerStatsPopup.PopupContext { GetStatGroups = GetStatsGroups }, out _statspopup)
        && PopupManager.TryCreatePopup(new PlayerStatsDetailPopup.PopupContext(), out _detailStatsPopup);

    protected override void OnRelease()
    {
        PopupManager.DestroyPopup(ref _statspopup);
        PopupManager.DestroyPopup(ref _detailStatsPopup);
    }
}
