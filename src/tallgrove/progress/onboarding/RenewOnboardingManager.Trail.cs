using System.Collections;

namespace Tallgrove.Progress;

/// <summary>The trail of arrows to a goal.</summary>
public sealed partial class RenewOnboardingManager
{
    private const double PATH_DISAPPEAR_CONDITION_SECS = 15;
    private const float PATH_OFFSET_HEIGHT = 1;

    private Routine? _coPath;
    private NavigatorUnit.PlayInfo _pathPlay;
    private (SceneObject Target, Func<bool> ShouldKeepShowing)? _path; // also while the camera is away

    /// <summary>For a quarter of a minute, and only while the last is true. Without it, or a target: the trail goes.</summary>
    /// <param name="isDetour">Afterwards the trail goes on to where it led before.</param>
    public static void ShowPath(SceneObject? target, Func<bool>? shouldKeepShowing, bool isDetour = false)
    {
        if (!IsInited)
            return;
        Instance!.HidePath();
        if (target.Exists() && shouldKeepShowing is not null && StageHelper.GetPlayerTF().Exists(out var player))
            App.SwapCoroutine(ref Instance._coPath, Instance.Co_ShowPath(player, target, shouldKeepShowing, isDetour ? Instance._path : null));
    }

    private IEnumerator Co_ShowPath(SceneObject player, SceneObject target, Func<bool> shouldKeepShowing, (SceneObject Target, Func<bool> ShouldKeepShowing)? next)
    {
        _path = (target, shouldKeepShowing);
        _pathPlay = GlobalNavigator.Play(ENavigator.Target, player, target, static () => PATH_OFFSET_HEIGHT);
        yield return CoroutineUtil.WaitForSecondsOrWhile(PATH_DISAPPEAR_CONDITION_SECS, () => player.Exists() && target.Exists() && shouldKeepShowing());
        _pathPlay.Stop();
        _path = null;
        if (next is var (goal, isWanted) && goal.Exists())
            yield return Co_ShowPath(player, goal, isWanted, next: null);
    }

    private void HidePath()
    {
        App.ReleaseCoroutine(ref _coPath);
        _pathPlay.Stop();
    }
}
