/*
 * Runs the golden egg of the current chapter from its arrival to its reward. The nests ask
 * TrySpawnEgg for a new egg, a timer shortens the stay of the one that lies there, and the popup's
 * hatch button leads to TryObtainSpawnedEggOnCurrentChapter, which offers the video and hands over
 * to Open. RVEggInfo joins the static def to the saved segment and keeps no state of its own.
 * _pickedGroupID decides whose eggs count, the default group's or an event's. After a segment
 * changes, the manager asks the save data to save.
 */
namespace Tallgrove.Eggs;

/// <summary>The golden egg that lies in the chapter now, or the next one.</summary>
public sealed class RVEggInfo(RVEggDef def, RVEggSaveSegment segment)
{
    public RVEggSaveSegment Segment => segment;
    public int EggExpireTime => def.EggExpireTime;
    public bool IsSpawned => segment.IsSpawned;
    public int SpawnedPointIndex => segment.SpawnedPointIndex;
    /// <summary>
    /// The interval runs from the end of the last egg. A new segment still has DateTime's default
    /// there, so its first egg is due at once.
    /// </summary>
    public bool IsAvaialbeSpawn => !IsSpawned && GameClock.Now >= segment.LastEggExpiredAtUTC.AddSeconds(def.SpawnInterval);

    /// <summary>
    /// Null when nothing lies there, or when the row or its egg can't be found. End moves the index
    /// on and goes to SpawnRepeatIndex after the last egg: three eggs with a repeat index of 1 come
    /// as 0, 1, 2, 1, 2.
    /// </summary>
    public GachaEggDef? GetSpawnedEggData() => IsSpawned ? def.SpawnGroup?[segment.SpawnedIndex]?.EggDef : null;

    /// <summary>It has been taken, or nobody came.</summary>
    public void End() =>
        segment.End(segment.SpawnedIndex + 1 < (def.SpawnGroup?.Count ?? 0) ? segment.SpawnedIndex + 1 : def.SpawnRepeatIndex);
}

/// <summary>Now and then a golden egg lies somewhere in the chapter. It opens for a video, a few times a day.</summary>
public sealed class RVEggManager : ManagerBase<RVEggManager>
{
    /// <summary>
    /// Serves both as the pause between two updates and as the seconds each one takes off, so the
    /// two stay in step. An egg with 12 seconds goes 7, 2, -3 and ends at the third update.
    /// </summary>
    private const float UPDATE_INTERVAL = 5;
    private const float TOAST_SECONDS = 2;
    /// <summary>
    /// Makes level and progress comparable with a whole number from the remote config: level 3 with
    /// a Percent of 0.5 counts as 350.
    /// </summary>
    private const int LEVEL_FACTOR = 100;

    /// <summary>
    /// The group is part of the key, so the usual eggs keep their infos while an event has its own.
    /// </summary>
    private readonly Dictionary<(int Chapter, int Group), RVEggInfo> _infoDict = [];
    private RVEggSaveData _saveData = null!;
    private RVEggViewController _viewCon = null!;
    private int _defaultGroupID;
    private int _startConditionLevelFactor;
    private int _dailyObtainableCount;
    private int _pickedGroupID;
    private Routine? _coUpdate;

    /// <summary>An event begins or ends, and brings other eggs.</summary>
    public static event Action? OnChangeInfoGroup;

