/*
 * Leaves the chapter in a fixed order: holds on the main screen first, then features, chapter,
 * screen and pools, and at last the change of scene. The caller decides through StartParam whether
 * a scene follows and which one.
 */
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Game;

/// <summary>Takes the field down and leads to the next scene.</summary>
public sealed class GameManagerState_Quit() : GameManagerState(GameManagerStateType.Quit)
{
    public sealed record StartParam
    {
        /// <summary>False while the program ends.</summary>
        public bool UseAutoSceneLoading { get; init; } = true;

        /// <summary>None: the game begins again.</summary>
        public EScene OverrideSceneType { get; init; }
    }

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        // Without a proper StartParam nothing is released and no scene is loaded, so each caller
        // has to pass one.
        if (startParam is not StartParam param)
        {
            Log.Error("[GameManagerState_Quit] - [_Start] startParam이 null이거나 정상이 아닙니다.");
            return;
        }
        // Goes before the screen is released, since each expiring hold refreshes the main screen.
        MainScreen.ExpireAll();
        GlobalScheduler.LeaveChapter();
        OptionManager.TryEndLowSpecAtQuit();
        AllyTrialManager.ReleaseBehaviour();
        AllyTagManager.ResetChapterResources();
        Chapter.Alive()?.Release();
        UIManager.Alive()?.Release();
        IngameObjectPool.Release();
        OverlayButtonManager.CloseActivePopupAndControlPanel();
        CombatStatToastViewManager.SetEnabled(false);
        AllyStatueGradeManager.ResetChapterResources();
        TreasureBoxManager.ResetChapterResources();
        RadiationManager.ClearActiveAreas();
        RadiationManager.ClearRadiationExposure();
        RenewOnboardingManager.ResetChapterResources();
        // When the program ends, the cleaning above is enough.
        if (!param.UseAutoSceneLoading)
            return;
        GlobalScheduler.SetEnable(false);
        // The restart is not remembered as a scene, while a scene chosen by the caller is loaded
        // with the default.
        if (param.OverrideSceneType == EScene.None)
            ChangeScene(EScene.Restart, isRemembered: false);
        else
            ChangeScene(param.OverrideSceneType);
    }
}
