/*
 * Keeps the zones of the present chapter in a list and an id lookup, and answers which are open
 * and where the player is. ExcutePostProcessing fills both from the scene and settles whether each
 * zone starts closed; ClearRegisteredZones empties them when the chapter is left. Closed or open
 * is held in ZoneSaveData, the player's progress in User.Stage, and the fact that an opening was
 * shown in EventCollector; registration brings the three into line. PrepareChapterEntryZone may
 * run before it, to note where the player came from. A coroutine updates the registered zones at a
 * fixed interval.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>What others may ask of the zones without knowing them.</summary>
public interface IZoneDataProvider
{
    void EnableNearZone(int zoneID, bool isHideNotNearZone);
    void RefreshPlayerIn(bool hideNotNearZones);
}

/// <summary>The zones of the chapter: which are open, which are seen, and where the player is.</summary>
public sealed partial class ZoneManager : ManagerBase<ZoneManager>, IZoneDataProvider
{
    /// <summary>
    /// Seconds between two rounds of Co_UpdateZones.
    /// </summary>
    private const float CAMERA_ZOOM_AREA_UPDATE_INTERVAL = 0.1f;
    private const string ENTERING_VIEW_PATH = "UI/ZoneEnteringView";
    private const string LOAD = "Load";
    private const string OTHER = "Other";
    private const string BY_LEVEL = "Lv";

    /// <summary>
    /// Chapter 1 counts as opened with zone 1, chapter 2 with zone 11. The key is set in
    /// Preferences once that has been reported, so that it is reported once.
    /// </summary>
    private static readonly (int Chapter, int Zone, string Key)[] s_firstOpenings = [(1, 1, "zm_ofz"), (2, 11, "zm_ofz_c2")];

    private readonly List<Zone> _zones = []; // by id
    /// <summary>
    /// Holds the same zones as _zones. Register fills both and ReleaseZones empties both, so change
    /// them together.
    /// </summary>
    private readonly Dictionary<int, Zone> _zoneSetByID = [];
    private readonly Dictionary<int, Particles?> _backgroundParticleDict = [];
    private readonly HashSet<int> _visitedZoneIds = [];
    /// <summary>
    /// Set by OnPreInit, which refuses to start the manager without it; hence no null checks
    /// elsewhere.
    /// </summary>
    private ZoneSaveData _saveData = null!;
    private ZoneIdentifier _current = ZoneIdentifier.None;
    private int _preZoneId = -1;
    /// <summary>
    /// The zone the player was in before the pending chapter entry; it means something only while
    /// _hasPendingChapterEntry is set.
    /// </summary>
    private int _pendingEntryPreviousZoneId = -1;
    private int _awakeZoneId = -1;
    private bool _hasPendingChapterEntry;
    private ZoneEnteringView? _enteringView;
    private ZoneBackgroundParticleView? _particleView;
    private Routine? _coUpdateZone;
    /// <summary>
    /// Told by ChangeMaxZone once for each zone by which the progress rises, so one call can tell
    /// it several times.
    /// </summary>
    private Action? _onChangeMaxStage;
    private Action<int, EZoneType>? _onChangeCurrentZone;

    // ---- questions

    public static int GetCurStage() => Existing?._current.zoneId ?? -1;

    public static EZoneType GetCurZoneType() => Instance?._current.zoneType ?? EZoneType.Normal;

    /// <summary>
    /// Null for a zone that is not registered, such as one of another chapter, and for one whose
    /// object is gone.
    /// </summary>
    public static Zone? GetZone(int zoneID) => Instance?._zoneSetByID.GetValueOrDefault(zoneID).Alive();

    public static ZoneTriggerObject? GetBossZone(int zoneID) => GetZone(zoneID).Alive()?.GetObject(EZoneObjectType.BossZone);

    /// <summary>Whether a zone is open, also one of another chapter.</summary>
    public static bool GetUnlockSpecificZone(int zoneID) =>
        Instance is { } manager && manager._zoneSetByID.ContainsKey(zoneID)
            ? !manager._saveData.GetIsLockZone(zoneID)
            : User.Stage >= zoneID;

    /// <summary>Whether the player may go there. Also where no zone is.</summary>
    public static bool IsOpenAround(SceneObject place) =>
        place.GetInParents<Zone>(includeInactive: true) is not { } zone || GetUnlockSpecificZone(zone.ID);

    /// <summary>
    /// Nothing filters doubles here: an action registered twice is told twice and must be taken off
    /// twice.
    /// </summary>
    public static void RegistOnChangeMaxStage(Action action) => Instance?._onChangeMaxStage += action;

    public static void UnregistOnChangeMaxStage(Action action) => Existing?._onChangeMaxStage -= action;

    public static void RegistOnChangeCurrentZone(Action<int, EZoneType> action) => Instance?._onChangeCurrentZone += action;

    public static void UnregistOnChangeCurrentZone(Action<int, EZoneType> action) => Existing?._onChangeCurrentZone -= action;

    /// <summary>
    /// False also for an id without a definition. ZoneSaveData asks this too, so that a chapter's
    /// first zone never starts out closed there.
    /// </summary>
    internal static bool IsFirstZone(int id) => StaticsZone.Get(id) is { } def && StaticsZone.GetFirstZoneFrom(def.Chapter)?.ID == id;

    // ---- a chapter comes and goes

    /// <summary>Takes over the zones of the chapter that has just been made.</summary>
    /// <param name="onChangeZoomArea">True: the camera follows that wish; false: no longer.</param>
    public static void ExcutePostProcessing(Action<CameraZoomInfo, bool>? onChangeZoomArea) => Instance?.Register(onChangeZoomArea);

    /// <summary>The next entry counts as coming from the zone where the player was before.</summary>
    public static void PrepareChapterEntryZone(int chapter)
    {
        if (chapter < 1 || Instance is not { } manager)
            return;
        // Only the first call notes the previous zone. It overwrites _current below, so a second
        // call, such as the one in Register, would otherwise note the new chapter's first zone as
        // the place the player came from.
        if (!manager._hasPendingChapterEntry)
            manager._pendingEntryPreviousZoneId = manager._current.zoneId;
        manager._hasPendingChapterEntry = true;
        // Zone id 0 stands in when the chapter has no first zone.
        manager._current = new ZoneIdentifier(StaticsZone.GetFirstZoneFrom(chapter)?.ID ?? 0, EZoneType.Normal);
    }

    /// <summary>
    /// Enters the first zone of the present chapter without the entering view, then shows the zones
    /// near it and hides the rest.
    /// </summary>
    public static void EnableFirstZone(string analyticsEnterType)
    {
        var id = StaticsZone.GetFirstZoneFrom(Chapter.CurrentChapter)?.ID ?? 0;
        EnterZone(new ZoneIdentifier(id, EZoneType.Normal), withShowEnteringView: false, analyticsEnterType);
        EnableNearZone(id, isHideNotNearZone: true);
    }

    /// <summary>The chapter is left.</summary>
    public static void ClearRegisteredZones() => Existing?.ReleaseZones();

    public static void ResetAllEntranceToggleGroups() => Instance?._zones.ForEach(static zone => zone.Alive()?.ResetEntranceToggleGroups());

    protected override bool OnPreInit()
    {
        // Without save data it stops before anything is subscribed or started, so there is nothing
        // to undo.
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Log.Error("_saveData가 null입니다.");
            return false;
        }
        // These events belong to other classes and would hold on to this manager; OnRelease has to
        // take off both.
        RenewOnboardingManager.OnMoveCamera += ShowZoneByID;
        ChapterItemManager.OnMoveCamera += ShowZoneByID;
        App.SwapCoroutine(ref _coUpdateZone, Co_UpdateZones());
        return true;
    }

    protected override void OnRelease()
    {
        RenewOnboardingManager.OnMoveCamera -= ShowZoneByID;
        ChapterItemManager.OnMoveCamera -= ShowZoneByID;
        App.ReleaseCoroutine(ref _coUpdateZone);
        ReleaseZones();
        (_onChangeMaxStage, _onChangeCurrentZone) = (null, null);
    }

    /// <summary>
    /// Runs when a chapter is left, before a new one is registered, and when the manager goes; with
    /// nothing registered it does no harm. It leaves _current, _visitedZoneIds and the pending
    /// entry as they are, so a chapter change still knows where the player was.
    /// </summary>
    private void ReleaseZones()
    {
        // Each zone is released while the list still knows it; clearing first would leave them
        // without their Release.
        _zones.ForEach(static zone => zone.Alive()?.Release());
        _zones.Clear();
        _zoneSetByID.Clear();
        _awakeZoneId = -1;
        _particleView?.Release();
        _particleView = null;
        _backgroundParticleDict.Clear();
        _enteringView.Alive()?.Object.Destroy();
        _enteringView = null;
    }

    private void Register(Action<CameraZoomInfo, bool>? onChangeZoomArea)
    {
        // Covers a chapter that nobody announced. If one was announced, the previous zone noted
        // then is kept.
        PrepareChapterEntryZone(Chapter.CurrentChapter);
        ReportFirstOpening();
        ReleaseZones();
        // The stage is read after ReportFirstOpening, which saves its own change. The comparison
        // below therefore saves only when a registered zone has raised it, and once for all zones.
        var (level, stage) = (UserManager.Level, User.Stage);
        foreach (var zone in SceneObject.FindAll<Zone>())
            if (!_zoneSetByID.ContainsKey(zone.ID) && StaticsZone.Get(zone.ID) is { } def) // of two with one id the first counts
                Register(zone, def, level, onChangeZoomArea);
        // The scene gives the zones in no promised order. ChangeMaxZone needs them rising by id to
        // go up one by one, and the Find calls by unlock level then give the lowest id.
        _zones.Sort(static (a, b) => a.ID.CompareTo(b.ID));
        if (User.Stage != stage)
            User.Save();
        // ReleaseZones has destroyed the former view, so each registration makes a fresh copy,
        // hidden until it is wanted.
        _enteringView = Assets.Load<SceneObject>(ENTERING_VIEW_PATH)?.Copy().Get<ZoneEnteringView>();
        _enteringView.Alive()?.HideImmediately();
        StageHelper.RegisterDataProvider<IZoneDataProvider>(this);
    }

    /// <summary>A zone is open once its opening has been shown. Where a chapter begins it always is.</summary>
    private void Register(Zone zone, ZoneDef def, int level, Action<CameraZoomInfo, bool>? onChangeZoomArea)
    {
        var (id, isFirst) = (zone.ID, IsFirstZone(zone.ID));
        var wasOpened = EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, id);
        // Level and shown opening must both be there. With unlock level 5 and player level 5 but
        // no opening recorded, the zone starts closed, so that UnlockZone can still show it.
        // Unlock saves a zone as open at once but records the opening in its callback; an opening
        // cut off in between is therefore closed again here and can be shown anew.
        var isLock = !isFirst && !(wasOpened && level >= def.UnlockLevel);
        // A first zone starts open, so its opening is recorded and reported here. The record makes
        // wasOpened true next time, which keeps the report from repeating.
        if (isFirst && !wasOpened)
        {
            EventCollector.AddEventCount(EGlobalEventType.Open_SpecificZone, eventParam: id);
            AnalyticsHelper.Progress.SendEvent_ZoneUnlock(id, def.Chapter, def.Stage, OTHER);
        }
        // Asking also adds an entry for an unknown zone, closed unless it is a first one. Saving
        // is reserved only where the entry differs from what was settled above.
        if (isLock != _saveData.GetIsLockZone(id))
        {
            _saveData.SetUnlockZone(id, isLock);
            _saveData.ReserveSave();
        }
        zone.Init(level, isLock, def, onChangeZoomArea);
        _zoneSetByID[id] = zone;
        _zones.Add(zone);
        // Only ever raises the stage, so the order in which zones are found does not matter. The
        // caller saves.
        if (!isLock && User.Stage < id)
            User.Stage = id;
    }

    private static void ReportFirstOpening()
    {
        // Every chapter but 2 uses the entry of chapter 1.
        var (chapter, zone, key) = s_firstOpenings[Chapter.CurrentChapter == 2 ? 1 : 0];
        if (Preferences.Has(key))
            return;
        Preferences.Set(key, zone);
        AnalyticsHelper.ProgressMeaningful.SendOpendZone(zone);
        // The starting level is reported along with the opening of chapter 1 only.
        if (chapter == 1)
            AnalyticsHelper.LevelUpMeaningful.SendLevelUpEvent(UserManager.Level);
        if (User.Stage < zone)
            User.Stage = zone;
        User.Save();
    }

    private IEnumerator Co_UpdateZones()
    {
        while (true)
        {
            // There is no yield inside this loop, so zones may be registered or released between
            // rounds without breaking the enumeration. UpdateZone itself must not change the list.
            foreach (var zone in _zones)
                zone.Alive()?.UpdateZone();
            // Counts down by frame time, so a round waits for whole frames: at 0.04 s a frame, 0.1
            // goes to 0.06, 0.02 and -0.02, which is three frames.
            for (var left = CAMERA_ZOOM_AREA_UPDATE_INTERVAL; left > 0; left -= Time.Delta)
                yield return null;
        }
    }
}
