/*
 * Celebrates a level-up. _Start hides the main screen, pays the rewards within one save and starts
 * the coroutine, which changes the model, shows the level, lets the player claim and goes on to
 * ZoneUnlockCatchingUp. _Finish completes whatever a cut-off run has left open: it counts levels,
 * ends the claim and gives the screen back. A cheated level skips both rewards and show, and goes
 * straight to InGame.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The dinosaur grows, gets its presents, and then sees which zones that opens.</summary>
public sealed class GameManagerState_LevelUp() : GameManagerState(GameManagerStateType.LevelUp)
{
    private const float WAIT_CHANGE_MODEL_TIME = 0.8f;
    private const float WAIT_SHOW_VIEW_TIME = 0.4f;
    private const float LEVELUP_FX_WAIT_TIME = 3;
    private const float LEVELUP_COMBAT_STAT_TOAST_Y_POS = -195;
    private const float LEVELUP_COMBAT_STAT_TOAST_BG_HEIGHT = 120;
    private const string PATH_VIEW = "LevelUp/LevelUpView";

    private static readonly Vector2 LEVELUP_COMBAT_STAT_TOAST_BG_PIVOT = new(0.5f, 1);

    private LevelUpView? _levelUpView;
    private Routine? _coPlayLevelUpSquence;
    private Action? _onSequenceDone;
    private MainScreen.Hold? _hold;
    /// <summary>
    /// The level at the start of the show. UserManager.Level may rise while it runs, and the view
    /// and the count must not run ahead to it.
    /// </summary>
    private int _level;

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        (_onSequenceDone, _level) = (startParam as Action, UserManager.Level);
        SendFunnelHelper.SendFunnelByLevelUp(_level);
        AnalyticsHelper.LevelUpMeaningful.SendLevelUp(_level);
        GlobalScheduler.SetEnable(false);
        _hold = MainScreen.Hide();
        _hold.TakesStick = false; // he runs on until his presents come
        ZoneManager.ChangeMaxZone(UserManager.Level);
        ZoneManager.RefreshZoneShowObj(UserManager.Level);
        EventCollector.ClearPrevLvCnt();
        RenewOnboardingManager.CompleteTutorialOnboarding();
        RenewOnboardingManager.ChangeScaleAndFromDistanceByLevel(UserManager.Level);
        var isCheat = UserManager.IsCheat;
        // The loop also runs for a cheat, so that the levels are taken off the list, though
        // nothing is paid for them. One save holds both the taking and the paying.
        SaveDataManager.SaveTogether(() =>
        {
            foreach (var level in UserManager.TakeLevelsToCelebrate())
                if (!isCheat)
                    LevelUpRewardManager.PayReward(level);
        });
        if (isCheat)
        {
            ChangeState(GameManagerStateType.InGame);
            return;
        }
        _coPlayLevelUpSquence = StartCoroutine(Co_PlayLevelUpSquence());
    }

    protected override void _Finish(GameManagerStateType nextStateKey)
    {
        // Done here and not in the coroutine, so that a cheat or an interrupted show is counted as
        // well.
        CountLevels();
        ReleaseCoroutine(ref _coPlayLevelUpSquence);
        _levelUpView.Alive()?.Hide();
        LevelUpRewardManager.EndClaim();
        ApplyPlayerView();
        // ZoneUnlockCatchingUp opens the zones itself, one after the other with the camera. On the
        // way to any other state they are opened here at once.
        if (nextStateKey != GameManagerStateType.ZoneUnlockCatchingUp)
            ZoneManager.UnlockZone(UserManager.Level, true, null);
        GiveBack();
        UserManager.Exp = UserManager.Exp; // what is left over may be a level of its own
        // Passed by reference so that it can be emptied, and the callback is not told again by a
        // later _Finish.
        Guard.TellOnce(ref _onSequenceDone);
    }

    protected override void _Release()
    {
        GiveBack();
        _levelUpView.Alive()?.Object.Destroy();
        base._Release();
    }

    /// <summary>
    /// Called by both _Finish and _Release. The second call finds null and does nothing.
    /// </summary>
    private void GiveBack()
    {
        _hold?.Expire();
        _hold = null;
    }

    /// <summary>One that has come meanwhile is celebrated next.</summary>
    private void CountLevels()
    {
        // Counts up to the level shown: with _level 7 and 5 counted so far, 2 are added. If the
        // count is already there or beyond, nothing is added.
        var missing = _level - EventCollector.GetEventCount(EGlobalEventType.LevelUp);
        if (missing > 0)
            EventCollector.AddEventCount(EGlobalEventType.LevelUp, missing);
    }

    private IEnumerator Co_PlayLevelUpSquence()
    {
        yield return CoroutineUtil.WaitWhile(static () => FieldAttention.IsCovered);
        Player.Alive()?.LevelUp();
        yield return CoroutineUtil.WaitForSeconds(WAIT_CHANGE_MODEL_TIME);
        ApplyPlayerView();
        yield return CoroutineUtil.WaitForSeconds(WAIT_SHOW_VIEW_TIME);
        ShowLevel();
        yield return CoroutineUtil.WaitForSeconds(LEVELUP_FX_WAIT_TIME);
        // From here the stick is taken, so that the player stands still while claiming.
        _hold?.TakesStick = true;
        var isTaken = false;
        LevelUpRewardManager.ClaimReward(() => isTaken = true);
        // Waits without limit for the claim. If the state is left first, _Finish releases the
        // coroutine and ends the claim.
        while (!isTaken)
            yield return null;
        ChangeState(GameManagerStateType.ZoneUnlockCatchingUp);
    }

    private void ShowLevel()
    {
        // Copied once and reused by later level-ups, until _Release destroys it. If the template
        // is missing, the level is not shown, but the toast still is.
        if (!_levelUpView.Exists() && Assets.Load<LevelUpView>(PATH_VIEW).Exists(out var template))
            _levelUpView = Templates.Copy(template);
        _levelUpView.Alive()?.Show(_level);
        CombatStatToastViewManager.TryShow(
            EPlayerScreenState.LevelUp,
            LEVELUP_COMBAT_STAT_TOAST_Y_POS,
            LEVELUP_COMBAT_STAT_TOAST_BG_HEIGHT,
            LEVELUP_COMBAT_STAT_TOAST_BG_PIVOT
        );
    }
}
