using System.Collections;

namespace Tallgrove.Progress;

/// <summary>The trail of arrows to a goal.</summary>
public sealed partial class RenewOnboardingManager
{
    private const double PATH_DISAPPEAR_CONDITION_SECS = 15;
    private const float PATH_OFFSET_HEIGHT = 1;

    private Routine? _coPath;
    private NavigatorUnit.PlayInfo _pathPlay;

    /// <summary>For a quarter of a minute, and only while the last is true. Without it, or a target: the trail goes.</summary>
    public static void ShowPath(SceneObject? target, Func<bool>? shouldKeepShowing)
    {
        if (!IsInited)
            return;
        Instance!.HidePath();
        if (target.Exists() && shouldKeepShowing is not null && StageHelper.GetPlayerTF().Exists(out var player))
            App.SwapCoroutine(ref Instance._coPath, Instance.Co_ShowPath(player, target, shouldKeepShowing));
    }

    private IEnumerator Co_ShowPath(SceneObject player, SceneObject target, Func<bool> shouldKeepShowing)
    {
        _pathPlay = GlobalNavigator.Play(ENavigator.Target, player, target, static () => PATH_OFFSET_HEIGHT);
        yield return CoroutineUtil.WaitForSecondsOrWhile(
            PATH_DISAPPEAR_CONDITION_SECS,
            () => player.Exists() && target.Exists() && shouldKeepShowing()
        );
        _pathPlay.Stop();
    }

    private void HidePath()
    {
        App.ReleaseCoroutine(ref _coPath);
        _pathPlay.Stop();
    }
}
