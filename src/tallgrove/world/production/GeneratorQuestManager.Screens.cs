namespace Tallgrove.World;

/// <summary>The page of a station.</summary>
public sealed partial class GeneratorQuestManager
{
    private GeneratorQuestPopup? _popup;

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
        if (_popup is not { IsShowing: false } popup)
            return;
        popup.Data.GeneratorBuildingInfo = building;
        popup.Show(onHide: () =>
        {
            StartQuest();
            onHide?.Invoke();
        });
    }

    private void RefreshPopupView()
    {
        if (_popup is { IsShowing: true, HasHierarchy: true } popup)
            popup.TryRefresh();
    }

    private void HideQuestPopupView(Action done)
    {
        if (_popup is not { IsShowing: true } popup)
        {
            done();
            return;
        }
        popup.Hide();
        App.Coroutine(Co_TellWhenHidden(popup, done));
    }

    private static System.Collections.IEnumerator Co_TellWhenHidden(GeneratorQuestPopup popup, Action done)
    {
        while (popup.IsShowing)
            yield return null;
        done();
    }
}
