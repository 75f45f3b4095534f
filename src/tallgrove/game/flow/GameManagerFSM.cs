/*
 * Sets up the state machine of a chapter visit and gives its states a common base. Init builds one
 * state for each key in its list, passes them the shared GameManagerField and enters the Init
 * state. The states reach chapter, player, camera and UI through properties that look again at
 * each read and may give null, so callers check them each time. Two helpers fit sizes and camera
 * to the current zone.
 */
namespace Tallgrove.Game;

public enum GameManagerStateType
{
    /// <summary>
    /// What GameManager.CurrentStateKey gives while there is no machine; no state is registered for
    /// it.
    /// </summary>
    Unknown = -1,
    Init = 0,
    InGame = 1,
    Fail = 2,
    LevelUp = 3,
    Quit = 4,
    Opening = 5,
    Release = 6,
    ZoneUnlockCatchingUp = 7,
    ScreenSequence = 8,
}

public sealed class GameManagerFSM : SimpleStateMachine<GameManagerStateType>
{
    public void Init(SceneComponent owner, GameManagerField field)
    {
        SimpleState<GameManagerStateType>[] states =
        [
            new GameManagerState_Init(),
            new GameManagerState_Opening(),
            new GameManagerState_InGame(),
            new GameManagerState_Fail(),
            new GameManagerState_LevelUp(),
            new GameManagerState_Quit(),
            new GameManagerState_ZoneUnlockCatchingUp(),
            new GameManagerState_ScreenSequence(),
        ];
        // ToDictionary throws on a repeated key, so each state in the list needs a StateKey of its
        // own.
        Init(states.ToDictionary(static state => state.StateKey), owner, field);
        ChangeState(GameManagerStateType.Init);
    }
}

public abstract class GameManagerState(GameManagerStateType key) : SimpleState<GameManagerStateType>
{
    public override GameManagerStateType StateKey => key;

    protected GameManagerField? Field { get; private set; }
    protected Chapter? Chapter => Field?.Chapter;
    protected PlayableCharacter? Player => Chapter.Alive()?.Player;
    protected CamController? Cam => Chapter.Alive()?.Cam;
    protected UIManager? UIManager => Field?.UIManager.Alive();

    protected override void _Init(object? initParam)
    {
        Field = initParam as GameManagerField;
        if (Field is null)
            Log.Error("[GameManagerState] - [_Init] Field이/가 null입니다.");
    }

    /// <summary>
    /// From here on Chapter, Player, Cam and UIManager give null too, since they all go through
    /// Field.
    /// </summary>
    protected override void _Release() => Field = null;

    /// <summary>Everybody as large as the zone wants them.</summary>
    protected void ApplyPlayerView()
    {
        // With no view for the current zone all sizes stay as they are.
        if (StaticsChapterPlayerView.GetCurrentDef() is not { } view)
            return;
        if (Player.Exists(out var player))
        {
            player.ChangeScaleAndMat();
            player.ChangeEffectScale(view.EffectScaleFactor);
            RVBuffManager.SetEffectTf(player.Object);
            RVBuffManager.SetEffectScale(view.EffectScaleFactor);
            player.ChangeFormationDist(view.ModelScaleFactor);
        }
        Chapter.Alive()?.ChangeAllyModelScale(view.AllyModelScaleFactor);
        // The cast cuts the fraction off: a factor of 1.8 gives size 1.
        TreasureBoxManager.SetBoxSize((int)view.ModelScaleFactor);
    }

    /// <summary>The camera is at the player, as far away as the zone wants it.</summary>
    protected void ReturnCamera()
    {
        if (!Cam.Exists(out var cam))
            return;
        // Without a view the old distance stays, but the camera still goes to the player.
        if (StaticsChapterPlayerView.GetCurrentDef() is { } view)
            cam.SetDefaultRadius(view.CamTrakerRadius, immediate: true);
        cam.ChangeTarget(StageHelper.GetPlayerTF(), immediately: true, null);
        cam.ChangeTrackImmdiately(true);
    }
}
