/*
 * Runs the nests of the current egg group: it advances the data of each, whether or not its
 * chapter is loaded, and links it to the Nest objects in the scene. OnPreInit builds the data from
 * the definitions and the save. After a chapter is made, ExcutePostProcessing registers its nests
 * and starts Co_Update, which ripens, lays and saves eggs each frame and gives back a carried one;
 * UnloadNest stops that and expires the handlers. _instSet and _eggGenerateGroupID must change
 * together, since saved segments are looked up by group and nest index.
 */
using System.Collections;

namespace Tallgrove.Eggs;

/// <summary>A nest that the player can be sent to.</summary>
public readonly record struct NestInfo(SceneObject Transform, int ZoneID);

public interface INestDataProvider
{
    /// <summary>Of all open nests with an egg the first in the lowest land that has any.</summary>
    NestInfo? TryGetLowestValidZoneNest();
}

/// <summary>Lets eggs ripen in the nests of all chapters, and puts them into those that are there.</summary>
public sealed class NestManager : ManagerBase<NestManager>, INestDataProvider
{
    private const int DEFAULT_NEST_GROUP = 1;
    private const float NEXT_SAVE_RESERVATION_TIME = 0.5f;

    private readonly List<Nest> _nests = []; // those of the chapter
    private readonly Dictionary<int, NestBehaviourHandler> _behaviourHandlerSet = [];
    private readonly Dictionary<int, List<INestBehaviourHandler>> _behaviourHandlerSetByChapter = [];
    /// <summary>
    /// Keyed by group, then by the nest index that Nest.ID is matched against.
    /// </summary>
    private readonly Dictionary<int, Dictionary<int, NestDataInst>> _instSetByGroup = [];
    /// <summary>
    /// The current group's own dictionary out of _instSetByGroup, not a copy; TryChangeGroup swaps
    /// the reference, so each group keeps its progress.
    /// </summary>
    private Dictionary<int, NestDataInst> _instSet = [];
    private int _eggGenerateGroupID = DEFAULT_NEST_GROUP;
    private int _hideAllCount;
    private bool _isEggHatcherFull;
    private NestSaveData _saveData = null!;
    private Routine? _coUpdate;

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Log.Error("세이브 데이터 가져오기를 실패했습니다.");
            return false;
        }
        foreach (var def in StaticsNest.GetAll())
        {
            var insts = _instSetByGroup.GetOrAdd(def.GroupID, static _ => []);
            // A nest without a saved segment starts at order 0 with its egg due at once. If two
            // definitions share group and index, TryAdd keeps the first.
            insts.TryAdd(def.Index, new NestDataInst(def, _saveData.GetGroupSegment(def.GroupID).GetSegment(def.Index)));
        }
        TryChangeGroup(DEFAULT_NEST_GROUP);
        EggHatcherManager.OnCheckHatchingAll += OnCheckHatchingAll;
        return true;
    }

    protected override void OnRelease()
    {
        EggHatcherManager.OnCheckHatchingAll -= OnCheckHatchingAll;
        OnUnloadNest();
    }

    // ---- a chapter comes and goes

    /// <summary>Takes over the nests of the chapter that has just been made.</summary>
    public static void ExcutePostProcessing() => Instance?.OnExcutePostProcessing();

    public static void UnloadNest() => Existing?.OnUnloadNest();

    private void OnExcutePostProcessing()
    {
        // Releases the nests registered before, so that one still in the scene can be initialised
        // again.
        OnUnloadNest();
        // A nest whose ID the group lacks is left alone, and of two with the same ID the first one
        // found is registered.
        foreach (var nest in SceneObject.FindAll<Nest>(includeInactive: true)) // far zones sleep
            if (_instSet.TryGetValue(nest.ID, out var inst) && !GetNestObject(nest.ID).Exists())
                Register(nest, inst);
        App.SwapCoroutine(ref _coUpdate, Co_Update());
        StageHelper.RegisterDataProvider<INestDataProvider>(this);
    }

    private void Register(Nest nest, NestDataInst inst)
    {
        _nests.Add(nest);
        // The lambda reads the field at each call, so nests see later changes of it.
        nest.Init(inst, () => _isEggHatcherFull);
        var handler = new NestBehaviourHandler(nest, inst);
        _behaviourHandlerSet[nest.ID] = handler;
        _behaviourHandlerSetByChapter.AddTo(inst.Chapter, handler);
    }

    private void OnUnloadNest()
    {
        App.ReleaseCoroutine(ref _coUpdate);
        foreach (var nest in _nests)
            nest.Alive()?.Release();
        foreach (var handler in _behaviourHandlerSet.Values)
            handler.Expire();
        _nests.Clear();
        _behaviourHandlerSet.Clear();
        _behaviourHandlerSetByChapter.Clear();
        _hideAllCount = 0;
        // Undoes what the egg collector took but never brought home: if the save holds order 2 as
        // full while the inst is at 3, the inst goes back to 2 with its egg due at once.
        foreach (var inst in _instSet.Values)
            if (_saveData.GetGroupSegment(_eggGenerateGroupID).GetSegment(inst.NestIndex) is { } kept)
                inst.TakeBack(kept);
    }

    // ---- eggs

    /// <summary>Nests of other chapters only count time: their eggs lie there when the player comes.</summary>
    private IEnumerator Co_Update()
    {
        while (true)
        {
            var hasNews = false;
            // Comes before the laying, so an egg that falls due in this frame is also laid in it.
            foreach (var inst in _instSet.Values)
                inst.UpdateTime();
            foreach (var nest in _nests)
                if (nest is { IsDestroyed: false, HasEggObject: false } && _instSet.TryGetValue(nest.ID, out var inst) && inst.HasEgg)
                {
                    nest.GenerateEgg();
                    var group = _saveData.GetGroupSegment(_eggGenerateGroupID);
                    if (group.GetSegment(nest.ID) is { IsFull: true })
                        continue; // of the egg before, which the egg collector still carries
                    // Saves the egg as lying here: after a restart the earliest date makes it due
                    // at once.
                    group.ChangeStartedDateUtcToMin(nest.ID, inst.EggGerateOrder);
                    hasNews = true;
                }
            if (hasNews)
                _saveData.ReserveSave();
            GiveBack();
            yield return null;
        }
    }

    /// <summary>An egg comes onto the player's back; -1: it lies in a hatcher.</summary>
    public static void SaveCarried(int eggID)
    {
        if (Instance?._saveData is not { } saveData || saveData.CarriedEggID == eggID)
            return;
        saveData.CarriedEggID = eggID;
        saveData.ReserveSave(NEXT_SAVE_RESERVATION_TIME);
    }

    /// <summary>What the player carried when he closed the game or left the chapter, as soon as a house has room for it.</summary>
    private void GiveBack()
    {
        // Co_Update tries this each frame, and the saved ID stays until the conditions hold.
        if (
            _saveData.CarriedEggID == -1
            || !StageHelper.GetPlayer().Exists(out var player)
            || player.IsCarry
            || !EggHatcherManager.FindAvailableHatcher().Exists()
            || !InteractionHelper.CanInteract()
        )
            return;
        // The guide's egg is laid anew by its nest, and an egg without definition or model cannot
        // be made, so both are forgotten. If the player refuses the egg, the copy is destroyed,
        // the ID stays and the next frame tries again.
        if (
            Nest.LaysAgain(_saveData.CarriedEggID)
            || !EggGenerator.Generate(StaticsGachaEgg.Get(_saveData.CarriedEggID), player.Object).Exists(out var egg)
        )
            SaveCarried(-1);
        else if (player.TryCarryEgg(egg))
            egg.Land();
        else
            egg.Object.Destroy();
    }

    /// <summary>
    /// Its egg is on the player's back, or in a hatcher. As long as the egg collector carries it, it is kept as lying in the nest: there it
    /// is after a restart.
    /// </summary>
    public static void SaveTaken(int nestIndex)
    {
        if (Instance is not { } manager || !manager._instSet.TryGetValue(nestIndex, out var inst))
            return;
        var group = manager._saveData.GetGroupSegment(manager._eggGenerateGroupID);
        // The next egg may have ripened while the collector was carrying: then the nest is saved
        // as full, otherwise as empty from now. Call this after the egg has left the inst, as
        // EggGerateOrder must already be that of the next one.
        if (inst.HasEgg)
            group.ChangeStartedDateUtcToMin(nestIndex, inst.EggGerateOrder);
        else
            group.ChangeStartedDateUtcToNow(nestIndex, inst.EggGerateOrder);
        manager._saveData.ReserveSave(NEXT_SAVE_RESERVATION_TIME);
    }

    /// <summary>Out of a nest that nobody sees, and for good.</summary>
    public static bool TryTakeEggInData(NestDataInst inst, out int eggID)
    {
        eggID = -1;
        if (!inst.HasEgg || !inst.TryRemoveAndReturnEgg(out eggID))
            return false;
        SaveTaken(inst.NestIndex);
        return true;
    }

    private void OnCheckHatchingAll(bool isFull)
    {
        if (_isEggHatcherFull == isFull)
            return;
        _isEggHatcherFull = isFull;
        foreach (var nest in _nests)
            nest.Alive()?.RefreshLooks();
    }

    // ---- events bring eggs of their own

    public static void ChangeEggGenerateGroup(int groupID, bool changeWithScene) => Instance?.TryChangeGroup(groupID, changeWithScene);

    /// <summary>The event is over: all begins again with the first eggs.</summary>
    public static void ResetEggGenerateGroupDefault() => Instance?.OnResetEggGenerateGroupDefault();

    private void OnResetEggGenerateGroupDefault()
    {
        // Remembered because TryChangeGroup overwrites the field, and the old group's saved
        // segment is cleared below.
        var over = _eggGenerateGroupID;
        Restart(_instSet);
        if (!TryChangeGroup(DEFAULT_NEST_GROUP))
            return;
        _saveData.ClearSegment(over);
        _saveData.ClearSegment(DEFAULT_NEST_GROUP);
        _saveData.ReserveSave();
        // _instSet now points at the default group, so its nests start again too.
        Restart(_instSet);

        static void Restart(Dictionary<int, NestDataInst> insts)
        {
            foreach (var inst in insts.Values)
                inst.Restart();
        }
    }

    /// <summary>
    /// An unknown group returns false and changes nothing. With changeWithScene false the manager's
    /// data is swapped, but nests in the scene keep their inst and egg for now.
    /// </summary>
    private bool TryChangeGroup(int groupID, bool changeWithScene = true)
    {
        if (!_instSetByGroup.TryGetValue(groupID, out var insts))
        {
            Log.Error($"디폴트 그룹이 없습니다. group : {groupID}");
            return false;
        }
        (_instSet, _eggGenerateGroupID) = (insts, groupID);
        if (changeWithScene)
            foreach (var nest in _nests)
                if (nest.Exists() && insts.TryGetValue(nest.ID, out var inst))
                {
                    // Co_Update skips a nest that has an egg object, so the old group's egg must
                    // go before one of the new group can be laid.
                    nest.RemoveEgg();
                    nest.ChangeInst(inst);
                }
        return true;
    }

    // ---- films hide them

    public static void BeginHideAll() => Instance?.HideAll();

    public static void EndHideAll() => Existing?.ShowAll();

    private void HideAll()
    {
        // Nested calls are counted here, and the nests get one PushHide for the outermost pair:
        // after two begins and one end the count is 1 and they stay hidden.
        if (_hideAllCount++ == 0)
            _nests.ForEach(static nest => nest.Alive()?.PushHide());
    }

    private void ShowAll()
    {
        // Keeps the count from going below 0, where the next HideAll would not find 0 and would
        // hide nothing.
        if (_hideAllCount == 0)
            Log.Warning("[NestManager] EndHideAll called without BeginHideAll.");
        else if (--_hideAllCount == 0)
            _nests.ForEach(static nest => nest.Alive()?.PopHide());
    }

    /// <summary>Every frame.</summary>
    public static void UpdateNests() => Instance?._nests.ForEach(static nest => nest.Alive()?.UpdateTime());

    // ---- questions

    public static IReadOnlyCollection<NestDataInst> GetDataInsts() => Instance?._instSet.Values ?? (IReadOnlyCollection<NestDataInst>)[];

    /// <summary>
    /// Null when no nest of that chapter is registered. Handlers in a list kept past the unload are
    /// expired.
    /// </summary>
    public static IReadOnlyList<INestBehaviourHandler>? GetBehaviourHandlers(int chapterID) =>
        Instance?._behaviourHandlerSetByChapter.GetValueOrDefault(chapterID);

    public static Nest? GetNest(int nestIndex)
    {
        var nest = Instance?.GetNestObject(nestIndex);
        if (!nest.Exists())
            Log.Error($"[NestManager] - Nest - id {nestIndex}의 nest가 없습니다.");
        return nest;
    }

    public static INestBehaviourHandler? GetBehaviourHandler(int nestIndex)
    {
        if (Instance?._behaviourHandlerSet.TryGetValue(nestIndex, out var handler) == true)
            return handler;
        Instance?.Logger.Error(nameof(GetBehaviourHandler), $"찾는 둥지가 없습니다. id : {nestIndex}");
        return null;
    }

    public NestInfo? TryGetLowestValidZoneNest()
    {
        // Tuples compare the zone first and the ID second: nest 9 in zone 3 beats nest 1 in zone
        // 4. Without a match MinBy gives null.
        var best = _nests
            .Where(nest =>
                nest.Exists()
                && _instSet.GetValueOrDefault(nest.ID) is { IsOpen: true, HasEgg: true } inst
                && inst.ZoneID <= StageHelper.GetMaxZoneId()
            )
            .MinBy(nest => (_instSet[nest.ID].ZoneID, nest.ID));
        return !best.Exists() ? null : new NestInfo(best.Object, _instSet[best.ID].ZoneID);
    }

    private Nest? GetNestObject(int nestIndex) => _nests.Find(nest => nest.Exists() && nest.ID == nestIndex);
}
