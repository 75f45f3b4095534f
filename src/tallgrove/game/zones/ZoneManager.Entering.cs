/*
 * Handles the player's arrival in a zone and decides which zones are shown around it. Enter
 * records the new zone, switches the neighbours, may show the name, tells listeners and analytics,
 * and changes the drifting particles. EnableNearZone does the switching, also for calls from
 * elsewhere, and spares the zone in _awakeZoneId. That field is set by KeepAwake and cleared by
 * RefreshPlayerIn when hiding is wanted.
 */
namespace Tallgrove.Game;

public sealed partial class ZoneManager
{
    /// <param name="analyticsEnterType">How the player came there.</param>
    public static void EnterZone(ZoneIdentifier zoneIdentifier, bool withShowEnteringView, string analyticsEnterType) =>
        Instance?.Enter(zoneIdentifier, withShowEnteringView, analyticsEnterType);

    /// <summary>Shows a zone and its neighbours; the others are hidden if wanted. Closed zones are seen from a level on.</summary>
    public static void EnableNearZone(int zoneID, bool isHideNotNearZone) =>
        (Instance as IZoneDataProvider)?.EnableNearZone(zoneID, isHideNotNearZone);

    public static void RefreshPlayerIn(bool hideNotNearZones)
    {
        // Cleared before the pass below, so that the same pass can already hide that zone.
        if (hideNotNearZones)
            Existing?._awakeZoneId = -1;
        EnableNearZone(GetCurStage(), hideNotNearZones);
    }

    /// <summary>
    /// Something is shown there: the zone stays, wherever the player goes meanwhile, until <see cref="RefreshPlayerIn"/> hides what is far.
    /// </summary>
    public static void KeepAwake(int zoneID)
    {
        // There is room for one zone: a second call takes the place of the first.
        Existing?._awakeZoneId = zoneID;
        EnableNearZone(zoneID, isHideNotNearZone: false);
    }

    /// <summary>Its name, if it has not been shown yet.</summary>
    public static void ForcedShowCurrentZoneEnteringView() => Instance?.ShowEnteringView(GetCurStage());

    public static bool IsNameShown => Existing?._enteringView is { IsDestroyed: false, Object.ActiveInHierarchy: true };

    public static void DEV_HideZoneEnteringViewForFilm() => Instance?._enteringView.Alive()?.HideImmediately();

    void IZoneDataProvider.RefreshPlayerIn(bool hideNotNearZones) => RefreshPlayerIn(hideNotNearZones);

    void IZoneDataProvider.EnableNearZone(int zoneID, bool isHideNotNearZone)
    {
        if (GetZone(zoneID) is not { } zone || StaticsZone.Get(zoneID) is not { } def)
            return;
        var level = UserManager.Level;
        if (!zone.Object.ActiveSelf && zone.TryUpdateExpose(level))
            zone.SetActiveZone(true);
        foreach (var other in _zones)
        {
            // Example: from zone 3 with neighbours 2 and 4, those two are switched on, while 7 is
            // switched off if hiding is wanted and it is not the awake one. A closed zone below
            // its expose level is hidden by TryUpdateExpose itself and goes no further.
            var isNear = def.IsNearZoneId(other.ID);
            if (other != zone && other.Exists() && (isNear || isHideNotNearZone) && other.TryUpdateExpose(level))
                other.SetActiveZone(isNear || other.ID == _awakeZoneId);
        }
    }

    /// <summary>The camera goes to that zone.</summary>
    private static void ShowZoneByID(int zoneID)
    {
        if (GetZone(zoneID).Exists())
            EnableNearZone(zoneID, isHideNotNearZone: false);
        else
            Log.Error($"id({zoneID})에 해당하는 zone이 존재하지 않습니다.");
    }

    private void Enter(ZoneIdentifier identifier, bool withShowEnteringView, string enterType)
    {
        // A pending chapter entry passes even when the identifier equals the current one;
        // otherwise the same zone again is no entry.
        if (!_hasPendingChapterEntry && identifier == _current)
            return;
        // Has to be read before the next statement resets the flag and overwrites _current.
        var from = _hasPendingChapterEntry ? _pendingEntryPreviousZoneId : _current.zoneId;
        (_hasPendingChapterEntry, _current) = (false, identifier);
        var id = identifier.zoneId;
        // Counted before the checks, so it is told even if the zone has no object or data.
        EventCollector.AddEventCount(EGlobalEventType.EnterZone, eventParam: id);
        if (GetZone(id) is not { } zone || StaticsZone.Get(id) is not { } def)
            return;
        zone.SetActiveShowObj(UserManager.Level);
        EnableNearZone(id, isHideNotNearZone: true);
        if (withShowEnteringView)
            ShowEnteringView(id);
        Guard.TellAll(_onChangeCurrentZone, id, identifier.zoneType);
        // From zone 2 to 3 it sends 2, 3 and the given type. Coming from -1, outside of all zones,
        // it sends 0 and LOAD instead.
        AnalyticsHelper.Progress.SendEvent_ZoneEnter(Math.Max(from, 0), id, identifier.zoneType.ToString(), from < 0 ? LOAD : enterType);
        AnalyticsHelper.Progress.SendEvent_ChapEnter(def.Chapter, id);
        PlayBackgroundParticles(def);
    }

    private void ShowEnteringView(int id)
    {
        if (id == _preZoneId || _visitedZoneIds.Contains(id) || StaticsZone.Get(id) is not { } def)
            return;
        // Set before the view is checked, so a missing view is not warned of again for the same
        // zone until another has been tried.
        _preZoneId = id;
        if (!_enteringView.Exists())
        {
            Log.Warning("[ZoneManager] - [ShowEnteringView] _zoneEnteringView가 null입니다.");
            return;
        }
        if (!StageHelper.DEV_IsFilmUiHideActive)
        {
            _enteringView.Show(Chapter.CurrentChapter, def.NameLocale.Locale(), null, Assets.Load<Sprite>(def.Picture));
            IngameToastMessage.MakeRoom();
        }
        // Also counts when the film switch kept the name off, so it does not appear later on.
        _visitedZoneIds.Add(id);
    }

    private void PlayBackgroundParticles(ZoneDef def)
    {
        if (_particleView is null)
        {
            _particleView = new ZoneBackgroundParticleView();
            _particleView.Init();
        }
        // Comes before the return below, so a zone without particles of its own still ends those
        // of the last one.
        _particleView.StopCurrPlaying();
        if (def.BackgroundParticlePath == "")
            return;
        // Made at the first entry that needs it and kept for later visits. PlaysAtOnce is off
        // because the view starts it and must record its key.
        if (!_backgroundParticleDict.TryGetValue(def.ID, out var particles))
        {
            _backgroundParticleDict[def.ID] = particles = new Particles { Effect = def.BackgroundParticlePath, PlaysAtOnce = false };
            new SceneObject(def.Name).Add(particles);
            _particleView.Add(def.ID, particles);
        }
        if (particles.Exists())
            _particleView.Play(def.ID);
    }
}
