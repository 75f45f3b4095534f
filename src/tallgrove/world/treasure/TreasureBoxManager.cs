/*
 * Brings treasure boxes into the chapter, opens them and takes them away. SetInitData must come
 * first in a chapter, and ResetChapterResources undoes it. Every way a box can come ends in
 * PlaceBox, which adds it to _boxes and starts its timer; RemoveBox undoes both. An opened box
 * goes through the popup, or straight to its reward if it was hidden. _currentBoxData holds the
 * box the popup is about, and _saveData the day's openings and the boxes known or opened.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>What makes a box appear.</summary>
public enum EConditionType
{
    /// <summary>
    /// These numbers are passed to EventCollector as parameters, so renumbering them changes what
    /// its counts refer to.
    /// </summary>
    Unknown = 0,
    LevelUp = 1,
    BossKill = 2,
    Hidden = 3,
    Field = 4,
}

/// <summary>
/// Boxes in the field: for a new level, from a beaten boss, at hidden places once, and every few minutes somewhere else.
/// Those of bosses and of the field are limited each day.
/// </summary>
public sealed partial class TreasureBoxManager : ManagerBase<TreasureBoxManager>
{
    /// <summary>A box that stands in the field.</summary>
    /// <param name="Param">The level, the enemy or the place that has brought it.</param>
    private sealed record TempBoxData(
        EConditionType Condition,
        int Param,
        TreasureBoxDef BoxDef,
        TreasureBoxVisualCategoryDef Look,
        TreasureBoxObject TreasureBoxObject
    )
    {
        public int BoxID => BoxDef.ID;
        /// <summary>
        /// These two use up the day's openings. The others are remembered by box ID once opened.
        /// </summary>
        public bool IsLimited => Condition is EConditionType.BossKill or EConditionType.Field;
    }

    /// <summary>
    /// The size is 0.25 + 0.25 * level, so level 3 gives 1. Until SetBoxSize is called, level 1 is
    /// assumed, which gives 0.5.
    /// </summary>
    private const float SMALLEST_SIZE = 0.25f;
    private const float INCREMENTFACTOR = 0.25f;
    private const float FORWARD_DISTANCE = 10;
    private const float BOSS_DISTANCE = 5.5f;
    private const float GROUND_SAMPLE_MAX_DIST = 3;
    /// <summary>
    /// In radians, about 29 degrees between one promised box and the next.
    /// </summary>
    private const float TURN_BETWEEN = 0.5f;
    private const float NEST_ROOM = 7;
    private const float WINNERS_ROOM = 4;
    /// <summary>
    /// Together with STONES_ROOM this makes a ring around the middle of an arena, from 6.5 to 11.1,
    /// in which a boss box is unwelcome.
    /// </summary>
    private const float ARENA_SIZE = 8.8f;
    private const float STONES_ROOM = 2.3f;
    private const int CERTAIN = 100;
    private const int SIDES = 8;

    /// <summary>
    /// The places of the current chapter. Only those for Hidden and Field are read here; other
    /// boxes get their place from the boss or the player.
    /// </summary>
    private readonly Dictionary<EConditionType, List<TreasureBoxPos>> _regenPos_Dict = [];
    /// <summary>
    /// Holds a box ID once at most, since PlaceBox refuses a second one. The timers rely on that,
    /// as they are kept by the same ID.
    /// </summary>
    private readonly List<TempBoxData> _boxes = [];
    private TreasureBoxSaveData _saveData = null!;
    private TreasureBoxPopup? _treasureBoxPopup;
    /// <summary>
    /// Set while the popup waits for a decision. A claim clears it, which tells OnTapExit that
    /// there is nothing left to put back.
    /// </summary>
    private TempBoxData? _currentBoxData;
    private SceneObject? _playerTF;
    private Action<bool>? _handlePopup;
    private float _reSizeValue = SMALLEST_SIZE + INCREMENTFACTOR;

    /// <summary>How many boxes of bosses and of the field can be opened in a day. Below 1 nobody counts, and none lie about.</summary>
    private static int OPEN_COUNT => RemoteConfigCacher.GetInt(RemoteConfig.TREASURE_OPEN_COUNT, 0);

    // ---- a chapter begins and ends

    /// <param name="handlePopup">Hears whether the stick can be used.</param>
    public static void SetInitData(TreasureBoxIndicatorView indicatorView, SceneObject playerTF, Action<bool> handlePopup) =>
        Instance?.OnSetInitData(indicatorView, playerTF, handlePopup);

    public static void SetTreasureBoxPosition(EConditionType conditionType, List<TreasureBoxPos> places) =>
        Instance?._regenPos_Dict[conditionType] = places;

    public static void ResetChapterResources() => Existing?.OnResetChapterResources();

    /// <summary>Boxes grow with the player.</summary>
    public static void SetBoxSize(int sizelevel) => Instance?.OnSetBoxSize(SMALLEST_SIZE + INCREMENTFACTOR * sizelevel);

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _saveData);

    protected override void OnRelease()
    {
        DayChangeNotifier.Unsubscribe(ResetDailyOpenCountIfNeeded);
        OnResetChapterResources();
    }

    private void OnSetInitData(TreasureBoxIndicatorView indicatorView, SceneObject playerTF, Action<bool> handlePopup)
    {
        (_indicatorView, _playerTF, _handlePopup, _canIndicator) = (indicatorView, playerTF, handlePopup, false);
        // Stays hidden until the routine finds a box that is out of the picture.
        indicatorView.Object.SetActive(false);
        ResetDailyOpenCountIfNeeded();
        DayChangeNotifier.Subscribe(ResetDailyOpenCountIfNeeded);
        if (_treasureBoxPopup is null)
            PopupManager.TryCreatePopup(
                new TreasureBoxPopup.PopupContext { OnClickClaim = OnClickClaim, OnShowNoRewardPopup = OnShowNoRewardPopup },
                out _treasureBoxPopup
            );
    }

    private void OnResetChapterResources()
    {
        // Loop and timers stop before the boxes go, so none of them can act on a box of the
        // chapter that is ending. The boxes are released directly, not through RemoveBox, which
        // would start a new cooldown for a field box.
        StopFieldLoop();
        App.ReleaseCoroutine(ref _indicatorRoutine);
        TreasureBoxLifeCycleManager.Release();
        foreach (var box in _boxes)
            box.TreasureBoxObject.Alive()?.Release();
        _boxes.Clear();
        _regenPos_Dict.Clear();
        PopupManager.DestroyPopup(ref _treasureBoxPopup);
        (_indicatorView, _playerTF, _handlePopup, _currentBoxData) = (null, null, null, null);
    }

    private void OnSetBoxSize(float size)
    {
        // Kept for boxes still to come; the loop below takes care of those that already stand.
        _reSizeValue = size;
        foreach (var box in _boxes)
            box.TreasureBoxObject.Alive()?.Object.LocalScale = new Vector3(size);
    }

    private void ResetDailyOpenCountIfNeeded()
    {
        // Notices a limit that has been switched on or off during the day. With -1 saved and 3
        // configured, the count becomes 3 at once. Having used up all openings is no such change,
        // because 0 is not below 0.
        var hasSignChanged = _saveData.RemainOpenCount < 0 != OPEN_COUNT < 0;
        if (GameClock.IsNewDay(_saveData.LastResetTime) || hasSignChanged)
        {
            _saveData.SetRemainingOpenCount(OPEN_COUNT);
            _saveData.SetCanSpawnTreasureBox(true);
            _saveData.SetLastResetTime(GameClock.Today);
            _saveData.ReserveSave();
        }
        // Also called when nothing was renewed; GoOnWithFieldLoop checks for itself whether the
        // loop had stopped.
        GoOnWithFieldLoop();
    }

    // ---- boxes come

    /// <summary>From now on the box of this level is the player's. It comes again with each chapter until it has been opened.</summary>
    public static void Promise(int level) => Instance?.OnPromise(level);

    /// <param name="regenPos">Where a boss has fallen.</param>
    /// <param name="param">The boss.</param>
    public static void RegenTreasureBox(EConditionType conditionType, Vector3 regenPos, int param) =>
        Instance?.OnRegenTreasureBox(conditionType, regenPos, param);

    /// <summary>The box that has come for this.</summary>
    public static TreasureBoxObject? TryGetTreasureBoxObj(EConditionType condition, int param)
    {
        // Without a manager the loop runs over an empty list and the answer is null.
        foreach (var box in Instance?._boxes ?? [])
            if (box.Condition == condition && box.Param == param)
                return box.TreasureBoxObject.Alive();
        return null;
    }

    private void OnPromise(int level)
    {
        // One known box of this row means the level has had its promise, so asking again brings no
        // second one. A failed throw is not stored, and a later call for the same level throws
        // again.
        if (
            !StaticsCreateTreasureBox.TryGetRegenDef(EConditionType.LevelUp, level, out var def)
            || def.BoxIDs.Any(_saveData.IsKnown)
            || !TryRegenAllowed(def.RegenProb)
        )
            return;
        // False stands for known but not opened, which is just what PlacePromised looks for.
        // ConsumeBox sets it to true later.
        _saveData.AddOpendBox(def.Boxes.RandomPick(), false);
        _saveData.Save();
    }

    private void OnRegenTreasureBox(EConditionType conditionType, Vector3 regenPos, int param)
    {
        // Only a boss uses regenPos and param. Promised boxes stand before the player, and field
        // and hidden ones at the chapter's own places.
        if (conditionType == EConditionType.LevelUp)
            PlacePromised();
        else if (conditionType == EConditionType.Field)
            TryCreateFieldBox_Loop(isForceSpawn: false);
        else if (conditionType == EConditionType.BossKill && (OPEN_COUNT <= 0 || _saveData.RemainOpenCount > 0))
            CreateBox(conditionType, param, BesideDrops(regenPos));
        else if (conditionType == EConditionType.Hidden)
            foreach (var place in _regenPos_Dict.GetValueOrDefault(conditionType) ?? [])
                CreateBox(conditionType, place.ID, place.Area.Position);
    }

    /// <summary>
    /// A boss leaves a heap in which no box would be seen. Where there is room for it, it stands to the right, but never on a nest or the
    /// player, nor among the stones around his home.
    /// </summary>
    private static Vector3 BesideDrops(Vector3 place)
    {
        // The right as the camera sees it, or the X axis when there is no camera.
        var side = (CamContainer.GetMainCamera().Exists(out var camera) ? camera.Object.Right : Vector3.UnitX) * BOSS_DISTANCE;
        var nest = EggHatcherManager.FindNearestHome(place).Alive()?.Position;
        var arenas = SceneObject.FindAll<CameraZoomArea_WithAliveEnemy>().ConvertAll(static arena => arena.Object.Position);
        var player = StageHelper.GetPlayerTF().Alive()?.Position;
        // Eight spots, 45 degrees apart, are rated. One that is 9 from the nest and 3 from the
        // player gets 7 + 3 = 10, or 3 if it is among the stones. MaxBy keeps the first of equals,
        // so turn 0, the right side, wins a tie.
        return Enumerable
            .Range(0, SIDES)
            .Select(FindFree)
            .MaxBy(free =>
                RoomBetween(free, nest, NEST_ROOM) + RoomBetween(free, player, WINNERS_ROOM) - (IsAmongStones(free) ? NEST_ROOM : 0)
            );

        Vector3 FindFree(int turn)
        {
            // Whether the ray was stopped does not matter here: free is where it ended, so a wall
            // only makes the spot nearer.
            Navigation.RayCast(
                place,
                place + Vector3.Transform(side, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.Tau / SIDES)),
                out var free
            );
            return free;
        }

        bool IsAmongStones(Vector3 free) => arenas.Exists(arena => MathF.Abs(Vector3.Distance(free, arena) - ARENA_SIZE) < STONES_ROOM);

        // Distance beyond enough earns nothing more, so far spots do not win for being far. A
        // missing nest or player gives 0 to every spot and leaves the choice to the rest.
        static float RoomBetween(Vector3 free, Vector3? other, float enough) =>
            other is { } taken ? MathF.Min(Vector3.Distance(free, taken), enough) : 0;
    }

    /// <summary>Side by side before the player, and never behind a wall.</summary>
    private void PlacePromised()
    {
        if (!_playerTF.Exists(out var player))
            return;
        // Grows with each box tried: the first stands straight ahead, the third 1 radian, about 57
        // degrees, to the side.
        var turn = 0f;
        foreach (var def in StaticsCreateTreasureBox.GetAll())
        {
            foreach (var id in def.BoxIDs)
                if (def.ConditionType == EConditionType.LevelUp && _saveData.IsKnown(id) && !_saveData.IsOpendBox(id))
                {
                    // The player's own rotation comes in first, so the fan opens where he is
                    // facing.
                    var way =
                        Vector3.Transform(Vector3.UnitZ, player.Rotation * Quaternion.CreateFromYawPitchRoll(turn, 0, 0))
                        * FORWARD_DISTANCE;
                    // Ends at the first obstacle, which may put the box nearer than
                    // FORWARD_DISTANCE.
                    Navigation.RayCast(player.Position, player.Position + way, out var place);
                    PlaceBox(EConditionType.LevelUp, def.ConditionParam, id, place, def.AliveTime);
                    turn += TURN_BETWEEN;
                }
        }
    }

    private void CreateBox(EConditionType condition, int param, Vector3 place)
    {
        if (!StaticsCreateTreasureBox.TryGetRegenDef(condition, param, out var def) || !TryRegenAllowed(def.RegenProb))
            return;
        var boxID = def.Boxes.RandomPick();
        // Only hidden boxes are checked against the opened ones. If the drawn box was opened
        // before, nothing comes; no other is drawn in its place.
        if (condition != EConditionType.Hidden || !_saveData.IsOpendBox(boxID))
            PlaceBox(condition, param, boxID, place, def.AliveTime);
    }

    /// <summary>
    /// With a chance of 30, a throw of 29 succeeds and one of 30 does not.
    /// </summary>
    private static bool TryRegenAllowed(int regenProb) => Dice.Range(0, CERTAIN) < regenProb;

    /// <summary>
    /// Gives null and leaves the field as it was when this box already stands or its row, look or
    /// prefab is missing. The field loop takes null for a failed try and starts its cooldown.
    /// </summary>
    private TreasureBoxObject? PlaceBox(EConditionType condition, int param, int boxID, Vector3 place, int aliveTime)
    {
        if (
            _boxes.Exists(box => box.BoxID == boxID)
            || !StaticsTreasureBox.TryGet(boxID, out var def)
            || !StaticsTreasureBoxVisualCategory.TryGet(def.BoxVisualCategoryID, out var look)
            || !Assets.Load<TreasureBoxObject>(look.PrefabsPath).Exists(out var template)
        )
            return null;
        var box = new TempBoxData(condition, param, def, look, Templates.Copy(template));
        var chest = box.TreasureBoxObject;
        // Put on the nearest ground within 3; where there is none, the height is set to 0.
        chest.Object.Position = Navigation.Nearest(place, GROUND_SAMPLE_MAX_DIST) ?? place with { Y = 0 };
        chest.Object.LocalScale = new Vector3(_reSizeValue);
        // The callbacks capture the record, so it has to be complete before Init. The box's time
        // stands still as long as the chest reports isIn.
        chest.Init(() => ShowPopupView(box), () => RemoveBox(box), isIn => TreasureBoxLifeCycleManager.PauseTime(boxID, isIn), CanOpenBox);
        // In the list before the timer starts, so that RemoveBox finds it however short aliveTime
        // is.
        _boxes.Add(box);
        // When its time is up, a field box is closed through the chest, while the others are
        // removed directly.
        TreasureBoxLifeCycleManager.StartBoxLifeCycle_Field(
            boxID,
            aliveTime,
            condition == EConditionType.Field ? chest.CloseBox : () => RemoveBox(box)
        );
        // The arrow's routine ends when there is nothing to show, so a new box has to wake it.
        IndicateTarget();
        return chest;
    }

    private void RemoveBox(TempBoxData box)
    {
        // Stops the timer and frees the ID, so that the same box can be placed again later. It
        // also lifts a pause this box may still hold.
        TreasureBoxLifeCycleManager.RemoveDict(box.BoxID);
        _boxes.Remove(box);
        box.TreasureBoxObject.Alive()?.Object.Destroy();
        // Keeps the field loop alive, whether the box was opened or its time ran out.
        if (box.Condition == EConditionType.Field)
            StartSpawnCooltime();
    }

    // ---- one is opened

    /// <summary>One after the other, where two stand side by side.</summary>
    private bool CanOpenBox() => FieldAttention.CanServe && _treasureBoxPopup is not { IsShowing: true };

    private void ShowPopupView(TempBoxData box)
    {
        // Hidden boxes offer no choice and no video: they count as opened and pay their base group
        // at once.
        if (box.Condition == EConditionType.Hidden)
        {
            CountOpening(box);
            SpendBoxReward(box, isExReward: false);
            return;
        }
        // With no popup, or one that is busy with another box, the chest is reset so that it can
        // be opened again.
        if (_treasureBoxPopup is not { IsShowing: false } popup)
        {
            box.TreasureBoxObject.ResetBox();
            return;
        }
        _currentBoxData = box;
        // Its time must not run out behind the popup. ResetBox lets it run on; RemoveBox ends it
        // altogether.
        TreasureBoxLifeCycleManager.PauseTime(box.BoxID, true);
        (popup.Data.Condition, popup.Data.BoxDef, popup.Data.ThumbnailPath) = (box.Condition, box.BoxDef, box.Look.ThumbnailPath);
        (popup.Data.RemainOpenCount, popup.Data.OpenCount) = (_saveData.RemainOpenCount, OPEN_COUNT);
        // The stick is disabled while the popup shows, and OnTapExit gives it back.
        popup.Show(onShow: () => Guard.TellAll(_handlePopup, false), onHide: OnTapExit);
        AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.TreasureBoxRV);
    }

    private void OnClickClaim(bool isExtraReward)
    {
        // A second click finds null here and pays nothing.
        if (_currentBoxData is not { } box)
            return;
        // Cleared before anything is paid, so that hiding the popup does not reset a box that has
        // been claimed.
        _currentBoxData = null;
        if (isExtraReward)
            PlayVideo(box);
        else
        {
            CountOpening(box);
            SpendBoxReward(box, isExReward: false);
            IntervalAdManager.TryTriggerAd(EInterstitialPlacement.TreasureBoxInterval, null);
        }
    }

    /// <summary>
    /// Counts for the events only; the day's openings are reduced in ConsumeBox. A video counts
    /// before it starts, and only if one is ready.
    /// </summary>
    private static void CountOpening(TempBoxData box) => EventCollector.AddEventCount(EGlobalEventType.OpenBox, 1, (int)box.Condition);

    /// <summary>Whoever has closed the popup: what was not taken stays in the box.</summary>
    private void OnTapExit()
    {
        Guard.TellAll(_handlePopup, true);
        // A box that is still set was not claimed, so it is closed up again and its time runs on.
        if (_currentBoxData is { } box)
            ResetBox(box);
        _currentBoxData = null;
    }

    private static void ResetBox(TempBoxData box)
    {
        TreasureBoxLifeCycleManager.PauseTime(box.BoxID, false);
        box.TreasureBoxObject.Alive()?.ResetBox();
    }

    /// <summary>The player knows now that there are no more today.</summary>
    private void OnShowNoRewardPopup()
    {
        // TryCreateFieldBox then places no more field boxes until ResetDailyOpenCountIfNeeded
        // renews the count and allows them again.
        _saveData.SetCanSpawnTreasureBox(false);
        _saveData.ReserveSave();
    }
}