    /// <summary>
    /// The event is static and would otherwise carry its listeners over a restart.
    /// </summary>
    static RVEggManager() => Restart.Register(static () => OnChangeInfoGroup = null);

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // Both start equal, so ResetChangedInfoGroup does nothing until ChangeInfoGroup has picked
        // another group.
        _pickedGroupID = _defaultGroupID = RemoteConfig.RV_EGG_DEFAULT_GROUP_ID.RemoteConfigAsInt();
        _startConditionLevelFactor = RemoteConfig.RV_EGG_START_CONDITION.RemoteConfigAsInt();
        _dailyObtainableCount = RemoteConfig.RV_EGG_DAILTY_COUNT.RemoteConfigAsInt();
        _viewCon = new RVEggViewController(TryObtainSpawnedEggOnCurrentChapter);
        App.SwapCoroutine(ref _coUpdate, CoroutineUtil.Every(UPDATE_INTERVAL, Update));
        return true;
    }

    protected override void OnRelease()
    {
        App.ReleaseCoroutine(ref _coUpdate);
        _viewCon.Release();
        OnChangeInfoGroup = null;
    }

    // ---- questions

    /// <summary>None: no such egg comes to that chapter.</summary>
    public static RVEggInfo? AddGetInfo(int chapter)
    {
        if (Instance is not { } manager)
            return null;
        var group = manager._pickedGroupID;
        // An info is made when first asked for, and holds the very segment object that the save
        // data writes, so changes made through it need no copying back. When the group has no def
        // for the chapter nothing is stored, and the next call looks again.
        if (
            !manager._infoDict.TryGetValue((chapter, group), out var info)
            && StaticsRVEgg.GetGroup(group)?.GetFromChapter(chapter) is { } def
        )
            manager._infoDict[(chapter, group)] = info = new RVEggInfo(def, manager._saveData.AddGetSegment(chapter, group));
        return info;
    }

    /// <summary>The player has come far enough, and has not had all of today's.</summary>
    public static bool HasObtainableEgg() =>
        Instance is { } manager
        && UserManager.LevelData is var level
        && (level.CurrLevel + level.Percent) * LEVEL_FACTOR >= manager._startConditionLevelFactor
        && manager._saveData.ObtainedToday < manager._dailyObtainableCount;

    public static bool HasSpawnableEgg() => AddGetInfo(Chapter.CurrentChapter) is { IsAvaialbeSpawn: true };

    // ---- events

    public static void ChangeInfoGroup(int groupID)
    {
        if (Instance is not { } manager || manager._pickedGroupID == groupID)
            return;
        manager._pickedGroupID = groupID;
        Guard.TellAll(OnChangeInfoGroup);
    }

    /// <summary>The event is over, and its eggs are forgotten.</summary>
    public static void ResetChangedInfoGroup()
    {
        if (Instance is not { } manager || manager._pickedGroupID == manager._defaultGroupID)
            return;
        // Remembered first, because ChangeInfoGroup overwrites it. Segments and infos have to go
        // together: an info left behind would go on changing a segment that is no longer saved.
        var over = manager._pickedGroupID;
        manager._saveData.ClearSegmentFromGroup(over);
        manager._saveData.ReserveSave();
        foreach (var key in manager._infoDict.Keys.Where(key => key.Group == over).ToList())
            manager._infoDict.Remove(key);
        // Last, so that listeners find the event's eggs already gone when they refresh.
        ChangeInfoGroup(manager._defaultGroupID);
    }

    // ---- it comes and goes

    public static bool TrySpawnEgg(int nestIndex)
    {
        // Checks the interval again but not the level or the daily count: RVEggNestController asks
        // HasObtainableEgg before it calls.
        if (AddGetInfo(Chapter.CurrentChapter) is not { IsAvaialbeSpawn: true } info)
            return false;
        info.Segment.Spawn(nestIndex, info.EggExpireTime);
        // Instance can't be null here, since AddGetInfo gave an info.
        Instance!._saveData.ReserveSave();
        return true;
    }

    /// <summary>Only time of play counts, and only while the player could take it. Whoever is asked about it may answer.</summary>
    private void Update()
    {
        if (!HasObtainableEgg() || AddGetInfo(Chapter.CurrentChapter) is not { IsSpawned: true } info)
            return;
        info.Segment.Pass(UPDATE_INTERVAL);
        // An open popup keeps an overdue egg from vanishing under the player's hand. Its time runs
        // on below zero, and the first update after the popup has closed ends it.
        if (info.Segment.RemainExpireTime <= 0 && !_viewCon.IsShowingPopupView)
            info.End();
        _saveData.ReserveSave();
    }

    /// <param name="done">Whether the egg is gone.</param>
    private void TryObtainSpawnedEggOnCurrentChapter(Action<bool> done)
    {
        // Each way out calls done, as the popup relies on it to know whether to close.
        if (!HasObtainableEgg() || AddGetInfo(Chapter.CurrentChapter) is not { } info || info.GetSpawnedEggData() is not { } egg)
        {
            done(false);
            return;
        }
        AdsHelper.RewardedVideo.Offer(
            ERewardedPlacement.ObtainEggRV,
            result =>
            {
                // Asked again, because time has passed since the offer: the manager may be
                // released or the egg ended, and then no reward is given.
                var isThere = IsInited && info.IsSpawned;
                if (isThere)
                    Open(info, egg, result);
                done(isThere);
            },
            () => done(false),
            waits: true
        );
    }

    /// <summary>An egg with nothing in it goes, too, but costs none of today's.</summary>
    private void Open(RVEggInfo info, GachaEggDef egg, AnalyticsHelper.Ad.Result video)
    {
        // One name for the placement, used in both the receipt and the gacha request so that they
        // match.
        var detail = nameof(ERewardedPlacement.ObtainEggRV);
        var receipt = AnalyticsHelper.RewardReceipt.ForSource("ads", detail, video.OperationId, null);
        receipt.CostTypeCount = video.CostTypeCount;
        var request = new GachaParams(
            egg.ID,
            [egg.ID],
            CostGem: 0,
            UseReserve: true,
            EGachaDirectFlow.Full,
            OnDone: null,
            UseCheat: false,
            EEarnLocationType.ads,
            detail,
            EGachaTrigger.RV
        );
        // The egg counts towards today's only once the gacha has succeeded, and the reward events
        // follow from the same receipt.
        if (GachaEggManager.TryGacha(request, out _, receipt, video.Method))
        {
            _saveData.AddObtained();
            receipt.SendEvent_RewardClaim();
            video.RecordRewards(receipt);
        }
        else
        {
            Log.Warning($"[RVEggManager] 가챠 결과 생성에 실패해 RV 알을 보상 없이 치웁니다. eggID={egg.ID}");
            IngameToastMessage.Show(LocaleKey.TOAST_TRY_LATER.Locale(), TOAST_SECONDS);
        }
        // Reached after success and failure alike, so a failed gacha also starts the wait for the
        // next egg.
        info.End();
        _saveData.Save();
    }

    // ---- what is seen of it

    public static void SetIndicatorTarget(SceneObject nest)
    {
        // Without a lying egg or its outline sprite nothing is pointed at.
        if (AddGetInfo(Chapter.CurrentChapter)?.GetSpawnedEggData() is { } egg && Assets.Load<Sprite>(egg.OutlineSpritePath) is { } sprite)
            Instance!._viewCon.SetIndicatorTarget(StageHelper.GetPlayerTF(), nest, sprite);
    }

    public static void ClearIndicatorTarget() => Existing?._viewCon.ClearIndicatorTarget();

    public static void ShowPopupView()
    {
        if (Instance is not { } manager || AddGetInfo(Chapter.CurrentChapter)?.GetSpawnedEggData() is not { } egg)
            return;
        manager._viewCon.ShowPopupView(egg, manager._saveData.ObtainedToday, manager._dailyObtainableCount);
        AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.ObtainEggRV);
    }

    /// <summary>It goes with the main screen.</summary>
    public static void SetVisibleView(bool isVisible) => Existing?._viewCon.SetVisible(isVisible);
}
