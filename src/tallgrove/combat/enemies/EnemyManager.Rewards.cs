/*
 * Handles what follows an enemy's death: experience, the regeneration record, analytics, an ad
 * after an elite, and a celebration for the first champion of a kind. OnDieEnemy is the entry, and
 * tells OnKilledEnemyEvent last. The celebration is a coroutine that takes the screen, time scale,
 * camera and scheduler for a while. EndCelebration and ResumeScheduler give screen, time and
 * scheduler back, both at its normal end and from Release, so _celebration, _slowMotion and
 * _holdsScheduler must tell truly what is held.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What a victory brings, and the little feast for the first one over a boss.</summary>
public sealed partial class EnemyManager
{
    private const double INTERVAL_AD_TRIGGER_DELAY_TIME = 1;
    private const double BOSS_FIRST_KILL_TOAST_WAIT_TIMEOUT = 5;
    private const double CLOSE_UP_TIME = 0.95;
    private const float CLOSE_UP = 0.68f;
    private const float SLOW_MOTION = 0.5f;
    private const float SLOW_MOTION_TIME = 3;
    private const float FOCUS_SHARE = 0.52f;
    private const string BOSS_FIRST_KILL_TOAST_FX_PATH = "LevelUp/FX_Level_Up_ui 1";
    private const string EXP_SOURCE = "Kill";

    private MainScreen.Hold? _celebration;
    private TimeScaleManager.Handler? _slowMotion;
    /// <summary>
    /// True while this manager keeps GlobalScheduler off; it outlasts _celebration, as the
    /// scheduler resumes later.
    /// </summary>
    private bool _holdsScheduler;

    private void OnDieEnemy(EnemyCharacter enemy, ICharacter? killer)
    {
        if (_saveData is null || StaticsEnemyUnit.GetDataByType(enemy.EnemyType) is not { } def)
            return;
        // Experience and first-kill analytics need a player or ally as killer. The regeneration
        // record, the celebration and the final event do not.
        var isOurs = killer is { CharacterType: ECharacterType.Player or ECharacterType.Ally };
        // A count of 0 or 1 is a first kill, 2 no longer.
        var isFirst = EventCollector.GetEventCountWithParam(EGlobalEventType.Kill_SpecificEnemy, (int)def.EnemyType) <= 1;
        if (enemy.Rarity == EEnemyRarityType.Elite)
            Application.StartRoutine(Co_TriggerIntervalAd());
        else if (enemy.Rarity == EEnemyRarityType.Champion && isFirst)
        {
            AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.KillBoss1);
            Celebrate(def, enemy.Object);
        }
        if (isOurs)
            _onEarnExpEvent?.Invoke(enemy.Object, PayExperience(def.Exp));
        if (def is { IsOfflineRegen: true, CanAutoRegen: true })
        {
            // The start of the countdown is stored, not its end; SyncRegenData compares it with
            // the delay at the next start.
            _saveData.AddRegenData(def.EnemyType, GameClock.Now);
            ReserveSave(useLoosySave: def.Rarity < EEnemyRarityType.Elite);
        }
        // The marker event is counted before sending, so the analytics go out once for each kind.
        if (isOurs && isFirst && !EventCollector.HasEventCountWithParam(EGlobalEventType.Analytics_EnemyFirstKill, (int)def.EnemyType))
        {
            EventCollector.AddEventCount(EGlobalEventType.Analytics_EnemyFirstKill, 1, (int)def.EnemyType);
            SendFieldMonsterFirstKillAnalytics(def);
        }
        Guard.TellAll(OnKilledEnemyEvent, def.EnemyType);
    }

    /// <returns>How much it was in the end.</returns>
    internal static int PayExperience(int exp)
    {
        // Rounds up, so a bonus never vanishes in a fraction: 5 points at a factor of 1.1 give 6.
        var gained = (int)
            MathF.Ceiling(StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)EStatType.Exp_Up) * exp);
        ExpHUD.EnableUseAbsorbFxAll(false); // icons fly for what quests pay
        if (UserManager.SetExperience(UserManager.Exp + gained) is { } change)
            AnalyticsHelper.Growth.SendEvent_PlayerLvUp(change, EXP_SOURCE, AnalyticsHelper.Ids.New());
        return gained;
    }

    public static void SendFieldMonsterFirstKillAnalytics(EnemyUnitDef? def)
    {
        if (def is not null)
            AnalyticsHelper.Combat.SendEvent_EnemyFirstKill((int)def.EnemyType, def.EnemyType.ToString(), def.Name);
    }

    private static IEnumerator Co_TriggerIntervalAd()
    {
        yield return CoroutineUtil.WaitForSeconds(INTERVAL_AD_TRIGGER_DELAY_TIME);
        IntervalAdManager.TryTriggerAd(EInterstitialPlacement.EliteEnemyInterval, null);
    }

    // ---- the first victory over a boss

    private void Celebrate(EnemyUnitDef def, SceneObject boss)
    {
        // The scheduler stops before the coroutine starts, and the flag makes sure that whoever
        // ends it can turn it on again.
        _holdsScheduler = true;
        GlobalScheduler.SetEnable(false);
        Application.StartRoutine(Co_PerformBossFirstKillCelebration(def, boss));
    }

    private IEnumerator Co_PerformBossFirstKillCelebration(EnemyUnitDef def, SceneObject boss)
    {
        // An earlier celebration must give back its holds first, or the fields below would be
        // overwritten and its holds lost.
        EndCelebration();
        // The local copy identifies this run. After the long waits, a different value in the field
        // means that it has been ended from elsewhere.
        var mine = _celebration = MainScreen.Hide();
        StageHelper.CancelJoypadInput();
        StageHelper.HideResourcesInfoView();
        IngameToastMessage.HideImmediately();
        UserManager.SetLevelUpSequenceDeferred(true);
        var slowMotion = _slowMotion = TimeScaleManager.AcquireTimed(SLOW_MOTION, SLOW_MOTION_TIME);
        var camera = CamContainer.GetCamController();
        camera.Alive()?.OverrideRadiusByScale(CLOSE_UP);
        yield return camera.Alive()?.Co_ChangeTargetToPoint(GetCameraFocusPosition(boss), immediately: false);

        var toast = Application.StartRoutine(Co_ShowBossKillToast(def));
        // Real time, because the game runs at half speed here.
        yield return CoroutineUtil.WaitForSecondsRealtime(CLOSE_UP_TIME);
        // Ends slow motion ahead of its three-second limit. The local handler is used because the
        // field may have been cleared meanwhile.
        slowMotion?.Expire();
        camera.Alive()?.ClearOverrideRadius();
        yield return camera.Alive()?.Co_ChangeTargetToDefault(immediately: false);
        while (toast is { IsOver: false })
            yield return null;
        if (_celebration != mine)
            yield break; // the chapter has been left meanwhile
        EndCelebration();
        // Release clears the flag, which also ends this wait.
        while (_holdsScheduler && GameManager.CurrentStateKey is not (GameManagerStateType.InGame or GameManagerStateType.Unknown))
            yield return null; // a level that came with it has its turn first
        ResumeScheduler();
        // The ad waits until nothing else claims the field, and then one second more.
        while (!FieldAttention.IsFree)
            yield return null;
        yield return Co_TriggerIntervalAd();
    }

    private void ResumeScheduler()
    {
        // Turns the scheduler on only if this manager turned it off, so a needless call does not
        // undo somebody else's stop.
        if (_holdsScheduler)
            GlobalScheduler.SetEnable(true);
        _holdsScheduler = false;
    }

    /// <summary>Gives everything back; also when the chapter is left in the middle.</summary>
    private void EndCelebration()
    {
        _slowMotion?.Expire();
        // The resource view comes back only if a celebration had hidden it, as this also runs when
        // none is under way.
        if (_celebration is not null)
        {
            _celebration.Expire();
            StageHelper.ShowResourcesInfoView();
        }
        UserManager.SetLevelUpSequenceDeferred(false);
        (_celebration, _slowMotion) = (null, null);
    }

    internal static Vector3 GetCameraFocusPosition(SceneObject? target)
    {
        var player = StageHelper.GetPlayerTF();
        if (!target.Exists())
            return player.Alive()?.Position ?? default;
        // A point 52% of the way from the target to the player: with the target at 0 and the
        // player at 10, it is 5.2. If one is missing the other's position serves, and without both
        // it is the zero vector.
        return player.Exists() ? Vector3.Lerp(target.Position, player.Position, FOCUS_SHARE) : target.Position;
    }

    private static IEnumerator Co_ShowBossKillToast(EnemyUnitDef def)
    {
        var isDone = false;
        IntervalToastMessage.SetVisibility(false);
        IngameToastMessage.ShowGoodNews(LocaleKey.TOAST_BOSS_ENEMY_FIRST_KILL.Locale(def.NameLocale.Locale()), 1, () => isDone = true);
        var sparks = Assets.Load<SceneObject>(BOSS_FIRST_KILL_TOAST_FX_PATH)?.Copy(IngameToastMessage.MessageParent);
        // Goes on when the toast reports its end or after five seconds, so a callback that never
        // comes cannot keep the celebration waiting.
        yield return CoroutineUtil.WaitForSecondsRealtimeOrUntil(BOSS_FIRST_KILL_TOAST_WAIT_TIMEOUT, () => isDone);
        // The sparks hang under the toast's parent and may already be gone with it.
        sparks.Alive()?.Destroy();
        IntervalToastMessage.SetVisibility(true);
    }
}
