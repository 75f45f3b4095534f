using System.Collections;

namespace Tallgrove.Game;

/// <summary>The dinosaur grows, and then sees which zones that opens.</summary>
public sealed class GameManagerState_LevelUp() : GameManagerState(GameManagerStateType.LevelUp)
{
    private const float WAIT_CHANGE_MODEL_TIME = 0.8f, WAIT_SHOW_VIEW_TIME = 0.4f;

    private Routine? _coPlayLevelUpSquence;
    private Action? _onSequenceDone;
    private MainScreen.Hold? _hold;

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        _onSequenceDone = startParam as Action;
        GlobalScheduler.SetEnable(false);
        _hold = MainScreen.Hide();
        ZoneManager.ChangeMaxZone(UserManager.Level);
        ZoneManager.RefreshZoneShowObj(UserManager.Level);
        EventCollector.ClearPrevLvCnt();
        if (UserManager.IsCheat)
            ChangeState(GameManagerStateType.InGame);
        else
            _coPlayLevelUpSquence = StartCoroutine(Co_PlayLevelUpSquence());
    }

    protected override void _Finish(GameManagerStateType nextStateKey)
    {
        var missing = UserManager.Level - EventCollector.GetEventCount(EGlobalEventType.LevelUp);
        if (missing > 0)
            EventCollector.AddEventCount(EGlobalEventType.LevelUp, missing);
        ReleaseCoroutine(ref _coPlayLevelUpSquence);
        ApplyPlayerView();
        if (nextStateKey != GameManagerStateType.ZoneUnlockCatchingUp)
            ZoneManager.UnlockZone(UserManager.Level, true, null);
        GiveBack();
        UserManager.RefreshExp();
        Guard.TellOnce(ref _onSequenceDone);
    }

    protected override void _Release()
    {
        GiveBack();
        base._Release();
    }

    private void GiveBack()
    {
        _hold?.Expire();
        _hold = null;
    }

    private IEnumerator Co_PlayLevelUpSquence()
    {
        Player.Alive()?.LevelUp();
        yield return CoroutineUtil.WaitForSeconds(WAIT_CHANGE_MODEL_TIME);
        ApplyPlayerView();
        yield return CoroutineUtil.WaitForSeconds(WAIT_SHOW_VIEW_TIME);
        ChangeState(GameManagerStateType.ZoneUnlockCatchingUp);
    }
}
