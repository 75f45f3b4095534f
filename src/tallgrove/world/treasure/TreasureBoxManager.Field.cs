/*
 * Keeps field boxes coming. A try either places a box or starts a cooldown that ends in the next
 * try, and RemoveBox starts the same cooldown when a field box goes. Without openings left the
 * loop stops, until ResetDailyOpenCountIfNeeded wakes it through GoOnWithFieldLoop. StopFieldLoop
 * ends everything with the chapter.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>
/// One box at a time lies somewhere in the chapter. When it is gone, or luck is out, some minutes pass until the next try.
/// </summary>
public sealed partial class TreasureBoxManager
{
    private const float DEFAULT_COOLTIME = 300;

    /// <summary>
    /// The row found by the latest try that got that far. It outlives the try because its CoolTime
    /// sets the next wait; before there is one, DEFAULT_COOLTIME is used.
    /// </summary>
    private CreateFieldTreasureBoxDef? _createBoxDef;
    private Routine? _coSpawnCooltime;
    private Routine? _coFirstBoxFocus;
    private ScheduleTicket? _firstBoxFocusTicket;
    private DateTime _nextSpawnTime;
    private bool _isFieldLoopStopped;

    /// <summary>The next one is on its way.</summary>
    public static bool IsCooltimeSpawn => IsInited && Instance!._coSpawnCooltime is { IsOver: false };

    /// <summary>When it will come; the earliest date when none is on its way.</summary>
    public static DateTime NextSpawnTime => IsInited ? Instance!._nextSpawnTime : default;

    /// <param name="isForceSpawn">Whatever the dice say.</param>
    public static void TryCreateFieldBox_Loop(bool isForceSpawn) => Instance?.OnTryCreateFieldBox(isForceSpawn);

    private void OnTryCreateFieldBox(bool isForceSpawn)
    {
        // No cooldown is started in this case, so nothing polls until the count is renewed.
        _isFieldLoopStopped = _saveData.RemainOpenCount <= 0;
        if (!_isFieldLoopStopped && !TryCreateFieldBox(isForceSpawn))
            StartSpawnCooltime();
    }

    private void GoOnWithFieldLoop()
    {
        // Only a loop that has stopped for lack of openings is resumed. Otherwise a new day would
        // start a second try beside a box or a cooldown.
        if (_isFieldLoopStopped && !IsCooltimeSpawn)
            OnTryCreateFieldBox(isForceSpawn: false);
    }

    private void StopFieldLoop()
    {
        App.ReleaseCoroutine(ref _coSpawnCooltime);
        App.ReleaseCoroutine(ref _coFirstBoxFocus);
        _firstBoxFocusTicket?.Cancel();
        (_firstBoxFocusTicket, _isFieldLoopStopped, _nextSpawnTime) = (null, false, default);
    }

    private bool TryCreateFieldBox(bool isForceSpawn)
    {
        // FindFieldDef comes last, so _createBoxDef changes only when a row has really been found.
        if (
            !_saveData.CanSpawnTreasureBox
            || _boxes.Exists(static box => box.Condition == EConditionType.Field)
            || FindFieldDef() is not { } def
        )
            return false;
        // Kept before the dice are thrown, so that a failed throw also waits for this row's
        // CoolTime.
        _createBoxDef = def;
        if (!isForceSpawn && !TryRegenAllowed(def.RegenProb))
            return false;
        var point = def.Points.RandomPick();
        if (FindPlace(point) is not { } place)
        {
            Logger.Warning(nameof(TryCreateFieldBox), $"chapter {Chapter.CurrentChapter} has no place {point} for a box");
            return false;
        }
        if (PlaceBox(EConditionType.Field, point, def.Boxes.RandomPick(), place.Area.Position, def.AliveTime) is not { } box)
            return false;
        ShowFirstBox(box, place);
        return true;
    }

    /// <summary>
    /// Null when the chapter has no places for field boxes or none with this ID.
    /// </summary>
    private TreasureBoxPos? FindPlace(int point) =>
        _regenPos_Dict.GetValueOrDefault(EConditionType.Field)?.Find(place => place.ID == point).Alive();

    private static CreateFieldTreasureBoxDef? FindFieldDef()
    {
        StaticsCreateFieldTreasureBox.TryGetDefsByGroupAndChapter(
            RemoteConfigCacher.GetInt(RemoteConfig.TREASURE_BOX_GROUP, 0),
            Chapter.CurrentChapter,
            out var defs
        );
        // Both ends count. With rows for 1 to 10 and 10 to 20, a player of level 10 gets whichever
        // comes first in the list.
        return defs?.FirstOrDefault(static def => def.LevelMin <= UserManager.Level && UserManager.Level <= def.LevelMax);
    }

    private void StartSpawnCooltime()
    {
        if (!IsCooltimeSpawn)
            App.SwapCoroutine(ref _coSpawnCooltime, Co_StartFieldBoxCooltime(_createBoxDef?.CoolTime ?? DEFAULT_COOLTIME));
    }

    private IEnumerator Co_StartFieldBoxCooltime(float cooltime)
    {
        _nextSpawnTime = DateTimeHelper.Now.AddSeconds(cooltime);
        yield return CoroutineUtil.WaitForSeconds(cooltime);
        (_coSpawnCooltime, _nextSpawnTime) = (null, default);
        // The field is cleared before this call. This routine is not over yet, so IsCooltimeSpawn
        // would otherwise still be true and StartSpawnCooltime would refuse the next wait.
        OnTryCreateFieldBox(isForceSpawn: false);
    }

    // ---- the first one of all

    private void ShowFirstBox(TreasureBoxObject box, TreasureBoxPos place)
    {
        EventCollector.AddEventCount(EGlobalEventType.Appear_Box, 1, (int)EConditionType.Field);
        // This box has been counted already, so the first one reads 1 and goes on.
        if (EventCollector.GetEventCountWithParam(EGlobalEventType.Appear_Box, (int)EConditionType.Field) > 1)
            return;
        var isDone = false;
        _firstBoxFocusTicket = GlobalScheduler.ScheduleLook(
            () => App.SwapCoroutine(ref _coFirstBoxFocus, Co_FocusFirstBox(box, place, () => isDone = true)),
            () => isDone,
            ESchedulePriority.Medium
        );
    }

    private IEnumerator Co_FocusFirstBox(TreasureBoxObject box, TreasureBoxPos place, Action onDone)
    {
        // The look may start long after it was scheduled, and the box can be gone by then.
        if (box.Exists())
            RenewOnboardingManager.FocusOnboardingTarget(box.Object, place.ZoneID, null, "", "");
        while (RenewOnboardingManager.IsFocusingOnboardingTarget)
            yield return null;
        (_coFirstBoxFocus, _firstBoxFocusTicket) = (null, null);
        // Also reached without a box; otherwise isDone would stay false and the scheduled look
        // would not end.
        onDone();
    }
}
