/*
 * Stands between the game's progress and the map view. ShowWorldMap finds or makes the view, fills
 * in how far each chapter is open and sets the pin; after that the pin follows ZoneManager's zone
 * changes. The view only reports that a chapter move was wanted or cancelled. Whether the move may
 * happen is decided here, and GameManager is asked to carry it out.
 */
namespace Tallgrove.Game;

/// <summary>Keeps the map true: what is open, where the player is, and which chapter can be sailed to.</summary>
public sealed class WorldMapManager : ManagerBase<WorldMapManager>
{
    /// <summary>
    /// Given to the view as the last open stage of a chapter not yet reached.
    /// </summary>
    private const int LOCKED_MAX_STAGE_SENTINEL = -1;
    private const string VIEW_PATH = "WorldMap/WorldMapView";

    /// <summary>
    /// Null before the first look at the map; it may also be a view that has since been destroyed,
    /// hence the Exists and Alive checks.
    /// </summary>
    private WorldMapView? _worldMapView;

    /// <summary>Each chapter makes its map when it is first looked at.</summary>
    public static void ShowWorldMap()
    {
        if (Instance is not { } manager || !manager.FindOrMakeView().Exists(out var view))
            return;
        // Comes before the pin is set, because the view ignores player positions while it is not
        // showing.
        view.Show();
        StageHelper.GetMaxChapterAndStage(out var maxChapter, out var maxStage);
        for (var chapter = 1; chapter <= StageHelper.GetChapterCount(); chapter++)
        {
            // With chapter 2 and stage 3 as the furthest, chapter 1 gets its own highest stage,
            // chapter 2 gets 3 and chapter 3 gets -1.
            var lastOpenStage =
                chapter < maxChapter ? StageHelper.GetMaxStageInChapter(chapter)
                : chapter == maxChapter ? maxStage
                : LOCKED_MAX_STAGE_SENTINEL;
            view.SetWorldMapState(chapter, lastOpenStage);
        }
        manager.UpdatePin(ZoneManager.GetCurStage(), ZoneManager.GetCurZoneType());
    }

    /// <summary>Whoever presses a land wants to go there.</summary>
    public static void TellWayTo(ZoneDef zone) => SimpleToastMessage.Show(DescribeWayTo(zone));

    /// <summary>
    /// The first answer that fits wins: already there, chapter not reached, zone not reached, then
    /// on foot within this chapter or by ship to another. The later checks rely on the earlier ones
    /// having passed.
    /// </summary>
    private static string DescribeWayTo(ZoneDef zone)
    {
        if (zone.ID == ZoneManager.GetCurStage())
            return LocaleKey.WORLDMAP_HERE.Locale();
        if (!StageHelper.IsAtLeastChapter(zone.Chapter))
            return $"{LocaleKey.WORLDMAP_BY_SHIP.Locale()}\n{LocaleKey.SHIP_WORLD_DESC_LOCKED.Locale()}";
        if (!StageHelper.IsAtLeastZoneId(zone.ID))
            return LocaleKey.LEVEL_REQUIRED.Locale(zone.UnlockLevel);
        return (zone.Chapter == Chapter.CurrentChapter ? LocaleKey.WORLDMAP_ON_FOOT : LocaleKey.WORLDMAP_BY_SHIP).Locale();
    }

    public static void HideWorldMap()
    {
        // IsInited is asked first, so Instance is read only when the manager is ready. A missing,
        // destroyed or hidden view is left alone.
        if (IsInited && Instance!._worldMapView is { IsDestroyed: false, IsShowing: true } view)
            view.Hide();
    }

    protected override bool OnPreInit()
    {
        // OnRelease takes the same method off again; otherwise zone changes would keep reaching a
        // released manager.
        ZoneManager.RegistOnChangeCurrentZone(UpdatePin);
        return true;
    }

    protected override void OnRelease()
    {
        ZoneManager.UnregistOnChangeCurrentZone(UpdatePin);
        ForgetView();
    }

    private WorldMapView? FindOrMakeView()
    {
        // A living view is returned as it is. Otherwise a new copy goes straight into the field,
        // and null is returned if none could be made. Init and the subscriptions below thus run
        // once for each view.
        if (_worldMapView.Exists() || !(Assets.Load<SceneObject>(VIEW_PATH)?.Copy().Get<WorldMapView>()).Exists(out _worldMapView))
            return _worldMapView;
        _worldMapView.Init();
        _worldMapView.OnChapterMoveRequested += OnChapterMoveRequested;
        _worldMapView.OnChapterMoveCanceled += OnChapterMoveCanceled;
        return _worldMapView;
    }

    private void ForgetView()
    {
        // A view already destroyed is only forgotten; the next ShowWorldMap makes another.
        if (_worldMapView.Exists())
        {
            _worldMapView.OnChapterMoveRequested -= OnChapterMoveRequested;
            _worldMapView.OnChapterMoveCanceled -= OnChapterMoveCanceled;
            _worldMapView.Release();
        }
        _worldMapView = null;
    }

    private void UpdatePin(int zoneId, EZoneType zoneType)
    {
        // An id that yields no chapter and stage leaves the pin where it is.
        if (StageHelper.TryGetChapterAndStageFromZoneId(zoneId, out var chapter, out var stage))
            _worldMapView.Alive()?.UpdatePlayerPosition(chapter, stage, zoneType);
    }

    private void OnChapterMoveRequested(int chapter)
    {
        var from = Chapter.CurrentChapter;
        // The order matters: RequestChapterMove is the step with an effect and is reached only
        // when the chapter is another one, has been reached and has a scene. Without a GameManager
        // the comparison with true gives false, so the move counts as refused.
        var isAccepted =
            chapter != from
            && StageHelper.IsAtLeastChapter(chapter)
            && SceneSelector.TryGetChapterScene(chapter, out var scene)
            && GameManager.Get().Alive()?.RequestChapterMove(scene) == true;
        AnalyticsHelper.Progress.SendEvent_ChapMove(isAccepted ? "confirm" : "fail", from, chapter);
        // The view hid its button before asking. After a refusal it has to come back, while an
        // accepted move leaves it hidden.
        if (!isAccepted)
            _worldMapView.Alive()?.RefreshChapterMoveButton();
    }

    private static void OnChapterMoveCanceled(int chapter) =>
        AnalyticsHelper.Progress.SendEvent_ChapMove("cancel", Chapter.CurrentChapter, chapter);
}
