using System.Collections;

namespace Tallgrove.Services;

/// <summary>A note of the phone. It comes, stays a moment and goes; a press ends it early.</summary>
public sealed partial class NotificationView : UIBase
{
    private const float STAY = 5;
    private const float GOING = 0.3f;

    [Set]
    private Animator _anim = null!;

    /// <summary>
    /// It lies on nothing that the player looks at, on no sign and no guiding arrow: it goes aside, and comes back for the rest of its
    /// time.
    /// </summary>
    [Set]
    private bool _stepsAside = false;

    /// <summary>Where it lies, other things are as soon as the game has begun.</summary>
    [Set]
    private bool _goesWithLoading = false;

    private Action? _onPress;
    private Action? _onGone;

    /// <param name="onPress">None: there is nothing to open.</param>
    public void Show(string title, string message, Action? onPress, Action onGone)
    {
        (TMP_Title.Text, TMP_Message.Text) = (title, message);
        (_onPress, _onGone) = (onPress, onGone);
        TakenPlaces.Add(BTN_Open.Object.Rect!);
        StartRoutine(Co_Show());
    }

    public override void OnButtonEvent(Button button)
    {
        _onPress?.Invoke();
        Go();
    }

    private IEnumerator Co_Show()
    {
        for (var shown = 0f; shown < STAY && (!_goesWithLoading || Loading.IsShowing); )
        {
            var isAside = _stepsAside && (FieldAttention.HeldBy.Length > 0 || FieldSign.IsShowing || RenewOnboardingManager.IsArrowPlaying);
            _anim.SetBool("show", !isAside);
            yield return null;
            shown += isAside ? 0 : Time.UnscaledDelta;
        }
        _anim.SetBool("show", false);
        yield return CoroutineUtil.WaitForSecondsUnscaled(GOING);
        Go();
    }

    private void Go()
    {
        Object.Destroy();
        Guard.TellOnce(ref _onGone);
    }
}
