/*
 * Keeps the data of hatchers by id, whatever their chapter, and the list of those now in the
 * scene. OnPreInit fills the data from the save and hooks the static events.
 * OnExcutePostProcessing then takes over the hatchers of the chapter, and later ones arrive
 * through OnHatcherCame. Register ties each to its data, listeners and handler, and Unregister
 * undoes it when the hatcher is released. UpdateEggHatchers drives the countdowns, and what the
 * hatchers report is turned into saves, push messages and the news whether a place is free.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>All hatchers: those of the chapter with their eggs, and what lies in those of the others.</summary>
public sealed partial class EggHatcherManager : ManagerBase<EggHatcherManager>
{
    /// <summary>
    /// Handed to ReserveSave when an egg is put down or removed. A finished hatching is saved at
    /// once instead.
    /// </summary>
    private const float NEXT_SAVE_RESERVATION_TIME = 0.5f;

    /// <summary>
    /// By hatcher id. Entries outlive the scene objects, so eggs in other chapters keep their start
    /// time, and only OnRelease clears them.
    /// </summary>
    private readonly Dictionary<int, EggHatcherDataInst> _dataInstSet = [];
    private readonly List<EggHatcher> _eggHatchers = []; // those of the chapter
    private readonly Dictionary<int, EggHatcherBehaviourHandler> _behaviourHandlerSet = [];
    /// <summary>
    /// Holds the same handler objects as the set by id, so expiring one is seen through both.
    /// </summary>
    private readonly Dictionary<int, List<IEggHatcherBehaviourHandler>> _behaviourHandlerSetByChapter = [];

    private EggHatcherSaveData _saveData = null!;
    /// <summary>
    /// True while the hatchers of a chapter are taken over. The data is there before that and stays
    /// after it.
    /// </summary>
    private bool _isInitialized;
    private Action? _onEggHatcherCountChanged;

    /// <summary>Whether there is no place for another egg.</summary>
    public static event Action<bool>? OnCheckHatchingAll;

    /// <summary>The player comes into a hatcher of this chapter.</summary>
    public static event Action<int>? OnEnterNest;

    static EggHatcherManager() => Restart.Register(static () => (OnCheckHatchingAll, OnEnterNest) = (null, null));

    protected override bool OnPreInit()
    {
        // Without save data nothing is hooked up and the start counts as failed.
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        foreach (var segment in _saveData.SaveSegments)
            AddDataInst(segment);
        EggHatcher.HasOthersOpening = HasOpeningEgg;
        EggHatcher.AvailableHatchEgg = AvailableHatchEgg;
        EggHatcher.OnHatchStart += OnHatchStart;
        EggHatcher.OnHatchDone += OnHatchDone;
        EggHatcher.OnChangeOccupied += TellWhetherAllAreBusy;
        EggHatcher.OnStay += CountVisit;
        EggHatcher.OnInit += OnHatcherCame;
        EggHatcher.OnRelease += Unregister;
        EventCollector.RegistListener(EGlobalEventType.Open_SpecificZone, OnZoneOpened);
        return true;
    }

    protected override void OnRelease()
    {
        // Comes first, while OnRelease of the hatchers is still hooked: each hatcher released here
        // is taken out through Unregister.
        OnUnloadEggHatcher();
        _dataInstSet.Clear();
        EggHatcher.HasOthersOpening = EggHatcher.AvailableHatchEgg = null;
        EggHatcher.OnHatchStart -= OnHatchStart;
        EggHatcher.OnHatchDone -= OnHatchDone;
        EggHatcher.OnChangeOccupied -= TellWhetherAllAreBusy;
        EggHatcher.OnStay -= CountVisit;
        EggHatcher.OnInit -= OnHatcherCame;
        EggHatcher.OnRelease -= Unregister;
        EventCollector.UnregistListener(EGlobalEventType.Open_SpecificZone, OnZoneOpened);
        _eggHatchingPopupView.Alive()?.Object.Destroy();
    }

    // ---- a chapter comes and goes

    /// <summary>Takes over the hatchers of the chapter that has just been made.</summary>
    public static void ExcutePostProcessing() => Instance?.OnExcutePostProcessing();

    public static void UnloadEggHatcher() => Existing?.OnUnloadEggHatcher();

    public static void RegistEggHatcherCountChanged(Action listener) => Instance?._onEggHatcherCountChanged += listener;

    public static void UnregistEggHatcherCountChanged(Action listener) => Existing?._onEggHatcherCountChanged -= listener;

    private void OnExcutePostProcessing()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        foreach (var hatcher in SceneObject.FindAll<EggHatcher>(includeInactive: true)) // far zones sleep
            Register(hatcher);
        // Told once after the whole search, not for each hatcher. The count listeners are not told
        // here, only when a single hatcher comes or goes later.
        TellWhetherAllAreBusy();
    }

    /// <summary>Before the chapter is set up nobody can say to which one it belongs.</summary>
    private void OnHatcherCame(EggHatcher hatcher)
    {
        if (!_isInitialized)
            return;
        Register(hatcher);
        TellWhetherAllAreBusy();
        Guard.TellAll(_onEggHatcherCountChanged);
    }

    private void Register(EggHatcher hatcher)
    {
        // A hatcher can turn up both in the search and through OnInit. A second registration would
        // double its listeners.
        if (_eggHatchers.Contains(hatcher))
            return;
        // A hatcher that the save does not know gets a new segment for the current chapter.
        var inst =
            _dataInstSet.GetValueOrDefault(hatcher.ID)
            ?? AddDataInst(_saveData.GetOrGenerateSaveSegment(hatcher.ID, Chapter.CurrentChapter));
        // Has to come before Init, because restoring an egg tells OnHatchStart, and whether all
        // are busy is then read from this list.
        _eggHatchers.Add(hatcher);
        hatcher.OnEnterSpecificHatcher += OnEnterHatcher;
        hatcher.OnStaySpecificHatcher += OnStayHatcher;
        hatcher.OnExitSpecificHatcher += OnExitHatcher;
        hatcher.OnFinishReceivingEgg += RegistPushMsg;
        hatcher.Init(inst);
        hatcher.SetCaring(EggCollectManager.IsEggCollectorActiveInField(Chapter.CurrentChapter));
        // Comes after Init, since the egg id is read from the egg object, which exists only once
        // it has been restored.
        RegistPushMsg(hatcher);
        var handler = new EggHatcherBehaviourHandler(hatcher);
        _behaviourHandlerSet[hatcher.ID] = handler;
        _behaviourHandlerSetByChapter.AddTo(inst.Chapter, handler);
    }

    /// <summary>
    /// The two methods let the data ask whether its hatcher stands in the scene, and save an egg
    /// that arrives while none is there.
    /// </summary>
    private EggHatcherDataInst AddDataInst(EggHathcerSaveSegment segment) =>
        _dataInstSet[segment.ID] = new EggHatcherDataInst(
            segment.ID,
            segment.Chapter,
            segment.EggID,
            segment.StartDateTime,
            IsExistEggHatcher,
            SaveEgg
        );

    private void Unregister(EggHatcher hatcher)
    {
        // Ignores hatchers that were never registered or are already out, so a second call does
        // nothing.
        if (!_eggHatchers.Remove(hatcher))
            return;
        // Ends a visit that would otherwise still point at a hatcher that is gone.
        if (_currStayingEggHatcher == hatcher)
            LeaveHatcher(hatcher);
        if (_behaviourHandlerSet.Remove(hatcher.ID, out var handler))
        {
            // Whoever still holds the handler sees it as expired, and its calls do nothing from
            // then on.
            handler.Expire();
            // All chapters are searched, because the hatcher has let go of its data by now and
            // would give 0 as its chapter.
            foreach (var handlers in _behaviourHandlerSetByChapter.Values)
                handlers.Remove(handler);
        }
        Guard.TellAll(_onEggHatcherCountChanged);
    }

    private void OnUnloadEggHatcher()
    {
        // Walks over a copy, since each Release leads to Unregister, which removes the hatcher
        // from the list.
        foreach (var hatcher in _eggHatchers.ToArray())
            hatcher.Release();
        _eggHatchers.Clear();
        _behaviourHandlerSet.Clear();
        _behaviourHandlerSetByChapter.Clear();
        _isInitialized = false;
    }

    /// <summary>Every frame.</summary>
    public static void UpdateEggHatchers() => Instance?._eggHatchers.ForEach(static hatcher => hatcher.Alive()?.UpdateTime());

    // ---- questions

    public static IReadOnlyList<IEggHatcherBehaviourHandler>? GetBehaviourHandlers(int chapterID) =>
        Instance?._behaviourHandlerSetByChapter.GetValueOrDefault(chapterID);

    public static IEggHatcherBehaviourHandler? GetBehaviourHandler(int id) => Instance?._behaviourHandlerSet.GetValueOrDefault(id);

    /// <summary>
    /// This is the live list and no copy, so a caller must not let hatchers come or go while
    /// walking over it.
    /// </summary>
    public static IReadOnlyList<EggHatcher> GetEggHatchers() => Instance?._eggHatchers ?? [];

    public static IReadOnlyCollection<EggHatcherDataInst> GetDataInsts() =>
        Instance?._dataInstSet.Values ?? (IReadOnlyCollection<EggHatcherDataInst>)[];

    /// <summary>An egg cracks: nobody should interrupt.</summary>
    public static bool CheckOpeningEgg() => IsInited && Instance!.HasOpeningEgg();

    /// <summary>Where cheeks are emptied, also in a zone that sleeps. None before the first house stands.</summary>
    /// <param name="forEgg">None that is busy with another: whoever were led there could not put his down.</param>
    public static SceneObject? FindNearestHome(Vector3 place, bool forEgg = false)
    {
        SceneObject? nearest = null;
        // Squared distances give the same order without a root: 3 and 4 away compare as 9 and 16.
        // On a tie the first one found stays.
        var best = float.MaxValue;
        if (Instance is not { } manager)
            return null;
        foreach (var hatcher in manager._eggHatchers) // in every frame
            if (
                IsHome(hatcher)
                && !(forEgg && IsHatching(hatcher))
                && Vector3.DistanceSquared(hatcher.Object.Position, place) is var distance
                && distance < best
            )
                (nearest, best) = (hatcher.Object, distance);
        return nearest;
    }

    public static bool HasEgg =>
        Instance is { } manager && manager._eggHatchers.Exists(static hatcher => hatcher is { IsDestroyed: false, HasEgg: true });

    public static EggHatcher? FindAvailableHatcher() => Instance?._eggHatchers.Find(IsFree);

    /// <summary>
    /// ActiveSelf looks only at the hatcher itself, so one whose zone is switched off above it
    /// still counts.
    /// </summary>
    private static bool IsHome(EggHatcher hatcher) =>
        hatcher is { IsDestroyed: false, Object.ActiveSelf: true } && ZoneManager.IsOpenAround(hatcher.Object);

    /// <summary>
    /// A ready or opening egg does not count as busy, so the player can still be led there with
    /// another one.
    /// </summary>
    private static bool IsHatching(EggHatcher hatcher) => hatcher is { HasEgg: true, IsReadyHatch: false, IsOpeningEgg: false };

    /// <summary>None behind a closed gate: whoever has lost his level may have houses there.</summary>
    private static bool IsFree(EggHatcher hatcher) =>
        hatcher is { IsDestroyed: false, HasEgg: false, IsOccupied: false } && ZoneManager.IsOpenAround(hatcher.Object);

    public static IEggHatcherBehaviourHandler? FindEmptyEggHatcherHandler(int chapterID) =>
        Instance?._eggHatchers.Find(hatcher => hatcher.Chapter == chapterID && IsFree(hatcher)) is { } free
            ? GetBehaviourHandler(free.ID)
            : null;

    public static IEggHatcherBehaviourHandler? GetRandomEggHatcherHandlerWithEgg()
    {
        var busy = GetEggHatchers().Where(static hatcher => hatcher is { IsDestroyed: false, HasEgg: true }).ToList();
        // The check keeps Dice from being asked to choose from an empty list.
        return busy.Count > 0 ? GetBehaviourHandler(busy[Dice.Range(0, busy.Count)].ID) : null;
    }

    public static void SetCaringByChapter(int chapterID, bool isCare)
    {
        // Caring changes only how the eggs look. The shorter time comes from the data, which asks
        // for the benefit whenever the remaining seconds are read.
        foreach (var handler in GetBehaviourHandlers(chapterID) ?? [])
            handler.SetCaring(isCare);
        Instance?._eggHatchers.ForEach(Instance.RegistPushMsg); // their eggs hatch sooner now, or later again
    }

    private bool IsExistEggHatcher(int id) => _eggHatchers.Exists(hatcher => hatcher.Exists() && hatcher.ID == id);

    private bool HasOpeningEgg() => _eggHatchers.Exists(static hatcher => hatcher is { IsDestroyed: false, IsOpeningEgg: true });

    private static bool AvailableHatchEgg() => FieldAttention.CanServe;

    /// <summary>
    /// IsFree asks whether the zone is open, so an opened zone can add a free place without any
    /// change to the hatchers.
    /// </summary>
    private void OnZoneOpened(IEventInfo info) => TellWhetherAllAreBusy();

    /// <summary>
    /// Also says true when there are no hatchers at all, as none of them is free.
    /// </summary>
    private void TellWhetherAllAreBusy() => Guard.TellAll(OnCheckHatchingAll, !_eggHatchers.Exists(IsFree));

    // ---- what is kept

    private void OnHatchStart(int id)
    {
        TellWhetherAllAreBusy();
        // Comes when an egg is put down and again when it lands. The second time replaces the
        // provisional start time with the one that counts.
        if (_dataInstSet.TryGetValue(id, out var inst))
            SaveEgg(id, inst.EggID);
    }

    private void SaveEgg(int id, int eggID)
    {
        // Saves the start time found in the data, so callers change the data first.
        if (!_dataInstSet.TryGetValue(id, out var inst))
            return;
        _saveData.SetEggData(id, inst.Chapter, eggID);
        _saveData.SetStartDateTime(id, inst.Chapter, inst.StartDateTime);
        _saveData.ReserveSave(NEXT_SAVE_RESERVATION_TIME);
    }

    /// <summary>Together with what was in it: whoever is killed now has the one or the other.</summary>
    private void OnHatchDone(EggHatcher hatcher)
    {
        // The hatcher has already emptied its data, so it counts as free here if its zone is open.
        TellWhetherAllAreBusy();
        UnregistPushMsg(hatcher.ID);
        _saveData.ResetEggData(hatcher.ID, hatcher.Chapter);
        _saveData.ResetStartDateTime(hatcher.ID, hatcher.Chapter);
        _saveData.Save();
    }

    /// <summary>An event is over, and so are its eggs.</summary>
    public static void ClearEventEggHatchers(IEnumerable<int> ids) => Existing?.OnClearEventEggHatchers(ids);

    private void OnClearEventEggHatchers(IEnumerable<int> ids)
    {
        // Collected into a list before anything changes: RemoveEgg makes HasEgg false, and a lazy
        // query would count none at the end. Unknown ids and empty hatchers drop out.
        var busy = ids.Select(id => _dataInstSet.GetValueOrDefault(id))
            .OfType<EggHatcherDataInst>()
            .Where(static inst => inst.HasEgg)
            .ToList();
        foreach (var inst in busy)
        {
            UnregistPushMsg(inst.ID);
            // Comes before SaveEgg, which then writes the earliest date as start time along with
            // the id -1.
            inst.RemoveEgg();
            SaveEgg(inst.ID, -1);
        }
        if (busy.Count > 0)
            TellWhetherAllAreBusy();
    }

    // ---- the phone tells when an egg is ready

    private readonly Dictionary<int, int> _pushMsgUniqueKeySet = [];

    /// <summary>
    /// Called again whenever the time of an egg may have changed, since a message already set does
    /// not follow by itself.
    /// </summary>
    private void RegistPushMsg(EggHatcher hatcher)
    {
        // With a limit of 3, an egg whose type counts as 2 gets no message and one of 3 does.
        if (StaticsGachaEgg.Get(hatcher.EggID) is not { } egg || (int)egg.EggType < RemoteConfig.AB_PUSHMSG_EGG_RARITY.RemoteConfigAsInt())
            return;
        // The old message goes even if the time is over and no new one follows, so a hatcher has
        // at most one.
        UnregistPushMsg(hatcher.ID);
        // The seconds left are added to the present time: with 90 left the message is due 90
        // seconds from now.
        if (_dataInstSet.GetValueOrDefault(hatcher.ID)?.GetRemainSeconds() is > 0 and var left)
            _pushMsgUniqueKeySet[hatcher.ID] = LocalPushManager.RegistPushMsg(EPushMsgType.Hatch, DateTimeHelper.Now.AddSeconds(left));
    }

    private void UnregistPushMsg(int id)
    {
        // Removing the key first makes a second call do nothing. A key of -1 is dropped without
        // asking LocalPushManager.
        if (_pushMsgUniqueKeySet.Remove(id, out var key) && key != -1)
            LocalPushManager.UnregistPushMsg(key);
    }
}

/// <summary>Through it the player finds a place for an egg, as long as there is a chapter.</summary>
public static class FindEggHatcherHelper
{
    private static Chapter? _chapter;

    static FindEggHatcherHelper() => Restart.Register(Release);

    public static void SetChapter(Chapter chapter) => _chapter = chapter;

    public static void Release() => _chapter = null;

    /// <summary>
    /// Gives null once the chapter is gone, even if the manager still lists hatchers.
    /// </summary>
    public static EggHatcher? FindAvailableHatcher() => _chapter.Exists() ? EggHatcherManager.FindAvailableHatcher() : null;
}
