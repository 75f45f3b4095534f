namespace Tallgrove.Game;

/// <summary>Shows the main screen, and lets pass what features still have to show.</summary>
public sealed class GameManagerState_ScreenSequence() : GameManagerState(GameManagerStateType.ScreenSequence)
{
    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        GlobalScheduler.SetEnable(true);
        MainScreen.Refresh();
        ApplyPlayerView();
        ReturnCamera();
        _Update();
    }

    protected override void _Update()
    {
        if (!GlobalScheduler.HasSchedule)
            ChangeState(GameManagerStateType.ZoneUnlockCatchingUp);
    }
}
