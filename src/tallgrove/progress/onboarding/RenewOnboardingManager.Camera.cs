/*
 * Sends the camera to show something and gives the player his screen back afterwards. There are
 * three kinds of trip: a focus with a card, a session that lasts while a condition holds, and a
 * round trip between given targets. Each first checks that the camera is free, puts its callback
 * into _cameraDone and goes through StartCamera, which sets _isCameraBusy; its coroutine clears
 * the flag at the end. Callbacks lie in fields rather than in the coroutine, so that
 * OnCancelCamera can stop the coroutine and still tell them.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

public sealed partial class RenewOnboardingManager
{
    private const string ARROW_PATH = "Prefab/Arrow";
    /// <summary>
    /// A limit, not a duration: the wait ends on arrival, or after 3 seconds if the camera does not
    /// report it.
    /// </summary>
    private const double DEFAULT_CAM_MOVING_TIME = 3;
    private const double ROUND_TRIP_MOVING_TIME = 5;
    private const double CAM_HODING_TIME = 1.5;
    private const double ARROW_HIDE_TIME = 0.5;
    private const float INDUCE_HEIGHT = 12.5f;

    /// <summary>Shares of the screen: the card of a focus reaches up to there, and what stands at an edge is not seen well.</summary>
    private const float CARD_TOP = 0.4f;
    private const float EDGE = 0.15f;

    private static readonly int HIDE = Animator.Hash("Hide");

    /// <summary>What the camera goes to see.</summary>
    /// <param name="Point">Says how to look at it. None: any object will do.</param>
    private sealed record Focus(
        SceneObject Target,
        int Zone,
        bool IsForced,
        CameraViewPoint? Point = null,
        Func<bool>? KeepsPath = null,
        string Title = "",
        string Description = "",
        Action? Arrived = null
    );

    private CamController? _camController;
    private Routine? _coCamera;
    /// <summary>
    /// Apart from _coCamera, because the arrow is still fading when the trip has ended.
    /// </summary>
    private Routine? _coHideArrow;
    private bool _isCameraBusy;
    /// <summary>
    /// Kept only while a trip hides the screen; GiveBack has to expire it, or the screen stays
    /// hidden.
    /// </summary>
    private MainScreen.Hold? _hold;
    private Action? _confirmed;
    private Action? _cameraDone;
    /// <summary>
    /// Of a round trip that is scheduled but has not begun; once it begins, the callback belongs to
    /// _cameraDone.
    /// </summary>
    private Action? _roundTripDone;
    private ScheduleTicket? _roundTripTicket;
    private OnboardingArrow? _focusArrow;

    /// <summary>The camera sets out for a place in that zone.</summary>
    public static event Action<int>? OnMoveCamera;

    static RenewOnboardingManager() => Restart.Register(static () => OnMoveCamera = null);

    /// <summary>The camera shows something.</summary>
    public static bool IsFocusingOnboardingTarget => IsInited && Instance!._isCameraBusy;

    public static void SetCamController(CamController? camController)
    {
        // A controller that does not exist is ignored here; the field is emptied when the chapter
        // is left or the manager released.
        if (IsInited && camController.Exists())
            Instance!._camController = camController;
    }

    // ---- a look at something, with a word about it

    /// <param name="pathConditionChecker">Afterwards a path leads there, for as long as this is true. None: no path.</param>
    /// <param name="doneCallback">Once, however it ends.</param>
    public static void FocusOnboardingTarget(
        CameraViewPoint? cameraViewPoint,
        Func<bool>? pathConditionChecker,
        Action? doneCallback,
        bool forceFocus = false
    )
    {
        if (!cameraViewPoint.Exists() || !CanFocus)
        {
            // A refusal is also an end: the caller may be waiting for this to go on.
            Guard.TellAll(doneCallback);
            return;
        }
        Instance!.Begin(
            new Focus(cameraViewPoint.Object, cameraViewPoint.ZoneId, forceFocus, cameraViewPoint, pathConditionChecker),
            doneCallback
        );
        // After Begin, so that listeners already find IsFocusingOnboardingTarget true.
        Guard.TellAll(OnMoveCamera, cameraViewPoint.ZoneId);
    }

    /// <param name="doneCallback">Once, however it ends.</param>
    /// <param name="notifyText">What is there. Empty: the card only says that it is there.</param>
    /// <param name="confirmedCallback">The player has read it, or nobody will ask him any more.</param>
    public static void FocusOnboardingTarget(
        SceneObject? target,
        int zone,
        Action? doneCallback,
        string notifyText,
        string descriptionText,
        bool forceFocus = false,
        Action? arrivedCallback = null,
        Action? confirmedCallback = null
    )
    {
        if (!target.Exists() || !CanFocus)
        {
            Guard.TellAll(doneCallback);
            return;
        }
        Instance!._confirmed = confirmedCallback;
        Instance.Begin(
            new Focus(target, zone, forceFocus, Title: notifyText, Description: descriptionText, Arrived: arrivedCallback),
            doneCallback
        );
    }

    /// <summary>
    /// A camera that is changing its target for another reason counts as taken too, even while no
    /// trip runs here.
    /// </summary>
    private static bool CanFocus =>
        IsInited
        && Instance is { _isCameraBusy: false } manager
        && manager._camController.Exists(out var camera)
        && !camera.IsChangingTarget;

    private void Begin(Focus focus, Action? done)
    {
        _cameraDone = done;
        _hold = MainScreen.Hide();
        HidePath();
        // One that already stands well in the picture is not turned, as the player would see it
        // jump.
        if (!IsSeenBesideCard(focus.Target))
            ShowFace(focus.Target);
        StartCamera(Co_Focus(focus));
    }

    private IEnumerator Co_Focus(Focus focus)
    {
        do yield return null;
        while (FieldAttention.HasPage);
        if (focus.Point.Exists(out var point))
        {
            if (point.OverrideCamRadius > 0)
                _camController.Alive()?.OverrideRadius(point.OverrideCamRadius);
            ShowFocusArrow(point);
        }
        if (focus.Zone > 0)
            ZoneManager.EnableNearZone(focus.Zone, false);
        // Forced also for a near target that the card would cover, since ChangeTargetIfFar could
        // leave the camera where it is.
        yield return Co_Go(focus.Target, focus.IsForced || !IsSeenBesideCard(focus.Target), DEFAULT_CAM_MOVING_TIME);
        Guard.TellAll(focus.Arrived);
        yield return Co_Confirm(focus);
        Guard.TellOnce(ref _confirmed);
        // The stick is given back for the way home, while the screen stays hidden until GiveBack.
        _hold?.TakesStick = false;
        _camController.Alive()?.ClearOverrideRadius();
        yield return Co_GoBack(DEFAULT_CAM_MOVING_TIME);
        ZoneManager.RefreshPlayerIn(true);
        HideFocusArrow();
        if (focus.KeepsPath is not null && focus.Target.Exists())
            ShowPath(focus.Target, focus.KeepsPath);
        GiveBack();
        // Without a point the callback is told while the camera still counts as busy, so a focus
        // begun in it is refused. The call further down then finds nothing left to tell.
        if (!focus.Point.Exists())
            Guard.TellOnce(ref _cameraDone);
        // Before the callback, since a trip begun there sets the flag again; cleared afterwards,
        // it would leave that trip unguarded.
        _isCameraBusy = false;
        Guard.TellOnce(ref _cameraDone); // who hears of a point may show the next at once
    }

    /// <summary>What is near can still lie under the card with the word about it, or just outside of the picture.</summary>
    private static bool IsSeenBesideCard(SceneObject target) =>
        !target.Exists()
        || TakenPlaces.IsSeen(target.Position, out var place, EDGE * Interface.Size.X) && place.Y > CARD_TOP * Interface.Size.Y;

    /// <summary>No animal is introduced from behind.</summary>
    private static void ShowFace(SceneObject target)
    {
        // The point looked at lies against the camera's view, with the height taken out so that
        // the animal stays upright: a view of (0, -0.6, 0.8) has it look towards (0, 0, -0.8) from
        // where it stands.
        if (target.Exists() && target.Get<EnemyCharacter>().Exists() && Camera.Main.Exists(out var camera))
            target.LookAt(target.Position - camera.Object.Forward with { Y = 0 });
    }

    private IEnumerator Co_Confirm(Focus focus)
    {
        if (_focusConfirmPopup is not { } popup)
            return CoroutineUtil.WaitForSeconds(CAM_HODING_TIME);
        (popup.Data.NotifyText, popup.Data.DescriptionText) = (focus.Title, focus.Description);
        var isHidden = false;
        popup.Show(onHide: () => isHidden = true);
        return CoroutineUtil.WaitUntil(() => isHidden);
    }

    // ---- a look without a word

    /// <param name="onKeeping">The camera stays for as long as this is true.</param>
    /// <param name="doneCallback">Once, however it ends. While the camera shows something else: never.</param>
    public static void PlayCameraSession(Action? onMovedTarget, Func<bool>? onKeeping, SceneObject? targetPoint, Action? doneCallback)
    {
        if (!IsInited || !Instance!._camController.Exists())
            Guard.TellAll(doneCallback);
        else if (!Instance._isCameraBusy)
        {
            // Set only once the camera is known to be free, or the callback of the running trip
            // would be lost.
            Instance._cameraDone = doneCallback;
            Instance.StartCamera(Instance.Co_Session(onMovedTarget, onKeeping, targetPoint));
        }
    }

    private IEnumerator Co_Session(Action? onMovedTarget, Func<bool>? onKeeping, SceneObject? targetPoint)
    {
        yield return null;
        if (targetPoint.Exists())
        {
            yield return Co_Go(targetPoint, isForced: false, DEFAULT_CAM_MOVING_TIME);
            Guard.TellAll(onMovedTarget);
            yield return CoroutineUtil.WaitWhile(onKeeping);
            yield return Co_GoBack(DEFAULT_CAM_MOVING_TIME);
        }
        // Told before the flag is cleared: a trip begun from this callback is refused.
        Guard.TellOnce(ref _cameraDone);
        _isCameraBusy = false;
    }

    internal void OnScheduleCameraRoundTrip(SceneObject moveTarget, SceneObject? returnTarget, float holdSeconds, Action? doneCallback)
    {
        _roundTripTicket?.Cancel();
        // One trip can be scheduled at a time; whoever waited for the replaced one is told now.
        Guard.TellOnce(ref _roundTripDone);
        _roundTripDone = doneCallback;
        _roundTripTicket = GlobalScheduler.ScheduleLesson(
            () =>
            {
                // Handed on by the call below; left here as well, a cancel would tell it twice.
                _roundTripDone = null;
                OnPlayCameraRoundTrip(moveTarget, returnTarget, holdSeconds, isScreenHidden: true, doneCallback);
            },
            () => !_isCameraBusy
        );
    }

    internal void OnPlayCameraRoundTrip(
        SceneObject moveTarget,
        SceneObject? returnTarget,
        float holdSeconds,
        bool isScreenHidden,
        Action? doneCallback
    )
    {
        if (_isCameraBusy || !_camController.Exists())
        {
            Guard.TellAll(doneCallback);
            return;
        }
        _cameraDone = doneCallback;
        StartCamera(Co_RoundTrip(moveTarget, returnTarget, holdSeconds, isScreenHidden));
    }

    private IEnumerator Co_RoundTrip(SceneObject moveTarget, SceneObject? returnTarget, float holdSeconds, bool isScreenHidden)
    {
        if (isScreenHidden)
            _hold = MainScreen.Hide();
        yield return Co_Go(moveTarget, isForced: true, ROUND_TRIP_MOVING_TIME);
        yield return CoroutineUtil.WaitForSeconds(holdSeconds);
        // ChangeTargetToDefault is not called in this trip: the camera stays at the return target,
        // or at the first one if there is no other. Each leg is waited for at most 5 seconds, so a
        // hold of 2 makes about 12 at most.
        if (returnTarget.Exists())
            yield return Co_Go(returnTarget, isForced: true, ROUND_TRIP_MOVING_TIME);
        GiveBack();
        _isCameraBusy = false;
        Guard.TellOnce(ref _cameraDone);
    }

    // ---- the camera's way

    private void StartCamera(IEnumerator steps)
    {
        _isCameraBusy = true;
        App.SwapCoroutine(ref _coCamera, steps);
    }

    /// <summary>
    /// Sends the camera off on the call itself and returns only the wait. If target or camera is
    /// gone, isThere is true from the start and nothing is waited for. The limit counts real time,
    /// so a slowed game clock does not stretch it.
    /// </summary>
    private IEnumerator Co_Go(SceneObject? target, bool isForced, double longest)
    {
        var isThere = false;
        if (!target.Exists() || !_camController.Exists(out var camera))
            isThere = true;
        else if (isForced)
            camera.ChangeTarget(target, immediately: false, () => isThere = true);
        else
            camera.ChangeTargetIfFar(target, () => isThere = true);
        return CoroutineUtil.WaitForSecondsRealtimeOrUntil(longest, () => isThere);
    }

    private IEnumerator Co_GoBack(double longest)
    {
        var isThere = !_camController.Exists();
        _camController.Alive()?.ChangeTargetToDefault(() => isThere = true);
        return CoroutineUtil.WaitForSecondsRealtimeOrUntil(longest, () => isThere);
    }

    private void GiveBack()
    {
        _hold?.Expire();
        _hold = null;
    }

    /// <summary>Everything is as before, at once, and nobody waits any longer.</summary>
    internal void OnCancelCamera()
    {
        // First the scheduled trip, so that it can't start once the camera is free; then the
        // running one; the callbacks last, so that they find everything put back.
        _roundTripTicket?.Cancel();
        _roundTripTicket = null;
        if (_isCameraBusy)
            TakeCameraBack();
        Guard.TellOnce(ref _confirmed);
        Guard.TellOnce(ref _cameraDone);
        Guard.TellOnce(ref _roundTripDone);
    }

    private void TakeCameraBack()
    {
        // The closing steps of a stopped coroutine do not run, so radius, target, arrow, card and
        // screen are put back here.
        App.ReleaseCoroutine(ref _coCamera);
        _isCameraBusy = false;
        _camController.Alive()?.ClearOverrideRadius();
        _camController.Alive()?.ChangeTargetToDefault(null);
        _focusArrow.Alive()?.Hide();
        if (_focusConfirmPopup is { IsShowing: true } popup)
            popup.Hide(skipAnim: true);
        GiveBack();
    }

    private void ReleaseCamera()
    {
        // Before the controller is forgotten, as it is needed to send the camera back.
        OnCancelCamera();
        HidePath();
        App.ReleaseCoroutine(ref _coHideArrow);
        _focusArrow.Alive()?.Object.Destroy();
        (_camController, OnMoveCamera) = (null, null);
    }

    // ---- the arrow over what the camera looks at

    private void ShowFocusArrow(CameraViewPoint point)
    {
        _focusArrow = _focusArrow.Alive() ?? Overlay.Make<OnboardingArrow>(ARROW_PATH);
        if (!_focusArrow.Exists(out var arrow))
            return;
        // A fading left from the last focus would hide the arrow just shown.
        App.ReleaseCoroutine(ref _coHideArrow);
        arrow.ChangeScaleAndFromDistanceByLevel(UserManager.Level);
        // Over an object at (10, 0, 5), without an offset, the arrow stands at (10, 12.5, 5) and
        // looks straight down.
        arrow.Object.Position = point.Object.Position + new Vector3(0, INDUCE_HEIGHT, 0) + point.Offset;
        arrow.Object.LookAt(point.Object.Position);
        arrow.Object.LocalScale = new Vector3(point.ArrowScaleFactor);
        arrow.Show();
        arrow.RebindAnim();
    }

    private void HideFocusArrow()
    {
        if (_focusArrow is { IsPlaying: true })
            App.SwapCoroutine(ref _coHideArrow, Co_HideFocusArrow(_focusArrow));
    }

    private static IEnumerator Co_HideFocusArrow(OnboardingArrow arrow)
    {
        arrow.SetAnimTrigger(HIDE);
        yield return CoroutineUtil.WaitForSeconds(ARROW_HIDE_TIME);
        arrow.Alive()?.Hide();
    }

    // ---- the arrow in the field

    internal void ShowArrowInWorld(SceneObject target, float toDistance, float induceHeight)
    {
        // The trail may lead to another goal than this arrow, so it goes first.
        HidePath();
        _view.Alive()?.ShowArrowInWorld(target, toDistance, induceHeight);
    }
}
