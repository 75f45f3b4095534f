using System.Collections;

namespace Tallgrove.Progress;

/// <summary>The trail of arrows to a goal: who has asked for it, what holds it up, and when it goes.</summary>
public sealed partial class RenewOnboardingManager
{
    private const double PATH_DISAPPEAR_CONDITION_SECS = 15, ASKED_PATH_SECS = 45;
    private const float PATH_OFFSET_HEIGHT = 1;

    private Routine? _coPath;
    private NavigatorUnit.PlayInfo _pathPlay;
    private bool _isPathAsked;

    /// <summary>Where the trail leads for which the player has asked.</summary>
    public static SceneObject? AskedGoal => Existing is { _isPathAsked: true } ? GlobalNavigator.GetTarget(ENavigator.Target) : null;

    /// <summary>Until the player has come no nearer for a while. After a look at something, and after an egg that he takes home, it is there again.</summary>
    /// <param name="isAsked">The player wants to go there: it stays longer, and what others would show him waits until he has been.</param>
    public static void ShowPath(SceneObject? target, Func<bool>? shouldKeepShowing, bool isAsked = false) => ShowPath(() => target.Alive(), shouldKeepShowing, isAsked);

    /// <param name="getTarget">Asked in each frame, as a long way can have several legs.</param>
    internal static void ShowPath(Func<SceneObject?> getTarget, Func<bool>? shouldKeepShowing, bool isAsked)
    {
        if (!IsInited || !isAsked && Instance!._isPathAsked)
            return;
        Instance!.HidePath();
        if (!getTarget().Exists() || shouldKeepShowing is null || !StageHelper.GetPlayerTF().Exists(out var player))
            return;
        Instance._isPathAsked = isAsked;
        App.SwapCoroutine(ref Instance._coPath, Instance.Co_ShowPath(player, getTarget, shouldKeepShowing));
    }

    private IEnumerator Co_ShowPath(SceneObject player, Func<SceneObject?> getTarget, Func<bool> shouldKeepShowing)
    {
        var hadEgg = StageHelper.IsPlayerCarryingEgg;
        while (IsWanted())
        {
            _pathPlay = GlobalNavigator.Play(ENavigator.Target, player, getTarget, static () => PATH_OFFSET_HEIGHT);
            yield return Co_AwaitArrival(() => !IsPutOff() && IsWanted());
            _pathPlay.Stop();
            if (!IsPutOff())
                break;
            yield return CoroutineUtil.WaitWhile(IsPutOff);
        }
        _isPathAsked = false;

        bool IsWanted() => player.Exists() && getTarget().Exists() && shouldKeepShowing();
        bool IsPutOff() => _isCameraBusy || !hadEgg && StageHelper.IsPlayerCarryingEgg;
    }

    /// <summary>Whoever has been held up on the way, by a page, a fight, a chest or a guest to whom the screen points, goes on from where he is then.</summary>
    private IEnumerator Co_AwaitArrival(Func<bool> isOnTheWay)
    {
        var (nearest, idle) = (float.MaxValue, 0.0);
        while (idle < (_isPathAsked ? ASKED_PATH_SECS : PATH_DISAPPEAR_CONDITION_SECS) && isOnTheWay())
        {
            var left = _pathPlay.WayLeft;
            if (!FieldAttention.IsFree || StageHelper.IsPlayerFighting)
                nearest = left;
            else if (EdgePointerView.IsApproached(isFirst: nearest == float.MaxValue) || left < nearest - 1) // straight on it may go away from the place first
                (nearest, idle) = (left, 0);
            else
                idle += Time.Delta;
            yield return null;
        }
    }

    private void HidePath()
    {
        App.ReleaseCoroutine(ref _coPath);
        _pathPlay.Stop();
        _isPathAsked = false;
    }
}
