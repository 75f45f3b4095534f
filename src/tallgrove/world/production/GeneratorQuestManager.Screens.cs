/*
 * Opens and closes the one popup that serves the stations. What happens after it closes is held in
 * _afterPopup: by default the creature is called and the opener's callback follows, but
 * HideQuestPopupView puts its own step there instead.
 */
namespace Tallgrove.World;

/// <summary>The page of a station.</summary>
public sealed partial class GeneratorQuestManager
{
    private GeneratorQuestPopup? _popup;
    private Action? _afterPopup;

    /// <summary>From the first visit on its creatures come.</summary>
    public static void ShowView(int buildingID)
    {
        if (Instance is not { } manager || !manager._buildingInfos.TryGetValue(buildingID, out var building))
            return;
        building.Segment.HasFirstEnter = true;
        manager.ReserveSave();
        manager.ShowQuestPopupView(building, manager.FocusQuestTargetByFirstFocus);
    }

    private void CreateScreens() =>
        PopupManager.TryCreatePopup(new GeneratorQuestPopup.PopupContext { OnFocusQuestTarget = () => TryFocusQuestTarget() }, out _popup);

    private void ReleaseScreens() => PopupManager.DestroyPopup(ref _popup);

    private void ShowQuestPopupView(GeneratorBuildingInfo building, Action? onHide)
    {
        // A page that is already open is left as it is, and the new callback is dropped.
        if (_popup is not { IsShowing: false } popup)
            return;
        popup.Data.GeneratorBuildingInfo = building;
        _afterPopup = () =>
        {
            // Comes before onHide, since the first focus looks at the quest that the enemy
            // behaviour holds, and StartQuest is what gives it one.
            StartQuest();
            onHide?.Invoke();
        };
        popup.Show(onHide: () => Guard.TellOnce(ref _afterPopup));
    }

    private void RefreshPopupView()
    {
        if (_popup is { IsShowing: true, HasHierarchy: true } popup)
            popup.TryRefresh();
    }

    /// <summary>What would follow otherwise does not: the show comes first.</summary>
    private void HideQuestPopupView(Action done)
    {
        if (_popup is not { IsShowing: true } popup)
        {
            done();
            return;
        }
        // Must be replaced before Hide, whose callback reads the field.
        _afterPopup = done;
        popup.Hide();
    }
}
